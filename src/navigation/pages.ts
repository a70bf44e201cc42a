import type { ComponentType } from 'react';
import type { Path } from './routes.ts';

/** A page gets what it was opened with as `extra`. */
export type PageComponent = ComponentType<{ extra: never }>;
export type Pages = Record<Path, () => Promise<{ default: PageComponent }>>;

let pages: Pages;
const loaded = new Map<Path, PageComponent>();

/** The app names the code of its pages at the start, since navigation knows none of them. */
export const providePages = (all: Pages) => {
  pages = all;
};

/** Loads a page's code before it is needed, so that it opens at once. */
export async function preload(path: Path): Promise<void> {
  if (!loaded.has(path)) loaded.set(path, (await pages[path]()).default);
}

export const loadedPage = (path: Path) => loaded.get(path);
