/*
 * Plays at a match table without a browser, over a fake socket that carries binary frames. The
 * constructor signs in, logs in on the line and joins the table; after that `ask` sends requests,
 * and `hear` collects in `told` the table messages it can decode. Tests move fake time with
 * `waitUntil` and read results with `last`.
 */
import { EventEmitter } from 'node:events';
import { vi } from 'vitest';
import type { WebSocket } from 'ws';
import { parseCards } from '../../src/cards/index.ts';
import type { Message, MessageType, Values } from '../../src/net/codec.ts';
import { Decoder, Encoder } from '../../src/net/frame.ts';
import { PBJoinTableFail, PBLoginState, PBTableCmd } from '../../src/net/generated/messages.ts';
import { type TableRequest, tableMessages, tableRequests } from '../../src/table/model/table_messages.ts';
import { talk } from './areas/game.ts';
import { controls, type World } from './areas/index.ts';
import { practice } from './match/seeded_ids.ts';
import { keepTime } from './match/steps.ts';
import { addLine } from './world/lines.ts';

/**
 * Finds the class for decoding by a message's number. The refusal to join is added by hand under
 * 4098.
 */
const kinds = new Map(Object.values(tableMessages).map(({ id, type }) => [id as number, type]));
kinds.set(4098, PBJoinTableFail);

/** Somebody's phone at the table of a match, and all that it has been told: for tests. */
export class Visitor {
  told: Message[] = [];
  private readonly socket = Object.assign(new EventEmitter(), {
    send: (frame: Uint8Array) => this.hear(frame),
    terminate: () => this.leave(),
  });

  constructor(
    readonly world: World,
    readonly uid: number,
    private readonly matchId = practice,
  ) {
    // The user must already be in the world: for an unknown uid the destructuring throws.
    const { tel } = world.users.find((user) => user.user_id === uid)!;
    const { token } = controls.signIn(world, tel, `phone-${uid}`);
    const socket = this.socket as unknown as WebSocket;
    addLine(world, socket);
    keepTime(world);
    talk(world, socket);
    // The login goes out before the request to join, and both only after `talk` has been given the
    // socket.
    this.send(2, 2, new PBLoginState({ uid, token }));
    this.ask('joinTable');
  }

  /** The latest message of a type. */
  last = <T extends Message>(type: abstract new (...values: never[]) => T) =>
    this.told.findLast((message): message is T => message instanceof type)!;

  ask<K extends keyof typeof tableRequests>(name: K, values?: Values<TableRequest<K>>): void {
    const { id, type } = tableRequests[name];
    const contentData = new (type as MessageType<Message>)(values).toBuffer();
    // A request is wrapped twice: its own bytes become `contentData` of a PBTableCmd that names
    // the match, and `send` puts that into a frame. `hear` unwraps in the opposite order.
    this.send(17, id, new PBTableCmd({ idx: { flag: 11, mid: this.matchId }, contentData }));
  }

  play(cards: string, chipType: number): void {
    this.ask('chipIn', { cards: parseCards(cards), chipType });
  }

  leave(): void {
    this.socket.emit('close');
  }

  private send(main: number, sub: number, message: Message): void {
    this.socket.emit('message', Encoder.gameEncode(main, sub, message.toBuffer()), true);
  }

  private hear(frame: Uint8Array): void {
    const [main, sub, body] = Decoder.gameDecode(frame);
    // Frames with another main number, or a sub number missing from `kinds`, are dropped without
    // an error.
    const type = main === 17 && kinds.get(sub);
    if (type) this.told.push(type.fromBuffer(PBTableCmd.fromBuffer(body).contentData));
  }
}

/** Lets time pass, with fake timers, until something is true. */
export function waitUntil(done: () => unknown): void {
  // The condition is checked before time moves, so nothing passes if it already holds. Otherwise
  // it gives up after 1001 steps of 20 ms, about 20 seconds of fake time.
  for (let ticks = 0; !done(); ticks++) {
    if (ticks > 1000) throw new Error('It never comes');
    vi.advanceTimersByTime(20);
  }
}
