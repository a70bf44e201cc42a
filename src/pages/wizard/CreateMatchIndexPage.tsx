import { type ReactNode, useEffect, useRef } from 'react';
import { useBackGuard, useView } from '../../navigation/hooks.ts';
import { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { forgetDraft, formOf, keepDraft, putDraftAside } from '../../state/create_match/keeping.ts';
import { read } from '../../state/holder.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtAnchorScrollContainer } from '../../ui/display/KtAnchorScrollContainer.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import { KtForm, type KtFormState } from '../../ui/forms/KtForm.tsx';
import { CreateMatchBottomLayout } from './CreateMatchBottomLayout.tsx';
import { BaseSettings, MatchSettings, OtherSettings } from './sections.tsx';

/** The form in which an organiser settles all about a match, or about a template for matches. */
export default function CreateMatchIndexPage() {
  const form = useRef<KtFormState>(null);
  useDraft();
  // Fields are the source of their texts: they begin anew with what somebody else has changed.
  const start = useHolderValue(read(CreateMatchProvider), (draft) => JSON.stringify(draft.start));
  return (
    <KtForm key={start} ref={form}>
      <KtScaffold
        appBar={<KtAppBar title={pageTitle(read(CreateMatchProvider))} leftLayoutWidth={50} rightLayoutWidth={50} />}
        bottomNavigationBar={<CreateMatchBottomLayout form={form} />}
      >
        <Sections>
          <BaseSettings />
          <MatchSettings />
          <OtherSettings />
        </Sections>
      </KtScaffold>
    </KtForm>
  );
}

/** What is filled in stays on the phone, whatever happens to the app. Who goes back decides about it. */
function useDraft(): void {
  const view = useView();
  const draft = read(CreateMatchProvider);
  useEffect(() => {
    keepDraft(draft);
    return draft.listen(() => view.mounted && keepDraft(draft));
  }, [draft, view]);

  const leave = (follow: () => void) => () => {
    follow();
    view.entry.close();
  };
  const ask = () => {
    KtCustomDialog.text('是否保留已填写的内容？', '退出编辑', {
      cancelText: '不保留',
      onCancel: leave(() => forgetDraft(formOf(draft))),
      confirmText: '保留',
      onConfirm: leave(putDraftAside),
    });
    return true;
  };
  useBackGuard(() => draft.isChanged && ask(), { canSwipe: true });
}

const tabs = [{ title: '基础设置' }, { title: '赛事设置' }, { title: '其他设置' }];

/** Its tabs change while the form is scrolled, which then isn't drawn again. */
const Sections = ({ children }: { children: ReactNode }) => (
  <KtAnchorScrollContainer controller={useTabController()} tabs={tabs}>
    {children}
  </KtAnchorScrollContainer>
);

const newMatch: Record<number, string> = {
  1: '复式双人瑞士移位赛创建',
  3: '复式四人瑞士移位赛创建',
  6: '单人赛四人竞技创建',
  7: '单人积分赛创建',
  8: '非复式双人组队赛创建',
};

const pageTitle = (draft: CreateMatchProvider) =>
  draft.isEditMode() ? '编辑赛事' : (newMatch[draft.gameType ?? 0] ?? '创建赛事');
