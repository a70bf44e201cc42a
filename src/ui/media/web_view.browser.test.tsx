/*
 * Renders KtWebview for five addresses under one stack entry and expects an iframe only for the
 * last, the one that is a complete http address.
 */
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { EntryContext } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { fakePlatform } from '../../platform/fake.ts';
import { KtWebview } from './KtWebview.tsx';

test('only whole addresses of web pages are opened, and never the app in itself', async () => {
  fakePlatform();
  const urls = ['javascript:alert(1)', 'data:text/html,x', '/news/1.html', 'news.html', 'http://localhost:1/news.html'];
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <EntryContext value={stack.push({ kind: 'page', path: '/web-page' })}>
      {urls.map((url) => (
        <KtWebview key={url} url={url} />
      ))}
    </EntryContext>,
  );
  await vi.waitFor(() => expect(document.querySelector('iframe')).not.toBeNull());
  // All five are rendered together, so once one iframe is there, the others have been decided as
  // well.
  expect([...document.querySelectorAll('iframe')].map(({ src }) => src)).toEqual(urls.slice(-1));
});
