import { createRef } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { StackHost } from '../../navigation/host.tsx';
import { providePages } from '../../navigation/page_loader.ts';
import { stack } from '../../navigation/stack.ts';
import { loadPlatform } from '../../platform/load.ts';
import { KtShowCase, type ShowCaseStep } from './KtShowCase.tsx';
import '../theme.css';

await loadPlatform();
const keys = [createRef<ShowCaseStep>(), createRef<ShowCaseStep>(), createRef<ShowCaseStep>()];
const [zones, venues, training] = keys;
const Sections = () => (
  <>
    <KtShowCase showcaseKey={venues} description="这里是赛馆">
      赛馆
    </KtShowCase>
    <KtShowCase showcaseKey={training} description="这里是训练区">
      训练区
    </KtShowCase>
  </>
);

test('a tour leads through what is on the page, and ends early for who has had enough', async () => {
  providePages({ '/': async () => ({ default: Sections }) } as never);
  stack.push({ kind: 'page', path: '/' });
  createRoot(document.body.appendChild(document.createElement('div'))).render(<StackHost />);
  await expect.element(page.getByText('训练区')).toBeVisible();
  expect(zones.current).toBeNull();

  const whole = KtShowCase.start(keys);
  for (const description of ['这里是赛馆', '这里是训练区']) {
    await expect.element(page.getByText(description)).toBeVisible();
    await page.getByRole('button', { name: '我知道了' }).click();
  }
  await whole;

  const skipped = KtShowCase.start(keys);
  await page.getByRole('button', { name: '跳过' }).last().click();
  await skipped;
  await KtShowCase.start([zones]);
  expect(stack.entries).toHaveLength(1);
});
