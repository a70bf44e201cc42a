/*
 * Turns an HTTP request into an answer of the simulated platform. The path picks an operation from
 * the endpoint table, and a fault set for it may delay, replace or swallow the answer. Otherwise
 * the fields are read as the table demands, the operation's handler works on the world, and its
 * result or refusal goes out in the same envelope.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { endpoints, type FieldKind, type Fields } from '../../src/api/endpoints.ts';
import { answers, type World } from './areas/index.ts';
import { type Caller, checkTexts, type Operation, Refusal, refuse } from './world/area.ts';
import { faultOf, note } from './world/basics.ts';
import { codeOf, toJson } from './world/replies.ts';

type Answer = (world: World, request: unknown) => unknown;

/**
 * The method is no part of the key: if two operations shared a path, the later one would win and
 * the other could not be reached.
 */
const byPath = new Map(Object.entries(endpoints).map(([name, { path }]) => [path, name as Operation]));

/** The HTTP JSON API. Refusals, too, have status 200 and tell in their envelope what is wrong. */
export async function answerApi(world: World, path: string, request: Request, home: string): Promise<Response> {
  const operation = byPath.get(path);
  if (!operation || endpoints[operation].method !== request.method) return new Response(null, { status: 404 });

  const { delay = 0, heldBack = 0, reply } = faultOf(world, operation, request.headers.get('user-id'));
  await wait(delay);
  // A 'lost' reply is noted here and once more by `makeAnswer`, because its operation still runs.
  if (reply) note(world, operation, typeof reply === 'object' ? String(reply.code) : reply);
  // This promise never settles. The handler hasn't run, so the world is unchanged, whereas a
  // 'lost' answer leaves the work done.
  if (reply === 'silence') return new Promise(() => {});
  if (reply === 'failure') return new Response(null, { status: 500 });
  if (reply === 'rubbish') return new Response('<html><title>502 Bad Gateway</title></html>');
  if (typeof reply === 'object') return envelope(world, reply);

  const made = await makeAnswer(world, operation, request, home);
  // Unlike `delay`, this wait comes after the operation has done its work.
  if (heldBack) await wait(heldBack);
  return reply === 'lost' ? new Promise(() => {}) : made;
}

async function makeAnswer(world: World, operation: Operation, request: Request, home: string): Promise<Response> {
  try {
    const input = readInput(endpoints[operation].fields, await givenFields(request));
    // Awaited inside the `try`, so that refusals of asynchronous handlers are caught as well.
    const data = await (answers[operation] as Answer)(world, { ...caller(request.headers), home, input });
    note(world, operation, '0');
    return envelope(world, { data });
  } catch (cause) {
    if (!(cause instanceof Refusal)) throw cause;
    const { message, errorData } = cause;
    const code = codeOf(world, cause, operation);
    note(world, operation, String(code));
    return envelope(world, { code, message, errorData });
  }
}

type Envelope = { code?: number; message?: string; data?: unknown; errorData?: unknown };
const envelope = (world: World, { code = 0, message = '', data = null, errorData = null }: Envelope) =>
  new Response(toJson(world, { code, message, data, errorData }), { headers: { 'content-type': 'application/json' } });

/**
 * `formData()` fails without a content type, so a request without one counts as an empty form.
 */
const givenFields = async (request: Request) =>
  request.method === 'GET'
    ? new URL(request.url).searchParams
    : request.headers.has('content-type')
      ? await request.formData()
      : new FormData();

/** Everything arrives as text or file; the endpoint table says what it must be. */
function readInput(fields: Fields, given: FormData | URLSearchParams): Record<string, unknown> {
  return Object.fromEntries(
    Object.entries(fields).map(([name, kind]) => {
      const value = given.get(name);
      if (value === null && kind.endsWith('?')) return [name, null];
      const read = value === null ? undefined : readers[kind.replace('?', '') as keyof typeof readers](value, name);
      // Readers return undefined for what they can't read. 0, false and empty text get through,
      // and a malformed optional field is refused like a required one.
      return [name, read ?? refuse(-1, `参数有误：${name}`)];
    }),
  );
}

const readers: Record<Exclude<FieldKind, `${string}?`>, (value: string | File, name: string) => unknown> = {
  // With 15 digits at most, the number stays below `Number.MAX_SAFE_INTEGER` and loses nothing.
  int: (value) => (/^-?\d{1,15}$/.test(String(value)) ? Number(value) : undefined),
  real: (value) => (/^-?\d+(\.\d+)?$/.test(String(value)) ? Number(value) : undefined),
  text(value, name) {
    if (typeof value !== 'string') return undefined;
    checkTexts(value, name);
    return value;
  },
  json(value, name) {
    try {
      // Parsed only to be checked: the handler gets the text itself. A refusal by `checkTexts`
      // must pass the `catch`, while a syntax error ends in the general refusal.
      checkTexts(JSON.parse(String(value) || 'null'), name);
      return value;
    } catch (cause) {
      if (cause instanceof Refusal) throw cause;
      return undefined;
    }
  },
  flag: (value) => (value === 'true' ? true : value === 'false' ? false : undefined),
  /** All that is ever sent are pictures. */
  file: (value) => (value instanceof Blob && value.type.startsWith('image/') ? value : undefined),
};

function caller(headers: Headers): Omit<Caller, 'home'> {
  // A missing header gives 0 and a word gives NaN; both end as null, which means nobody.
  const userId = Number(headers.get('user-id'));
  return {
    token: headers.get('user-token'),
    userId: Number.isInteger(userId) && userId > 0 ? userId : null,
    device: readDevice(headers.get('client-device-info')),
  };
}

function readDevice(header: string | null): Caller['device'] {
  try {
    // `Object` turns a JSON null into an empty object, so that reading a property of the device
    // doesn't throw.
    return Object(JSON.parse(decodeURIComponent(header ?? '{}')));
  } catch {
    return refuse(-1, '参数有误：client-device-info');
  }
}
