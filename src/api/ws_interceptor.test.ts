/*
 * Feeds frames to `readFrame` and watches, through a spy on `KtEvent.fire`, which events come out.
 * The clock moves only when a test advances it, and the random factor of 0.5 puts the news 500 ms
 * after a message. The tellers behind the counts and the news remember when they last told, so one
 * test can delay the next; `heard` lets that run out before it reads its frame.
 */
import { expect, test, vi } from 'vitest';
import * as events from '../common/events.ts';
import { fakePlatform } from '../platform/fake.ts';
import { readFrame } from './ws_interceptor.ts';

vi.stubGlobal('window', { addEventListener() {} });
fakePlatform();
vi.useFakeTimers();
vi.spyOn(Math, 'random').mockReturnValue(0.5);
const { KtEvent } = events;

/** What is fired while a frame is read, when nothing has come for a while. */
async function heard(frame: unknown): Promise<object[]> {
  // Longer than the 3000 ms rest of a teller, so what an earlier frame left pending has fired and
  // a count comes at once again.
  await vi.advanceTimersByTimeAsync(5000);
  const fire = vi.spyOn(KtEvent, 'fire').mockClear();
  readFrame(typeof frame === 'string' ? frame : JSON.stringify(frame));
  // Runs the counts, whose timers are set to 0, and the awaited account hint. The news, due at 500
  // ms, stays out of the expected lists.
  await vi.advanceTimersByTimeAsync(0);
  return fire.mock.calls.map(([event]) => event);
}

const server = (name: string) => `ZTSM_SERVER_API@${name}`;
const message = (message_type: unknown) => ({ message_data: { message: { message_type } } });
const repeatLogin = new events.AccountExceptionEvent(
  '您的账号在其他设备上登录了。如果这不是您本人操作，请立即修改您的账号密码以确保账号安全。',
);
const login = { uid: 7, token: 'seat' };

test.each<[object, object[]]>([
  [{ cmd: server('new_unread_message') }, [new events.MsgCountEvent(false)]],
  [
    { cmd: server('new_unread_message'), params: message(2) },
    [new events.MsgCountEvent(false), new events.CommunityUnReviewCountEvent()],
  ],
  [
    { cmd: server('new_unread_message'), params: message(12) },
    [new events.MsgCountEvent(false), new events.UnionUnReviewCountEvent()],
  ],
  [
    { cmd: server('new_unread_message'), params: message('12') }, // numbers may come as texts
    [new events.MsgCountEvent(false), new events.UnionUnReviewCountEvent()],
  ],
  [
    { cmd: server('check_match_ticket_finish'), params: { qrcode_value: { match_id: 5 } } },
    [new events.CheckInSuccessEvent(5)],
  ],
  [
    { cmd: server('check_match_ticket_finish'), params: { qrcode_value: { match_id: '5' } } },
    [new events.CheckInSuccessEvent(5)],
  ],
  [{ cmd: server('check_match_ticket_finish'), params: {} }, []],
  [{ cmd: server('checkPassportInfo') }, [new events.RefreshUserInfoEvent()]],
  [{ cmd: server('user_info_update'), id: 'a' }, [new events.RefreshUserInfoEvent()]],
  [{ cmd: 'user_login_device', id: '', result: login }, [new events.UserLoginDeviceEvent(7, 'seat')]],
  [{ cmd: 'user_login_device', result: { ...login, uid: '7' } }, [new events.UserLoginDeviceEvent(7, 'seat')]],
  [{ cmd: 'user_login_device', id: 'own request', result: login }, []],
  [{ id: 'a', error: { code: -10004, message: '' } }, [repeatLogin]],
  [{ id: 'a', error: { code: -7, message: '' } }, []],
])('%o says %o', async (frame, expected) => {
  expect(await heard(frame)).toEqual(expected);
});

// Decoding throws before the first event is fired. A message type may be a text of digits, so
// 'two' fails but '12' would not; an error code may not be a text at all.
test.each([
  'no json',
  '[]',
  { id: 1, cmd: server('user_info_update') },
  { cmd: server('user_info_update'), result: [] },
  { cmd: server('new_unread_message'), params: message('two') },
  { error: { code: '-10004' } },
])('%o is dropped whole, and not quoted in the log', async (frame) => {
  const print = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(await heard(frame)).toEqual([]);
  expect(print.mock.calls).toEqual([['[KtWsInterceptor] a frame that can not be read']]);
  print.mockRestore();
});

test('whatever a message is about, all open pages ask what has changed: once, and not all phones in the same moment', async () => {
  const push = { cmd: server('new_unread_message'), params: message(1) };
  await heard(push);
  const fire = vi.mocked(KtEvent.fire).mockClear();
  // The news timer of the first copy is still pending, so the second adds none. The count was told
  // at 0 and must rest until 3000 ms, after the second watched here.
  readFrame(JSON.stringify(push)); // it comes twice
  await vi.advanceTimersByTimeAsync(1000);
  expect(fire.mock.calls).toEqual([[new events.NewsEvent()]]);
});

test('while one message comes after the other, the pages ask every few seconds, and once more after the last', async () => {
  await heard({});
  const fire = vi.mocked(KtEvent.fire);
  /** When it was told, in seconds from now. */
  const told = (Event: new (...values: never[]) => object) =>
    fire.mock.calls.flatMap(([event], i) => (event instanceof Event ? times[i] - start : []));
  const times: number[] = [];
  // `told` pairs times[i] with call i, so the old calls have to be cleared before the first time
  // is noted.
  fire.mockClear().mockImplementation(() => void times.push(performance.now() / 1000));
  const start = performance.now() / 1000;
  for (let i = 0; i < 20; i++) {
    readFrame(JSON.stringify({ cmd: server('new_unread_message') }));
    await vi.advanceTimersByTimeAsync(500);
  }
  await vi.advanceTimersByTimeAsync(60_000);
  // The frame at 0.5 s finds a count told at 0 and sets the timer for 3; the last frame, at 9.5 s,
  // is covered by the one for 12.
  expect(told(events.MsgCountEvent)).toEqual([0, 3, 6, 9, 12]);
  expect(told(events.NewsEvent)).toEqual([0.5, 3.5, 6.5, 9.5, 12.5]);
});
