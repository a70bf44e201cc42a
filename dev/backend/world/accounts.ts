import { randomBytes, randomInt, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import { RealAuth } from '../../../src/common/enums.ts';
import type { UserInfo } from '../../../src/models/account.ts';
import type { World } from '../areas/index.ts';
import { type Caller, refuse } from './area.ts';
import { note, now } from './basics.ts';
import type { Card } from './cards.ts';
import type { Experience } from './experience.ts';
import { endLogin } from './hall_lines.ts';
import type { Person } from './people.ts';

export type User = Profile & {
  /** Salt and hash. Whoever has none logs in by SMS code. */
  password: string | null;
  devices: Device[];
  gameSound: number;
  teammates: { userId: number; since: string }[];
  cards: Card[];
  experience: Experience[];
};

/** What the server tells a user about the own account, as far as it changes. */
type Profile = {
  [K in ProfileKey]: NonNullable<UserInfo[K]>;
};
type ProfileKey =
  | 'user_id'
  | 'area_code'
  | 'tel'
  | 'mnick'
  | 'micon'
  | 'intro'
  | 'language'
  | 'is_set_nickname'
  | 'real_auth'
  | 'real_auth_memo'
  | 'mname'
  | 'id_card'
  | 'id_type'
  | 'id_photo'
  | 'province'
  | 'city';

type Device = {
  device_id: string;
  device_brand: string;
  device_model: string;
  os_name: string;
  os_version: string;
  browser_name?: string;
  login_time: number;
};

export type Session = {
  userId: number;
  deviceId: string;
  /** A device at a playing table logs its player in beside the player's own phone. */
  isSeat: boolean;
  end?: 'expired' | 'replaced';
};

/** Never given twice: whoever comes after a removed user inherits nothing. */
export const nextUserId = (world: World) => ++world.lastUserId;

export const newUser = (user_id: number, area_code: string, tel: string): User => ({
  user_id,
  area_code,
  tel,
  password: null,
  mnick: `牌友${tel.slice(-4)}`,
  micon: '1',
  intro: '',
  language: 3,
  is_set_nickname: 0,
  real_auth: RealAuth.none,
  real_auth_memo: '',
  mname: '',
  id_card: '',
  id_type: 1,
  id_photo: '',
  province: '江苏省',
  city: '南京市',
  devices: [],
  gameSound: 2,
  teammates: [],
  cards: [],
  experience: [],
});

/** The user who asks, or a refusal: nothing that a phone says of itself counts without a valid token. */
export function signedIn(world: World, { token, userId }: Pick<Caller, 'token' | 'userId'>): User {
  const session = sessionOf(world, token);
  const user = world.users.find((other) => other.user_id === userId);
  if (!user || session?.userId !== userId || session.end) return refuse(-1005, '登录信息已过期，请重新登录');
  return user;
}

export const sessionOf = (world: World, token: string | null): Session | undefined =>
  token && Object.hasOwn(world.sessions, token) ? world.sessions[token] : undefined;

/** Logs a user in on a device and answers the token. The phone used before is told that it is logged out. */
export function openSession(world: World, user: User, deviceId: string, { isSeat = false } = {}): string {
  for (const [token, session] of Object.entries(world.sessions)) {
    if (session.userId !== user.user_id || session.isSeat !== isSeat) continue;
    if (session.deviceId === deviceId) delete world.sessions[token];
    else if (!session.end) closeSession(world, token, 'replaced');
  }
  const token = randomBytes(24).toString('base64url');
  world.sessions[token] = { userId: user.user_id, deviceId, isSeat };
  return token;
}

export function closeSession(world: World, token: string, end: 'expired' | 'replaced'): void {
  world.sessions[token].end = end;
  if (end === 'replaced') endLogin(world, token, refusals.replaced);
}

export const refusals = {
  expired: { code: -10001, message: '登录信息已过期' },
  replaced: { code: -10004, message: '账号已在其他设备登录' },
};

/**
 * What a user sees of somebody found by number, or of a frequent teammate. Anybody may search, so the phone number is only
 * enough to recognise. Real names are for matches that show them, and nobody enters those without an own proved name.
 */
export const contactOf = ({ area_code, tel, mnick, mname, micon, real_auth }: Person, seenBy: User) => ({
  area_code,
  tel: `${tel.slice(0, -8)}****${tel.slice(-4)}`,
  mnick,
  mname: seenBy.real_auth === RealAuth.proved ? mname : '',
  micon,
  real_auth,
});

const hash = promisify<string, Buffer, number, Buffer>(scrypt);

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${(await hash(password, salt, 32)).toString('hex')}`;
}

export async function isPassword(user: User, password: string): Promise<boolean> {
  if (!user.password) return false;
  const [salt, wanted] = user.password.split(':').map((part) => Buffer.from(part, 'hex'));
  return timingSafeEqual(await hash(password, salt, 32), wanted);
}

export type SmsCode = { number: string; scene: string; code: string; sentAt: number; wrongTries: number };
const codeLifetime = 300_000;

export function sendCode(world: World, number: string, scene: string): void {
  world.smsCodes = world.smsCodes.filter((other) => other.number !== number || other.scene !== scene);
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  world.smsCodes.push({ number, scene, code, sentAt: now(world), wrongTries: 0 });
  note(world, 'sms', number);
}

export const isUsable = (world: World, { sentAt, wrongTries }: SmsCode) =>
  sentAt + codeLifetime >= now(world) && wrongTries < 5;

/** A code counts once, for its number and purpose. `keep` leaves it for the step that follows. */
export function redeemCode(
  world: World,
  number: string,
  scene: string,
  code: string,
  { keep = false, tooLate = '验证码已失效，请重新获取' } = {},
): void {
  const sent = world.smsCodes.find((other) => other.number === number && other.scene === scene);
  if (!sent || !isUsable(world, sent)) refuse(-1, tooLate);
  if (sent.code !== code) {
    sent.wrongTries++;
    refuse(-1, '验证码错误');
  }
  if (!keep) world.smsCodes = world.smsCodes.filter((other) => other !== sent);
}
