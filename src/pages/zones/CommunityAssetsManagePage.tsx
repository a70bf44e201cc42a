/*
 * Shows the venues of a zone on one tab and the applications to join it on another. Both tabs are
 * lists that load through HttpApi, and each is given the event it follows. The zone's count of
 * open applications picks the first tab and fills the badge. The applications tab fires an event
 * for that count on its first frame and on each refresh.
 */
import { HttpApi } from '../../api/http_api.ts';
import { ApplicationStatus } from '../../common/enums.ts';
import { AuditCommunityEvent, KtEvent, SubCommunityListEvent, UnionUnReviewCountEvent } from '../../common/events.ts';
import type { UnionReviewListItemData } from '../../models/zones.ts';
import { useFirstFrame } from '../../navigation/hooks.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTabs } from '../../ui/display/KtTabs.tsx';
import { KtTabView } from '../../ui/display/KtTabView.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import { Access } from '../shared/circles/Access.tsx';
import { useZone } from '../shared/circles/circles.ts';
import { keepPlaces } from '../shared/keep_places.ts';
import styles from './CommunityAssetsManagePage.module.css';
import { ItemViewByAuditCommunity } from './ItemViewByAuditCommunity.tsx';
import { ItemViewByMyCommunity } from './ItemViewByMyCommunity.tsx';

/** The venues of a zone, and those that ask to join it: they come first where there are any. */
export default function CommunityAssetsManagePage({
  extra: { unionId, isFromMessageCenter },
}: {
  extra: Extra<'/community-assets-manage-page'>;
}) {
  const zone = useZone(unionId);
  // The || binds tighter than the ?:, so either reason leads to tab 1, the applications. With 3
  // open ones it starts there, with 0 and no message behind the visit on tab 0.
  const tabs = useTabController(isFromMessageCenter || zone.reviewCount > 0 ? 1 : 0);
  return (
    <KtScaffold appBar={<KtAppBar title="赛馆资源管理" />}>
      <Access circle={zone}>
        <div className={styles.page}>
          <KtTabs
            controller={tabs}
            isScrollable={false}
            inactiveColor="var(--text-dim)"
            tabs={[{ title: '我的赛馆' }, { title: '赛馆审批', badgeCount: zone.reviewCount, showBadge: true }]}
          />
          <KtTabView controller={tabs}>
            <MyCommunityFragment unionId={unionId} />
            <AuditCommunityFragment unionId={unionId} />
          </KtTabView>
        </div>
      </Access>
    </KtScaffold>
  );
}

/**
 * The request takes no page number, unlike the one for applications below.
 */
function MyCommunityFragment({ unionId }: { unionId: number }) {
  return (
    <KtListView
      follows={SubCommunityListEvent}
      query={() => HttpApi.getUnionMemberList(unionId)}
      autoPageLoad={false}
      innerPaddingTop={12}
      itemBuilder={(venue) => <ItemViewByMyCommunity {...{ venue, unionId }} />}
    />
  );
}

function AuditCommunityFragment({ unionId }: { unionId: number }) {
  // Asks by event for a new count instead of setting it, so this list needn't know who keeps the
  // number.
  const recount = () => KtEvent.fire(new UnionUnReviewCountEvent());
  useFirstFrame(recount);
  return (
    <KtListView
      follows={AuditCommunityEvent}
      query={(page, pageSize) => HttpApi.getUnionReviewList(unionId, page, pageSize)}
      onRefresh={recount}
      autoPageLoad={false}
      innerPaddingTop={12}
      merge={merge}
      itemBuilder={(application) => <ItemViewByAuditCommunity application={application} />}
    />
  );
}

/**
 * Built once for the module, so the list gets the same function on each draw. An application that
 * is settled here becomes a copy with a null status, and the original stays unchanged.
 * ItemViewByAuditCommunity takes null to mean that the outcome isn't known here, and then offers a
 * check of membership in place of the review buttons.
 */
const merge = keepPlaces<UnionReviewListItemData>({
  isWaiting: ({ status }) => status === ApplicationStatus.waiting,
  settle: (application) => ({ ...application, status: null }),
});
