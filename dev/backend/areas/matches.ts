import { signedIn, type User } from '../accounts.ts';
import { type Answers, refuse } from '../area.ts';
import { ranking, roundList } from '../match/lists.ts';
import { matchOf } from '../match/opening.ts';
import { firstPerson, playerOf } from '../match/people.ts';
import { scoreboard } from '../match/scoreboard.ts';
import { seededMatches } from '../match/seeds.ts';
import { matchStatus } from '../match/status.ts';
import { page } from '../paging.ts';
import { seatOwner } from './devices.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';

export const seed = () => ({
  matches: structuredClone(seededMatches),
});

export const answers = {
  getMatchDetailByPassword(world, request) {
    const user = signedIn(world, request);
    const { match_level, creator_id, password, match_id } = request.input;
    const match = world.matches.find(
      (one) =>
        one.join_password === password &&
        (match_id ? one.id === match_id : one.match_level === match_level && one.creator_id === creator_id),
    );
    return matchRecord(world, match?.id ?? refuse(-1, '密码错误'), user);
  },
} satisfies Partial<Answers>;

export const hallAnswers = {
  getMatchDetail(world, user, { matchid }) {
    const { admins = [] } = matchOf(world, matchid).match;
    const devices = world.seatDevices.filter(({ match_id, isBound }) => match_id === matchid && isBound);
    return {
      match: matchRecord(world, matchid, user),
      detail: { admin_list: admins, device_count: devices.length },
    };
  },

  getOfficialMatchesList(world, user, { match_type, pageno, pagesize }) {
    const matches = world.matches.filter((match) => match.match_type === match_type);
    const shown = pagesize ? page(matches, { page: (pageno ?? 0) + 1, pageSize: pagesize }) : matches;
    return { matches: shown.map(({ id }) => matchRecord(world, id, user)) };
  },

  getMatchRank: (world, _user, { matchid }) => ({ rank: ranking(world, matchOf(world, matchid).course) }),

  getMatchRoundList: (world, _user, { matchid, teamid, tab_filter }) => ({
    rouds: roundList(world, matchOf(world, matchid).course, teamid, tab_filter),
  }),

  getMatchScoreboard(world, { user_id }, { matchid }) {
    const { match, course } = matchOf(world, matchid);
    return { scoreboard: scoreboard(world, match, course, seatOwner(world, course, user_id)) };
  },

  userHonorRank(world, _user, { uid }) {
    const user = world.users.find(({ user_id }) => user_id === uid);
    if (!user && uid < firstPerson) return refuse(-1, '暂无该牌友的信息');
    const { nick, icon, name } = playerOf(world, uid);
    const honor_list = [1, 5, 7].map((honor_id) => ({ honor_id, status: 1, desc: '' }));
    const record = { rank: uid % 100, points: 1280, champion: 2, reward: 5, win_rate: '56%', first_rate: '31%' };
    return { uid, nick, icon, name, real_auth: user?.real_auth ?? 4, ...record, honor_list };
  },
} satisfies Partial<HallAnswers>;

/** A match as this user sees it. Whoever must know its password is only told that there is one. */
function matchRecord(world: World, matchId: number, { user_id }: User) {
  const { match, course } = matchOf(world, matchId);
  const join_password = match.join_password && '******';
  return { ...match, join_password, ...matchStatus(world, match, course, user_id) };
}
