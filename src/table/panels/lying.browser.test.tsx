/*
 * Checks in a real browser that a finger can scroll three panels while they are drawn turned by 90
 * degrees. Each case renders its panel into a rotated box, waits until it overflows, sends a swipe
 * through the browser's own input protocol and expects the scroll position to change. Real touches
 * are needed because scripted DOM events don't set off native scrolling.
 */
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { PBLiveMatchTeamData, PBMatchLiveTeamResult, PBPlayer } from '../../net/generated/messages.ts';
import { loadPlatform } from '../../platform/load.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { chrome } from '../../ui/open_app.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { GameModel } from '../model/game_model.ts';
import { BystanderListOverlay } from './BystanderListOverlay.tsx';
import { GameRoundResultOverlay } from './GameRoundResultOverlay.tsx';
import { RankTable } from './RankTable.tsx';

await loadPlatform();

/**
 * Thirty entries feed all three panels, so that each has more than fits; without overflow there
 * would be nothing to scroll.
 */
const many = Array.from({ length: 30 }, (_, i) => i + 1);
const match = new MatchDetailsProvider(1);
match.initDetailsData({ id: 1, serverid: 1, game_type: 8, level_card_type: 1 } as never);
const gameModel = new GameModel({});
gameModel.match = match;
gameModel.initMatch();
gameModel.lookerList = many.map((uid) => new PBPlayer({ uid, nick: `${uid}` }));
const game = { gameModel } as GdGame;
const deals = { vsTeamid: 1, games: many.map(() => ({})) };

/**
 * The box is turned clockwise, so its downward direction points left on the screen and its
 * rightward direction points down. To scroll down, the finger moves up within the box, which is
 * right on the screen; to scroll right, it moves left within the box, which is up on the screen.
 */
const [down, right] = [
  { x: 1, y: 0 },
  { x: 0, y: -1 },
]; // as the finger moves on the screen
test.each<[string, string, { x: number; y: number }, ReactNode]>([
  [
    'the ranking',
    'ol',
    down,
    <RankTable
      key="ranking"
      columns={[{ title: '队伍', cell: ({ teamid }) => teamid }]}
      pages={[many.map((teamid) => new PBLiveMatchTeamData({ teamid }))]}
      rowHeight={40}
      isOwn={() => false}
      onScroll={() => {}}
    />,
  ],
  [
    'who looks on',
    '[class*=_list_]',
    down,
    <BystanderListOverlay key="lookers" game={game} at={{ left: '0', top: '0' }} onClose={() => {}} />,
  ],
  [
    'the deals of a round',
    '[class*=_strip_]',
    right,
    <GameRoundResultOverlay
      key="deals"
      game={game}
      data={new PBMatchLiveTeamResult({ round: 1, team: { rounds: [deals] } })}
    />,
  ],
])(
  'a finger moves %s, also where the app lies on its side in an upright browser',
  async (_, selector, way, content) => {
    // The box starts at the right edge and turns about its top left corner into view. In a window
    // of 400 by 800 it is 800 wide and 400 high, and its far corner lands at x = 400 - 400 = 0, y
    // = 800, so it covers the window exactly.
    document.body.innerHTML =
      '<div style="position: absolute; left: 100%; width: 100vh; height: 100vw; transform: rotate(90deg); transform-origin: 0 0; display: grid; grid-template-rows: auto 1fr"></div>';
    createRoot(document.body.firstElementChild!).render(content);
    // Until the panel is there, reading from null throws and waitFor tries again. Adding both
    // sizes lets one check serve vertical and horizontal lists.
    const list = await vi.waitFor(() => {
      const found = document.querySelector(selector)!;
      expect(found.scrollHeight + found.scrollWidth).toBeGreaterThan(found.clientHeight + found.clientWidth);
      return found;
    });
    // This rectangle is measured after the rotation, so its centre is already a point on the
    // screen.
    const { x, y, width, height } = list.getBoundingClientRect();
    const frame = window.frameElement!.getBoundingClientRect(); // it is drawn smaller
    // With a frame drawn 300 wide for an inner width of 600 the scale is 0.5, and a point at 200
    // is sent as 100.
    const scale = frame.width / innerWidth;
    // `at` is the distance from the centre along the way. Leaving it out sends no points, as the
    // end of a touch requires.
    const touch = (type: string, at?: number) => {
      const point = { x: (x + width / 2 + way.x * (at ?? 0)) * scale, y: (y + height / 2 + way.y * (at ?? 0)) * scale };
      return chrome.send('Input.dispatchTouchEvent', { type, touchPoints: at === undefined ? [] : [point] });
    };
    await touch('touchStart', 0);
    // Six steps of 10 make a drag of 60, enough to be taken for a scroll and not a tap.
    for (let at = 10; at <= 60; at += 10) await touch('touchMove', at);
    await touch('touchEnd');
    await vi.waitFor(() => expect(list.scrollTop + list.scrollLeft).toBeGreaterThan(10));
  },
);
