import { logOut } from '../api/login.ts';
import { isLanguage } from '../common/language.ts';
import { KtLocalStorage } from '../common/store.ts';
import { keepPages } from '../navigation/reopening.ts';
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

/** A change outside of components loads the app anew. */
import.meta.hot?.on('vite:beforeFullReload', keepPages);
