import type { Operation } from '../area.ts';
import { linesOf } from '../lines.ts';
import type { World } from './index.ts';

/** What goes wrong with an operation: a slow answer, and in place of the answer a failure, silence, rubbish or a refusal. */
export type Fault = {
  delay?: number;
  reply?: 'failure' | 'silence' | 'rubbish' | { code: number; message: string };
};

/** What every world has, whatever the platform does. */
export const seed = () => ({
  /** Counts on when a saved world would no longer fit. */
  format: 4,
  /** How far the world's clock is ahead of the real one, in milliseconds. */
  clockShift: 0,
  faults: {} as Partial<Record<Operation, Fault>>,
  uploads: {} as Record<string, { type: string; base64: string }>,
  /** What happened lately, oldest first: requests with their result, and what a phone would receive by other ways. */
  journal: [] as { time: number; what: string; about: string }[],
});

/** The world's own time. Nothing in the back end asks `Date.now()`. */
export const now = (world: World) => Date.now() + world.clockShift;

export function note(world: World, what: string, about: string): void {
  world.journal.push({ time: now(world), what, about });
  world.journal.splice(0, world.journal.length - 500);
}

export const controls = {
  /** How things stand, for the page beside the phone. */
  look: ({ clockShift, faults, journal }: World) => ({ clockShift, faults, journal }),

  moveClock(world: World, milliseconds: number) {
    world.clockShift += milliseconds;
    // Turned back, the matches would stand still until their time had come again.
    if (milliseconds < 0) for (const course of Object.values(world.game.courses)) course.delay += milliseconds;
  },

  /** Closes all sockets, as a lost connection does: without a word. */
  cutLines(world: World) {
    for (const socket of linesOf(world)) socket.terminate();
  },

  /** Without a fault the operation works again. */
  setFault(world: World, operation: Operation, fault: Fault | null) {
    if (fault) world.faults[operation] = fault;
    else delete world.faults[operation];
  },
};
