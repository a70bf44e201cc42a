/*
 * Offers the managers of a zone a menu of pages: its data, its venues, its administrators, its
 * matches and its card. The cells do no work of their own; each passes this view and the zone's id
 * to the router. The zone's state is used for the access check around the menu and for the number
 * of open reviews on the cell for venues.
 */
import { MatchLevel } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { useZone } from '../shared/circles.ts';
import { Access } from './Access.tsx';
import { ManageCell } from './ManageCell.tsx';

/** All that the managers of a zone can do. */
export default function UnionManagePage({ extra: unionId }: { extra: number }) {
  const view = useView();
  const zone = useZone(unionId);
  return (
    <KtScaffold appBar={<KtAppBar title="赛区管理" />}>
      <Access circle={zone}>
        <ManageCell title="赛区资料" onTap={() => void KtRouter.goEditUnionPage(view, unionId)} />
        <ManageCell
          title="赛馆资源管理"
          badge={zone.reviewCount}
          onTap={() => void KtRouter.goCommunityAssetsManagePage(view, unionId)}
        />
        <ManageCell title="添加赛区管理员" onTap={() => void KtRouter.goUnionManageManagerPage(view, unionId)} />
        <ManageCell title="赛区赛事管理" onTap={() => KtRouter.goMatchManagePage(view, unionId, MatchLevel.union)} />
        <ManageCell title="二维码名片" onTap={() => void KtRouter.goUnionBusinessCardPage(view, unionId)} />
      </Access>
    </KtScaffold>
  );
}
