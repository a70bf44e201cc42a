import { afterFrame } from '../common/frames.ts';
import { platform } from '../platform/index.ts';
import { UserAuthInfo } from '../state/account.ts';
import { read } from '../state/holder.ts';
import { type Path, routes } from './routes.ts';
import { stack } from './stack.ts';

/** Where phones lie side by side in development, each has its own. */
const memory = () => `open before a new start: ${location.search}`;
const tabs = () => [...document.querySelectorAll<HTMLElement>('[data-path="/main"] nav > *')];

/**
 * Nobody waits any more for what the first three would answer, and nobody knows any more whose records were open. The form
 * of a match comes back by itself.
 */
const notAlone = [
  '/country-code-page',
  '/qrcode-scanner-page',
  '/picture-cropper',
  '/match-record-team-rank-page',
  '/create-match-index-page',
];

/** Loads the app anew, unless it can't be reached: without a line, the pages that are open are all there is. */
export async function startAnew(): Promise<void> {
  const isThere = await fetch('./', { cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  );
  if (!isThere) return;
  keepPages();
  await platform.app.restart();
}

/** Code that only a tap asks for. Where it can't be had any more, the new app comes, and there the next tap finds it. */
export const codeOfTap = <T>(code: Promise<T>): Promise<T> =>
  code.catch(async (error) => {
    await startAnew();
    throw error;
  });

/** Before the app is loaded anew: people then find the tab and the pages again that were there. */
export function keepPages(): void {
  if (stack.pages[0]?.path !== '/main') return; // The app was still starting, and what it should open then still holds.
  const tab = tabs().findIndex((element) => element.matches('[aria-current=page]'));
  const pages = stack.pages.slice(1).map(({ path, extra }) => ({ path, extra }));
  const end = pages.findIndex(({ path }) => notAlone.includes(path!));
  sessionStorage.setItem(memory(), JSON.stringify({ tab, pages: end < 0 ? pages : pages.slice(0, end) }));
}

/** At the start: opens them once the main page is there. */
export function reopenPages(): void {
  const kept = sessionStorage.getItem(memory());
  if (!kept) return;
  const { tab, pages }: { tab: number; pages: { path: Path; extra: unknown }[] } = JSON.parse(kept);
  const stop = stack.listen(() => {
    if (stack.topPage?.path !== '/main') return;
    stop();
    sessionStorage.removeItem(memory());
    afterFrame(() => {
      tabs()[tab]?.click();
      for (const { path, extra } of pages) {
        if (routes[path].authRedirect && read(UserAuthInfo).isNotLogin) break; // the login has ended meanwhile
        stack.push({ kind: 'page', path, extra });
      }
    });
  });
}
