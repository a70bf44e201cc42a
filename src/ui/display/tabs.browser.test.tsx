/*
 * Checks tabs in two settings: pages side by side, and one long page whose sections the tabs lead
 * to. Rendering `Matches` or `Settings` puts its controller into the shared `tabs`, so a test
 * calls `show` and waits for the content before it touches `tabs`. The mocks are not cleared
 * between the tests here, and the first test counts their calls from the start.
 */
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { chrome } from '../open_app.tsx';
import { KtAnchorScrollContainer } from './KtAnchorScrollContainer.tsx';
import { KtRefreshIndicator } from './KtRefreshIndicator.tsx';
import { KtTabs } from './KtTabs.tsx';
import { KtTabView } from './KtTabView.tsx';
import { type TabController, useTabController } from './tab_controller.ts';
import '../theme.css';

const names = ['全部', '进行中', '已结束', '我的'];
/**
 * Notes each render of a page's content, so a page that was skipped leaves no call.
 */
const made = vi.fn();
const onTap = vi.fn();
let tabs: TabController;

function Content({ name }: { name: string }) {
  made(name);
  return (
    <KtRefreshIndicator onRefresh={() => {}}>
      <p>{`${name}：比赛`}</p>
    </KtRefreshIndicator>
  );
}

function Matches() {
  tabs = useTabController(1);
  return (
    <div style={{ height: 300, display: 'flex', flexDirection: 'column' }}>
      <KtTabs controller={tabs} tabs={names.map((title) => ({ title }))} isScrollable={false} onTap={onTap} />
      <KtTabView controller={tabs}>
        {names.map((name) => (
          <Content key={name} name={name} />
        ))}
      </KtTabView>
    </div>
  );
}

/** A finger draws the page aside, to the next one on its right. */
async function swipe() {
  const touch = (type: string, touchPoints: object[]) => chrome.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', [{ x: 250, y: 150 }]);
  for (let x = 240; x > 50; x -= 10) await touch('touchMove', [{ x, y: 150 }]);
  await touch('touchEnd', []);
}

function show(content: React.ReactNode) {
  document.body.innerHTML = '<div></div>';
  createRoot(document.body.firstElementChild as Element).render(content);
}

const chosen = () => document.querySelector('[aria-selected=true]')?.textContent;

test('a tap far away opens that page alone, a swipe the neighbour', async () => {
  show(<Matches />);
  await expect.element(page.getByText('进行中：比赛')).toBeVisible();
  expect(chosen()).toBe('进行中');

  await page.getByRole('tab', { name: '我的' }).click();
  await expect.element(page.getByText('我的：比赛')).toBeVisible();
  expect(onTap).toHaveBeenCalledExactlyOnceWith(3);
  // The tap goes from index 1 to 3, and the page between them isn't even rendered on the way.
  expect(made).not.toHaveBeenCalledWith('已结束');
  expect(page.getByText('进行中：比赛').query()).toBeNull();

  await page.getByRole('tab', { name: '进行中' }).click();
  await swipe();
  await vi.waitFor(() => expect(tabs.index).toBe(2));
  expect(chosen()).toBe('已结束');
  // Both calls come from the taps; the swipe changed the index without one.
  expect(onTap).toHaveBeenCalledTimes(2);
});

test('two quick taps end exactly on the second tab', async () => {
  show(<Matches />);
  await expect.element(page.getByText('进行中：比赛')).toBeVisible();
  // Chromium's compositor scrolls it then, as on every phone.
  document.querySelector<HTMLElement>('[role=tabpanel]')!.parentElement!.style.background = '#000';
  // Each pair is a tab and the pause after it: 2 follows only 80 ms after 1, while 0 and 2 get far
  // longer.
  for (const [tab, time] of [
    [0, 600],
    [1, 80],
    [2, 500],
  ]) {
    tabs.animateTo(tab);
    await new Promise((resolve) => setTimeout(resolve, time));
  }
  await expect.element(page.getByText('已结束：比赛')).toBeVisible();
  expect(page.getByText('已结束：比赛').element().getBoundingClientRect().left).toBe(0);
});

function Settings() {
  tabs = useTabController();
  // The sections start at 0, 300 and 800 and end at 1200. Scrolling stops at 900, so 300 of these
  // 352 pixels show them.
  return (
    <div style={{ height: 352 }}>
      <KtAnchorScrollContainer controller={tabs} tabs={['基础', '赛事', '其他'].map((title) => ({ title }))}>
        {[300, 500, 400].map((height) => (
          <div key={height} style={{ height }} />
        ))}
      </KtAnchorScrollContainer>
    </div>
  );
}

test('scrolling a long page chooses the tab of what is read, and a tap goes there without passing others', async () => {
  show(<Settings />);
  await vi.waitFor(() => expect(chosen()).toBe('基础'));
  const scroller = document.querySelector('section')!.parentElement!;
  const still = () => new Promise((resolve) => setTimeout(resolve, 200));
  // Scrolling chooses a section only once its start has gone past the edge: at exactly 300 the
  // first still counts, and at 801 it is already the third.
  const positions: [top: number, section: string][] = [
    [350, '赛事'],
    [300, '基础'],
    [801, '其他'],
    [500, '赛事'],
    [900, '其他'], // the end
  ];
  for (const [top, section] of positions) {
    scroller.scrollTo(0, top);
    await still();
    expect(chosen()).toBe(section);
  }
  const passed: number[] = [];
  tabs.listen(() => passed.push(tabs.index));
  await page.getByRole('tab', { name: '基础' }).click();
  await vi.waitFor(() => expect(scroller.scrollTop).toBe(0));
  await page.getByRole('tab', { name: '其他' }).click();
  await vi.waitFor(() => expect(scroller.scrollTop).toBe(800));
  // Listening began at index 2. A 1 would show that the middle tab was chosen in passing, and a 2
  // before the 0 would turn the order around, since a Set keeps the order of first appearance.
  expect([...new Set(passed)]).toEqual([0, 2]);
});

test.each([
  ['on two tabs', ['赛事', '其他']],
  ['on the same tab', ['赛事', '赛事']],
  ['there and back', ['赛事', '基础']],
])('after two quick taps %s, scrolling still chooses the tab', async (_, taps) => {
  show(<Settings />);
  await vi.waitFor(() => expect(chosen()).toBe('基础'));
  for (const name of taps) {
    // Called on the element itself, so the pause below sets the gap between the taps.
    (page.getByRole('tab', { name }).element() as HTMLElement).click();
    await new Promise((resolve) => setTimeout(resolve, 80));
  }
  const scroller = document.querySelector('section')!.parentElement!;
  const place = { 基础: 0, 赛事: 300, 其他: 800 }[taps[1]];
  await vi.waitFor(() => expect(scroller.scrollTop).toBe(place));
  expect(chosen()).toBe(taps[1]);
  await new Promise((resolve) => setTimeout(resolve, 100));
  // After two taps on the second tab 350 changes nothing, but 100 does, so each case sees at least
  // one change made by scrolling.
  for (const [top, section] of [
    [350, '赛事'],
    [100, '基础'],
  ] as const) {
    scroller.scrollTo(0, top);
    await vi.waitFor(() => expect(chosen()).toBe(section));
  }
});
