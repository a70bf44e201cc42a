/*
 * Answers what phones ask about entering a match: whether a user is in, the ticket to show, the
 * check at the door and the entry itself. The handlers in `answers` find their caller with
 * signedIn, while those in `hallAnswers` are handed the user. Both look the match up with matchOf
 * and work on its course, whose teams are the state they share. The door check goes the other way
 * round: it starts from a ticket text and finds team, course and match from that.
 */
import { MatchState } from '../../../src/table/game/table_messages.ts';
import { contactOf, signedIn } from '../accounts.ts';
import { type Answers, refuse } from '../area.ts';
import { teamOf } from '../match/course.ts';
import { tellSignIn } from '../match/door.ts';
import { entryRecord } from '../match/lists.ts';
import { isStaff } from '../match/matches.ts';
import { matchOf } from '../match/opening.ts';
import { byTel } from '../match/people.ts';
import { checkSignUp, isIn, signIn, signUp, ticketOf } from '../match/signup.ts';
import { page } from '../paging.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';

export const answers = {
  getHasSignup(world, request) {
    const { user_id } = signedIn(world, request);
    return { sign_up: isIn(matchOf(world, request.input.match_id).course, user_id) ? 1 : 0 };
  },

  searchTeammate(world, request) {
    signedIn(world, request);
    // The keyword has to be a whole phone number or a whole user id: "1000" doesn't find user
    // 10001. No hit gives an empty list, not a refusal.
    const { keyword } = request.input;
    const found = world.users.filter(({ user_id, tel }) => keyword === tel || keyword === String(user_id));
    return found.map((user) => ({ id: user.user_id, ...contactOf(user) }));
  },

  getMatchQRCodeText(world, request) {
    const { user_id } = signedIn(world, request);
    return ticket(world, request.input.match_id, user_id);
  },

  getMatchSignUpQRCodeTextByReferee(world, request) {
    const { match_id, user_id } = request.input;
    const referee = signedIn(world, request);
    if (!isStaff(world, matchOf(world, match_id).match, referee.user_id)) refuse(-1, '您不是该赛事的工作人员');
    return ticket(world, match_id, user_id);
  },

  staffCheckMatchTicket(world, request) {
    const staff = signedIn(world, request);
    const courses = Object.values(world.game.courses);
    const isMeant = ({ ticket }: { ticket?: string }) => ticket === request.input.qrcode_text;
    // The scanned text comes without a match id, so the teams of each course are searched for it.
    const course = courses.find(({ teams }) => teams.some(isMeant)) ?? refuse(-1, '门票无效');
    const { match } = matchOf(world, course.matchId);
    // This check has to wait until the ticket has led to a match, and it stands before signIn so
    // that a stranger's scan changes nothing.
    if (!isStaff(world, match, staff.user_id)) refuse(-1, '您不是该赛事的工作人员，不能验票');
    // The course was picked by the same test, so a team is sure to be found.
    const team = course.teams.find(isMeant)!;
    signIn(world, match, course, team);
    tellSignIn(world, course, team);
    return { match_detail: match, signup_record: entryRecord(world, match, course, team) };
  },
} satisfies Partial<Answers>;

export const hallAnswers = {
  getMatchPlayerList(world, _user, { matchid, skip_count, page_size }) {
    const { match, course } = matchOf(world, matchid);
    // skip_count is used as a page index from 0: a 0 asks for page 1, a 2 for page 3.
    const teams = page(course.teams, { page: skip_count + 1, pageSize: page_size });
    return { users: teams.map((team) => entryRecord(world, match, course, team)) };
  },

  matchSignupCheck(world, user, { matchid }) {
    const { match, course } = matchOf(world, matchid);
    // Only asks whether the entry would be accepted. The entry itself is made by matchSignup.
    checkSignUp(world, match, course, user);
    return {};
  },

  matchSignup(world, user, { matchid, team_name, team_members }) {
    const { match, course } = matchOf(world, matchid);
    const uids = team_members.map(({ uid }) => uid);
    signUp(world, match, course, user, team_name, uids);
    return {};
  },
} satisfies Partial<HallAnswers>;

function ticket(world: World, matchId: number, userId: number) {
  const { match, course } = matchOf(world, matchId);
  // Players, staff and the control all get their ticket here, so whoever has no team in the course
  // is refused in each case.
  const team = teamOf(course, userId) ?? refuse(-1, '该选手没有报名');
  const { title, start_time, address } = match;
  return { match_id: matchId, title, start_time, address, ticket_qrcode_text: ticketOf(team) };
}

export const controls = {
  /** What a player shows at the door. */
  ticket(world: World, matchId: number, tel: string): string {
    const { user_id } = byTel(world, tel);
    return ticket(world, matchId, user_id).ticket_qrcode_text;
  },

  /** The tickets of the people of this world, for a phone's camera. */
  tickets: (world: World) =>
    Object.values(world.game.courses)
      .filter(({ state }) => state !== MatchState.over)
      .flatMap((course) =>
        world.users.flatMap(({ user_id, mnick }) => {
          // Each member of a team gets an entry of their own. Whoever has no team yields an empty
          // list, which flatMap drops.
          const team = teamOf(course, user_id);
          const { title } = matchOf(world, course.matchId).match;
          return team ? { about: `ticket of ${mnick} for ${title}`, text: ticketOf(team) } : [];
        }),
      ),
};
