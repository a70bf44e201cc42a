/*
 * Drives the back end in the same process. A phone signs in once, then talks in two ways with the
 * same uid and token: `hall` emits JSON frames on a fake socket, and `http` hands a Request
 * straight to `answerApi`. What comes back on the socket passes through `hear`, which parts
 * answers from unasked news. Both ways decode an answer by the app's own field tables.
 */
import { EventEmitter } from 'node:events';
import type { WebSocket } from 'ws';
import { commands } from '../../src/api/commands.ts';
import { endpoints, type Input } from '../../src/api/endpoints.ts';
import { decode, type Field, type Model } from '../../src/models/fields.ts';
import { formOf } from '../../src/net/form.ts';
import { answerApi } from './api.ts';
import { controls, sockets, type World } from './areas/index.ts';
import { keepTime } from './match/steps.ts';
import type { Operation } from './world/area.ts';
import { addLine } from './world/lines.ts';

type Command = keyof typeof commands;

/**
 * Somebody's phone, without a browser: for tests. It gets what the app would make of an answer, and throws the message of
 * a refusal.
 */
export class TestPhone {
  /** What it has been told in the hall without asking. */
  readonly told: { cmd?: string; params?: object }[] = [];
  readonly uid: number;
  private readonly token: string;
  private replies: { result?: unknown; error?: { message: string } }[] = [];
  /**
   * An emitter with just `send` and `terminate` takes the place of a WebSocket: the phone speaks
   * by emitting 'message', and hears through `send`.
   */
  private readonly socket = Object.assign(new EventEmitter(), {
    send: (frame: string) => this.hear(frame),
    terminate: () => this.socket.emit('close'),
  });

  constructor(
    private readonly world: World,
    tel: string,
  ) {
    const { user_id: uid, token } = controls.signIn(world, tel, `phone-${tel}`);
    this.uid = uid;
    this.token = token;
    const socket = this.socket as unknown as WebSocket;
    addLine(world, socket);
    keepTime(world);
    sockets.hall(world, socket);
    // Comes after `sockets.hall`, since an event emitted before anybody listens is lost.
    this.hall('login', { uid, token });
  }

  hall<K extends Command>(
    name: K,
    params: Model<(typeof commands)[K]['params']>,
  ): Model<(typeof commands)[K]['result']> {
    const { cmd, result } = commands[name];
    this.socket.emit('message', JSON.stringify({ jsonrpc: '2.0', cmd, id: '1', params }), false);
    // Listeners run inside `emit`, so the answer must be there when it returns; a later one counts
    // as 'No answer'. With one question at a time, the fixed id '1' is enough.
    const reply = this.replies.pop();
    if (!reply || reply.error) throw new Error(reply?.error?.message ?? 'No answer');
    return decode(result as Field<never>, reply.result);
  }

  async http<K extends Operation>(
    name: K,
    input: Input<(typeof endpoints)[K]['fields']>,
  ): Promise<Model<(typeof endpoints)[K]['reply']>> {
    const { method, path, reply: record } = endpoints[name];
    const given = Object.entries(input);
    // A GET request cannot have a body, so its input travels in the query, each value as text.
    const query = method === 'GET' ? `?${new URLSearchParams(given.map(([key, value]) => [key, String(value)]))}` : '';
    const form = method === 'GET' ? undefined : await formOf(given);
    const request = new Request(`http://localhost/${path}${query}`, {
      method,
      headers: { 'user-id': String(this.uid), 'user-token': this.token, ...(form && { 'Content-Type': form.type }) },
      body: form?.bytes,
    });
    const reply = await answerApi(this.world, path, request, 'http://localhost/~a');
    const { code, message, data, errorData } = await reply.json();
    // A code of 0, or none, is success. The error carries `code` and `errorData` for tests that
    // look beyond the message.
    if (code) throw Object.assign(new Error(message), { code, errorData });
    return decode(record as Field<never>, data);
  }

  private hear(frame: string): void {
    const told = JSON.parse(frame);
    if (told.id) this.replies.push(told);
    else this.told.push(told);
  }
}
