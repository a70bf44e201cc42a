/*
 * Drives the membership pages in a browser, from the router to the words on screen, with
 * httpManager.get replaced by prepared answers. The tests share one app and one server map, so
 * each test sets the map before it opens a page. Answers and page changes arrive later, which is
 * why most expectations are wrapped in vi.waitFor and retried until they hold.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { KtEvent, ReplaceCommunityFragmentEvent } from '../../common/events.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { httpManager } from '../../net/http.ts';
import { forget } from '../../state/holder.ts';
import { VipInfoProvider } from '../../state/vip.ts';
import { logIn, openApp, opened, settled, toasted, topPage } from '../../ui/open_app.tsx';
import VipAllPrerogativePage from './VipAllPrerogativePage.tsx';
import VipGainExperiencePointsPage from './VipGainExperiencePointsPage.tsx';
import VipIntroPage from './VipIntroPage.tsx';
import VipMyExperiencePointsPage from './VipMyExperiencePointsPage.tsx';
import VipPrerogativeDetailPage from './VipPrerogativeDetailPage.tsx';

const phone = openApp({
  pages: {
    '/vip-intro-page': VipIntroPage,
    '/vip-all-prerogative-page': VipAllPrerogativePage,
    '/vip-prerogative-detail-page': VipPrerogativeDetailPage,
    '/vip-gain-experience-points-page': VipGainExperiencePointsPage,
    '/vipmy-experience-points-page': VipMyExperiencePointsPage,
  },
});

/** What the server answers, by path. */
let server: Record<string, object>;
// The map is looked up at each call, so a test can change an answer while a page is open. A path
// without an entry resolves to undefined and doesn't fail.
vi.spyOn(httpManager, 'get').mockImplementation(async (path) => server[path]);

/**
 * All whitespace is dropped, so expected texts don't depend on how the markup is spaced. A missing
 * element gives an empty string.
 */
const wordsOf = (element?: Element | null) => element?.textContent?.replace(/\s/g, '') ?? '';

/**
 * One right without a scene_type, which ends up in the offline group, and eight online ones. For i
 * = 0 the condition is falsy, so only 在线0 gets is_lock 1 and is the locked one.
 */
const rights = [
  { title: '创建赛馆', desc: '最多1个', rights_id: 1 },
  ...Array.from({ length: 8 }, (_, i) => ({ title: `在线${i}`, scene_type: 1, is_lock: i ? 2 : 1, label_type: 1 })),
];
/**
 * Without a number of days the expiry time is 0, which the pages show as 无限期. Otherwise the days
 * are added to now in seconds: 3 days are 259,200. As now is rounded down, 0 days never lies in
 * the future. Each level's limit is where the next level starts.
 */
const membership = (vip_level: number, vip_exp: number, daysLeft: number | null) => ({
  'users/getVipInfo': {
    user_info: {
      vip_level,
      vip_exp,
      vip_expire_time: daysLeft === null ? 0 : Math.trunc(Date.now() / 1000) + daysLeft * 86_400,
    },
    vip_config: [0, 500, 2000, 6000].map((upgrade_exp, level) => ({
      upgrade_exp,
      upgrade_exp_limit: [500, 2000, 6000, 20_000][level],
      rights_list: rights,
    })),
    rights_list: { 1: [0, 1, 2, 7].map((vip_level) => ({ vip_level, desc: `${vip_level}个` })) },
  },
});

// The last column holds a text for each card, from level 0 to 3. Card 0 shows the points against
// 500 whatever the level, as in 2600/500. Lower levels are passed and higher ones not reached; the
// own one shows its validity. In the last row that has run out, so the card falls back on the
// points.
test.each([
  [0, 380, null, ['380/500', '未达到等级', '未达到等级', '未达到等级']],
  [1, 900, null, ['900/500', '无限期', '未达到等级', '未达到等级']],
  [2, 2600, 1, ['2600/500', '你已经超过当前等级', '1天后到期', '未达到等级']],
  [3, 40, 0, ['40/500', '你已经超过当前等级', '你已经超过当前等级', '当前经验值为40']],
])(
  'the card of each level, for a member of level %i with %i points and %s days left',
  async (level, exp, days, cards) => {
    logIn({ vip_level: level });
    server = membership(level, exp, days);
    void KtRouter.goVipIntroPage();
    await vi.waitFor(() => {
      const shown = [...topPage().querySelectorAll<HTMLElement>('[role=tabpanel]')];
      expect(shown).toHaveLength(4);
      for (const [i, card] of shown.entries()) expect(wordsOf(card)).toContain(cards[i]);
      // Only the card of the own level can be used. For level 2 the expected list is true, true,
      // false, true.
      expect(shown.map((card) => card.inert)).toEqual([0, 1, 2, 3].map((other) => other !== level));
    });
  },
);

test('what is new this month and what expires are told apart', async () => {
  const info = membership(2, 2600, null)['users/getVipInfo'];
  Object.assign(info, { month_new_exp: 340, month_expire_exp: 25 });
  server = { 'users/getVipInfo': info, 'users/getVipExpRecordList': { list: [] } };
  void KtRouter.goVipMyExperiencePointsPage();
  // The words in reading order: the points, then the bounds 2000 and 6000 of level 2 with the name
  // of level 3 between them, then the month's figures.
  await vi.waitFor(() => expect(wordsOf(topPage())).toContain('2600经验值2000黑金会员6000本月新获：340本月过期：25'));
});

test.each([
  ['what the user has', KtRouter.goVipMyExperiencePointsPage],
  ['the levels', KtRouter.goVipIntroPage],
])('a membership that has run out while the app waited says so: %s', async (_, open) => {
  logIn({ vip_level: 1 });
  server = { ...membership(1, 900, 3), 'users/getVipExpRecordList': { list: [] } };
  void open();
  await vi.waitFor(() => expect(wordsOf(topPage())).toContain('3天后到期'));
  phone.setResumed(false);
  // The answer changes in the same object while the app is paused, and the record list stays in
  // it. The page isn't opened again, so coming back alone has to bring the new state.
  Object.assign(server, membership(1, 900, 0));
  phone.setResumed(true);
  await vi.waitFor(() => expect(wordsOf(topPage())).toContain('当前经验值为900'));
});

test('news about the user bring the own level back into view', async () => {
  logIn({ vip_level: 1 });
  server = membership(1, 900, null);
  void KtRouter.goVipIntroPage();
  // Counts the scroll position in cards: 1 means that the card of level 1 fills the view.
  const place = () => {
    const cards = topPage().querySelector('[role=tabpanel]')!.parentElement!;
    return cards.scrollLeft / cards.clientWidth;
  };
  await vi.waitFor(() => expect(place()).toBe(1));
  // On a quick machine before the pages know that they have arrived.
  topPage().querySelector('[role=tabpanel]')!.parentElement!.scrollTo({ left: 1080 });
  // Waiting for the words of level 3 makes sure that the page has taken note of the scroll before
  // the news arrive. Otherwise there might be nothing to bring back.
  await vi.waitFor(() => expect(wordsOf(topPage())).toContain('VIP3(未达到)'));
  // The level is the same as before, so it is the news itself that must move the cards, not a
  // change of level.
  logIn({ vip_level: 1 });
  await vi.waitFor(() => expect(place()).toBe(1));
});

test('six prerogatives of a group are shown and all are counted; a locked one has no tag', async () => {
  logIn({ vip_level: 2 });
  server = membership(2, 2600, null);
  void KtRouter.goVipIntroPage();
  const [online, offline] = await vi.waitFor(() => {
    const groups = [...topPage().querySelectorAll('section')].map(wordsOf);
    expect(groups).toHaveLength(2);
    return groups;
  });
  // Eight are counted, but the list ends at 在线5. These rights have no desc, hence the --, and the
  // locked 在线0 lacks the 免费 of the others.
  expect(online).toBe(`线上权益（可享8项权益）全部在线0--${[1, 2, 3, 4, 5].map((i) => `在线${i}--免费`).join('')}`);
  expect(offline).toBe('线下权益（可享1项权益）全部创建赛馆最多1个');

  // This text belongs to the right with rights_id 1, the key under which rights_list holds its
  // levels. The tap must carry them into the table of the detail page.
  await page.getByText('最多1个').click();
  await vi.waitFor(() => expect(wordsOf(topPage())).toContain('等级对应权益大众会员0个白银会员1个黄金会员2个'));
});

test('all that a level gives is there, also where no page below has loaded it', async () => {
  logIn({ vip_level: 2 });
  // Earlier tests may have filled this holder. Once it is forgotten, the page has to load the
  // membership on its own.
  forget(VipInfoProvider);
  server = membership(2, 2600, null);
  void KtRouter.goVipAllPrerogativePage(2);
  await vi.waitFor(() => expect(wordsOf(topPage())).toContain('线上权益（可享8项权益）'));
});

/**
 * Without a status the field is undefined, which isn't the same as the 0 of a task still to do.
 */
const task = (type: number, status?: number) => ({ title: `任务${type}`, desc: '说明', type, status });

test('tasks still to do lead to where they are done', async () => {
  logIn({ real_auth: 2 });
  const community = vi.fn();
  const subscription = KtEvent.on(ReplaceCommunityFragmentEvent, community);
  server = { 'users/getVipExpConfigList': { task_list: [2, 3, 4, 5, 6].map((type) => task(type, 0)) } };
  // Opens the list anew for every task and waits for 任务2 first, because the tasks arrive after the
  // page. The button is then looked for in the row around the name, since each row may have one.
  const start = async (name: string) => {
    void KtRouter.goVipGainExperiencePointsPage();
    await vi.waitFor(() => expect(wordsOf(topPage())).toContain('任务2'));
    const row = page.getByText(name).element().closest('div')!.parentElement!;
    row.querySelector('button')!.click();
  };
  await start('任务2');
  await opened('/facial-recognition-verify-page');
  // Pops until nothing is left to pop, then lets the app settle, so that the next start doesn't
  // run into a page change still under way.
  while (stack.pop());
  await settled();
  await start('任务4');
  await toasted('暂未开放，敬请期待');
  // Task 4 only shows a toast, so the list is still on top and can be checked for the type that
  // must not be listed.
  expect(wordsOf(topPage())).not.toContain('任务3');
  stack.pop();
  await settled();
  await start('任务6');
  await opened('/main');
  // Task 6 does two things, going to the main page and firing the event, and either could fail
  // without the other.
  await vi.waitFor(() => expect(community).toHaveBeenCalledOnce());
  subscription.cancel();
});

test('a task that is done, or says nothing of it, has no button', async () => {
  server = { 'users/getVipExpConfigList': { task_list: [task(2, 1), task(5)] } };
  void KtRouter.goVipGainExperiencePointsPage();
  await vi.waitFor(() => expect(wordsOf(topPage())).toContain('任务5说明已完成'));
  expect(topPage().querySelectorAll('button')).toHaveLength(1); // the way back
});
