/*
 * Small pieces for the columns of a ranking: a team's place, a bordered mark and a score that can
 * explain itself. They take what they show as props and load nothing. The score opens a popup if
 * it is given more than one figure, and is plain text otherwise.
 */
import { useRef } from 'react';
import { TeamState } from '../../../common/enums.ts';
import { InfoIcon } from '../../../ui/display/icons.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import { KtPopup } from '../../../ui/feedback/KtPopup.tsx';
import styles from './rank_parts.module.css';

/** The place of a team in a match. Whoever gave up has none. */
export const RankNumber = ({ rank, state }: { rank: number | null; state: number | null }) =>
  state === TeamState.gaveUp ? (
    <RankMark color="#63758c">弃权</RankMark>
  ) : (
    <KtText fontSize="text" fontWeight={500}>
      {rank !== null && rank >= 1 ? rank : '--'}
    </KtText>
  );

/**
 * Also stands in for the number when a team has given up.
 */
export const RankMark = ({ color, children }: { color: string; children: string }) => (
  <KtText className={styles.mark} color={color} fontSize="tiny" borderWidth={0.7} borderRadius={3}>
    {children}
  </KtText>
);

/** The main score. A tap on it shows what else counts. */
export function RankScore({ figures: [main, ...others] }: { figures: { title: string; value: string }[] }) {
  // The popup is anchored to the small icon, not to the whole score. The hook has to stay above
  // the early return, or the order of hooks would change with the number of figures.
  const icon = useRef<HTMLSpanElement>(null);
  // The first figure must exist, as it is read unchecked. Long values shrink to fit: 123456 has
  // six characters and keeps the title size, while -1234.5 has seven and gets the text size.
  const value = (
    <KtText color="var(--gold)" fontSize={main.value.length > 6 ? 'text' : 'title'} fontWeight={500}>
      {main.value}
    </KtText>
  );
  if (others.length === 0) return value;
  // Titles serve as keys, so they have to differ within one score.
  const content = (
    <div className={styles.figures}>
      {others.map((figure) => (
        <div key={figure.title}>
          <KtText color="var(--text-dim)" fontSize="tiny">
            {figure.title}
          </KtText>
          <KtText color="var(--text-soft)" fontSize="small">
            {figure.value}
          </KtText>
        </div>
      ))}
    </div>
  );
  return (
    <KtPopup anchor={icon} content={content}>
      <span className={styles.score}>
        {value}
        <span ref={icon} className={styles.icon}>
          <InfoIcon size={12} />
        </span>
      </span>
    </KtPopup>
  );
}
