import { KtEvent } from '../common/events.ts';
import { logger } from '../common/logger.ts';
import { decode } from '../models/fields.ts';
import { LostAnswerError, toApiError } from '../net/api_error.ts';
import { type Headers, httpManager, type Params } from '../net/http.ts';
import type { Endpoint, Fields, Input } from './endpoints.ts';

/** Asks the server and reads its answer. Whatever goes wrong is thrown as an `ApiError`. */
export async function call<F extends Fields, T>(
  endpoint: Endpoint<F, T>,
  input: Input<F>,
  identity?: Headers,
): Promise<T> {
  const { method, path, reply, checkToken } = endpoint;
  const data = await (method === 'GET'
    ? httpManager.get(path, input as Params, { checkToken })
    : httpManager.post(path, input as Params, { checkToken, identity }));
  try {
    return decode(reply, data);
  } catch (cause) {
    logger.error(`[HttpApi] ${path}: `, cause);
    throw await toApiError(cause);
  }
}

/**
 * Changes something on the server; then whatever shows it loads it anew, in this order. So it does after a failure: the
 * server may have done it all the same, or refused because something is no longer as it was shown.
 */
export async function change<F extends Fields, T>(
  endpoint: Endpoint<F, T>,
  input: Input<F>,
  ...reloads: (new () => object)[]
): Promise<T> {
  try {
    return await call(endpoint, input);
  } finally {
    for (const Event of reloads) KtEvent.fire(new Event());
  }
}

/** Changes that may have been made, or may still be: their answers got lost. */
const uncertain = new Set<string>();

/**
 * Makes a change that must neither be made twice nor be called failed when it was made. After a lost answer, `find` asks the
 * server what is true: it answers what the change would have, or nothing if it wasn't made. The next try begins with that
 * question, as the first may have been on its way for long; `name` tells that it is the same change, and `wasTried` that it
 * was tried before the app was closed. A refusal is final.
 */
export async function once<T>(
  name: string,
  ask: () => Promise<T>,
  find: () => Promise<T | undefined>,
  { wasTried = false } = {},
): Promise<T> {
  const made = (answer: T) => {
    uncertain.delete(name);
    return answer;
  };
  const earlier = wasTried || uncertain.has(name) ? await find() : undefined;
  if (earlier !== undefined) return made(earlier);
  try {
    return made(await ask());
  } catch (failure) {
    if (!(failure instanceof LostAnswerError)) throw failure;
    uncertain.add(name);
    const found = await find().catch(() => undefined);
    if (found === undefined) throw failure;
    return made(found);
  }
}

type Making<T> = {
  make: () => Promise<T>;
  /** The numbers of the user's own ones. */
  own: () => Promise<number[]>;
  change: (id: number) => Promise<T>;
  wasTried?: boolean;
};

/**
 * Makes something that the server gives a number, `once`. `before` is the latest of the user's own ones when the form opened;
 * where the answer got lost, the next one is the one that was made, and takes what is in the form now.
 */
export const makeOnce = <T>(
  kind: string,
  before: number | null | undefined,
  { make, own, change, wasTried }: Making<T>,
): Promise<T> =>
  once(
    `${kind} after ${before}`,
    make,
    async () => {
      if (typeof before !== 'number') return undefined;
      const later = (await own()).filter((id) => id > before);
      return later.length ? change(Math.min(...later)) : undefined;
    },
    { wasTried },
  );

/** What was asked for, or nothing if the server says that there is no such thing. A lost answer is still a failure. */
export const unlessRefused = <T>(asked: Promise<T>): Promise<T | undefined> =>
  asked.catch((failure) => {
    if (failure instanceof LostAnswerError) throw failure;
    return undefined;
  });
