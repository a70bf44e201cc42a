import { isLanguage } from '../common/language.ts';
import { KtLocalStorage } from '../common/store.ts';
import type { Path } from '../navigation/routes.ts';
import { routes } from '../navigation/routes.ts';
import { stack } from '../navigation/stack.ts';
import { updateLanguageProvider } from '../state/language.ts';

/** The page beside the phone, and journeys, open any page by its path and choose the language. */
window.addEventListener('message', async ({ data, source }) => {
  if (source !== window.parent && source !== window) return;
  if (data?.phone === 'open' && Object.hasOwn(routes, data.path)) {
    stack.push({ kind: 'page', path: data.path as Path, extra: data.extra });
  }
  if (data?.phone === 'language' && isLanguage(data.value)) {
    await KtLocalStorage.setLanguageCode(data.value);
    await updateLanguageProvider();
  }
});
