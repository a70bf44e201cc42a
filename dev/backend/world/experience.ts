import { MatchLevel } from '../../../src/common/enums.ts';
import type { World } from '../areas/index.ts';
import type { User } from './accounts.ts';
import { now } from './basics.ts';
import { push } from './hall_lines.ts';
import type { Match } from './matches.ts';
import { findUser } from './people.ts';
import { sum } from './sum.ts';

/** What brings experience. The task with the same number leads there. */
export const Source = { onlineMatch: 1, realName: 2, gift: 3, hallMatch: 5, venueMatch: 6 } as const;
type Source = (typeof Source)[keyof typeof Source];

export const worth = {
  [Source.onlineMatch]: 50,
  [Source.realName]: 100,
  [Source.hallMatch]: 200,
  [Source.venueMatch]: 50,
};

/** Times are in milliseconds. */
export type Experience = { source: Source; title: string; exp: number; time: number; end: number };

/** When experience ends that was given for good. */
export const forever = Date.parse('2099-12-31T23:59:59+08:00');

/** The experience at which each level begins, and where the last one ends. */
export const steps = [0, 500, 2000, 6000, 20_000];

const day = 86_400_000;
/** For so long experience counts. */
export const month = 30 * day;

/** The experience that still counts at a moment. */
const expAt = ({ experience }: User, moment: number) => sum(experience, ({ exp, end }) => (end > moment ? exp : 0));

/**
 * What a user's experience makes of the membership. Where too much of it has run out, the level stays for one more day, so
 * that it can be earned anew.
 */
export function membershipOf(world: World, user: User) {
  const time = now(world);
  const known = { ...user, experience: user.experience.filter((one) => one.time <= time - day) };
  const most = Math.max(expAt(user, time), expAt(known, time - day));
  const vip_level = steps.slice(1, -1).filter((step) => step <= most).length;
  const ends = user.experience.map(({ end }) => end).sort((a, b) => a - b);
  const end = ends.find((moment) => expAt(user, moment) < steps[vip_level]) ?? forever;
  return {
    vip_level,
    vip_exp: expAt(user, time),
    vip_expire_time: end < forever ? Math.trunc(end / 1000) : 0,
    vip_upgrade_exp: steps[vip_level],
    vip_upgrade_exp_limit: steps[vip_level + 1],
  };
}

export const levelOf = (world: World, user: User) => membershipOf(world, user).vip_level;

/** The user's phones hear of it, and show the new level. */
export function gain(world: World, user: User, source: Source, title: string, exp: number): void {
  const time = now(world);
  user.experience.push({ source, title, exp, time, end: time + month });
  push(world, user.user_id, 'ZTSM_SERVER_API@user_info_update');
}

/** For whoever has played a match to its end. */
export function gainByMatch(world: World, match: Match, uid: number): void {
  const user = findUser(world, uid);
  const source = sourceOf(match);
  if (user) gain(world, user, source, match.title, worth[source]);
}

export function sourceOf({ match_type, match_level }: Pick<Match, 'match_type' | 'match_level'>) {
  if (match_level === MatchLevel.community) return Source.venueMatch;
  return match_type === 1 ? Source.onlineMatch : Source.hallMatch;
}
