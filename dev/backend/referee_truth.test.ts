/*
 * Tries each change a referee can make together with each thing that may happen meanwhile, once
 * with the request lost and once with the answer lost. The app's own code runs on a test phone
 * whose calls pass through a hook, where `fate` decides what becomes of the next change. A Deed
 * prepares the world, makes the change through the app and looks into the world to see whether it
 * holds. The test then compares that with what the app told its user. The world, `fate` and
 * `isHallSilent` are shared and set anew before each test.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { commands } from '../../src/api/commands.ts';
import { HttpApi } from '../../src/api/http_api.ts';
import { KtWsApi } from '../../src/api/ws_api.ts';
import { BoardMode, TableState } from '../../src/common/enums.ts';
import { LostAnswerError } from '../../src/net/api_error.ts';
import { correctLevels, correctRate, settleDispute } from '../../src/pages/referee/corrections.ts';
import { endCall, pauseTables, resumeTables } from '../../src/pages/referee/interventions.ts';
import { newsOfDispute } from '../../src/pages/referee/table_news.ts';
import { fakePlatform } from '../../src/platform/fake.ts';
import { runAppOn } from './app_phone.ts';
import { controls, seedWorld, type World } from './areas/index.ts';
import { callsReferee } from './game/calls.ts';
import { playedDeal } from './game/real_cards.ts';
import { realDuplicate as match, openPairs } from './match/seeded_ids.ts';
import { TestPhone } from './test_phone.ts';
import { type Clock, courseOf, teamOf } from './world/course.ts';
import { findMatch } from './world/matches.ts';

// Two referees run a match. The line of one loses a request or its answer, and before anybody notices, the other does the same
// or something else. Whatever the first one is told then is compared with this world.

let world: World;
/**
 * These are functions because the world is replaced before each test and its tables change during
 * one.
 */
const course = (matchId = match) => courseOf(world, { matchId });
const table = () => course().tables[0];
/**
 * Undefined while the table has no deal in the first round; the checks below then say that nothing
 * was done.
 */
const deal = () => course().rounds[0].deals.find((one) => one.table === table().id);

/**
 * Calling `make` sends the request for real. A fate that never calls it leaves the world as it
 * was.
 */
type Fate = (make: () => Promise<unknown>) => Promise<unknown>;
/** What becomes of the next change. */
let fate: Fate | undefined;
let isHallSilent = false;

beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  fakePlatform();
  world = seedWorld();
  controls.setManners(world, ['leavesOutFields']);
  controls.setMatch(world, match, { entry_count: 5, per_round_count: 9 });
  controls.setMatch(world, openPairs, { entry_count: 3, referee_list: [10008] });
  controls.goOn(world, match);
  controls.goToNextHour(world, openPairs);
  // A fate that a test did not use up must not strike the next one.
  [fate, isHallSilent] = [undefined, false];

  // Requests whose names begin with "get" pass without using up the fate, so a deed may look
  // things up before its change. The fate is cleared before it runs: what the other referee does
  // meanwhile, and what the app sends again, has to get through.
  runAppOn(new TestPhone(world, '13800000008'), (name, ask) => {
    if (isHallSilent && name in commands) throw new LostAnswerError('lost');
    if (!fate || name.startsWith('get')) return ask();
    const suffer = fate;
    fate = undefined;
    return suffer(ask);
  });
});
afterEach(() => vi.useRealTimers());

type Deed = {
  /** How things stand before. */
  begin?: () => unknown;
  act: () => Promise<unknown>;
  isDone: () => boolean;
  /** Nothing shows whether it was done. */
  isHidden?: boolean;
};

/**
 * A pause with an end of its own does not count, only one that lasts until somebody lifts it.
 */
const stands = ({ paused }: Clock) => Boolean(paused && !paused.until);
const inPlay = () => course().tables.filter(({ phase }) => phase !== TableState.finished);
/**
 * A table that has finished its round counts as not paused, whatever its pause says.
 */
const isPaused = () => inPlay().includes(table()) && stands(table());
const pauseAll = () => controls.pauseMatch(world, match, true);
const endRound = async () => {
  controls.endRound(world, match);
  await vi.advanceTimersByTimeAsync(1000);
};

const call = () => controls.needReferee(world, match, 1, 'calls');
/**
 * The deal is replaced so that the order of finishing is known: seats 1, 3, 2, 4.
 */
const dispute = () => {
  controls.needReferee(world, match, 1, 'disputes');
  table().deal = playedDeal([1, 3, 2, 4]);
};
const endDeal = () => controls.endDeal(world, match, [1, 2, 3, 4]);

/** The only deal of the first table, as a referee sees it. */
async function seenDeal() {
  const { data } = await KtWsApi.getMatchTableGameList(match, 0, 1);
  return { matchId: match, tableId: 1, round: 0, index: 0, game: data![0], isOpen: null };
}
/**
 * Places count from 0 and seats from 1: settle(0, 2, 1, 3) confirms the disputed order 1, 3, 2, 4,
 * while settle(3, 2, 1, 0) turns it into 4, 3, 2, 1. In the same way the news counts round and
 * hand from 1, the deal from 0.
 */
const settle = async (...places: number[]) => {
  const deal = await seenDeal();
  const order = places.map((place) => deal.game.seats_uid_open![place]);
  return settleDispute(deal, order.join(), newsOfDispute(match, { tableid: 1, round: 1, hand: 1 }));
};
/**
 * Looking at the winner is enough, as the two settlements differ in the first place.
 */
const isFirst = (place: number) => deal()?.seats.indexOf(deal()!.order[0]) === place;
/**
 * The rate is given for the team at the second seat, while the deal keeps that of the other side.
 * So 0.33 is stored as 1 - 0.33, and 0.5 looks the same from both sides.
 */
const setRate = async (rate: number) => correctRate(await seenDeal(), teamOf(course(), deal()!.seats[1])!.id, rate);
const setLevels = async (levelUps: number) => {
  const [seen] = await KtWsApi.getMatchLiveTableList(match, 0, { tableIdList: [1] });
  return correctLevels(match, 1, seen, 2, levelUps);
};
const hasLevels = (levelUps: number) => course().rounds[0].seats[0].lvups?.[1] === levelUps;

/**
 * Returns a function, so that nothing is sent before the deed is due.
 */
const cast = (mode: BoardMode) => () => HttpApi.setBoardModeByReferee(match, mode);
const shows = (mode: BoardMode) => () => findMatch(world, match)!.board_mode === mode;

/**
 * Changes to the match in play. Those marked as hidden set a value that may have been there
 * before, so a look at the world cannot tell whether they arrived.
 */
const floor: Record<string, Deed> = {
  'pauses a table': { act: () => pauseTables(match, 1), isDone: isPaused },
  'lets a table go on': { begin: pauseAll, act: () => resumeTables(match, 1), isDone: () => !isPaused() },
  'pauses all': { act: () => pauseTables(match, null), isDone: () => inPlay().every(stands) },
  'lets all go on': {
    begin: pauseAll,
    act: () => resumeTables(match, null),
    isDone: () => !inPlay().some(stands),
  },
  'pauses a rest': { begin: endRound, act: () => pauseTables(match, null), isDone: () => stands(course()) },
  'answers a call': {
    begin: call,
    act: () => endCall(match, 1),
    isDone: () => !callsReferee(table()),
  },
  'confirms a score': { begin: dispute, act: () => settle(0, 2, 1, 3), isDone: () => isFirst(0) },
  'corrects a score': { begin: dispute, act: () => settle(3, 2, 1, 0), isDone: () => isFirst(3) },
  'corrects a rate': { begin: endDeal, act: () => setRate(0.33), isDone: () => deal()?.rate === 1 - 0.33 },
  'keeps a rate': { begin: endDeal, act: () => setRate(0.5), isDone: () => deal()?.rate === 0.5, isHidden: true },
  'corrects levels': { act: () => setLevels(3), isDone: () => hasLevels(3) },
  'keeps levels': { act: () => setLevels(0), isDone: () => hasLevels(0), isHidden: true },
  'casts the ranking': { act: cast(BoardMode.ranking), isDone: shows(BoardMode.ranking) },
  'casts what is usual': {
    begin: cast(BoardMode.ranking),
    act: cast(BoardMode.realTimeStatus),
    isDone: shows(BoardMode.realTimeStatus),
  },
};

const letIn = (...ids: number[]) => HttpApi.matchSignInByReferee(openPairs, ids);
const sendBack = (...ids: number[]) => HttpApi.matchCancelSignInByReferee(openPairs, ids);
/**
 * A team without a note counts as not signed in. The length is checked because `every` would also
 * hold for an empty list.
 */
const areIn = (isIn: boolean, ...ids: number[]) => {
  const teams = course(openPairs).teams.filter(({ id }) => ids.includes(id));
  return teams.length > 0 && teams.every(({ hasSignedIn = false }) => hasSignedIn === isIn);
};
const door: Record<string, Deed> = {
  'lets a team in': { act: () => letIn(1), isDone: () => areIn(true, 1) },
  'lets all in': { act: () => letIn(1, 2, 3), isDone: () => areIn(true, 1, 2, 3) },
  'sends a team back': { begin: () => letIn(1, 2, 3), act: () => sendBack(1), isDone: () => areIn(false, 1) },
  'sends all back': { begin: () => letIn(1, 2, 3), act: () => sendBack(1, 2, 3), isDone: () => areIn(false, 1, 2, 3) },
};

/** What else may happen meanwhile. */
const events: [string, () => unknown][] = [
  ['does nothing', () => {}],
  ['hears a call', call],
  ['sees the table end its round', () => controls.endTable(world, match)],
  ['takes a team out', () => KtWsApi.matchCancelSignup(openPairs, course(openPairs).teams[0].uids[0])],
];

/**
 * Deeds are paired with those of their own group, themselves included, and with the four events.
 * That makes 14 * 18 * 2 = 504 cases for the floor and 4 * 8 * 2 = 64 for the door. Of the other
 * deed only `act` is taken, without its `begin`.
 */
const cases = [floor, door].flatMap((deeds) => {
  const others = [...events, ...Object.entries(deeds).map(([name, { act }]) => [name, act] as const)];
  return Object.entries(deeds).flatMap(([name, deed]) =>
    others.flatMap(([other, meanwhile]) =>
      ['request', 'answer'].map((lost) => [name, lost, other, deed, meanwhile] as const),
    ),
  );
});

test.each(cases)('one %s, and the %s gets lost; the other %s', async (_name, lost, _other, deed, meanwhile) => {
  await deed.begin?.();
  // Set only after `begin`, whose own requests must arrive.
  fate = async (make) => {
    if (lost === 'answer') await make();
    // The async wrapper turns an error thrown at once into a rejection, so that one catch covers
    // both kinds.
    await (async () => meanwhile())().catch(() => {}); // it may be refused
    throw new LostAnswerError('lost');
  };
  const told = await tell(deed.act());
  // Read after the app has answered, since it may have sent the change again by then.
  const isDone = deed.isDone();
  // Word and world must agree in both directions. For a hidden deed only "done" is checked; the
  // app may say "lost" although the change was made.
  if (told === 'done' || !deed.isHidden) expect({ told, isDone }).toEqual({ told: isDone ? 'done' : 'lost', isDone });
});

test('whoever could not learn whether the tables are paused can pause them at once, though the hall is silent', async () => {
  fate = async () => {
    throw new LostAnswerError('lost');
  };
  // The commands in the hall fail as well, so the app has no way to find out how the tables stand.
  isHallSilent = true;
  expect(await tell(pauseTables(match, null))).toBe('lost');
  // The fate was used up by the first try, so this request arrives.
  expect(await tell(pauseTables(match, null))).toBe('done');
  expect(inPlay().every(stands)).toBe(true);
});

test('players wait no longer because a request to go on got lost', async () => {
  pauseAll();
  fate = async () => {
    throw new LostAnswerError('lost');
  };
  const before = Date.now();
  expect(await tell(resumeTables(match, null))).toBe('done');
  expect(inPlay().some(stands)).toBe(false);
  // The fake clock moves in steps of 500 ms in `tell`, so the answer has to come within the first
  // step.
  expect(Date.now() - before).toBeLessThan(1000);
});

/** What somebody hears in the end. */
async function tell(answer: Promise<unknown>): Promise<string> {
  let told = '';
  const hear = (words: string) => {
    told = words;
  };
  answer.then(
    () => hear('done'),
    (failure) => hear(failure.message),
  );
  // Fake time alone does not settle everything: the real wait between the steps lets the event
  // loop turn, so that pending work can go on.
  while (!told) {
    await vi.advanceTimersByTimeAsync(500);
    await wait(0);
  }
  return told;
}
