/*
 * Lists the languages and, on a tap, changes the choice on the server, then in the running app,
 * then in local storage. The tick and the yellow title follow the locale in the holder, so they
 * move when setLocale has run and not at the tap.
 */
import { HttpApi } from '../../api/http_api.ts';
import { type Language, languages, pick } from '../../common/language.ts';
import { KtLocalStorage } from '../../common/store.ts';
import { useView } from '../../navigation/hooks.ts';
import { LanguageProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtCheckBox } from '../../ui/forms/KtCheckBox.tsx';
import { CellGroup, SettingCell } from '../shared/SettingCell.tsx';

/** The language of the whole app. The server writes in it, too, so it has to agree first. */
export default function ChooseLanguagePage() {
  const view = useView();
  const request = useUserRequest();
  const language = useHolder(LanguageProvider);

  // The number is the place in the list counted from one: the second language sends 2. Reordering
  // the list would change what the server is told.
  const choose = (code: Language, number: number) =>
    void request(async () => {
      // When this rejects, nothing below runs, and the app keeps its former language.
      await HttpApi.updateUserLanguage(number);
      if (!view.mounted) return;
      language.setLocale(code);
      void KtLocalStorage.setLanguageCode(code);
    });
  return (
    <KtScaffold appBar={<KtAppBar title={pick('语言', '語言', 'Language')} />}>
      <CellGroup>
        {languages.map(({ code, name }, i) => {
          const isChosen = code === language.locale;
          return (
            <SettingCell
              key={code}
              title={name}
              titleColor={isChosen ? '#f5e642' : '#d9d9d9'}
              isLink={false}
              valueSlot={<KtCheckBox value={isChosen} activeColor="#f5e642" />}
              onTap={() => choose(code, i + 1)}
            />
          );
        })}
      </CellGroup>
    </KtScaffold>
  );
}
