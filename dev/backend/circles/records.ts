/*
 * Turns the venues and zones of the world into the records that a client is sent. venueRecord
 * holds what is the same for everyone, and the details add the role, the standing and the pin of
 * one user. The two lists work out a status for each circle, drop those where it is 0, and pass
 * the rest through listed and sorted. Waiting applications are looked up on each call.
 */
import { CircleRole, CircleStatus, MatchStatus, ZoneStanding } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { matchRecord } from '../match/lists.ts';
import type { User } from '../world/accounts.ts';
import { holderOf, managersOf, roleIn, type Venue, venuesOf, type Zone } from '../world/circles.ts';
import { listedMatches } from '../world/matches.ts';
import { sum } from '../world/sum.ts';
import { waitingAt, zoneRequestOf } from './applications.ts';

const belongs = 2;

/** How a venue stands to a zone, or to any. */
function standingOf(world: World, venue: Venue, zone?: Zone): number {
  // Null, undefined and 0 mean no zone. Asked about zone 1001, a venue that is in 1002 doesn't
  // count; asked about none, it does.
  const isMeant = (zoneId?: number | null) => Boolean(zoneId) && (!zone || zoneId === zone.id);
  if (isMeant(venue.zoneId)) return belongs;
  return isMeant(zoneRequestOf(world, venue)?.zoneId) ? ZoneStanding.applied : ZoneStanding.none;
}

/** What everybody may know of it. */
export function venueRecord(world: World, venue: Venue) {
  const { id, profile, creator, members, limit, since, renamed } = venue;
  // A zone that is only asked for is shown as well: a venue with zoneId null and a request to 1001
  // gets union_id 1001. In venueDetail, member_status tells the difference.
  const zoneId = venue.zoneId ?? zoneRequestOf(world, venue)?.zoneId ?? 0;
  return {
    ...profile,
    _id: id,
    union_id: zoneId,
    union_title: world.zones.find((zone) => zone.id === zoneId)?.profile.title ?? '',
    create_user_id: creator,
    member_count: members.length,
    max_member_num_limit: limit,
    match_count: runningMatches(world, venue).length,
    edit_title_count: renamed,
    auto_agree_switch: venue.isOpen ? 2 : 1,
    create_time: Math.trunc(since / 1000),
  };
}

/** The same for somebody who looks at it. */
export function venueDetail(world: World, venue: Venue, uid: number) {
  return {
    ...venueRecord(world, venue),
    role: roleIn(world, venue, uid),
    applied: hasApplied(world, venue, uid) ? 1 : 0,
    is_edit_title: venue.renamed === 0,
    member_status: standingOf(world, venue),
    top_priority: pin(venue, uid),
  };
}

export function zoneDetail(world: World, zone: Zone, uid: number, venue: Venue | null) {
  const { id, profile, creator, since, renamed } = zone;
  const role = roleIn(world, zone, uid);
  // A venue still counts while it waits at this very zone, since canApply refuses only those that
  // are in a zone or ask another one.
  const hasMore = world.venues.some((one) => managersOf(one).includes(uid) && canApply(world, one, zone));
  return {
    ...profile,
    ...sizeOf(world, zone),
    _id: id,
    create_user_id: creator,
    match_count: runningMatches(world, zone).length,
    edit_title_count: renamed,
    create_time: Math.trunc(since / 1000),
    role,
    is_edit_title: renamed === 0,
    // Without a venue it is about the user: whoever is in can still bring another one.
    member_status: venue ? standingOf(world, venue, zone) : role && !hasMore ? belongs : ZoneStanding.none,
    top_priority: pin(zone, uid),
  };
}

/** A venue asks one zone at a time. */
export const canApply = (world: World, venue: Venue, zone: Zone) =>
  venue.zoneId === null && (zoneRequestOf(world, venue)?.zoneId ?? zone.id) === zone.id;

/** The user's venues: those that are pinned first, then the own ones, and at the end those that still have to let the user in. */
export const venueList = (world: World, user: User) =>
  sorted(
    world.venues.flatMap((venue) => {
      // A waiting application goes before the role. Status 0 means that the user isn't in the
      // venue, and the empty array below makes flatMap leave it out.
      const status = hasApplied(world, venue, user.user_id) ? 3 : statusOf(roleIn(world, venue, user.user_id));
      return status ? [listedVenue(world, venue, user, status)] : [];
    }),
  );

export const zoneList = (world: World, user: User) =>
  sorted(
    world.zones.flatMap((zone) => {
      const { user_id: uid } = user;
      const asks = waitingAt(world, zone).some(({ venueId }) =>
        world.venues.some((venue) => venue.id === venueId && managersOf(venue).includes(uid)),
      );
      // The role decides first; 4 is given only where the user has none, but manages a venue that
      // is waiting at the zone.
      const status = statusOf(roleIn(world, zone, uid)) || (asks ? 4 : 0);
      return status ? [{ ...sizeOf(world, zone), ...listed(world, zone, user, status) }] : [];
    }),
  );

/**
 * Unlike union_id in venueRecord, union_list names a zone only once the venue is in it.
 */
export const listedVenue = (world: World, venue: Venue, user: User, status: number) => ({
  ...listed(world, venue, user, status),
  member_count: venue.members.length,
  max_member_num_limit: venue.limit,
  union_list: world.zones
    .filter(({ id }) => id === venue.zoneId)
    .map(({ id, profile }) => ({ id, title: profile.title })),
});

/**
 * The count and the list can differ in size: match_count goes by the state of the course, matches
 * by the match_status of each record.
 */
const listed = (world: World, circle: Venue | Zone, user: User, status: number) => ({
  ...circle.profile,
  _id: circle.id,
  role: roleIn(world, circle, user.user_id),
  status,
  match_count: runningMatches(world, circle).length,
  matches: matchesOf(world, circle)
    .map(({ id }) => matchRecord(world, id, user))
    .filter(({ match_status }) => match_status !== MatchStatus.over),
  top_priority: pin(circle, user.user_id),
});

/**
 * Sorts the given array itself, so callers hand over a fresh one. Pin 1 with status 3 comes before
 * pin 0 with status 1; equals keep the world's order.
 */
const sorted = <T extends { top_priority: number; status: number }>(list: T[]) =>
  list.sort((a, b) => b.top_priority - a.top_priority || a.status - b.status);

const statusOf = (role: number) => (role === CircleRole.creator ? CircleStatus.created : role && CircleStatus.joined);

/**
 * Compares the objects themselves, so a copy of a circle would find no matches.
 */
export const matchesOf = (world: World, circle: Venue | Zone) =>
  listedMatches(world).filter((match) => holderOf(world, match) === circle);

const runningMatches = (world: World, circle: Venue | Zone) =>
  matchesOf(world, circle).filter(({ id }) => {
    // A match without a course has no state and doesn't count as running.
    const { state } = world.game.courses[id] ?? {};
    return state && state !== MatchState.waiting && state !== MatchState.over;
  });

const sizeOf = (world: World, zone: Zone) => {
  // Members are summed by venue: somebody in two venues of the zone counts twice.
  const venues = venuesOf(world, zone);
  return { member_count: venues.length, all_user_count: sum(venues, ({ members }) => members.length) };
};

const hasApplied = (world: World, venue: Venue, uid: number) =>
  waitingAt(world, venue).some(({ userId }) => userId === uid);

const pin = ({ pinnedBy }: Venue | Zone, uid: number) => (pinnedBy.includes(uid) ? 1 : 0);
