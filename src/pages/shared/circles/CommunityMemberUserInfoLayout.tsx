/*
 * Draws one row for a person: picture, name, number and role. The row keeps no state of its own.
 * With `check`, the caller holds the tick: a tap reports the opposite value through `onChanged`,
 * and the box changes once the caller passes the new `isChecked` back. Without it, the tap goes to
 * the router.
 */
import { CircleRole } from '../../../common/enums.ts';
import type { CommunityMemberData } from '../../../models/venues.ts';
import { KtRouter } from '../../../navigation/router.ts';
import { UserInfoProvider } from '../../../state/account.ts';
import { useHolder } from '../../../state/useHolder.ts';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import { KtCheckBox } from '../../../ui/forms/KtCheckBox.tsx';
import { CircleNumber } from './CircleNumber.tsx';
import styles from './CommunityMemberUserInfoLayout.module.css';

type Options = {
  /**
   * Only these four fields are read, so a caller can pass any object that has them, not just a
   * full CommunityMemberData.
   */
  member: Pick<CommunityMemberData, 'user_id' | 'role' | 'mnick' | 'micon'>;
  /** With a box to tick, the whole row ticks it. Otherwise a tap opens the player's page. */
  check?: { isChecked: boolean; onChanged: (isChecked: boolean) => void };
  /** The user's own row says so. */
  marksSelf?: boolean;
};

/** Somebody in a list of those who belong to a venue, or run a zone. */
export function CommunityMemberUserInfoLayout({ member, check, marksSelf = false }: Options) {
  // Read even when `marksSelf` is false, since a hook can't be called conditionally.
  const { userId } = useHolder(UserInfoProvider);
  const { user_id, role, mnick, micon } = member;
  // Only null or undefined gives '--'; an empty nickname stays empty, both in the row and as the
  // label of the box.
  const name = mnick ?? '--';
  // A missing `user_id` is passed on as 0, the same number that the row then shows.
  const onTap = () => (check ? check.onChanged(!check.isChecked) : void KtRouter.goPersonRankDetailPage(user_id ?? 0));
  return (
    <KtGestureDetector className={styles.row} onTap={onTap}>
      {check && <KtCheckBox value={check.isChecked} label={name} onChanged={check.onChanged} />}
      <KtImage src={micon} avatarMode width={40} height={40} borderWidth={0.5} borderColor="var(--text-off)" />
      <span className={styles.words}>
        <span className={styles.line}>
          <KtText fontSize="text" fontWeight={500}>
            {name}
          </KtText>
          {marksSelf && user_id === userId && (
            <KtText className={styles.self} fontSize="tiny" color="var(--gold)">
              本人
            </KtText>
          )}
        </span>
        <span className={styles.line}>
          <CircleNumber id={user_id ?? 0} />
          <KtText className={styles.role} fontSize="small" color="var(--gold)">
            {CircleRole.getName(role)}
          </KtText>
        </span>
      </span>
    </KtGestureDetector>
  );
}
