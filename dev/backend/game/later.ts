import { now } from '../areas/basics.ts';
import type { World } from '../areas/index.ts';
import type { Table } from './table.ts';

/** A step that waits already gets the new time. By the world's clock, and faster where the world is told to hurry. */
export function later(world: World, table: Table, seconds: number, step: string): void {
  table.next = table.next.filter((other) => other.step !== step);
  table.next.push({ at: now(world) + (seconds * 1000) / world.game.speed, step });
}
