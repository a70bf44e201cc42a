import type { ReactNode } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { vi } from 'vitest';

// Components don't say what a server would draw, as this app has none: it is what they begin with.
vi.mock('react', async (original) => {
  const react = await original<typeof import('react')>();
  const useSyncExternalStore: typeof react.useSyncExternalStore = (listen, read) =>
    react.useSyncExternalStore(listen, read, read);
  return { ...react, useSyncExternalStore };
});

/** For tests without a browser: all that is written on a component when it comes. Import it before what it is to draw. */
export const wordsOf = (content: ReactNode): string =>
  renderToStaticMarkup(content)
    .replace(/<\/?[bi]>|<i .*?>/g, '')
    .replace(/<.*?>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
