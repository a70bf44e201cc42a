/*
 * Drives `useLoaded` and `usePolled` through small components whose text is read from an `output`
 * element in a dialog. Many questions are held in `questions` until a test answers them, which
 * lets it choose the order; elsewhere mocks answer by themselves. The list is shared and never
 * emptied: the first test counts on finding it empty, and later ones count from its length before
 * they ask.
 */
import { type ReactNode, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { HallLoginEvent, KtEvent, OnlineEvent } from '../common/events.ts';
import { stack } from '../navigation/stack.ts';
import { ApiError } from '../net/api_error.ts';
import { KtLoading } from './feedback/KtLoading.tsx';
import { logIn, openApp, settled, toast, toasted } from './open_app.tsx';
import { useLoaded, usePolled } from './useLoaded.ts';

/**
 * `Polled` stands far below. It can be named here because function declarations are hoisted; a
 * const would not be initialized yet.
 */
const phone = openApp({ pages: { '/setting-page': Polled } });

/** What was asked, oldest first, to be answered in any order. */
const questions: { room: string; answer: (text: string) => void; fail: (cause: Error) => void }[] = [];
const ask = (room: string) =>
  new Promise<string>((answer, fail) => {
    questions.push({ room, answer, fail });
  });

/** What the component says that a test shows. */
const output = () => document.querySelector('output')?.textContent;
/**
 * Tries again until the text is there, so it passes at once if it already was. To prove that
 * something does not change, the tests wait 100 ms first.
 */
const shows = (text: string) => vi.waitFor(() => expect(output()).toBe(text));
const show = (component: ReactNode) => stack.push({ kind: 'dialog', content: <output>{component}</output> });

/**
 * Set during rendering, so that a test can act on a component from outside. `Room` and `Message`
 * both set `reload`, which belongs to the one drawn last.
 */
let enter = (_room: string) => {};
let reload = async () => {};

function Room() {
  const [room, setRoom] = useState('open');
  // The room is the key, so entering another one asks anew without a call of `reload`.
  const tables = useLoaded(() => ask(room), { key: room });
  enter = setRoom;
  reload = tables.load;
  return `${tables.data ?? 'nothing'}, ${tables.isSettled ? 'settled' : 'asking'}`;
}

test('only the newest answer to what a page asks now is shown, and it outlives a failure', async () => {
  show(<Room />);
  const asked = (...rooms: string[]) => vi.waitFor(() => expect(questions.map(({ room }) => room)).toEqual(rooms));

  await asked('open');
  await shows('nothing, asking');
  questions[0].fail(new Error('lost'));
  await shows('nothing, settled');

  KtEvent.fire(new HallLoginEvent()); // there is a line again
  await asked('open', 'open');
  // Question 1 is still open when this asks question 2. The newer answer comes first, and 'first',
  // arriving late, must not replace 'second'.
  void reload();
  questions[2].answer('second');
  await shows('second, settled');
  questions[1].answer('first');

  void reload();
  enter('closed');
  await asked('open', 'open', 'open', 'open', 'closed');
  // Question 3 was about the room that has been left. Its answer is dropped, and 'second' stays in
  // view while question 4 is open.
  questions[3].answer('open room');
  await new Promise((resolve) => setTimeout(resolve, 100));
  await shows('second, asking');
  questions[4].answer('closed room');
  await shows('closed room, settled');

  void reload();
  questions[5].fail(new Error('lost'));
  await new Promise((resolve) => setTimeout(resolve, 100));
  await shows('closed room, settled');
});

test('what a busy server has refused is asked for again, also when it answers what was asked before', async () => {
  const first = questions.length;
  show(<Room />);
  await vi.waitFor(() => expect(questions.length).toBe(first + 1));
  void reload(); // by now something has changed
  questions[first + 1].fail(new Error('busy'));
  await shows('nothing, settled');
  // The newer question has failed, so this older answer is shown after all. It was asked for
  // before the change, however, so a third question has to follow without another `reload`.
  questions[first].answer('old');
  await shows('old, settled');
  await vi.waitFor(() => expect(questions.length).toBe(first + 3));
  questions[first + 2].answer('new');
  await shows('new, settled');
});

const Poster = () => useLoaded(() => ask('poster'), { memory: 'poster' }).data ?? 'nothing';

test('what was seen under a name stands there the next time, though not for somebody else, and is renewed', async () => {
  /** What the user with this id sees before the answer comes, and after it. */
  const look = async (uid: number, text?: string) => {
    logIn({ user_id: uid });
    const before = questions.length;
    const entry = show(<Poster />);
    await vi.waitFor(() => expect(questions.length).toBe(before + 1));
    // The question is still open here, so any text other than 'nothing' can only have been
    // remembered.
    const first = output();
    if (text) questions[before].answer(text);
    else questions[before].fail(new Error('lost'));
    await new Promise((resolve) => setTimeout(resolve, 100));
    const then = output();
    entry.close();
    // The old output has to be gone, or the next look could read it as its own first text.
    await vi.waitFor(() => expect(output()).toBeUndefined());
    return [first, then];
  };
  expect(await look(1, 'spring')).toEqual(['nothing', 'spring']);
  expect(await look(1, 'summer')).toEqual(['spring', 'summer']);
  expect(await look(1)).toEqual(['summer', 'summer']);
  // User 1 has left 'summer' under the same name. User 2 must not see it, even when the request
  // fails.
  expect(await look(2)).toEqual(['nothing', 'nothing']);
});

/**
 * Each call makes a new object with the same content. The test that nothing is drawn again
 * therefore holds only if answers are compared by what they say and not by identity.
 */
const answer = vi.fn(async () => ({ teams: [1] }));
const draw = vi.fn();
let load = async () => {};

function Teams() {
  const polled = usePolled(answer);
  load = polled.load;
  draw();
  return `teams ${polled.data?.teams}, ${polled.hasFailed}`;
}

test('what is polled is drawn again for news and after a failure, and otherwise left alone', async () => {
  show(<Teams />);
  await shows('teams 1, false');
  draw.mockClear();
  await load();
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(draw).not.toHaveBeenCalled();
  answer.mockResolvedValueOnce({ teams: [1, 2] });
  await load();
  await shows('teams 1,2, false');
  // A failure keeps the teams and changes only the flag, which must be enough for a new drawing.
  // The answer after it equals the data on show, yet has to clear the flag.
  answer.mockRejectedValueOnce(new Error('lost'));
  await load();
  await shows('teams 1,2, true');
  answer.mockResolvedValue({ teams: [1, 2] });
  await load();
  await shows('teams 1,2, false');
});

const cards = vi.fn(async (): Promise<string> => {
  throw new ApiError(-1, '系统繁忙');
});
const Cards = () => usePolled(cards, { toast: true }).data ?? 'none';

test('of what is polled, only the first failure is told', async () => {
  show(<Cards />);
  await toasted('系统繁忙');
  // The first failure has been told by now. With both mocks cleared, the checks below concern only
  // the request made on coming back to the foreground.
  toast.mockClear();
  cards.mockClear();
  phone.setResumed(false);
  phone.setResumed(true);
  // Without this wait the test would also pass if nothing had been asked a second time.
  await vi.waitFor(() => expect(cards).toHaveBeenCalled());
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(toast).not.toHaveBeenCalled();
});

const matches = vi.fn(() => ask('matches'));
const Matches = () => usePolled(matches, { memory: 'matches', overlay: true }).data ?? 'none';

test('only what has never been there covers the page while it comes', async () => {
  const covers = () => KtLoading.state !== 'idle';
  const isCovered = async () => {
    const { length } = questions;
    const entry = show(<Matches />);
    await vi.waitFor(() => expect(questions.length).toBe(length + 1));
    await new Promise((resolve) => setTimeout(resolve, 700));
    const covered = covers();
    questions[length].answer('first');
    await shows('first');
    entry.close();
    await vi.waitFor(() => expect([covers(), output()]).toEqual([false, undefined]));
    return covered;
  };
  // The two runs are awaited in turn. The first finds nothing remembered and is covered; it leaves
  // 'first' under the name, so the second has something to show and stays uncovered.
  expect([await isCovered(), await isCovered()]).toEqual([true, false]);
});

const poster = vi.fn(async (): Promise<string> => {
  throw new ApiError(-1, '系统繁忙');
});
const LostPoster = () => useLoaded(poster).data ?? 'none';

test('what was refused is asked for again by itself, though neither under another page nor in the background', async () => {
  show(<LostPoster />);
  // Nobody calls `load` here: the second call has to come by itself, within 5000 ms.
  await vi.waitFor(() => expect(poster).toHaveBeenCalledTimes(2), 5000);
  stack.push({ kind: 'page', path: '/login' });
  await settled();
  poster.mockClear();
  // This is longer than the repeat was given above, so one that went on under the login page would
  // be noticed.
  await new Promise((resolve) => setTimeout(resolve, 6000));
  phone.setResumed(false);
  KtEvent.fire(new OnlineEvent());
  await settled();
  expect(poster).not.toHaveBeenCalled();
  phone.setResumed(true);
  // Set before the page is uncovered, so that the question asked on its return already gets this
  // answer.
  poster.mockResolvedValue('there');
  stack.pop();
  await shows('there');
});

let read = (_text: string) => {};
const Message = () => {
  const message = usePolled(() => ask('message'));
  read = (text) => message.change(text);
  reload = message.load;
  return message.data ?? 'none';
};

test('what the user has changed outlives an answer that was on its way, and is asked for anew', async () => {
  const first = questions.length;
  show(<Message />);
  await vi.waitFor(() => expect(questions.length).toBe(first + 1));
  questions[first].answer('unread');
  await shows('unread');
  void reload();
  read('read');
  await shows('read');
  // This was asked before the change and would bring 'unread' back, so it must be dropped. By the
  // end of the wait a further question, `first + 2`, has to be there without a call of `reload`.
  questions[first + 1].answer('unread');
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(output()).toBe('read');
  questions[first + 2].answer('read by now');
  await shows('read by now');
});

const count = vi.fn(async () => 1);
function Polled() {
  return usePolled(count).data;
}

test('nothing is polled out of sight, and what comes into sight is asked for at once', async () => {
  // Only intervals are faked. The real `setTimeout` is still needed for the 700 ms wait in
  // `asked`, which would otherwise never end.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  /** How often it is asked while something happens, and in the twelve seconds after it. */
  const asked = async (happen: () => unknown) => {
    count.mockClear();
    happen();
    await new Promise((resolve) => setTimeout(resolve, 700));
    const atOnce = count.mock.calls.length;
    // Two calls in these twelve seconds fit a period of more than four and at most six seconds:
    // with five, they come at 5 and 10.
    vi.advanceTimersByTime(12_000);
    return [atOnce, count.mock.calls.length - atOnce];
  };
  expect(await asked(() => stack.push({ kind: 'page', path: '/setting-page' }))).toEqual([1, 2]);
  expect(await asked(() => phone.setResumed(false))).toEqual([0, 0]);
  expect(await asked(() => phone.setResumed(true))).toEqual([1, 2]);
  expect(await asked(() => stack.push({ kind: 'page', path: '/login' }))).toEqual([0, 0]);
  expect(await asked(() => stack.pop())).toEqual([1, 2]);
  // The app also comes back while the page is covered.
  await asked(() => stack.push({ kind: 'page', path: '/login' }));
  await asked(() => phone.setResumed(false));
  // Coming back to the foreground isn't enough while the login page lies on top; only the `pop`
  // after it starts the polling again.
  expect(await asked(() => phone.setResumed(true))).toEqual([0, 0]);
  expect(await asked(() => stack.pop())).toEqual([1, 2]);
  vi.useRealTimers();
});
