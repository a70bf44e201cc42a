import type { ReactNode } from 'react';
import { later } from './later.tsx';
import type { Extra, Path } from './routes.ts';

/** A page gets what it was opened with as `extra`, of the kind that its route names. */
type Page<Given> = (props: { extra: Given }) => ReactNode;
export type Pages = { [P in Path]: () => Promise<{ default: Page<Extra<P>> }> };

let pages: Pages;
const known = new Map<Path, ReturnType<typeof load>>();
const load = (path: Path) => later(async () => (await pages[path]()).default as Page<unknown>);

/** The app names the code of its pages at the start, since navigation knows none of them. */
export const providePages = (all: Pages) => {
  pages = all;
};

export function pageOf(path: Path) {
  const page = known.get(path) ?? load(path);
  known.set(path, page);
  return page;
}

/** Loads a page's code before it is needed, so that it opens at once. */
export const preload = (path: Path): Promise<void> => pageOf(path).preload();
