import { orMade } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchStatus, TableState } from '../../common/enums.ts';
import { callsReferee, hasEnded } from '../../models/live_tables.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';

// What referees do to a table that plays, or without one to all of them. After a lost answer the hall tells whether it was done.

export const pauseTables = (matchId: number, tableId: number | null): Promise<unknown> =>
  orMade(HttpApi.stopMatch(matchId, tableId), arePaused(matchId, tableId, true));

/** Players wait for it, and it does no harm to send it twice. */
export function resumeTables(matchId: number, tableId: number | null): Promise<unknown> {
  const resume = () => HttpApi.resumeMatch(matchId, tableId);
  return orMade(resume(), () => resume().then(() => true, arePaused(matchId, tableId, false)));
}

/** Whoever has called from the table was helped. */
export const endCall = (matchId: number, tableId: number): Promise<unknown> =>
  orMade(HttpApi.sendMatchCallRefereeFinish(matchId, tableId), async () => {
    const [table] = await KtWsApi.getMatchLiveTableList(matchId, null, { tableIdList: [tableId] });
    return table !== undefined && !callsReferee(table);
  });

/**
 * Whether a table is paused, or isn't, as wanted; without one, all that play, or between two rounds the match. What goes on
 * again counts down for some seconds, and is called paused until then: so only a second look tells.
 */
const arePaused = (matchId: number, tableId: number | null, isWanted: boolean) => async () => {
  const look = async () => {
    const wanted = tableId === null ? { pageNo: 1, pageSize: 999 } : { tableIdList: [tableId] };
    const { gameType } = read(MatchDetailsProvider, matchId);
    const pauses = (await KtWsApi.getMatchLiveTableList(matchId, null, wanted))
      .filter((table) => tableId !== null || (table.team && table.vs_team && !hasEnded(table, gameType)))
      .map(({ state }) => state === TableState.paused);
    if (tableId === null && !pauses.length)
      pauses.push((await KtWsApi.getMatchScoreboard(matchId)).match_status === MatchStatus.paused);
    return pauses.length > 0 && pauses.every((isPaused) => isPaused === isWanted);
  };
  const isSo = await look();
  if (isSo !== isWanted) return isSo;
  await new Promise((resolve) => setTimeout(resolve, 6000));
  return look();
};
