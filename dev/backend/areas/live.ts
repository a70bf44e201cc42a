/*
 * Serves the pages on which players find a match, look into it and sign up, both for the endpoint
 * table and for the hall. Most answers look up the match with its course, and leave the shape of
 * the reply to the list functions of the match code. What is kept here is which matches are
 * featured, recommended or hidden, and who has signed a declaration. Entering a match by password
 * makes the user its guest, and guests are later shown the password to pass on. The controls
 * change the same state that the lists read.
 */
import { MatchLevel } from '../../../src/common/enums.ts';
import { seenFromHall } from '../match/lag.ts';
import { entryRecord, matchRecord, ranking, roundList } from '../match/lists.ts';
import { matchOf } from '../match/opening.ts';
import { scoreboard } from '../match/scoreboard.ts';
import { mainTournament, openFours, openPairs } from '../match/seeded_ids.ts';
import { seededMatches } from '../match/seeds.ts';
import { checkSignUp, isIn, signUp, ticketOf } from '../match/signup.ts';
import { contactOf, signedIn, type User } from '../world/accounts.ts';
import { type Answers, refuse } from '../world/area.ts';
import { holderOf } from '../world/circles.ts';
import { teamOf } from '../world/course.ts';
import { keepUpload } from '../world/files.ts';
import { adminsOf, findMatch, isStaff, listedMatches, type Match } from '../world/matches.ts';
import { inform } from '../world/messages.ts';
import { hallPage, page } from '../world/paging.ts';
import { byTel, findPerson } from '../world/people.ts';
import { seatOwner } from './devices.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';

/** The matches of a zone, or those of the platform by the membership that makes them free. */
const onlineGroups = { zones: '赛区赛事', 0: '免费赛', 1: '白银赛', 2: '黄金赛', 3: '黑金赛' };
/**
 * The union of 'zones' and the numbers 0 to 3. At run time Object.entries gives the keys as text,
 * so numbers have to be converted back.
 */
type OnlineGroup = keyof typeof onlineGroups;

/**
 * The matches are cloned because worlds change them in place, for instance when a guest is added.
 * Without the clone such a change would show up in the next fresh world.
 */
export const seed = () => ({
  matches: structuredClone(seededMatches),
  /** The match that the platform puts forward, if it does. */
  featuredMatch: mainTournament as number | null,
  /** Those that it recommends, the newest recommendation first. */
  recommendedMatches: [openPairs, openFours],
  /** The online matches that aren't listed. */
  hiddenGroups: [] as OnlineGroup[],

  /** Who has signed the declaration of which match. */
  signatures: [] as { userId: number; matchId: number }[],
});

export const answers = {
  getMatchDetailByPassword(world, request) {
    const user = signedIn(world, request);
    const { match_level, creator_id, password, match_id } = request.input;
    // A match with a password opens by that alone, one without by its share code. A given match_id
    // settles which match is meant; otherwise level and holder have to fit, and the first that
    // does is taken.
    const match = listedMatches(world).find(
      (one) =>
        (one.join_password || shareCode(one)) === password &&
        (match_id ? one.id === match_id : one.match_level === match_level && isHolder(one, creator_id)),
    );
    if (!match) return refuse(-1, '密码错误');
    // From now on invitation counts this user as one who is in. Entering twice lists the user
    // twice, which doesn't matter to a lookup by includes.
    match.guests = [...(match.guests ?? []), user.user_id];
    return matchRecord(world, match.id, user);
  },

  getSignatureStatus(world, request) {
    const { user_id } = signedIn(world, request);
    // Signing again adds another entry, so this asks only whether there is one.
    const isSigned = world.signatures.some(
      ({ userId, matchId }) => userId === user_id && matchId === request.input.source_id,
    );
    return { signature_status: isSigned ? 1 : 0 };
  },

  uploadSignatureImage(world, request) {
    world.signatures.push({ userId: signedIn(world, request).user_id, matchId: request.input.source_id });
    return keepUpload(world, request.home, request.input.upload);
  },

  getMatchDetail(world, request) {
    const { match_id } = request.input;
    const user = signedIn(world, request);
    const match_screen_link_url = `${request.home}/dist/screen.html?match=${match_id}`;
    // Later spreads win: join_password and share_code come from invitation, whatever the record
    // holds under these names.
    return { ...matchRecord(world, match_id, user), ...invitation(world, match_id, user), match_screen_link_url };
  },

  getHasSignup(world, request) {
    const { user_id } = signedIn(world, request);
    return { sign_up: isIn(matchOf(world, request.input.match_id).course, user_id) ? 1 : 0 };
  },

  searchTeammate(world, request) {
    const user = signedIn(world, request);
    const found = findPerson(world, request.input.keyword);
    // The reply is a list of one or none. Finding nobody is an empty list and not a refusal.
    return found ? [{ id: found.user_id, ...contactOf(found, user) }] : [];
  },

  getMatchQRCodeText(world, request) {
    const { user_id } = signedIn(world, request);
    return ticket(world, request.input.match_id, user_id);
  },
} satisfies Partial<Answers>;

export const hallAnswers = {
  getMatchDetail(world, user, { matchid }) {
    const { match } = matchOf(world, matchid);
    // Devices that are assigned to the match but not bound don't count.
    const devices = world.seatDevices.filter(({ match_id, isBound }) => match_id === matchid && isBound);
    return {
      match: matchRecord(world, matchid, user),
      detail: { admin_list: adminsOf(world, match), device_count: devices.length, ...ownerOf(world, match) },
    };
  },

  getOfficialMatchesList(world, user, { match_type, pageno, pagesize, only_recommend }) {
    // Recommended matches keep the order of their recommendation and needn't be official. Their
    // ids must belong to existing matches, as the lookup isn't checked.
    const listed = only_recommend
      ? world.recommendedMatches.map((id) => findMatch(world, id)!)
      : listedMatches(world).filter(isOfficial);
    // Both kinds of list go through this filter, so a recommended match vanishes too when its
    // online group is hidden.
    const matches = listed.filter((match) => match.match_type === match_type && !isHidden(world, match));
    // Without a pagesize, or with 0, the whole list is returned. Pages of the hall start at 0.
    const shown = pagesize ? hallPage(matches, { pageno: pageno ?? 0, pagesize }) : matches;
    return { matches: shown.map(({ id }) => matchRecord(world, id, user)) };
  },

  getMatchRank(world, _user, { matchid }) {
    const { match, course } = matchOf(world, matchid);
    // The match is added to a copy, so the stored course doesn't come to contain it.
    return { rank: ranking(world, { ...course, match }) };
  },

  getMatchRoundList: (world, _user, { matchid, teamid, tab_filter }) => ({
    rouds: roundList(world, matchOf(world, matchid).course, teamid, tab_filter),
  }),

  getMatchScoreboard(world, { user_id }, { matchid }) {
    // From here on everything is read from this view and not from world. Taking the course from
    // one and the scoreboard from the other could mix two states of the match.
    const seen = seenFromHall(world, matchid);
    const { match, course } = matchOf(seen, matchid);
    return { scoreboard: scoreboard(seen, match, course, seatOwner(seen, course, user_id)) };
  },

  getMatchPlayerList(world, _user, { matchid, skip_count, page_size }) {
    const { match, course } = matchOf(world, matchid);
    // skip_count counts pages, not teams: 2 with a page_size of 10 asks for page 3.
    const teams = page(course.teams, { page: skip_count + 1, pageSize: page_size });
    return { users: teams.map((team) => entryRecord(world, match, course, team)) };
  },

  matchSignupCheck(world, user, { matchid }) {
    const { match, course } = matchOf(world, matchid);
    // The return value isn't used, so an objection can reach the app only as an exception. An
    // empty reply means that signing up is possible.
    checkSignUp(world, match, course, user);
    return {};
  },

  matchSignup(world, user, { matchid, team_name, team_members }) {
    const { match, course } = matchOf(world, matchid);
    const uids = team_members.map(({ uid }) => uid);
    // This comes before the message, so a sign-up that is refused with an exception tells nobody
    // of a success.
    signUp(world, match, course, user, team_name, uids);
    const content = `“${user.mnick}”已为您报名赛事[${match.title}]。`;
    inform(world, user.user_id, [uids, { message_group: 2, title: '报名成功', content }]);
    return {};
  },
} satisfies Partial<HallAnswers>;

/** People join a personal match by its password alone, as they don't know whose it is. */
const isHolder = (match: Match, id: number) => match.match_level === MatchLevel.personal || match.creator_id === id;

/**
 * The key of the reply depends on the level: union_info for a union match, community_info for
 * other matches with a holder, and neither when there is none.
 */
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
  // For official matches vip_free_level is itself the key of the group; all others belong to the
  // zones.
  const group = match_level === MatchLevel.official ? (vip_free_level as OnlineGroup) : 'zones';
  // Only matches of type 1 can be hidden. With hiddenGroups [2], an official one with
  // vip_free_level 2 disappears, while a match of another type and the same level stays listed.
  return match_type === 1 && hiddenGroups.includes(group);
}

/** What lets others into a match, for a user who is in already. */
export function invitation(world: World, matchId: number, { user_id }: User) {
  const { match, course } = matchOf(world, matchId);
  // Staff, members of a team and guests count as being in. The others get null for the password,
  // but the share code too.
  const isIn = isStaff(world, match, user_id) || teamOf(course, user_id) || match.guests?.includes(user_id);
  return { join_password: isIn ? match.join_password : null, share_code: shareCode(match) };
}

/** Its room number lets people into a match that has no password. */
const shareCode = ({ id, share_code }: Match) => share_code ?? String(700_000 + id);

/** What lets somebody in at the door. */
export function ticket(world: World, matchId: number, userId: number) {
  const { match, course } = matchOf(world, matchId);
  // Only somebody in a team has a ticket; staff and guests without a team are refused.
  const team = teamOf(course, userId) ?? refuse(-1, '该选手没有报名');
  const { title, start_time, address } = match;
  return { match_id: matchId, title, start_time, address, ticket_qrcode_text: ticketOf(team) };
}

export const controls = {
  /** What the pages put forward. */
  showcase: ({ featuredMatch, recommendedMatches, hiddenGroups, rankedPlayers }: World) => ({
    featuredMatch,
    recommendedMatches,
    rankedPlayers,
    onlineGroups: Object.entries(onlineGroups).map(([key, title]) => {
      // The keys arrive as text, and includes compares strictly: '1' wouldn't be found in
      // hiddenGroups [1], and the group would seem to be shown.
      const group = (key === 'zones' ? key : Number(key)) as OnlineGroup;
      return { group, title, isShown: !hiddenGroups.includes(group) };
    }),
  }),
  /** Null features none. */
  featureMatch(world: World, matchId: number | null) {
    world.featuredMatch = matchId;
  },
  recommendMatch(world: World, matchId: number, isRecommended: boolean) {
    // Taking the id out first prevents duplicates and moves a repeated recommendation to the
    // front: [5, 3] becomes [3, 5] when 3 is recommended again.
    const others = world.recommendedMatches.filter((id) => id !== matchId);
    world.recommendedMatches = isRecommended ? [matchId, ...others] : others;
  },
  showOnlineGroup(world: World, group: OnlineGroup, isShown: boolean) {
    // Removed first here as well, so hiding a group twice leaves one entry and showing it once is
    // enough.
    const others = world.hiddenGroups.filter((other) => other !== group);
    world.hiddenGroups = isShown ? others : [group, ...others];
  },

  /** What a player shows at the door. */
  ticket(world: World, matchId: number, tel: string): string {
    const { user_id } = byTel(world, tel);
    // This calls the function of the module and not this method, as a method's name isn't in scope
    // inside its own body.
    return ticket(world, matchId, user_id).ticket_qrcode_text;
  },
};
