import { createHash } from 'node:crypto';
import type { WebSocket } from 'ws';
import type { commands } from '../../../src/api/commands.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import type { Operation } from './area.ts';
import { linesOf } from './lines.ts';
import { has, type Manner } from './manners.ts';

/**
 * What goes wrong with an operation: a slow answer, and in place of the answer a failure, silence, rubbish or a refusal.
 * Only where the answer gets lost on its way, what was asked for is done.
 */
export type Fault = {
  delay?: number;
  /** How long the answer is on its way once it is made, in milliseconds. Later ones may overtake it. */
  heldBack?: number;
  reply?: 'failure' | 'silence' | 'rubbish' | 'lost' | { code: number; message: string };
};

/** An operation of the API, a command of the hall by its name in the command table, or any that keeps no line alive. */
export type Faulty = Operation | `hall ${keyof typeof commands}` | 'any';

/** What every world has, whatever the platform does. */
export const seed = (name: string) => ({
  /** All that is drawn by lot follows from it: seats, cards, and how others play. */
  name,
  /** Raise it when what a key of the world holds has changed: worlds that were saved before would no longer fit. */
  format: 13,
  /** How far the world's clock is ahead of the real one, in milliseconds. */
  clockShift: 0,
  /** The time at which it stands still, as in a journey that does something else. */
  standsAt: null as number | null,
  faults: {} as Partial<Record<Faulty, Fault>>,
  /** Whether the line of all phones is bad, and in which way: with the same seed the same requests suffer. */
  badLine: null as { seed: number } | null,
  /** How often each user has asked for something, where that decides how long the answer takes. */
  requests: {} as Record<string, number>,
  /** In which ways it behaves worse than it could. */
  manners: [] as Manner[],
  uploads: {} as Record<string, { type: string; base64: string }>,
  /** What happened lately, oldest first: requests with their result, and what a phone would receive by other ways. */
  journal: [] as { time: number; what: string; about: string }[],
});

/** The world's own time. Nothing in the back end asks `Date.now()`. */
export const now = (world: World) => world.standsAt ?? Date.now() + world.clockShift;

/** Bytes that are the same whenever the same is drawn in a world of this name. */
export const draw = (world: World, ...what: unknown[]) =>
  createHash('sha256')
    .update([world.name, ...what].join(' '))
    .digest();

export function note(world: World, what: string, about: string): void {
  world.journal.push({ time: now(world), what, about });
  world.journal.splice(0, world.journal.length - 500);
}

/** What goes wrong with a request of this user: what was set for the operation, or else what the line or the server does. */
export function faultOf(world: World, operation: Faulty, userId?: unknown): Fault {
  const { faults, badLine, requests } = world;
  const isAlive = operation === 'hall login' || operation === 'hall heartbeat';
  const fault = faults[operation] ?? (isAlive ? undefined : faults.any);
  if (fault || !(badLine || has(world, 'answersLate'))) return fault ?? {};
  const name = `${operation} ${userId}`;
  const number = (requests[name] ?? 0) + 1;
  requests[name] = number;
  const [luck, way] = draw(world, badLine?.seed, name, number);
  if (!badLine) return { heldBack: way * 4 };
  return { heldBack: way * 12, reply: luck < 12 ? 'failure' : luck < 36 ? 'lost' : undefined };
}

/** The phones of a world go by its clock. Where that stands, theirs go on, as a count-down on the screen does. */
const clocks = new WeakSet<WebSocket>();

export function tellTime(world: World, socket: WebSocket): void {
  clocks.add(socket);
  socket.send(String(world.clockShift));
}

export const controls = {
  /** How things stand, for the page beside the phone. */
  look: ({ clockShift, faults, badLine, manners, journal }: World) => ({
    clockShift,
    faults,
    badLine: badLine?.seed,
    manners,
    journal,
  }),

  /** From now on time passes only with `passTime` and `moveClock`. */
  stopClock(world: World) {
    world.standsAt = now(world);
  },

  /** So many milliseconds go by where the clock stands. Phones have lived through them already. */
  passTime(world: World, milliseconds: number) {
    world.standsAt! += milliseconds;
  },

  moveClock(world: World, milliseconds: number) {
    world.clockShift += milliseconds;
    if (world.standsAt !== null) world.standsAt += milliseconds;
    for (const socket of linesOf(world)) if (clocks.has(socket)) tellTime(world, socket);
    if (milliseconds > 0) return;
    // Turned back, matches that have begun would stand still until their time had come again.
    for (const course of Object.values(world.game.courses)) {
      if (course.state === MatchState.waiting && course.until) continue;
      for (const clock of [course, ...course.tables]) clock.delay += milliseconds;
    }
  },

  /** Closes all sockets, as a lost connection does: without a word. */
  cutLines(world: World) {
    for (const socket of linesOf(world)) socket.terminate();
  },

  /**
   * Answers come up to three seconds late and overtake each other, one in ten gets lost, and one request in twenty fails
   * before anything is done. Without a seed the line is good again.
   */
  setBadLine(world: World, seed: number | null) {
    world.badLine = seed === null ? null : { seed };
    world.requests = {};
  },

  /** It behaves in these ways from now on, and in no others. */
  setManners(world: World, manners: Manner[]) {
    world.manners = manners;
  },

  /** Without a fault the operation works again. */
  setFault(world: World, operation: Faulty, fault: Fault | null) {
    if (fault) world.faults[operation] = fault;
    else delete world.faults[operation];
  },
};
