/*
 * Puts together the page of one zone, from its head to the actions at its foot. One zone object is
 * handed to the head, the manager buttons and the foot, so that they judge by the same role and
 * standing. The match list is the part that holds the rest: head and buttons are its children and
 * stand above the matches.
 */
import { KtRouter } from '../../navigation/router.ts';
import type { Extra } from '../../navigation/routes.ts';
import type { UnionDetailsProvider } from '../../state/circles.ts';
import { GradientDividedButton } from '../../ui/display/DividedButton.tsx';
import { ManageIcon, VenueIcon } from '../../ui/display/icons.tsx';
import { Access } from '../shared/circles/Access.tsx';
import { KtShareUnionDialog } from '../shared/circles/CirclePoster.tsx';
import { useZone } from '../shared/circles/circles.ts';
import { DetailFrame } from '../shared/circles/DetailFrame.tsx';
import { UnionDetailBottomButton } from './UnionDetailBottomButton.tsx';
import styles from './UnionDetailPage.module.css';
import { UnionInfoLayout } from './UnionInfoLayout.tsx';
import { UnionMatchList } from './UnionMatchList.tsx';

/** One zone: who it is, and what is played there. */
export default function UnionDetailPage({ extra: { unionId } }: { extra: Extra<'/union-detail-page'> }) {
  const zone = useZone(unionId);
  // A refusal leaves a bare frame with neither poster, foot nor match list, so no matches are
  // asked for. The hook above has to run before this return, as React needs the same hooks on each
  // render.
  if (zone.refusal)
    return (
      <DetailFrame title="赛区" background={null}>
        <Access circle={zone} />
      </DetailFrame>
    );
  return (
    <DetailFrame
      title="赛区"
      background={zone.background}
      poster={<KtShareUnionDialog unionId={unionId} />}
      bottom={<UnionDetailBottomButton zone={zone} />}
    >
      <UnionMatchList unionId={unionId}>
        <UnionInfoLayout zone={zone} />
        {zone.isManager && <ManagerButtons zone={zone} />}
      </UnionMatchList>
    </DetailFrame>
  );
}

function ManagerButtons({ zone: { id, reviewCount } }: { zone: UnionDetailsProvider }) {
  return (
    <div className={styles.buttons}>
      <GradientDividedButton
        left={{
          text: '赛区管理',
          icon: ManageIcon,
          badgeValue: reviewCount,
          onTap: () => void KtRouter.goUnionManagePage(id),
        }}
        right={{ text: '旗下赛馆', icon: VenueIcon, onTap: () => void KtRouter.goSubCommunityPage(id) }}
      />
    </div>
  );
}
