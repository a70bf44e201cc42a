/*
 * Carries a request from the asking to its end, for people who want into a venue and for venues
 * that want into a zone. A request is a record in world.applications plus one message for each
 * user who may decide, tied together by the record's id. Deciding or withdrawing changes the
 * record and then settles those messages under the same id. Invitations to run a zone go the other
 * way and have no record: the message alone holds their state.
 */
import { SystemMessageType } from '../../../src/common/enums.ts';
import type { World } from '../areas/index.ts';
import { refuse } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { findVenue, findZone, isVenue, managersOf, peopleOf, type Venue, type Zone } from '../world/circles.ts';
import { inform, sendMessage, settleMessages, usersAmong } from '../world/messages.ts';
import { detailsOf, playerOf, realNameOf } from '../world/people.ts';

/** Somebody asks to be let into a venue, or on its behalf into a zone. */
export type Application = {
  /**
   * Made from the length of the list, so with two records there the next is "3". This stays unique
   * only as long as finished requests are kept in the list.
   */
  id: string;
  /**
   * For a zone request this is the person who sent it; the one to be let in is the venue.
   */
  userId: number;
  venueId: number;
  /**
   * Null means that a person asks to enter the venue. Otherwise venueId is the applicant and this
   * is its goal.
   */
  zoneId: number | null;
  time: number;
  /** 1 waits, 3 was let in, 4 was refused, 0 was withdrawn. */
  status: 0 | 1 | 3 | 4;
  /**
   * Stays 0 while the request waits, and also when it is withdrawn.
   */
  decidedBy: number;
};

/** Who waits at a venue, or which venues at a zone. */
export const waitingAt = (world: World, circle: Venue | Zone) =>
  world.applications.filter(
    ({ status, venueId, zoneId }) =>
      status === 1 && (isVenue(circle) ? zoneId === null && venueId === circle.id : zoneId === circle.id),
  );

/** The request of a venue that waits at some zone. */
export const zoneRequestOf = (world: World, { id }: Venue) =>
  world.applications.find(({ status, venueId, zoneId }) => status === 1 && venueId === id && zoneId !== null);

/** Everybody who may decide about it gets a message, with all that they need to know as it is now. */
export function apply(world: World, userId: number, venue: Venue, zone: Zone | null = null): void {
  // Nothing here looks for a request that waits already, so a second call adds a second record and
  // more messages.
  const application: Application = {
    id: String(world.applications.length + 1),
    userId,
    venueId: venue.id,
    zoneId: zone?.id ?? null,
    time: now(world),
    status: 1,
    decidedBy: 0,
  };
  world.applications.push(application);
  // The name is copied into the message, so a later change of nickname does not alter it.
  const { nick } = playerOf(world, userId);
  const message = zone
    ? {
        message_type: SystemMessageType.allianceJoinRequest,
        title: '赛区加入申请',
        content: `[${venue.profile.title}]申请加入赛区[${zone.profile.title}]，请尽快审核！`,
        ext: { union_id: zone.id, union_title: zone.profile.title, ...venueDetails(world, venue) },
      }
    : {
        message_type: SystemMessageType.communityJoinRequest,
        title: '赛馆加入申请',
        content: `“${nick}”申请加入赛馆[${venue.profile.title}]，请尽快审核！`,
        ext: { user_id: userId, user_name: nick, ...detailsOf(world, userId) },
      };
  const ext = {
    ...message.ext,
    record_id: application.id,
    community_id: venue.id,
    community_title: venue.profile.title,
  };
  const deciding = managersOf(zone ?? venue);
  for (const uid of usersAmong(world, deciding))
    sendMessage(world, uid, { ...message, ext, message_group: 3, operator_result: 1 });
  // For a venue the deciding people are its managers, so this list is empty. For a zone it holds
  // the venue's managers who did not just get the message.
  inform(world, userId, [managersOf(venue).filter((uid) => !deciding.includes(uid))]);
}

function venueDetails(world: World, { profile, creator }: Venue) {
  const { memo, province_id, city_id, area_id } = profile;
  return { memo, province_id, city_id, area_id, create_user_id: creator, create_user_info: contactOf(world, creator) };
}

export function contactOf(world: World, uid: number) {
  const { tel, real_auth } = detailsOf(world, uid);
  return { _id: uid, area_code: '86', tel, mname: realNameOf(world, uid), mnick: playerOf(world, uid).nick, real_auth };
}

/** The first decision counts. Whoever asked hears of it. */
export function decide(world: World, application: Application, isAdmitted: boolean, decidedBy: number): void {
  // No return follows, so this relies on refuse throwing.
  if (application.status !== 1) refuse(-1, '该申请已处理');
  const venue = findVenue(world, application.venueId);
  const zone = application.zoneId === null ? null : findZone(world, application.zoneId);
  // Admission comes before the record changes: if enter refuses because the venue is full, the
  // request still waits and its messages stay open.
  if (isAdmitted && zone) venue.zoneId = zone.id;
  else if (isAdmitted) enter(venue, application.userId);
  Object.assign(application, { status: isAdmitted ? 3 : 4, decidedBy });
  // Messages count differently from records: admitted is 2 here and 3 there, refused is 3 here and
  // 4 there.
  settleMessages(world, application.id, isAdmitted ? 2 : 3);
  const where = zone ? `赛区[${zone.profile.title}]` : `赛馆[${venue.profile.title}]`;
  const who = zone ? `赛馆[${venue.profile.title}]` : '您';
  const news = isAdmitted ? `${who}已加入${where}。` : `${who}加入${where}的申请未通过。`;
  const applicants = zone ? managersOf(venue) : [application.userId];
  // Read after the admission, so peopleOf already includes whoever has just come in.
  inform(world, decidedBy, [applicants, news], [peopleOf(world, zone ?? venue)]);
}

/**
 * With a limit of 3, the third person gets in and the fourth is refused. Whether uid is a member
 * already is not looked at.
 */
export function enter(venue: Venue, uid: number): void {
  if (venue.members.length >= venue.limit) refuse(-1, '该赛馆人数已满');
  venue.members.push(uid);
}

export function leave(venue: Venue, uid: number): void {
  // All three lists must forget the person, or somebody who left could still count as an
  // administrator.
  for (const list of ['members', 'admins', 'pinnedBy'] as const) {
    venue[list] = venue[list].filter((other) => other !== uid);
  }
}

export function withdraw(world: World, application: Application): void {
  // Leaves the record in the list, where status 0 keeps it out of waitingAt and zoneRequestOf.
  application.status = 0;
  settleMessages(world, application.id, 4);
}

/** Whoever accepts runs the zone, too. */
export function invite(world: World, { id, profile, creator }: Zone, uid: number): void {
  const { nick } = playerOf(world, creator);
  sendMessage(world, uid, {
    message_group: 3,
    message_type: SystemMessageType.invitationToUnionAdmin,
    operator_result: 1,
    title: '成为赛区管理员',
    content: `[${profile.title}]创建者“${nick}”诚邀您担任该赛区管理员，期待您的加入！`,
    ext: { union_id: id, union_title: profile.title, user_name: nick },
  });
}

/** The invitations to run a zone that still wait for an answer are the messages themselves. */
export const invitationsOf = (world: World, { id }: Zone, uid: number) =>
  world.messages.filter(
    ({ message_type, operator_result, user_id, ext }) =>
      message_type === SystemMessageType.invitationToUnionAdmin &&
      operator_result === 1 &&
      user_id === uid &&
      ext?.union_id === id,
  );
