/*
 * Renders a button that shows the team ids gathered by useRanking, and fires the answers of the
 * server by hand. A click asks for the next page, and the outcome is read from the button's text
 * and the recorded requests.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { KtEvent } from '../../common/events.ts';
import { PBLiveMatchTeamData } from '../../net/generated/messages.ts';
import { openApp } from '../../ui/open_app.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { UpdateRoomRankEvent, useRanking } from './ranking.ts';

const game = { sendGetRank: vi.fn() };

function List() {
  const { pages, askForNext } = useRanking(game as unknown as GdGame);
  return (
    <button type="button" onClick={askForNext}>
      Teams {pages.flat().map(({ teamid }) => teamid)}
    </button>
  );
}

openApp({ pages: { '/main': List } });

test('a page that was asked for by a list that has been closed is there once', async () => {
  const answer = (...teams: number[]) =>
    KtEvent.fire(new UpdateRoomRankEvent(teams.map((teamid) => new PBLiveMatchTeamData({ teamid }))));
  const list = page.getByRole('button');
  await list.click();
  answer(1, 2);
  // Starts with the same team as a known page, so it is dropped.
  answer(1, 2);
  await expect.element(list).toHaveTextContent('Teams 12');
  await list.click();
  answer(2, 3); // the second has lost its place meanwhile
  // Team 2 appears twice, as pages are compared by their first team only.
  await expect.element(list).toHaveTextContent('Teams 1223');
  expect(game.sendGetRank.mock.calls).toEqual([
    [1, '1'],
    [2, '1'],
  ]);
});
