/*
 * Checks that a countdown keeps its own time, both when its panel is drawn again with the same
 * starting seconds and when it runs out beneath another page. The tests shift the system time
 * instead of waiting, then read the clock's text.
 */
import { useReducer } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { stack } from '../../navigation/stack.ts';
import { openApp, settled } from '../../ui/open_app.tsx';
import type { BaseGame } from '../stage/base_game.ts';
import { MatchCountDown } from './MatchCountDown.tsx';

const game = { gameModel: { mMatchIsPause: false } } as BaseGame;

/** Another table has finished: the panel is drawn anew, with the time that the server named when it opened. */
function Panel() {
  // Each click takes one table away and so renders the panel again, while `seconds` stays 90.
  const [tables, finish] = useReducer((count: number) => count - 1, 5);
  return (
    <button type="button" onClick={finish}>
      {tables} tables <MatchCountDown game={game} seconds={90} />
    </button>
  );
}

openApp({ pages: { '/main': Panel } });

test('the clock of a rest runs on, whatever else its panel has to tell', async () => {
  const panel = page.getByRole('button');
  await expect.element(panel).toHaveTextContent('5 tables 00:01:30');
  // 20 of the 90 seconds are gone, which leaves 70, or 00:01:10; the pattern allows one second
  // more.
  vi.setSystemTime(Date.now() + 20_000);
  await expect.element(panel).toHaveTextContent(/5 tables 00:01:(10|09)/);
  await panel.click();
  // A clock started afresh by the new render would show about 00:01:30 and fail here.
  await expect.element(panel).toHaveTextContent(/4 tables 00:01:(10|0\d)/);
});

test('a clock that has run out under another page says so when it is seen again', async () => {
  const panel = page.getByRole('button');
  await expect.element(panel).toHaveTextContent(/00:01:/);
  const cover = stack.push({ kind: 'page', path: '/login' });
  await settled();
  // 600 seconds are far more than the 90 of the clock, so it passes its end while covered. It has
  // to stop at zero.
  vi.setSystemTime(Date.now() + 600_000);
  await new Promise((resolve) => setTimeout(resolve, 200)); // it ticks
  cover.close();
  await settled();
  await expect.element(panel).toHaveTextContent('00:00:00');
});
