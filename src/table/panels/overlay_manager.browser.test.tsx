/*
 * Mounts one overlay layer in a real browser page, drives it through OverlayManager and reads the
 * outcome from the DOM: which panels are inert, what text they hold and where they lie. The layer
 * and the manager outlive a single test, so each test first removes all overlays. Since rendering
 * follows later than the call that asks for it, the checks poll until the page has caught up.
 */
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { TableState } from '../../common/enums.ts';
import type { StackView } from '../../navigation/hooks.ts';
import type { GdGame } from '../game/gd_game.tsx';
import type { GameModel } from '../model/game_model.ts';
import '../../ui/theme.css';
import { ConfirmScoreOverlay } from './ConfirmScoreOverlay.tsx';
import { HorseRaceLampOverlay } from './HorseRaceLampOverlay.tsx';
import { OverlayLayer, OverlayManager, type PanelName } from './OverlayManager.tsx';
import { PasueOverlay } from './PasueOverlay.tsx';

createRoot(document.body.appendChild(document.createElement('div'))).render(<OverlayLayer />);

test.each<{ shown: PanelName[]; reached: PanelName[] }>([
  { shown: ['gameResultOverlay', 'matchRankOverlay'], reached: ['matchRankOverlay'] },
  { shown: ['gameResultOverlay', 'horseRaceLampOverlay'], reached: ['gameResultOverlay', 'horseRaceLampOverlay'] },
  {
    shown: ['horseRaceLampOverlay', 'submitScoreOverlay', 'pasueOverlay'],
    reached: ['pasueOverlay', 'submitScoreOverlay', 'horseRaceLampOverlay'],
  },
  { shown: ['pasueOverlay', 'gameResultOverlay'], reached: ['gameResultOverlay', 'pasueOverlay'] },
  { shown: ['alertViewOverlay', 'gameResultOverlay', 'pasueOverlay'], reached: ['alertViewOverlay'] },
])('of $shown people reach $reached, the lowest first', async ({ shown, reached }) => {
  OverlayManager.removeAllOverlay();
  for (const name of shown) OverlayManager.showOverlay({} as StackView, name, name);
  await vi.waitFor(() => {
    const panels = [...document.querySelectorAll<HTMLElement>('[data-panel]')];
    expect(panels).toHaveLength(shown.length);
    // Document order is compared as well as membership. It need not follow the order of the calls:
    // 'pasueOverlay' shown before 'gameResultOverlay' is still expected after it.
    expect(panels.filter((panel) => !panel.inert).map((panel) => panel.dataset.panel)).toEqual(reached);
  });
});

test('a panel says what is true now, but for the last sheet of four who may have left', async () => {
  OverlayManager.removeAllOverlay();
  const names = ['gameResultOverlay', 'gameResultGachaOverlay'] as const;
  for (const text of ['before ', 'now ']) {
    for (const name of names) OverlayManager.drawOverlay({} as StackView, name, text);
    // 'before ' has to be on the page before 'now ' is drawn, or there would be no older content
    // that a panel could keep.
    await vi.waitFor(() => expect(document.body.textContent).toContain(text));
  }
  // One panel took its new text and the other kept its first: 'now ' and 'before ' join up, and
  // trim drops the last space.
  expect(document.body.textContent?.trim()).toBe('now before');
});

const gameModel = { mSeatMap: new Map(), mGameState: TableState.handGrabbed } as unknown as GameModel;
const game = { gameModel, globalData: {} } as GdGame;

test.each<[PanelName, isRealDeal: boolean, content: ReactNode]>([
  ['pasueOverlay', true, <PasueOverlay key="pause" model={gameModel} leftTime={0} />],
  ['pasueOverlay', false, <PasueOverlay key="pause" model={gameModel} leftTime={0} />],
  ['confirmScoreOverlay', true, <ConfirmScoreOverlay key="score" game={game} finishUid={[]} isDisputed={false} />],
])('an announcement runs beside %s; with real cards: %s', async (name, isHandGrabbedCard, content) => {
  await page.viewport(800, 360);
  // The elements in the table above already hold this very object, so a case is set by changing it
  // in place; a new model would not reach them.
  Object.assign(gameModel, { isHandGrabbedCard, mGameState: isHandGrabbedCard ? TableState.handGrabbed : 0 });
  OverlayManager.removeAllOverlay();
  OverlayManager.showOverlay({} as StackView, name, content);
  const announcement = <HorseRaceLampOverlay game={game} text="午餐在二楼" menuVisible />;
  OverlayManager.showOverlay({} as StackView, 'horseRaceLampOverlay', announcement);
  // A panel that isn't there yet yields an empty rectangle of height 0, which lets the wait below
  // simply try again.
  const place = (panel: PanelName) =>
    document.querySelector(`[data-panel=${panel}] > *`)?.getBoundingClientRect() ?? new DOMRect();
  await vi.waitFor(() => expect(place('horseRaceLampOverlay').height).toBeGreaterThan(0));
  // Rectangles are taken at the end of the entry animations, not somewhere on the way.
  for (const animation of document.getAnimations()) if (animation instanceof CSSAnimation) animation.finish();
  const [strip, panel] = [place('horseRaceLampOverlay'), place(name)];
  // An empty rectangle has its bottom at 0 and would pass the next check without proving anything.
  expect(panel.height).toBeGreaterThan(70);
  expect(strip.bottom <= panel.top || strip.top >= panel.bottom).toBe(true);
});
