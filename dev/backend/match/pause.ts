import { now } from '../areas/basics.ts';
import type { World } from '../areas/index.ts';
import { type Course, timeAt } from './course.ts';

/** The time as it would be if the match had not been paused. */
const runningTime = (world: World, { delay }: Course) => now(world) - delay;

/** Everything at the tables stands still: whoever is in turn, and what automatic players were about to do. */
export function pause(world: World, course: Course): void {
  course.paused = { at: timeAt(world, course) };
}

/** The players get some seconds to take up their cards again. */
export function resume(world: World, course: Course, seconds = 5): void {
  if (course.paused) course.paused.until = runningTime(world, course) + seconds * 1000;
}

/** Whether the match stands still. After a pause its time goes on where it stood. */
export function isPaused(world: World, course: Course): boolean {
  const { paused } = course;
  const time = runningTime(world, course);
  if (!paused || time < (paused.until ?? Infinity)) return Boolean(paused);
  course.delay += time - paused.at;
  delete course.paused;
  return false;
}

/** As the protocol tells it: 1 until somebody resumes the match, 2 for so many seconds more. */
export function pauseOf(world: World, course: Course): { pauseState: number; leftTime: number } {
  const { paused } = course;
  if (!paused?.until) return { pauseState: paused ? 1 : 0, leftTime: 0 };
  return { pauseState: 2, leftTime: Math.max(0, Math.ceil((paused.until - runningTime(world, course)) / 1000)) };
}
