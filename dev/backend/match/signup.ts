import { randomBytes } from 'node:crypto';
import { GameType, QualificationType, RealAuth, VipLevel } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import type { User } from '../world/accounts.ts';
import { refuse } from '../world/area.ts';
import { usableCards } from '../world/cards.ts';
import { holderOf, roleIn } from '../world/circles.ts';
import { type Course, entriesOf, secondsAt, type Team, teamOf } from '../world/course.ts';
import { levelOf } from '../world/experience.ts';
import { later } from '../world/later.ts';
import { findMatch, isOneTable, isTeamOfFour, type Match } from '../world/matches.ts';
import { findPerson, findUser, type Person } from '../world/people.ts';

/** How many play together in a match. */
export const teamSize = (match: Pick<Match, 'game_type'>) =>
  isTeamOfFour(match) ? 4 : match.game_type === GameType.singlePlayerPoints ? 1 : 2;

/** Refuses a user who may not sign up now. */
export function checkSignUp(world: World, match: Match, course: Course, user: User): void {
  const seconds = secondsAt(world, course);
  if (isOneTable(match)) refuse(-1, '该赛事无需报名，可直接进入');
  if (isIn(course, user.user_id)) refuse(-1, '您已报名，请勿重复报名');
  if (seconds < (match.entry_time ?? 0)) refuse(-1, '报名尚未开始');
  if (course.state !== MatchState.waiting || seconds >= (match.entry_deadline ?? Infinity)) refuse(-1, '报名已截止');
  if (match.max_entry_limit && entriesOf(course).length >= match.max_entry_limit) refuse(-1, '报名队伍已满');
  if (!hasRealName(match, user)) refuse(-1, '该比赛需实名参赛，请先完成实名认证');
  const holder = holderOf(world, match);
  if (holder && !roleIn(world, holder, user.user_id)) refuse(-1, `您还未加入${holder.profile.title}`);
  entryCard(world, match, user);
}

/** The card that an entry costs, if it isn't free for everybody or for members like this one. Some are only for members. */
function entryCard(world: World, { qualification_type, qualification, vip_free_level }: Match, user: User) {
  const isMember = Boolean(vip_free_level) && levelOf(world, user) >= vip_free_level!;
  if (qualification_type === QualificationType.free || isMember) return undefined;
  if (qualification_type !== QualificationType.card)
    return vip_free_level ? refuse(-1, `该赛事仅限${VipLevel.getVipName(vip_free_level)}及以上报名`) : undefined;
  const card = usableCards(world, user).find(({ id }) => id === qualification!.id);
  return card && card.balance >= qualification!.num! ? card : refuse(-1, `您的${qualification!.title}不足`);
}

/** Whoever signs up comes first, and brings as many others as the match asks for. */
export function signUp(world: World, match: Match, course: Course, user: User, name: string, uids: number[]): void {
  checkSignUp(world, match, course, user);
  const hasSigned = world.signatures.some(({ userId, matchId }) => userId === user.user_id && matchId === match.id);
  if (!hasSigned) refuse(-1, '请先签署参赛运动员声明');
  if (uids[0] !== user.user_id || new Set(uids).size !== uids.length) refuse(-1, '参赛队员有误');
  if (uids.length !== teamSize(match)) refuse(-1, '队伍人数不符合比赛要求');
  for (const uid of uids.slice(1)) {
    const member = findMember(world, course, uid);
    if (!hasRealName(match, member)) refuse(-1, `${member.mnick}尚未实名认证`);
  }
  const card = entryCard(world, match, user);
  const fee = card && { id: card.id, num: match.qualification!.num! };
  if (card) card.balance -= fee!.num;
  addTeam(world, course, { name, uids, fee });
}

/** Somebody who doesn't play in the match yet. */
export function findMember(world: World, course: Course, uid: number): Person {
  const member = findPerson(world, uid) ?? refuse(-1, '参赛队员不存在');
  return isIn(course, uid) ? refuse(-1, `${member.mnick}已在其他队伍中`) : member;
}

export function addTeam(world: World, course: Course, team: Omit<Team, 'id'>): void {
  // Somebody who was withdrawn has a new team now.
  course.teams = course.teams.filter(({ uids }) => !uids.some((uid) => team.uids.includes(uid)));
  course.teams.push({ id: nextTeamId(course), ...team });
  drawAgain(world, course);
}

/** Where the seats of the next round are drawn already, they are drawn once more. */
export function drawAgain(world: World, course: Course): void {
  if (course.coming) later(world, course, 0, 'drawSeats');
}

export const nextTeamId = ({ teams }: Course): number => Math.max(0, ...teams.map(({ id }) => id)) + 1;

/** The cards go back to those who have paid with them. */
export function refund(world: World, teams: Team[]): void {
  for (const { fee, uids } of teams) {
    const payer = findUser(world, uids[0]);
    const card = payer?.cards.find(({ id }) => id === fee?.id);
    if (card) card.balance += fee!.num;
  }
}

/** The team has come and may play. */
export function signIn(world: World, match: Match, course: Course, team: Team): void {
  const seconds = secondsAt(world, course);
  if (team.hasSignedIn) refuse(-1, '该门票已验过');
  if (team.isWithdrawn) refuse(-1, '该队伍已退赛');
  if (match.sign_switch === 2 && seconds < match.sign_start_time!) refuse(-1, '未到签到时间');
  if (match.sign_switch === 2 && seconds >= match.sign_end_time!) refuse(-1, '签到已截止');
  team.hasSignedIn = true;
  drawAgain(world, course);
}

/** What the members of a team show at the door: any of them brings all of them in. */
export function ticketOf(team: Team): string {
  team.ticket ??= `1_${randomBytes(12).toString('base64url')}`;
  return team.ticket;
}

/** The tickets of the people of this world, for a phone's camera. */
export const allTickets = (world: World) =>
  Object.values(world.game.courses)
    .filter(({ state }) => state !== MatchState.over)
    .flatMap((course) =>
      world.users.flatMap(({ user_id, mnick }) => {
        const team = teamOf(course, user_id);
        return team
          ? { about: `ticket of ${mnick} for ${findMatch(world, course.matchId)?.title}`, text: ticketOf(team) }
          : [];
      }),
    );

/** Who was withdrawn plays no more. */
export const isIn = (course: Course, uid: number) =>
  course.teams.some(({ isWithdrawn, uids }) => !isWithdrawn && uids.includes(uid));

const hasRealName = ({ real_auth_switch }: Match, { real_auth }: Person) =>
  real_auth_switch !== 2 || real_auth === RealAuth.proved;
