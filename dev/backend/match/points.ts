import { MatchLevel, RankListFilterType } from '../../../src/common/enums.ts';
import type { World } from '../areas/index.ts';
import { now } from '../world/basics.ts';
import { sum } from '../world/sum.ts';
import { type Deals, type Result, results } from './results.ts';
import { mainEvent } from './seeds.ts';

/** What a place is worth, before the kind and the size of the match count. Whoever comes after these gets the last. */
const basePoints: [lastPlace: number, points: number][] = [
  [1, 100],
  [2, 80],
  [3, 65],
  [4, 55],
  [8, 40],
  [16, 25],
  [32, 15],
  [Infinity, 10],
];

/** What each player of the team at this place gets. The first is 1. */
export function pointsOf({ match, places }: Result, place: number): number {
  const teamSize = places[0].uids.length;
  const players = places.length * teamSize;
  if (players < 64 || place * teamSize > players * 0.125) return 0;
  const [, base] = basePoints.find(([last]) => place <= last)!;
  return Math.round(base * kindFactor(match) * sizeFactor(players));
}

/** Main events of the platform count most. Venues and persons give no points, and zones only where people meet. */
function kindFactor({ match_level, match_type, match_attr }: Result['match']): number {
  if (match_level === MatchLevel.official) return match_attr === mainEvent ? 1.5 : 1.2;
  return match_level === MatchLevel.union && match_type === 2 ? 1 : 0;
}

const sizeFactor = (players: number) => (players <= 128 ? 1 : players <= 256 ? 1.2 : players <= 512 ? 1.5 : 2);

/** Everybody who has points, the best first. */
export function ranking(world: World, filter: number = RankListFilterType.all): { uid: number; score: number }[] {
  // A year is the one that ends today: in January there would be nobody yet.
  const since = filter === RankListFilterType.year ? now(world) / 1000 - 365 * 86_400 : 0;
  const scores = new Map<number, number>();
  for (const result of results(world).filter(({ start }) => start >= since)) {
    for (const [i, { uids }] of result.places.entries()) {
      const points = pointsOf(result, i + 1);
      if (!points) break;
      for (const uid of uids) scores.set(uid, (scores.get(uid) ?? 0) + points);
    }
  }
  const all = [...scores].map(([uid, score]) => ({ uid, score }));
  return all.sort((a, b) => b.score - a.score || a.uid - b.uid).slice(0, world.rankedPlayers ?? undefined);
}

/** A match that somebody played in. */
export type Played = { result: Result; place: number; isPlaced: boolean; points: number; deals: Deals; uids: number[] };

/** All of them, the latest first. */
export const matchesOf = (world: World, uid: number): Played[] =>
  results(world).flatMap((result) => {
    const i = result.places.findIndex(({ uids }) => uids.includes(uid));
    if (i < 0) return [];
    const deals = result.dealsOf(uid, i + 1);
    if (!deals.played) return [];
    const { uids, isPlaced } = result.places[i];
    return { result, place: i + 1, isPlaced, uids, points: pointsOf(result, i + 1), deals };
  });

/** How far somebody is with each honour, by its number. The medals of official matches are only there once won. */
export function honoursOf(played: Played[]) {
  const champion = played.filter(isChampion).length;
  const rewarded = played.filter(({ points }) => points);
  const partners = rewarded.flatMap(({ uids }) => (uids.length === 2 ? [uids.join()] : []));
  const together = Math.max(0, ...partners.map((pair) => partners.filter((other) => other === pair).length));
  const medals = [1, 2, 3].flatMap((place) => {
    const won = played.find(
      (one) => one.place === place && one.points && one.result.match.match_level === MatchLevel.official,
    );
    return won ? { honor_id: 5 + place, status: 1, desc: won.result.match.title } : [];
  });
  const aims: [honor_id: number, text: string, reached: number, aim: number, unit: string][] = [
    [1, '累计头游', sum(played, ({ deals }) => deals.first), 100, '次'],
    [2, '参加赛事', played.length, 10, '场'],
    [3, '获得冠军', champion, 2, '次'],
    [4, '进入奖圈', rewarded.length, 5, '次'],
    [5, '与同一搭档进入奖圈', together, 3, '次'],
  ];
  return [
    ...medals,
    ...aims.map(([honor_id, text, reached, aim, unit]) => ({
      honor_id,
      status: reached >= aim ? 1 : 0,
      desc: `${text}${Math.min(reached, aim)}/${aim}${unit}`,
    })),
  ];
}

/** At a single table nobody becomes a champion. */
export const isChampion = ({ place, result: { places } }: Played) =>
  place === 1 && sum(places, ({ uids }) => uids.length) > 4;
