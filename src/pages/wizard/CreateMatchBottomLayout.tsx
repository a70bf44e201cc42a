import type { RefObject } from 'react';
import { MatchLevel } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { checklist } from '../../state/create_match/checks.ts';
import { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { requestOf } from '../../state/create_match/request.ts';
import { read } from '../../state/holder.ts';
import { ErrorCodeUtil } from '../../ui/dialogs/error_codes.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { checkAndToast } from '../../ui/forms/check_and_toast.ts';
import type { KtFormState } from '../../ui/forms/KtForm.tsx';
import styles from './CreateMatchBottomLayout.module.css';
import { publish, saveTemplate } from './publish.ts';

/** Leads from the form to its preview, and from there to the published match; or keeps all as a template. */
export function CreateMatchBottomLayout({ form }: { form?: RefObject<KtFormState | null> }) {
  const view = useView();
  const request = useUserRequest();
  const draft = read(CreateMatchProvider);
  const isPreview = !form;
  const isPersonal = draft.matchLevel === MatchLevel.personal;
  const changesMatch = draft.isEditMode() && !draft.isTemplate;
  const changesTemplate = draft.isEditMode() && draft.isTemplate;

  /** What is on the screen, if it makes a match. */
  const settle = () => {
    if (form && !form.current?.validate()) return null;
    return checkAndToast(checklist(draft)) ? requestOf(draft) : null;
  };
  const submit = () => {
    const match = settle();
    if (!match) return;
    if (!isPreview) {
      void KtRouter.goCreateMatchPreviewPage();
      return;
    }
    void request(
      async () => {
        const published = await publish(draft, match);
        if (view.mounted) KtRouter.goCreateMatchSuccessPage(published);
      },
      { onError: ErrorCodeUtil.handleErrorWithDialog },
    );
  };
  const putBy = () => {
    const match = settle();
    if (!match) return;
    void request(async () => {
      await saveTemplate(draft, match);
      if (!view.mounted) return;
      KtToast.showToast('模板保存成功');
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
