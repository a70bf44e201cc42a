/*
 * Drives one `UpToDate` in faked time against a faked server and checks which requests arrive in a
 * given stretch. The server notes each name in `asked` before it answers, and `trouble` decides
 * whether the answer is the usual one. The instance and its event subscription are shared by the
 * tests, so `beforeEach` has to settle what an earlier one left behind.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AskAgainEvent, HallLoginEvent, KtEvent, OnlineEvent } from '../common/events.ts';
import { forgetMemory } from '../common/preferences.ts';
import { KtLocalStorage } from '../common/store.ts';
import { answerHttp } from '../net/fake_http.ts';
import { httpManager } from '../net/http.ts';
import { fakePlatform } from '../platform/fake.ts';
import { UserAuthInfo } from '../state/account.ts';
import { read } from '../state/holder.ts';
import { UpToDate } from './up_to_date.ts';

const answers = { getFunctionInfo: [], getUnreadCount: {}, getUserInfo: { user_id: 7, user_token: 'T' } };
const all = ['getFunctionInfo', 'getUnreadCount', 'getUserInfo'];
let phone: ReturnType<typeof fakePlatform>;
/** What the server does with a request that isn't well. */
let trouble: (name: string) => number | string | object | null | undefined;
let asked: string[] = [];
const resumeLogin = vi.fn(async () => {});
const upToDate = new UpToDate(resumeLogin);

beforeAll(() => {
  vi.useFakeTimers();
  answerHttp((name) => {
    asked.push(name);
    const reply = trouble(name);
    // Only `undefined` stands for a healthy server; null must pass through as a reply of its own,
    // since it plays the missing line.
    return reply === undefined ? answers[name as keyof typeof answers] : reply;
  });
  KtEvent.on(AskAgainEvent, upToDate.askAgain);
});
afterAll(() => void vi.useRealTimers());

/**
 * The async form lets promise callbacks run between timers, without which a failed question would
 * not get to set up its next try.
 */
const later = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
beforeEach(async () => {
  // At 0 the delay before `hearAnew` is zero, and the pause before a new try has its full length.
  vi.spyOn(Math, 'random').mockReturnValue(0);
  phone = fakePlatform();
  forgetMemory();
  await KtLocalStorage.setToken('T');
  read(UserAuthInfo).initData({ user_id: 7, user_token: 'T' } as never);
  trouble = () => undefined;
  // Tries still pending must meet a healthy server, or they would go on into this test; `asked` is
  // emptied only after them.
  await later(60); // what the last test has lost has come
  asked = [];
});

/** What is asked for meanwhile. */
async function askedIn(seconds: number): Promise<string[]> {
  asked = [];
  await later(seconds);
  return asked;
}

test('a server in trouble is asked less and less often, and only for what it still owes', async () => {
  trouble = (name) => (name === 'getUnreadCount' ? 502 : undefined);
  upToDate.onReturn();
  expect(await askedIn(0.9)).toEqual(all);
  // The tries fall at about 1, 3, 7, 12, 17 and 22 s, and the windows end at 2, 4.1, 8.2, 13.3,
  // 18.4 and 23.5 s, so each holds just one.
  for (const pause of [1, 2, 4, 5, 5, 5]) expect(await askedIn(pause + 0.1)).toEqual(['getUnreadCount']);
  trouble = () => undefined;
  expect(await askedIn(5.1)).toEqual(['getUnreadCount']);
  expect(await askedIn(600)).toEqual([]);
});

test('the phones that lose their server together ask it again one after the other', async () => {
  const pauses = [];
  for (const chance of [0, 0.5, 1 - Number.EPSILON]) {
    vi.mocked(Math.random).mockReturnValue(chance);
    trouble = () => null;
    upToDate.countMessages();
    await later(0.05);
    trouble = () => undefined;
    let pause = 0;
    for (asked = []; !asked.length; pause += 50) await later(0.05);
    pauses.push(pause);
    await later(60);
  }
  expect(pauses).toEqual([1000, 750, 500]);
});

test.each<[string, boolean, number | string | null]>([
  ['no line', true, null],
  ['a server that breaks', true, 500],
  ['a server that is full', true, 429],
  ["a hotel's page", true, '<html>'],
  ['a refusal', false, '{"code":-1,"message":"不行"}'],
  ['a request that can not be met', false, 404],
])('whether %s makes the phone ask again: %s', async (_, isLost, reply) => {
  trouble = () => reply;
  const again = vi.fn();
  const subscription = KtEvent.on(AskAgainEvent, again);
  // The expectation is attached before time moves on, so that the rejection finds a handler when
  // it comes.
  const failure = expect(httpManager.get('match/any')).rejects.toThrow();
  await later(2);
  await failure;
  expect(again).toHaveBeenCalledTimes(isLost ? 1 : 0);
  subscription.cancel();
});

test('in the background nothing is asked for, and after the return all of it once', async () => {
  trouble = () => null;
  upToDate.onReturn();
  await later(0.5);
  phone.setResumed(false);
  expect(await askedIn(600)).toEqual([]);
  trouble = () => undefined;
  phone.setResumed(true);
  // `ask` first stops a try still pending under the same log text, so a question lost before the
  // pause is not doubled.
  upToDate.onReturn();
  expect(await askedIn(60)).toEqual(all);
});

test('after a return the new line asks only for the messages of its first second', async () => {
  upToDate.onReturn();
  expect(await askedIn(1)).toEqual(all);
  // This comes 1 s after `onReturn`, less than the 5 s of `returnTime`, so `hearAnew` leaves out
  // the account; the next login comes at 61 s and asks for both.
  KtEvent.fire(new HallLoginEvent());
  expect(await askedIn(60)).toEqual(['getUnreadCount']);
  KtEvent.fire(new HallLoginEvent()); // it was cut meanwhile
  expect(await askedIn(60)).toEqual(['getUnreadCount', 'getUserInfo']);
  KtEvent.fire(new OnlineEvent()); // on another network, the line may be dead without a word
  expect(await askedIn(60)).toEqual(['getUnreadCount', 'getUserInfo']);
});

test('a guest is asked for nothing but a stored login', async () => {
  read(UserAuthInfo).clear();
  KtEvent.fire(new HallLoginEvent());
  expect(await askedIn(60)).toEqual([]);
  // The mock is made once for the file and not reset, so this also counts on the earlier tests
  // having a user logged in.
  expect(resumeLogin).toHaveBeenCalledOnce();
});
