/*
 * Lists the ways into managing a zone; nothing is changed here, as each cell only opens another
 * page for the same zone id. The zone state serves for access and for the number of reviews on the
 * badge.
 */
import { MatchLevel } from '../../common/enums.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { Access } from '../shared/circles/Access.tsx';
import { useZone } from '../shared/circles/circles.ts';
import { ManageCell } from '../shared/circles/ManageCell.tsx';

/** All that the managers of a zone can do. */
export default function UnionManagePage({ extra: unionId }: { extra: number }) {
  const zone = useZone(unionId);
  // All cells lie inside Access, so it decides whether they are seen. The managers' page is
  // wrapped the same way, and in the tests it tells roles 0 and 3 that they have no permission.
  return (
    <KtScaffold appBar={<KtAppBar title="赛区管理" />}>
      <Access circle={zone}>
        <ManageCell title="赛区资料" onTap={() => void KtRouter.goEditUnionPage(unionId)} />
        <ManageCell
          title="赛馆资源管理"
          badge={zone.reviewCount}
          onTap={() => void KtRouter.goCommunityAssetsManagePage(unionId)}
        />
        <ManageCell title="添加赛区管理员" onTap={() => void KtRouter.goUnionManageManagerPage(unionId)} />
        <ManageCell title="赛区赛事管理" onTap={() => KtRouter.goMatchManagePage(unionId, MatchLevel.union)} />
        <ManageCell title="二维码名片" onTap={() => void KtRouter.goUnionBusinessCardPage(unionId)} />
      </Access>
    </KtScaffold>
  );
}
