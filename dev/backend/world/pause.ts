import type { World } from '../areas/index.ts';
import { now } from './basics.ts';
import { type Clock, type Course, timeAt } from './course.ts';

/** The time as it would be without the pause. */
const runningTime = (world: World, { delay }: Clock) => now(world) - delay;

/** Everything there stands still: whoever is in turn, and what automatic players were about to do. */
export function pause(world: World, clock: Clock): void {
  clock.paused = { at: timeAt(world, clock) };
}

/** The players get some seconds to take up their cards again. */
export function resume(world: World, clock: Clock, seconds = 5): void {
  if (clock.paused) clock.paused.until = runningTime(world, clock) + seconds * 1000;
}

/** The match and all its tables. */
export const clocksOf = (course: Course): Clock[] => [course, ...course.tables];

/** Ends a pause whose count-down has run out. */
export function endPauseIfDue(world: World, clock: Clock): void {
  if (runningTime(world, clock) >= (clock.paused?.until ?? Infinity)) endPause(world, clock);
}

/** At once, without a count-down. Its time goes on where it stood. */
export function endPause(world: World, clock: Clock): void {
  if (!clock.paused) return;
  clock.delay += runningTime(world, clock) - clock.paused.at;
  delete clock.paused;
}

/** As the protocol tells it: 1 until somebody lets it go on, 2 for so many seconds more. */
export function pauseOf(world: World, clock: Clock): { pauseState: number; leftTime: number } {
  const { paused } = clock;
  if (!paused?.until) return { pauseState: paused ? 1 : 0, leftTime: 0 };
  return { pauseState: 2, leftTime: Math.max(0, Math.ceil((paused.until - runningTime(world, clock)) / 1000)) };
}
