import type { World } from '../areas/index.ts';
import { resultSteps } from '../game/real_cards.ts';
import type { Table } from '../game/table.ts';
import { tributeSteps } from '../game/tribute_steps.ts';
import { dealSteps, isAttended } from '../game/turns.ts';
import { type Clock, timeAt } from '../world/course.ts';
import type { Next } from '../world/later.ts';
import { linesOf } from '../world/lines.ts';
import { has } from '../world/manners.ts';
import { keepPast } from '../world/past.ts';
import { endPauseIfDue } from '../world/pause.ts';
import { departureSteps } from './departures.ts';
import { courseSteps, roundSteps } from './rounds.ts';
import { waitingSteps } from './waiting_room.ts';

/** What a match does by itself after a while, and what a table does. */
const matchSteps = { ...courseSteps, ...departureSteps };
const tableSteps = { ...dealSteps, ...tributeSteps, ...resultSteps, ...roundSteps, ...waitingSteps };

export type TableStep = keyof typeof tableSteps;
export type CourseStep = keyof typeof matchSteps;

const clocks = new WeakMap<World, NodeJS.Timeout>();

/** The matches of a world go on while somebody is connected to it, wherever. */
export function keepTime(world: World): void {
  if (clocks.has(world)) return;
  const clock = setInterval(() => {
    if (!linesOf(world).size) {
      clearInterval(clock);
      clocks.delete(world);
      return;
    }
    try {
      advance(world);
    } catch (cause) {
      console.error(cause); // the match stands still, the server goes on
    }
  }, 20);
  clocks.set(world, clock);
}

/** So many milliseconds go to tables that nobody looks at, before the server turns to something else. */
const portion = 10;

/** Runs what is due. */
export function advance(world: World): void {
  const start = performance.now();
  if (has(world, 'hallIsBehind')) keepPast(world);
  for (const course of Object.values(world.game.courses)) {
    endPauseIfDue(world, course);
    if (!course.paused) run(world, course, matchSteps);
    for (const table of course.tables) endPauseIfDue(world, table);
    const due = course.tables.filter(
      (table) => !table.paused && table.next.some(({ at }) => at <= timeAt(world, table)),
    );
    const waits = (table: Table) => !isAttended(world, table);
    for (const table of due.filter((table) => !waits(table))) run(world, table, tableSteps);
    for (const table of due.filter(waits)) {
      if (performance.now() - start < portion) run(world, table, tableSteps);
    }
  }
}

function run<Name extends string, Owner extends Clock & { next: Next<Name>[] }>(
  world: World,
  owner: Owner,
  steps: Record<Name, (world: World, owner: Owner) => void>,
): void {
  const time = timeAt(world, owner);
  const due = owner.next.filter(({ at }) => at <= time).sort((a, b) => a.at - b.at);
  for (const next of due) {
    if (!owner.next.includes(next)) continue; // what came before it has made it needless
    owner.next = owner.next.filter((other) => other !== next);
    steps[next.step](world, owner);
  }
}
