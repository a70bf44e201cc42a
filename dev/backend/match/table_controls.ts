import { TableState } from '../../../src/common/enums.ts';
import type { Message, MessageType, Values } from '../../../src/net/codec.ts';
import { PBClientSetResult } from '../../../src/net/generated/messages.ts';
import { ResultState, type TableHandlers, tableMessages } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { callReferee, type Trouble } from '../game/calls.ts';
import { parseHands } from '../game/deal.ts';
import { gameLines, tellAll } from '../game/lines.ts';
import { type Moment, type MomentName, moments, sameLevel, setMoment } from '../game/moments.ts';
import { playedDeal, resultSteps, setResult } from '../game/real_cards.ts';
import { showTable } from '../game/snapshot.ts';
import type { Table } from '../game/table.ts';
import { playFor, settle, startDeal } from '../game/turns.ts';
import { refuse } from '../world/area.ts';
import { courseOf, timeAt } from '../world/course.ts';
import { findMatch, hasRealCards } from '../world/matches.ts';
import { playersAt, tableInPlay, tableOf } from './controls.ts';

type DealWishes = Partial<Pick<Table, 'seed' | 'wishes'>> & { level?: string };

export const controls = {
  /** How a table stands. */
  lookAtTable: (world: World, matchId: number): Table | undefined => tableOf(world, matchId),

  /** Changes any part of a table, for the next snapshot to show. */
  setTable(world: World, matchId: number, values: Partial<Table>) {
    Object.assign(tableOf(world, matchId)!, values);
  },

  /**
   * Begins a deal without the waiting room, and returns who plays it: free seats are taken as in `goOn`. The `wishes` are
   * cards that the seats are sure to get: ["big big h2", "s5"].
   */
  startDeal(world: World, matchId: number, { level, seed, wishes }: DealWishes = {}) {
    parseHands(wishes ?? []); // throws if there is no such card
    const table = tableInPlay(world, matchId);
    Object.assign(table, seed !== undefined && { seed }, wishes && { wishes }, level && sameLevel(level));
    showTable(world, table);
    startDeal(world, table);
    return playersAt(world, table);
  },

  /** Puts a table into the middle of a deal: into one of the `moments`, or any other. Returns who plays there. */
  goToMoment(world: World, matchId: number, moment: MomentName | Moment) {
    const table = tableInPlay(world, matchId);
    setMoment(world, table, typeof moment === 'string' ? moments[moment] : moment);
    showTable(world, table);
    return playersAt(world, table);
  },

  /** Makes the player of a seat an automatic one, in later deals, too, until the person comes in anew. */
  playFor(world: World, matchId: number, sid: number) {
    const table = tableOf(world, matchId)!;
    playFor(world, table, table.seats[sid]!, { automatic: true });
  },

  moments: (_: World) => Object.entries(moments).map(([name, { about }]) => ({ name, about })),

  /** Ends the deal with the seats in this order, for any result. A disputed one is settled so, as by the referee. */
  endDeal(world: World, matchId: number, finished: number[]) {
    const table = tableInPlay(world, matchId);
    if (hasRealCards(findMatch(world, matchId)!)) table.deal = playedDeal(finished);
    else if (table.phase !== TableState.playing) controls.goToMoment(world, matchId, 'plays');
    table.deal!.finished = finished;
    settle(world, table);
  },

  /** Whoever sits at that seat enters how the deal with real cards has ended, whatever their phone shows. */
  enterResult(world: World, matchId: number, sid: number, finished: number[]) {
    const { seats } = tableOf(world, matchId)!;
    const uidOf = (number: number) => seats[number]!.player.uid;
    const result = new PBClientSetResult({
      state: ResultState.submitted,
      submitUid: uidOf(sid),
      finishUid: finished.map(uidOf),
    });
    setResult(world, tableOf(world, matchId)!, uidOf(sid), result);
  },

  /** Sends a message to everybody at a table, by the name of the operation that deals with it. */
  tellTable<K extends keyof TableHandlers>(
    world: World,
    matchId: number,
    name: K,
    values: Values<Parameters<TableHandlers[K]>[0]>,
  ) {
    const { id, type } = tableMessages[name];
    tellAll(world, tableOf(world, matchId)!, id, new (type as MessageType<Message>)(values));
  },

  /** Any table of a match needs a referee: somebody calls, its score is late, or disputed where it holds real cards. */
  needReferee(world: World, matchId: number, tableId: number, why: Trouble) {
    const match = findMatch(world, matchId)!;
    const table = courseOf(world, { matchId }).tables.find(({ id }) => id === tableId)!;
    if (why === 'calls') callReferee(world, table, table.seats[1]!);
    else if (!hasRealCards(match)) refuse(-1, 'Only tables with real cards enter their scores');
    else if (why === 'disputes') resultSteps.disputeResult(world, table);
    else {
      const minutes = 60_000;
      table.scoredAt = timeAt(world, table) - 12 * minutes;
      for (const next of table.next) next.at += 15 * minutes;
    }
  },

  setGameServer(world: World, values: Partial<Omit<World['game'], 'courses'>>) {
    Object.assign(world.game, values);
  },

  /** Sends raw bytes to everybody who is connected, as a broken server might. */
  sendRawFrame(world: World, bytes: number[]) {
    for (const { socket } of gameLines(world)) socket.send(Uint8Array.from(bytes));
  },
};
