/*
 * Takes the three settings that decide the scoring out of the match and passes them to ScoreRules
 * inside a scrolling box.
 */
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { ScoreRules } from './ScoreRules.tsx';
import styles from './tabs.module.css';

/** The second tab: how the match is scored. */
export function RuleByLiveTournamentDetails({ match }: { match: MatchDetailsProvider }) {
  // Each may still be missing; ScoreRules wants plain numbers, hence the fallback to 0 below.
  const { gameType, playerMatchType, perRoundMode } = useHolder(match);
  return (
    <div className={styles.scroller}>
      <ScoreRules gameType={gameType ?? 0} playerMatchType={playerMatchType ?? 0} perRoundMode={perRoundMode ?? 0} />
    </div>
  );
}
