import type { Container } from 'pixi.js';
import { speed } from './speed.ts';

type Ease = (progress: number) => number;

/** Where a target stands at the end of a step. What isn't named stays as it is. */
export type Step = {
  seconds: number;
  x?: number;
  y?: number;
  scale?: number | [x: number, y: number];
  alpha?: number;
  ease?: Ease;
};

/** A way from place to place, step by step. */
export class Movement {
  private elapsed = 0;
  private from?: { x: number; y: number; scaleX: number; scaleY: number; alpha: number };

  constructor(
    readonly target: Container,
    private readonly steps: Step[],
  ) {}

  /** False once the last step has been made. What is left of a step's time goes to the next one. */
  update(seconds: number): boolean {
    this.elapsed += seconds;
    while (this.steps.length) {
      const [step] = this.steps;
      const progress = step.seconds > 0 ? Math.min(1, this.elapsed / step.seconds) : 1;
      this.show(step, progress);
      if (progress < 1) return true;
      this.elapsed -= step.seconds;
      this.from = undefined;
      this.steps.shift();
    }
    return false;
  }

  private show({ x, y, scale, alpha, ease = linear }: Step, progress: number) {
    const { target } = this;
    this.from ??= {
      x: target.x,
      y: target.y,
      scaleX: target.scale.x,
      scaleY: target.scale.y,
      alpha: target.alpha,
    };
    const { from } = this;
    const part = progress < 1 ? ease(progress) : 1;
    const between = (start: number, end: number) => start + (end - start) * part;
    if (x !== undefined) target.x = between(from.x, x);
    if (y !== undefined) target.y = between(from.y, y);
    if (alpha !== undefined) target.alpha = between(from.alpha, alpha);
    if (scale !== undefined) {
      const [scaleX, scaleY] = typeof scale === 'number' ? [scale, scale] : scale;
      target.scale.set(between(from.scaleX, scaleX), between(from.scaleY, scaleY));
    }
  }
}

/**
 * What a table does later: delays and movements. All of it ends with the table, and a new deal or a snapshot starts it
 * anew, so that nothing late reaches a newer state. An operation that waits is then left where it stands: what follows its
 * `await` never runs, not even a `finally`.
 */
export class TableTasks {
  private readonly timers = new Set<ReturnType<typeof setTimeout>>();
  private movements: { movement: Movement; ended: () => void }[] = [];
  private closed = false;

  /** What moves needs frames, and asks for them. */
  constructor(private readonly wake = () => {}) {}

  wait(milliseconds: number): Promise<void> {
    return new Promise((resolve) => {
      if (this.closed) return;
      const timer = setTimeout(() => {
        this.timers.delete(timer);
        resolve();
      }, milliseconds / speed);
      this.timers.add(timer);
    });
  }

  /** Moves a target step by step; several movements of one target run side by side. */
  move(target: Container, ...steps: Step[]): Promise<void> {
    return new Promise((resolve) => {
      if (this.closed) return;
      this.movements.push({ movement: new Movement(target, steps), ended: resolve });
      this.wake();
    });
  }

  isMoving = (target: Container) => this.movements.some(({ movement }) => movement.target === target);

  /** For the game, on every frame. */
  update(seconds: number): void {
    if (this.movements.length) this.wake(); // also after the last one: what follows on it begins without a gap
    for (const task of this.movements.slice()) {
      const gone = task.movement.target.destroyed;
      if (!gone && task.movement.update(seconds)) continue;
      this.movements = this.movements.filter((other) => other !== task);
      if (!gone) task.ended();
    }
  }

  /** Drops everything that was to come. */
  renew(): void {
    for (const timer of this.timers) clearTimeout(timer);
    this.timers.clear();
    this.movements = [];
  }

  end(): void {
    this.closed = true;
    this.renew();
  }
}

export const linear: Ease = (t) => t;
export const easeOut: Ease = (t) => 1 - (1 - t) ** 2;
/** Falls into its place at both ends, as a dropped ball does. */
export const bounceInOut: Ease = (t) => (t < 0.5 ? (1 - bounce(1 - 2 * t)) / 2 : (1 + bounce(2 * t - 1)) / 2);

/** Each hop: until when it lasts, its middle and the height of the floor below it, for a fall of 2.75. */
const hops = [
  [1, 0, 0],
  [2, 1.5, 0.75],
  [2.5, 2.25, 0.9375],
  [3, 2.625, 0.984375],
];

function bounce(t: number): number {
  const [, middle, floor] = hops.find(([end]) => t * 2.75 < end)!;
  return (t * 2.75 - middle) ** 2 + floor;
}
