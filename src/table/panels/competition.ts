import { LevelCardType } from '../../common/enums.ts';
import { PBLiveMatchGame, type PBMatchLiveTeamResult } from '../../net/generated/messages.ts';
import type { GameModel } from '../model/game_model.ts';

/** A player, or the two of a fixed pair, with what each deal has brought. */
export type Competitor = { uids: number[]; values: number[]; total: number };

/** How a competition of four has ended, and how its values are written. */
export function competitionOf(model: GameModel, { team }: PBMatchLiveTeamResult) {
  const deals = team.rounds[0]?.games ?? [];
  const hasPairs = model.match.isFixedTeammates;
  return {
    deals,
    competitors: rankCompetitors(deals, hasPairs ? ownPair(model, deals[0]) : undefined),
    hasPairs,
    hasLevel: model.levelCardType === LevelCardType.levelUp,
    write: (value: number) => (!hasPairs && value > 0 ? `+${value}` : String(value)),
  };
}

/** The user comes first. Who has left the table since is found in what the deal tells: partners win and lose together. */
function ownPair(model: GameModel, { finishedUidOpen: players, winUidOpen: winners } = new PBLiveMatchGame()) {
  const { selfSeat, mSeatMap, mTeammateSeatIdx, isSelf } = model;
  const seated = selfSeat ? [selfSeat, mSeatMap.get(mTeammateSeatIdx)].flatMap((seat) => seat?.player.uid ?? []) : [];
  if (seated.length === 2) return seated;
  const told = winners.some(isSelf) ? winners : players.filter((uid) => !winners.includes(uid));
  return [...new Set([...seated, ...told.filter(isSelf), ...told])];
}

/**
 * The ranking of a competition in which four play for themselves. Each deal gives points to its winners and takes as many
 * from the others. With fixed `partners`, the user first, pairs are compared by the levels that they have won.
 */
export function rankCompetitors(deals: PBLiveMatchGame[], partners?: readonly number[]): Competitor[] {
  const players = deals[0]?.finishedUidOpen ?? [];
  const others = players.filter((uid) => !partners?.includes(uid));
  const competitors = partners && players.length ? [others, [...partners]] : players.map((uid) => [uid]);
  return competitors
    .filter((uids) => uids.length > 0)
    .map((uids) => {
      const values = deals.map(({ winUidOpen, score, winnerLvupOpen }) => {
        const hasWon = winUidOpen.includes(uids[0]);
        if (partners) return hasWon ? winnerLvupOpen : 0;
        return hasWon ? Math.abs(score) : -Math.abs(score);
      });
      return { uids, values, total: values.reduce((sum, value) => sum + value, 0) };
    })
    .sort((a, b) => b.total - a.total);
}
