import { KtEvent } from '../common/events.ts';
import { logger } from '../common/logger.ts';
import { decode } from '../models/fields.ts';
import { ApiError, LostAnswerError, toApiError } from '../net/api_error.ts';
import { type Headers, httpManager, type Params } from '../net/http.ts';
import type { Holder } from '../state/holder.ts';
import { forgetTry, type Trial } from '../state/trial.ts';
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
 * Asks for what a holder shows, and fills it. Answers may overtake each other: an older one doesn't take the place of a
 * newer one. Nor does any that comes after somebody has logged in or out.
 */
export async function fill<H extends Holder, T>(
  holder: H,
  ask: () => Promise<T>,
  take: (answer: T, holder: H) => void,
  { isChange = false }: FillOptions = {},
): Promise<T> {
  const own = session;
  const order = answers.get(holder) ?? { asked: 0, known: 0 };
  answers.set(holder, order);
  const number = ++order.asked;
  const answer = await ask();
  if (session !== own || (number <= order.known && !isChange)) return answer;
  order.known = isChange ? order.asked : number;
  take(answer, holder);
  return answer;
}

export type FillOptions = {
  /** The answer to a change is always news, and what was asked before it isn't any more. */
  isChange?: boolean;
};

/** For each holder, how many answers it has been asked for, and up to which of them it knows what is true. */
const answers = new WeakMap<Holder, { asked: number; known: number }>();

/** Counts logins and log-outs. What was asked before the last of them says nothing about the user of now. */
export let session = 0;
export const beginSession = () => ++session;

/**
 * Changes something on the server; then whatever shows it loads it anew, in this order. So it does after a failure: the
 * server may have done it all the same, or refused because something is no longer as it was shown.
 */
export const change = <F extends Fields, T>(
  endpoint: Endpoint<F, T>,
  input: Input<F>,
  ...reloads: Reload[]
): Promise<T> => call(endpoint, input).finally(() => reload(reloads));

type Reload = new () => object;
const reload = (reloads: Reload[]) => {
  for (const Event of reloads) KtEvent.fire(new Event());
};

/**
 * The same for a change that may be made again without harm, as only the last one counts: a second try is simply sent. After
 * a lost answer `isMade` asks whether things are as wanted, and then nothing has failed.
 */
export const changeTo = <F extends Fields>(
  endpoint: Endpoint<F, unknown>,
  input: Input<F>,
  isMade: () => Promise<boolean>,
  ...reloads: Reload[]
): Promise<unknown> => orMade(call(endpoint, input), isMade).finally(() => reload(reloads));

/** What was asked for, unless only its answer got lost. */
export const orMade = (asked: Promise<unknown>, isMade: () => Promise<boolean>): Promise<unknown> =>
  settle(false, () => asked, asWanted(isMade));

const asWanted = (isMade: () => Promise<boolean>) => async () => (await isMade()) || undefined;

/** Changes that may have been made, or may still be: their answers got lost. */
const uncertain = new Set<string>();

/**
 * Makes a change that must neither be made twice nor be called failed when it was made. After a lost answer, `find` asks the
 * server what is true: it answers what the change would have, or nothing if it wasn't made. The next try begins with that
 * question, as the first may have been on its way for long; `name` tells that it is the same change. A refusal is final.
 */
export async function once<T>(name: string, ask: () => Promise<T>, find: () => Promise<T | undefined>): Promise<T> {
  const answer = await settle(uncertain.has(name), ask, find).catch((failure) => {
    if (failure instanceof LostAnswerError) uncertain.add(name);
    throw failure;
  });
  uncertain.delete(name);
  return answer;
}

async function settle<T>(isRetry: boolean, ask: () => Promise<T>, find: () => Promise<T | undefined>): Promise<T> {
  const earlier = isRetry ? await find() : undefined;
  if (earlier !== undefined) return earlier;
  try {
    return await ask();
  } catch (failure) {
    const made = failure instanceof LostAnswerError ? await find().catch(() => undefined) : undefined;
    if (made === undefined) throw failure;
    return made;
  }
}

/**
 * The same for a `change` that answers nothing: `isMade` asks whether things are as it wants them. What shows it
 * waits for that answer, as a request that got lost may still be on its way.
 */
export async function changeOnce<F extends Fields>(
  endpoint: Endpoint<F, unknown>,
  input: Input<F>,
  isMade: () => Promise<boolean>,
  ...reloads: Reload[]
): Promise<void> {
  const ask = () => call(endpoint, input).then(() => true);
  await once(`${endpoint.path} ${JSON.stringify(input)}`, ask, asWanted(isMade)).finally(() => reload(reloads));
}

type Making = {
  /** Makes it, and answers its number. */
  make: () => Promise<number | null>;
  /** All such things that are the user's own. */
  own: () => Promise<{ id: number; name: string }[]>;
  change: (id: number) => Promise<unknown>;
  /** No other has this name, ever. */
  isUnique?: boolean;
};

/** Whoever goes back to a form while it is sent can send it again: one waits for the other, and finds what was made. */
let last: Promise<unknown> = Promise.resolve();

/**
 * The same for something new that the server numbers. While its form stays open, a second try changes what the first one has
 * made. Whoever opens the form again makes another thing, unless its name tells that it is still the same. The trial knows
 * of it at once, as the form may be left before anything is sent.
 */
export function makeOnce(
  trial: Trial,
  name: string,
  { make, own, change, isUnique = false }: Making,
): Promise<number | null> {
  const isKnown = isUnique && trial.earlier.includes(name);
  const isRetry = isKnown || trial.sent.length > 0;
  trial.sent.unshift(name);
  const latest = async () => Math.max(0, ...(await own()).map(({ id }) => id));
  const isNew = (id: number) => (trial.latest === null ? isUnique : id > trial.latest);
  const making = last.then(async () => {
    if (isKnown) trial.latest = null;
    // It only guards against the rare second one, so nobody waits for it for long.
    else if (!isRetry) trial.latest = await Promise.race([latest(), nothingIn(3000)]).catch(() => null);
    return settle(isRetry, make, async () => {
      const all = (await own()).filter(({ id }) => isNew(id));
      const made = trial.sent.map((sent) => all.find((one) => one.name === sent)).find(Boolean);
      if (made && isRetry) await change(made.id);
      return made?.id;
    });
  });
  last = making.catch((failure) => {
    if (!(failure instanceof LostAnswerError)) forgetTry(trial, name);
  });
  return making;
}

/** For what is good to know, but nothing to wait for. */
export const nothingIn = (milliseconds: number) =>
  new Promise<null>((resolve) => setTimeout(() => resolve(null), milliseconds));

/** What was asked for, or what its refusal tells. A lost answer is still a failure. */
export const orRefusal = <T, Told>(asked: Promise<T>, told: (refusal: ApiError) => Told): Promise<T | Told> =>
  asked.catch((failure) => {
    if (failure instanceof LostAnswerError || !(failure instanceof ApiError)) throw failure;
    return told(failure);
  });

/** Whether a record holds all that was given for it. Codes may have been given as texts, and 0 for none. */
export const holds = (record: object, given: object): boolean =>
  Object.entries(given).every(
    ([key, value]) => value === undefined || plain(record[key as keyof object]) === plain(value),
  );
const plain = (value: unknown) => (Number(value ?? 0) === 0 ? '' : String(value));
