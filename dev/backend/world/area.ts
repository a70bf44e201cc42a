import type { endpoints, Input } from '../../../src/api/endpoints.ts';
import { type LimitedText, textLimits, whyTooLong } from '../../../src/common/text_limits.ts';
import type { Model } from '../../../src/models/fields.ts';
import type { World } from '../areas/index.ts';

export type Operation = keyof typeof endpoints;

/** What one area of the platform answers, by the operation's name in the endpoint table. */
export type Answers = {
  [K in Operation]: (world: World, request: ApiRequest<K>) => Reply<K> | Promise<Reply<K>>;
};

type ApiRequest<K extends Operation = Operation> = Caller & {
  /** Checked: it has the fields and kinds that the endpoint table names. */
  input: Input<(typeof endpoints)[K]['fields']>;
};

export type Caller = {
  token: string | null;
  userId: number | null;
  /** What the phone tells of itself, for example `deviceId`. */
  device: Record<string, unknown>;
  /** The world's own address, without a slash at its end. */
  home: string;
};

type Reply<K extends Operation> = Sendable<Model<(typeof endpoints)[K]['reply']>>;

/** A record as it may be sent: any key may be left out, and a time may be its ISO text. */
export type Sendable<T> = T extends Date
  ? Date | string
  : T extends (infer E)[]
    ? Sendable<E>[]
    : T extends object
      ? { [K in keyof T]?: Sendable<T[K]> }
      : T;

export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly errorData?: unknown,
  ) {
    super(message);
  }
}

/** Refuses texts for others to read that are too long, wherever they stand in what was sent. */
export function checkTexts(sent: unknown, name = ''): void {
  const reason = typeof sent === 'string' && Object.hasOwn(textLimits, name) && whyTooLong(name as LimitedText, sent);
  if (reason) refuse(-1, reason);
  if (typeof sent !== 'object') return;
  for (const [key, part] of Object.entries(sent ?? {})) checkTexts(part, Array.isArray(sent) ? name : key);
}

/** Ends a request with an error that the app shows to its user. */
export function refuse(code: number, message: string, errorData?: unknown): never {
  throw new Refusal(code, message, errorData);
}
