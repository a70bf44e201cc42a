/*
 * Answers what players ask about points: the overall ranking, one player's honours and matches,
 * and the final places of a match. The figures are derived from match results on request and not
 * stored as totals, then cut into pages. Rows that show players pass through `shownPlayer`, so the
 * ranking and the places of a match name people by the same rule. A control can shorten the
 * ranking by setting `rankedPlayers` in the world.
 */
import { RealAuth } from '../../../src/common/enums.ts';
import { pastMatches } from '../match/history.ts';
import { matchOf } from '../match/opening.ts';
import { withPast } from '../match/past.ts';
import { honoursOf, isChampion, matchesOf, pointsOf, ranking } from '../match/points.ts';
import { findResult } from '../match/results.ts';
import { refuse } from '../world/area.ts';
import { hallPage } from '../world/paging.ts';
import { detailsOf, firstPerson, playerOf, realNameOf } from '../world/people.ts';
import { sum } from '../world/sum.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';

/**
 * The past is laid out from the moment of seeding.
 */
export const seed = () => ({
  pastMatches: pastMatches(Date.now()),
  /** Only so many players have points; null is all who have earned some. */
  rankedPlayers: null as number | null,
});

export const hallAnswers = {
  getRankings(world, { user_id }, { pageno, pagesize, filter_type }) {
    // Ranks are given before the page is cut, so they run on across pages: with 20 to a page, the
    // second one starts at rank 21.
    const all = ranking(world, filter_type).map((one, i) => ({ ...one, rank: i + 1 }));
    // A user missing from the ranking still gets a row, where rank 0 stands for having no place.
    const own = all.find(({ uid }) => uid === user_id) ?? { uid: user_id, score: 0, rank: 0 };
    const shown = hallPage(all, { pageno, pagesize });
    // The user's own row travels in front of the page, so one pass adds names to both; taking the
    // result apart separates them again.
    const [my_rank, ...rankings] = [own, ...shown].map((one) => ({ ...one, ...shownPlayer(world, one.uid) }));
    return { my_rank, rankings };
  },

  userHonorRank: (world, _user, { uid }) =>
    withPast(world, () => {
      // Ids from `firstPerson` upwards are let through without being among the world's users; a
      // lower one must belong to a user.
      if (!world.users.some(({ user_id }) => user_id === uid) && uid < firstPerson) refuse(-1, '暂无该牌友的信息');
      const { nick, icon } = playerOf(world, uid);
      const { real_auth, mcountry, mprovince } = detailsOf(world, uid);
      const all = ranking(world);
      // Without a place this is -1, which gives rank 0 below, and `all[-1]` is undefined, which
      // gives 0 points.
      const place = all.findIndex((one) => one.uid === uid);
      const played = matchesOf(world, uid);
      const deals = sum(played, (one) => one.deals.played);
      // No deals gives an empty text instead of a division by zero; 3 of 8 deals gives '37.50%'.
      const share = (count: number) => (deals ? `${((count / deals) * 100).toFixed(2)}%` : '');
      return {
        uid,
        nick,
        icon,
        name: nameInRankings(world, uid),
        real_auth,
        country: mcountry,
        province: mprovince,
        rank: place + 1,
        points: all[place]?.score ?? 0,
        champion: played.filter(isChampion).length,
        reward: played.filter(({ points }) => points).length,
        win_rate: share(sum(played, (one) => one.deals.won)),
        first_rate: share(sum(played, (one) => one.deals.first)),
        honor_list: honoursOf(played),
      };
    }),

  userMatchRecord: (world, _user, { uid, pageno, pagesize }) =>
    withPast(world, () => {
      // A match in which the player wasn't placed stays in the list, without a rank.
      const records = matchesOf(world, uid).map(({ result, place, isPlaced, points }) => {
        const { id, title, match_level, game_type, icon, address } = result.match;
        return {
          title,
          rank: isPlaced ? place : undefined,
          points,
          match_level,
          starttime: result.start,
          matchid: id,
          game_type,
          entry_count: result.places.length,
          icon,
          address,
        };
      });
      return { records: hallPage(records, { pageno, pagesize }) };
    }),

  matchUserRank: (world, _user, { matchid, pageno, pagesize }) =>
    withPast(world, () => {
      const result = findResult(world, matchid);
      if (!result) return { ranks: matchOf(world, matchid) && [] }; // nobody has a place before the end
      // The order of `places` is the ranking itself. Numbering comes before paging, because
      // `pointsOf` needs the place in the whole match and not the one on the page.
      const rows = result.places.map(({ id, uids }, i) => ({ id, uids, rank: i + 1 }));
      return {
        ranks: hallPage(rows, { pageno, pagesize }).map(({ id, uids, rank }) => ({
          rank,
          points: pointsOf(result, rank),
          teamid: id,
          groups: uids.map((uid) => shownPlayer(world, uid)),
        })),
      };
    }),
} satisfies Partial<HallAnswers>;

export const controls = {
  /** Cuts the ranking down to its first players; null brings all back. */
  rankPlayers(world: World, count: number | null) {
    world.rankedPlayers = count;
  },
};

/** Whoever has proved a name goes by it in rankings. */
const nameInRankings = (world: World, uid: number) =>
  detailsOf(world, uid).real_auth === RealAuth.proved ? realNameOf(world, uid) : '';

function shownPlayer(world: World, uid: number) {
  const { nick, icon } = playerOf(world, uid);
  // An unproved name is an empty text, so `||` is needed here: `??` would let it through and show
  // nothing.
  return { uid, name: nameInRankings(world, uid) || nick, icon };
}
