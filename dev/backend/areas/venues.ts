/*
 * Runs the venues: founding, editing and disbanding them, their members and administrators, and
 * the lists that phones show of them. A handler for one venue starts with `meant`, which finds the
 * caller and the venue, or with `managed`, which also demands that the caller may run it. Changes
 * follow one order: first the checks that may refuse, then the change, then inform with the groups
 * of people to tell and, where there is one, the wording for each. Venues and applications are
 * shared with the handlers for zones, since a venue can itself apply to a zone.
 */
import { MatchLevel, MatchStatus, RealAuth } from '../../../src/common/enums.ts';
import {
  type Application,
  apply,
  decide,
  enter,
  leave,
  waitingAt,
  withdraw,
  zoneRequestOf,
} from '../circles/applications.ts';
import { canApply, matchesOf, venueDetail, venueList, venueRecord } from '../circles/records.ts';
import { backgrounds, seededVenues } from '../circles/seeds.ts';
import { matchRecord } from '../match/lists.ts';
import { callOff } from '../match/opening.ts';
import { signedIn, type User } from '../world/accounts.ts';
import { type Answers, type Caller, refuse } from '../world/area.ts';
import {
  checkCreator,
  checkManager,
  edit,
  findVenue,
  findZone,
  holderOf,
  managersOf,
  openVenue,
  type Profile,
  peopleOf,
  roleIn,
  setPin,
  type Venue,
} from '../world/circles.ts';
import { listedMatches } from '../world/matches.ts';
import { inform } from '../world/messages.ts';
import { hallPage, page } from '../world/paging.ts';
import { detailsOf, playerOf } from '../world/people.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';
import { checkLimit } from './membership.ts';

export const seed = () => ({
  venues: seededVenues(),
  lastVenueId: 100_128,
  /** Of people to venues, and of venues to zones. */
  applications: [] as Application[],
  /** Whoever creates or joins a venue must have proved their name. */
  asksRealNames: false,
});

/** Some people and venues have asked already, and who may decide has read it. */
export function begin(world: World): void {
  // Needs the seeded users, venues and zones. Two of the applications are people asking to enter a
  // venue; the third has a zone as well, so there it is venue 100006 that asks to enter zone 1001.
  const venue = (id: number) => findVenue(world, id);
  apply(world, 10_008, venue(100_001));
  apply(world, 10_001, venue(100_003));
  apply(world, 10_008, venue(100_006), findZone(world, 1001));
  // Comes after the applications, so that messages they cause are covered too.
  for (const message of world.messages) message.status = 2;
}

export const answers = {
  getCommunityDetail(world, request) {
    const { user, venue } = meant(world, request);
    return venueDetail(world, venue, user.user_id);
  },

  getCommunityById(world, request) {
    const { venue } = meant(world, request);
    // The id is set after the spread, so it holds whatever the record says.
    return { ...venueRecord(world, venue), id: venue.id };
  },

  createCommunity(world, request) {
    const user = signedIn(world, request);
    const profile = readProfile(request.input) as Profile;
    const own = world.venues.filter(({ creator }) => creator === user.user_id);
    // Perhaps the phone only missed the answer.
    if (own.some(({ profile: { title } }) => title === profile.title)) refuse(-1, '您已创建同名赛馆');
    checkRealName(world, user);
    // The venue about to be founded is counted in: whoever has two is checked for three.
    checkLimit(world, user, 'created', own.length + 1);
    return { _id: openVenue(world, user.user_id, profile).id };
  },

  editCommunity(world, request) {
    const { user, venue } = managed(world, request);
    // The id only says which venue is meant. Taking it out keeps it from being written into the
    // profile.
    const { community_id, ...given } = request.input;
    edit(venue, readProfile(given));
    // Those who still wait to be let in hear of the change too.
    const applicants = waitingAt(world, venue).map(({ userId }) => userId);
    // Read after the edit, so the news names a changed venue by its new title.
    const news = `赛馆[${venue.profile.title}]的资料已更新。`;
    inform(world, user.user_id, [managersOf(venue), news], [[...peopleOf(world, venue), ...applicants]]);
    return null;
  },

  disbandCommunity(world, request) {
    const { user, venue } = meant(world, request);
    checkCreator(venue, user.user_id);
    // Who has to be told is gathered before anything is taken apart.
    const people = peopleOf(world, venue);
    for (const application of world.applications) {
      const { venueId, zoneId, status, userId } = application;
      if (venueId !== venue.id || status !== 1) continue;
      // An application without a zone is a person's, so that person is told. With a zone it is the
      // venue's own request, so the zone's managers are told. In the seeded world, disbanding
      // venue 100001 adds user 10008, and disbanding 100006 adds the managers of zone 1001.
      people.push(...(zoneId === null ? [userId] : managersOf(findZone(world, zoneId))));
      withdraw(world, application);
    }
    // The matches are looked up while the venue is still in the world, and called off once it has
    // left the list.
    const matches = matchesOf(world, venue);
    world.venues = world.venues.filter((other) => other !== venue);
    for (const match of matches) callOff(world, match, user.user_id);
    inform(world, user.user_id, [people, `赛馆[${venue.profile.title}]已解散。`]);
    return null;
  },

  getCommunityMemberList(world, request) {
    const { venue } = meant(world, request);
    const { keywords, ...range } = request.input;
    // Managers come first. The Set drops their second appearance among the members, so nobody is
    // listed twice.
    const rows = [...new Set([...managersOf(venue), ...venue.members])].map((uid) => {
      const { nick: mnick, icon: micon } = playerOf(world, uid);
      return { id: `${venue.id}-${uid}`, user_id: uid, role: roleIn(world, venue, uid), mnick, micon };
    });
    // Part of a nickname or of an id is enough: "1000" finds 10001 as well as 10008. Without
    // keywords everybody stays. The filter runs before the paging, so that pages are filled with
    // hits.
    const isMeant = ({ mnick, user_id }: (typeof rows)[number]) =>
      !keywords || mnick.includes(keywords) || String(user_id).includes(keywords);
    return { list: page(rows.filter(isMeant), range) };
  },

  joinCommunity(world, request) {
    const { user, venue } = meant(world, request);
    const { user_id } = user;
    if (venue.members.includes(user_id)) refuse(-1, '您已是该赛馆成员');
    // One waiting application per person and venue: a second request is refused until the first is
    // decided or withdrawn.
    if (waitingAt(world, venue).some(({ userId }) => userId === user_id)) refuse(-1, '您申请加入该赛馆正在审批中');
    checkRealName(world, user);
    // Venues the user founded don't count as joined. The creator of one venue who is a member of
    // two others is checked for three, the new one included.
    const joined = world.venues.filter(({ members, creator }) => creator !== user_id && members.includes(user_id));
    checkLimit(world, user, 'joined', joined.length + 1);
    if (venue.members.length >= venue.limit) refuse(-1, '该赛馆人数已满');
    // A closed venue only takes down an application, which a manager decides later. An open one
    // lets the user in at once. Either way the checks above have been passed, so a full venue
    // takes no applications either.
    if (!venue.isOpen) apply(world, user_id, venue);
    else {
      enter(venue, user_id);
      const news = `“${user.mnick}”已加入赛馆[${venue.profile.title}]。`;
      inform(world, user_id, [managersOf(venue), news], [peopleOf(world, venue)]);
    }
    return null;
  },

  cancelCommunityApply(world, request) {
    const { user, venue } = meant(world, request);
    // Only applications that still wait are searched, so one that has been decided meanwhile can't
    // be withdrawn.
    const own = waitingAt(world, venue).find(({ userId }) => userId === user.user_id);
    withdraw(world, own ?? refuse(-1, '该申请已处理'));
    inform(world, user.user_id, [managersOf(venue)]);
    return null;
  },

  quitCommunity(world, request) {
    const { user, venue } = meant(world, request);
    // The venue would be left without its creator. Their way out is disbandCommunity.
    if (venue.creator === user.user_id) refuse(-1, '创建者不能退出赛馆');
    if (!venue.members.includes(user.user_id)) refuse(-1, '您不是该赛馆成员');
    leave(venue, user.user_id);
    const news = `“${user.mnick}”已退出赛馆[${venue.profile.title}]。`;
    inform(world, user.user_id, [managersOf(venue), news], [peopleOf(world, venue)]);
    return null;
  },

  removeCommunityMember(world, request) {
    const { user, venue } = managed(world, request);
    const uids = targets(venue, request.input.target_ids);
    if (uids.includes(venue.creator)) refuse(-1, '不能移除创建者');
    // Any manager may remove ordinary members, but as soon as one administrator is among the
    // targets, only the creator may. These checks cover the whole list before the first one
    // leaves, so the removal happens for all or for nobody.
    if (uids.some((uid) => venue.admins.includes(uid))) checkCreator(venue, user.user_id);
    for (const uid of uids) leave(venue, uid);
    // Both wordings share this ending: the removed read it after 您, the managers after the quoted
    // names.
    const news = `已被移出赛馆[${venue.profile.title}]。`;
    const named = namesOf(world, uids) + news;
    inform(world, user.user_id, [uids, `您${news}`], [managersOf(venue), named], [peopleOf(world, venue)]);
    return null;
  },

  getCommunityMemberJoinApplicationList(world, request) {
    const { venue } = managed(world, request);
    const rows = waitingAt(world, venue).map(({ id, userId, time }) => {
      const { nick: mnick, icon: micon } = playerOf(world, userId);
      // Applications keep milliseconds, and this list gives whole seconds.
      const create_time = Math.trunc(time / 1000);
      const about = { id, community_id: venue.id, user_id: userId, status: 1, create_time };
      return { ...about, ...detailsOf(world, userId), mnick, micon };
    });
    return { list: page(rows, request.input) };
  },

  reviewCommunityMemberJoinApplication(world, request) {
    const { user_id } = signedIn(world, request);
    const { id, review_status } = request.input;
    // Requests of venues to zones are in the same list. The test for a missing zone keeps them
    // from being decided here, where only the rights over the venue are checked.
    const application =
      world.applications.find((one) => one.id === id && one.zoneId === null) ?? refuse(-1, '该申请不存在');
    // The right is checked against the venue that the application names, as the request gives only
    // the application's id.
    checkManager(findVenue(world, application.venueId), user_id);
    // The verdict arrives as a text here: "1" accepts and "2" declines. Anything else is refused
    // before the application is touched.
    if (review_status !== '1' && review_status !== '2') refuse(-1, '参数有误：review_status');
    decide(world, application, review_status === '1', user_id);
    return null;
  },

  /** Everybody asks, and only those who may decide hear of somebody. */
  getCommunityReviewCount(world, request) {
    const { user, venue } = meant(world, request);
    return { count: managersOf(venue).includes(user.user_id) ? waitingAt(world, venue).length : 0 };
  },

  addCommunityAdmin(world, request) {
    const { user, venue } = meant(world, request);
    checkCreator(venue, user.user_id);
    // Targets who are managers already are dropped before the limit is checked. With two
    // administrators, naming one of them and one newcomer is checked as 2 + 1 = 3.
    const uids = targets(venue, request.input.target_ids).filter((uid) => !managersOf(venue).includes(uid));
    checkLimit(world, user, 'admins', venue.admins.length + uids.length);
    venue.admins.push(...uids);
    const news = `已成为赛馆[${venue.profile.title}]的管理员。`;
    // Perhaps it was so already.
    if (uids.length) inform(world, user.user_id, [uids, `您${news}`], [venue.members, namesOf(world, uids) + news]);
    return null;
  },

  cancelCommunityAdmin(world, request) {
    const { user, venue } = meant(world, request);
    checkCreator(venue, user.user_id);
    // Targets who aren't administrators are passed over, so a repeated request changes nothing and
    // sends no news.
    const uids = targets(venue, request.input.target_ids).filter((uid) => venue.admins.includes(uid));
    venue.admins = venue.admins.filter((uid) => !uids.includes(uid));
    const news = `不再是赛馆[${venue.profile.title}]的管理员。`;
    if (uids.length) inform(world, user.user_id, [uids, `您${news}`], [venue.members, namesOf(world, uids) + news]);
    return null;
  },

  updateCommunityUserTop(world, request) {
    const { user, venue } = meant(world, request);
    // Pins are set for the calling user. Status 1 pins, any other value unpins.
    setPin(venue, user.user_id, request.input.status === 1);
    return null;
  },

  getCommunityBackgroundList: (_world, { input }) => ({ list: page(backgrounds, input) }),

  getApplyCommunityListByUnion(world, request) {
    const { user_id } = signedIn(world, request);
    const zone = findZone(world, request.input.union_id);
    // Offers the venues that the caller runs and that could apply to this zone. is_apply marks
    // those with a request already waiting, which joinUnion would refuse.
    return world.venues
      .filter((venue) => managersOf(venue).includes(user_id) && canApply(world, venue, zone))
      .map((venue) => ({ ...venueRecord(world, venue), is_apply: zoneRequestOf(world, venue) ? 1 : 0 }));
  },
} satisfies Partial<Answers>;

export const hallAnswers = {
  getCommunityList: (world, user, { pageno, pagesize }) => ({
    communities: hallPage(venueList(world, user), { pageno, pagesize }),
  }),

  getCommunityMatchesList(world, user, { community_id, match_type, pageno, pagesize }) {
    // A venue that has gone has none.
    const matches = listedMatches(world).filter(
      (match) => match.match_type === match_type && holderOf(world, match)?.id === community_id,
    );
    // Paging comes first, so records are built only for the matches on the page.
    return {
      matches: hallPage(matches, { pageno, pagesize }).map(({ id }) => matchRecord(world, id, user)),
    };
  },

  /** The matches that people hold by themselves. */
  getTrainingList: (world, user) => ({
    matches: listedMatches(world)
      .filter(({ match_level }) => match_level === MatchLevel.personal)
      .map(({ id }) => matchRecord(world, id, user))
      .filter(({ match_status }) => match_status !== MatchStatus.over),
  }),
} satisfies Partial<HallAnswers>;

/** Who asks, and for which venue. */
function meant(world: World, request: Caller & { input: { community_id: number } }) {
  const user = signedIn(world, request);
  return { user, venue: findVenue(world, request.input.community_id) };
}

/** The same, for those who run it. */
function managed(world: World, request: Parameters<typeof meant>[1]) {
  const { user, venue } = meant(world, request);
  checkManager(venue, user.user_id);
  return { user, venue };
}

/** Numbers arrive as texts, and what isn't given stays as it is. */
const readProfile = (given: { [K in keyof Profile]?: string | null }): Partial<Profile> =>
  Object.fromEntries(
    Object.entries(given)
      .filter(([, value]) => value !== null)
      .map(([key, value]) => [key, key.endsWith('_id') ? Number(value) || 0 : value]),
  );

/**
 * Takes ids joined by commas: "10002,10003" becomes two numbers. A single one that isn't a member
 * refuses the whole request, so callers never work on part of a list.
 */
function targets({ members }: Venue, ids: string): number[] {
  const uids = ids.split(',').map(Number);
  return uids.every((uid) => members.includes(uid)) ? uids : refuse(-1, '该用户已不是赛馆成员');
}

const namesOf = (world: World, uids: number[]) => uids.map((uid) => `“${playerOf(world, uid).nick}”`).join('、');

/**
 * Lets everybody through unless the world is set to ask for real names.
 */
function checkRealName({ asksRealNames }: World, { real_auth }: User): void {
  if (asksRealNames && real_auth !== RealAuth.proved) refuse(-1029, '请先完成实名认证');
}
