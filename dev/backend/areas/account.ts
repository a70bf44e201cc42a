/*
 * Keeps a world's users, sessions and SMS codes, and answers what the app asks about logging in,
 * registering, changing the phone number and leaving. The forms for logging in and registering end
 * in `logIn`, which remembers the device and opens a session. What an SMS has to prove starts with
 * `sendSmsCode`, and the later request hands the code to `redeemCode` with the same scene and the
 * same spelling of the number. `controls` work on the same state without a form.
 */
import { VerificationCodeType } from '../../../src/common/enums.ts';
import { ValidatePatterns } from '../../../src/common/validation.ts';
import {
  closeSession,
  hashPassword,
  isPassword,
  isUsable,
  newUser,
  nextUserId,
  openSession,
  redeemCode,
  type Session,
  type SmsCode,
  sendCode,
  signedIn,
  type User,
} from '../world/accounts.ts';
import { type Answers, type Caller, refuse } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { firstUsers } from '../world/first_users.ts';
import { byTel, findUser } from '../world/people.ts';
import { findDevice } from './devices.ts';
import type { World } from './index.ts';
import { serverConfig, userInfo } from './user_info.ts';

const scene = VerificationCodeType;

export function seed() {
  const users = firstUsers();
  // `lastUserId` starts at the highest id in use. `firstUsers` must name somebody, as the maximum
  // of an empty list is -Infinity.
  return {
    users,
    lastUserId: Math.max(...users.map(({ user_id }) => user_id)),
    /** By token. */
    sessions: {} as Record<string, Session>,
    smsCodes: [] as SmsCode[],
  };
}

export const answers = {
  preLogin(world, { home, device }) {
    const game_env_config = serverConfig(home);
    // `findDevice` only knows devices that are bound. Such a device is logged in to its own
    // account without a password; any other phone just gets the configuration.
    const seat = findDevice(world, String(device.deviceId));
    const account = findUser(world, seat?.account);
    if (!seat || !account) return { game_env_config, match_device_bind_status: false };
    seat.player = undefined; // started again, it waits for one
    const { match_id, seat_id, device_id } = seat;
    return {
      game_env_config,
      match_device_bind_status: true,
      match_device_info: { match_id, seat_id, device_id },
      user_info: userInfo(world, account, openSession(world, account, device_id, { isSeat: true }), home),
    };
  },

  getUserInfo: (world, request) => userInfo(world, signedIn(world, request), request.token, request.home),

  async passwdLogin(world, { input, device, home }) {
    const user = findByPhone(world, input);
    // An unknown number and a wrong password get the same message, so the answer doesn't tell
    // which it was.
    if (!user || !(await isPassword(user, input.passwd))) return refuse(-1, '手机号码或密码错误');
    // The list is filled by `rememberDevice`. After one login by SMS code from this device, the
    // password is enough there.
    if (!user.devices.some(({ device_id }) => device_id === device.deviceId)) {
      return refuse(-1008, '在新的设备上登录，需要短信验证');
    }
    return logIn(world, user, device, home);
  },

  smsCodeLogin(world, { input, device, home }) {
    redeemCode(world, numberOf(input), scene.verificationCodeLogin, input.sms_code);
    return logIn(world, findByPhone(world, input) ?? refuse(-1, '该手机号码尚未注册'), device, home);
  },

  async phoneNumberRegister(world, { input, device, home }) {
    if (findByPhone(world, input)) return refuse(-1, '该手机号码已注册');
    // Hashed before the code is redeemed, so that a password that is refused doesn't use up the
    // code.
    const newPassword = await hashPassword(checkPassword(input.passwd));
    redeemCode(world, numberOf(input), scene.registerAccount, input.sms_code);
    const user = { ...newUser(nextUserId(world), input.area_code, input.phone_number), password: newPassword };
    world.users.push(user);
    return logIn(world, user, device, home);
  },

  logout(world, request) {
    // Refuses callers without a login, so the token is there to be deleted below.
    signedIn(world, request);
    delete world.sessions[request.token!];
    return null;
  },

  sendSmsCode(world, { input, ...caller }) {
    const user = findByPhone(world, input);
    // Each scene has its own condition: logging in and a forgotten password need a registered
    // number, registering and a new number need a free one, and the other two need the caller's
    // own.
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
        // An unknown number gives undefined, which is no signed-in user either, and so is refused
        // here too.
        if (user !== signedIn(world, caller)) return refuse(-1, '手机号码与账号不符');
        break;
      default:
        return refuse(-1, '参数有误：scene_id');
    }
    sendCode(world, numberOf(input), input.scene_id);
    return null;
  },

  async forgotPasswd(world, { input }) {
    const newPassword = await hashPassword(checkPassword(input.new_passwd));
    redeemCode(world, numberOf(input), scene.forgetPassword, input.sms_code);
    // The user is looked up once the code is redeemed, and may be gone by then: the account can
    // have been removed after the code was sent.
    (findByPhone(world, input) ?? refuse(-1, '该手机号码尚未注册')).password = newPassword;
    return null;
  },

  verifyOldPhoneNumber(world, request) {
    // The code is kept because `changePhoneNumber` asks for the same one again.
    redeemCode(world, numberOf(signedIn(world, request)), scene.verifyOldPhoneNumber, request.input.old_sms_code, {
      keep: true,
    });
    return null;
  },

  changePhoneNumber(world, request) {
    const { input, token, home } = request;
    const user = signedIn(world, request);
    if (findByPhone(world, input)) return refuse(-1, '该手机号码已注册');
    // The old number's code is only checked at first. If the new number's code is then refused,
    // the old one still serves for the next try; it is used up once both have passed.
    redeemCode(world, numberOf(user), scene.verifyOldPhoneNumber, input.old_sms_code, {
      keep: true,
      tooLate: '原手机号的验证已过期，请返回重新验证',
    });
    redeemCode(world, numberOf(input), scene.verifyNewPhoneNumber, input.sms_code);
    redeemCode(world, numberOf(user), scene.verifyOldPhoneNumber, input.old_sms_code);
    // Comes last, because `numberOf(user)` above must still give the old number, to which the
    // first code belongs.
    Object.assign(user, { area_code: input.area_code, tel: input.phone_number });
    return userInfo(world, user, token, home);
  },

  removeAccount(world, request) {
    const user = signedIn(world, request);
    redeemCode(world, numberOf(user), scene.cancelAccount, request.input.sms_code);
    world.users = world.users.filter((other) => other !== user);
    // Without this, tokens would remain that lead to a user who no longer exists. `Object.entries`
    // has made its list beforehand, so deleting on the way skips nothing.
    for (const [token, { userId }] of Object.entries(world.sessions)) {
      if (userId === user.user_id) delete world.sessions[token];
    }
    return null;
  },

  getUserDeviceInfoList: (world, request) =>
    signedIn(world, request).devices.map((device) => ({ ...device, _id: device.device_id })),

  deleteUserDeviceInfo(world, request) {
    const { device_id } = request.input;
    const user = signedIn(world, request);
    user.devices = user.devices.filter((device) => device.device_id !== device_id);
    for (const [token, session] of Object.entries(world.sessions)) {
      // Both must match: the user's other devices stay logged in, and so do other users of this
      // device. Callers who name their own device lose their own session.
      if (session.userId === user.user_id && session.deviceId === device_id) closeSession(world, token, 'expired');
    }
    return null;
  },
} satisfies Partial<Answers>;

export const controls = {
  /** Who could log in, with the password "pemvo123" unless registered by hand. Devices have no phone number. */
  people: ({ users }: World) =>
    users.filter(({ tel }) => tel).map(({ user_id, mnick, area_code, tel }) => ({ user_id, mnick, area_code, tel })),

  /** The SMS codes that wait to be used, the newest last. */
  smsCodes: (world: World) => world.smsCodes.filter((code) => isUsable(world, code)),

  /** Logs a user in without a form. A phone that stores the answer is signed in at its next start. */
  signIn(world: World, tel: string, deviceId: string) {
    const user = byTel(world, tel);
    // Otherwise a later login by password from this device would be answered with -1008.
    rememberDevice(world, user, { deviceId });
    return { user_id: user.user_id, token: openSession(world, user, deviceId) };
  },

  /** The user's login has run out: the next thing the phone asks is refused. */
  expireLogin(world: World, tel: string) {
    const user = byTel(world, tel);
    for (const [token, { userId, end }] of Object.entries(world.sessions)) {
      // Sessions that have ended already keep the reason they ended with.
      if (userId === user.user_id && !end) closeSession(world, token, 'expired');
    }
  },
};

type Account = { area_code: string; phone_number: string };

/**
 * The area code counts too: the same digits under two area codes are two different users.
 */
const findByPhone = (world: World, { area_code, phone_number }: Account) =>
  world.users.find((user) => user.area_code === area_code && user.tel === phone_number);

/** How a phone number is written, whoever names it. */
function numberOf(account: Account | User): string {
  // A stored user has `tel` and a request has `phone_number`; the rest is the same for both. Area
  // code 86 and 13800000010 give "+86 13800000010". Numbers of area 86 have eleven digits and
  // begin with 1, others have 5 to 15 digits.
  const number = 'tel' in account ? account.tel : account.phone_number;
  const format = account.area_code === '86' ? /^1\d{10}$/ : /^\d{5,15}$/;
  if (!/^\d{1,4}$/.test(account.area_code) || !format.test(number)) return refuse(-1, '手机号码格式不正确');
  return `+${account.area_code} ${number}`;
}

function checkPassword(text: string): string {
  const [isValid, message] = ValidatePatterns.isValidPassword(text);
  return isValid ? text : refuse(-1, message);
}

function logIn(world: World, user: User, device: Caller['device'], home: string) {
  rememberDevice(world, user, device);
  // The device id becomes text here just as in `rememberDevice`, so `deleteUserDeviceInfo` can
  // match sessions with devices.
  return userInfo(world, user, openSession(world, user, String(device.deviceId)), home);
}

function rememberDevice(world: World, user: User, { deviceId, deviceName, deviceModel, osVersion }: Caller['device']) {
  // `login_time` is in whole seconds, while the world's clock counts milliseconds.
  const device = {
    device_id: String(deviceId),
    device_brand: String(deviceName ?? 'browser'),
    device_model: String(deviceModel ?? ''),
    os_name: 'android',
    os_version: String(osVersion ?? ''),
    login_time: Math.trunc(now(world) / 1000),
  };
  // The latest device comes first, and no id is listed twice: with devices a and b, a login from b
  // gives b, a.
  user.devices = [device, ...user.devices.filter(({ device_id }) => device_id !== device.device_id)];
}
