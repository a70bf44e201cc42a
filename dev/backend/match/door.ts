import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { refuse } from '../world/area.ts';
import { type Course, hasPlayed, type Team } from '../world/course.ts';
import { push } from '../world/hall_lines.ts';
import { isOneTable, type Match } from '../world/matches.ts';
import { sendMessage } from '../world/messages.ts';
import { addTeam, drawAgain, findMember, refund, teamSize } from './signup.ts';

// What a referee does for those who stand at the door, whatever the hour

/** They need neither cards nor a free place. After the first round has begun, they play from the next one on. */
export function signUpByReferee(world: World, match: Match, course: Course, uids: number[]): void {
  if (isOneTable(match)) refuse(-1, '该赛事无需报名，可直接进入');
  if (course.state === MatchState.over) refuse(-1, '赛事已结束');
  if (uids.length !== teamSize(match) || new Set(uids).size !== uids.length) refuse(-1, '队伍人数不符合比赛要求');
  const [captain] = uids.map((uid) => findMember(world, course, uid));
  addTeam(world, course, { name: uids.length > 1 ? `${captain.mnick}队` : '', uids });
}

/** Lets teams in without a ticket: of several, those who can still play. */
export function letIn(world: World, course: Course, ids: number[]): void {
  if (course.state === MatchState.over) refuse(-1, '赛事已结束');
  const teams = chosen(course, ids);
  const able = teams.filter(({ isWithdrawn, out }) => !isWithdrawn && !out);
  if (!able.length) refuse(-1, teams[0].isWithdrawn ? '该队伍已退赛' : '该队伍已不在比赛中');
  for (const team of able) {
    if (team.hasSignedIn) continue;
    team.hasSignedIn = true;
    tellSignIn(world, course, team);
  }
  drawAgain(world, course);
}

/** The members see at once that they are in. */
export function tellSignIn(world: World, { matchId }: Course, { uids }: Team): void {
  for (const uid of uids) {
    push(world, uid, 'ZTSM_SERVER_API@check_match_ticket_finish', { qrcode_value: { match_id: matchId } });
  }
}

export function cancelSignIn(world: World, course: Course, ids: number[]): void {
  if (course.state !== MatchState.waiting) refuse(-1, '比赛已开始，不能取消签到');
  for (const team of chosen(course, ids)) team.hasSignedIn = false;
  drawAgain(world, course);
}

/** The team is gone as if it had never signed up. Whoever has played already can only give up. */
export function cancelSignUp(world: World, match: Match, course: Course, captain: number): void {
  const team = course.teams.find(({ uids }) => uids[0] === captain) ?? refuse(-1, '该队伍已取消报名');
  if (hasPlayed(course, captain)) refuse(-1, '该队伍已参加比赛，不能取消报名');
  course.teams = course.teams.filter((other) => other !== team);
  refund(world, [team]);
  drawAgain(world, course);
  for (const { user_id } of world.users.filter(({ user_id }) => team.uids.includes(user_id))) {
    sendMessage(world, user_id, {
      message_group: 2,
      title: '取消报名',
      content: `您在赛事[${match.title}]中的报名已被裁判员取消。`,
    });
  }
}

const chosen = ({ teams }: Course, ids: number[]): Team[] => {
  const found = teams.filter(({ id }) => ids.includes(id));
  return found.length ? found : refuse(-1, '没有找到该队伍');
};
