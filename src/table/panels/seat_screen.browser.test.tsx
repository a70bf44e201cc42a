/*
 * Shows the screen of a device that is fixed to one seat and checks what it tells the people
 * there: the state of the match and its clock, who sits here, where the last player has to go next
 * and whether there is a code to scan. Each test goes through open, which logs the device in,
 * fills new match details and renders the panel into an emptied page. The login data and the page
 * stack are shared by the whole run, so tests set the parts they depend on.
 */
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { KtEvent, MatchScoreBoardDetailsEvent } from '../../common/events.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { loadPlatform } from '../../platform/load.ts';
import { ProLoginInfoProvider, UserLoginDeviceProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { OverlayLayer, OverlayManager } from './OverlayManager.tsx';
import { ScanToSeatOverlay } from './ScanToSeatOverlay.tsx';

await loadPlatform();
// open takes the top page of the stack as the entry of its view, so one has to be there first.
stack.push({ kind: 'page', path: '/game-view-gd' });

/** The screen of the device at South of table 1005. */
function open({ match = {}, round = {} }): void {
  read(ProLoginInfoProvider).initData({ match_id: 12, seat_id: 21005, device_no: 1, device_id: 'A1' });
  const details = Object.assign(new MatchDetailsProvider(12), match);
  Object.assign(details.scoreboard, round);
  // A test may open the screen more than once. Emptying the body takes the former screen away, so
  // that text and images are found just once.
  document.body.innerHTML = '<div></div>';
  createRoot(document.body.firstElementChild!).render(<OverlayLayer />);
  const view = { mounted: true, entry: stack.topPage! } as StackView;
  OverlayManager.replaceOverlay(view, 'scanToSeatOverlay', <ScanToSeatOverlay match={details} />);
}

const hours = 3600;
/**
 * Sits on the very seat that the device is logged in for, 21005.
 */
const fish = { uid: '7', name: '小鱼', icon: '3', sidReal: 21005, side: 2 as const, seatNum: 1005 };
const team = { teamId: 12, teamName: '飞龙队' };

// Hours aren't turned into days: 120 hours read 120:00:00. In the third row the 61 seconds of the
// round win over the 5 of the match, and round 2 with status 6 waits for round 3. Round 0 is told
// without a number. Exactly 24 hours are still shown, one second more is not.
test.each([
  [{}, {}, '等待 开赛00:00:00'],
  [{ startLefttime: 120 * hours }, { matchRoundStatus: 1, currentRound: 1 }, '等待 第 1 轮 开赛120:00:00'],
  [{ startLefttime: 5 }, { matchRoundStatus: 6, currentRound: 2, roundLefttime: 61 }, '等待 第 3 轮 开赛00:01:01'],
  [{}, { matchRoundStatus: 2, currentRound: 0, roundLefttime: 24 * hours }, '本轮倒计时24:00:00'],
  [{}, { matchRoundStatus: 4, currentRound: 2, roundLefttime: 61 }, '第 2 轮倒计时00:01:01'],
  [{}, { matchRoundStatus: 2, currentRound: 2, roundLefttime: 24 * hours + 1 }, ''], // it has no limit
  [{ matchStatus: 6 }, { matchRoundStatus: 2 }, '比赛已结束'],
  [{ matchStatus: 3, isGone: true, startLefttime: 5 }, {}, '该赛事不存在或已取消'],
])('a match with %j and %j stands at "%s"', async (match, round, line) => {
  open({ match, round });
  // Anchored at the start: an empty line means that the text begins with the seat itself.
  await vi.waitFor(() => expect(document.body.textContent).toMatch(new RegExp(`^${line}您当前的座位为`)));
});

test('the hall is asked when the time is up, and not every second while the match is late', async () => {
  const ask = vi.fn();
  const subscription = KtEvent.on(MatchScoreBoardDetailsEvent, ask);
  open({ match: { startLefttime: 1 } });
  await vi.waitFor(() => expect(ask).toHaveBeenCalled(), 3000);
  open({ match: { startLefttime: 0 } });
  await expect.element(page.getByText('等待 开赛')).toBeVisible();
  // Drops the calls made so far, also those of the first screen, so that only repeated asking is
  // counted from here on.
  ask.mockClear();
  // Longer than one tick of the clock, so asking every second would show up.
  await new Promise((resolve) => setTimeout(resolve, 1500));
  expect(ask).not.toHaveBeenCalled();
  // Otherwise the listener would outlive this test.
  subscription.cancel();
});

test('in a pause between two rounds the clock stands still', async () => {
  open({ match: { matchStatus: 5 }, round: { matchRoundStatus: 6, roundLefttime: 61 } });
  await expect.element(page.getByText('00:01:01')).toBeVisible();
  // A running clock would read 00:01:00 by then.
  await new Promise((resolve) => setTimeout(resolve, 1200));
  await expect.element(page.getByText('00:01:01')).toBeVisible();
});

test('whoever has a bye finds no code to scan', async () => {
  const bye = { isEmptyTable: true, isOpponentTold: true, ownTeam: { teamid: 12 } };
  open({ match: { gameType: 8 }, round: { matchRoundStatus: 6, teammates: [fish], ...team, ...bye } });
  // The end is anchored, too: nothing may follow the words about the bye.
  await vi.waitFor(() => expect(document.body.textContent).toMatch(/小鱼7您当前的座位为1005号桌-南位本轮轮空$/));
  // query gives null for a missing element, where other ways of looking it up would fail. The wait
  // above makes sure that the screen is already drawn.
  expect(page.getByRole('img', { name: '二维码' }).query()).toBeNull();
});

// As the rows expect it, 36012 leads to West of table 1012 and 11005 to East of this table. 26005
// is South of table 1005 like the device's own 21005, only in the other room, so nobody is sent
// away.
test.each([
  ['at another table', 36012, '西区1012号位'],
  ['on another side of this one', 11005, '东区1005号位'],
  ['that is not known yet', 0, undefined],
  ['that is this one, in whichever room', 26005, undefined],
])('whoever sat here and has a next seat %s', async (_, nextSeat, sign) => {
  const inOtherRoom = { ...fish, uid: '8', name: '山城棒棒', sidReal: 26005 };
  read(UserLoginDeviceProvider).initCurrentData({ ...fish, ...team });
  read(UserLoginDeviceProvider).initPreviousData(nextSeat);
  open({ match: { gameType: 3 }, round: { teammates: [fish], vsTeammates: [inOtherRoom], ...team } });
  // Without a sign the clock must be followed directly by the player of this round. With one, the
  // player of the last round and the way to the next seat stand in between.
  const moved = sign && `12 队飞龙队小鱼7您当前的座位为${sign}请前往对应方位!`;
  await vi.waitFor(() => expect(document.body.textContent).toContain(`00:00:00${moved ?? ''}12 队飞龙队小鱼7`));
});

test('on a small tablet the code can be scanned also beside the player of the last round', async () => {
  await page.viewport(614, 461); // as the app lays out 1024 x 768
  read(UserLoginDeviceProvider).initCurrentData({ ...fish, ...team });
  // A next seat elsewhere brings up the block of the last player, which competes with the code for
  // room.
  read(UserLoginDeviceProvider).initPreviousData(36012);
  open({ match: { gameType: 3 }, round: { teammates: [fish], ...team } });
  await expect.element(page.getByText('请前往对应方位!')).toBeVisible();
  // The code must end within the width of 614, with some space left at the edge.
  const { right } = page.getByRole('img', { name: '二维码' }).element().getBoundingClientRect();
  expect(right).toBeLessThan(600);
});

test('a long name of a team stays beside the code', async () => {
  const teamName = '南京市玄武区龙蟠中路体育馆掼蛋爱好者联合会第一代表队';
  open({ match: { gameType: 3 }, round: { teammates: [fish], teamName } });
  const name = page.getByText(teamName);
  await expect.element(name).toBeVisible();
  expect(name.element().clientWidth).toBeLessThan(170); // half a block
});
