import { isLanguage, KtLocalizations } from '../common/language.ts';
import { LanguageProvider } from './account.ts';
import { read } from './holder.ts';

/** Shows the app in the stored language. */
export async function updateLanguageProvider(): Promise<void> {
  const code = await KtLocalizations.getLanguageCode();
  if (isLanguage(code)) read(LanguageProvider).setLocale(code);
}
