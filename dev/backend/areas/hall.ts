/*
 * Answers JSON requests that come in over a hall socket. A frame is parsed, its command looked up
 * in the command table, a fault set for that command applied, and the result or error sent back
 * under the request's id. Login and heartbeat are answered here, the other commands by the
 * functions that the caller hands in. A login is stored for the socket, so login has to come
 * first, and its session is looked up again at every later command.
 */
import { setTimeout as wait } from 'node:timers/promises';
import type { WebSocket } from 'ws';
import { type Command, commands } from '../../../src/api/commands.ts';
import { any, decode, entries, type Model, text } from '../../../src/models/fields.ts';
import { refusals, sessionOf, signedIn, type User } from '../world/accounts.ts';
import { checkTexts, Refusal, type Sendable } from '../world/area.ts';
import { faultOf, note } from '../world/basics.ts';
import { loginOf, sendFrame, setLogin } from '../world/hall_lines.ts';
import { linesOf, onMessage } from '../world/lines.ts';
import { codeOf } from '../world/replies.ts';
import type { World } from './index.ts';

type Name = Exclude<keyof typeof commands, 'login' | 'heartbeat'>;

/** What an area answers to the commands of the hall, by their names in the command table. */
export type HallAnswers = {
  [K in Name]: (
    world: World,
    user: User,
    params: Model<(typeof commands)[K]['params']>,
  ) => Result<K> | Promise<Result<K>>;
};
type Result<K extends Name> = Sendable<Model<(typeof commands)[K]['result']>> & object;

export const seed = () => ({
  hall: {
    /** It hears everything and says nothing. */
    isSilent: false,
  },
});

const names = new Map(Object.entries(commands).map(([name, { cmd }]) => [cmd, name as keyof typeof commands]));

const Request = entries({ cmd: text, id: text, params: any });

function readRequest(json: string) {
  try {
    return decode(Request, JSON.parse(json));
  } catch {
    return null;
  }
}

/** The JSON side of the hall: one request a frame, one reply for each. */
export const talk = (answers: HallAnswers) => (world: World, socket: WebSocket) => {
  onMessage(socket, async (data) => {
    const request = readRequest(String(data));
    // 1007 is the WebSocket close code for data that doesn't fit its type. Without a readable id
    // no reply could be matched to the request.
    if (!request) return socket.close(1007);
    const { cmd, id, params } = request;
    const name = names.get(cmd);
    if (name && name !== 'login' && name !== 'heartbeat') note(world, `hall ${cmd}`, String(loginOf(socket)?.userId));
    // The two waits lie on either side of the work: delay puts off running the command, heldBack
    // only the reply to a command that has run. Unknown commands get no fault.
    const { delay, heldBack, reply } = name ? faultOf(world, `hall ${name}`, loginOf(socket)?.userId) : {};
    if (delay) await wait(delay);
    if (reply === 'silence') return;
    if (reply === 'failure') return socket.terminate();
    // An error object or 'rubbish' replaces the answer, so the command doesn't run at all. With
    // 'lost' it runs first, and its changes stay although the reply is missing.
    const frame =
      typeof reply === 'object' ? { error: reply } : reply === 'rubbish' ? { result: {} } : answer(name, params);
    if (reply === 'lost') return socket.terminate();
    const made = frame instanceof Promise ? await frame : frame;
    if (heldBack) await wait(heldBack);
    sendFrame(world, socket, { id, ...made });
  });

  function answer(name: keyof typeof commands | undefined, params: unknown): object | Promise<object> {
    try {
      if (!name) return { error: { code: -1, message: '未知指令' } };
      // Params are decoded before the login is looked at, so malformed ones get their error even
      // on a line that hasn't logged in.
      const given = decode((commands[name] as Command).params, params);
      checkTexts(given);
      if (name === 'login') return logIn(given as Model<typeof commands.login.params>);
      const login = loginOf(socket);
      if (!login) return { error: { code: -1, message: '请先登录' } };
      // A session can end while its line stays open, so having logged in once isn't enough.
      const error = refusal(login);
      if (error) return { error };
      if (name === 'heartbeat') return { result: {} };
      const run = answers[name] as (world: World, user: User, params: unknown) => object;
      const result = run(world, signedIn(world, login), given);
      // The surrounding catch doesn't see a promise that is rejected later, so toError is passed
      // to then as well.
      return result instanceof Promise ? result.then((result) => ({ result }), toError) : { result };
    } catch (cause) {
      return toError(cause);
    }
  }

  function toError(cause: unknown): object {
    if (cause instanceof Refusal) return { error: { code: codeOf(world, cause), message: cause.message } };
    if (cause instanceof TypeError) return { error: { code: -1, message: '参数有误' } };
    throw cause;
  }

  function logIn({ uid, token }: { uid: number; token: string }): object {
    const error = refusal({ userId: uid, token });
    if (error) return { error };
    setLogin(socket, uid, token);
    return { result: {} };
  }

  // Returns something falsy when the session fits. An unknown token and one of another user both
  // count as expired; a session that has ended gives the refusal for its kind of end.
  function refusal({ userId, token }: { userId: number; token: string }) {
    const session = sessionOf(world, token);
    if (session?.userId !== userId) return refusals.expired;
    return session.end && refusals[session.end];
  }
};

export const controls = {
  /** Whose phones are logged in, by user id, and what goes wrong there. */
  hall: (world: World) => ({
    ...world.hall,
    userIds: [...linesOf(world)].flatMap((socket) => loginOf(socket)?.userId ?? []).sort(),
  }),

  /** Ends all hall connections without a word; the app builds new ones. */
  cutHall(world: World) {
    for (const socket of linesOf(world)) if (loginOf(socket)) socket.terminate();
  },
  silenceHall(world: World, isSilent: boolean) {
    world.hall.isSilent = isSilent;
  },
};
