import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { StackHost } from '../../navigation/host.tsx';
import { providePages } from '../../navigation/pages.ts';
import { stack } from '../../navigation/stack.ts';
import { loadPlatform } from '../../platform/load.ts';
import { KtNoTitleDialog } from './KtNoTitleDialog.tsx';
import '../theme.css';

await loadPlatform();
providePages({ '/': async () => ({ default: () => null }) } as never);

test('who cancels and then taps on confirm has cancelled', async () => {
  createRoot(document.body.appendChild(document.createElement('div'))).render(<StackHost />);
  const view = stack.push({ kind: 'page', path: '/' });
  const onConfirm = vi.fn();
  KtNoTitleDialog.show(view, '确定要删除吗？', onConfirm);
  const [cancel, confirm] = ['取消', '确认'].map((name) => page.getByRole('button', { name }));
  await expect.element(confirm).toBeVisible();
  (cancel.element() as HTMLElement).click();
  setTimeout(() => (confirm.element() as HTMLElement).click(), 50);
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect(stack.entries).toHaveLength(1);
  expect(onConfirm).not.toHaveBeenCalled();
});
