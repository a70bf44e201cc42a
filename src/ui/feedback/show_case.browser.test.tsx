/*
 * Runs a tour in a real browser on a page that has two of the three steps, once to its end and
 * once skipped.
 */
import { createRef } from 'react';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { stack } from '../../navigation/stack.ts';
import { button, openApp } from '../open_app.tsx';
import { KtShowCase, type ShowCaseStep } from './KtShowCase.tsx';

/**
 * No component takes the first ref, so it stays null and `start` has to pass over it.
 */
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

openApp({ pages: { '/main': Sections } });

test('a tour leads through what is on the page, and ends early for who has had enough', async () => {
  await expect.element(page.getByText('训练区')).toBeVisible();
  expect(zones.current).toBeNull();

  // Not awaited yet: it settles only when the tour closes, which takes the taps below.
  const whole = KtShowCase.start(keys);
  for (const description of ['这里是赛馆', '这里是训练区']) {
    await expect.element(page.getByText(description)).toBeVisible();
    await button('我知道了').click();
  }
  await whole;

  const skipped = KtShowCase.start(keys);
  await button('跳过').last().click();
  await skipped;
  // With no step to show it pushes nothing, which leaves the page as the only entry.
  await KtShowCase.start([zones]);
  expect(stack.entries).toHaveLength(1);
});
