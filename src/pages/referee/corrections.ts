import { orMade } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { DirectionType } from '../../common/enums.ts';
import { formatReal } from '../../common/format.ts';
import type { MatchLiveTableData, TableGame } from '../../models/live_tables.ts';
import type { News } from '../../ui/dialogs/openQuestion.ts';
import { finishOf, percentText, pointRateText } from './settlement.ts';

// What referees correct in a result. After a lost answer the hall tells whether it counts, but for what was there before:
// such a score may still change with those of other tables, and one that a referee has set stays.

/** By the server's numbers; South and North are 2. */
export const eastAndWest = 1;

/** The levels that one side of a table has risen in a round, the first of which is 1. */
export function correctLevels(
  matchId: number,
  round: number,
  table: MatchLiveTableData,
  position: number,
  levelUps: number,
): Promise<unknown> {
  const tableId = table.tableid ?? 0;
  const side = position === eastAndWest ? DirectionType.east : DirectionType.north;
  const teamAt = ({ team, vs_team }: MatchLiveTableData) =>
    [team, vs_team].find((one) => one?.groups?.some(({ sid_real }) => DirectionType.getSeatSide(sid_real) === side));
  const before = teamAt(table);
  const teamId = before?.teamid ?? 0;
  return orMade(HttpApi.changeLevelUpsByReferee({ matchId, teamId, tableId, round, position, levelUps }), async () => {
    const [now] = await KtWsApi.getMatchLiveTableList(matchId, round - 1, { tableIdList: [tableId] });
    return before?.lvups !== levelUps && teamAt(now)?.lvups === levelUps;
  });
}

/** A deal of a table, as a referee has seen it. Round and deal count from 0. */
type Deal = { matchId: number; tableId: number; round: number; index: number; game: TableGame; isOpen: boolean | null };

const dealNow = async ({ matchId, round, tableId, index }: Deal) =>
  (await KtWsApi.getMatchTableGameList(matchId, round, tableId)).data?.[index];

/** The share that a team gets of the deal's points. */
export function correctRate(deal: Deal, teamId: number, rate: number): Promise<unknown> {
  const { matchId, tableId, round, index, game } = deal;
  return orMade(KtWsApi.changeGameScore(matchId, tableId, round + 1, index + 1, teamId, formatReal(rate)), async () => {
    const now = await dealNow(deal);
    const wanted = percentText(rate);
    return pointRateText(game, teamId) !== wanted && now !== undefined && pointRateText(now, teamId) === wanted;
  });
}

/** The order in which the players of a disputed deal went out. `news` tells once the dispute is over. */
export const settleDispute = (deal: Deal, finishUid: string, news: News): Promise<unknown> =>
  orMade(HttpApi.changeScoreByReferee(deal.matchId, finishUid), async () => {
    const isSettled = Boolean(await news());
    const now = await dealNow(deal);
    // Another referee may have settled it otherwise.
    return isSettled && now !== undefined && finishOf(now, deal.isOpen).join() === finishUid;
  });
