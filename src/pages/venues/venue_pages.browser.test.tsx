/*
 * Tests the venue pages in a browser, opened through the router, with spies in place of the server
 * calls. `venue` and `members` are the state of the pretended server, and the mocked detail call
 * puts `venue` into the provider that the pages read. Assigning them reaches no open page by
 * itself: a test then fires an event, moves the clock or opens another page to make the app ask
 * again. The tests that fake the clock restore it at their end, together with the empty list of
 * matches.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import {
  CommunityDetailEvent,
  CommunityUnReviewCountEvent,
  KtEvent,
  NewsEvent,
  SubCommunityListEvent,
} from '../../common/events.ts';
import type { CommunityDetailData, CommunityMemberData } from '../../models/venues.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { CommunityDetailsProvider } from '../../state/circles.ts';
import { read } from '../../state/holder.ts';
import { button, openApp, settled, toast, toasted, topPage } from '../../ui/open_app.tsx';
import CommunityAddManagePage from './CommunityAddManagePage.tsx';
import CommunityDetailPage from './CommunityDetailPage.tsx';
import CommunityManageMemberPage from './CommunityManageMemberPage.tsx';
import CommunityManagePage from './CommunityManagePage.tsx';
import CommunityMemberAuditPage from './CommunityMemberAuditPage.tsx';
import SubmitEditCommunityPage from './SubmitEditCommunityPage.tsx';

/**
 * A page that a test navigates to has to be registered here, under exactly the path that the
 * router uses, `mumber` included.
 */
const phone = openApp({
  pages: {
    '/community-detail-page': CommunityDetailPage,
    '/community-manage-page': CommunityManagePage,
    '/community-manage-member-page': CommunityManageMemberPage,
    '/community-add-manage-page': CommunityAddManagePage,
    '/community-mumber-audit-page': CommunityMemberAuditPage,
    '/submit-edit-community-page': SubmitEditCommunityPage,
  },
});

/**
 * Both are read anew at each call, so an assignment changes the next answer.
 */
let venue: Partial<CommunityDetailData>;
let members: Partial<CommunityMemberData>[];
vi.spyOn(HttpApi, 'getCommunityReviewCount').mockResolvedValue();
// The pages read the provider and not the result of this call. Without `initData` they would never
// learn of the venue.
vi.spyOn(HttpApi, 'getCommunityDetail').mockImplementation(async (id) => {
  read(CommunityDetailsProvider, id).initData(venue as CommunityDetailData);
  return venue as CommunityDetailData;
});
// Pages count from 1, so page 2 of size 20 gives members 21 to 40. The copies keep a change to
// `members` from showing in rows that are already loaded.
vi.spyOn(HttpApi, 'getCommunityMemberList').mockImplementation(async (_, page, size) =>
  members.slice((page - 1) * size, page * size).map((member) => ({ ...member }) as CommunityMemberData),
);
const matches = vi.spyOn(KtWsApi, 'getCommunityMatchesList').mockResolvedValue([]);

// `venue` isn't reset here, so each test sets its own before it opens a page.
beforeEach(() => {
  members = [];
});

/**
 * Looks only at the detail page, since other pages may lie in the same document.
 */
const buttons = () =>
  [...document.querySelectorAll('[data-path="/community-detail-page"] button')].map(({ textContent }) => textContent);

test('everybody finds in a venue what is theirs, also when their role changes under the open page', async () => {
  const manages = ['赛馆管理', '加入赛区', '赛事模板', '创建赛事'];
  // Each case pairs what the server says with the buttons expected in page order. Role 0 is a
  // visitor, 1 the creator, 2 an administrator and 3 a plain member. A `member_status` of 1 turns
  // the zone button into the waiting one, and 3 removes it.
  const cases: [Partial<CommunityDetailData>, string[]][] = [
    [{ role: 0, applied: 0 }, ['加入赛馆']],
    [{ role: 0, applied: 1 }, ['置顶赛馆', '取消申请']],
    [{ role: 3, top_priority: 1 }, ['取消置顶']],
    [{ role: 2 }, ['置顶赛馆', ...manages]],
    [{ role: 1, member_status: 1 }, ['置顶赛馆', '赛馆管理', '赛区审批中', '赛事模板', '创建赛事']],
    [{ role: 1, member_status: 3 }, ['置顶赛馆', '赛馆管理', '赛事模板', '创建赛事']],
  ];
  // Only names that occur in some case are compared, so other buttons on the page don't disturb
  // the result.
  const all = new Set(cases.flatMap(([, names]) => names));
  // A venue whose role is unknown comes first, and none of the buttons may show for it.
  venue = { title: '鼓楼', role: null };
  KtRouter.goCommunityDetailPage(1);
  await vi.waitFor(() => expect(document.body.textContent).toContain('鼓楼'));
  expect(buttons().filter((name) => all.has(name))).toEqual([]);
  // The page stays open through all the cases, so each also tests the step from the one before,
  // such as from applicant to member.
  for (const [given, names] of cases) {
    // The pin link needs a `top_priority` that isn't null, hence the 0. A case can overwrite it,
    // as the one with 1 does to get 取消置顶.
    venue = { title: '鼓楼', top_priority: 0, ...given };
    KtEvent.fire(new CommunityDetailEvent());
    await vi.waitFor(() => expect(buttons().filter((name) => all.has(name))).toEqual(names));
  }
});

test('whoever comes back to the app finds a venue as it is now', async () => {
  venue = { title: '鼓楼', role: 3 };
  KtRouter.goCommunityDetailPage(2);
  // This would also pass while nothing has loaded, so the next line waits for the role before the
  // app goes to the background.
  await expect.element(button('赛馆管理')).not.toBeInTheDocument();
  await vi.waitFor(() => expect(read(CommunityDetailsProvider, 2).role).toBe(3));
  phone.setResumed(false);
  // No event is fired for this change, so only the return to the app can bring it to the page.
  venue = { title: '鼓楼', role: 1 };
  phone.setResumed(true);
  await vi.waitFor(() => expect(buttons()).toContain('赛馆管理'), 3000);
});

test('what a venue says of itself opens where it is cut, also when it is short', async () => {
  // Two lines just fill the limit of two, so nothing is cut and no button appears.
  venue = { title: '鼓楼', role: 3, memo: '一楼大厅\n二楼包间' };
  KtRouter.goCommunityDetailPage(9);
  await expect.element(page.getByText('二楼包间')).toBeVisible();
  await expect.element(button(/^简介/)).not.toBeInTheDocument();
  // The text is still short, but its third line goes over the limit. Lines count here, not only
  // length.
  venue = { ...venue, memo: '一楼大厅\n二楼包间\n三楼茶室' };
  KtEvent.fire(new CommunityDetailEvent());
  await button(/^简介/).click();
  await expect.element(page.getByText(/^一楼大厅\s二楼包间\s三楼茶室$/)).toBeVisible();
});

test('a match that somebody else publishes comes by itself, and touches no other', async () => {
  // Only the interval functions are faked. Polling then moves with the test, while the timeouts
  // that the waits rely on keep running.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  venue = { title: '鼓楼', role: 3 };
  const seen = { id: 5, title: '中秋赛', start_lefttime: 90 };
  // The countdown falls by one with each answer, from 90 to 89 and so on, so a poll brings changed
  // data for the same match.
  matches.mockImplementation(async () => [{ ...seen, start_lefttime: seen.start_lefttime-- } as never]);
  KtRouter.goCommunityDetailPage(4);
  await expect.element(page.getByText('中秋赛')).toBeVisible();
  // This is the element itself and not a locator, so the end of the test can tell whether the same
  // row survived the polls or was built anew.
  const row = page.getByText('中秋赛').element();
  // Counted after the first load, so the next minute has to add exactly one request.
  const asked = matches.mock.calls.length;
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(matches).toHaveBeenCalledTimes(asked + 1));
  matches.mockResolvedValue([seen, { id: 6, title: '重阳赛' }] as never);
  vi.advanceTimersByTime(60_000);
  await expect.element(page.getByText('重阳赛')).toBeVisible();
  expect(row.isConnected).toBe(true);
  // The spy is shared by the whole file, so the default answer and the clock are put back for the
  // tests that follow.
  matches.mockResolvedValue([]);
  vi.useRealTimers();
});

test('so does the news of a match far down the list, for whoever looks at it', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  venue = { title: '鼓楼', role: 3 };
  const all = Array.from({ length: 45 }, (_, i) => ({ id: i + 1, title: `第${i + 1}届` }));
  // Pages count from 0 here, so page 1 of size 20 gives matches 21 to 40. The copies make sure
  // that a changed title can reach the screen only through a new request.
  matches.mockImplementation(async (_, __, number, size) =>
    all.slice(number * size, (number + 1) * size).map((match) => ({ ...match }) as never),
  );
  KtRouter.goCommunityDetailPage(4);
  const scroller = () => topPage().querySelector('[class*=scroller]')!;
  await expect.element(page.getByText('第1届', { exact: true })).toBeInTheDocument();
  // The 45 matches come in pages of 20, 20 and 5. Each turn scrolls to the end and waits for the
  // last row of a page, so all three are loaded.
  for (const last of ['第20届', '第40届', '第45届']) {
    scroller().scrollTo(0, scroller().scrollHeight);
    await expect.element(page.getByText(last)).toBeInTheDocument();
  }
  // Index 43 is the 44th match, on the third page. A poll that renewed only the first page would
  // miss it.
  all[43].title = '重阳赛';
  // The clock moves inside the wait, so each attempt plays another minute and the test needn't
  // know how many rounds the news takes.
  await vi.waitFor(() => {
    vi.advanceTimersByTime(60_000);
    expect(topPage().textContent).toContain('重阳赛');
  });
  matches.mockResolvedValue([]);
  vi.useRealTimers();
});

test('a role that changed without a word shows at the latest with the members', async () => {
  venue = { title: '鼓楼', role: 3 };
  KtRouter.goCommunityDetailPage(5);
  await vi.waitFor(() => expect(read(CommunityDetailsProvider, 5).role).toBe(3));
  // No event follows, so the detail page still holds role 3. The member page asks for the details
  // on its first frame, and that brings role 1 and the creator's button.
  venue = { title: '鼓楼', role: 1 };
  await button(/^赛馆成员/).click();
  await expect.element(button('添加/删除管理员')).toBeVisible();
});

test('whoever is sent away sees the members no longer', async () => {
  venue = { title: '鼓楼', role: 3 };
  members = [{ user_id: 7, mnick: '牌友7', role: 3 }];
  void KtRouter.goCommunityManageMemberPage(3);
  await expect.element(page.getByText('牌友7')).toBeVisible();
  // The event makes the app ask again, and with role 0 the notice has to replace rows that were
  // already on the screen.
  venue = { title: '鼓楼', role: 0 };
  KtEvent.fire(new CommunityDetailEvent());
  await expect.element(page.getByText('您已没有权限查看此页面')).toBeVisible();
  await expect.element(page.getByText('牌友7')).not.toBeInTheDocument();
});

test('members are sent away by those above them only, and who could not be is told', async () => {
  // User ids and roles are the same numbers here, so 牌友1 is the creator, 牌友2 an administrator and
  // 牌友3 a plain member.
  members = [1, 2, 3].map((role) => ({ user_id: role, mnick: `牌友${role}`, role }));
  // Reduces the page to names and delete buttons in order, so a 删除 belongs to the name before it.
  // `(?!管)` skips the creator's foot button, whose text contains 删除管理员.
  const rows = () =>
    topPage()
      .textContent!.match(/牌友\d|删除(?!管)/g)
      ?.join(' ');
  venue = { title: '鼓楼', role: 3 };
  void KtRouter.goCommunityManageMemberPage(8);
  for (const [role, shown] of [
    [3, '牌友1 牌友2 牌友3'],
    [2, '牌友1 牌友2 牌友3 删除'],
    [1, '牌友1 牌友2 删除 牌友3 删除'],
  ] as const) {
    venue = { title: '鼓楼', role };
    KtEvent.fire(new CommunityDetailEvent());
    await vi.waitFor(() => expect(rows()).toBe(shown));
  }
  const isThere = vi.spyOn(HttpApi, 'isCommunityMember').mockResolvedValue(true);
  // The first removal passes the check and is turned down by the server, whose message has to
  // reach the user.
  const remove = vi.spyOn(HttpApi, 'removeCommunityMember').mockRejectedValue(new ApiError(-1, '该成员正在比赛'));
  await button('删除').last().click();
  await button('确认').click();
  await toasted('该成员正在比赛');
  await button('删除').last().click();
  // The member goes after the dialog has opened, so a check made at the tap would miss it. It has
  // to run when the answer is given.
  isThere.mockResolvedValue(false);
  await button('确认').click();
  await toasted('该用户已不是赛馆成员');
  // The one call is from the first attempt. The second ended at the check and sent nothing.
  expect(remove).toHaveBeenCalledOnce();
});

test('what others have settled takes no answer any more', async () => {
  const cancel = vi.spyOn(HttpApi, 'cancelCommunityApply');
  const leaveZone = vi.spyOn(HttpApi, 'quitUnion');
  // Waiting for the dialog places the change between question and answer. The second wait makes
  // sure that the provider has the new state before the test confirms.
  const becomes = async (id: number, now: Partial<CommunityDetailData>) => {
    await expect.element(page.getByRole('dialog')).toBeVisible();
    venue = now;
    KtEvent.fire(new CommunityDetailEvent());
    await vi.waitFor(() => expect(read(CommunityDetailsProvider, id)).toMatchObject({ role: now.role }));
  };
  venue = { title: '鼓楼', role: 0, applied: 1 };
  KtRouter.goCommunityDetailPage(11);
  await button('取消申请').click();
  await becomes(11, { title: '鼓楼', role: 3 });
  await button('确定').click();
  await toasted('该申请已处理');

  venue = { title: '玄武', role: 1, union_id: 1001, member_status: 2 };
  void KtRouter.goCommunityManagePage(12);
  await button('退出赛区').click();
  // The zone changes from 1001 to 1002 while the user remains a manager, so only the comparison of
  // zones can refuse the answer.
  await becomes(12, { title: '玄武', role: 2, union_id: 1002, member_status: 2 });
  await button('确认').click();
  await toasted('该赛馆已不在此赛区');
  await button('退出赛区').click();
  // This time the zone stays and the role falls to plain member, so the loss of rights is what
  // gets reported.
  await becomes(12, { title: '玄武', role: 3, union_id: 1002, member_status: 2 });
  await button('确认').click();
  await toasted('您已没有权限查看此页面');
  expect([cancel, leaveZone].map(({ mock }) => mock.calls)).toEqual([[], []]);
});

test('whoever is decided about stays in place, and the manager who comes second sees how it ended', async () => {
  venue = { title: '鼓楼', role: 2 };
  // The ids of those whom the server still lists as waiting.
  let waiting = [1, 2, 3];
  vi.spyOn(HttpApi, 'getCommunityMemberJoinApplicationList').mockImplementation(async () =>
    waiting.map((id) => ({ id: String(id), user_id: id, mnick: `牌友${id}` }) as never),
  );
  // Only user 1 was let in, so the two settled rows have to show different outcomes.
  const isMember = vi.spyOn(HttpApi, 'isCommunityMember').mockImplementation(async (_, id) => id === 1);
  // Plays a colleague who was faster: when the decision arrives, 1 and 2 are already settled and 4
  // has applied. The event makes the list ask again, and the error gives the toast.
  vi.spyOn(HttpApi, 'reviewCommunityMemberJoinApplication').mockImplementation(async () => {
    waiting = [3, 4];
    KtEvent.fire(new CommunityUnReviewCountEvent());
    throw new ApiError(-1, '该申请已处理');
  });
  void KtRouter.goCommunityMemberAuditPage(6);
  await button('拒绝').first().click();
  await toasted('该申请已处理');
  // `.加入` matches both 已加入 and 未加入, so one pattern covers either outcome.
  const rows = () => document.body.textContent!.match(/牌友\d|已处理，.加入|拒绝/g);
  // The settled rows keep their places, 4 comes last, and only 3 and 4 still offer a decision.
  await vi.waitFor(() =>
    expect(rows()).toEqual(['牌友1', '已处理，已加入', '牌友2', '已处理，未加入', '牌友3', '拒绝', '牌友4', '拒绝']),
  );
  isMember.mockResolvedValue(true); // after another request
  // This event makes settled rows ask again how it ended, without a new answer for the list
  // itself.
  KtEvent.fire(new SubCommunityListEvent());
  await vi.waitFor(() => expect(rows()).not.toContain('已处理，未加入'));
});

test('administrators are appointed and dismissed; what was chosen outlives a refusal, and nothing is asked twice', async () => {
  venue = { title: '鼓楼', role: 1 };
  members = Array.from({ length: 45 }, (_, i) => ({ user_id: i + 1, mnick: `牌友${i + 1}`, role: 3 }));
  // The creator can't be appointed or dismissed, so the page must not list 牌友1.
  members[0].role = 1;
  members[1].role = 2;
  members[30].role = 2; // he is never scrolled into view, and stays what he is
  // The dismissal changes the pretended server too, so after a reload 牌友2 is a plain member and
  // isn't dismissed a second time.
  const cancel = vi.spyOn(HttpApi, 'cancelCommunityAdmin').mockImplementation(async () => {
    members[1].role = 3;
  });
  // Only the first appointment fails. The later `mockResolvedValue` lets the second one through.
  const add = vi.spyOn(HttpApi, 'addCommunityAdmin').mockRejectedValueOnce(new ApiError(-1, '人数已满'));
  const open = async () => {
    void KtRouter.goCommunityAddManagePage(1);
    await expect.element(page.getByText('牌友2', { exact: true })).toBeVisible();
  };
  const box = (name: string) => page.getByRole('checkbox', { name, exact: true });
  const confirm = () => button('确定').click();

  await open();
  await expect.element(page.getByText('牌友1', { exact: true })).not.toBeInTheDocument();
  // Confirming without having changed anything closes the page and sends neither request.
  await confirm();
  await vi.waitFor(() => expect(stack.pages).toHaveLength(1));
  expect([cancel, add].map(({ mock }) => mock.calls)).toEqual([[], []]);

  await settled();
  await open();
  await expect.element(box('牌友2')).toBeChecked();
  await box('牌友2').click();
  // A tap on the name has to choose the member just as the box does.
  await page.getByText('牌友4', { exact: true }).click();
  await box('牌友3').click();
  await box('牌友5').click();
  // Index 4 is 牌友5, who has just been chosen. His box has to go, and his id must not be sent with
  // the others.
  members.splice(4, 1); // he has left
  KtEvent.fire(new NewsEvent());
  await expect.element(box('牌友5')).not.toBeInTheDocument();
  await confirm();
  await vi.waitFor(() => expect(toast.mock.calls).toEqual([['人数已满']]));
  // The dismissal went through before the appointment failed, so no administrator's label is left
  // in view, while the choice of 牌友3 has to stay.
  await expect.element(page.getByText('管理员', { exact: true })).not.toBeInTheDocument();
  await expect.element(box('牌友3')).toBeChecked();

  add.mockResolvedValue(undefined);
  await confirm();
  await vi.waitFor(() => expect(stack.pages).toHaveLength(1));
  // Two confirmations give one dismissal, of user 2 in venue 1. The appointment of 3 and 4 is sent
  // twice, because the first was turned down.
  expect(cancel.mock.calls).toEqual([[1, 2]]);
  expect(add.mock.calls).toEqual([
    [1, 3, 4],
    [1, 3, 4],
  ]);
});

test('what was typed about a venue outlives a failure and the changes of others', async () => {
  const place = { province_id: 320000, city_id: 320100, area_id: 320106, address: '南京鼓楼' };
  const picture = { image: 'assets/images/common/pemvo_logo.png', background: '/b.webp', background_id: 3 };
  venue = { title: '鼓楼', memo: '', role: 2, is_edit_title: true, ...place, ...picture };
  vi.spyOn(HttpApi, 'getCommunityBackgroundList').mockResolvedValue([]);
  // The first save fails, so the test can press the button again with what is still in the form.
  const edit = vi.spyOn(HttpApi, 'editCommunity').mockRejectedValueOnce(new ApiError(-1, '请求失败'));
  void KtRouter.goSubmitCreateCommunityPage(2);
  await expect.element(page.getByText('江苏省 南京市 鼓楼区')).toBeVisible();

  const submit = () => button('提交修改').click();
  // An empty name is stopped by the form itself, which is why the end of the test counts only two
  // requests.
  await page.getByLabelText('赛馆名称').fill('');
  await submit();
  await expect.element(page.getByRole('alert')).toHaveTextContent('请输入赛馆名称');
  await page.getByLabelText('赛馆名称').fill('玄武');
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await page.getByLabelText('赛馆简介').fill('湖边的老朋友');
  await submit();
  await toasted('请求失败');

  // Somebody else changes the very field that the user has typed in. What was typed has to win in
  // the second request.
  venue = { ...venue, memo: '别人写的' };
  KtEvent.fire(new CommunityDetailEvent());
  await vi.waitFor(() => expect(read(CommunityDetailsProvider, 2).memo).toBe('别人写的'));
  edit.mockResolvedValue(undefined);
  await submit();
  await vi.waitFor(() => expect(stack.pages).toHaveLength(1));
  // The server gives these ids as numbers, and they are sent back as strings.
  const codes = { province_id: '320000', city_id: '320100', area_id: '320106', background_id: '3' };
  const typed = { title: '玄武', memo: '湖边的老朋友' };
  const { image, background } = picture;
  const sent = { community_id: 2, ...typed, image, background, address: '南京鼓楼', ...codes };
  expect(edit.mock.calls).toEqual([[sent], [sent]]);
});

test('where nobody typed, a venue is saved as others have left it, and who would lose something is asked', async () => {
  const place = { province_id: 320000, city_id: 320100, area_id: 320106, address: '南京鼓楼' };
  venue = { title: '鼓楼', memo: '', image: '4', role: 2, is_edit_title: true, ...place, background: '/b.webp' };
  vi.spyOn(HttpApi, 'getCommunityBackgroundList').mockResolvedValue([]);
  // `mockReset` drops the calls of the test before, which would otherwise count against the single
  // call expected at the end.
  const edit = vi.spyOn(HttpApi, 'editCommunity').mockReset().mockResolvedValue(undefined);
  void KtRouter.goSubmitCreateCommunityPage(3);
  // Both fields are typed in, but only the introduction lasts. The name gives way once the server
  // no longer lets it be changed.
  await page.getByLabelText('赛馆名称').fill('鼓楼一馆');
  await page.getByLabelText('赛馆简介').fill('湖边的老朋友');

  // Somebody else takes the one free change of the name, and the venue moves.
  venue = { ...venue, title: '玄武', is_edit_title: false, area_id: 320102, address: '南京玄武', image: '5' };
  KtEvent.fire(new CommunityDetailEvent());
  await expect.element(page.getByText('江苏省 南京市 玄武区')).toBeVisible();
  // The picture `5` is shown from a file of that name, and `\b` keeps a name such as 15 from
  // matching.
  expect([...topPage().querySelectorAll('img')].map(({ src }) => src)).toContainEqual(
    expect.stringMatching(/\b5\.\w+$/),
  );
  // Going back brings up a question instead of closing the page, since the typed text would be
  // lost. The test chooses to go on editing.
  expect(stack.back()).toBe(true);
  await button('继续编辑').click();
  await settled();
  // Of the last change the page hasn't heard yet.
  venue = { ...venue, image: '6' };
  await button('提交修改').click();
  await vi.waitFor(() => expect(stack.pages).toHaveLength(1));
  // Picture 6 was never announced by an event, so it can only come from details loaded when the
  // form is submitted. Of what was typed, the introduction alone is sent.
  const now = { title: '玄武', area_id: '320102', address: '南京玄武', image: '6' };
  expect(edit).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ ...now, memo: '湖边的老朋友' }));
});
