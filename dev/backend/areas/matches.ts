import { MatchLevel } from '../../../src/common/enums.ts';
import { signedIn, type User } from '../accounts.ts';
import { type Answers, refuse } from '../area.ts';
import { holderOf } from '../circles/circles.ts';
import { teamOf } from '../match/course.ts';
import { ranking, roundList } from '../match/lists.ts';
import { adminsOf, findMatch, isStaff, listedMatches, type Match } from '../match/matches.ts';
import { matchOf } from '../match/opening.ts';
import { scoreboard } from '../match/scoreboard.ts';
import { seededMatches } from '../match/seeds.ts';
import { matchStatus } from '../match/status.ts';
import { hallPage } from '../paging.ts';
import { seatOwner } from './devices.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';

/** The matches of a zone, or those of the platform by the membership that makes them free. */
const onlineGroups = { zones: '赛区赛事', 0: '免费赛', 1: '白银赛', 2: '黄金赛', 3: '黑金赛' };
type OnlineGroup = keyof typeof onlineGroups;

export const seed = () => ({
  matches: structuredClone(seededMatches),
  /** The match that the platform puts forward, if it does. */
  featuredMatch: 8002 as number | null,
  /** Those that it recommends, the newest recommendation first. */
  recommendedMatches: [1002, 3002],
  /** The online matches that aren't listed. */
  hiddenGroups: [] as OnlineGroup[],
});

export const answers = {
  getOfficialMatchInfo(world) {
    if (!world.featuredMatch) return {};
    const { match } = matchOf(world, world.featuredMatch);
    const { id, title, match_type, address, organizer, poster } = match;
    const dayOf = (seconds: number | null = 0) => (seconds ? new Date(seconds * 1000).toISOString().slice(0, 10) : '');
    const [start_time, end_time] = [dayOf(match.start_time), dayOf(match.end_time)];
    return { id, title, match_type, start_time, end_time, address, organizer: organizer?.join('、'), poster };
  },

  getMatchDetailByPassword(world, request) {
    const user = signedIn(world, request);
    const { match_level, creator_id, password, match_id } = request.input;
    const match = listedMatches(world).find(
      (one) =>
        (one.join_password || shareCode(one)) === password &&
        (match_id ? one.id === match_id : one.match_level === match_level && isHolder(one, creator_id)),
    );
    if (!match) return refuse(-1, '密码错误');
    match.guests = [...(match.guests ?? []), user.user_id];
    return matchRecord(world, match.id, user);
  },
} satisfies Partial<Answers>;

export const hallAnswers = {
  getMatchDetail(world, user, { matchid }) {
    const { match } = matchOf(world, matchid);
    const devices = world.seatDevices.filter(({ match_id, isBound }) => match_id === matchid && isBound);
    return {
      match: matchRecord(world, matchid, user),
      detail: { admin_list: adminsOf(world, match), device_count: devices.length, ...ownerOf(world, match) },
    };
  },

  getOfficialMatchesList(world, user, { match_type, pageno, pagesize, only_recommend }) {
    const listed = only_recommend
      ? world.recommendedMatches.map((id) => findMatch(world, id)!)
      : listedMatches(world).filter(isOfficial);
    const matches = listed.filter((match) => match.match_type === match_type && !isHidden(world, match));
    const shown = pagesize ? hallPage(matches, { pageno: pageno ?? 0, pagesize }) : matches;
    return { matches: shown.map(({ id }) => matchRecord(world, id, user)) };
  },

  getMatchRank(world, _user, { matchid }) {
    const { match, course } = matchOf(world, matchid);
    return { rank: ranking(world, { ...course, match }) };
  },

  getMatchRoundList: (world, _user, { matchid, teamid, tab_filter }) => ({
    rouds: roundList(world, matchOf(world, matchid).course, teamid, tab_filter),
  }),

  getMatchScoreboard(world, { user_id }, { matchid }) {
    const { match, course } = matchOf(world, matchid);
    return { scoreboard: scoreboard(world, match, course, seatOwner(world, course, user_id)) };
  },
} satisfies Partial<HallAnswers>;

/** People join a personal match by its password alone, as they don't know whose it is. */
const isHolder = (match: Match, id: number) => match.match_level === MatchLevel.personal || match.creator_id === id;

function ownerOf(world: World, match: Match) {
  const holder = holderOf(world, match);
  if (!holder) return {};
  const info = { _id: holder.id, title: holder.profile.title, image: holder.profile.image };
  return match.match_level === MatchLevel.union ? { union_info: info } : { community_info: info };
}

/** Matches of venues are for their members, and those of a zone are only listed where they are played online. */
const isOfficial = ({ match_level, match_type }: Match) =>
  match_level === MatchLevel.official || (match_level === MatchLevel.union && match_type === 1);

function isHidden({ hiddenGroups }: World, { match_type, match_level, vip_free_level }: Match): boolean {
  const group = match_level === MatchLevel.official ? (vip_free_level as OnlineGroup) : 'zones';
  return match_type === 1 && hiddenGroups.includes(group);
}

/** A match as this user sees it. Whoever must know its password is only told that there is one. */
export function matchRecord(world: World, matchId: number, { user_id }: User) {
  const { match, course } = matchOf(world, matchId);
  const join_password = match.join_password && '******';
  return { ...match, join_password, ...matchStatus(world, match, course, user_id) };
}

/** What lets others into a match, for a user who is in already. */
export function invitation(world: World, matchId: number, { user_id }: User) {
  const { match, course } = matchOf(world, matchId);
  const isIn = isStaff(world, match, user_id) || teamOf(course, user_id) || match.guests?.includes(user_id);
  return { join_password: isIn ? match.join_password : null, share_code: shareCode(match) };
}

/** Its room number lets people into a match that has no password. */
const shareCode = ({ id, share_code }: Match) => share_code ?? String(700_000 + id);

export const controls = {
  /** What the pages put forward. */
  showcase: ({ featuredMatch, recommendedMatches, hiddenGroups, rankedPlayers }: World) => ({
    featuredMatch,
    recommendedMatches,
    rankedPlayers,
    onlineGroups: Object.entries(onlineGroups).map(([key, title]) => {
      const group = (key === 'zones' ? key : Number(key)) as OnlineGroup;
      return { group, title, isShown: !hiddenGroups.includes(group) };
    }),
  }),
  /** Null features none. */
  featureMatch(world: World, matchId: number | null) {
    world.featuredMatch = matchId;
  },
  recommendMatch(world: World, matchId: number, isRecommended: boolean) {
    const others = world.recommendedMatches.filter((id) => id !== matchId);
    world.recommendedMatches = isRecommended ? [matchId, ...others] : others;
  },
  showOnlineGroup(world: World, group: OnlineGroup, isShown: boolean) {
    const others = world.hiddenGroups.filter((other) => other !== group);
    world.hiddenGroups = isShown ? others : [group, ...others];
  },
};
