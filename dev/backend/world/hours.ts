import type { Course } from './course.ts';
import type { Match } from './matches.ts';

const minute = 60;
const hour = 60 * minute;
const day = 24 * hour;

/** What happens before the first round and when: so many seconds before it, unless a match says otherwise. */
const usualHours = {
  entry_time: 14 * day,
  sign_start_time: hour,
  entry_deadline: 30 * minute,
  sign_end_time: 5 * minute,
  start_time: 0,
};

export type Hour = keyof typeof usualHours;
const hours = Object.keys(usualHours) as Hour[];

/** In seconds from the moment when somebody first asks for the match. */
export type Plan = Partial<Record<Hour, number>>;

/** The hours of a match that begins to live now. Without a sign-in everybody who has signed up is there. */
export function hoursFrom({ plan, sign_switch }: Match, now: number): Partial<Record<Hour, number>> {
  if (!plan) return {};
  // What isn't soon comes at a quarter of an hour.
  const after = (seconds: number) =>
    seconds < hour ? now + seconds : Math.ceil((now + seconds) / (15 * minute)) * 15 * minute;
  const start = after(plan.start_time ?? 5 * minute);
  const at = (name: Hour) => (plan[name] === undefined ? start - usualHours[name] : after(plan[name]));
  const planned = Object.fromEntries(hours.map((name) => [name, at(name)]));
  return sign_switch === 2 ? planned : { ...planned, sign_start_time: 0, sign_end_time: 0 };
}

/** What comes next before the first round, if anything does. */
export const nextHour = (match: Match, seconds: number): Hour | undefined =>
  hours.filter((name) => (match[name] ?? 0) > seconds).sort((a, b) => match[a]! - match[b]!)[0];

/** Everything that is still to come before the first round comes so many seconds earlier. */
export function hasten(match: Match, course: Course, seconds: number): void {
  for (const name of hours) if (match[name]) match[name] -= seconds;
  course.until -= seconds * 1000;
  for (const next of course.next) next.at -= seconds * 1000;
}
