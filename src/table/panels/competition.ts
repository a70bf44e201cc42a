import type { PBLiveMatchGame } from '../../net/generated/messages.ts';

/** A player, or the two of a fixed pair, with what each deal has brought. */
export type Competitor = { uids: number[]; values: number[]; total: number };

/**
 * The ranking of a competition in which four play for themselves. Each deal gives points to its winners and takes as many
 * from the others. With fixed `partners`, the user first, pairs are compared by the levels that they have won.
 */
export function rankCompetitors(deals: PBLiveMatchGame[], partners?: readonly number[]): Competitor[] {
  const players = deals[0]?.finishedUidOpen ?? [];
  const others = players.filter((uid) => !partners?.includes(uid));
  const competitors = partners && players.length ? [others, [...partners]] : players.map((uid) => [uid]);
  return competitors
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
