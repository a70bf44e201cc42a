/*
 * Switches the world's published content on and off.
 */
import { Switch } from '../Phone.tsx';
import { change, useWorld, world } from '../world.ts';

/** Banners, news, videos and live streams. */
export function Content() {
  // The world stores emptiness, so the switch shows and sends the opposite.
  const { isEmpty = false } = useWorld(world.content) ?? {};
  return (
    <section>
      <h2>Content</h2>
      <Switch text="Something is published" isOn={!isEmpty} onChange={(on) => change(world.emptyContent(!on))} />
    </section>
  );
}
