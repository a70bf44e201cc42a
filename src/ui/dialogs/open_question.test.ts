/*
 * Runs `openQuestion` on fake timers against a small world that the test changes as it likes, with
 * real stack entries and a silenced toast. `ask` opens the question; a case then answers it or
 * lets the clock run, and compares what was sent, what was told and whether the question is still
 * mounted.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { stack } from '../../navigation/stack.ts';
import { KtToast } from '../feedback/KtToast.tsx';
import { type Answer, openQuestion } from './openQuestion.ts';

const told = vi.spyOn(KtToast, 'showToast').mockReturnValue();
beforeEach(() => {
  vi.useFakeTimers();
  told.mockClear();
});
afterEach(() => void vi.useRealTimers());

/** A question about the first thing in a place, and how to answer it. */
function ask() {
  const world = { thing: 'first', hasLine: true };
  const news = async () => {
    // The regular look swallows this and tries again later, but an answer rejects with it before
    // anything is sent.
    if (!world.hasLine) throw new Error('no line');
    return world.thing === 'first' ? undefined : 'settled';
  };
  // Set while `openQuestion` runs, since that calls its second argument at once; so it is there by
  // the return.
  let answer!: Answer;
  const question = stack.push({ kind: 'dialog' });
  openQuestion(news, (given) => {
    answer = given;
    return question;
  });
  return { world, question, answer };
}

test.each<[string, Partial<ReturnType<typeof ask>['world']>, Error | undefined, object]>([
  ['still what was asked about', {}, undefined, { sent: 1, words: [], stays: false }],
  ['another by now', { thing: 'second' }, undefined, { sent: 0, words: ['settled'], stays: false }],
  ['unknown without a line', { hasLine: false }, undefined, { sent: 0, words: [], stays: true, failure: 'no line' }],
  ['still the same, but refused', {}, new Error('no'), { sent: 1, words: [], stays: true, failure: 'no' }],
])('when the finger comes, it is %s', async (_, now, refusal, expected) => {
  const { world, question, answer } = ask();
  Object.assign(world, now);
  const send = vi.fn(async () => {
    if (refusal) throw refusal;
  });
  const failure = await answer(send).then(
    () => undefined,
    ({ message }) => message,
  );
  const words = told.mock.calls.flat();
  expect({ sent: send.mock.calls.length, words, stays: question.mounted, failure }).toEqual({
    failure: undefined,
    ...expected,
  });
  // Two of the four cases leave the question open, and the stack is shared with the next one.
  question.close();
});

test('a question goes by itself once it is about nothing any more, and says why', async () => {
  const { world, question } = ask();
  // Four looks, five seconds apart, find nothing new; the four after them fail, which mustn't
  // close the question either.
  await vi.advanceTimersByTimeAsync(20_000);
  world.hasLine = false;
  await vi.advanceTimersByTimeAsync(20_000);
  expect(question.mounted).toBe(true);
  Object.assign(world, { thing: 'second', hasLine: true });
  await vi.advanceTimersByTimeAsync(5000);
  expect([question.mounted, told.mock.calls]).toEqual([false, [['settled']]]);
  // The interval ends in a `then` on the question's result, so that gets time to settle before the
  // timers are counted.
  await vi.advanceTimersByTimeAsync(1000);
  expect(vi.getTimerCount()).toBe(0); // nobody asks on
});

test('nobody is told that somebody else has settled what they have just settled themselves', async () => {
  const { world, question, answer } = ask();
  const slow = answer(async () => {
    world.thing = 'second';
    // Longer than two looks, at 5 and 10 seconds. Both find it settled, but keep still because an
    // answer is under way. The error then sets off a quiet look, which closes the question without
    // a toast.
    await new Promise((resolve) => setTimeout(resolve, 12_000));
    throw new Error('lost');
  }).catch(() => {});
  await vi.advanceTimersByTimeAsync(12_000);
  await slow;
  expect([question.mounted, told.mock.calls]).toEqual([false, []]);
});
