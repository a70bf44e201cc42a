/*
 * Checks that a change sent to the server is made exactly once, even when its answer gets lost and
 * the user tries again, and that the user is told the truth about it. A small server is played by
 * one function behind both get and post: it answers questions from what has been made so far, and
 * treats any other path as a change whose fate the test has chosen. Every deed is combined with
 * every fate. The state of this server lives in variables of the module, which are reset before
 * each test, while the fate is set by the test itself.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { HttpApi } from '../api/http_api.ts';
import { KtWsApi } from '../api/ws_api.ts';
import { CommunityDetailEvent, KtEvent } from '../common/events.ts';
import { forgetMemory } from '../common/preferences.ts';
import { ApiError, LostAnswerError } from '../net/api_error.ts';
import { httpManager, type Params } from '../net/http.ts';
import { signUp } from '../pages/live/sign_up.ts';
import { publish, saveTemplate } from '../pages/wizard/publish.ts';
import { fakePlatform } from '../platform/fake.ts';
import { UserInfoProvider } from '../state/account.ts';
import { CreateMatchProvider } from '../state/create_match/draft.ts';
import { read } from '../state/holder.ts';

// This stays an empty object until beforeEach puts get and post into it, so no test can reach a
// network through it.
vi.mock('../net/http.ts', () => ({ httpManager: {} }));
// Only loginSuccess is replaced; the rest of the module is the real one.
vi.mock(import('../api/login.ts'), async (load) => ({ ...(await load()), loginSuccess: async () => {} }));

const refusal = () => {
  throw new ApiError(-1, 'refused');
};

/** The server's memory: what was made of each kind, one after the other. */
let made: string[] = [];
/**
 * Ids count up from 3 in the order of making. A title is '月赛', as in the draft below, unless the
 * entry itself is '周赛', which stands for somebody else's match.
 */
const listed = () => ({
  list: made.map((one, i) => ({ id: i + 3, creator_user_id: 1, game_type: 6, title: one === '周赛' ? one : '月赛' })),
});
/**
 * A path listed here is a question: it uses up no try and leaves no trace in made. The two edits
 * are here for that reason too, so only the creation of a match or template counts. Most answers
 * turn with made: sign_up is 2 while it is empty and 1 afterwards.
 */
const answers: Record<string, (params: Params) => unknown> = {
  'match/getHasSignup': () => ({ sign_up: made.length ? 1 : 2 }),
  'match/getLiveSignUpList': () => ({ list: made.map(() => ({ team_members: [{ uid: 5 }, { uid: 6 }] })) }),
  'match/getMatchManagementList': listed,
  'match/getMatchTemplateList': listed,
  'match/editMatch': () => ({}),
  'match/editMatchTemplate': () => ({}),
  'community/getCommunityDetail': () => ({ applied: made.length, title: made.length ? '鼓楼' : '玄武', area_id: 3 }),
  'community/getCommunityMemberList': () => ({ list: [{ user_id: 5, role: made.length ? 2 : 3 }] }),
  'users/passwdLogin': ({ passwd }) => (made.includes(String(passwd)) ? { user_id: 1 } : refusal()),
};

/** What the line does with the change, at each try, and with the questions that follow. */
type Fate = { change: ('arrives' | 'answer lost' | 'late' | 'refused')[]; questions?: 'lost' };
let fate: Fate;
let tries = 0;
let isQuestionLost = false;
const line = async (path: string, params: Params = {}) => {
  // The question of the current deed comes first, since some paths have a general answer as well.
  const answer = question[path] ?? answers[path];
  if (answer) {
    if (isQuestionLost) throw new LostAnswerError('lost');
    return answer(params);
  }
  // A password is noted in place of the path, because passwdLogin accepts just those that were
  // noted. That is how a login can show whether a new account or password has arrived.
  const make = () => made.push(String(params.new_passwd ?? params.passwd ?? path));
  // Tries beyond the list arrive. A change that is needlessly sent again therefore adds a second
  // entry to made, and the test fails.
  const happens = fate.change[tries++] ?? 'arrives';
  if (happens === 'refused') refusal();
  // Questions fail only from the moment the change's own answer is lost, so those asked before it
  // still get through.
  isQuestionLost = fate.questions === 'lost' && happens === 'answer lost';
  // A late change is kept aside, and the test decides when it reaches the server.
  if (happens !== 'late') make();
  else later = make;
  if (happens === 'arrives') return {};
  throw new LostAnswerError('lost');
};
let later = () => {};
/** What belongs to one change only: others may have another answer there. */
let question: typeof answers = {};

// The sign-up goes through KtWsApi, not httpManager, so it is led to the same function and shares
// the fates and the count of tries.
beforeEach(() => {
  fakePlatform();
  forgetMemory();
  Object.assign(httpManager, { get: line, post: line });
  vi.spyOn(KtWsApi, 'getMatchPlayerList').mockResolvedValue([]);
  vi.spyOn(KtWsApi, 'matchSignup').mockImplementation(() => line('match/signup') as never);
  read(UserInfoProvider).userId = 1;
  [made, tries, isQuestionLost, later, question] = [[], 0, false, () => {}, {}];
});

/**
 * Raised for each deed that uses it, as the id of a match, venue or creator or as a phone number,
 * so what may be remembered of one isn't met by the next.
 */
let matchId = 100;
/**
 * The draft is made once and sent again at each try, as when the user taps the button twice on the
 * same form.
 */
const form = (send: typeof publish | typeof saveTemplate) => async () => {
  const draft = new CreateMatchProvider();
  draft.begin({ matchLevel: 3, creatorId: ++matchId, matchType: 2, gameType: 6 }, { title: '月赛' });
  return () => send(draft);
};
/**
 * The outer function prepares a deed inside its test; what it returns is one try, and calling that
 * again repeats it with the same input.
 */
const deeds: [string, () => Promise<() => Promise<unknown>>][] = [
  ['a sign-up', async () => signUp.bind(null, ++matchId, [])],
  ['a team at the door', async () => HttpApi.matchSignUpByReferee.bind(null, ++matchId, [5, 6])],
  ['a match', form(publish)],
  ['a template', form(saveTemplate)],
  ['a request to a venue', async () => HttpApi.joinCommunity.bind(null, ++matchId)],
  [
    "a venue's new name",
    async () => HttpApi.editCommunity.bind(null, { community_id: ++matchId, title: '鼓楼', area_id: '3', memo: '' }),
  ],
  ['a new manager', async () => HttpApi.addCommunityAdmin.bind(null, ++matchId, 5)],
  [
    'a new account',
    async () => {
      const account = { areaCode: '86', phoneNumber: String(++matchId), smsCode: '1', passwd: 'hidden' };
      return () => HttpApi.phoneNumberRegister({ mounted: true }, account);
    },
  ],
  [
    'a new password',
    async () => {
      const account = { areaCode: '86', phoneNumber: String(++matchId), smsCode: '1', newPasswd: 'hidden' };
      return () => HttpApi.forgotPasswd(account);
    },
  ],
];

type Operations = typeof HttpApi;
/**
 * Looking the mapped type up by all its keys gives a union of rows, so the input in each row is
 * checked against the parameters of the method it names.
 */
type Change = {
  [Name in keyof Operations]: [Name, Parameters<Operations[Name]>, before: object, after: object];
}[keyof Operations];
const list = (...list: object[]) => ({ list });
const newNumber = { areaCode: '86', phoneNumber: '138', smsCode: '1', oldSmsCode: '2' };
const face = { idType: 1, realName: '甲', idCard: 'E1', certifyId: 'c', verifyKey: 'v' };
/** By what is asked after a lost answer: with its answer before the change, and after it. */
const changes: Record<string, Change[]> = {
  'community/getCommunityById': [['disbandCommunity', [7], {}, new ApiError(-1030, 'gone')]],
  'community/getCommunityDetail': [
    ['quitCommunity', [7], { role: 3 }, { role: 0 }],
    ['cancelCommunityApply', [7], { applied: 1 }, { applied: 2 }],
  ],
  'community/getCommunityMemberList': [
    ['removeCommunityMember', [7, 5], list({ user_id: 5, role: 3 }), list({ user_id: 6, role: 3 })],
    ['cancelCommunityAdmin', [7, 5], list({ user_id: 5, role: 2 }), list({ user_id: 5, role: 3 })],
  ],
  'community/getCommunityMemberJoinApplicationList': [
    ['reviewCommunityMemberJoinApplication', [{ id: 'a', user_id: 5 } as never, true], list({ id: 'a' }), list()],
    ['reviewCommunityMemberJoinApplication', [{ id: 'a', user_id: 6 } as never, false], list({ id: 'a' }), list()],
  ],
  'union/getUnionDetail': [
    ['editUnion', [{ union_id: 9, title: '鼓楼' } as never], { title: '玄武' }, { title: '鼓楼' }],
    ['joinUnion', [9, 7], { member_status: 0 }, { member_status: 1 }],
    ['cancelUnionApply', [9, 7], { member_status: 1 }, { member_status: 0 }],
    ['quitUnion', [9, 7], { member_status: 2 }, { member_status: 0 }],
    ['removeUnionMember', [9, 7], { member_status: 2 }, { member_status: 0 }],
    ['reviewBecomeUnionAdmin', [9, true], { role: 0 }, { role: 2 }],
  ],
  'union/getUnionReviewList': [
    ['reviewJoinUnionApply', [{ id: 'a' } as never, true], list({ id: 'a', status: 1 }), list({ id: 'a', status: 3 })],
    ['reviewJoinUnionApply', [{ id: 'a' } as never, false], list({ id: 'a', status: 1 }), list({ id: 'a', status: 4 })],
  ],
  'union/getUnionAdminList': [['cancelUnionAdmin', [9, 5], list({ user_id: 5 }), list({ user_id: 6 })]],
  'match/getMatchManagementList': [['deleteMatch', [7, 12, 3], list({ id: 12 }), list({ id: 13 })]],
  'match/getMatchTemplateList': [['deleteMatchTemplate', [7, 12, 3], list({ id: 12 }), list({ id: 13 })]],
  'match/getMatchRefereeList': [
    ['addMatchReferee', [12, 5], list(), list({ user_id: 5 })],
    ['removeMatchReferee', [12, 'a'], list({ _id: 'a' }), list({ _id: 'b' })],
  ],
  'users/getTeammateList': [
    ['addTeammate', [5, 6], list({ teammate_user_id: 5 }), list({ teammate_user_id: 5 }, { teammate_user_id: 6 })],
    ['delTeammate', [5], list({ teammate_user_id: 5 }), list({ teammate_user_id: 6 })],
  ],
  'users/getUserDeviceInfoList': [['deleteUserDeviceInfo', ['a'], [{ device_id: 'a' }], [{ device_id: 'b' }]]],
  'users/getUserInfo': [
    ['submitPassportInfo', ['甲', 'E1', '/a.png'], { real_auth: 1 }, { real_auth: 2 }],
    ['changeNickname', ['甲'], { mnick: '乙' }, { mnick: '甲' }],
    ['changeAvatar', ['5'], { micon: '4' }, { micon: '5' }],
    ['changeIntro', ['甲'], { intro: '乙' }, { intro: '甲' }],
    ['changePhoneNumber', [newNumber], { area_code: '86', tel: '137' }, { area_code: '86', tel: '138' }],
    ['getFacialRecognitionVerifyResult', [face], { real_auth: 1 }, { real_auth: 4 }],
    ['removeAccount', ['1'], {}, new ApiError(-1005, 'nobody is logged in')],
  ],
};
for (const [path, rows] of Object.entries(changes))
  for (const [name, input, before, after] of rows) {
    // Before the change the first answer holds, after it the second. An ApiError in a row is
    // thrown, since for a venue or account that is gone the refusal itself is the proof.
    const ask = () => {
      const told = made.length ? after : before;
      if (told instanceof ApiError) throw told;
      return told;
    };
    const begin = async () => {
      // Set when the test begins and not while the table is built: beforeEach empties it, and the
      // rows would overwrite each other.
      question = { [path]: ask };
      return () => (HttpApi[name] as (...input: unknown[]) => Promise<unknown>)(...input);
    };
    deeds.push([name, begin]);
  }

/**
 * The last part is what the user hears, try by try. If the questions are lost too, the first try
 * can only fail, and the second finds the change already made.
 */
const fates: [string, Fate, string[]][] = [
  ['that is slow', { change: ['arrives'] }, ['done']],
  ['whose answer gets lost', { change: ['answer lost'] }, ['done']],
  ['of which nothing is heard for a while', { change: ['answer lost'], questions: 'lost' }, ['failed', 'done']],
  ['that arrives after everybody has given up', { change: ['late'] }, ['failed', 'done']],
  ['that is refused at first', { change: ['refused', 'arrives'] }, ['refused', 'done']],
];

test.each(deeds.flatMap(([deed, begin]) => fates.map((one) => [deed, one[0], begin, one[1], one[2]] as const)))(
  '%s %s is made once, and nobody hears otherwise',
  async (_deed, _fate, begin, happens, told) => {
    fate = happens;
    const act = await begin();
    const heard: string[] = [];
    // The user tries until it is done, but three times at most, so a deed that never succeeds ends
    // in a failed comparison and not in an endless loop.
    while (heard.at(-1) !== 'done' && heard.length < 3) {
      const outcome = await act().then(
        () => 'done',
        (error) => (error instanceof LostAnswerError ? 'failed' : 'refused'),
      );
      heard.push(outcome);
      // A late change arrives here, between two tries. It is then replaced by an empty function,
      // or the next round would make it again.
      later();
      [later, isQuestionLost] = [() => {}, false];
    }
    expect(heard).toEqual(told);
    expect(made).toHaveLength(1);
  },
);

test('a match that was made meanwhile is not taken for the one that got lost', async () => {
  fate = { change: ['late'] };
  const act = await form(publish)();
  await expect(act()).rejects.toThrow(LostAnswerError);
  // Somebody else's match is now the only one listed, with id 3 and another title. The second try
  // has to see that it isn't the draft's and create its own.
  made.push('周赛');
  await act();
  expect(made).toEqual(['周赛', 'match/createMatch']);
});

test('what was found to be made after all is loaded anew by what shows it', async () => {
  fate = { change: ['late'] };
  const join = HttpApi.joinCommunity.bind(null, ++matchId);
  await expect(join()).rejects.toThrow(LostAnswerError);
  // From here on the server says that the user has applied, though the first try was reported as
  // failed.
  later();
  const reload = vi.fn();
  // Listening starts after the first try, so the one call that is expected comes from the second,
  // which finds the request already there.
  KtEvent.on(CommunityDetailEvent, reload);
  await join();
  expect(reload).toHaveBeenCalledOnce();
});
