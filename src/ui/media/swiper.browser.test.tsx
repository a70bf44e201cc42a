/*
 * Drives KtSwiper inside the opened app with real touches and reads the outcome from the styles of
 * its buttons and from its dots. Both tests share one phone, and the first leaves it in the
 * background, so the second has to resume it before anything else.
 */
import { expect, test, vi } from 'vitest';
import { stack } from '../../navigation/stack.ts';
import { button, chrome, openApp, settled } from '../open_app.tsx';
import { KtSwiper } from './KtSwiper.tsx';

const size = { width: 320, height: 128, indicatorSize: 4, indicatorMargin: 2 };
const items = ['一', '二', '三'].map((title) => ({ title, image: 'assets/images/logo.png' }));
const phone = openApp({ pages: { '/login': () => <KtSwiper items={items} onClick={() => {}} {...size} /> } });
/**
 * Each number is the x of one finger. A touchEnd is sent with none, as the protocol demands.
 */
const touch = (type: string, ...xs: number[]) =>
  chrome.send('Input.dispatchTouchEvent', { type, touchPoints: xs.map((x) => ({ x, y: 60 })) });

test('a finger draws banners on in a ring, they arrive though the app leaves, and a tap tells which', async () => {
  const onClick = vi.fn();
  stack.push({ kind: 'dialog', content: <KtSwiper items={items} onClick={onClick} {...size} /> });
  await settled();
  await expect.element(button('一')).toBeVisible();

  // Back from the first to the last.
  await touch('touchStart', 60);
  // The finger goes 200 pixels to the right, well over half of the width of 320.
  for (const x of [70, 130, 190, 260]) await touch('touchMove', x);
  await touch('touchEnd');
  phone.setResumed(false);
  const places = () => [...document.querySelectorAll('button')].map(({ style }) => style.transform);
  await vi.waitFor(() => expect(places()).toEqual(['translateX(100%)', 'translateX(-100%)', 'translateX(0%)']));

  await touch('touchStart', 60);
  await touch('touchEnd');
  await vi.waitFor(() => expect(onClick).toHaveBeenCalledExactlyOnceWith(2));
});

test('banners pass by themselves only while they are in sight, also when the app has come back', async () => {
  phone.setResumed(true);
  // setTimeout stays real, because the pause below waits with it.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const shownAfterAWhile = async () => {
    vi.advanceTimersByTime(5000);
    await new Promise((resolve) => setTimeout(resolve, 100)); // it is drawn
    return [...document.querySelectorAll('i')].findIndex((dot) => dot.dataset.shown);
  };
  stack.push({ kind: 'page', path: '/login' });
  await settled();
  await expect.element(button('一')).toBeVisible();
  expect(await shownAfterAWhile()).toBe(1);
  const cover = stack.push({ kind: 'page', path: '/main' });
  await settled();
  phone.setResumed(false);
  phone.setResumed(true);
  // Still the second banner: coming back to the app must not set a covered swiper going.
  expect(await shownAfterAWhile()).toBe(1);
  cover.close();
  await settled();
  expect(await shownAfterAWhile()).toBe(2);
  vi.useRealTimers();
});
