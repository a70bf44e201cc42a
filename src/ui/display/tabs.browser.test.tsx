import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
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
  return <p>{`${name}：比赛`}</p>;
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

  const view = document.querySelector('[role=tabpanel]')!.parentElement!;
  view.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  view.scrollTo({ left: 2 * view.clientWidth, behavior: 'smooth' });
  await vi.waitFor(() => expect(tabs.index).toBe(2));
  expect(chosen()).toBe('已结束');
  expect(onTap).toHaveBeenCalledOnce();
});
