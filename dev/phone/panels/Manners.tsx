/*
 * Offers a switch for each entry of `manners`, with its text as the label.
 */
import { type Manner, manners } from '../../backend/world/manners.ts';
import { Switch } from '../Phone.tsx';
import styles from '../phone.module.css';
import { change, useWorld, world } from '../world.ts';

/** Lets the platform behave as a real server may. */
export function Manners() {
  // A switch sends the whole new list, made from the one last seen: turning one on appends its
  // name, turning it off filters it out.
  const { manners: current = [] } = useWorld(world.look) ?? {};
  return (
    <section className={styles.sentences}>
      <h2>What another server may do</h2>
      {(Object.entries(manners) as [Manner, string][]).map(([name, text]) => (
        <Switch
          key={name}
          text={text}
          isOn={current.includes(name)}
          onChange={(on) =>
            change(world.setManners(on ? [...current, name] : current.filter((other) => other !== name)))
          }
        />
      ))}
    </section>
  );
}
