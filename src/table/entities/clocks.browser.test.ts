/*
 * Drives the player's own turn clock through pauses and checks both the seconds shown and whether
 * the table still needs frames. The model is real, while frames and timers are faked and advance
 * together in steps of a tenth of a second. A frame callback stays in the list until it answers
 * false.
 */
import type { Container } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GameModel } from '../model/game_model.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { HandleCoundownSelf } from './clocks.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a turn clock lets the table sleep in a pause, and loses no time after it', () => {
  const gameModel = new GameModel({});
  let frames: ((seconds: number) => boolean | 'rests')[] = [];
  let isAwake = false;
  const game = { gameModel, onFrame: (_: Container, run: (typeof frames)[0]) => frames.push(run) };
  const clock = new HandleCoundownSelf(game as unknown as BaseGame, [0, 0]);
  const pass = (seconds: number) => {
    for (let tenth = 0; tenth < seconds * 10; tenth++) {
      vi.advanceTimersByTime(100);
      isAwake = false;
      frames = frames.filter((run) => {
        const next = run(0.1);
        // 'rests' is truthy, so the filter keeps the callback, but only a true counts as awake.
        // The flag describes the last step alone.
        isAwake ||= next === true;
        return next;
      });
    }
  };
  const words = (part: Container): string[] =>
    part.visible ? ['text' in part ? String(part.text) : '', ...part.children.flatMap(words)] : [];
  const seconds = () => Number(words(clock).find((word) => /\d/.test(word)));
  const pause = (pauseState: number, leftTime: number) =>
    gameModel.hear('onMatchLivePauseNotifyMsg', { pauseState, leftTime, isAllTablePause: true } as never);

  clock.showhandleCoundown({ total: 30, left: 30, timeBank: 0 });
  pass(4.5);
  expect([seconds(), isAwake]).toEqual([26, true]);
  // 4.5 of 30 seconds are gone, so 25.5 are left and round up to 26.
  pause(1, 0);
  pass(3600.3);
  expect([seconds(), isAwake]).toEqual([26, false]);
  pause(0, 0); // at once
  pass(5);
  expect(seconds()).toBe(21);
  pause(1, 0);
  pass(60);
  pause(2, 7.5); // after a count-down
  pass(7.5);
  expect(seconds()).toBe(21);
  pass(3);
  expect(seconds()).toBe(18);
  pass(20);
  expect([seconds(), isAwake, frames.length]).toEqual([0, false, 0]);
});
