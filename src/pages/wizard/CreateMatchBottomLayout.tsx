import type { RefObject } from 'react';
import { MatchLevel } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { canStillBeEntered, checklist } from '../../state/create_match/checks.ts';
import { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { read } from '../../state/holder.ts';
import { ErrorCodeUtil } from '../../ui/dialogs/error_codes.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { checkAndToast } from '../../ui/forms/check_and_toast.ts';
import type { KtFormState } from '../../ui/forms/KtForm.tsx';
import styles from './CreateMatchBottomLayout.module.css';
import { publish, renew, saveTemplate } from './publish.ts';

/** The page that is sent, or whose preview is. Whoever has only gone back to it would send it again. */
const openForm = () => stack.pages.findLast(({ path }) => path === '/create-match-index-page');

/** Leads from the form to its preview, and from there to the published match; or keeps all as a template. */
export function CreateMatchBottomLayout({ form }: { form?: RefObject<KtFormState | null> }) {
  const { entry } = useView();
  const request = useUserRequest();
  const draft = read(CreateMatchProvider);
  const isPreview = !form;
  const isPersonal = draft.matchLevel === MatchLevel.personal;
  const changesMatch = draft.isEditMode() && !draft.isTemplate;
  const changesTemplate = draft.isEditMode() && draft.isTemplate;

  /** Whether what is on the screen makes a match. */
  const isFilled = () => !form || form.current?.validate();
  const isComplete = () => checkAndToast(checklist(draft));
  const canBePublished = () => isComplete() && (changesMatch || checkAndToast(canStillBeEntered(draft)));
  const preview = async () => {
    // What others have changed meanwhile is in it, too, and may ask for more.
    if (changesMatch && !(await request(() => renew(draft)))) return;
    // By then the form may have begun anew, and this bar with it.
    if (stack.isOnTop(entry) && canBePublished()) void KtRouter.goCreateMatchPreviewPage();
  };
  const submit = () => {
    if (!isFilled()) return;
    if (!isPreview) {
      void preview();
      return;
    }
    if (!canBePublished()) return;
    const page = openForm();
    void request(
      async () => {
        const published = await publish(draft);
        if (page?.mounted) KtRouter.goCreateMatchSuccessPage(published);
        else KtToast.showToast('赛事发布成功');
      },
      { onError: (error) => ErrorCodeUtil.handleErrorWithDialog(error, '创建赛事') },
    );
  };
  const putBy = () => {
    if (!isFilled() || !isComplete()) return;
    const page = openForm();
    void request(async () => {
      await saveTemplate(draft);
      KtToast.showToast('模板保存成功');
      if (page?.mounted)
        KtRouter.goMatchTemplateListPage(draft.creatorId ?? 0, draft.matchLevel ?? MatchLevel.community);
    });
  };
  const pill = { height: 33.33, borderRadius: 16.67 };
  return (
    <div className={styles.bar}>
      {!isPersonal && (
        <KtButton {...pill} width={133.33} text={changesTemplate ? '修改模板' : '存为模板'} onTap={putBy} />
      )}
      <KtButton
        {...pill}
        width={isPersonal ? 267 : 133.33}
        text={changesMatch && !isPreview ? '修改赛事' : '发布赛事'}
        onTap={submit}
      />
    </div>
  );
}
