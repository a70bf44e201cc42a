import { expect, test, vi } from 'vitest';
import { stack } from '../../navigation/stack.ts';
import { button, chrome, openApp, settled } from '../open_app.tsx';
import { KtSwiper } from './KtSwiper.tsx';

const phone = openApp();
const touch = (type: string, ...xs: number[]) =>
  chrome.send('Input.dispatchTouchEvent', { type, touchPoints: xs.map((x) => ({ x, y: 60 })) });

test('a finger draws banners on in a ring, they arrive though the app leaves, and a tap tells which', async () => {
  const onClick = vi.fn();
  const items = ['一', '二', '三'].map((title) => ({ title, image: 'assets/images/logo.png' }));
  const size = { width: 320, height: 128, indicatorSize: 4, indicatorMargin: 2 };
  stack.push({ kind: 'dialog', content: <KtSwiper items={items} onClick={onClick} {...size} /> });
  await settled();
  await expect.element(button('一')).toBeVisible();

  // Back from the first to the last.
  await touch('touchStart', 60);
  for (const x of [70, 130, 190, 260]) await touch('touchMove', x);
  await touch('touchEnd');
  phone.setResumed(false);
  const places = () => [...document.querySelectorAll('button')].map(({ style }) => style.transform);
  await vi.waitFor(() => expect(places()).toEqual(['translateX(100%)', 'translateX(-100%)', 'translateX(0%)']));

  await touch('touchStart', 60);
  await touch('touchEnd');
  await vi.waitFor(() => expect(onClick).toHaveBeenCalledExactlyOnceWith(2));
});
