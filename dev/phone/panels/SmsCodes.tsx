/*
 * Shows the SMS codes that the back end holds, in the reverse of its order.
 */
import styles from '../phone.module.css';
import { useWorld, world } from '../world.ts';

export function SmsCodes() {
  // The list is reversed as a copy below, so the array kept as React state stays as it is.
  const codes = useWorld(world.smsCodes) ?? [];
  return (
    <section>
      <h2>SMS codes</h2>
      {codes.length === 0 && <p className={styles.hint}>None is waiting.</p>}
      <ul>
        {codes.toReversed().map(({ number, scene, code }) => (
          <li key={number + scene}>
            {number} <output>{code}</output>
          </li>
        ))}
      </ul>
    </section>
  );
}
