/*
 * Keeps the accounts: registering, logging in, changing a password or a phone number, and
 * removing. Users, sessions, SMS codes and seat devices are the shared state that `seed` lays out.
 * Logins by password or code and registrations end in logIn, which remembers the device and then
 * opens a session. Because passwdLogin accepts only remembered devices, a new phone has to come in
 * by SMS code first. A code is asked for with sendSmsCode and later redeemed under the same scene
 * and the same number, as numberOf writes it.
 */
import { VerificationCodeType } from '../../../src/common/enums.ts';
import { ValidatePatterns } from '../../../src/common/validation.ts';
import {
  closeSession,
  hashPassword,
  isPassword,
  isUsable,
  openSession,
  redeemCode,
  type Session,
  type SmsCode,
  sendCode,
  signedIn,
  type User,
} from '../accounts.ts';
import { type Answers, type Caller, refuse } from '../area.ts';
import { serverConfig, userInfo } from '../user_info.ts';
import { now } from './basics.ts';
import type { World } from './index.ts';

const scene = VerificationCodeType;

/** All of them have the password "pemvo123". */
const people = ['南风知意', '老陈爱掼蛋', '小鱼', 'Anna', '雨花台高手', '阿杰', '秦淮河畔', '山城棒棒'];
/**
 * Hashed once while the module loads, and the seeded users share the result.
 */
const password = await hashPassword('pemvo123');

/**
 * Ids and numbers count up together: the first user is 10001 with 13800000001, the eighth 10008
 * with 13800000008. The fields after the spread replace the defaults of newUser.
 */
export const seed = () => ({
  users: people.map((mnick, i) => ({
    ...newUser(10001 + i, '86', String(13800000001 + i)),
    mnick,
    micon: String(i + 1),
    is_set_nickname: 1,
    password,
  })),
  /** By token. */
  sessions: {} as Record<string, Session>,
  smsCodes: [] as SmsCode[],
  /** Devices at playing tables, with the player who sits there. */
  seatDevices: [] as { device_id: string; match_id: number; seat_id: number; userId: number }[],
});

/**
 * An account as it is right after registration, without a password and without known devices. The
 * nickname ends in the last four digits of the number, so 13800000001 becomes 牌友0001.
 */
const newUser = (user_id: number, area_code: string, tel: string): User => ({
  user_id,
  area_code,
  tel,
  password: null,
  mnick: `牌友${tel.slice(-4)}`,
  micon: '1',
  intro: '',
  language: 3,
  is_set_nickname: 0,
  real_auth: 1,
  real_auth_memo: '',
  mname: '',
  id_card: '',
  id_type: 1,
  id_photo: '',
  province: '江苏省',
  city: '南京市',
  vip_level: 0,
  vip_exp: 0,
  vip_expire_time: 0,
  devices: [],
  gameSound: 2,
  teammates: [],
  cards: [],
  expRecords: [],
});

export const answers = {
  preLogin(world, { home, device }) {
    const bound = world.seatDevices.find(({ device_id }) => device_id === device.deviceId);
    // Without a binding this compares with undefined and finds nobody.
    const user = world.users.find(({ user_id }) => user_id === bound?.userId);
    const game_env_config = serverConfig(home);
    // A binding whose player has been removed counts as none, and the device is treated as an
    // ordinary phone.
    if (!bound || !user) return { game_env_config, match_device_bind_status: false };
    // A device at a table is logged in as its player at once, with neither password nor code. The
    // session is marked as a seat's.
    const token = openSession(world, user, bound.device_id, { isSeat: true });
    return {
      game_env_config,
      match_device_bind_status: true,
      match_device_info: { match_id: bound.match_id, seat_id: bound.seat_id, device_id: bound.device_id },
      user_info: userInfo(user, token, home),
    };
  },

  getUserInfo: (world, request) => userInfo(signedIn(world, request), request.token, request.home),

  async passwdLogin(world, { input, device, home }) {
    const user = findUser(world, input);
    // An unknown number and a wrong password get the same message, so this answer doesn't tell
    // which it was.
    if (!user || !(await isPassword(user, input.passwd))) return refuse(-1, '手机号码或密码错误');
    // Seeded users start with no devices, so even the right password is refused until smsCodeLogin
    // or the signIn control has remembered the phone.
    if (!user.devices.some(({ device_id }) => device_id === device.deviceId)) {
      return refuse(-1008, '在新的设备上登录，需要短信验证');
    }
    return logIn(world, user, device, home);
  },

  smsCodeLogin(world, { input, device, home }) {
    redeemCode(world, numberOf(input), scene.verificationCodeLogin, input.sms_code);
    // sendSmsCode gives no login code to an unregistered number, so this mainly meets accounts
    // that went or changed their number after the code was sent.
    return logIn(world, findUser(world, input) ?? refuse(-1, '该手机号码尚未注册'), device, home);
  },

  async phoneNumberRegister(world, { input, device, home }) {
    if (findUser(world, input)) return refuse(-1, '该手机号码已注册');
    // The password is checked before the code is redeemed, so a password that breaks the rules
    // doesn't cost the user the code.
    const newPassword = await hashPassword(checkPassword(input.passwd));
    redeemCode(world, numberOf(input), scene.registerAccount, input.sms_code);
    // One above the highest id in use: with the eight seeded users, the first to register becomes
    // 10009.
    const id = Math.max(...world.users.map(({ user_id }) => user_id)) + 1;
    const user = { ...newUser(id, input.area_code, input.phone_number), password: newPassword };
    world.users.push(user);
    return logIn(world, user, device, home);
  },

  logout(world, request) {
    signedIn(world, request);
    delete world.sessions[request.token!];
    return null;
  },

  // Each scene has its own condition on the number: registered, still free, or the caller's own.
  // `caller` is the request without its input, which is what signedIn needs in the scenes that
  // require a login.
  sendSmsCode(world, { input, ...caller }) {
    const user = findUser(world, input);
    switch (input.scene_id) {
      case scene.verificationCodeLogin:
      case scene.forgetPassword:
        if (!user) return refuse(-1, '该手机号码尚未注册');
        break;
      case scene.registerAccount:
        if (user) return refuse(-1, '该手机号码已注册');
        break;
      case scene.verifyNewPhoneNumber:
        signedIn(world, caller);
        if (user) return refuse(-1, '该手机号码已注册');
        break;
      case scene.verifyOldPhoneNumber:
      case scene.cancelAccount:
        // Compares the user objects themselves, so the number has to belong to the very account
        // that is signed in.
        if (user !== signedIn(world, caller)) return refuse(-1, '手机号码与账号不符');
        break;
      default:
        return refuse(-1, '参数有误：scene_id');
    }
    sendCode(world, numberOf(input), input.scene_id);
    return null;
  },

  async forgotPasswd(world, { input }) {
    // As in registering, an unsuitable password is refused before the code is touched.
    const newPassword = await hashPassword(checkPassword(input.new_passwd));
    redeemCode(world, numberOf(input), scene.forgetPassword, input.sms_code);
    (findUser(world, input) ?? refuse(-1, '该手机号码尚未注册')).password = newPassword;
    return null;
  },

  verifyOldPhoneNumber(world, request) {
    // The code is kept, because changePhoneNumber asks for the same one again in the next step.
    redeemCode(world, numberOf(signedIn(world, request)), scene.verifyOldPhoneNumber, request.input.old_sms_code, {
      keep: true,
    });
    return null;
  },

  changePhoneNumber(world, request) {
    const { input, token, home } = request;
    const user = signedIn(world, request);
    if (findUser(world, input)) return refuse(-1, '该手机号码已注册');
    // The old number's code is first only checked and kept, then the new number's is redeemed, and
    // only then is the old one used up. A typing error in the new code thus leaves the old one
    // valid for another try. All three have to come before the assignment below, as numberOf(user)
    // must still give the old number.
    redeemCode(world, numberOf(user), scene.verifyOldPhoneNumber, input.old_sms_code, { keep: true });
    redeemCode(world, numberOf(input), scene.verifyNewPhoneNumber, input.sms_code);
    redeemCode(world, numberOf(user), scene.verifyOldPhoneNumber, input.old_sms_code);
    Object.assign(user, { area_code: input.area_code, tel: input.phone_number });
    return userInfo(user, token, home);
  },

  removeAccount(world, request) {
    const user = signedIn(world, request);
    redeemCode(world, numberOf(user), scene.cancelAccount, request.input.sms_code);
    world.users = world.users.filter((other) => other !== user);
    // Sessions refer to their user by id, so they are removed along with the account.
    // Object.entries has made its list beforehand, which allows deleting within the loop.
    for (const [token, { userId }] of Object.entries(world.sessions)) {
      if (userId === user.user_id) delete world.sessions[token];
    }
    return null;
  },

  getUserDeviceInfoList: (world, request) =>
    signedIn(world, request).devices.map((device) => ({ ...device, _id: device.device_id, os_name: 'android' })),

  deleteUserDeviceInfo(world, request) {
    const { device_id } = request.input;
    const user = signedIn(world, request);
    user.devices = user.devices.filter((device) => device.device_id !== device_id);
    // Forgetting a device also ends the sessions opened on it. Those on the user's other devices
    // go on.
    for (const [token, session] of Object.entries(world.sessions)) {
      if (session.userId === user.user_id && session.deviceId === device_id) closeSession(world, token, 'expired');
    }
    return null;
  },
} satisfies Partial<Answers>;

export const controls = {
  /** Who could log in, with the password "pemvo123" unless registered by hand. */
  people: ({ users }: World) => users.map(({ user_id, mnick, area_code, tel }) => ({ user_id, mnick, area_code, tel })),

  /** The SMS codes that wait to be used, the newest last. */
  smsCodes: (world: World) => world.smsCodes.filter((code) => isUsable(world, code)),

  /** Logs a user in without a form. A phone that stores the answer is signed in at its next start. */
  signIn(world: World, tel: string, deviceId: string) {
    const user = byTel(world, tel);
    // With the device remembered, a later passwdLogin from it needs no SMS code.
    rememberDevice(world, user, { deviceId });
    return { user_id: user.user_id, token: openSession(world, user, deviceId) };
  },

  /** The user's login has run out: the next thing the phone asks is refused. */
  expireLogin(world: World, tel: string) {
    const user = byTel(world, tel);
    // Sessions that have ended already keep the end they have.
    for (const [token, { userId, end }] of Object.entries(world.sessions)) {
      if (userId === user.user_id && !end) closeSession(world, token, 'expired');
    }
  },

  /** Puts a device at a playing table, with its player; without a player it is an ordinary phone again. */
  bindSeatDevice(world: World, device_id: string, tel: string | null, match_id = 6001, seat_id = 10001) {
    // The old binding goes first, so a device has at most one. Without a number nothing is added,
    // which leaves the device unbound.
    world.seatDevices = world.seatDevices.filter((other) => other.device_id !== device_id);
    if (tel) world.seatDevices.push({ device_id, match_id, seat_id, userId: byTel(world, tel).user_id });
  },
};

const byTel = (world: World, tel: string): User =>
  world.users.find((user) => user.tel === tel) ?? refuse(-1, `Nobody has the number ${tel}`);

type Account = { area_code: string; phone_number: string };

const findUser = (world: World, { area_code, phone_number }: Account) =>
  world.users.find((user) => user.area_code === area_code && user.tel === phone_number);

/** How a phone number is written, whoever names it. */
function numberOf(account: Account | User): string {
  // Codes are sent and redeemed under this text, so both sides must come through here: "86" and
  // "13800000001" give "+86 13800000001". Numbers under 86 need eleven digits starting with 1,
  // others 5 to 15 digits.
  const number = 'tel' in account ? account.tel : account.phone_number;
  const format = account.area_code === '86' ? /^1\d{10}$/ : /^\d{5,15}$/;
  if (!/^\d{1,4}$/.test(account.area_code) || !format.test(number)) return refuse(-1, '手机号码格式不正确');
  return `+${account.area_code} ${number}`;
}

/**
 * Gives the text back unchanged, so that it can stand right inside the call that hashes it.
 */
function checkPassword(text: string): string {
  const [isValid, message] = ValidatePatterns.isValidPassword(text);
  return isValid ? text : refuse(-1, message);
}

function logIn(world: World, user: User, device: Caller['device'], home: string) {
  rememberDevice(world, user, device);
  return userInfo(user, openSession(world, user, String(device.deviceId)), home);
}

function rememberDevice(world: World, user: User, { deviceId, deviceName, deviceModel, osVersion }: Caller['device']) {
  // A phone may leave out its name, model or system version, and the texts here fill the gaps. The
  // login time is in whole seconds, while the world's clock counts milliseconds.
  const device = {
    device_id: String(deviceId),
    device_brand: String(deviceName ?? 'browser'),
    device_model: String(deviceModel ?? ''),
    os_version: String(osVersion ?? ''),
    login_time: Math.trunc(now(world) / 1000),
  };
  // The newest login stands first. A device that comes back replaces its old entry, so each id
  // appears once.
  user.devices = [device, ...user.devices.filter(({ device_id }) => device_id !== device.device_id)];
}
