/*
 * Lets a manager edit a venue or a zone through CircleForm, and shows Access to others instead.
 * The form starts from the details in `circle`. Saving loads these again, lays the user's changes
 * over them, sends the result and closes the page.
 */
import { ValidatePatterns } from '../../../common/validation.ts';
import { useView } from '../../../navigation/hooks.ts';
import type { CommunityDetailsProvider, UnionDetailsProvider } from '../../../state/circles.ts';
import { KtAppBar } from '../../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../../ui/display/KtScaffold.tsx';
import { KtToast } from '../../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../../ui/feedback/request.ts';
import { checkAndToast } from '../../../ui/forms/check_and_toast.ts';
import { Access } from './Access.tsx';
import { CircleForm } from './CircleForm.tsx';
import type { EditDataModel } from './edit_data.ts';

type Circle = CommunityDetailsProvider | UnionDetailsProvider;
type Options = {
  kind: '赛馆' | '赛区';
  circle: Circle;
  /** Fills `circle` anew. */
  load: () => Promise<unknown>;
  send: (circle: EditDataModel) => Promise<unknown>;
};

/** Changes a venue or a zone. What was typed stays when others change it meanwhile, and all else is saved as it is then. */
export function EditDataLayout({ kind, circle, load, send }: Options) {
  const view = useView();
  const request = useUserRequest();
  const pageTitle = `${kind}资料编辑`;
  if (!circle.isManager)
    return (
      <KtScaffold appBar={<KtAppBar title={pageTitle} />}>
        <Access circle={circle} />
      </KtScaffold>
    );
  // Without a picture nothing is requested. If loading or sending fails, the steps after it are
  // skipped, so the page stays open with what was typed.
  const save = (shown: EditDataModel, changes: Partial<EditDataModel>) =>
    checkAndToast([ValidatePatterns.isNotEmpty(shown.image, '头像不能为空')]) &&
    void request(async () => {
      // Must come before `dataOf`, which reads whatever `circle` holds at that moment.
      await load();
      const now = dataOf(circle);
      // Later entries win. If somebody renames A to B while the user edits only the memo, `now`
      // has title B, `changes` has the memo, and both are kept. An empty loaded address gives way
      // to the one in the form.
      await send({ ...now, address: now.address || shown.address, ...changes });
      KtToast.showToast('修改成功');
      view.entry.close();
    });
  return (
    <CircleForm
      {...{ kind, pageTitle }}
      start={dataOf(circle)}
      isTitleFixed={!circle.isEditTitle}
      submitText="提交修改"
      onSubmit={save}
    />
  );
}

const dataOf = (circle: Circle): EditDataModel => ({
  title: circle.title ?? '',
  memo: circle.memo ?? '',
  image: circle.image ?? '',
  provinceId: circle.provinceId ?? 0,
  cityId: circle.cityId ?? 0,
  areaId: circle.areaId ?? 0,
  address: circle.address ?? '',
  background: circle.background ?? '',
  backgroundId: circle.backgroundId,
});
