/*
 * Lays out the head of a venue's page: who the venue is, and the extras that depend on the user's
 * standing. It reads everything from the one venue state passed in and also renders before the
 * details have come, with an empty title and without picture or number. For managers the picture
 * leads to the management page.
 */
import { HttpApi } from '../../api/http_api.ts';
import { isYes, MatchLevel } from '../../common/enums.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { CommunityDetailsProvider } from '../../state/circles.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtLongText } from '../../ui/feedback/KtLongText.tsx';
import { CardBagButton } from '../shared/circles/CardBagButton.tsx';
import { CircleNumber } from '../shared/circles/CircleNumber.tsx';
import { Introduction } from '../shared/circles/Introduction.tsx';
import { SetTopLink } from '../shared/circles/SetTopLink.tsx';
import styles from './CommunityInfoLayout.module.css';

/** Who a venue is: its picture, name, number and introduction. */
export function CommunityInfoLayout({ venue }: { venue: CommunityDetailsProvider }) {
  const { id, isLoaded, isManager, role, applied, image, title, memo, topPriority } = venue;
  // Pinning is for members and applicants, once `topPriority` is known. A 0 there means known and
  // not pinned, so only null may hide the link. An applicant still has role 0, hence the second
  // half: role 0 with `applied` 1 shows the link, role 0 with `applied` 0 doesn't.
  const canPin = topPriority !== null && (Boolean(role) || isYes(applied));
  return (
    <div className={styles.info}>
      <div className={styles.who}>
        <KtGestureDetector
          className={styles.avatar}
          label={title ?? ''}
          onTap={isManager ? () => void KtRouter.goCommunityManagePage(id) : undefined}
        >
          {isLoaded && <KtImage src={image} avatarMode width={60} height={60} />}
        </KtGestureDetector>
        <div className={styles.words}>
          <KtLongText text={title ?? ''} fontSize={17} fontWeight={700} maxLines={2} />
          <div className={styles.line}>
            <CircleNumber id={isLoaded ? id : null} />
            {canPin && <SetTopLink circle={venue} kind="赛馆" setTop={HttpApi.updateCommunityUserTop} />}
          </div>
        </div>
        {isManager && (
          <CardBagButton text="赛馆卡包" onTap={() => void KtRouter.goMatchCardBagPage(MatchLevel.community, id)} />
        )}
      </div>
      <Introduction memo={memo} maxLines={2} />
    </div>
  );
}
