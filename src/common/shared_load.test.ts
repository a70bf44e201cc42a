/*
 * Checks that overlapping wishes for a load are joined or queued, and that ending a load clears
 * its past failures. The promises of the first test are settled by hand, so it decides which
 * request is still open, while the second moves a fake clock through the retries.
 */
import { expect, test, vi } from 'vitest';
import { fakePlatform } from '../platform/fake.ts';
import { SharedLoad } from './shared_load.ts';

test('who asks in the same moment shares a request, who asks meanwhile gets a newer answer', async () => {
  const answers: (() => void)[] = [];
  const ask = vi.fn(() => new Promise<void>((resolve) => answers.push(resolve)));
  fakePlatform();
  const load = new SharedLoad();

  const first = Promise.all([load.run(ask), load.run(ask)]);
  await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(1));
  // The first load cleared the shared promise when it began, so this call queues a new one behind
  // it.
  const second = load.run(ask);
  expect(ask).toHaveBeenCalledTimes(1);
  answers[0]();
  await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(2));
  await first; // nobody waits for what others want
  answers[1]();
  await second;

  // A failed request still resolves for its caller, and the next wish doesn't wait for the retry.
  await load.run(async () => Promise.reject(new Error('no line')));
  void load.run(ask);
  await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(3));
});

test('a page that is opened anew is tried as soon as if it had never failed', async () => {
  vi.useFakeTimers();
  fakePlatform();
  const load = new SharedLoad();
  const ask = vi.fn(async () => Promise.reject(new Error('busy')));
  void load.run(ask);
  await vi.advanceTimersByTimeAsync(60_000);
  load.end();
  ask.mockClear();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(ask).not.toHaveBeenCalled();
  await load.run(ask);
  // The failure count starts again at 1, so the first retry falls within these 2.5 seconds.
  await vi.advanceTimersByTimeAsync(2500);
  expect(ask).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
