import { KtWsApi } from '../../api/ws_api.ts';
import { TableState } from '../../common/enums.ts';
import { KtEvent, LiveTablesEvent } from '../../common/events.ts';
import { callsReferee, type MatchLiveTableData } from '../../models/live_tables.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import type { News } from '../../ui/dialogs/openQuestion.ts';

// What has become of a table since a referee was asked about it. Requests name the table and not the deal, so whoever answers
// late would end the next call, go on after the next pause, or settle the next dispute.

type Table = Pick<MatchLiveTableData, 'tableid' | 'round' | 'hand'>;

export const newsOfCall = (matchId: number, table: Table): News =>
  newsOf(matchId, table, (now) => {
    if (!now || !callsReferee(now)) return '该桌的呼叫已处理';
    return isAtSameDeal(table, now) ? undefined : hasChanged;
  });

export const newsOfPause = (matchId: number, table: Table): News =>
  newsOf(matchId, table, (now) => {
    if (now?.state !== TableState.paused) return '该桌比赛已恢复';
    return isAtSameDeal(table, now) ? undefined : hasChanged;
  });

export const newsOfDispute = (matchId: number, table: Table): News =>
  newsOf(matchId, table, (now) => {
    // Whoever plays on may call again, for something else. A pause hides what for.
    const mayDispute = !now?.state || now.state === TableState.disputed || now.state === TableState.paused;
    return now?.is_call && mayDispute && isAtSameDeal(table, now) ? undefined : `第 ${table.hand} 副的异议已处理`;
  });

/** Whoever pauses is in a hurry, so nobody is asked: the pages of the tables know when another round has begun. */
export function newsOfRound(matchId: number, { round }: Table): News {
  const { scoreboard } = read(MatchDetailsProvider, matchId);
  const seen = round || scoreboard.begunRound;
  return async () => (seen && seen < scoreboard.begunRound ? hasChanged : undefined);
}

const hasChanged = '该桌情况已变化，请重新确认';
const dealOf = ({ round, hand }: Table) => `${round ?? 0} ${hand ?? 0}`;
const isAtSameDeal = (one: Table, other: Table) => dealOf(one) === dealOf(other);

const newsOf =
  (matchId: number, { tableid }: Table, tell: (now?: MatchLiveTableData) => string | undefined): News =>
  async () => {
    const [now] = await KtWsApi.getMatchLiveTableList(matchId, null, { tableIdList: [tableid ?? 0] });
    const words = tell(now);
    // What the pages show of the table is as old as the question.
    if (words) KtEvent.fire(new LiveTablesEvent());
    return words;
  };
