/*
 * Checks who may log in, from which device, and what an account may change or show, by handing
 * requests straight to the backend's `fetch`. `ask` builds a request as a phone would send it,
 * while `controls` reaches into the same world for what a phone can't do: read sent codes, move
 * the clock, finish a face check. Each test starts with new worlds, but its own steps build on one
 * another, so their order counts.
 */
import { beforeEach, expect, test } from 'vitest';
import { endpoints } from '../../src/api/endpoints.ts';
import { VerificationCodeType as scene } from '../../src/common/enums.ts';
import { controls } from './areas/index.ts';
import { createBackend } from './index.ts';
import { Worlds } from './worlds.ts';

const account = { area_code: '86', phone_number: '13800000001' };
/**
 * Looks at the code and the message alone; other fields of the answer may change freely.
 */
const refused = (message: string) => expect.objectContaining({ code: -1, message });

let worlds: Worlds;
let backend: ReturnType<typeof createBackend>;
// Codes, logins and known devices live in the worlds, so a shared one would let one test decide
// the next.
beforeEach(() => {
  worlds = new Worlds();
  backend = createBackend(worlds);
});
/**
 * Must name the same world as `~a` in the address that `ask` uses, or `controls` would act on
 * another one. It is a function because `worlds` is replaced before each test.
 */
const world = () => worlds.get('a');

/** One phone's request; `login` is what `signIn` answers. */
async function ask(
  operation: keyof typeof endpoints,
  fields: Record<string, string> = {},
  { login = {} as { user_id?: number; token?: string }, device = 'd1' } = {},
) {
  const { method, path } = endpoints[operation];
  // Without a login the token and user id go out empty. The device is `d1` unless a test says
  // otherwise, which matters wherever known devices do.
  const headers = {
    'user-token': login.token ?? '',
    'user-id': String(login.user_id ?? ''),
    'client-device-info': encodeURIComponent(JSON.stringify({ deviceId: device })),
  };
  const url = `http://localhost/~a/ztsm-api/api/v1/${path}`;
  // A GET request can't have a body, so its fields go into the query. The others send a form,
  // whose content type `Request` sets itself, boundary included.
  if (method === 'GET')
    return (await backend.fetch(new Request(`${url}?${new URLSearchParams(fields)}`, { headers }))).json();
  const body = new FormData();
  for (const [name, value] of Object.entries(fields)) body.append(name, value);
  return (await backend.fetch(new Request(url, { method, headers, body }))).json();
}

/**
 * Both number and purpose must match, the number with its area code, as in `+86 13800000001`. If
 * no such code was sent, the test fails here.
 */
const codeFor = (number: string, scene_id: string) =>
  controls.smsCodes(world()).find((sent) => sent.number === number && sent.scene === scene_id)!.code;

test('nobody acts for another user, nor with a login that has ended', async () => {
  const login = controls.signIn(world(), '13800000001', 'd1');
  expect(await ask('getUserInfo', {}, { login })).toMatchObject({ code: 0, data: { user_token: login.token } });
  // The token is still good; only the user id beside it is another's.
  expect(await ask('getUserInfo', {}, { login: { ...login, user_id: 10002 } })).toMatchObject({ code: -1005 });
  // Signing in on a second device ends the login of the first, so the same request that passed
  // above is now refused.
  controls.signIn(world(), '13800000001', 'd2');
  expect(await ask('getUserInfo', {}, { login })).toMatchObject({ code: -1005 });
});

test('a password opens the account on known devices only', async () => {
  const fields = { ...account, passwd: 'pemvo123' };
  expect(await ask('passwdLogin', { ...fields, passwd: 'pemvo124' })).toEqual(refused('手机号码或密码错误'));
  // The right password gets another answer than the wrong one: the device isn't known yet. The
  // code login below makes `d1` known, and then the same fields pass.
  expect(await ask('passwdLogin', fields)).toMatchObject({ code: -1008 });
  await ask('sendSmsCode', { ...account, scene_id: scene.verificationCodeLogin });
  const sms_code = codeFor('+86 13800000001', scene.verificationCodeLogin);
  expect(await ask('smsCodeLogin', { ...account, sms_code })).toMatchObject({ code: 0 });
  expect(await ask('passwdLogin', fields)).toMatchObject({ code: 0 });
  // The code was used up by the login above.
  expect(await ask('smsCodeLogin', { ...account, sms_code })).toEqual(refused('验证码已失效，请重新获取'));
});

// Each row is handed a fresh, correct login code and spoils it in its own way before or while
// using it; all must end in the same refusal.
test.each<[string, (code: string) => Promise<unknown>]>([
  ['for another purpose', async (sms_code) => ask('forgotPasswd', { ...account, sms_code, new_passwd: 'abc123' })],
  [
    'after five minutes',
    async (sms_code) => {
      // One millisecond past five minutes.
      controls.moveClock(world(), 300_001);
      expect(controls.smsCodes(world())).toEqual([]);
      return ask('smsCodeLogin', { ...account, sms_code });
    },
  ],
  [
    'after five guesses',
    async (sms_code) => {
      // The answers to the wrong guesses don't matter here, only that the right code fails after
      // them.
      for (let i = 0; i < 5; i++) await ask('smsCodeLogin', { ...account, sms_code: 'guess' });
      return ask('smsCodeLogin', { ...account, sms_code });
    },
  ],
])('a code does not count %s', async (_, use) => {
  await ask('sendSmsCode', { ...account, scene_id: scene.verificationCodeLogin });
  // Read before `use` runs, since a code that has run out is no longer listed.
  const code = codeFor('+86 13800000001', scene.verificationCodeLogin);
  expect(await use(code)).toEqual(refused('验证码已失效，请重新获取'));
});

test('a device that was removed needs a code again, and an account without a password always does', async () => {
  const login = controls.signIn(world(), '13800000001', 'd1');
  controls.signIn(world(), '13800000001', 'd2');
  // The latest of three logins, and so the one still valid to remove a device.
  const owner = controls.signIn(world(), '13800000001', 'd3');
  expect(await ask('deleteUserDeviceInfo', { device_id: 'd2' }, { login: owner })).toMatchObject({ code: 0 });
  const enter = (device: string) => ask('passwdLogin', { ...account, passwd: 'pemvo123' }, { device });
  // Only the removed `d2` needs a code; `d1` is still known, though its login has ended. That
  // password login doesn't bring the old token back, as the next check shows.
  expect([await enter('d2'), await enter('d1')]).toMatchObject([{ code: -1008 }, { code: 0 }]);
  expect(await ask('getUserInfo', {}, { login })).toMatchObject({ code: -1005 });
  expect(
    await ask('passwdLogin', { ...account, phone_number: '13800000009', passwd: '' }, { device: 'office-1' }),
  ).toEqual(refused('手机号码或密码错误'));
});

test('only the face service says who passed; a name that was proved stays', async () => {
  const login = controls.signIn(world(), '13800000004', 'd1');
  const person = { id_type: '2', real_name: '安娜', id_card: 'H1' };
  const begin = () => ask('getFacialRecognitionVerifyCertifyId', { ...person, meta_info: 'x' }, { login });
  const { data } = await begin();
  // `change` is spread last, so a test can replace one field of an otherwise correct request.
  const result = (change = {}) => {
    const { certify_id, verify_key } = data;
    return ask('getFacialRecognitionVerifyResult', { ...person, certify_id, verify_key, ...change }, { login });
  };
  expect(await result()).toEqual(refused('人脸核验未通过'));
  controls.finishFaceCheck(world(), data.certify_id, true);
  // Even after the face has passed, the name must be the one the check was begun with. This failed
  // try doesn't spoil the check: the correct request still passes.
  expect(await result({ real_name: '别人' })).toEqual(refused('人脸核验未通过'));
  expect(await result()).toMatchObject({ code: 0, data: { real_auth: 4, mname: '安娜', id_type: 2 } });
  expect(await begin()).toEqual(refused('您已完成实名认证'));
  const passport = { real_name: '别人', id_card: 'E1', id_photo: 'x' };
  expect(await ask('submitPassportInfo', passport, { login })).toEqual(refused('您已完成实名认证'));
});

test('a new phone number needs the codes of both', async () => {
  const login = controls.signIn(world(), '13800000001', 'd1');
  const next = { area_code: '86', phone_number: '13700000000' };
  expect(
    await ask(
      'sendSmsCode',
      { ...account, phone_number: '13800000002', scene_id: scene.verifyOldPhoneNumber },
      { login },
    ),
  ).toEqual(refused('手机号码与账号不符'));
  // The old number's code is needed twice, here and again in `changePhoneNumber`, so verifying it
  // must not use it up.
  await ask('sendSmsCode', { ...account, scene_id: scene.verifyOldPhoneNumber }, { login });
  const old_sms_code = codeFor('+86 13800000001', scene.verifyOldPhoneNumber);
  expect(await ask('verifyOldPhoneNumber', { old_sms_code }, { login })).toMatchObject({ code: 0 });
  await ask('sendSmsCode', { ...next, scene_id: scene.verifyNewPhoneNumber }, { login });
  const change = (sms_code: string) => ask('changePhoneNumber', { ...next, sms_code, old_sms_code }, { login });
  // A wrong guess leaves the real code usable. After the change the login keeps its token.
  expect(await change('wrong')).toEqual(refused('验证码错误'));
  expect(await change(codeFor('+86 13700000000', scene.verifyNewPhoneNumber))).toMatchObject({
    code: 0,
    data: { tel: '13700000000', user_token: login.token },
  });
});

test.each([
  ['a search by user id', 'searchTeammate', { keyword: '10002' }],
  ['a search by phone number', 'searchTeammate', { keyword: '13800000002' }],
  ['the list of frequent teammates', 'getTeammateList', { page: '1', pageSize: '20' }],
  ['the list of members', 'getCommunityMemberList', { community_id: '100001', page: '1', pageSize: '20' }],
] as const)(
  '%s tells anybody who somebody is, and neither the number nor the real name',
  async (_, operation, fields) => {
    const login = controls.signIn(world(), '13800000004', 'd1');
    // The whole answer is searched as text, so a leak shows in whatever field it sits. The
    // nickname must be there too, or an empty answer would pass.
    const answer = JSON.stringify(await ask(operation, fields, { login }));
    expect(answer).toContain('老陈爱掼蛋');
    expect(answer).not.toMatch(/13800000002|陈国强/);
  },
);
