import type { World } from '../areas/index.ts';
import { now } from './basics.ts';

type Past = { time: number; courses: World['game']['courses'] };
const pasts = new WeakMap<World, Past[]>();

/** Keeps how the matches stand, once a second, for whoever is some seconds behind. */
export function keepPast(world: World): void {
  const time = now(world);
  const past = (pasts.get(world) ?? []).filter((one) => one.time > time - 10_000 && one.time <= time);
  if (past.some((one) => one.time > time - 1000)) return;
  pasts.set(world, [...past, { time, courses: structuredClone(world.game.courses) }]);
}

/** The matches as they stood so many milliseconds ago. */
export const pastOf = (world: World, age: number): Past['courses'] | undefined =>
  pasts.get(world)?.findLast(({ time }) => time <= now(world) - age)?.courses;
