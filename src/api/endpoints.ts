import { PreLoginData, UserInfo } from '../models/account.ts';
import { any, type Field, list } from '../models/fields.ts';
import { FunctionInfoItemData } from '../models/replies.ts';

/** What a request carries: each field with its kind, "?" where it may be absent. */
type Kinds = { int: number; real: number; text: string; flag: boolean; file: Blob };
export type FieldKind = keyof Kinds | `${keyof Kinds}?`;
export type Fields = Record<string, FieldKind>;

type Optional<F extends Fields> = { [K in keyof F]: F[K] extends `${string}?` ? K : never }[keyof F];
type ValueOf<K> = K extends `${infer Kind extends keyof Kinds}?`
  ? Kinds[Kind] | null
  : K extends keyof Kinds
    ? Kinds[K]
    : never;
export type Input<F extends Fields> = { [K in Exclude<keyof F, Optional<F>>]: ValueOf<F[K]> } & {
  [K in Optional<F>]?: ValueOf<F[K]>;
};

export type Endpoint<F extends Fields = Fields, T = unknown> = {
  method: 'GET' | 'POST';
  path: string;
  fields: F;
  /** What `data` of the reply holds. */
  reply: Field<T>;
  /** False: an expired login is no reason to log the user out. */
  checkToken: boolean;
};

const endpoint =
  (method: 'GET' | 'POST', checkToken = true) =>
  <F extends Fields, T>(path: string, fields: F, reply: Field<T>): Endpoint<F, T> => ({
    method,
    path,
    fields,
    reply,
    checkToken,
  });
const get = endpoint('GET');
const post = endpoint('POST');

/**
 * Every operation of the HTTP API. The app calls them through `HttpApi`; the development back end takes its routes and
 * the checks of what comes in from here.
 */
export const endpoints = {
  getFunctionInfo: get('information/getFunctionInfo', {}, list(FunctionInfoItemData)),

  preLogin: post('users/preLogin', { scene_type: 'int' }, PreLoginData),
  getUserInfo: get('users/getUserInfo', {}, UserInfo),
  logout: endpoint('POST', false)('users/logout', {}, any),
};
