/*
 * Draws a switch for each section that the back end names, showing the state last read and sending
 * the wanted one.
 */
import { Switch } from '../Phone.tsx';
import { change, useWorld, world } from '../world.ts';

export function Sections() {
  const sections = useWorld(world.sections) ?? [];
  return (
    <section>
      <h2>Sections, from the next start on</h2>
      {sections.map(({ key, title, isOn }) => (
        <Switch key={key} text={title} isOn={isOn} onChange={(on) => change(world.switchSection(key, on))} />
      ))}
    </section>
  );
}
