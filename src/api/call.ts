import { KtEvent } from '../common/events.ts';
import { logger } from '../common/logger.ts';
import { decode } from '../models/fields.ts';
import { toApiError } from '../net/api_error.ts';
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
    ? httpManager.get(path, input as Params)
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
