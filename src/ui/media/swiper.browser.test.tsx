import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { StackHost } from '../../navigation/host.tsx';
import { stack } from '../../navigation/stack.ts';
import { fakePlatform } from '../../platform/fake.ts';
import { KtSwiper } from './KtSwiper.tsx';
import '../theme.css';

const chrome = cdp() as unknown as { send(command: string, options: object): Promise<void> };
const touch = (type: string, ...xs: number[]) =>
  chrome.send('Input.dispatchTouchEvent', { type, touchPoints: xs.map((x) => ({ x, y: 60 })) });

test('a finger draws banners on in a ring, they arrive though the app leaves, and a tap tells which', async () => {
  const phone = fakePlatform();
  const onClick = vi.fn();
  const items = ['一', '二', '三'].map((title) => ({ title, image: 'assets/images/logo.png' }));
  document.body.innerHTML = '<div style="position: absolute; inset: 0"></div>';
  createRoot(document.body.firstElementChild!).render(<StackHost />);
  const size = { width: 320, height: 128, indicatorSize: 4, indicatorMargin: 2 };
  stack.push({ kind: 'dialog', content: <KtSwiper items={items} onClick={onClick} {...size} /> });
  await expect.element(page.getByRole('button', { name: '一' })).toBeVisible();

  // Back from the first to the last.
  await touch('touchStart', 60);
  for (const x of [70, 130, 190, 260]) await touch('touchMove', x);
  await touch('touchEnd');
  phone.setResumed(false);
  const places = () => [...document.querySelectorAll('button')].map(({ style }) => style.translate);
  await vi.waitFor(() => expect(places()).toEqual(['100%', '-100%', '0%']));

  await touch('touchStart', 60);
  await touch('touchEnd');
  await vi.waitFor(() => expect(onClick).toHaveBeenCalledExactlyOnceWith(2));
});
