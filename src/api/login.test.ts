/*
 * Drives logins, log-outs and account changes with a scripted HTTP server, a fake hall socket and
 * a fake phone. A test starts an operation, finds its request in `http` by path, and answers,
 * refuses or loses it; then it opens the newest socket and replies as the hall. Fake timers make
 * the waits pass, and advancing them by zero lets pending promises go on before the next step.
 * Login state lives in modules and outlasts a test, so it is emptied before each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountExceptionEvent, KtEvent, LoginRefusedEvent, LoginSuccessEvent } from '../common/events.ts';
import { forgetMemory } from '../common/preferences.ts';
import { KtLocalStorage } from '../common/store.ts';
import { ApiError, LostAnswerError } from '../net/api_error.ts';
import { FakeSocket } from '../net/fake_socket.ts';
import { fakePlatform } from '../platform/fake.ts';
import { LoginPhoneNumberProvider, UserAuthInfo, UserInfoProvider } from '../state/account.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../state/circles.ts';
import { read } from '../state/holder.ts';
import { UnreadMsgCountProvider } from '../state/messages.ts';
import { VipInfoProvider } from '../state/vip.ts';
import { HttpApi } from './http_api.ts';
import { endingLogin, hasLogin, logOut } from './login.ts';
import { KtWsManager } from './ws_manager.ts';

/** The HTTP server: it answers when the test says so, or its answer gets lost. */
type Asked = { answer(data?: unknown): void; refuse(code: number): void; fail(): void };
/**
 * Hoisted because `vi.mock` is moved above the imports and its factory needs the map. A second
 * request to the same path replaces the first, so a test that needs the older one must take it out
 * beforehand, as those with `late` do.
 */
const http = vi.hoisted(() => new Map<string, Asked>());
vi.mock('../net/http.ts', async (original) => {
  const ask = (path: string) =>
    new Promise((resolve, reject) => {
      http.set(path, {
        answer: (data = {}) => resolve(data),
        refuse: (code) => reject(new ApiError(code, 'refused')),
        // Unlike a refusal, this leaves open whether the server has done what it was asked.
        fail: () => reject(new LostAnswerError('offline')),
      });
    });
  // The other exports stay real, such as `identityHeaders`, which `login.ts` needs for a log-out.
  return { ...(await original<object>()), httpManager: { get: ask, post: ask } };
});

const view = { mounted: true };
const user = (token: string, id = 7) => ({
  user_id: id,
  user_token: token,
  tel: '13800000001',
  area_code: '86',
  mnick: '小鱼',
  micon: '3',
  game_ws_protocol: 'ws',
  game_ws_ip: 'hall.test',
});
const account = { areaCode: '86', phoneNumber: '13800000001', passwd: 'hidden' };

let phone: ReturnType<typeof fakePlatform>;
let successes = 0;
// Listens for all tests of the file; only the counter is set back.
KtEvent.on(LoginSuccessEvent, () => successes++);

beforeEach(() => {
  vi.useFakeTimers();
  FakeSocket.install();
  phone = fakePlatform();
  forgetMemory();
  http.clear();
  read(UserAuthInfo).clear();
  successes = 0;
});
afterEach(async () => {
  // Comes before the real timers return, as the connection's timers belong to the fake ones.
  await KtWsManager.dispose();
  vi.useRealTimers();
});

const later = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

/** Starts a login, lets the HTTP server accept it, and answers how it ends. */
async function startLogin(token: string, id?: number, page = view) {
  // An object, because an async function that returned the login's promise would wait for it.
  // While `value` is undefined, the login is still undecided.
  const outcome: { value?: unknown } = {};
  HttpApi.passwdLogin(page, account).then(
    () => {
      outcome.value = 'in';
    },
    ({ code, message }) => {
      outcome.value = [code, message];
    },
  );
  http.get('users/passwdLogin')!.answer(user(token, id));
  await later(0);
  // Preferences are no condition of a login: their failure is only logged, and `loginSuccess` goes
  // on to the hall.
  http.get('users/getUserPreferences')!.fail();
  await later(0);
  return outcome;
}

async function acceptInHall() {
  FakeSocket.last.open();
  await later(0);
  await answerInHall();
}

async function answerInHall(answer: object = { result: {} }) {
  const socket = FakeSocket.last;
  // The reply carries the id of the first message on this socket, so the socket must have been
  // opened and the message sent before. An `error` in `answer` takes the place of the default
  // `result`.
  socket.receive(JSON.stringify({ id: JSON.parse(String(socket.sent[0])).id, ...answer }));
  await later(0);
}

async function logInWith(token: string, id?: number) {
  const login = await startLogin(token, id);
  await acceptInHall();
  expect(login.value).toBe('in');
}

const stored = async () => [await KtLocalStorage.getToken(), await KtLocalStorage.getUserId()];

test('a login counts when the hall agrees, and not before', async () => {
  const login = await startLogin('T1');
  expect(FakeSocket.last.url).toBe('ws://hall.test');
  // One second less than the login waits for the hall, so it must still be undecided.
  await later(14_000);
  expect([login.value, read(UserAuthInfo).isNotLogin, successes]).toEqual([undefined, true, 0]);
  await acceptInHall();
  expect([login.value, read(UserAuthInfo).token, successes]).toEqual(['in', 'T1', 1]);
  expect(await stored()).toEqual(['T1', 7]);
});

test('a hall that says nothing for fifteen seconds ends the login', async () => {
  const login = await startLogin('T1');
  // Fifteen waits of 1000 ms use up `hallWait`. No refusal was heard, so the error has code 0, and
  // the token saved before the wait is removed again.
  await later(15_000);
  expect(login.value).toEqual([0, '网络异常，请稍后重试']);
  expect(await stored()).toEqual([null, null]);
  expect(successes).toBe(0);
});

test('a login that the hall refuses ends at once, and a dialog tells the reason', async () => {
  const login = await startLogin('T1');
  FakeSocket.last.open();
  await later(0);
  await answerInHall({ error: { code: -10004, message: 'replaced' } });
  await later(1000);
  // The hall said -10004, but `loginSuccess` passes every refusal on as -10001; the message tells
  // the reasons apart.
  expect(login.value).toEqual([-10001, expect.stringMatching(/^您的账号在其他设备上登录了/)]);
  expect(await stored()).toEqual([null, null]);
});

test.each([
  ['once', [-10001], 'in'],
  ['once, in another way', [-10003], 'in'],
  ['twice', [-10001, -10001], [-10001, expect.stringMatching(/^您的登录信息已经过期/)]],
])('a hall that does not know a new login %s is asked once more', async (_, codes, outcome) => {
  const told: string[] = [];
  const subscription = KtEvent.on(LoginRefusedEvent, ({ message }) => told.push(message));
  const login = await startLogin('T1');
  for (const code of codes) {
    FakeSocket.last.open();
    await later(0);
    await answerInHall({ error: { code, message: 'unknown' } });
    // Leaves time for another connection, so that the next round or `acceptInHall` finds a new
    // socket as the last one.
    await later(3000);
  }
  if (codes.length === 1) await acceptInHall();
  expect(login.value).toEqual(outcome);
  // The first refusal isn't told: one code gives no event, two codes give one.
  expect(told).toHaveLength(codes.length - 1);
  // Otherwise the listener would go on hearing the events of later tests.
  subscription.cancel();
});

test('a stored login that the servers do not know at once is asked for once more', async () => {
  await KtLocalStorage.setToken('T1');
  const login = HttpApi.tokenLogin();
  // Each path is refused once. `untilKnown` waits a second and asks again, so the same path then
  // holds a new request, which gets the good answer.
  for (const [path, code, data] of [
    ['users/getUserInfo', -1005, user('T1')],
    ['users/getUserPreferences', -99, {}],
  ] as const) {
    http.get(path)!.refuse(code);
    await later(1000);
    http.get(path)!.answer(data);
    await later(0);
  }
  await acceptInHall();
  await login;
  expect(read(UserAuthInfo).token).toBe('T1');
});

test('a user whose new token the hall learns of a moment late isn’t told that the login has ended', async () => {
  await logInWith('T1');
  await endingLogin(() => KtLocalStorage.setToken('T2'));
  await later(1000);
  FakeSocket.last.open();
  await later(0);
  await answerInHall({ error: { code: -10001, message: 'unknown' } });
  // The user is still in `UserAuthInfo`, but `endingLogin` has marked the session, so nobody has
  // to hear of this refusal.
  expect(hasLogin()).toBe(false);
  await later(3000);
  await acceptInHall();
  // Lets `endingLogin` take its mark away, which it does once the hall has accepted the login or
  // ten seconds have passed.
  await later(0);
  expect(hasLogin()).toBe(true);
});

test('a hall that accepts the login when it has ended is left', async () => {
  await startLogin('T1');
  await later(14_000);
  FakeSocket.last.open();
  // Fourteen seconds and this one make fifteen: the login ends with its socket open and
  // unanswered, and the answer below comes too late.
  await later(1000);
  await answerInHall();
  expect(KtWsManager.isLoggedIn).toBe(false);
});

test('time in the background does not count', async () => {
  const login = await startLogin('T1');
  // `isAccepted` counts a second only while the app is resumed, so the hour below adds nothing to
  // the fifteen.
  phone.setResumed(false);
  void KtWsManager.dispose();
  await later(3_600_000);
  phone.setResumed(true);
  KtWsManager.reconnect();
  await later(1000);
  await acceptInHall();
  expect(login.value).toBe('in');
});

test('a log-out ends the login that waits for the hall', async () => {
  const login = await startLogin('T1');
  void logOut();
  await later(0);
  http.get('users/logout')!.answer();
  // `logOut` began a new session at once, but the login notices only when its current wait of up
  // to a second is over.
  await later(1000);
  expect(login.value).toEqual([0, '网络异常，请稍后重试']);
});

test('a refused login leaves the one before as it was', async () => {
  await logInWith('T1');
  // The expectation is attached before the request fails, so the rejection has a handler when it
  // comes.
  const refused = expect(HttpApi.passwdLogin(view, account)).rejects.toThrow();
  http.get('users/passwdLogin')!.fail();
  await refused;
  await later(1000);
  await acceptInHall();
  expect([read(UserAuthInfo).token, KtWsManager.isLoggedIn]).toEqual(['T1', true]);
});

test('a login whose page has gone when the answer comes changes nothing', async () => {
  const page = { mounted: true };
  const login = HttpApi.passwdLogin(page, account);
  // Gone before the server's answer: `loginSuccess` stops before it saves anything or ends another
  // login.
  page.mounted = false;
  http.get('users/passwdLogin')!.answer(user('T1'));
  await expect(login).rejects.toMatchObject({ code: 0 });
  expect(await stored()).toEqual([null, null]);
});

test.each([
  ['', undefined],
  [', nor of a stored login that waits for a line', 'T0'],
])(
  'whoever leaves the page while the hall is asked is not logged in, and nothing stays on the phone%s',
  async (_, before) => {
    if (before) await KtLocalStorage.setToken(before);
    const page = { mounted: true };
    const login = await startLogin('T1', 7, page);
    // Here the token is already stored and the hall is being asked, so leaving has to undo what
    // was saved. The phone number is stored only after the hall's consent and never gets that far.
    page.mounted = false;
    await acceptInHall();
    expect(login.value).toEqual([0, '网络异常，请稍后重试']);
    expect([read(UserAuthInfo).isNotLogin, successes]).toEqual([true, 0]);
    expect([...(await stored()), await KtLocalStorage.getPhoneNumber()]).toEqual([null, null, null]);
    // The server had accepted the login, so it is told to end it, with the token that the phone no
    // longer keeps.
    expect(http.has('users/logout')).toBe(true);
  },
);

test('a new login does not count on the connection of the one before', async () => {
  await logInWith('T1');
  const login = await startLogin('T2');
  await later(1000);
  // If the accepted line of T1 still counted, this login would have ended well at once.
  expect(login.value).toBeUndefined();
  await acceptInHall();
  expect(login.value).toBe('in');
});

test('what the hall says about the login before does not reach a new one', async () => {
  await logInWith('T1');
  const messages: string[] = [];
  const subscription = KtEvent.on(AccountExceptionEvent, ({ message }) => messages.push(message));
  HttpApi.passwdLogin(view, account).catch(() => {});
  // The new login has no answer yet and so no socket: the last one is still that of T1.
  FakeSocket.last.receive(JSON.stringify({ error: { code: -10004, message: 'replaced' } }));
  await later(0);
  expect(messages).toEqual([]);
  subscription.cancel();
});

test('a stored login that found no line is used later, but not over one that was made by hand meanwhile', async () => {
  await KtLocalStorage.setToken('T1');
  HttpApi.tokenLogin().catch(() => {});
  // A lost answer says nothing about the login, so T1 stays stored and `tried` is set back, which
  // lets `resumeLogin` try again.
  http.get('users/getUserInfo')!.fail();
  await later(0);
  const resume = async () => {
    // Emptied first, so that a request found below can only come from this attempt, and undefined
    // means that none was made.
    http.clear();
    void HttpApi.resumeLogin().catch(() => {});
    await later(0);
    return http.get('users/getUserInfo');
  };
  const asked = await resume();
  await logInWith('T2');
  // The login by hand has begun another session, so `tokenLogin` drops this answer instead of
  // saving T1 over T2.
  asked!.answer(user('T1'));
  await later(0);
  expect([read(UserAuthInfo).token, (await stored())[0]]).toEqual(['T2', 'T2']);
  void logOut();
  await later(0);
  expect(await resume()).toBeUndefined();
});

test('a phone whose protected store is broken is logged in until it starts anew', async () => {
  const { stored } = phone;
  const preferences = {
    get: async (key: string) => stored.get(key) ?? null,
    set: async (key: string, value: string) => {
      // Only the token can't be written; the other values are stored as usual.
      if (key === 'token') throw new Error('no Keystore');
      stored.set(key, value);
    },
    remove: async (key: string) => void stored.delete(key),
    keys: async () => [...stored.keys()],
  };
  phone = fakePlatform({ preferences });
  await logInWith('T1');
  expect(read(UserAuthInfo).token).toBe('T1');
  // Stands for a new start of the app: the token was held in memory only, and goes with it.
  forgetMemory();
  expect(await KtLocalStorage.getToken()).toBe(null);
});

let leavingId = 100;
// The columns are what happens while the request is open, how it ends, what the caller gets, and
// who is logged in afterwards. `failed` comes from the `catch` in the test; 8 is the user who
// logged in meanwhile.
test.each<[string, () => Promise<void>, (asked: Asked) => void, unknown, number | null]>([
  ['that is answered', async () => {}, (asked) => asked.answer(), true, null],
  ['that got lost after it was made', async () => {}, (asked) => asked.fail(), true, null],
  ['that got lost, like the login', () => logOutAnd(async () => {}), (asked) => asked.fail(), 'failed', null],
  ['that is answered to somebody else', () => logOutAnd(() => logInWith('T2', 8)), (asked) => asked.answer(), false, 8],
  ['that somebody else waits for', () => logOutAnd(() => logInWith('T2', 8)), (asked) => asked.fail(), 'failed', 8],
])('an end of the account %s', async (_, happen, end, outcome, uid) => {
  await logInWith('T1', ++leavingId);
  const removal = HttpApi.removeAccount('123456').catch(() => 'failed');
  const asked = http.get('users/removeAccount')!;
  await happen();
  end(asked);
  await later(0);
  // After a lost answer the account itself is asked for, and a server that doesn't know the login
  // any more shows that the removal was made. Where there is no such request, `?.` skips the step.
  http.get('users/getUserInfo')?.refuse(-1005);
  expect(await removal).toBe(outcome);
  await later(0);
  expect([read(UserAuthInfo).uid, (await stored())[1]]).toEqual([uid, uid]);
});

test('a log-out that hangs does not end a login made meanwhile', async () => {
  await logInWith('T1');
  void logOut();
  await later(0);
  expect([read(UserAuthInfo).isNotLogin, KtWsManager.isLoggedIn]).toEqual([true, false]);
  await logInWith('T2');
  // By now the phone holds T2. `logOut` removed its own token before it asked the server, and
  // doesn't touch the stored login after the answer.
  http.get('users/logout')!.fail();
  await later(0);
  expect(await stored()).toEqual(['T2', 7]);
});

test('a log-out counts before the server has answered, and also without a network', async () => {
  await logInWith('T1');
  void logOut();
  await later(0);
  expect(await stored()).toEqual([null, null]);
  KtWsManager.reconnect(); // the app returns from the background
  await later(1000);
  FakeSocket.last.open();
  await later(0);
  // Without a stored token the line may open, but no login is sent over it.
  expect(FakeSocket.last.sent).toEqual([]);
  http.get('users/logout')!.fail();
  await later(0);
  expect([...(await stored()), KtWsManager.isLoggedIn]).toEqual([null, null, false]);
});

// The last column is the token stored at the end. `late` means that the profile still counts,
// because the same login goes on. A log-out or another accepted login makes it worthless, and so
// does a later profile of the same session, which has brought a newer token.
test.each<[string, () => Promise<unknown>, string | null]>([
  ['nothing else', async () => {}, 'late'],
  ['a log-out under way', async () => void logOut(), null],
  ['a log-out and a login of the same user', () => logOutAnd(() => logInWith('T2')), 'T2'],
  ['a log-out and a login of another user', () => logOutAnd(() => logInWith('T2', 8)), 'T2'],
  ['another login of the same user', () => logInWith('T2'), 'T2'],
  ['a login of another user', () => logInWith('T2', 8), 'T2'],
  ['a login that the hall did not accept', () => startLogin('T2').then(() => later(15_000)), null],
  ['a login that was refused', refusedLogin, 'late'],
  ['another profile that was asked for later', renewToken, 'T2'],
])('a profile that arrives after %s', async (_, happen, token) => {
  await logInWith('T1');
  const profile = HttpApi.getUserInfo(view);
  // Taken out now, as `renewToken` puts another request under the same path.
  const late = http.get('users/getUserInfo')!;
  await happen();
  await later(0);
  late.answer(user('late'));
  await profile;
  expect((await stored())[0]).toBe(token);
  if (token) expect(read(UserAuthInfo).token).toBe(token);
});

test('unread messages of another user are not counted', async () => {
  await logInWith('T1');
  const own = HttpApi.getUnreadCount();
  http.get('message/getUnreadCount')!.answer({ total: 3 });
  await own;
  expect(read(UnreadMsgCountProvider).total).toBe(3);
  const count = HttpApi.getUnreadCount();
  const late = http.get('message/getUnreadCount')!;
  await logOutAnd(() => logInWith('T2', 8));
  late.answer({ total: 5 });
  // The caller still gets its answer; only the shared count is left alone, which the login of user
  // 8 had cleared.
  expect(await count).toMatchObject({ total: 5 });
  expect(read(UnreadMsgCountProvider).total).toBeNull();
});

async function logOutAnd(next: () => Promise<void>) {
  // Not awaited, since its request stays open: `next` runs while the server still has to answer
  // the log-out.
  void logOut();
  await later(0);
  await next();
}

async function refusedLogin() {
  const login = HttpApi.passwdLogin(view, account).catch(() => {});
  http.get('users/passwdLogin')!.fail();
  await login;
}

async function renewToken() {
  const profile = HttpApi.getUserInfo(view);
  // A profile may carry a new token. `refreshUser` stores it without beginning a new session, so a
  // login under way goes on.
  http.get('users/getUserInfo')!.answer(user('T2'));
  await profile;
  expect((await stored())[0]).toBe('T2');
}

test('a token that is renewed while the hall is asked counts at once', async () => {
  const login = await startLogin('T1');
  // Nobody counts as logged in yet, so T2 is only stored and kept in `known`. When the hall
  // accepts, `loginSuccess` publishes `known`, and not the user it was called with.
  await renewToken();
  await acceptInHall();
  expect([login.value, read(UserAuthInfo).token]).toEqual(['in', 'T2']);
});

test('a changed nickname keeps what its answer leaves out, and counts although its page was left', async () => {
  await logInWith('T1');
  const page = { mounted: true };
  const change = HttpApi.changeNickname('大鱼');
  page.mounted = false;
  // The answer has no token, picture or number. `changeUser` lays it over `known`; saved alone, it
  // would replace the token T1 with an empty one.
  http.get('users/changeNickname')!.answer({ user_id: 7, mnick: '大鱼' });
  await change;
  expect(await stored()).toEqual(['T1', 7]);
  expect(read(UserInfoProvider)).toMatchObject({ mnick: '大鱼', micon: '3', tel: '13800000001' });
});

test('what a user wrote about themselves is not told of the next one', async () => {
  await logInWith('T1');
  const change = HttpApi.changeIntro('南京人');
  const late = http.get('users/changeIntro')!;
  await logOutAnd(() => logInWith('T2', 8));
  // Answers user 7 when user 8 is already logged in, so it must not reach the profile shown now.
  late.answer();
  await change;
  expect(read(UserInfoProvider).intro).toBe('');
});

const prove = { idType: 1, realName: '安娜', idCard: '3201', certifyId: 'C', verifyKey: 'K' };
const move = { areaCode: '86', phoneNumber: '13700000007', smsCode: '1', oldSmsCode: '2' };
test.each([
  ['a moved number', 'users/changePhoneNumber', () => HttpApi.changePhoneNumber(move), { tel: '13700000007' }],
  [
    'a proved name',
    'users/getFacialRecognitionVerifyResult',
    () => HttpApi.getFacialRecognitionVerifyResult(prove),
    { real_auth: 4 },
  ],
])('the account tells about %s whose answer got lost', async (_, path, change, done) => {
  await logInWith('T1');
  // The same loss twice: first the account shows no change and the operation fails, then it shows
  // the new facts and the operation succeeds.
  for (const [outcome, facts] of [
    ['refused', {}],
    ['done', done],
  ] as const) {
    const result = change().then(
      () => 'done',
      () => 'refused',
    );
    http.get(path)!.fail();
    await later(0);
    http.get('users/getUserInfo')!.answer({ ...user('T1'), ...facts });
    expect(await result).toBe(outcome);
  }
  expect((await stored())[0]).toBe('T1');
});

test('the next login begins with the number that the account has moved to', async () => {
  read(LoginPhoneNumberProvider).setPhoneNum(account.phoneNumber);
  await logInWith('T1');
  const change = HttpApi.changePhoneNumber(move);
  // Only the number is answered, and yet it replaces the one typed before the login, because
  // `refreshUser` also saves the number for the next login.
  http.get('users/changePhoneNumber')!.answer({ tel: move.phoneNumber });
  await change;
  expect(read(LoginPhoneNumberProvider).phoneNum).toBe(move.phoneNumber);
});

test.each([
  [
    'venue',
    'community/getCommunityDetail',
    HttpApi.getCommunityDetail,
    () => read(CommunityDetailsProvider, 1001).role,
  ],
  ['zone', 'union/getUnionDetail', HttpApi.getUnionDetail, () => read(UnionDetailsProvider, 1001).unionRole],
] as const)('what somebody was in a %s, the next user of the phone is not', async (_, path, getDetail, role) => {
  await logInWith('T1');
  const ask = () => void getDetail(1001);
  ask();
  http.get(path)!.answer({ role: 1 });
  await later(0);
  expect(role()).toBe(1);
  // This second request stays open during the login of user 8. The login forgets the role 1 that
  // was already known, and the late answer must not bring it back.
  ask();
  await logInWith('T2', 8);
  http.get(path)!.answer({ role: 1 });
  await later(0);
  expect(role()).toBe(null);
});

test('the next user of the phone begins with a membership of their own', async () => {
  const level = () => read(VipInfoProvider).vipLevel;
  await logInWith('T1');
  // The argument is evaluated first, so the request is already in `http` when `answerMembership`
  // looks for it.
  await answerMembership(HttpApi.getVipInfo());
  expect(level()).toBe(3);
  const late = HttpApi.getVipInfo();
  await logInWith('T2', 8);
  await answerMembership(late);
  expect(level()).toBe(null);
});

async function answerMembership(asked: Promise<unknown>) {
  http.get('users/getVipInfo')!.answer({ user_info: { vip_level: 3 } });
  await asked;
}
