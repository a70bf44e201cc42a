/*
 * Drives a fresh `Stack` through pushes, pops, replacements and back presses, and checks what
 * stays open, what is still drawn and what the pages are told. Entries arrive and leave on timers,
 * so the clock is faked and the tests move it on by hand.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Stack } from './stack.ts';

let stack: Stack;
const page = (path: string) => stack.push({ kind: 'page', path });
const dialog = () => stack.push({ kind: 'dialog' });
/**
 * Dialogs are pushed without a path here and show up as their kind, as in "/main dialog".
 */
const paths = () => stack.entries.map((entry) => entry.path ?? entry.kind).join(' ');

beforeEach(() => {
  vi.useFakeTimers();
  stack = new Stack();
});
afterEach(() => vi.useRealTimers());

test('a result settles however its page leaves', async () => {
  page('/main');
  const popped = page('/picker');
  stack.pop('红桃');
  const replaced = page('/a');
  stack.replaceTopPage({ kind: 'page', path: '/b' });
  const returnedPast = page('/c');
  page('/d');
  // `popPage` returns false once only `/main` is left, which ends the loop.
  while (stack.popPage());
  expect(await Promise.all([popped, replaced, returnedPast].map((entry) => entry.result))).toEqual([
    '红桃',
    undefined,
    undefined,
  ]);
  expect(paths()).toBe('/main');
});

test('a dialog closes itself and never what lies above it', () => {
  page('/');
  const consent = dialog();
  page('/web-page');
  consent.close();
  // The second call finds the entry gone from the stack and changes nothing.
  consent.close();
  expect(paths()).toBe('/ /web-page');
});

test('a page takes the place of the top one and of the dialogs on it', () => {
  page('/');
  const retry = dialog();
  stack.replaceTopPage({ kind: 'page', path: '/main' });
  expect(paths()).toBe('/main');
  expect(retry.mounted).toBe(false);
  // Replaced entries stay drawn until their timers run, though they are already unmounted.
  vi.runAllTimers();
  expect(stack.drawn).toHaveLength(1);
});

test('pages are covered once the new one has arrived, and seen again as soon as it goes', () => {
  const main = page('/main');
  const heard: string[] = [];
  main.listeners.add((event) => heard.push(event));
  page('/setting-page');
  // The new page is still entering, and only one that is `here` covers what lies below.
  expect(stack.isCovered(main)).toBe(false);
  vi.advanceTimersByTime(500);
  expect(stack.isCovered(main)).toBe(true);
  dialog();
  stack.pop();
  stack.pop();
  expect(stack.isCovered(main)).toBe(false);
  // The dialog adds no events, since only pages tell the one below.
  expect(heard).toEqual(['pushedNext', 'poppedNext']);
});

test('back asks the topmost entry first, and the last page never goes', () => {
  const main = page('/main');
  const refuse = () => true;
  const forced = dialog();
  forced.guardBack(refuse);
  expect(stack.back()).toBe(true);
  expect(paths()).toBe('/main dialog');
  // `close` doesn't ask the guards, unlike `back`.
  forced.close();
  expect(stack.back()).toBe(false);
  main.guardBack(refuse);
  expect(stack.back()).toBe(true);
  expect(paths()).toBe('/main');
});

test('twenty pages opened and closed leave nothing behind', () => {
  page('/main');
  for (let i = 0; i < 20; i++) page('/setting-page');
  while (stack.popPage());
  // Arrival timers of closed pages still fire, but `arrive` ignores unmounted entries.
  vi.runAllTimers();
  expect([stack.drawn.length, stack.entries.length, vi.getTimerCount()]).toEqual([1, 1, 0]);
});
