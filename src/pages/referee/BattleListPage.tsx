import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchStatus, RoundStatus } from '../../common/enums.ts';
import {
  KtEvent,
  ModifyGradesEvent,
  ModifyLevelUpsEvent,
  PauseMatchEvent,
  ResumeMatchEvent,
} from '../../common/events.ts';
import { afterFrame } from '../../common/frames.ts';
import { logger } from '../../common/logger.ts';
import { useKtEvent, useView } from '../../navigation/hooks.ts';
import { MatchScoreboardProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { usePolling } from '../../ui/usePolling.ts';
import { useViewOfMatch } from '../shared/useOpenedMatch.ts';
import { BattleListItem } from './BattleListItem.tsx';
import { LiveTables } from './live_tables.ts';
import styles from './referee.module.css';
import { ShowBeforeMatchStart } from './ShowBeforeMatchStart.tsx';

type Options = {
  matchId: number;
  /** From 0; -1 is the round that is played. */
  roundIndex: number;
  /** The room, or null where there is only one. */
  isOpen: boolean | null;
};

/** The tables of a round. While none of the current one play, it tells when they will, and lets the referee change that. */
export function BattleListPage({ matchId, roundIndex, isOpen }: Options) {
  const view = useView();
  const owner = useViewOfMatch(matchId);
  const isCurrentRound = roundIndex === -1;
  const isNotStarted = useHolderValue(MatchScoreboardProvider, ({ matchStatus }) => MatchStatus.isWaiting(matchStatus));
  const isRest = useHolderValue(
    MatchScoreboardProvider,
    (board) => board.matchStatus === MatchStatus.playing && board.roundStatus === RoundStatus.seated,
  );
  const currentRound = useHolderValue(MatchScoreboardProvider, (board) => board.currentRound);
  const isWaiting = isCurrentRound && (isNotStarted || isRest);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each round seats its tables anew
  const tables = useMemo(
    () => new LiveTables(view, { matchId, round: isCurrentRound ? null : roundIndex, isOpen }),
    [isCurrentRound && currentRound],
  );
  useSyncExternalStore(tables.listen, () => tables.version);
  useEffect(() => {
    if (!isWaiting) return afterFrame(tables.loadAll);
  }, [tables, isWaiting]);

  const lookAgain = usePolling((isStart) => {
    if (!isStart && !isWaiting) void tables.refresh();
    if (isStart || isCurrentRound)
      KtWsApi.getMatchScoreboard(owner, matchId).catch((e) => logger.error('_getMatchScoreboard e: ', e));
  });
  const onCorrected = ({ round }: { round: number }) => {
    if (isCurrentRound || round === roundIndex + 1) void tables.refresh();
  };
  useKtEvent(ModifyGradesEvent, onCorrected);
  useKtEvent(ModifyLevelUpsEvent, onCorrected);

  if (isWaiting) return <ShowBeforeMatchStart key={String(isRest)} {...{ matchId, isRest }} />;
  return (
    <div className={styles.page}>
      <KtPaging
        dataList={tables.list}
        itemBuilder={(table) => (
          <BattleListItem key={table.tableid} item={table} roundIndex={roundIndex} matchId={matchId} isOpen={isOpen} />
        )}
        onVisibleIndexesChanged={(places) => {
          tables.inView = places;
          lookAgain();
        }}
        onRefresh={tables.loadAll}
      />
      {isCurrentRound && <PauseAndResume />}
    </div>
  );
}

/** For all tables at once. */
const PauseAndResume = () => (
  <div className={styles.bottom}>
    <KtButton text="暂停全部" height={40} textSize={15.33} onTap={() => KtEvent.fire(new PauseMatchEvent())} />
    <KtButton
      text="恢复全部"
      height={40}
      textSize={15.33}
      textColor="#20d473"
      bgColor="transparent"
      borderColor="#2e985f"
      borderWidth={1}
      onTap={() => KtEvent.fire(new ResumeMatchEvent())}
    />
  </div>
);
