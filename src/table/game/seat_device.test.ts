import { expect, test, vi } from 'vitest';
import { KtEvent, UserLoginDeviceEvent } from '../../common/events.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import type { GdGame } from './gd_game.tsx';
import { SeatDevice } from './seat_device.tsx';

test('a player who sits down before the match is known waits for it, and whoever comes later takes the seat', async () => {
  const match = read(MatchDetailsProvider);
  const enter = vi.fn();
  const stop = new SeatDevice({ enter } as unknown as GdGame).start();
  const sitDown = async (uid: number) => {
    KtEvent.fire(new UserLoginDeviceEvent(uid, `token ${uid}`));
    await Promise.resolve();
  };
  await sitDown(1);
  await sitDown(2);
  match.notify();
  expect(enter).not.toHaveBeenCalled();
  match.serverId = 11;
  match.notify();
  match.notify();
  expect(enter.mock.calls).toEqual([[2, 'token 2']]);
  await sitDown(3);
  expect(enter).toHaveBeenLastCalledWith(3, 'token 3');
  stop();
  await sitDown(4);
  expect(enter).toHaveBeenCalledTimes(2);
});
