/*
 * Runs `SpineEffect` without a table: the fake `onFrame` only keeps the callback, which is called
 * by hand until the failed load has let `ended` run, exactly once.
 */
import { expect, test, vi } from 'vitest';
import type { BaseGame } from '../stage/base_game.ts';
import { SpineEffect } from './spine_effect.ts';

test('an effect without pictures ends all the same: what waits for it goes on', async () => {
  let frame = (_seconds: number) => {};
  const game = { onFrame: (_: unknown, run: typeof frame) => (frame = run) } as unknown as BaseGame;
  const ended = vi.fn();
  new SpineEffect(game, 'no_such_effect').play({ ended });
  await vi.waitFor(() => {
    frame(0.01);
    expect(ended).toHaveBeenCalledOnce();
  });
});
