import type { World } from '../areas/index.ts';
import { type Clock, timeAt } from './course.ts';

/** What a match or one of its tables does next by itself, by the name of the step, and when by the match's time. */
export type Next<Step> = { at: number; step: Step };

/** Lets it go on after some seconds of its own time. A step that waits already gets the new time. */
export function later<Step extends string>(
  world: World,
  owner: Clock & { next: Next<Step>[] },
  seconds: number,
  step: Step,
): void {
  owner.next = owner.next.filter((other) => other.step !== step);
  owner.next.push({ at: timeAt(world, owner) + (seconds * 1000) / world.game.speed, step });
}
