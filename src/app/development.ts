import { logOut } from '../api/login.ts';
import { KtWsApi } from '../api/ws_api.ts';
import { isLanguage } from '../common/language.ts';
import { KtLocalStorage } from '../common/store.ts';
import { KtRouter } from '../navigation/router.ts';
import type { Path } from '../navigation/routes.ts';
import { routes } from '../navigation/routes.ts';
import { stack } from '../navigation/stack.ts';
import { updateLanguageProvider } from '../state/language.ts';

/** The page beside the phone, and journeys, open any page by its path, choose the language and log out. */
window.addEventListener('message', async ({ data, source }) => {
  if (source !== window.parent && source !== window) return;
  if (data?.phone === 'open' && Object.hasOwn(routes, data.path)) {
    // The table takes no argument: it belongs to the match that the user is looking at.
    if (data.path === '/game-view-gd' && data.extra) await KtWsApi.getMatchDetail(stack.topPage!, data.extra);
    stack.push({ kind: 'page', path: data.path as Path, extra: data.extra });
  }
  if (data?.phone === 'logOut') {
    void logOut();
    await KtRouter.logOut(stack.topPage!);
  }
  if (data?.phone === 'language' && isLanguage(data.value)) {
    await KtLocalStorage.setLanguageCode(data.value);
    await updateLanguageProvider();
  }
});
