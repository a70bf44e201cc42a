/*
 * Draws the real stack with two tiny pages, each of which enters its name in a shared set while
 * `useVisibility` says it is shown, and follows that set as pages and the app come and go.
 */
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { fakePlatform } from '../platform/fake.ts';
import { useVisibility } from './hooks.ts';
import { StackHost } from './host.tsx';
import { providePages } from './page_loader.ts';
import { stack } from './stack.ts';

const phone = fakePlatform();
const seen = new Set<string>();

const pageNamed = (name: string) => async () => ({
  default: function Page() {
    useVisibility({ onShow: () => seen.add(name), onHide: () => seen.delete(name) });
    return name;
  },
});

test('a page works while it is seen: not when covered, and not in the background', async () => {
  const isSeen = (...names: string[]) => vi.waitFor(() => expect([...seen].sort()).toEqual(names));
  providePages({ '/main': pageNamed('main'), '/login': pageNamed('login') } as never);
  stack.push({ kind: 'page', path: '/main' });
  createRoot(document.body.appendChild(document.createElement('div'))).render(<StackHost />);
  await isSeen('main');
  stack.push({ kind: 'page', path: '/login' });
  await isSeen('login');

  phone.setResumed(false);
  await isSeen();
  stack.pop();
  // The set is empty already, so the next check would pass at once. This pause gives the uncovered
  // main page time to show itself wrongly in the background.
  await new Promise((resolve) => setTimeout(resolve, 300));
  await isSeen();
  phone.setResumed(true);
  await isSeen('main');
});
