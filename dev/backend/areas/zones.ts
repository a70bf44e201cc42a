/*
 * Runs the zones, whose members are venues and not people. A venue belongs to a zone through its
 * zoneId; a manager of the venue applies, and a manager of the zone decides. Accordingly `managed`
 * checks rights over the zone, while `onBehalf` checks rights over the venue. Administrators come
 * in another way: the creator invites a user, who takes the role only by accepting. The
 * applications are the same list that the venues use, told apart by whether they name a zone.
 */
import { CircleRole } from '../../../src/common/enums.ts';
import {
  apply,
  contactOf,
  decide,
  invitationsOf,
  invite,
  waitingAt,
  withdraw,
  zoneRequestOf,
} from '../circles/applications.ts';
import { canApply, listedVenue, matchesOf, venueRecord, zoneDetail, zoneList } from '../circles/records.ts';
import { seededZones } from '../circles/seeds.ts';
import { matchRecord } from '../match/lists.ts';
import { signedIn, type User } from '../world/accounts.ts';
import { type Answers, type Caller, refuse } from '../world/area.ts';
import {
  checkCreator,
  checkManager,
  edit,
  findVenue,
  findZone,
  managersOf,
  peopleOf,
  setPin,
  type Venue,
  venuesOf,
  type Zone,
} from '../world/circles.ts';
import { inform } from '../world/messages.ts';
import { hallPage, page } from '../world/paging.ts';
import { playerOf } from '../world/people.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';

export const seed = () => ({ zones: seededZones() });

export const answers = {
  getUnionDetail(world, request) {
    const { user, zone } = meant(world, request);
    const { community_id } = request.input;
    // The venue is optional: without an id the details are given for no venue in particular.
    return zoneDetail(world, zone, user.user_id, community_id ? findVenue(world, community_id) : null);
  },

  getUnionById(world, request) {
    const { zone } = meant(world, request);
    // Both counts below are the number of venues, as these are a zone's members.
    const count = venuesOf(world, zone).length;
    return {
      ...zone.profile,
      id: zone.id,
      member_count: count,
      community_count: count,
      create_time: new Date(zone.since),
    };
  },

  editUnion(world, request) {
    const { user, zone } = managed(world, request);
    const { union_id, ...profile } = request.input;
    edit(zone, profile);
    const news = `赛区[${zone.profile.title}]的资料已更新。`;
    inform(world, user.user_id, [managersOf(zone), news], [peopleOf(world, zone)]);
    return null;
  },

  getUnionMemberList(world, request) {
    const { user, zone } = meant(world, request);
    return venuesOf(world, zone).map((venue) => listedVenue(world, venue, user, 2));
  },

  joinUnion(world, request) {
    const { user, zone, venue } = onBehalf(world, request);
    // Three obstacles get their own messages: the venue is in a zone already, it can't apply here
    // because of another zone, or its request to this one still waits. Only then is the
    // application made, in the name of the caller.
    if (venue.zoneId !== null) refuse(-1, '该赛馆已加入赛区');
    if (!canApply(world, venue, zone)) refuse(-1, '该赛馆正在申请加入其他赛区');
    if (zoneRequestOf(world, venue)) refuse(-1, '该赛馆的申请正在审批中');
    apply(world, user.user_id, venue, zone);
    return null;
  },

  cancelUnionApply(world, request) {
    const { user, zone, venue } = onBehalf(world, request);
    // Looked up by venue and not by person, so any manager of the venue can withdraw what another
    // one has asked for.
    const own = waitingAt(world, zone).find(({ venueId }) => venueId === venue.id);
    withdraw(world, own ?? refuse(-1, '该申请已处理'));
    inform(world, user.user_id, [[...managersOf(zone), ...managersOf(venue)]]);
    return null;
  },

  quitUnion(world, request) {
    const { user, zone, venue } = onBehalf(world, request);
    if (venue.zoneId !== zone.id) refuse(-1, '该赛馆不在此赛区');
    leaveZone(world, venue, zone, user, `赛馆[${venue.profile.title}]已退出赛区[${zone.profile.title}]。`);
    return null;
  },

  removeUnionMember(world, request) {
    // Here the zone's managers put a venue out, whether or not its own managers agree. In
    // quitUnion it is the venue's managers who decide.
    const { user, zone } = managed(world, request);
    const venue = findVenue(world, request.input.community_id);
    if (venue.zoneId !== zone.id) refuse(-1, '该赛馆不在此赛区');
    leaveZone(world, venue, zone, user, `赛馆[${venue.profile.title}]已被移出赛区[${zone.profile.title}]。`);
    return null;
  },

  /** As with venues, whoever can't decide hears of nobody. */
  getUnionReviewCount(world, request) {
    const { user, zone } = meant(world, request);
    return { count: managersOf(zone).includes(user.user_id) ? waitingAt(world, zone).length : 0 };
  },

  /** Those that still wait come first, as the phone only shows one page. */
  getUnionReviewList(world, request) {
    const { zone } = managed(world, request);
    // filter has made a new array, so reversing it leaves the world's own list in its order.
    const asked = world.applications.filter(({ zoneId, status }) => zoneId === zone.id && status > 0).reverse();
    const rows = asked.flatMap(({ id, venueId, status, time, decidedBy }) => {
      const venue = world.venues.find((one) => one.id === venueId);
      // An application can outlast its venue. Without a venue there is no record to show, so it is
      // left out.
      if (!venue) return [];
      const community_detail = { ...venueRecord(world, venue), create_user_info: contactOf(world, venue.creator) };
      return [
        { id, community_id: venueId, status, union_admin_id: decidedBy, create_time: new Date(time), community_detail },
      ];
    });
    // Statuses from 2 up count as equal, and the sort keeps the order of equals. Statuses 3, 1, 2,
    // 1 thus come out as 1, 1, 3, 2. Sorting before paging is what brings the waiting ones onto
    // the first page.
    return {
      list: page(
        rows.sort((a, b) => Math.min(a.status, 2) - Math.min(b.status, 2)),
        request.input,
      ),
    };
  },

  reviewJoinUnionApply(world, request) {
    const { user_id } = signedIn(world, request);
    const { id, review_result } = request.input;
    // People's applications to venues have no zone and are passed over, so their ids count as
    // unknown here.
    const application = world.applications.find((one) => one.id === id && one.zoneId !== null);
    if (!application) return refuse(-1, '该申请不存在');
    // The application says which zone it is for, and the caller has to be a manager of that one.
    checkManager(findZone(world, application.zoneId!), user_id);
    // Here the verdict is a number, 1 to accept and 2 to decline, unlike the texts that the
    // venues' review takes.
    if (review_result !== 1 && review_result !== 2) refuse(-1, '参数有误：review_result');
    decide(world, application, review_result === 1, user_id);
    return null;
  },

  updateUnionUserTop(world, request) {
    const { user, zone } = meant(world, request);
    setPin(zone, user.user_id, request.input.status === 1);
    return null;
  },

  getUserInfoByApplyManager(world, request) {
    const { user, zone } = meant(world, request);
    // Looking somebody up by phone number is the step before inviting them, and like the
    // invitation it is left to the creator.
    checkCreator(zone, user.user_id);
    const { user_id: _id, tel, micon, mnick } = registered(world, request.input.tel);
    return { _id, tel, micon, mnick };
  },

  addUnionAdmin(world, request) {
    const { user, zone } = meant(world, request);
    checkCreator(zone, user.user_id);
    const { user_id } = registered(world, request.input.tel);
    if (managersOf(zone).includes(user_id)) refuse(-1, '该用户已是赛区管理员');
    // One open invitation per user is enough. Nobody becomes an administrator here: that happens
    // in reviewBecomeUnionAdmin, once the user accepts.
    if (invitationsOf(world, zone, user_id).length) refuse(-1, '已邀请该用户，请等待对方答复');
    invite(world, zone, user_id);
    return null;
  },

  getUnionAdminList(world, request) {
    const { zone } = meant(world, request);
    // The list holds the creator as well as the administrators, so the role is worked out for
    // each. An icon "3" becomes the number 3; a text that is no number becomes undefined.
    const rows = managersOf(zone).map((uid) => {
      const { nick, icon } = playerOf(world, uid);
      const role = uid === zone.creator ? CircleRole.creator : CircleRole.administrator;
      // Only the number of a built-in avatar fits in.
      return {
        id: `${zone.id}-${uid}`,
        union_id: zone.id,
        user_id: uid,
        role,
        user_name: nick,
        icon: Number(icon) || undefined,
      };
    });
    return { list: page(rows, request.input) };
  },

  cancelUnionAdmin(world, request) {
    const { user, zone } = meant(world, request);
    checkCreator(zone, user.user_id);
    const uid = Number(request.input.target_id);
    // Only administrators can be named here. The creator's role isn't taken from this list, so it
    // can't be lost this way.
    if (!zone.admins.includes(uid)) refuse(-1, '该用户不是赛区管理员');
    // The list is replaced before the news goes out, so the second group below holds only those
    // who remain, and the one who left gets a wording of their own.
    zone.admins = zone.admins.filter((other) => other !== uid);
    for (const invitation of invitationsOf(world, zone, uid)) invitation.operator_result = 4;
    const { title } = zone.profile;
    const { nick } = playerOf(world, uid);
    const news = `不再是赛区[${title}]的管理员。`;
    inform(world, user.user_id, [[uid], `您${news}`], [zone.admins, `“${nick}”${news}`]);
    return null;
  },

  /** The same answer may come again, as the phone may not have heard that it was taken. It counts once. */
  reviewBecomeUnionAdmin(world, request) {
    const { user, zone } = meant(world, request);
    const { user_id, mnick } = user;
    const isAccepted = request.input.status === 1;
    const isAdmin = zone.admins.includes(user_id);
    // Accepting while already an administrator, or declining while not one, leaves nothing to
    // change. This comes before the check of the invitation, so a repeated answer succeeds even
    // when the invitation is no longer found.
    if (isAccepted === isAdmin) return null;
    if (!invitationsOf(world, zone, user_id).length) refuse(-1, '该邀请已失效');
    // Past the line above, declining means that the user is an administrator and gives the role
    // back. No news is sent of that.
    if (!isAccepted) {
      zone.admins = zone.admins.filter((uid) => uid !== user_id);
      return null;
    }
    zone.admins.push(user_id);
    inform(world, user_id, [managersOf(zone), `“${mnick}”已成为赛区[${zone.profile.title}]的管理员。`]);
    return null;
  },
} satisfies Partial<Answers>;

export const hallAnswers = {
  getUnionList: (world, user) => ({ unions: zoneList(world, user) }),

  getUnionMatchesList(world, user, { union_id, match_type, pageno, pagesize }) {
    // Matches of other types are dropped before paging, and records are built only for the page.
    const matches = matchesOf(world, findZone(world, union_id)).filter((match) => match.match_type === match_type);
    return {
      matches: hallPage(matches, { pageno, pagesize }).map(({ id }) => matchRecord(world, id, user)),
    };
  },
} satisfies Partial<HallAnswers>;

type Meant = Caller & { input: { union_id: number } };

/** Who asks, and for which zone. */
function meant(world: World, request: Meant) {
  const user = signedIn(world, request);
  return { user, zone: findZone(world, request.input.union_id) };
}

/** The same, for those who run it. */
function managed(world: World, request: Meant) {
  const { user, zone } = meant(world, request);
  checkManager(zone, user.user_id);
  return { user, zone };
}

/** The same, for those who run the venue that is meant. */
function onBehalf(world: World, request: Meant & { input: { community_id: number } }) {
  // The request names both a venue and a zone. The caller needs rights over the venue alone, since
  // applying to a zone or leaving it is the venue's decision.
  const venue = findVenue(world, request.input.community_id);
  const { user, zone } = meant(world, request);
  checkManager(venue, user.user_id);
  return { user, zone, venue };
}

/** Its members go with it. */
function leaveZone(world: World, venue: Venue, zone: Zone, { user_id }: User, news: string): void {
  // Gathered while the venue still belongs to the zone. After the next line its people would no
  // longer be counted among the zone's.
  const people = peopleOf(world, zone);
  venue.zoneId = null;
  inform(world, user_id, [[...managersOf(zone), ...managersOf(venue)], news], [people]);
}

/**
 * Users without a phone number are passed over, so they can't be found or invited this way.
 */
const registered = (world: World, tel: string) =>
  world.users.find((user) => user.tel && user.tel === tel) ?? refuse(-1, '该手机号码尚未注册');
