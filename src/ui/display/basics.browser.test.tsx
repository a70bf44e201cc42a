/*
 * Tests the basic display parts in a real browser, since much of what they promise lies in layout,
 * focus and the time at which a tap counts. A test puts its content on the page with `show`, acts
 * on it with real clicks and keys, and then checks the calls of a mock, attributes or measured
 * sizes. Rendering and some reactions come later than the call that causes them, so the tests wait
 * for an element or a call before they judge.
 */
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { KtImageUrlUtil } from '../../common/pictures.ts';
import { loadPlatform } from '../../platform/load.ts';
import { KtCheckBox } from '../forms/KtCheckBox.tsx';
import { KtFormItem } from '../forms/KtFormItem.tsx';
import { KtAppBar } from './KtAppBar.tsx';
import { KtButton } from './KtButton.tsx';
import { KtCell } from './KtCell.tsx';
import { KtGestureDetector } from './KtGestureDetector.tsx';
import { KtImage } from './KtImage.tsx';
import { KtRichText, KtText } from './KtText.tsx';
import '../theme.css';

// Awaited at the top of the module, so no test is registered before it has finished.
await loadPlatform();

/**
 * Each call replaces the whole body and starts a new root. The root is returned so that a test can
 * render other props into the same elements, which keeps state and focus.
 */
function show(content: ReactNode) {
  document.body.innerHTML = '<div></div>';
  const root = createRoot(document.body.firstElementChild!);
  root.render(content);
  return root;
}

test('a row can be tapped, and what can be tapped in it keeps its taps to itself', async () => {
  const tapped = vi.fn();
  show(
    <KtGestureDetector label="比赛" onTap={() => tapped('比赛')}>
      <p>掼蛋公开赛</p>
      <KtGestureDetector onTap={() => tapped('报名')}>报名</KtGestureDetector>
      <KtCheckBox label="选择" value={false} onChanged={() => tapped('选择')} />
    </KtGestureDetector>,
  );
  await page.getByText('掼蛋公开赛').click();
  await page.getByText('报名').click();
  // The click before left the focus on the inner button, so Enter and the space each tap it once
  // more: "报名" comes three times in all.
  await userEvent.keyboard('{Enter} ');
  await page.getByLabelText('选择').click();
  // "比赛" stands here only once, for the tap on the plain text; a tap that went up from an inner
  // part would add another.
  expect(tapped.mock.calls.flat()).toEqual(['比赛', '报名', '报名', '报名', '选择']);
});

test('a finger that misses a small button means the nearest one, and keeps its hands off what lies under a bar', async () => {
  const tapped = vi.fn();
  const small = (name: string) => (
    <KtGestureDetector style={{ width: 80, height: 16, marginBottom: 4 }} onTap={() => tapped(name)}>
      {name}
    </KtGestureDetector>
  );
  show(
    <div data-testid="column" style={{ position: 'relative', height: 120, paddingTop: 20 }}>
      {small('弃权')}
      {small('签到')}
      <div style={{ position: 'absolute', inset: '50px 0 0', background: '#000', paddingTop: 10 }}>{small('确定')}</div>
    </div>,
  );
  // "弃权" covers 20 to 36, "签到" 40 to 56, and the black bar starts at 50 with "确定" at 60 to 76. So
  // 37 lies 1 px from "弃权" and 3 from "签到". At 57 "签到" is nearer, but the tap lands on the bar and
  // must go to "确定".
  for (const y of [10, 34, 37, 41, 57, 85]) await page.getByTestId('column').click({ position: { x: 40, y } });
  expect(tapped.mock.calls.flat()).toEqual(['弃权', '弃权', '弃权', '签到', '确定', '确定']);
});

test('a button that is chosen or waits keeps the focus, and taps do nothing', async () => {
  const onTap = vi.fn();
  const root = show(<KtGestureDetector label="获取验证码" onTap={onTap} />);
  const button = page.getByRole('button', { name: '获取验证码' });
  await expect.element(button).toBeInTheDocument();
  (button.element() as HTMLElement).focus();
  // These renders pass no `onTap`, so the aria attribute alone must keep the element a button that
  // holds the focus.
  for (const state of [{ 'aria-disabled': true }, { 'aria-pressed': true }, { 'aria-current': 'page' }] as const) {
    root.render(<KtGestureDetector label="获取验证码" {...state} />);
    // Enter may be pressed only once the new state has reached the page.
    await expect.element(button).toHaveAttribute(Object.keys(state)[0]);
    await userEvent.keyboard('{Enter}');
    expect(document.activeElement).toBe(button.element());
  }
  expect(onTap).not.toHaveBeenCalled();
});

test('what stands at the side of an app bar can be tapped however wide it is', async () => {
  const onTap = vi.fn();
  const right = <KtButton text="提交" width={200} onTap={onTap} />;
  show(<KtAppBar title="创建一个很长很长的赛馆" rightLayoutWidth={240} right={right} />);
  await page.getByRole('button', { name: '提交' }).click();
  // The call is waited for, as a tap on a `KtButton` need not count at the moment of the click.
  await vi.waitFor(() => expect(onTap).toHaveBeenCalledOnce());
});

test('a button that is disabled before its tap counts does nothing', async () => {
  const send = vi.fn();
  const root = show(<KtButton text="发送" onTap={send} />);
  await page.getByRole('button', { name: '发送' }).click();
  root.render(<KtButton text="发送" onTap={send} disabled />);
  // Gives a delayed tap the time to arrive; without this wait the check would pass merely because
  // nothing had run yet.
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(send).not.toHaveBeenCalled();
});

test('a text of several lines keeps its line breaks', async () => {
  const text = '比赛时间：周六\n比赛地点：杭州';
  show(
    <>
      <KtText maxLines={3}>杭州</KtText>
      <KtText maxLines={3}>{text}</KtText>
      <KtRichText spans={[{ text }]} />
    </>,
  );
  // The match is exact because the longer texts contain "杭州" too.
  await expect.element(page.getByText('杭州', { exact: true })).toBeVisible();
  // The first height is that of a single line, though three are allowed. Then come the `KtText`
  // and the paragraph with the break, and last the run inside the paragraph, which `slice` leaves
  // out.
  const [one, ...two] = [...document.querySelectorAll('span, p')].map((element) => element.clientHeight);
  expect(two.slice(0, 2)).toEqual([2 * one, 2 * one]);
});

test('a word that is longer than its line goes on in the next', async () => {
  const text = 'InternationalGuandanInvitationalChampionship';
  show(
    <div style={{ width: 120 }}>
      <KtText maxLines={9}>{text}</KtText>
      <KtRichText spans={[{ text }]} />
    </div>,
  );
  await expect.element(page.getByText(text).last()).toBeVisible();
  // A word that didn't break would make its element's content wider than the 120 px of the box.
  expect([...document.querySelectorAll('span, p')].map(({ scrollWidth }) => scrollWidth <= 120)).not.toContain(false);
});

test('a picture that fails is asked for again before its place is taken', async () => {
  const src = `${location.origin}/missing.png?x-oss-process=image%2Fresize%2Cw_40`;
  // Divided by the pixel ratio, the width is 40 device pixels on every screen, as the `w_40` in
  // the address says.
  show(<KtImage src={src} width={40 / devicePixelRatio} alt="赛馆" />);
  await expect.element(page.getByAltText('赛馆')).toHaveAttribute('src', 'assets/images/common/img_fail.png');
  // Counted after the substitute has appeared: four requests, all under the same address.
  expect(performance.getEntriesByName(src)).toHaveLength(4);
});

test('a picture whose server is away for a moment takes its place as soon as it comes', async () => {
  // The mock decides which address the picture gets, so the outage can end in the middle of the
  // test.
  const answer = vi.spyOn(KtImageUrlUtil, 'resizeImageUrl').mockReturnValue(`${location.origin}/missing.png`);
  show(<KtImage src="http://pictures.test/1.png" width={40} alt="赛馆" />);
  const picture = page.getByAltText('赛馆');
  await expect.element(picture).toHaveAttribute('src', 'assets/images/common/img_fail.png');
  const found = `${location.origin}/assets/images/auth/logo.png`;
  // Nothing is rendered anew here, so the picture has to ask again by itself.
  answer.mockReturnValue(found);
  await expect.element(picture).toHaveAttribute('src', found);
  answer.mockRestore();
});

test('what a row is about can be read in large letters', async () => {
  document.documentElement.style.setProperty('--text-scale', '1.3');
  show(
    <>
      <KtCell title="账号与安全" />
      <KtFormItem label="身份证号码" required>
        310
      </KtFormItem>
    </>,
  );
  for (const title of ['账号与安全', '身份证号码']) {
    await expect.element(page.getByText(title)).toBeVisible();
    const { scrollWidth, clientWidth } = page.getByText(title).element();
    // Equal widths mean that no part of the text is cut off.
    expect(scrollWidth).toBe(clientWidth);
  }
  // The scale sits on the root element, which `show` doesn't replace, so it would stay for later
  // tests.
  document.documentElement.style.removeProperty('--text-scale');
});
