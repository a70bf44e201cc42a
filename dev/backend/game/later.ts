import { now } from '../areas/basics.ts';
import type { World } from '../areas/index.ts';
import type { StepName } from './steps.ts';
import type { Table } from './table.ts';

/** Lets a table go on by itself after some seconds of its own time. A step that waits already gets the new time. */
export function later(world: World, table: Table, seconds: number, step: StepName): void {
  table.next = table.next.filter((other) => other.step !== step);
  table.next.push({ at: now(world) + (seconds * 1000) / world.game.speed, step });
}
