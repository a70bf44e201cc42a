import { useWorld, world } from '../world.ts';

/** What the phones asked and what they were answered, the latest first. */
export function Journal() {
  const journal = useWorld(world.look)?.journal ?? [];
  return (
    <section>
      <h2>What happened</h2>
      <ol>
        {journal
          .slice(-100)
          .toReversed()
          .map(({ time, what, about }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same may happen twice in a moment
            <li key={index}>
              <time>{new Date(time).toLocaleTimeString('sv')}</time> {what}{' '}
              <output>{about === '0' ? '✓' : about}</output>
            </li>
          ))}
      </ol>
    </section>
  );
}
