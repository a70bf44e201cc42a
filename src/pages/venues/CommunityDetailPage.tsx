/*
 * Builds the page of one venue as a single paged list of its matches, with the venue's details,
 * the manager's buttons and the member strip laid out above the rows. The page holds the venue
 * state and one `join` action and hands both to the foot button and the member strip, so either
 * can start the same application. A refusal replaces all of this with the access notice.
 * Refreshing the list fires `CommunityDetailEvent`, which the member strip answers by loading its
 * faces again.
 */
import type { ReactNode } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchLevel, ZoneStanding } from '../../common/enums.ts';
import { CommunityDetailEvent, KtEvent, MatchListEvent } from '../../common/events.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { CommunityDetailsProvider } from '../../state/circles.ts';
import { GradientDividedButton } from '../../ui/display/DividedButton.tsx';
import { AddIcon, ManageIcon } from '../../ui/display/icons.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { Access } from '../shared/circles/Access.tsx';
import { KtShareCommunityDialog } from '../shared/circles/CirclePoster.tsx';
import { useVenue } from '../shared/circles/circles.ts';
import { above, DetailFrame } from '../shared/circles/DetailFrame.tsx';
import { JoinRoomButton } from '../shared/circles/JoinRoomButton.tsx';
import { MatchItemView } from '../shared/matches/MatchItemView.tsx';
import { CommunityDetailBottomButton } from './CommunityDetailBottomButton.tsx';
import styles from './CommunityDetailPage.module.css';
import { CommunityInfoLayout } from './CommunityInfoLayout.tsx';
import { CommunityMemberLayout } from './CommunityMemberLayout.tsx';
import { useJoin } from './useJoin.ts';

/** One venue: who it is, who belongs to it, and what is played there. */
export default function CommunityDetailPage({ extra: communityId }: { extra: number }) {
  const venue = useVenue(communityId);
  const join = useJoin(communityId);
  // This return has to stay below the hooks, since React needs the same hooks in the same order on
  // every render.
  if (venue.refusal)
    return (
      <DetailFrame title="赛馆" background={null}>
        <Access circle={venue} />
      </DetailFrame>
    );
  return (
    <DetailFrame
      title="赛馆"
      background={venue.background}
      poster={<KtShareCommunityDialog communityId={communityId} />}
      bottom={<CommunityDetailBottomButton {...{ venue, join }} />}
    >
      <CommunityMatchFragment communityId={communityId} matchType={2}>
        <CommunityInfoLayout venue={venue} />
        {venue.isManager && <ManagerButtons venue={venue} />}
        <CommunityMemberLayout {...{ venue, join }} />
        <div className={styles.title}>
          <KtTitle
            title="线下赛事"
            rightSlot={<JoinRoomButton matchLevel={MatchLevel.community} creatorId={communityId} />}
          />
        </div>
      </CommunityMatchFragment>
    </DetailFrame>
  );
}

function ManagerButtons({ venue: { id, reviewCount, memberStatus, unionId } }: { venue: CommunityDetailsProvider }) {
  // The table knows two standings, and a missing one gives undefined, which leaves the right side
  // empty. A null `memberStatus` counts as none and offers to join a zone, 1 shows the waiting
  // application, and 3 finds no entry, so only the management button is left.
  const zone = {
    [ZoneStanding.none]: { text: '加入赛区', icon: AddIcon, onTap: () => void KtRouter.goJoinUnionPage(id) },
    [ZoneStanding.applied]: {
      text: '赛区审批中',
      // While the application waits, `unionId` names the zone that was asked, so the tap can show
      // its page. With null the tap does nothing.
      onTap: () => unionId !== null && KtRouter.goUnionDetailPage(unionId, { communityId: id }),
    },
  }[memberStatus ?? ZoneStanding.none];
  return (
    <div className={styles.buttons}>
      <GradientDividedButton
        left={{
          text: '赛馆管理',
          icon: ManageIcon,
          badgeValue: reviewCount,
          onTap: () => void KtRouter.goCommunityManagePage(id),
        }}
        right={zone}
      />
    </div>
  );
}

type MatchFragmentOptions = { communityId: number; matchType: number; children: ReactNode };

/** The venue's matches in the hall (2) or online (1), and what stands above them. */
function CommunityMatchFragment({ communityId, matchType, children }: MatchFragmentOptions) {
  // Match pages count from 0, unlike the member lists, which start at 1. With 20 to a page, page 1
  // here begins at the 21st match.
  return (
    <KtListView
      follows={MatchListEvent}
      pageNo={0}
      query={(page, pageSize) => KtWsApi.getCommunityMatchesList(communityId, matchType, page, pageSize)}
      onRefresh={() => KtEvent.fire(new CommunityDetailEvent())}
      {...above(children)}
      itemBuilder={(match) => <MatchItemView match={match} />}
    />
  );
}
