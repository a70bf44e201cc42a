import { seededRandom, shuffled } from '../../../src/cards/index.ts';
import type { Course, Seating } from '../world/course.ts';
import { isTeamOfFour, type Match } from '../world/matches.ts';
import { rank, type Standing } from './ranking.ts';

/** A table of the closed room has the number of the one in the open room, and this. */
const closedRoom = 5000;

type Wishes = {
  /** Numbers of teams that are to have a bye. */
  resting?: number[];
  /** Those that haven't come. */
  absent?: number[];
  /** What was drawn before, for the same round. Only those who have lost their opponents, or have none yet, get other seats. */
  drawn?: Seating[];
};

/**
 * Who sits where in the next round. First the teams meet in the order in which they signed up, and then always two that
 * stand close to each other and haven't met yet. Single players get new partners by lot. Whoever is left over has a bye,
 * the last ones first.
 */
export function drawSeats(
  match: Match,
  course: Pick<Course, 'teams' | 'rounds' | 'seed'>,
  { resting = [], absent = [], drawn = [] }: Wishes = {},
): Seating[] {
  const standings = rank(match, course).filter(({ team }) => !team.out && !absent.includes(team.id));
  const number = course.rounds.length;
  const isSingle = standings.every(({ team }) => team.uids.length === 1);

  const able = new Set(standings.flatMap(({ team }) => (resting.includes(team.id) ? [] : team.uids)));
  const kept = drawn.filter(({ uids }) => uids.every((uid) => able.has(uid)));
  const seated = new Set(kept.flatMap(({ uids }) => uids));
  const others = standings.filter(({ team }) => !seated.has(team.uids[0]));
  const order = isSingle && number ? shuffled(others, seededRandom(course.seed + number)) : others;

  const byes = order.filter(({ team }) => resting.includes(team.id));
  const playing = order.filter((standing) => !byes.includes(standing));
  for (let tooMany = playing.length % (isSingle ? 4 : 2); tooMany > 0; tooMany--) {
    const next = playing.findLastIndex(({ rounds }) => rounds.every(({ opponents }) => opponents.length));
    byes.push(...playing.splice(next, 1)); // -1 is the very last: everybody has rested already
  }

  const groups = isSingle ? inFours(playing) : (pairUp(playing, haveMet) ?? pairUp(playing, () => false)!);
  const free = standings.map((_, i) => i + 1).filter((id) => !kept.some(({ table }) => table === id));
  const seats = [...groups, ...byes.map((bye) => [bye])].flatMap((teams, i) => seat(match, teams, free[i]));
  return [...kept, ...seats].sort((a, b) => (a.table % closedRoom) - (b.table % closedRoom));
}

const inFours = (playing: Standing[]): Standing[][] =>
  playing.length ? [playing.slice(0, 4), ...inFours(playing.slice(4))] : [];

const haveMet = (a: Standing, b: Standing) => a.rounds.some(({ opponents }) => opponents.includes(b.team.id));

/** Each with the next one who may be an opponent. What is left over in the end makes those before look further. */
function pairUp(
  [first, ...others]: Standing[],
  isExcluded: (a: Standing, b: Standing) => boolean,
): Standing[][] | undefined {
  if (!first) return [];
  for (const other of others) {
    if (isExcluded(first, other)) continue;
    const rest = pairUp(
      others.filter((one) => one !== other),
      isExcluded,
    );
    if (rest) return [[first, other], ...rest];
  }
}

/** Partners sit opposite each other. The second pair of a team of four plays the opponents' cards in the closed room. */
function seat(match: Match, standings: Standing[], table: number): Seating[] {
  const isOver = standings.length === 1;
  const teams = standings.map(({ team }) => team.uids);
  if (isOver) teams.push([]);
  const places = (members: number[]) => members.flatMap((member) => teams.map((uids) => uids[member] ?? 0)).slice(0, 4);
  const open = { table, uids: places([0, 1]), isOver };
  if (!isTeamOfFour(match)) return [open];
  teams.reverse();
  return [open, { table: closedRoom + table, uids: places([2, 3]), isOver }];
}
