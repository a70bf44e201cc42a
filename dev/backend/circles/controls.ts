import type { World } from '../areas/index.ts';
import { findVenue, findZone, isVenue, openVenue, venuesOf } from '../world/circles.ts';
import { firstPerson } from '../world/people.ts';
import { apply, waitingAt } from './applications.ts';

const isZone = (id: number) => id < 10_000;

export const controls = {
  /** Venues and zones, with how many belong to them and how many want to. */
  circles: (world: World) => ({
    asksRealNames: world.asksRealNames,
    limits: world.limits,
    formatLevels: world.formatLevels,
    circles: [...world.zones, ...world.venues].map((circle) => ({
      id: circle.id,
      title: circle.profile.title,
      members: isVenue(circle) ? circle.members.length : venuesOf(world, circle).length,
      waiting: waitingAt(world, circle).length,
    })),
  }),

  /** Nobody else fits in. */
  fillVenue(world: World, id: number) {
    const venue = findVenue(world, id);
    venue.members.push(...strangersTo(world, id, venue.limit - venue.members.length));
  },

  /** So many people ask to be let into the venue, or as many new venues into the zone. */
  sendRequests(world: World, id: number, count: number) {
    for (const uid of strangersTo(world, id, count)) {
      if (!isZone(id)) {
        apply(world, uid, findVenue(world, id));
        continue;
      }
      const zone = findZone(world, id);
      const title = `第${world.lastVenueId - 100_000}掼蛋馆`;
      apply(world, uid, openVenue(world, uid, { ...zone.profile, title, image: String((uid % 20) + 1) }), zone);
    }
  },

  /** Whoever creates or joins a venue must have proved their name. */
  askRealNames(world: World, isAsked: boolean) {
    world.asksRealNames = isAsked;
  },
};

/** People who neither belong to the venue nor wait there. */
function strangersTo(world: World, id: number, count: number): number[] {
  const known = new Set(isZone(id) ? [] : findVenue(world, id).members);
  for (const { userId } of world.applications) known.add(userId);
  const strangers = [];
  for (let uid = firstPerson + 10_000; strangers.length < count; uid++) if (!known.has(uid)) strangers.push(uid);
  return strangers;
}
