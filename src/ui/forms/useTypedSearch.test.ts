/*
 * Drives TypedSearch by hand: time passes only when a test advances it, and each search waits in
 * `answers`, in the order asked, until the test resolves or rejects it. So a test can let an
 * answer come late, or for a text that has changed since.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiError, LostAnswerError } from '../../net/api_error.ts';
import { TypedSearch } from './useTypedSearch.ts';

vi.useFakeTimers();

let answers: { text: string; resolve(name?: string): void; reject(cause: Error): void }[];
let player: TypedSearch<string>;
beforeEach(() => {
  // A search that the last test left scheduled would otherwise still run.
  vi.clearAllTimers();
  answers = [];
  player = new TypedSearch((text) => new Promise((resolve, reject) => answers.push({ text, resolve, reject })));
});
const asked = () => answers.map(({ text }) => text);
/**
 * Lets promise callbacks run without any time passing.
 */
const soon = () => vi.advanceTimersByTimeAsync(0);

test('nobody is missing before the search for just this text has ended', async () => {
  player.type('1');
  vi.advanceTimersByTime(400);
  player.type('10001');
  // Typing again after 400 ms began the wait anew, so "1" is never asked for.
  vi.advanceTimersByTime(500);
  expect([asked(), player.isSettled]).toEqual([['10001'], false]);
  player.type('10001 '); // as the keyboard leaves it
  player.type('10002');
  // An answer for 10001, while 10002 stands there by now: it must be ignored.
  answers[0].resolve('甲');
  await soon();
  expect([player.found, player.isSettled]).toEqual([undefined, false]);
  vi.advanceTimersByTime(500);
  // Resolved without a name: the search has ended, and nobody was found.
  answers[1].resolve();
  await soon();
  expect([player.found, player.isSettled]).toEqual([undefined, true]);
  player.type('');
  expect([player.isSettled, vi.getTimerCount()]).toEqual([true, 0]);
});

test('whoever has to know waits for the one search, or begins it', async () => {
  player.type('10001');
  // Asks at once instead of waiting for the timer; the second call joins the same search.
  const first = player.settle();
  const second = player.settle();
  answers[0].resolve('甲');
  await Promise.all([first, second, player.settle()]);
  // The delay that `type` began must not lead to another search.
  vi.advanceTimersByTime(5000);
  expect([asked(), player.found]).toEqual([['10001'], '甲']);

  player.type('10002');
  const third = player.settle();
  player.type('10003');
  answers[1].reject(new LostAnswerError('请求失败')); // no news for anybody by now
  await third;
  expect([player.isSettled, player.failure]).toEqual([false, undefined]);
});

test('a search that got lost is made again when it is needed; a refusal is an answer', async () => {
  player.type('10001');
  vi.advanceTimersByTime(500);
  const lost = new LostAnswerError('请求失败');
  answers[0].reject(lost);
  await soon();
  expect([player.isSettled, player.failure]).toEqual([false, lost]);
  // A lost answer left the search unsettled, so this asks again. After the refusal it is settled,
  // and a further `settle` asks nothing.
  const again = player.settle();
  expect(player.failure).toBeUndefined();
  const refusal = new ApiError(-1, '该选手没有报名');
  answers[1].reject(refusal);
  await expect(again).rejects.toBe(refusal);
  await player.settle();
  expect([asked(), player.isSettled, player.failure]).toEqual([['10001', '10001'], true, refusal]);
  // Asks anew although it is settled, and `settle` joins in: three searches in all.
  const anew = player.lookUp();
  const waiting = player.settle();
  answers[2].resolve('甲');
  await Promise.all([anew, waiting]);
  expect([answers.length, player.found, player.failure]).toEqual([3, '甲', undefined]);
});
