import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtCell } from '../../ui/display/KtCell.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { useZone } from '../shared/circles.ts';

/** All that can be done for a zone by those who run it. */
export default function UnionManagePage({ extra: unionId }: { extra: number }) {
  const view = useView();
  const { reviewCount } = useZone(unionId);
  const cell = (title: string, open: () => unknown, badge = 0) => (
    <KtCell
      title={title}
      titleColor="var(--text-soft)"
      titleWidth={140}
      badge={badge}
      linkSlot={<img src="assets/images/main/scene_module/icon_arrow_forward_blue.png" alt="" width={14} height={14} />}
      borderBottom
      onTap={() => void open()}
    />
  );
  return (
    <KtScaffold appBar={<KtAppBar title="赛区管理" />}>
      {cell('赛区资料', () => KtRouter.goEditUnionPage(view, unionId))}
      {cell('赛馆资源管理', () => KtRouter.goCommunityAssetsManagePage(view, unionId), reviewCount)}
      {cell('添加赛区管理员', () => KtRouter.goUnionManageManagerPage(view, unionId))}
      {cell('赛区赛事管理', () => KtRouter.goMatchManagePage(view, unionId, 2))}
      {cell('二维码名片', () => KtRouter.goUnionBusinessCardPage(view, unionId))}
    </KtScaffold>
  );
}
