/*
 * Runs the referee's ringing by hand through a stub game that offers only a height and `onFrame`.
 */
import type { Container } from 'pixi.js';
import { expect, test } from 'vitest';
import type { GdGame } from '../game/gd_game.tsx';
import { RefereeBtn } from './corner_buttons.tsx';

test('a call that nobody has answered rings on the table, and lets it sleep under the panels between two rounds', () => {
  let frame: (seconds: number) => boolean | 'rests' = () => false;
  // Keeps only the callback registered last, so `frame` follows the newest effect.
  const onFrame = (_: Container, run: typeof frame) => {
    frame = run;
  };
  const button = new RefereeBtn({ height: 1080, onFrame } as unknown as GdGame);
  button.playCallAnim();
  expect(frame(0.1)).toBe(true);
  // The hidden flag has to reach a running effect and also one added later.
  button.isVisible = false;
  expect(frame(0.1)).toBe('rests');
  button.playCallAnim(); // the line was cut meanwhile
  expect(frame(0.1)).toBe('rests');
  button.isVisible = true;
  expect(frame(0.1)).toBe(true);
});
