import { useRef } from 'react';
import { pick } from '../../common/language.ts';
import { logger } from '../../common/logger.ts';
import { type StackView, useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtLoading } from './KtLoading.tsx';
import { KtToast } from './KtToast.tsx';

/** What a failure says to the user. */
export const errorMessage = (error: unknown, fallback = pick('请求失败', '請求失敗', 'Failed')) =>
  (error instanceof ApiError && error.message) || fallback;

/** Tells the user of a failure, unless a dialog is about to: the toast would lie over its words. */
export function toastFailure(error: unknown, message = errorMessage(error)): void {
  if (!(error instanceof ApiError && error.isAboutLogin)) KtToast.showToast(message);
}

/** Where a request was started. */
type Place = Pick<StackView, 'entry'>;

type Options = {
  onError?: (error: ApiError) => boolean;
  /** For failures that come without words. */
  fallback?: string;
  /** False: nothing covers the page meanwhile. */
  overlay?: boolean;
};

/**
 * A request that the user started: the overlay if it takes a moment, then what follows, or a toast with what went wrong.
 * Whoever acted hears of it on whatever page is open by then: pages close because others act, too. `onError` answers true
 * for a failure that it deals with itself. Answers whether all went well.
 */
export async function userRequest(
  view: Place,
  run: () => Promise<unknown>,
  { onError, fallback, overlay = true }: Options = {},
): Promise<boolean> {
  const { uid } = read(UserAuthInfo);
  try {
    await (overlay ? underOverlay(view, run) : run());
    return true;
  } catch (error) {
    if (!(error instanceof ApiError)) logger.error('userRequest e: ', error);
    const hasLeft = uid !== null && uid !== read(UserAuthInfo).uid; // and ended the requests along with the login
    if (!hasLeft && !(error instanceof ApiError && onError?.(error)))
      toastFailure(error, errorMessage(error, fallback));
    return false;
  }
}

/**
 * `userRequest` for a component's own buttons: while one runs, further taps start nothing. In a list, `about` says what it
 * is for: others may start a request of their own meanwhile.
 */
export function useUserRequest() {
  const view = useView();
  const running = useRef(new Set<unknown>());
  return async (run: () => Promise<unknown>, { about, ...options }: Options & { about?: unknown } = {}) => {
    if (running.current.has(about)) return false;
    running.current.add(about);
    const success = await userRequest(view, run, options);
    running.current.delete(about);
    return success;
  };
}

/** There is one overlay for all: whoever showed it last takes it away. */
let shows = 0;

/** Covers the app while something runs that takes longer than a moment. What a covered page loads anew keeps nobody. */
export async function underOverlay<T>(view: Place, run: () => Promise<T>): Promise<T> {
  if (stack.isCovered(view.entry)) return run();
  const latest = () => stack.entries.at(-1)?.id ?? 0;
  const before = latest();
  /** The last time that this request showed it; 0 while it doesn't want it. */
  let own = 0;
  const show = (isWanted: boolean) => {
    if (isWanted === Boolean(own)) return;
    if (isWanted) KtLoading.show();
    else if (own === shows) KtLoading.hide();
    own = isWanted ? ++shows : 0;
  };
  // Who goes back instead of waiting can use the page below at once, or answer what the page asks first.
  const follow = () => show(view.entry.mounted && latest() <= before);
  const stop = stack.listen(follow);
  follow();
  try {
    return await run();
  } finally {
    stop();
    show(false);
  }
}
