import { pick } from '../../common/language.ts';
import { logger } from '../../common/logger.ts';
import type { View } from '../../common/view.ts';
import { ApiError } from '../../net/api_error.ts';
import { KtLoading } from './KtLoading.tsx';
import { KtToast } from './KtToast.tsx';

/** What a failure says to the user. */
export const errorMessage = (error: unknown) =>
  (error instanceof ApiError && error.message) || pick('请求失败', '請求失敗', 'Failed');

/**
 * A request that the user started: the overlay if it takes a moment, then what follows, or a toast with what went wrong.
 * `onError` answers true for a failure that it deals with itself.
 */
export async function userRequest(
  view: View,
  run: () => Promise<void>,
  { onError }: { onError?: (error: ApiError) => boolean } = {},
): Promise<void> {
  KtLoading.show();
  try {
    await run();
  } catch (error) {
    if (!(error instanceof ApiError)) logger.error('userRequest e: ', error);
    if (view.mounted && !(error instanceof ApiError && onError?.(error))) KtToast.showToast(errorMessage(error));
  } finally {
    KtLoading.hide();
  }
}
