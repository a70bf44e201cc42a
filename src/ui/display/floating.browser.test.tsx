/*
 * Draws a floating box over a page that can be tapped itself, and moves it with real mouse input
 * sent through the browser's debugging protocol. Each check waits until the box has slid to its
 * place, given by its left and top edge. Both tests use the same root and the same mocks, so the
 * second one goes on with what the first has left behind.
 */
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { fakePlatform } from '../../platform/fake.ts';
import { chrome } from '../open_app.tsx';
import { KtFloatingDraggableWidget } from './KtFloatingDraggableWidget.tsx';
import { KtGestureDetector } from './KtGestureDetector.tsx';
import '../theme.css';

fakePlatform();
const onTap = vi.fn();
const onPageTap = vi.fn();
const root = createRoot(document.body.appendChild(document.createElement('div')));
const draw = (isThere: boolean) =>
  root.render(
    <KtFloatingDraggableWidget
      floating={isThere && <KtGestureDetector onTap={onTap}>赛事异常</KtGestureDetector>}
      width={110}
      height={50}
      startBottom={130}
    >
      <KtGestureDetector style={{ position: 'absolute', inset: 0 }} onTap={onPageTap} label="page" />
    </KtFloatingDraggableWidget>,
  );
const box = () => document.querySelector<HTMLElement>('[class*=floating]')!;
const comesTo = (left: number, top: number) =>
  vi.waitFor(() => {
    // Read anew at each try, since the box is still sliding, and rounded, since it may come to
    // rest between two pixels.
    const { x, y } = box().getBoundingClientRect();
    expect([x, y].map(Math.round)).toEqual([left, top]);
  });

/** The test's frame is shown smaller than it is. */
const zoom = frameElement!.getBoundingClientRect().width / innerWidth;
/**
 * Takes places as the test's own page measures them and scales them to the size at which the frame
 * is shown.
 */
const mouse = (type: string, x: number, y: number) =>
  chrome.send('Input.dispatchMouseEvent', {
    ...{ type, x: x * zoom, y: y * zoom },
    ...{ button: 'left', buttons: 1, clickCount: 1 },
  });
const drawTo = async (...path: [x: number, y: number][]) => {
  const { x, y } = box().getBoundingClientRect();
  // Pressed 20 and 10 inside the corner, so that it is the box that is hit and not the page below.
  await mouse('mousePressed', x + 20, y + 10);
  await mouse('mouseMoved', x + 30, y + 10); // the mouse is held once it moves on what it pressed
  for (const place of path) await mouse('mouseMoved', ...place);
  await new Promise((resolve) => setTimeout(resolve, 150)); // held still, it isn't thrown
  await mouse('mouseReleased', ...path.at(-1)!);
};

test('it stands above the bar at the bottom of the page, also on a phone with keys below that', async () => {
  draw(true);
  await comesTo(250, 670);
  await chrome.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 48 } });
  await comesTo(250, 622);
  // Without this the box would stay 48 higher, and the next test waits for it at 670.
  await chrome.send('Emulation.setSafeAreaInsetsOverride', { insets: {} });
});

test('it is drawn by a finger, slides back to the right edge, and is tapped only by a tap', async () => {
  draw(true);
  await comesTo(250, 670);
  await drawTo([200, 500], [10, 300]);
  // The top comes to rest 50 above where the mouse was let go: 300 gives 250, and 790 gives 740
  // below. Let go at 20 it would be -30, but it stops at 50.
  await comesTo(250, 250);
  await drawTo([200, 200], [100, 20]);
  await comesTo(250, 50); // never at the very top
  await drawTo([300, 300], [300, 790]);
  await comesTo(250, 740);
  expect(onTap).not.toHaveBeenCalled();
  await mouse('mousePressed', 260, 760);
  await mouse('mouseReleased', 260, 760);
  expect(onTap).toHaveBeenCalledOnce();
  expect(onPageTap).not.toHaveBeenCalled();

  draw(false);
  // The box itself stays in the document, only empty, and must let the tap at the same place
  // through to the page.
  await vi.waitFor(() => expect(box().childNodes).toHaveLength(0));
  await mouse('mousePressed', 260, 760);
  await mouse('mouseReleased', 260, 760);
  expect(onPageTap).toHaveBeenCalledOnce();
});
