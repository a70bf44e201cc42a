import type { ReactNode } from 'react';
import type { Extra, Path } from './routes.ts';

/** A page gets what it was opened with as `extra`, of the kind that its route names. */
type Page<Given> = (props: { extra: Given }) => ReactNode;
export type Pages = { [P in Path]: () => Promise<{ default: Page<Extra<P>> }> };

let pages: Pages;
const loaded = new Map<Path, Page<never>>();

/** The app names the code of its pages at the start, since navigation knows none of them. */
export const providePages = (all: Pages) => {
  pages = all;
};

/** Loads a page's code before it is needed, so that it opens at once. */
export async function preload(path: Path): Promise<void> {
  if (!loaded.has(path)) loaded.set(path, (await pages[path]()).default);
}

export const loadedPage = (path: Path) => loaded.get(path);
