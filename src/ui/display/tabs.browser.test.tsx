import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { KtRefreshIndicator } from './KtRefreshIndicator.tsx';
import { KtTabs } from './KtTabs.tsx';
import { KtTabView } from './KtTabView.tsx';
import { type TabController, useTabController } from './tab_controller.ts';
import '../theme.css';

const names = ['全部', '进行中', '已结束', '我的'];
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

const chrome = cdp() as unknown as { send(command: string, options: object): Promise<void> };

/** A finger draws the page aside, to the next one on its right. */
async function swipe() {
  const touch = (type: string, touchPoints: object[]) => chrome.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', [{ x: 250, y: 150 }]);
  for (let x = 240; x > 50; x -= 10) await touch('touchMove', [{ x, y: 150 }]);
  await touch('touchEnd', []);
}

const chosen = () => document.querySelector('[aria-selected=true]')?.textContent;

test('a tap far away opens that page alone, a swipe the neighbour', async () => {
  document.body.innerHTML = '<div></div>';
  createRoot(document.body.firstElementChild as Element).render(<Matches />);
  await expect.element(page.getByText('进行中：比赛')).toBeVisible();
  expect(chosen()).toBe('进行中');

  await page.getByRole('tab', { name: '我的' }).click();
  await expect.element(page.getByText('我的：比赛')).toBeVisible();
  expect(onTap).toHaveBeenCalledExactlyOnceWith(3);
  expect(made).not.toHaveBeenCalledWith('已结束');
  expect(page.getByText('进行中：比赛').query()).toBeNull();

  await page.getByRole('tab', { name: '进行中' }).click();
  await swipe();
  await vi.waitFor(() => expect(tabs.index).toBe(2));
  expect(chosen()).toBe('已结束');
  expect(onTap).toHaveBeenCalledTimes(2);
});
