import { KtLocalizations } from '../common/language.ts';

/**
 * Why a request of the HTTP API or of the hall channel failed. The message is in the user's language and the only part
 * that is ever shown. Code 0: a login didn't come about; else the server's own code, with its extra data.
 */
export class ApiError extends Error {
  constructor(
    readonly code: number | null,
    message: string,
    readonly data: unknown = null,
  ) {
    super(message);
  }

  /** What was asked for isn't there, or no longer. */
  get isNotFound(): boolean {
    return this.code === -1030;
  }

  /** The server has understood, and said why not. It may use any code: few are promised. */
  get isRefusal(): boolean {
    return !(this instanceof LostAnswerError) && !this.isAboutLogin;
  }

  /** The password was right, but on this device a code has to follow. */
  get isNewDevice(): boolean {
    return this.code === -1008;
  }

  /** The login has expired or was replaced: a dialog says so, wherever the user is. */
  get isAboutLogin(): boolean {
    return [-99, -1005, -10001, -10003, -10004].includes(this.code ?? 0);
  }
}

/** The request or its answer got lost or was broken: the server may have done what it was asked, or not. */
export class LostAnswerError extends ApiError {
  constructor(message: string) {
    super(-1, message);
  }
}

/** Every other failure becomes the same plain "failed"; what exactly went wrong is no text for a user. */
export async function toApiError(cause: unknown): Promise<ApiError> {
  return cause instanceof ApiError
    ? cause
    : new LostAnswerError((await KtLocalizations.getLocalizations()).requestFailed);
}
