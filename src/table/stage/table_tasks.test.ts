/*
 * Drives movements by hand through `update` and delays through fake timers, two clocks that don't
 * move each other. Promises settle only in between, so the tests let the timers run before they
 * look at who was told.
 */
import type { Container } from 'pixi.js';
import { beforeEach, expect, test, vi } from 'vitest';
import { TableTasks } from './table_tasks.ts';

beforeEach(() => void vi.useFakeTimers());

/**
 * Only what a movement reads and writes. Its scale has no `set`, so steps for this card can't name
 * a scale.
 */
const newCard = () => ({ x: 0, y: 0, alpha: 1, scale: { x: 1, y: 1 } }) as Container;

test('a movement goes on where the step before ended, however long the frames are', async () => {
  const tasks = new TableTasks();
  const card = newCard();
  const arrived = vi.fn();
  void tasks.move(card, { x: 100, seconds: 0.1 }, { seconds: 0.1 }, { x: 0, y: 50, seconds: 0.2 }).then(arrived);
  // The second frame ends the first step after 0.05 and spends the other 0.05 in the pause. The
  // third ends the pause and has 0.05 of 0.2 left, a quarter of the way back: x 75 and y 12.5,
  // rounded to 13.
  const places = [0.05, 0.1, 0.1, 0.05, 9].map((seconds) => {
    tasks.update(seconds);
    return [Math.round(card.x), Math.round(card.y)];
  });
  expect(places).toEqual([
    [50, 0],
    [100, 0],
    [75, 13],
    [50, 25],
    [0, 50],
  ]);
  await vi.runAllTimersAsync();
  expect(arrived).toHaveBeenCalledOnce();
});

test.each(['renew', 'end'] as const)(
  '%s drops what was to come; only a table that goes on can plan anew',
  async (drop) => {
    const tasks = new TableTasks();
    const late = vi.fn();
    const card = newCard();
    void tasks.wait(100).then(late);
    void tasks.move(card, { x: 100, seconds: 1 }).then(late);
    tasks.update(0.5);
    tasks[drop]();
    tasks.update(1);
    await vi.advanceTimersByTimeAsync(1000);
    expect(late).not.toHaveBeenCalled();
    expect(card.x).toBe(50);

    void tasks.wait(100).then(late);
    await vi.advanceTimersByTimeAsync(1000);
    expect(late).toHaveBeenCalledTimes(drop === 'renew' ? 1 : 0);
  },
);
