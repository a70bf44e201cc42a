import { useEffect, useMemo } from 'react';
import { MatchStatus, RoundStatus } from '../../common/enums.ts';
import { LiveTablesEvent, ModifyGradesEvent, ModifyLevelUpsEvent } from '../../common/events.ts';
import { afterFrame } from '../../common/frames.ts';
import { useKtEvent, useView } from '../../navigation/hooks.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolder, useHolderValue } from '../../state/useHolder.ts';
import { KtFootButton, KtFootButtons } from '../../ui/display/KtButton.tsx';
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { usePolling } from '../../ui/usePolling.ts';
import { BattleListItem } from './BattleListItem.tsx';
import { LiveTables } from './live_tables.ts';
import styles from './referee.module.css';
import { ShowBeforeMatchStart } from './ShowBeforeMatchStart.tsx';
import { roundInPlay } from './table_actions.tsx';
import { askToPause, askToResume } from './table_questions.tsx';

type Options = {
  match: MatchDetailsProvider;
  /** From 0, or `roundInPlay`. */
  roundIndex: number;
  /** The room, or null where there is only one. */
  isOpen: boolean | null;
};

/** The tables of a round. While none of the current one play, it tells when they will, and lets the referee change that. */
export function BattleListPage({ match, roundIndex, isOpen }: Options) {
  const view = useView();
  const { matchId, scoreboard } = match;
  const isCurrentRound = roundIndex === roundInPlay;
  const isNotStarted = useHolderValue(scoreboard, ({ matchStatus }) => MatchStatus.isWaiting(matchStatus));
  const isRest = useHolderValue(
    scoreboard,
    (board) => board.matchStatus === MatchStatus.playing && board.roundStatus === RoundStatus.seated,
  );
  const roundNumber = useHolderValue(scoreboard, ({ begunRound }) => begunRound);
  const isWaiting = isCurrentRound && (isNotStarted || isRest);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each round seats its tables anew
  const tables = useMemo(
    () => new LiveTables(view, { matchId, round: isCurrentRound ? null : roundIndex, isOpen }),
    [isCurrentRound && roundNumber],
  );
  useHolder(tables);
  useEffect(() => {
    if (!isWaiting) return afterFrame(tables.loadAll);
  }, [tables, isWaiting]);

  usePolling((isStart) => {
    // The first list is under way when the page opens; when it comes back, its tables have played on.
    if (!isWaiting && (!isStart || tables.list)) void tables.refresh();
  });
  const onCorrected = ({ round }: { round: number }) => {
    if (isCurrentRound || round === roundIndex + 1) void tables.refresh();
  };
  useKtEvent(LiveTablesEvent, () => void (isCurrentRound && tables.refresh()));
  useKtEvent(ModifyGradesEvent, onCorrected);
  useKtEvent(ModifyLevelUpsEvent, onCorrected);

  if (isWaiting) return <ShowBeforeMatchStart key={String(isRest)} {...{ match, isRest }} />;
  return (
    <div className={styles.page}>
      <KtPaging
        dataList={tables.list}
        itemBuilder={(table) => (
          <BattleListItem key={table.tableid} item={table} roundIndex={roundIndex} match={match} isOpen={isOpen} />
        )}
        debounceMilliseconds={200}
        onVisibleIndexesChanged={(places) => {
          const hasScrolled = tables.inView.length > 0;
          tables.inView = places;
          if (hasScrolled) void tables.refresh(); // the first ones have just come with the list
        }}
        onRefresh={tables.loadAll}
        innerPaddingBottom={isCurrentRound ? 66 : 130} // else the button that floats there would cover the last table's
      />
      {isCurrentRound && <PauseAndResume matchId={matchId} />}
    </div>
  );
}

/** For all tables at once. */
const PauseAndResume = ({ matchId }: { matchId: number }) => (
  <KtFootButtons isBar>
    <KtFootButton text="暂停全部" onTap={() => askToPause(matchId)} />
    <KtFootButton
      text="恢复全部"
      textColor="#20d473"
      bgColor="transparent"
      borderColor="#2e985f"
      borderWidth={1}
      onTap={() => askToResume(matchId)}
    />
  </KtFootButtons>
);
