/*
 * Plays through how the result of a deal with real cards is agreed on: one side enters the order
 * in which the players went out, and the other confirms or disputes it. Visitors send their
 * requests to a seeded world under fake timers, and the tests read what each visitor was told. An
 * answer counts only after an entry, and for the same order.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TableState } from '../../../src/common/enums.ts';
import { PBClientSetResult, PBFinalGame, PBTableInfoGuandan } from '../../../src/net/generated/messages.ts';
import { ResultState } from '../../../src/table/model/table_messages.ts';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { realCards } from '../match/seeded_ids.ts';
import { Visitor, waitUntil } from '../visitor.ts';

const { submitted, confirmed, disputed } = ResultState;
let world: World;

beforeEach(() => {
  // The fake clock comes first, so that whatever the world schedules runs on it.
  vi.useFakeTimers();
  world = seedWorld();
  // A second of table time takes 20 ms, so the 10,000 ms waited below are 500 table seconds.
  world.game.speed = 50;
});
afterEach(() => vi.useRealTimers());

/** Those of the first table's players who have come, by their seats. */
function begin(...sids: number[]): Visitor[] {
  controls.goOn(world, realCards);
  const { seats } = controls.lookAtTable(world, realCards)!;
  return sids.map((sid) => new Visitor(world, seats[sid]!.player.uid, realCards));
}

/** As the app says it, or in somebody else's name. */
const say = (person: Visitor, state: number, finishUid: number[], { uid } = person) =>
  person.ask('setResult', { state, finishUid, [state === submitted ? 'submitUid' : 'confirmUid']: uid });

test.each([
  ['confirmed', confirmed],
  ['disputed, and settled by the referee', disputed],
])('a result is entered once and %s once, by those whose part it is', (_, answer) => {
  const people = begin(1, 2, 3, 4);
  const [east, south, west, north] = people;
  const order = [west, north, east, south].map(({ uid }) => uid);
  const other = order.toReversed();
  const opposite = answer === confirmed ? disputed : confirmed;

  // Entering falls to east or west here, and answering to south or north, so south is ignored.
  say(south, submitted, order);
  say(east, answer, order);
  say(east, submitted, order.slice(1));
  // Four entries, but north is there twice and west is missing.
  say(east, submitted, [...order.slice(1), order[1]]);
  say(east, submitted, other, west);
  // The first entry that counts; west's different order after it changes nothing.
  say(east, submitted, order);
  say(west, submitted, other); // at the same moment
  say(west, answer, order);
  say(north, answer, other); // to something that nobody entered
  say(north, opposite, order, south);
  // This settles the answer, so south's opposite one comes too late.
  say(north, answer, order);
  say(south, opposite, order);

  for (const person of people) {
    // The array must match in length too, so the refused attempts may not have left a message.
    expect(person.told.filter((message) => message instanceof PBClientSetResult)).toMatchObject([
      { state: submitted, submitUid: east.uid, finishUid: order },
      { state: answer, confirmUid: north.uid, finishUid: order },
    ]);
  }
  if (answer === disputed) {
    south.ask('tableInfo');
    expect(south.last(PBTableInfoGuandan)).toMatchObject({ state: TableState.disputed, finishUid: order });
    expect(south.last(PBFinalGame)).toBeUndefined();
    // Seats 3, 4, 1, 2 are west, north, east, south: the same order as entered.
    controls.endDeal(world, realCards, [3, 4, 1, 2]);
  }
  expect(east.last(PBFinalGame)).toMatchObject({ uids: order, winuids: [west.uid, east.uid] });
});

test('a pause keeps nobody from entering a result and confirming it, and then the next deal waits', () => {
  const [east, south] = begin(1, 2);
  // Integer keys come in ascending order, so this is the order of seats 1 to 4.
  const order = Object.values(controls.lookAtTable(world, realCards)!.seats).map((seat) => seat!.player.uid);
  controls.pauseMatch(world, realCards, true);
  say(east, submitted, order);
  say(south, confirmed, order);
  expect(east.last(PBFinalGame)).toMatchObject({ uids: order });
  vi.advanceTimersByTime(10_000);
  expect(controls.lookAtTable(world, realCards)).toMatchObject({ game: 1, phase: TableState.settled });
  controls.pauseMatch(world, realCards, false);
  waitUntil(() => controls.lookAtTable(world, realCards)!.game === 2);
});

test('automatic players enter and confirm results, and leave to people what is theirs', () => {
  const [south] = begin(2);
  waitUntil(() => south.last(PBClientSetResult));
  vi.advanceTimersByTime(10_000);
  // Only the entry has come: north is automatic, but doesn't confirm while south is there.
  expect(south.told.filter((message) => message instanceof PBClientSetResult)).toHaveLength(1);
  say(south, confirmed, south.last(PBClientSetResult).finishUid);
  expect(south.last(PBFinalGame)).toBeDefined();

  const west = new Visitor(world, controls.lookAtTable(world, realCards)!.seats[3]!.player.uid, realCards);
  south.ask('leaveTable');
  waitUntil(() => controls.lookAtTable(world, realCards)!.phase === TableState.handGrabbed);
  vi.advanceTimersByTime(10_000);
  expect(west.last(PBClientSetResult)).toBeUndefined();
  // The order of the deal before serves again, as it names the same four players.
  say(west, submitted, south.last(PBFinalGame).uids);
  waitUntil(() => west.last(PBFinalGame));
  expect(west.last(PBClientSetResult)).toMatchObject({ state: confirmed });
});
