/*
 * Mounts the playback controls in the document and checks how taps and passing time reach the game
 * below them. That game is a plain object that writes each call into a list, so a test compares
 * one list in order. The platform is loaded before the timers are faked; after that, the clock
 * moves when a test lets time pass.
 */
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { forgetMemory } from '../../common/preferences.ts';
import type { Game } from '../../models/hands.ts';
import { EntryContext } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { platform } from '../../platform/index.ts';
import { loadPlatform } from '../../platform/load.ts';
import { ReplayOperateOverlay } from './ReplayOperateOverlay.tsx';

await loadPlatform();
// The controls get this entry as their page, so it must be on the stack before they are mounted.
stack.push({ kind: 'page', path: '/game-view-gd-replay' });

let root: Root;
let heard: string[];

beforeEach(() => {
  // The step buttons measure their pause with performance.now, so it has to move together with the
  // timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'performance'] });
  heard = [];
});
afterEach(() => {
  // Some tests have unmounted by themselves; a second call does nothing.
  root.unmount();
  vi.useRealTimers();
});

/** The bar over a deal of four plays. */
async function open(): Promise<void> {
  let index = 0;
  // The controls read just the length of the records, so four empty places are enough.
  const game = {
    data: { records: Array(4) } as unknown as Game,
    // A play brings no index, so the object counts for itself, and a jump sets that count.
    play: () => heard.push(`play ${++index}`),
    seek: (to: number) => {
      index = to;
      heard.push(`jump to ${to}`);
    },
    backHall: () => heard.push('back'),
  };
  document.body.innerHTML = '<div></div>';
  root = createRoot(document.body.firstElementChild!);
  // Renders at once, so the controls are in the document before time moves on.
  flushSync(() =>
    root.render(
      <EntryContext value={stack.topPage!}>
        <ReplayOperateOverlay game={game} />
      </EntryContext>,
    ),
  );
  await pass(100); // its first frame
}

const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
/**
 * Matches the beginning of a label, because that of the speed button goes on with the speed, as in
 * 倍速 1X.
 */
const button = (name: string) => document.querySelector<HTMLElement>(`[aria-label^="${name}"]`);
const tap = (name: string) => flushSync(() => button(name)!.click());
const tapBeside = () => flushSync(() => document.querySelector<HTMLElement>('[class*=ground]')!.click());

test('quick fingers step once, and the number of the play keeps up with the table', async () => {
  await open();
  await pass(1000);
  // The taps fall at 0, 100, 350 and 600 ms. The second is within 200 ms of the first and is
  // dropped. Each accepted one restarts the clock, so no tick comes in between.
  for (const wait of [100, 250, 250, 250]) {
    tap('下一步');
    await pass(wait);
  }
  tap('上一步');
  await pass(0);
  // The first tick leaves position 0.5, which is play 1. Steps lead to 3.5, 6.5 and 9.5, then back
  // to 6.5, which is play 3.
  expect(heard).toEqual(['play 1', 'jump to 2', 'jump to 3', 'jump to 4', 'jump to 3']);
  expect(document.body.textContent).toContain('第 3 / 4步');
  root.unmount(); // whoever has left hears no more of it
  await pass(10_000);
  expect(heard).toHaveLength(5);
});

test('without its controls the replay goes on, and they come back with the speeds folded', async () => {
  await open();
  tap('倍速');
  expect(document.body.textContent).toContain('0.5X');
  // Hiding unmounts the speed choice and its open state with it, while the clock is kept above
  // them.
  tapBeside();
  expect(button('暂停')).toBeNull();
  await pass(1000);
  tapBeside();
  expect(button('暂停')).not.toBeNull();
  expect(document.body.textContent).not.toContain('0.5X');
  expect(heard).toEqual(['play 1']);
});

test('a page that is left before its place is known plays nothing', async () => {
  forgetMemory();
  let answer = (_: null) => {};
  const stored = new Promise<null>((resolve) => {
    answer = resolve;
  });
  // Holds back just the first read, so the clock is still waiting for its place when the page
  // goes.
  vi.spyOn(platform.preferences, 'get').mockReturnValueOnce(stored);
  await open();
  root.unmount();
  answer(null);
  await pass(10_000);
  expect(heard).toEqual([]);
});
