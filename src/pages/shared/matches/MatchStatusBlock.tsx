import { ForwardIcon } from '../../../ui/display/icons.tsx';
import { KtButton } from '../../../ui/display/KtButton.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './MatchStatusBlock.module.css';
import { MatchShowStatus } from './match_show_status.ts';

/** How a match card says where the user stands. What looks like a button does what the card does. */
export function MatchStatusBlock({ status }: { status: MatchShowStatus }) {
  if (status === MatchShowStatus.other) return null;
  const color = colors[status];
  if (color)
    return (
      <KtText className={styles.chip} color={color} fontSize={13} textAlign="center">
        {status}
      </KtText>
    );
  const gold = { gradientColors: ['#f8ea8d', '#bfad4d'], gradientTo: 'to bottom' };
  return <KtButton text={status} textSize={13} className={styles.button} {...gold} />;
}

const colors: Partial<Record<MatchShowStatus, string>> = {
  [MatchShowStatus.end]: 'var(--text-off)',
  [MatchShowStatus.inProgress]: '#97aacc',
  [MatchShowStatus.registered]: '#2e985f',
  [MatchShowStatus.enteredGame]: '#2e985f',
};

/** The same on the main page's own cards, which only tell of matches that run or are over. */
export function MatchStatusByMainPage({ status }: { status: MatchShowStatus }) {
  if (status === MatchShowStatus.end)
    return (
      <KtText fontSize="small" color="var(--text-off)">
        {status}
      </KtText>
    );
  if (status !== MatchShowStatus.inProgress) return null;
  return (
    <span className={styles.running}>
      <KtText fontSize="small" color="#76c9ef">
        {status}
      </KtText>
      <ForwardIcon size={12} color="#76c9ef" />
    </span>
  );
}
