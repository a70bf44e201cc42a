/*
 * Puts a TablePhone into moments of a match and compares the words on its panels with the state of
 * the simulated world. A test is a course, a list of step names that readsTrue looks up in steps
 * and runs one after another on the same Scene. truthOf derives the facts from the world alone,
 * and liesIn holds the phone's text against them in both directions: sayings must be true where
 * they appear, duties must appear when they are due. The first step only sets the moment; after
 * each later one time passes, and then no lie may be left. The clock is fake, so timers run only
 * when a step calls pass.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { KtWsManager } from '../../src/api/ws_manager.ts';
import { seededRandom } from '../../src/cards/deal.ts';
import { DirectionType, TableState, TeamState } from '../../src/common/enums.ts';
import { ApiError } from '../../src/net/api_error.ts';
import { PBTexasSubCmdID as Id, PBJoinTableFail } from '../../src/net/generated/messages.ts';
import { MatchState } from '../../src/table/model/table_messages.ts';
import { controls, seedWorld, type World } from './areas/index.ts';
import { linesAt, linesOfMatch, tell } from './game/lines.ts';
import { unfinishedTables } from './game/snapshot.ts';
import type { Table } from './game/table.ts';
import type { Fate } from './match/controls.ts';
import { cancelSignUp } from './match/door.ts';
import { tellPause } from './match/notices.ts';
import { callOff } from './match/opening.ts';
import { rank } from './match/ranking.ts';
import { correctLevels } from './match/refereeing.ts';
import { duplicate, singles, tournament } from './match/seeded_ids.ts';
import { seatIn } from './match/team_record.ts';
import { TablePhone } from './table_phone.ts';
import { courseOf, teamOf, timeAt } from './world/course.ts';
import { has, type Manner, unkind } from './world/manners.ts';
import { findMatch } from './world/matches.ts';
import { pause } from './world/pause.ts';

// Between two deals, two rounds and after the last one, everybody looks at their phone to learn where to go. Here the app's
// own table goes through such moments, whatever happens in them, and all that it says is compared with this world.

/** Somebody at the table of a match. */
type Scene = { world: World; matchId: number; uid: number; phone: TablePhone };

// What is true, and what a phone may say of it

const chinese = (round: number) => '零一二三四五六七八九'[round];
/**
 * Every phase but finished counts, also the time between two deals.
 */
const isPlaying = ({ phase }: Table) => phase !== TableState.finished;
/** Nobody at the table tells everybody that the last one has ended the round. */
const mayMissEnd = (world: World) => has(world, 'tellsResultsOnce') || has(world, 'forgetsWhoWaits');

/** Where they sit or look on. */
const tableOf = ({ world, uid, ...scene }: Scene) =>
  courseOf(world, scene).tables.find((table) => linesAt(world, table).some(({ player }) => player.uid === uid));

/**
 * Needs a course and a match that exist, so liesIn looks for the course first. Nothing here is
 * read from the phone; otherwise its mistakes would become part of the truth.
 */
function truthOf(scene: Scene) {
  const { world, matchId, uid } = scene;
  const match = findMatch(world, matchId)!;
  const course = courseOf(world, scene);
  const { state, coming, tables, rounds, until } = course;
  const table = tableOf(scene);
  const team = teamOf(course, uid);
  // A withdrawal goes before any other reason to be out. It stays undefined for a team that is
  // still in and for an onlooker, who has no team; isIn tells these two apart.
  const out = team?.isWithdrawn ? 'withdrawn' : team?.out?.state;
  const isOver = state === MatchState.over;
  // The state can still be playing when the last table has finished. Then the round is no longer
  // played, although the match hasn't moved on yet.
  const isPlayed = state === MatchState.playing && tables.some(isPlaying);
  // Seats that are drawn for the coming round go first. Those of the last round count only while
  // it is played; in between there are none, and so neither a seat nor a bye to speak of.
  const seats = coming ?? (isPlayed ? rounds.at(-1)!.seats : []);
  const seating = out ? undefined : seats.find(({ uids }) => uids.includes(uid));
  // A 0 among the uids stands for the missing opponent.
  const hasBye = Boolean(seating?.uids.includes(0));
  // When round 1 has finished at all tables and the state is still playing, round is 一 and
  // nextRound is 二, so a phone may speak of either. The lag is added to the 5 seconds by which a
  // clock may be wrong: 11 where hall and tables are apart, 6 where answers are late, otherwise 5.
  return {
    isOver,
    /** In seconds. */
    lag: isApart(world) ? 6 : Number(has(world, 'answersLate')),
    /** The own team has played its last round, also while others go on. */
    isThrough: isOver || (rounds.length >= match.total_round && table?.phase === TableState.finished),
    isResting: state === MatchState.resting,
    isPaused: Boolean((table && isPlaying(table) ? table : course).paused),
    /** For the hall, a match that is over stands still no more. */
    isPauseTold: Boolean(table) || !isOver,
    round: state === MatchState.playing ? chinese(rounds.length) : '',
    nextRound: isPlayed || isOver ? '' : chinese(rounds.length + 1),
    nextSeat: seating && coming ? DirectionType.getSeatName(seatIn(coming, uid), match.game_type) : '',
    hasBye,
    /** Some servers name opponents only while a round is played. */
    isByeTold: hasBye && (isPlayed || !has(world, 'hidesOpponents')),
    seconds: Math.max(0, (until - timeAt(world, course)) / 1000),
    /** Those that still play the round, or between two own deals that deal. */
    tables: unfinishedTables(course, table),
    /** They play, or look on at cards that are played. */
    isAtTable: isPlayed && !out && (!team || Boolean(table && isPlaying(table))),
    isDealt: isPlayed && !out && Boolean(table && !TableState.isHidden(table.phase)),
    isIn: Boolean(team) && !out,
    out,
    /** Until all have played, nobody knows how they compare. */
    standing: isPlayed ? undefined : rank(match, course).find((standing) => standing.team === team),
    /** The table may have told its result only before others could be compared with it. */
    isIncomplete: mayMissEnd(world),
  };
}
/**
 * Taken from what truthOf returns, so a new fact there can be used in sayings and duties at once.
 */
type Truth = ReturnType<typeof truthOf>;

/**
 * The titles on the score sheet, each with the field of the standing that must equal the number
 * after it. In 总场分：12 the word is 12. The sayings are built from these entries, so another figure
 * needs only a line here.
 */
const figures = {
  当前排名: 'rank',
  总场分: 'fieldPoints',
  总胜轮数: 'wins',
  总积分: 'score',
  总级差分: 'diffScore',
  总升级数: 'lvups',
} as const;

/** When it is true. What stands in brackets is the word in question. */
const sayings: [RegExp, (truth: Truth, word: string) => boolean][] = [
  [/比赛暂停中|继续比赛/, ({ isPaused }) => isPaused],
  [/^(?!比赛暂停中|将在).+/, ({ isDealt }) => !isDealt], // only a pause comes between players and their cards
  [/等待 第(.)轮 结束/, ({ round }, word) => word === round],
  [/等待 第(.)轮 (?:开赛|第)/, ({ nextRound }, word) => word === nextRound],
  [/第 (.) 轮开赛准备/, ({ nextRound }, word) => word === nextRound],
  [/(?:当前座位号: |请移位到 )(\S+)/, ({ nextSeat }, word) => word === nextSeat],
  [/[本一]轮轮空/, ({ hasBye }) => hasBye],
  [/休息中/, ({ isResting }) => isResting],
  [/ (\d+:\d\d) /, ({ isPaused, seconds, lag }, word) => isPaused || Math.abs(secondsIn(word) - seconds) < 5 + lag],
  [/(?:还有|剩余) (\d+) 桌/, ({ tables }, word) => Number(word) === tables],
  [/比赛结束(?!！)/, ({ isThrough }) => isThrough],
  [/您已被退出比赛/, ({ out }) => out === 'withdrawn'],
  [/您已弃权/, ({ out }) => out === TeamState.gaveUp],
  [/您已被淘汰/, ({ out }) => out === TeamState.eliminated],
  ...Object.entries(figures).map(([title, figure]): (typeof sayings)[number] => [
    new RegExp(`${title}[：:] ?([\\d.]+)`),
    ({ standing }, word) => !standing || Number(word) === standing[figure],
  ]),
  [
    /总轮成绩单.*第.轮(?!.*第.轮)[^胜负平]*([胜负平])/,
    ({ standing }, word) => !standing || word === { 1: '胜', '-1': '负', 2: '平' }[standing.rounds.at(-1)!.result],
  ],
  [/总轮成绩单(?!.*总胜轮数)/, ({ isIncomplete }) => isIncomplete],
];

/** And when it must be said. */
const duties: [RegExp, (truth: Truth) => unknown][] = [
  [/比赛暂停中/, ({ isPaused, isPauseTold, isIn }) => isPaused && isPauseTold && isIn],
  [/比赛结束/, ({ isOver, out }) => isOver && !out],
  [/轮开赛准备|等待 第.轮 第|休息中/, ({ nextRound, round, isIn }) => nextRound && !round && isIn],
  [/座位号|请移位到|已晋级/, ({ nextSeat, hasBye, isPaused }) => nextSeat && !hasBye && !isPaused],
  [/轮空/, ({ isByeTold, isPaused }) => isByeTold && !isPaused],
  [/您已被退出比赛/, ({ out }) => out === 'withdrawn'],
  [/您已弃权/, ({ out, isThrough }) => out === TeamState.gaveUp && !isThrough],
  [/./, ({ isAtTable }) => !isAtTable],
];

/**
 * Works for any number of parts: 1:05 gives 0 * 60 + 1 = 1, then 1 * 60 + 5 = 65.
 */
const secondsIn = (clock: string) => clock.split(':').reduce((minutes, part) => minutes * 60 + Number(part), 0);

/**
 * An empty list means that all is well. The entries are sentences, so that a failed test shows
 * what was wrong.
 */
function liesIn(scene: Scene): string[] {
  const { words, seesTable } = scene.phone;
  // Without a course there is no truth to derive, and truthOf would fail. The one thing asked of
  // the phone then is to say that the match has ended.
  if (!courseOf(scene.world, scene)) return words.includes('比赛已结束') ? [] : ['The match is called off'];
  const truth = truthOf(scene);
  const untrue = sayings.flatMap(([saying, isTrue]) => {
    // Without a match both are undefined, and a saying that isn't there can't be untrue. The word
    // is undefined, too, where the pattern has no group; those checks don't use it.
    const [said, word] = saying.exec(words) ?? [];
    return said && !isTrue(truth, word) ? `It isn't true that ${said}` : [];
  });
  // The other direction. Silence would pass all sayings, so what the player has to know is
  // demanded here.
  const missing = duties.flatMap(([saying, isDue]) =>
    isDue(truth) && !saying.test(words) ? `Nobody says ${saying}` : [],
  );
  // A hidden table needs its own check, for it may leave no words behind that could be wrong.
  return [...untrue, ...missing, ...(truth.isDealt && !seesTable ? ['There is no table'] : [])];
}

// What happens

type Step = (scene: Scene) => unknown;

/**
 * The async variant lets promises settle between the timers. Answers that arrive through both
 * would otherwise be left hanging.
 */
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

/**
 * Makes a step that moves the viewer's team. It does nothing for an onlooker or after the match,
 * so it can stand in any course.
 */
const team =
  (fate: Fate): Step =>
  ({ world, matchId, uid }) => {
    // Looked up when the step runs, since the steps themselves are made before there is a world.
    const course = courseOf(world, { matchId });
    if (teamOf(course, uid) && course.state !== MatchState.over)
      controls.moveTeam(world, matchId, telOf(world, uid), fate);
  };

/**
 * The user must exist in the world; an unknown uid throws here.
 */
const telOf = (world: World, uid: number) => world.users.find((user) => user.user_id === uid)!.tel;

/**
 * Wraps a step so that it happens while the app is in the background, where setResumed has
 * disposed of the connection to the hall. On waking, the phone has to find out by itself what it
 * missed.
 */
const asleep =
  (happen: Step): Step =>
  async (scene) => {
    scene.phone.setResumed(false);
    // The phone is asleep for a second before anything happens, so that it can't hear of it on the
    // line that is closing.
    await pass(1);
    await happen(scene);
    await pass(2);
    scene.phone.setResumed(true);
  };

/**
 * Passes over a table that is missing or has finished, as there may be no other table, or none of
 * one's own.
 */
const pauseTable = (scene: Scene, table?: Table) => {
  if (!table || !isPlaying(table)) return;
  // The world is changed before it is told. Only the lines at this table are handed on, while a
  // pause of the whole match goes through controls.pauseMatch.
  pause(scene.world, table);
  tellPause(scene.world, courseOf(scene.world, scene), linesAt(scene.world, table));
};

/**
 * The step takes longer than the pause: pauseFor(8) lasts 8 + 6 = 14 seconds. Inside asleep,
 * pauseFor(5) comes to 1 + 5 + 6 + 2 = 14 as well.
 */
const pauseFor =
  (seconds: number): Step =>
  async ({ world, matchId }) => {
    controls.pauseMatch(world, matchId, true);
    await pass(seconds);
    controls.pauseMatch(world, matchId, false);
    await pass(6); // until the players have taken up their cards
  };

/** Hall and tables aren't in step. What one has told takes its time until it is true for the other. */
const isApart = (world: World) => has(world, 'hallIsAhead') || has(world, 'hallIsBehind');

/**
 * The wait applies only once seats are drawn, so that the slower side can catch up before the
 * round begins. The course may be gone when the match was called off, hence the question mark.
 */
const goOn: Step = async ({ world, matchId }) => {
  if (isApart(world) && courseOf(world, { matchId })?.state === MatchState.seated) await pass(15);
  return controls.goOn(world, matchId);
};

/**
 * Each brings a fresh world to one moment, and so stands first in a course. Later ones are built
 * on earlier ones by name: 'the next round' runs 'seats are drawn', which runs 'own table done'. A
 * changed wait in one of them moves all that follow.
 */
const phases = {
  'before the draw': () => {},
  'before the first round': ({ world }) => controls.moveClock(world, 242_000),
  'between two deals'({ world, matchId }) {
    controls.goOn(world, matchId);
    controls.endDeal(world, matchId, [1, 3, 2, 4]);
  },
  async 'own table done'({ world, matchId }) {
    controls.goOn(world, matchId);
    await pass(2);
    // Only one table ends. The round goes on at the others until endRound, and that is the wait
    // this phase is about.
    controls.endTable(world, matchId);
    await pass(4);
  },
  async 'a rest'(scene) {
    // The rest has to be there before the round ends; without it the course would go on to the
    // draw.
    controls.addRest(scene.world, scene.matchId, 600);
    await phases['own table done'](scene);
    controls.endRound(scene.world, scene.matchId);
  },
  async 'seats are drawn'(scene) {
    await phases['own table done'](scene);
    controls.endRound(scene.world, scene.matchId);
    await pass(9);
  },
  async 'the next round'(scene) {
    await phases['seats are drawn'](scene);
    await goOn(scene);
  },
  async 'a bye ahead'(scene) {
    await goOn(scene);
    // Said while the round is still played, so that it is known when endRound leads to the next
    // draw. An onlooker has no team to rest and just sees the gap between two rounds.
    await team('rests')(scene);
    controls.endRound(scene.world, scene.matchId);
    await pass(10);
  },
  async 'a bye'(scene) {
    await phases['a bye ahead'](scene);
    await goOn(scene);
  },
  async out(scene) {
    await goOn(scene);
    // The team goes out during the round, and the round's end follows. The ten seconds give the
    // phone time to hear of both.
    await team('is eliminated')(scene);
    controls.endRound(scene.world, scene.matchId);
    await pass(10);
  },
  async over({ world, matchId }) {
    controls.goOn(world, matchId);
    await pass(2);
    controls.endMatch(world, matchId);
  },
} satisfies Record<string, Step>;

/** They go by. */
const incidents = {
  'nothing happens': () => {},
  'the line is cut': ({ world }) => controls.cutLines(world),
  'the phone sleeps': asleep(() => {}),
  'the graphics get lost': ({ phone }) => phone.loseGraphics(),
  'the app starts anew'({ phone }) {
    // Must come before open, which replaces leave with that of the new game. The old game would
    // then keep polling and never be released. Sign-in and lines stay as they are.
    phone.leave();
    phone.open();
  },
  'the table seems to be full'({ world, ...scene }) {
    // Only a message: the match itself is left alone, so the phone is measured by the same truth
    // as before.
    const refusal = new PBJoinTableFail({ code: 1 });
    for (const line of linesOfMatch(world, courseOf(world, scene)))
      tell(courseOf(world, scene), line, Id.PBTexasSubCmdID_JoinTableFail, refusal);
  },
  async 'the server refuses for a moment'({ world, matchId }) {
    // Refusing starts before the lines are cut, so that the phone already meets it when it tries
    // to come back. null ends it.
    controls.refusePlayers(world, matchId, 1);
    controls.cutLines(world);
    await pass(8);
    controls.refusePlayers(world, matchId, null);
  },
  'a pause ends': pauseFor(8),
  'a pause ends while the phone sleeps': asleep(pauseFor(5)),
  'seats are drawn again': ({ world, matchId }) => controls.drawAgain(world, matchId),
  'a result is corrected'({ world, uid, ...scene }) {
    // Only a seating that was really played has a result. Onlookers, byes and matches without a
    // round are passed over.
    const course = courseOf(world, scene);
    const round = course.rounds.at(-1);
    const seating = round?.seats.find(({ uids }) => uids.includes(uid));
    if (!seating || seating.uids.includes(0)) return; // nobody has played there
    // Then nobody asks any more.
    if (course.state === MatchState.over && (mayMissEnd(world) || has(world, 'hallIsBehind'))) return;
    // Rounds are numbered from 1, so the length of the list is the number of the last one.
    correctLevels(world, course, { table_id: seating.table, round_id: course.rounds.length, position: 1, lvups: 5 });
  },
} satisfies Record<string, Step>;

/** After them, the match isn't the same. */
const turns = {
  'the match is paused': ({ world, matchId }) => controls.pauseMatch(world, matchId, true),
  // The second in between lets the news of the pause arrive first. The new game then starts with a
  // pause that nobody announces to it.
  async 'the app starts anew in a pause'(scene) {
    turns['the match is paused'](scene);
    await pass(1);
    incidents['the app starts anew'](scene);
  },
  'the own table is paused': (scene) => pauseTable(scene, tableOf(scene)),
  'another table is paused': (scene) =>
    pauseTable(
      scene,
      courseOf(scene.world, scene).tables.find((table) => table !== tableOf(scene)),
    ),
  'the team is withdrawn': team('is withdrawn'),
  'the team is withdrawn while the phone sleeps': asleep(team('is withdrawn')),
  'the team gives up': team('gives up'),
  'the team gives up while the phone sleeps': asleep(team('gives up')),
  'the match ends early': ({ world, matchId }) => controls.endMatch(world, matchId),
} satisfies Record<string, Step>;

/** These need a round that is still to begin. */
const earlyTurns = {
  'the sign-up is cancelled'({ world, matchId, uid }) {
    cancelSignUp(world, findMatch(world, matchId)!, courseOf(world, { matchId }), uid);
  },
  'the match is called off'({ world, matchId }) {
    // The match is called off in the name of its creator. Afterwards liesIn finds no course and
    // asks only for the words that the match has ended.
    const match = findMatch(world, matchId)!;
    callOff(world, match, match.creator_user_id);
  },
  'the round begins without the team while the phone sleeps': asleep(async (scene) => {
    // Both the withdrawal and the start fall into one sleep of 1 + 1 + 2 = 4 seconds, so the phone
    // wakes up to a round that it isn't part of.
    await team('is withdrawn')(scene);
    await pass(1);
    controls.goOn(scene.world, scene.matchId);
  }),
} satisfies Record<string, Step>;

/**
 * Not crossed with the phases below. They appear in the courses that are written out and in the
 * random ones.
 */
const troubles = {
  async 'the hall is busy for long'() {
    // Every request to the hall fails for 20 seconds, which covers several turns of the
    // five-second polling in TablePhone.open. The mock has to be taken back, or the later steps
    // would get no answers either.
    const send = vi.spyOn(KtWsManager, 'send').mockRejectedValue(new ApiError(-7, '系统繁忙'));
    await pass(20);
    send.mockRestore();
  },
  /** What it answers was true eight seconds ago. */
  async 'the next part begins, and the hall is slow'(scene) {
    // Kept before the spy takes its place; otherwise the replacement would call itself.
    const { send } = KtWsManager;
    const slowly = vi.spyOn(KtWsManager, 'send').mockImplementation(async (...request) => {
      const answer = await send.apply(KtWsManager, request);
      await new Promise((resolve) => setTimeout(resolve, 8000));
      return answer;
    });
    // Longer than the delay of eight seconds, so late answers are already on their way in when the
    // next part begins. The 20 seconds after it let those arrive that were asked for around the
    // change.
    await pass(10);
    await progress['the next part begins'](scene);
    await pass(20);
    slowly.mockRestore();
  },
  'the last draw is told once more'({ world, matchId }) {
    // With two rounds begun, the message names round 1, which is long over. With a single one it
    // would name round 0, so nothing is sent.
    const { rounds } = courseOf(world, { matchId });
    const draw = { matchState: MatchState.seated, matchStateTimeEnd: 30, currentRound: rounds.length - 1 };
    if (rounds.length > 1) controls.tellTable(world, matchId, 'onMatchStateChangeNotifyMsg', draw);
  },
} satisfies Record<string, Step>;

/** So it goes on by itself. */
const progress = {
  'the next part begins': (scene) => courseOf(scene.world, scene).state !== MatchState.over && goOn(scene),
  'a minute passes': (scene) => watchTables(scene, 60),
} satisfies Record<string, Step>;

// Each phase with each turn. All else changes with them, so that any two meet.

const formats = { 'with a partner': tournament, alone: singles, 'in a duplicate': duplicate };
type Format = keyof typeof formats;

/**
 * All groups share one set of names. A name used twice would silently be replaced by the later
 * group.
 */
const steps: Record<string, Step> = { ...phases, ...incidents, ...progress, ...turns, ...earlyTurns, ...troubles };
/**
 * Starts again at the front when the number is too large: number 7 in a list of 5 gives the entry
 * at index 2.
 */
const at = <T>(number: number, all: T[]): T => all[number % all.length];

/**
 * Phase 'a rest' (i = 4) with 'the own table is paused' (j = 2) gives 6: the incident at index 6,
 * 'the server refuses for a moment', the format at 6 % 3 = 0, 'with a partner', and a kind server.
 * A new entry in the middle of a group shifts the pairs after it.
 */
const players = Object.keys(phases).flatMap((phase, i) => {
  const isEarly = phase === 'before the first round';
  return Object.keys({ ...turns, ...(isEarly && earlyTurns) }).map((turn, j) => {
    const format = at(i + j, Object.keys(formats) as Format[]);
    return [
      phase,
      at(i + j, Object.keys(incidents)),
      turn,
      `a player ${format}`,
      at(i + j, ['kind', 'unkind']),
      format,
    ] as const;
  });
});
/**
 * One test for each phase, with turns that need no team of one's own. The incident is moved on by
 * one, so the first phase gets 'the line is cut'.
 */
const onlookers = Object.keys(phases).map((phase, i) => {
  const turn = at(i, ['another table is paused', 'the match ends early']);
  return [
    phase,
    at(i + 1, Object.keys(incidents)),
    turn,
    'an onlooker',
    at(i, ['kind', 'unkind']),
    'with a partner',
  ] as const;
});

// The same start time and the same random numbers for each test, so that a failure can be
// repeated.
beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  vi.spyOn(Math, 'random').mockImplementation(seededRandom(1));
});
// Intervals that are still set on the fake clock, such as the one in the constructor of
// TablePhone, end with it.
afterEach(() => void vi.useRealTimers());

// Without the code that is promised, nobody could tell that a match is gone.
const allUnkind = unkind({ but: ['refusesInOwnWay'] });

// The title uses the first five values; the sixth, the format, is only handed on.
test.each([...players, ...onlookers])(
  '%s: %s, then %s. What %s reads is true, on a server that is %s',
  (phase, incident, turn, who, manner, format) =>
    readsTrue(format, who === 'an onlooker' ? 10007 : 10001, manner === 'unkind' ? allUnkind : [], [
      phase,
      incident,
      turn,
    ]),
);

// A refusal isn't an answer that the match is gone. If the phone took it for one and said 比赛结束,
// that would break a saying, since these phases lie before the third and last round.
test.each(['before the first round', 'own table done', 'seats are drawn', 'a rest'])(
  '%s: no match is over because the hall refuses for a while to tell of it',
  (phase) => readsTrue('with a partner', 10001, [], [phase, 'the hall is busy for long']),
);

// Courses written out because they need a certain order. The first value serves only the title.
test.each<[string, Format, Manner[], string[]]>([
  ['between two deals', 'in a duplicate', [], ['between two deals', 'a minute passes']],
  ['between two deals', 'in a duplicate', allUnkind, ['between two deals', 'a minute passes']],
  [
    'while others end the round',
    'in a duplicate',
    ['hallIsBehind'],
    ['own table done', ...Array(4).fill('a minute passes')],
  ],
  ['after the last deal', 'alone', ['hallIsBehind'], ['between two deals', 'a minute passes', 'the match ends early']],
  ['after the match', 'with a partner', [], ['own table done', 'the match ends early', 'a result is corrected']],
  ['in a bye', 'with a partner', [], ['a bye ahead', 'the next part begins, and the hall is slow']],
  ['in the middle of a deal', 'with a partner', [], ['the next round', 'the last draw is told once more']],
])('%s: what a player %s reads is true (%j, %j)', (_, format, manners, course) => {
  // beforeEach has already put a mock in place, and the next one sets the seeded numbers again.
  vi.mocked(Math.random).mockReturnValue(0); // phones ask the hall as early as they can
  return readsTrue(format, 10001, manners, course);
});

/** Any course that a match can take, on any server. The hall may be some seconds ahead of the tables, or behind them. */
test.each(Array.from({ length: Number(process.env.COURSES ?? 40) }, (_, i) => i + 1))(
  'what anybody reads in course %i is true',
  async (seed) => {
    // All choices below come from this one generator, so the number in the title brings the same
    // course back. Another call of random in between would change the choices after it.
    const random = seededRandom(seed);
    const one = <T>(all: T[]): T => all[Math.floor(random() * all.length)];
    const someManners = allUnkind.filter(() => random() < 0.3);
    // One of the two is in every course, so isApart holds in all of them, with its wider
    // tolerance.
    const lag = one<Manner[]>([['hallIsAhead'], ['hallIsBehind']]);
    const way = Array.from({ length: 1 + Math.floor(random() * 3) }, () =>
      one([...Object.keys(incidents), ...Object.keys(progress), ...Object.keys(troubles)]),
    );
    // Four to six steps: the phase, one to three from way, a turn and an incident. The early turns
    // are left out, as the phase may be a later one.
    const course = [one(Object.keys(phases)), ...way, one(Object.keys(turns)), one(Object.keys(incidents))];
    await readsTrue(
      one(Object.keys(formats) as Format[]),
      one([10001, 10001, 10007]),
      [...someManners, ...lag],
      course,
    );
  },
);

/**
 * Sets up a match of three rounds on a server with the given manners, signs the phone in and walks
 * through the course. The manners come first, so that they already hold for the first words
 * between phone and server.
 */
async function readsTrue(format: Format, uid: number, manners: Manner[], course: string[]): Promise<void> {
  const world = seedWorld();
  controls.setManners(world, manners);
  const matchId = formats[format];
  const per_round_ready_time = [1, 2].map((round) => ({ round, seconds: 300 }));
  controls.setMatch(world, matchId, {
    entry_count: { 'with a partner': 4, alone: 8, 'in a duplicate': 10 }[format],
    total_round: 3,
    per_round_ready_time,
  });
  const phone = new TablePhone(world, matchId);
  await phone.signIn(telOf(world, uid));
  phone.open();
  await pass(3);
  const scene = { world, matchId, uid, phone };
  // Step 0 is the phase and isn't checked by itself. After each later step there are ten seconds
  // to settle and, where hall and tables are apart, up to five times five more while something is
  // still untrue: 35 at most.
  for (const [i, step] of course.entries()) {
    await steps[step](scene);
    if (!i) continue;
    await watchTables(scene, 10);
    for (let i = 0; i < 5 && isApart(world) && liesIn(scene).length; i++) await pass(5);
    // The message carries the whole course and the words on the phone, enough to run a failed one
    // again.
    expect(liesIn(scene), `${format} ${uid} ${manners} ${course}: ${step}: ${phone.words}`).toEqual([]);
  }
  phone.leave();
}

/**
 * Whoever waits looks at the number of tables that still play. It may be old for a moment, and no longer; or until the phone
 * has asked the hall, where nobody at the table hears that the last one has ended the round.
 */
async function watchTables(scene: Scene, seconds: number): Promise<void> {
  // Counts seconds in a row; one true reading sets it back to 0.
  let oldFor = 0;
  for (let second = 0; second < seconds; second++) {
    await pass(1);
    // Other lies are left to the check in readsTrue, which comes after the wait.
    const lies = liesIn(scene).filter((lie) => /\d 桌/.test(lie));
    const isRoundTold = !mayMissEnd(scene.world) || scene.phone.words.includes('开始下一副牌');
    oldFor = lies.length ? oldFor + 1 : 0;
    // Fails in the seventh second in a row, or in the sixteenth where the end of the round isn't
    // told. A watch of ten seconds can't reach the latter; only a whole minute can.
    if (oldFor > (isRoundTold ? 6 : 15)) expect(lies, scene.phone.words).toEqual([]);
  }
}

test('cards that were hidden by mistake come back with the next turn', async () => {
  const world = seedWorld();
  const matchId = formats['with a partner'];
  const phone = new TablePhone(world, matchId);
  await phone.signIn(telOf(world, 10001));
  phone.open();
  await pass(3);
  controls.goToMoment(world, matchId, 'lastSeconds');
  await pass(1);
  // The table is told of a draw while its cards are still being played, which makes the phone hide
  // them. The world hasn't changed, so the next turn must bring them back.
  controls.tellTable(world, matchId, 'onMatchStateChangeNotifyMsg', { matchState: MatchState.seated });
  await pass(4);
  expect(phone.seesTable).toBe(false);
  await pass(10);
  // The words must be gone as well, for a notice left over would still lie on the cards.
  expect([phone.seesTable, phone.words]).toEqual([true, '']);
  phone.leave();
});

test('a deal that begins a moment before the phone has counted down a pause is not covered by it', async () => {
  const world = seedWorld();
  const matchId = formats.alone;
  const phone = new TablePhone(world, matchId);
  await phone.signIn(telOf(world, 10001));
  phone.open();
  await pass(3);
  const scene = { world, matchId, uid: 10001, phone };
  // The steps are called directly instead of through readsTrue, because the check falls within the
  // countdown, before things have settled.
  await phases['between two deals'](scene);
  await pass(1);
  controls.pauseMatch(world, matchId, true);
  await pass(3);
  controls.pauseMatch(world, matchId, false);
  await pass(1);
  expect(phone.words).toContain('继续比赛');
  // Called on the phone's own table rather than through the server, so that the deal surely begins
  // while the countdown is still shown.
  phone.game.world!.onGameStartMsg();
  await pass(8);
  expect(phone.words).not.toContain('继续比赛');
  phone.leave();
});
