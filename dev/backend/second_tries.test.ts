/*
 * Sends matches and templates over a line that fails on purpose, and checks that trying again
 * leaves exactly those the organiser meant. The app's requests run through the handler given to
 * `runAppOn`, which asks `fateOf` what becomes of each by its name. A test opens the form, changes
 * the shared `draft`, sets a fate, sends, and then sends again or takes other steps named in
 * `deeds`. The outcome is read from the backend's lists or the world, not from what the app
 * believes.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { seededRandom } from '../../src/cards/index.ts';
import { PerRoundMode } from '../../src/common/enums.ts';
import { forgetMemory } from '../../src/common/preferences.ts';
import { KtTimeUtil } from '../../src/common/time.ts';
import { ApiError, LostAnswerError } from '../../src/net/api_error.ts';
import { publish, saveTemplate } from '../../src/pages/wizard/publish.ts';
import { fakePlatform } from '../../src/platform/fake.ts';
import { UserInfoProvider } from '../../src/state/account.ts';
import { CommunityDetailsProvider } from '../../src/state/circles.ts';
import { CreateMatchProvider, type MatchSettings } from '../../src/state/create_match/draft.ts';
import { keepDraft, putDraftAside, restoreDraft } from '../../src/state/create_match/keeping.ts';
import { openDraft } from '../../src/state/create_match/opening.ts';
import { read } from '../../src/state/holder.ts';
import { runAppOn } from './app_phone.ts';
import { seedWorld, type World } from './areas/index.ts';
import { TestPhone } from './test_phone.ts';

const hour = 3600;
const monday = 1_800_000_000;
const venue = 100_001;
const basics = { gameType: 8, matchType: 2, matchLevel: 3, creatorId: venue };
/**
 * One draft serves the whole file, so tests open the form before they change anything in it.
 */
const draft = read(CreateMatchProvider);

let world: World;
let organiser: TestPhone;
/** What becomes of a request: the line may lose it, or only the answer, or the server refuses it. */
let fateOf: (name: string) => Fate | Promise<Fate>;
type Fate = 'request lost' | 'answer lost' | 'refused' | undefined;

beforeEach(() => {
  // Only `Date` is faked: the clock stands still until `setSystemTime` moves it, while promises
  // and real timers run on. `monday` counts seconds and `now` wants milliseconds.
  vi.useFakeTimers({ now: monday * 1000, toFake: ['Date'] });
  fakePlatform();
  forgetMemory();
  world = seedWorld();
  organiser = new TestPhone(world, '13800000002');
  read(UserInfoProvider).userId = organiser.uid;
  Object.assign(read(CommunityDetailsProvider, venue), { title: '老城南掼蛋馆', address: '秦淮区' });
  fateOf = () => undefined;
  // A refused or lost request never reaches `ask`, so the backend stays as it was. With a lost
  // answer `ask` has run and the change is made, yet the app gets the same `LostAnswerError` as
  // for a lost request and cannot tell the two apart.
  runAppOn(organiser, async (name, ask) => {
    const fate = await fateOf(name);
    if (fate === 'refused') throw new ApiError(-1, 'refused');
    const answer = fate === 'request lost' ? undefined : await ask();
    if (fate) throw new LostAnswerError('lost');
    return answer;
  });
});

/** The matches that this organiser has published here, the oldest first, with who plays in them. */
async function published() {
  const { list } = await organiser.http('getMatchManagementList', {
    match_type: 2,
    match_level: 3,
    creator_id: venue,
    page: 1,
    pageSize: 100,
  });
  // The organiser's id alone is not enough, since only ids above 50,000 count as published here.
  // The list arrives with the newest first, which is why it is turned round below.
  const own = list.filter(({ creator_user_id, id }) => creator_user_id === organiser.uid && id! > 50_000);
  return own.toReversed().map(({ id, title, start_time }) => {
    const players = world.game.courses[id!].teams.flatMap(({ uids }) => uids);
    return { id: id!, title, start_time, players };
  });
}

const openForm = () => openDraft(basics);
/**
 * Keeps the draft after a change, so that `restoreDraft` and a reopened form have something to
 * find.
 */
const change = (values: Partial<MatchSettings>) => {
  draft.change(values);
  keepDraft(draft);
};
/**
 * Takes seconds after `monday`: `at(9 * hour)` formats 1,800,032,400.
 */
const at = (seconds: number) => ({ startTime: KtTimeUtil.timeFormat(monday + seconds) });
const signUp = async (...uids: number[]) => {
  const latest = (await published()).at(-1)!;
  await organiser.http('inviteUser', { match_id: latest.id, target_ids: uids.join() });
};

/**
 * The keys are both the words in the test titles and the type `Deed`, so a misspelt step in a
 * table does not compile.
 */
const deeds = {
  'sends it': () => publish(draft),
  'puts it by': () => saveTemplate(draft),
  'calls it 周日双人赛': () => change({ title: '周日双人赛' }),
  'calls it 周六双人赛': () => change({ title: '周六双人赛' }),
  'chooses another hour': () => change(at(9 * hour)),
  'keeps the form for later, and opens it': async () => {
    await putDraftAside();
    await openForm();
  },
  'starts the app anew': () => restoreDraft(),
  'waits ten minutes': () => vi.setSystemTime((monday + 600) * 1000),
  'a team signs up': () => signUp(20_001, 20_002),
  async 'deletes it'() {
    const latest = (await published()).at(-1)!;
    await organiser.http('deleteMatch', { match_id: latest.id, match_level: 3, creator_id: venue });
  },
};
type Deed = keyof typeof deeds;
const taken = '该赛事已经有人报名，不能做该操作';

// `lost` names requests whose answers are lost from the start, `says` is the outcome of the last
// deed, and `matches` is what must be there at the end, the oldest first. Sending the same form
// again must find the match that was made, and a new name changes that match. Once a team has
// signed up, such a change is refused with `taken`. A form that was put aside and opened again may
// stand for another match, so a new name or hour there makes a second one.
test.each<[lost: string[], next: Deed[], says: string, matches: string[]]>([
  [['createMatch'], ['sends it'], 'done', ['周六双人赛']],
  [['createMatch'], ['calls it 周日双人赛', 'sends it'], 'done', ['周日双人赛']],
  [['createMatch'], ['a team signs up', 'sends it'], 'done', ['周六双人赛 +2']],
  [['createMatch'], ['a team signs up', 'calls it 周日双人赛', 'sends it'], taken, ['周六双人赛 +2']],
  [['createMatch', 'getMatchManagementList'], ['sends it'], 'done', ['周六双人赛']],
  [
    ['createMatch'],
    ['a team signs up', 'keeps the form for later, and opens it', 'calls it 周日双人赛', 'sends it'],
    'done',
    ['周六双人赛 +2', '周日双人赛'],
  ],
  [
    ['createMatch'],
    ['waits ten minutes', 'keeps the form for later, and opens it', 'sends it'],
    'done',
    ['周六双人赛'],
  ],
  [
    ['createMatch'],
    ['keeps the form for later, and opens it', 'chooses another hour', 'sends it'],
    'done',
    ['周六双人赛', '周六双人赛'],
  ],
  [['createMatch'], ['starts the app anew', 'sends it'], 'done', ['周六双人赛']],
  [
    ['createMatch'],
    ['starts the app anew', 'calls it 周日双人赛', 'sends it', 'calls it 周六双人赛', 'sends it'],
    'done',
    ['周六双人赛', '周日双人赛'],
  ],
  [
    ['createMatch'],
    ['deletes it', 'starts the app anew', 'calls it 周日双人赛', 'sends it', 'calls it 周六双人赛', 'sends it'],
    'done',
    ['周六双人赛'],
  ],
])('%s lost, then somebody %s: %s', async (lost, next, says, matches) => {
  await openForm();
  change({ title: '周六双人赛' });
  // The answer to the change is lost, and what is asked then.
  let isLost = false;
  fateOf = (name) => {
    // `isLost` latches at the first `createMatch`, and from then on each answer is lost, so the
    // app cannot look up what became of it either. Before that, only the names in `lost` suffer:
    // in the row with `getMatchManagementList`, a look at the list ahead of `createMatch` fails as
    // well.
    isLost ||= name === 'createMatch';
    return isLost || lost.includes(name) ? 'answer lost' : undefined;
  };
  await expect(publish(draft)).rejects.toThrow('lost');
  fateOf = () => undefined;

  let said: unknown;
  for (const deed of next) {
    // Set back before each deed, so only the last one decides. In the row that ends in `taken`,
    // signing up and renaming leave 'done', and the sending then replaces it with the refusal.
    said = 'done';
    await Promise.resolve(deeds[deed]()).catch(({ message }) => {
      said = message;
    });
  }
  expect(said).toBe(says);
  const found = await published();
  // A match without players shows its title alone, and one with a team of two reads '周六双人赛 +2'.
  expect(found.map(({ title, players }) => (players.length ? `${title} +${players.length}` : title))).toEqual(matches);
});

test.each<[string, slow: string, retitle: Deed[], matches: string[]]>([
  ['the same match', 'getMatchManagementList', [], ['周六双人赛']],
  ['another one', 'createMatch', ['calls it 周日双人赛'], ['周六双人赛', '周日双人赛']],
])('whoever opens the form anew while it is sent, for %s, loses nothing', async (_, slow, next, matches) => {
  await openForm();
  change({ title: '周六双人赛' });
  // The executor of a Promise runs at once, so `answer` is set before anybody calls it.
  let answer!: () => void;
  const answered = new Promise<undefined>((resolve) => (answer = () => resolve(undefined)));
  // The handler awaits the fate before it asks the backend. A held `createMatch` has therefore
  // made no match yet while the form is put aside and opened anew, and it makes one only after
  // `answer()`.
  fateOf = (name) => (name === slow ? answered : undefined);
  const first = publish(draft);
  await deeds['keeps the form for later, and opens it']();
  for (const deed of next) await deeds[deed]();
  answer();
  await first;
  // The form is opened once more after the first sending has ended, so the second `publish` works
  // from what was kept and not from what the page still held.
  await deeds['keeps the form for later, and opens it']();
  await publish(draft);
  expect((await published()).map(({ title }) => title)).toEqual(matches);
});

// The rows differ in when the form is reopened or the app restarted: while the refused request is
// under way, or after it. The last row does neither, but also refuses the list that could show
// which matches exist.
test.each<[refused: string[], meanwhile: Deed[], next: Deed[]]>([
  [['createMatch'], [], ['keeps the form for later, and opens it']],
  [['createMatch'], [], ['starts the app anew']],
  [['createMatch'], ['keeps the form for later, and opens it'], []],
  [['createMatch', 'getMatchManagementList'], [], []],
])(
  '%s refused, meanwhile somebody %s, then %s: the match of the same name and hour stays',
  async (refused, meanwhile, next) => {
    await openForm();
    change({ title: '周六双人赛', ...at(9 * hour) });
    await publish(draft);

    // A second form with the same name and hour as a match that already stands. After the refusal,
    // the next try must not take the older match for its own, so two have to be there in the end.
    await openForm();
    change({ title: '周六双人赛', ...at(9 * hour) });
    fateOf = (name) => (refused.includes(name) ? 'refused' : undefined);
    const first = publish(draft);
    for (const deed of meanwhile) await deeds[deed]();
    await expect(first).rejects.toThrow('refused');
    for (const deed of next) await deeds[deed]();
    // Now `createMatch` goes through, but in the last row the list stays refused, so the retry has
    // to manage without it.
    fateOf = (name) => (name === 'getMatchManagementList' && refused.includes(name) ? 'refused' : undefined);
    await publish(draft);
    fateOf = () => undefined;
    expect((await published()).map(({ title }) => title)).toEqual(['周六双人赛', '周六双人赛']);
  },
);

test('a form that is as it began when its match is refused leaves nothing behind', async () => {
  await openForm();
  // Whatever tells the draft's listeners during the sending is kept by this, which is how a form
  // without any change could be left behind.
  const stop = draft.listen(() => keepDraft(draft)); // as its page does
  fateOf = () => 'refused';
  await expect(publish(draft)).rejects.toThrow('refused');
  stop();
  expect(await restoreDraft()).toBe(false);
});

const templates = async () =>
  (await organiser.http('getMatchTemplateList', { match_level: 3, creator_id: venue })).list.map(({ title }) => title);

test('a template is put by once, and another name in a new form makes another', async () => {
  await openForm();
  change({ title: '周六双人赛' });
  fateOf = () => 'answer lost';
  await expect(saveTemplate(draft)).rejects.toThrow('lost');
  fateOf = () => undefined;
  await saveTemplate(draft);
  await openForm();
  change({ title: '周日双人赛' });
  await saveTemplate(draft);
  // The newest stands in front. Had the second form renamed the first template, 周六双人赛 would not
  // follow behind 周日双人赛.
  expect((await templates()).slice(0, 2)).toEqual(['周日双人赛', '周六双人赛']);
});

test('a template that another manager has deleted is put by anew, once', async () => {
  await openForm();
  change({ title: '周六双人赛' });
  const { id } = await saveTemplate(draft);
  const all = await organiser.http('getMatchTemplateList', { match_level: 3, creator_id: venue });
  await openDraft(basics, { template: all.list.find((one) => one.id === id) });
  change({ title: '周日双人赛' });
  await organiser.http('deleteMatchTemplate', { match_id: id! });
  // Taken after the deletion, so the expected list is this one with a single template in front.
  const before = await templates();
  fateOf = (name) => (name === 'createMatchTemplate' ? 'answer lost' : undefined);
  // Nothing catches an error here, so saving has to get over the lost answer by itself, and the
  // second call must not add another template.
  await saveTemplate(draft);
  await saveTemplate(draft);
  expect(await templates()).toEqual(['周日双人赛', ...before]);
});

// Each row gives the settings the match is published with and then the changes made to it. They
// are values that may come back from the server in another form than they were sent, which must
// not pass for a change that failed to arrive.
test.each<[string, Partial<MatchSettings>, Partial<MatchSettings>]>([
  ['with a password', { publicSwitch: 1, joinPassword: '123456' }, { title: '周日双人赛', joinPassword: '123456' }],
  ['with an empty row of organisers', {}, { organizer: ['棋社', ''] }],
  [
    'with a prize that is still open',
    {},
    {
      title: '周日双人赛',
      openReward: { rank_from: 1, rank_to: 2, point_factor: null, memo: null, reward_data: [] },
    },
  ],
  ['that wants a poster and has no picture', {}, { title: '周日双人赛', openIcon: true }],
  ['whose rounds last for some deals instead of some time', {}, { perRoundMode: PerRoundMode.perRoundCount }],
])('a match %s is changed once, though the answer gets lost', async (_, settings, changes) => {
  await openForm();
  change(settings);
  const { id } = await publish(draft);
  const found = () => organiser.hall('getMatchDetail', { matchid: id! }).match!;
  await openDraft(basics, { edit: found() });
  change(changes);
  const tries = vi.fn();
  fateOf = (name) => {
    if (name !== 'editMatch') return undefined;
    tries();
    return 'answer lost';
  };
  // The sending succeeds although each answer to `editMatch` is lost, and with one try only, so
  // the app has to learn from other requests that the change is in place.
  await expect(publish(draft)).resolves.toEqual({ id });
  expect(tries).toHaveBeenCalledOnce();
});

test('whether a new password has arrived nobody can tell: it is sent again', async () => {
  await openForm();
  change({ publicSwitch: 1, joinPassword: '123456' });
  const { id } = await publish(draft);
  await openDraft(basics, { edit: organiser.hall('getMatchDetail', { matchid: id! }).match! });
  change({ joinPassword: '654321' });
  // This time the request itself is lost, so the world still has 123456. The app must report the
  // failure and not take the change as done.
  fateOf = (name) => (name === 'editMatch' ? 'request lost' : undefined);
  await expect(publish(draft)).rejects.toThrow('lost');
  fateOf = () => undefined;
  await publish(draft);
  expect(world.matches.find((match) => match.id === id)).toMatchObject({ join_password: '654321' });
});

// The seed fixes which answers are lost, so a week that fails can be played again.
test.each([2, 3, 4])(
  'week %i: on a line that loses every third answer, the same match of each evening of a week has its own teams',
  async (seed) => {
    const random = seededRandom(seed);
    fateOf = () => (random() < 1 / 3 ? 'answer lost' : undefined);
    // Day 0 begins 36,000 s after `monday` with players 20001 and 20002, and day 6 begins 554,400
    // s after it with 20013 and 20014. No player is in two teams, so a sign-up at the wrong match
    // shows.
    const evenings = Array.from({ length: 7 }, (_, day) => {
      const start = day * 24 * hour + 10 * hour;
      return { start_time: monday + start, players: [20_001 + 2 * day, 20_002 + 2 * day], start };
    });
    for (const { start, start_time, players } of evenings) {
      vi.setSystemTime((start_time - 10 * hour) * 1000);
      await openForm();
      change(at(start));
      const isThere = async () => (await published()).some((match) => match.start_time === start_time);
      // Whoever is told that it failed leaves the form, and only opens it again if the match isn't in the list.
      while (!(await isThere())) {
        // The hour was chosen once, before the loop, so reopening the form has to bring it back
        // from the kept draft. A failed `publish` puts the draft aside, and the list then decides
        // whether another try is needed.
        await openForm();
        await publish(draft).catch(putDraftAside);
      }
      await signUp(...players);
    }
    // `toMatchObject` also compares the length of arrays, so a match that was made twice would
    // fail here.
    expect(await published()).toMatchObject(evenings.map(({ start_time, players }) => ({ start_time, players })));
  },
);
