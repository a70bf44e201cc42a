import { refuse } from '../area.ts';
import { findMatch } from '../match/matches.ts';
import { findCourse } from '../match/opening.ts';
import { firstPerson, playerOf } from '../match/people.ts';
import { matchStatus, scoreboard } from '../match/scoreboard.ts';
import { seededMatches } from '../match/seeds.ts';
import { seatOwner } from './devices.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';

export const seed = () => ({
  matches: structuredClone(seededMatches),
});

export const hallAnswers = {
  getMatchDetail(world, { user_id }, { matchid }) {
    const { match, course } = findBoth(world, matchid);
    const { admins = [], ...shown } = match;
    const status = matchStatus(match, course, user_id);
    return { match: { ...shown, ...status }, detail: { admin_list: admins, device_count: 0 } };
  },

  getMatchScoreboard(world, { user_id }, { matchid }) {
    const { match, course } = findBoth(world, matchid);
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

function findBoth(world: World, matchId: number) {
  const match = findMatch(world, matchId) ?? refuse(-1, '赛事不存在');
  return { match, course: findCourse(world, matchId)! };
}
