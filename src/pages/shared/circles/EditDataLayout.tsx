import { ValidatePatterns } from '../../../common/validation.ts';
import type { CommunityDetailsProvider, UnionDetailsProvider } from '../../../state/circles.ts';
import { KtAppBar } from '../../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../../ui/display/KtScaffold.tsx';
import { checkAndToast } from '../../../ui/forms/check_and_toast.ts';
import { Access } from './Access.tsx';
import { CircleForm } from './CircleForm.tsx';
import type { EditDataModel } from './edit_data.ts';

type Options = {
  kind: '赛馆' | '赛区';
  circle: CommunityDetailsProvider | UnionDetailsProvider;
  onSubmit: (circle: EditDataModel) => void;
};

/** Changes a venue or a zone. What was typed stays when others change it meanwhile. */
export function EditDataLayout({ kind, circle, onSubmit }: Options) {
  const pageTitle = `${kind}资料编辑`;
  if (!circle.isManager)
    return (
      <KtScaffold appBar={<KtAppBar title={pageTitle} />}>
        <Access circle={circle} />
      </KtScaffold>
    );
  const start = {
    title: circle.title ?? '',
    memo: circle.memo ?? '',
    image: circle.image ?? '',
    provinceId: circle.provinceId ?? 0,
    cityId: circle.cityId ?? 0,
    areaId: circle.areaId ?? 0,
    address: circle.address ?? '',
    background: circle.background ?? '',
    backgroundId: circle.backgroundId,
  };
  return (
    <CircleForm
      {...{ kind, start, pageTitle }}
      isTitleFixed={!circle.isEditTitle}
      submitText="提交修改"
      onSubmit={(edited) =>
        checkAndToast([ValidatePatterns.isNotEmpty(edited.image, '头像不能为空')]) && onSubmit(edited)
      }
    />
  );
}
