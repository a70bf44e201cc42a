/*
 * Builds a page around a single text field and a confirm button; the caller supplies the title,
 * the field's properties and the way to save. Confirming validates, reads the text, awaits the
 * save and then closes the page.
 */
import { type ComponentProps, type ReactNode, useRef } from 'react';
import { type StackView, useView } from '../../navigation/hooks.ts';
import { useLeaveQuestion } from '../../ui/dialogs/useLeaveQuestion.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtForm, type KtFormState } from '../../ui/forms/KtForm.tsx';
import { KtFormTextField } from '../../ui/forms/KtFormTextField.tsx';
import styles from './OneFieldPage.module.css';

type Options = {
  title: string;
  /**
   * Spread last onto the text field, so a caller can override the page's own colours and paddings.
   * Its value is also what counts as unchanged.
   */
  field: ComponentProps<typeof KtFormTextField>;
  save: (text: string, view: StackView) => Promise<unknown>;
  /** Below the field. */
  children?: ReactNode;
};

/** One thing about the user, to be written anew. The page closes once it is saved. */
export function OneFieldPage({ title, field, save, children }: Options) {
  const view = useView();
  const request = useUserRequest();
  const form = useRef<KtFormState>(null);
  // Compares the present text with the one the page opened with: typing something and taking it
  // back counts as no change.
  useLeaveQuestion(() => form.current?.value(field.name) !== field.value);
  const confirm = () => {
    if (!form.current?.validate()) return;
    const text = form.current.value(field.name);
    void request(async () => {
      // The close below waits for this. If the save rejects, the page stays open with the text
      // still in it.
      await save(text, view);
      view.entry.close();
    });
  };
  return (
    <KtScaffold appBar={<KtAppBar title={title} />}>
      <div className={styles.field}>
        <KtForm ref={form}>
          <KtFormTextField bgColor="var(--card)" borderRadius={8} paddingTop={14} paddingBottom={14} {...field} />
        </KtForm>
        {children}
      </div>
      <KtFootButton text="确认" marginTop={42} onTap={confirm} />
    </KtScaffold>
  );
}
