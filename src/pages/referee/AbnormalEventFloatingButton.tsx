/*
 * Shows a button with the number of abnormal events of a match, which opens the page that lists
 * them. It follows the counts held by the match and vanishes when their total falls to zero.
 */
import { KtRouter } from '../../navigation/router.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtBadge } from '../../ui/display/KtBadge.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './AbnormalEventFloatingButton.module.css';

/** While there is anything that needs a referee, it leads there. */
export function AbnormalEventFloatingButton({ match }: { match: MatchDetailsProvider }) {
  const total = useHolderValue(match.abnormalEvents, (counts) => counts.total);
  // Has to stay below the hook, as React needs the same hooks on each render.
  if (total < 1) return null;
  return (
    <KtGestureDetector className={styles.button} onTap={() => void KtRouter.goJudgeAbnormalEventPage(match.matchId)}>
      <KtText fontSize="text" fontWeight={500}>
        赛事异常
      </KtText>
      <span className={styles.badge}>
        <KtBadge value={total} />
      </span>
    </KtGestureDetector>
  );
}
