import { TableState, TeamState } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { linesOfMatch } from '../game/lines.ts';
import { lookers, showTable } from '../game/snapshot.ts';
import { type Seat, seatNumbers, seatOf, type Table, takeSeat } from '../game/table.ts';
import { dealSteps, startDeal } from '../game/turns.ts';
import { refuse } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { type Course, type Seating, secondsAt, teamOf, timeAt } from '../world/course.ts';
import { hasten, hoursFrom, nextHour } from '../world/hours.ts';
import { later } from '../world/later.ts';
import { findMatch, isOneTable, listedMatches, type Match } from '../world/matches.ts';
import { clocksOf, pause, resume } from '../world/pause.ts';
import { byTel, findUser, toPlayer } from '../world/people.ts';
import { giveUp, withdraw } from './departures.ts';
import { letIn, signUpByReferee } from './door.ts';
import { announce, tellPause, tellState } from './notices.ts';
import { matchOf, putAway } from './opening.ts';
import { endRound, finishTable, startNextRound, tableToShow } from './rounds.ts';
import { teamSize } from './signup.ts';
import { beginMatch } from './waiting_room.ts';

export type Fate = 'comes late' | 'rests' | 'gives up' | 'is eliminated' | 'is withdrawn';

export const controls = {
  /** All matches, and how far they are. */
  matches: (world: World) =>
    listedMatches(world).map((match) => {
      const { id, title } = match;
      const course: Course | undefined = world.game.courses[id];
      const state = course?.state ?? MatchState.waiting;
      const seconds = course ? secondsAt(world, course) : Math.floor(now(world) / 1000);
      const hours = course ? match : { ...match, ...hoursFrom(match, seconds) };
      return {
        id,
        title,
        state,
        round: course?.rounds.length ?? 0,
        tables: course?.tables.map((table) => table.id) ?? [],
        shownTable: course && tableToShow(world, course)?.id,
        isPaused: Boolean(course?.paused),
        nextHour: state === MatchState.waiting ? nextHour(hours, seconds) : undefined,
      };
    }),

  /**
   * Changes what a match obeys: how many rounds, tribute, level cards, partners, elimination. With `{ users: 4 }` the first
   * four of the `people` have signed up, as long as nobody has asked for the match.
   */
  setMatch(world: World, matchId: number, rules: Partial<Match>) {
    Object.assign(findMatch(world, matchId)!, rules);
  },

  /** What comes next before the first round comes now: people can sign up, and in, or can't any more. */
  goToNextHour(world: World, matchId: number) {
    const { match, course } = matchOf(world, matchId);
    const seconds = secondsAt(world, course);
    const next = nextHour(match, seconds);
    if (next) hasten(match, course, match[next]! - seconds);
  },

  /**
   * Goes on with what comes next: the first round, the end of this one, the next one, and in the end all again. A round
   * seats those who have signed up. Where four choose their seats, whoever looks on gets a free one, or else the first of
   * the `people`. Returns who plays at the shown table.
   */
  goOn(world: World, matchId: number) {
    const { state } = courseIn(world, matchId);
    if (state === MatchState.over) controls.restartMatch(world, matchId);
    else if (state === MatchState.playing) controls.endRound(world, matchId);
    else {
      const table = tableInPlay(world, matchId);
      // Only a single table waits for its first deal. Rounds begin by themselves.
      if (table.phase === TableState.waiting) {
        showTable(world, table);
        startDeal(world, table);
      }
      return playersAt(world, table);
    }
  },

  /** The match as it was before the first deal. Whoever is there comes in anew. */
  restartMatch(world: World, matchId: number) {
    const lines = linesOfMatch(world, courseIn(world, matchId));
    putAway(world, matchId);
    for (const { socket } of lines) socket.terminate();
  },

  /** The time of the round is up, and all its tables hurry to end their deal. */
  endRound(world: World, matchId: number) {
    const course = courseIn(world, matchId);
    if (course.state !== MatchState.playing) return;
    course.until = timeAt(world, course);
    for (const table of course.tables) hurry(world, table);
  },

  /** With the round that is being played; between two rounds, at once. */
  endMatch(world: World, matchId: number) {
    const course = courseIn(world, matchId);
    Object.assign(course, { endsEarly: true, coming: undefined });
    if (course.tables.some(({ phase }) => phase !== TableState.finished)) controls.endRound(world, matchId);
    else endRound(world, findMatch(world, matchId)!, course);
  },

  /** One table ends its round with this deal, and waits for the others. Nothing happens where nobody plays. */
  endTable(world: World, matchId: number) {
    const table = tableOf(world, matchId);
    if (!table || table.phase === TableState.waiting || table.phase === TableState.finished) return;
    if (table.phase !== TableState.settled) dealSteps.playOut(world, table);
    finishTable(world, table);
  },

  pauseMatch(world: World, matchId: number, isPaused: boolean) {
    const course = courseIn(world, matchId);
    for (const clock of clocksOf(course)) (isPaused ? pause : resume)(world, clock);
    tellPause(world, course);
  },

  /** So many seconds of rest after the round that is being played. */
  addRest(world: World, matchId: number, seconds: number) {
    const match = findMatch(world, matchId)!;
    const round = Math.max(1, courseIn(world, matchId).rounds.length);
    match.rest_rule = [
      { round, seconds, minute: 0 },
      ...(match.rest_rule ?? []).filter((rest) => rest.round !== round),
    ];
  },

  /** The seats of the next round are drawn a second time, for the same hour: everybody sits one place further now. */
  drawAgain(world: World, matchId: number) {
    const course = courseIn(world, matchId);
    const turn = ({ uids, ...seating }: Seating) => ({ ...seating, uids: [uids[3], ...uids.slice(0, 3)] });
    course.coming = course.coming?.map((seating) => (seating.isOver ? seating : turn(seating)));
    tellState(world, course);
  },

  /**
   * Something happens to the team of a user: it comes late, with others who are free, and plays from the next round on; it
   * rests in the next round; or it plays no more.
   */
  moveTeam(world: World, matchId: number, tel: string, what: Fate) {
    const { match, course } = matchOf(world, matchId);
    const { user_id } = byTel(world, tel);
    if (what === 'comes late') {
      const free = world.users.filter((user) => user.tel && user.tel !== tel && !teamOf(course, user.user_id));
      const uids = [user_id, ...free.map((user) => user.user_id)].slice(0, teamSize(match));
      signUpByReferee(world, match, course, uids);
      letIn(world, course, [teamOf(course, user_id)!.id]);
      return;
    }
    const team = teamOf(course, user_id) ?? refuse(-1, `${tel} doesn't play in this match`);
    if (what === 'rests') course.resting.push(team.id);
    if (what === 'gives up') giveUp(world, course, team);
    if (what === 'is eliminated') team.out = { state: TeamState.eliminated, round: course.rounds.length };
    if (what === 'is withdrawn') withdraw(world, course, team);
  },

  /** Whoever wants to join is refused with this code, until it is null again. */
  refusePlayers(world: World, matchId: number, code: number | null) {
    courseIn(world, matchId).refusal = code;
  },

  announce: (world: World, matchId: number, content: string) => announce(world, courseIn(world, matchId), content),

  /** People without a team look at this table now, and the controls mean it. They come in anew. */
  showTable(world: World, matchId: number, tableId: number) {
    const course = courseIn(world, matchId);
    course.shownTable = tableId;
    for (const { player, socket } of linesOfMatch(world, course)) if (!teamOf(course, player.uid)) socket.terminate();
  },
};

function hurry(world: World, table: Table): void {
  if (table.phase === TableState.settled) {
    finishTable(world, table);
  } else if (table.phase !== TableState.finished) {
    table.next = [];
    later(world, table, 0, 'playOut');
  }
}

const courseIn = (world: World, matchId: number): Course => matchOf(world, matchId).course;

/** The table that a control means, if the match has begun. */
export const tableOf = (world: World, matchId: number): Table | undefined =>
  tableToShow(world, courseIn(world, matchId));

/** The same, after whatever is left to do before the next deal. */
export function tableInPlay(world: World, matchId: number): Table {
  if (courseIn(world, matchId).state === MatchState.over) putAway(world, matchId);
  const course = courseIn(world, matchId);
  const isFinished = tableOf(world, matchId)?.phase === TableState.finished;
  if (course.state !== MatchState.playing || isFinished) {
    const match = findMatch(world, matchId)!;
    if (isOneTable(match)) {
      fillSeats(world, course.tables[0]);
      beginMatch(world, course.tables[0]);
    } else {
      startNextRound(world, match, course);
    }
  }
  return tableOf(world, matchId) ?? refuse(-1, 'Too few have come');
}

/** Who plays at a table. A phone can sign in as those with a number. The `automatic` ones play by themselves until then. */
export const playersAt = (world: World, table: Table) =>
  (Object.values(table.seats) as Seat[]).map(({ sid, player: { uid, nick }, automatic }) => ({
    sid,
    nick,
    tel: findUser(world, uid)?.tel,
    automatic,
  }));

/** Whoever looks on gets a free seat. Without anybody one user is expected to come; all others play by themselves. */
function fillSeats(world: World, table: Table): void {
  for (const sid of seatNumbers.filter((number) => !table.seats[number])) {
    const [visitor] = lookers(world, table);
    const player = visitor ?? world.users.map(toPlayer).find(({ uid }) => !seatOf(table, uid))!;
    const hasPeople = Object.values(table.seats).some((seat) => !seat?.automatic);
    takeSeat(table, sid, player, { automatic: !visitor && hasPeople });
  }
}
