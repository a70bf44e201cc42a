/*
 * Checks how a seat device brings players to its table. The first test sends logins and match news
 * in an awkward order, and counts how often the game is set up and entered. The second lets
 * `checkUser` ask who holds the seat, with lost answers in between, and looks whether the player
 * is logged in or the seat is freed.
 */
import { expect, test, vi } from 'vitest';
import { KtWsApi } from '../../api/ws_api.ts';
import { KtEvent, UserLoginDeviceEvent } from '../../common/events.ts';
import { GameMessage } from '../../net/game_message.ts';
import { ProLoginInfoProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { TableTasks } from '../stage/table_tasks.ts';
import type { GdGame } from './gd_game.tsx';
import { SeatDevice } from './seat_device.tsx';

test('a player who sits down before the match is known waits for it, and whoever comes later takes the seat', async () => {
  const match = new MatchDetailsProvider(12);
  const enter = vi.fn();
  const gameModel = { match, tableIndex: { mid: 0 } };
  // Gives the table its id, 0 becoming 12, so that later news finds a match that is already set
  // up.
  const initMatch = vi.fn(() => {
    gameModel.tableIndex.mid = 12;
  });
  const stop = new SeatDevice({ enter, initMatch, gameModel } as unknown as GdGame).start();
  const sitDown = async (uid: number) => {
    KtEvent.fire(new UserLoginDeviceEvent(uid, `token ${uid}`));
    // Lets pending promise callbacks run before the next step.
    await Promise.resolve();
  };
  await sitDown(1);
  await sitDown(2);
  match.notify();
  expect(enter).not.toHaveBeenCalled();
  // With a server known, the waiting login goes through: player 2 has replaced player 1, and the
  // second notice must not enter again.
  match.serverId = 11;
  match.notify();
  match.notify();
  expect(enter.mock.calls).toEqual([[2, 'token 2']]);
  expect(initMatch).toHaveBeenCalledTimes(1); // it forgets the results, so not while a lost table is made anew
  await sitDown(3);
  expect(enter).toHaveBeenLastCalledWith(3, 'token 3');
  match.listen(() => {}); // another page still shows it
  stop();
  await sitDown(4);
  expect(enter).toHaveBeenCalledTimes(2);
});

const silence = new Error('no answer');

test.each([
  ['plays', [7]],
  ['plays', [silence, silence, 7]],
  ['makes room', [8]],
  ['makes room', [silence, null]],
  ['makes room', [silence, silence, silence]],
])('a player %s after the answers %j', async (outcome, answers) => {
  vi.useFakeTimers();
  read(ProLoginInfoProvider).initData({ match_id: 12, seat_id: 10001, device_no: 1, device_id: 'A1' });
  const asked = vi.spyOn(KtWsApi, 'getUserByDevice');
  // Answers are queued in order, so the nth request gets the nth one; an `Error` becomes a
  // rejected request.
  for (const answer of answers) {
    if (answer instanceof Error) asked.mockRejectedValueOnce(answer);
    else asked.mockResolvedValueOnce({ matchid: 12, device_user_id: answer });
  }
  const sendLogin = vi.spyOn(GameMessage, 'sendLogin').mockReturnValue();
  const game = { tasks: new TableTasks(), globalData: { uid: 7, token: 'token' }, gameModel: {} } as unknown as GdGame;
  OverlayManager.removeAllOverlay();

  void new SeatDevice(game).checkUser(7, 'token');
  // The first request goes out at once, so three answers need two pauses, 6000 ms.
  await vi.advanceTimersByTimeAsync((answers.length - 1) * 3000);
  expect(asked).toHaveBeenCalledTimes(answers.length);
  expect(sendLogin.mock.calls).toEqual(outcome === 'plays' ? [[7, 'token']] : []);
  await vi.advanceTimersByTimeAsync(3000);
  expect(OverlayManager.isOverlayVisible('scanToSeatOverlay')).toBe(outcome === 'makes room');
  expect(game.globalData.uid).toBe(outcome === 'plays' ? 7 : undefined);
  vi.useRealTimers();
  vi.restoreAllMocks();
});
