/*
 * Draws what a referee can do at one table: a marker for a call or a disputed score, and buttons
 * to correct, settle, pause or resume. The marker and the buttons get the same table and share the
 * way to the settlement page, while pausing, resuming and ending a call first ask a question. The
 * round comes from the table's own data for the round in play, and otherwise from the index of the
 * list. Settlement wants it counted from 0 and a correction from 1, so the two hooks convert it
 * differently.
 */
import { GameType, MatchStatus, TableState } from '../../common/enums.ts';
import { ModifyLevelUpsEvent } from '../../common/events.ts';
import { callsReferee, type MatchLiveTableData } from '../../models/live_tables.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { AbnormalEvent } from './abnormal_events.ts';
import { announce } from './announce.ts';
import styles from './BattleListItem.module.css';
import { correctLevels } from './corrections.ts';
import { ModifyLevelUpsDialog } from './ModifyLevelUpsDialog.tsx';
import { askToEndCall, askToPause, askToResume } from './table_questions.tsx';

// What a referee can do at a table

export type Table = {
  item: MatchLiveTableData;
  /** From 0, or `roundInPlay`. */
  roundIndex: number;
  match: MatchDetailsProvider;
  /** Which list of events shows it, if one does. */
  fromType?: AbnormalEvent;
  /**
   * For the settlement page and the correction dialog. The questions about calls and pauses take
   * the number from the item instead.
   */
  tableId: number;
  gameType: number | null;
  /** The room; null where there is only one. */
  isOpen: boolean | null;
  isFinished: boolean;
};

/** In place of a number, for the list of the round that is played. */
export const roundInPlay = -1;

/** Stands below the table that somebody calls from, or whose score is disputed. */
export function TableMarker(table: Table) {
  // Stands before the returns below, since React needs the same hooks in the same order each time.
  const settle = useSettlement(table);
  const { match, fromType, item } = table;
  if (!item.is_call) return null;
  if (fromType === AbnormalEvent.objection && item.state === TableState.disputed)
    return (
      <KtGestureDetector className={styles.marker} onTap={settle}>
        <KtText fontSize="text" color="var(--gold)">
          成绩有异议
        </KtText>
      </KtGestureDetector>
    );
  // A dispute sets is_call as well, so the flag alone doesn't make a call: a disputed table in the
  // list of calls gets no marker.
  if (fromType !== AbnormalEvent.refereeCall || !callsReferee(item)) return null;
  return (
    <div className={styles.marker}>
      <KtText fontSize="text" color="var(--gold)">
        呼叫裁判中...
      </KtText>
      <KtGestureDetector className={styles.close} label="关闭" onTap={() => askToEndCall(match.matchId, item)}>
        <img src="assets/images/common/icon_close.png" alt="" />
      </KtGestureDetector>
    </div>
  );
}

export function TableButtons(table: Table) {
  const { match, item, roundIndex, fromType, gameType, isFinished } = table;
  const settle = useSettlement(table);
  const correct = useCorrection(table);
  const isMatchOver = useHolderValue(match.scoreboard, ({ matchStatus }) => matchStatus === MatchStatus.over);
  // The index counts from 0 and begunRound from 1. With round 2 begun, index 0 is earlier (1 < 2)
  // and index 1 is not (2 < 2). The round in play must be excluded by name, because -1 + 1 = 0
  // would pass as earlier than any begun round.
  const isEarlierRound = useHolderValue(
    match.scoreboard,
    ({ begunRound }) => roundIndex !== roundInPlay && roundIndex + 1 < begunRound,
  );
  // One of the three reasons is enough, but duplicate games offer no correction whatever their
  // state. A result of 0 or null counts as none.
  const mayCorrect = !GameType.isDuplicate(gameType) && (isMatchOver || isEarlierRound || Boolean(item.result));
  // A list opened by its index offers no pause, even if that round is the one being played.
  const mayPause = roundIndex === roundInPlay && !isFinished;

  const pause =
    item.state === TableState.paused ? (
      <Action
        text="恢复比赛"
        textColor="#20d473"
        borderColor="#2e985f"
        onTap={() => askToResume(match.matchId, item)}
      />
    ) : (
      <Action text="暂停比赛" onTap={() => askToPause(match.matchId, item)} />
    );
  // Here the pause button depends on isFinished alone, not on the round. The hooks above have all
  // run by now, so returning early is allowed.
  if (fromType === AbnormalEvent.refereeCall) return <div className={styles.oneButton}>{!isFinished && pause}</div>;
  return (
    <div className={mayCorrect && mayPause ? styles.threeButtons : styles.buttons}>
      {mayCorrect && <Action text="修改成绩" onTap={correct} />}
      <Action text="结算" className={styles.settle} onTap={settle} />
      {mayPause && pause}
      {/* The others don't move when the table has ended. */}
      {roundIndex === roundInPlay && !mayCorrect && !mayPause && <i />}
    </div>
  );
}

type ActionOptions = { text: string; textColor?: string; borderColor?: string; className?: string; onTap: () => void };

const Action = ({ textColor = 'var(--gold)', ...options }: ActionOptions) => (
  <KtButton {...options} textColor={textColor} height={32} bgColor="transparent" borderWidth={0.67} />
);

/** Opens what was played at the table. */
function useSettlement({ item, roundIndex, match, fromType, tableId, isOpen }: Table) {
  // Both sides go into one list, each player with the number of their team. In a bye the other
  // side is null and adds nobody. A team without a number gets 0, which settledTeams doesn't
  // accept as a team.
  const members = [item.team, item.vs_team].flatMap((team) =>
    (team?.groups ?? []).map(({ uid }) => ({ teamId: team?.teamid ?? 0, uid: uid ?? '' })),
  );
  return () =>
    void KtRouter.goJudgeSettlementPage({
      isFromObjectedList: fromType === AbnormalEvent.objection,
      isOpen,
      matchId: match.matchId,
      members,
      round: roundIndex === roundInPlay ? (item.round ?? 0) - 1 : roundIndex,
      tableId,
    });
}

/** The levels that one side of the table has risen. */
function useCorrection({ item, roundIndex, match: { matchId }, tableId }: Table) {
  const request = useUserRequest();
  // Item round 2 and index 1 both give 2 here, where useSettlement gives 1 for both.
  const round = roundIndex === roundInPlay ? (item.round ?? 0) : roundIndex + 1;
  return () =>
    ModifyLevelUpsDialog.show(tableId, (position, levelUps) => {
      // The event is announced only after the correction has gone through: if it fails, the await
      // throws and nobody is told of a new score.
      void request(async () => {
        await correctLevels(matchId, round, item, position, levelUps);
        announce(new ModifyLevelUpsEvent(round));
      });
    });
}
