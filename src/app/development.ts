import { logOut } from '../api/login.ts';
import { afterFrame } from '../common/frames.ts';
import { isLanguage } from '../common/language.ts';
import { KtLocalStorage } from '../common/store.ts';
import { KtRouter } from '../navigation/router.ts';
import type { Path } from '../navigation/routes.ts';
import { routes } from '../navigation/routes.ts';
import { stack } from '../navigation/stack.ts';
import { onPhoneMessage } from '../platform/phone_messages.ts';
import { updateLanguageProvider } from '../state/language.ts';
import './world_clock.ts';

/** The page beside the phone, and journeys, open any page by its path, choose the language and log out. */
onPhoneMessage(async ({ phone, value, path, extra }) => {
  if (phone === 'open' && Object.hasOwn(routes, path)) stack.push({ kind: 'page', path: path as Path, extra });
  if (phone === 'logOut') {
    void logOut();
    await KtRouter.logOut();
  }
  if (phone === 'language' && isLanguage(value)) {
    await KtLocalStorage.setLanguageCode(value);
    await updateLanguageProvider();
  }
});

/**
 * A change outside of components loads the app anew. Whoever is at work then finds the tab and the pages again that were
 * there.
 */
const memory = `open before a change: ${location.search}`;
const tabs = () => [...document.querySelectorAll<HTMLElement>('[data-path="/main"] nav > *')];

import.meta.hot?.on('vite:beforeFullReload', () => {
  if (stack.pages[0].path !== '/main') return; // The app was still starting, and what it should open then still holds.
  const tab = tabs().findIndex((element) => element.tagName !== 'BUTTON'); // the chosen one can't be pressed
  const pages = stack.pages.slice(1).map(({ path, extra }) => ({ path, extra }));
  sessionStorage.setItem(memory, JSON.stringify({ tab, pages }));
});

const stop = stack.listen(() => {
  if (stack.topPage?.path !== '/main') return;
  stop();
  const { tab, pages } = JSON.parse(sessionStorage.getItem(memory) ?? '{"pages":[]}');
  sessionStorage.removeItem(memory);
  afterFrame(() => {
    tabs()[tab]?.click();
    for (const { path, extra } of pages) stack.push({ kind: 'page', path, extra });
  });
});
