/*
 * Runs the time dialog in a real browser, first for the last day of a month and then for the ways
 * in which a wheel can be moved. The gestures are sent through chrome as raw input, so the
 * browser's own scrolling and snapping take part. Each case compares the minute on the wheel with
 * the one in the answer.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { button, chrome, openApp, settled } from '../open_app.tsx';
import { chooseTime } from './chooseTime.tsx';

openApp();

test.each([
  ['March', new Date(2027, 2, 31, 19, 30)],
  ['February of a leap year', new Date(2028, 1, 29, 9, 5)],
])('the last day of %s can be chosen, and no later one', async (_, last) => {
  const answer = chooseTime(last);
  const days = page.getByLabelText('日', { exact: true }).getByRole('option');
  // The last option has to be the start's own day: 31 for March, 29 for February 2028.
  await expect.element(days.last()).toHaveTextContent(String(last.getDate()));
  await button('确认').click();
  expect(await answer).toEqual(last);
});

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** The test's frame is shown smaller than it is. */
const zoom = frameElement!.getBoundingClientRect().width / innerWidth;
/**
 * Measured inside the frame and then scaled, since the input is sent in the coordinates of the
 * outer page.
 */
const middle = (wheel: Element) => {
  const { x, y, width, height } = wheel.getBoundingClientRect();
  return { x: (x + width / 2) * zoom, y: (y + height / 2) * zoom };
};

/** A finger draws it up by so many pixels, and does something before it leaves. */
const draw =
  (steps: number[], before?: () => Promise<unknown>, end = 'touchEnd') =>
  async (wheel: Element) => {
    // Taken once at the start, so all steps count from the same point. A larger step lies further
    // up.
    const { x, y } = middle(wheel);
    const touch = (type: string, ...ys: number[]) =>
      chrome.send('Input.dispatchTouchEvent', { type, touchPoints: ys.map((by) => ({ x, y: y - by * zoom })) });
    await touch('touchStart', 0);
    for (const by of steps) await touch('touchMove', by);
    await before?.();
    await touch(end);
  };
/**
 * Steps of 8 pixels from 0 to 96, in contrast to the few wide ones of the case that lets the wheel
 * run on.
 */
const slowly = Array.from({ length: 13 }, (_, step) => step * 8);

test.each<[string, (wheel: Element) => unknown, isChosen: boolean]>([
  ['a finger turns to', draw(slowly), true],
  ['a wheel turns on to after the finger has left it', draw([10, 40, 80, 120]), true],
  ['a finger holds for a while and then lets go of', draw(slowly, () => wait(800)), true],
  ['a finger that is interrupted has turned to', draw(slowly, undefined, 'touchCancel'), true],
  [
    'a mouse wheel turns to',
    (wheel) =>
      chrome.send('Input.dispatchMouseEvent', { type: 'mouseWheel', ...middle(wheel), deltaX: 0, deltaY: 100 }),
    true,
  ],
  [
    'a key turns to',
    async (wheel) => {
      (wheel as HTMLElement).focus();
      await userEvent.keyboard('{ArrowDown}');
    },
    true,
  ],
  ['a screen reader reads', (wheel) => wheel.children[40].scrollIntoView({ block: 'center' }), false],
])('the minute that %s', async (_, turn, isChosen) => {
  const start = new Date(2027, 2, 31, 19, 30);
  const answer = chooseTime(start);
  const minutes = page.getByLabelText('分', { exact: true });
  await expect.element(minutes).toBeVisible();
  await settled();
  const wheel = minutes.element();
  // A row is 42 pixels high, so a scrollTop of 1260 is minute 30.
  const shown = () => Math.round(wheel.scrollTop / 42);
  // The wheel must stand at its start first, or its own first scrolling would pass for the turn.
  await vi.waitFor(() => expect(shown()).toBe(30));
  await turn(wheel);
  await vi.waitFor(() => expect(shown()).not.toBe(30));
  // Time for the wheel to run out and come to rest before its minute is read.
  await wait(1500);
  const minute = shown();
  expect(minute).not.toBe(30);
  await button('确认').click();
  // Scrolling by a screen reader moves the wheel as well, yet the answer keeps the 30 it began
  // with.
  expect((await answer)!.getMinutes()).toBe(isChosen ? minute : 30);
});
