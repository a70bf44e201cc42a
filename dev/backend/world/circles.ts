import { CircleRole, MatchLevel } from '../../../src/common/enums.ts';
import type { World } from '../areas/index.ts';
import { refuse } from './area.ts';
import { now } from './basics.ts';
import type { Card } from './cards.ts';
import type { Match } from './matches.ts';

/** What people choose for their venue or zone, by the server's own keys. */
export type Profile = {
  title: string;
  memo: string;
  image: string;
  province_id: number;
  city_id: number;
  area_id: number;
  address: string;
  background_id: number;
  background: string;
};

type Circle = {
  id: number;
  profile: Profile;
  creator: number;
  admins: number[];
  /** Who keeps it at the top of the own list. */
  pinnedBy: number[];
  since: number;
  /** The first new name is free, and the last. */
  renamed: number;
  /** For its matches: what they ask for, and what can be won. */
  cards: Card[];
};

export type Venue = Circle & {
  /** All of them, also those who run it, in the order in which they came. */
  members: number[];
  limit: number;
  /** The zone that it belongs to. */
  zoneId: number | null;
  /** Lets everybody in at once. */
  isOpen: boolean;
};

export type Zone = Circle;

export const isVenue = (circle: Venue | Zone): circle is Venue => 'members' in circle;

export const findVenue = (world: World, id: number): Venue =>
  world.venues.find((venue) => venue.id === id) ?? refuse(-1030, '未查到该赛馆');
export const findZone = (world: World, id: number): Zone =>
  world.zones.find((zone) => zone.id === id) ?? refuse(-1030, '未查到该赛区');

export const venuesOf = (world: World, zone: Zone) => world.venues.filter(({ zoneId }) => zoneId === zone.id);

/** The venue or zone that holds a match, if one does. */
export function holderOf(
  world: World,
  { match_level, creator_id }: Pick<Match, 'match_level' | 'creator_id'>,
): Venue | Zone | undefined {
  const circles = { [MatchLevel.union]: world.zones, [MatchLevel.community]: world.venues }[match_level ?? 0] ?? [];
  return circles.find(({ id }) => id === creator_id);
}

export const managersOf = ({ creator, admins }: Circle) => [creator, ...admins];

/** All who belong to it: whoever belongs to a venue belongs to its zone, too. */
export function membersOf(world: World, circle: Venue | Zone): number[] {
  if (isVenue(circle)) return circle.members;
  return [...managersOf(circle), ...venuesOf(world, circle).flatMap(({ members }) => members)];
}

/** Who sees what changes there: its members, and whoever runs the zone of a venue. A match may be of neither. */
export function peopleOf(world: World, circle: Venue | Zone | undefined): number[] {
  if (!circle) return [];
  const zones = world.zones.filter(({ id }) => isVenue(circle) && id === circle.zoneId);
  return [...membersOf(world, circle), ...zones.flatMap(managersOf)];
}

export function roleIn(world: World, circle: Venue | Zone, uid: number): number {
  if (uid === circle.creator) return CircleRole.creator;
  if (circle.admins.includes(uid)) return CircleRole.administrator;
  return membersOf(world, circle).includes(uid) ? CircleRole.member : 0;
}

export function checkManager(circle: Circle, uid: number): void {
  if (!managersOf(circle).includes(uid)) refuse(-1, '只有创建者和管理员才能操作');
}
export function checkCreator({ creator }: Circle, uid: number): void {
  if (creator !== uid) refuse(-1, '只有创建者才能操作');
}

/** Somebody opens a venue, and is its first member. */
export function openVenue(world: World, creator: number, profile: Profile): Venue {
  if (!profile.title.trim()) refuse(-1, '请填写赛馆名称');
  const venue = {
    id: ++world.lastVenueId, // never given twice: phones and messages remember it
    profile,
    creator,
    admins: [],
    members: [creator],
    limit: 500,
    zoneId: null,
    isOpen: false,
    pinnedBy: [],
    since: now(world),
    renamed: 0,
    cards: [],
  };
  world.venues.push(venue);
  return venue;
}

export function edit(circle: Circle, changes: Partial<Profile>): void {
  const profile = { ...circle.profile, ...changes };
  if (!profile.title.trim()) refuse(-1, '名称不能为空');
  if (profile.title !== circle.profile.title) {
    if (circle.renamed) refuse(-1, '名称只能更改一次');
    circle.renamed++;
  }
  circle.profile = profile;
}

export function setPin(circle: Circle, uid: number, isPinned: boolean): void {
  const others = circle.pinnedBy.filter((other) => other !== uid);
  circle.pinnedBy = isPinned ? [...others, uid] : others;
}
