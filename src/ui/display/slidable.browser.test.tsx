/*
 * Draws rows aside by mouse, keyboard and touch in a real browser, with the rows on the first page
 * of a tab view. Everything is rendered once for all tests, so each begins with the scroll
 * offsets, focus and tab that the one before left. The tests before the swipe therefore end with
 * the row closed again, and the swipe, which leaves the second tab open, comes last.
 */
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakePlatform } from '../../platform/fake.ts';
import { chrome } from '../open_app.tsx';
import { KtGestureDetector } from './KtGestureDetector.tsx';
import { KtSlidable } from './KtSlidable.tsx';
import { KtTabView } from './KtTabView.tsx';
import { TabController } from './tab_controller.ts';
import '../theme.css';

fakePlatform();
const onTap = vi.fn();
const onDelete = vi.fn();
/** It has come to rest there. */
const becomes = (isOpen: boolean) =>
  vi.waitFor(() =>
    expect(document.querySelector('p')!.closest('div')!.parentElement!.scrollLeft).toBe(isOpen ? 65 : 0),
  );

const rows = [1, 2].map((row) => (
  <KtSlidable key={row} onDelete={() => onDelete(row)}>
    <KtGestureDetector onTap={() => onTap(row)}>
      <p style={{ width: 360, height: 50 }}>row {row}</p>
    </KtGestureDetector>
  </KtSlidable>
));
const tabs = new TabController(0);
createRoot(document.body.appendChild(document.createElement('div'))).render(
  <KtTabView controller={tabs}>
    <section>{rows}</section>
    <p>next tab</p>
  </KtTabView>,
);

beforeEach(() => {
  onTap.mockClear();
  onDelete.mockClear();
});

async function drawByMouse(from: number, to: number) {
  const mouse = (type: string, x: number) =>
    chrome.send('Input.dispatchMouseEvent', { type, x, y: 25, button: 'left', buttons: 1, clickCount: 1 });
  await mouse('mousePressed', from);
  // Drawing from 300 to 240 passes 282 and 264. With equal ends the mouse stays put, so the same
  // helper makes a plain click.
  for (const part of [0.3, 0.6, 1]) await mouse('mouseMoved', from + (to - from) * part);
  await mouse('mouseReleased', to);
}

test('the mouse draws a row aside, which taps nothing; a click on it closes it, and the next one is for the row', async () => {
  await drawByMouse(300, 240);
  await becomes(true);
  await drawByMouse(100, 100);
  await becomes(false);
  // Covers both steps so far: neither the draw nor the click that closed the row may reach it.
  expect(onTap).not.toHaveBeenCalled();
  await drawByMouse(100, 100);
  await vi.waitFor(() => expect(onTap).toHaveBeenCalledExactlyOnceWith(1));
});

test('the keyboard comes to what is behind a row, and to the next one', async () => {
  (document.querySelector('button') as HTMLElement).focus();
  await userEvent.tab();
  await becomes(true);
  await userEvent.keyboard('{Enter}');
  // The mock removes nothing, so row 1 is still there to be seen closing.
  expect(onDelete).toHaveBeenCalledExactlyOnceWith(1);
  await becomes(false);
  await userEvent.tab();
  expect(document.activeElement?.textContent).toBe('row 2');
});

test('a touch elsewhere closes it', async () => {
  await drawByMouse(300, 240);
  await becomes(true);
  await userEvent.click(page.getByText('row 2'));
  await becomes(false);
  expect(onTap).toHaveBeenCalledExactlyOnceWith(2);
});

test('a finger draws the row first, and only then the tabs', async () => {
  const swipe = async () => {
    const touch = (type: string, touchPoints: object[]) =>
      chrome.send('Input.dispatchTouchEvent', { type, touchPoints });
    await touch('touchStart', [{ x: 300, y: 25 }]);
    // Runs from 290 down to 60, much farther than the 65 pixels a row opens, so the rest of the
    // way would move the tabs if it were passed on to them.
    for (let x = 290; x > 50; x -= 10) await touch('touchMove', [{ x, y: 25 }]);
    await touch('touchEnd', []);
  };
  await swipe();
  await becomes(true);
  expect(tabs.index).toBe(0);
  await new Promise((resolve) => setTimeout(resolve, 500)); // it comes to rest
  await swipe();
  await vi.waitFor(() => expect(tabs.index).toBe(1));
});
