import type { WebSocket } from 'ws';
import type { World } from '../areas/index.ts';
import { linesOf } from './lines.ts';
import { has } from './manners.ts';
import { toJson } from './replies.ts';

/** Who has logged in on which hall socket. */
const logins = new WeakMap<WebSocket, { userId: number; token: string }>();

export const loginOf = (socket: WebSocket) => logins.get(socket);
export const setLogin = (socket: WebSocket, userId: number, token: string) => logins.set(socket, { userId, token });

export function sendFrame(world: World, socket: WebSocket, frame: object): void {
  if (!world.hall.isSilent) socket.send(toJson(world, frame));
}

/** Tells something to a user on all phones that are in the hall, for example "ZTSM_SERVER_API@user_info_update". */
export function push(world: World, userId: number, cmd: string, params: object = {}): void {
  if (has(world, 'pushesNothing')) return;
  for (const socket of linesOf(world)) {
    if (logins.get(socket)?.userId === userId) pushTo(world, socket, { cmd, params });
  }
}

/** Says something that nobody has asked for. */
export function pushTo(world: World, socket: WebSocket, frame: object): void {
  const said = has(world, 'pushesTexts') ? JSON.parse(JSON.stringify(frame, numbersAsTexts)) : frame;
  sendFrame(world, socket, said);
  if (has(world, 'pushesTwice')) sendFrame(world, socket, said);
}

const numbersAsTexts = (_: string, value: unknown) => (typeof value === 'number' ? String(value) : value);

/** Says why a login has ended. The socket stays open: closed, the phone would log in again before it has logged out. */
export function endLogin(world: World, token: string, error: { code: number; message: string }): void {
  for (const socket of linesOf(world)) {
    if (logins.get(socket)?.token !== token) continue;
    logins.delete(socket);
    sendFrame(world, socket, { error });
  }
}
