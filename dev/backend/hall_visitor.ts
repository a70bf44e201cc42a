import { EventEmitter } from 'node:events';
import type { WebSocket } from 'ws';
import { commands } from '../../src/api/commands.ts';
import { decode, type Model } from '../../src/models/fields.ts';
import { controls, sockets, type World } from './areas/index.ts';
import { addLine } from './lines.ts';

type Name = keyof typeof commands;

/** Somebody's phone in the hall, and all that it has been told without asking: for tests. */
export class HallVisitor {
  readonly pushes: { cmd?: string; params?: object }[] = [];
  private reply?: { result?: unknown; error?: { message: string } };
  private readonly socket = Object.assign(new EventEmitter(), { send: (frame: string) => this.hear(frame) });

  constructor(world: World, tel: string) {
    const socket = this.socket as unknown as WebSocket;
    addLine(world, socket);
    sockets.hall(world, socket);
    const { user_id: uid, token } = controls.signIn(world, tel, `phone-${tel}`);
    this.ask('login', { uid, token });
  }

  /** What the app would make of the answer, or the message of a refusal. */
  ask<K extends Name>(name: K, params: Model<(typeof commands)[K]['params']>): Model<(typeof commands)[K]['result']> {
    const { cmd, result } = commands[name];
    this.socket.emit('message', JSON.stringify({ jsonrpc: '2.0', cmd, id: '1', params }), false);
    if (this.reply?.error) throw new Error(this.reply.error.message);
    return decode(result, this.reply?.result) as Model<(typeof commands)[K]['result']>;
  }

  private hear(frame: string): void {
    const told = JSON.parse(frame);
    if (told.id) this.reply = told;
    else this.pushes.push(told);
  }
}
