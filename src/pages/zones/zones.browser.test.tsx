/*
 * Shows zone pages and dialogs in a browser, with the server calls replaced, and checks what the
 * user reads and what would have been sent. Most tests fill the shared zone state by hand and push
 * a single component as a dialog, while two go through the router to whole pages. Failures are
 * queued with the Once variants, so that the same tap fails first and succeeds when repeated,
 * which shows that nothing entered or chosen was lost.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { KtEvent, UnionDetailEvent } from '../../common/events.ts';
import { decode } from '../../models/fields.ts';
import { MatchLiveListItemData } from '../../models/match.ts';
import { ApplyCommunityListByUnionItemData } from '../../models/venues.ts';
import {
  UnionAdminItemData,
  UnionDetailData,
  UnionReviewListItemData,
  UserInfoByApplyManager,
} from '../../models/zones.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { UnionDetailsProvider } from '../../state/circles.ts';
import { read } from '../../state/holder.ts';
import { button, held, openApp, toast, toasted, topPage } from '../../ui/open_app.tsx';
import { JoinById } from '../shared/circles/JoinById.tsx';
import { ApplyManageDialog } from './ApplyManageDialog.tsx';
import { ItemViewByAuditCommunity } from './ItemViewByAuditCommunity.tsx';
import ManageManagerPage from './ManageManagerPage.tsx';
import { UnionDetailBottomButton } from './UnionDetailBottomButton.tsx';
import UnionDetailPage from './UnionDetailPage.tsx';
import { UnionMatchList } from './UnionMatchList.tsx';

openApp({
  pages: { '/union-detail-page': UnionDetailPage, '/union-manage-manager-page': ManageManagerPage },
});

// Each row holds the role, the words on the zone's page and those on the managers' page. Role 3
// runs nothing but may pin the zone; only role 1 may add or delete.
test.each([
  [0, '加入赛区', '没有权限'],
  [3, '置顶赛区 加入赛区', '没有权限'],
  [2, '赛区卡包 置顶赛区 赛区管理 旗下赛馆 赛事模板 创建赛事', '牌友1 牌友2 牌友3'],
  [1, '赛区卡包 置顶赛区 赛区管理 旗下赛馆 赛事模板 创建赛事', '牌友1 牌友2 删除 牌友3 删除 添加管理员'],
])('with role %i, a zone offers %s, and its managers’ page %s', async (role, offers, managers) => {
  const zone = read(UnionDetailsProvider, 1001);
  const details = decode(UnionDetailData, { role, member_status: 0, top_priority: role ? 0 : null });
  vi.spyOn(HttpApi, 'getUnionReviewCount').mockResolvedValue();
  vi.spyOn(HttpApi, 'getUnionDetail').mockImplementation(async () => {
    zone.initData(details);
    return details;
  });
  vi.spyOn(KtWsApi, 'getUnionMatchesList').mockResolvedValue([]);
  // One creator and two managers, so that the rows differ in whether they can be deleted.
  const people = [1, 2, 2].map((role, i) =>
    decode(UnionAdminItemData, { user_id: i, role, user_name: `牌友${i + 1}` }),
  );
  vi.spyOn(HttpApi, 'getUnionAdminList').mockResolvedValue(people);
  // Picks the known words out of the page in their order. 赛区管理 counts only before 旗 or at the very
  // end, or else the title 赛区管理员 would match too.
  const names =
    /(置顶|加入)赛区|赛区(卡包|管理$)|赛区管理(?=旗)|旗下赛馆|赛事模板|创建赛事|没有权限|牌友\d|删除|添加管理员/g;
  const shows = (words: string) => vi.waitFor(() => expect(topPage().textContent!.match(names)?.join(' ')).toBe(words));
  KtRouter.goUnionDetailPage(1001);
  await shows(offers);
  void KtRouter.goUnionManageManagerPage(1001);
  await shows(managers);
});

// Joining and cancelling are offered on behalf of a venue, even to a manager, as the second row
// shows. Without a venue, a manager gets the organiser's buttons whatever the standing, and an
// ordinary user can only join, at standing 0. A standing of null offers an ordinary user nothing.
test.each([
  // on behalf of a venue, how it stands to the zone, the user's role there: what is offered
  [100003, 0, 0, '加入赛区'],
  [100003, 0, 1, '加入赛区'],
  [100003, 1, 2, '取消申请'],
  [100003, 2, 1, '赛事模板创建赛事'],
  [100003, null, 0, ''],
  [null, 0, 3, '加入赛区'],
  [null, 0, 2, '赛事模板创建赛事'],
  [null, 1, 1, '赛事模板创建赛事'],
  [null, 1, 0, ''],
  [null, null, null, ''],
])(
  'at the foot of a zone, for venue %s with standing %s and role %s: %s',
  async (communityId, standing, role, offer) => {
    const zone = read(UnionDetailsProvider, 1001);
    zone.clearAll(communityId);
    zone.initData(decode(UnionDetailData, { role, member_status: standing }), communityId);
    stack.push({
      kind: 'dialog',
      content: (
        <footer>
          <UnionDetailBottomButton zone={zone} />
        </footer>
      ),
    });
    // Anchored at both ends, so that an empty offer demands an empty foot.
    await expect.element(page.getByRole('contentinfo')).toHaveTextContent(new RegExp(`^${offer}$`));
  },
);

test('whether the user has venues is said only once it is known', async () => {
  const zone = read(UnionDetailsProvider, 1001);
  zone.clearAll();
  zone.initData(decode(UnionDetailData, { role: 0, member_status: 0 }));
  // A failed request must not be taken for an empty list, which would tell the user that there are
  // no venues.
  const ask = vi.spyOn(HttpApi, 'getApplyCommunityListByUnion').mockRejectedValueOnce(new ApiError(-1, '网络异常'));
  stack.push({ kind: 'dialog', content: <UnionDetailBottomButton zone={zone} /> });
  await button('加入赛区').click();
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('网络异常'));
  // A third entry would mean that the failure had opened a dialog.
  expect(stack.drawn).toHaveLength(2);

  ask.mockResolvedValueOnce([]);
  await button('加入赛区').click();
  await expect.element(page.getByRole('dialog')).toHaveTextContent('您没有可加入赛区的赛馆！');
});

test('one of the own venues is chosen for the zone, but none that has asked; after a failure it is still chosen', async () => {
  const zone = read(UnionDetailsProvider, 1001);
  zone.clearAll();
  zone.initData(decode(UnionDetailData, { role: 0, member_status: 0 }));
  // Venue i has the id 100001 + i, so 3号馆 is 100004. Only 0号馆 has asked already.
  const venues = Array.from({ length: 25 }, (_, i) => ({ _id: 100_001 + i, title: `${i}号馆`, is_apply: i ? 0 : 1 }));
  vi.spyOn(HttpApi, 'getApplyCommunityListByUnion').mockResolvedValue(
    venues.map((venue) => decode(ApplyCommunityListByUnionItemData, venue)),
  );
  const join = vi.spyOn(HttpApi, 'joinUnion').mockRejectedValueOnce(new ApiError(-1, '网络异常'));
  stack.push({ kind: 'dialog', content: <UnionDetailBottomButton zone={zone} /> });
  await button('加入赛区').click();
  // The last of the 25, so the dialog shows them all.
  await expect.element(page.getByText('24号馆')).toBeInTheDocument();
  // Without exact, 10号馆 and 20号馆 would match as well. The tap must choose nothing, which the
  // request to select a venue then proves.
  await page.getByText('0号馆', { exact: true }).click();
  await button('确定加入').click();
  await toasted('请选择赛馆');
  await page.getByText('3号馆', { exact: true }).click();
  await button('确定加入').click();
  await toasted('网络异常');
  join.mockResolvedValueOnce(null as never);
  // No venue is tapped again: the choice has to survive the failure, and both calls carry the same
  // ids.
  await button('确定加入').click();
  await toasted('已发送加入申请');
  expect(join.mock.calls).toEqual([
    [1001, 100_004],
    [1001, 100_004],
  ]);
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('a venue that may not join the zone hears why from the server, and is not said to be missing', async () => {
  const zone = read(UnionDetailsProvider, 1001);
  zone.clearAll(100_003);
  zone.initData(decode(UnionDetailData, { role: 0, member_status: 0, title: '金陵' }), 100_003);
  // An empty list would bring up the message about missing venues if it were asked for. With a
  // venue already given, joining goes straight to the confirmation.
  vi.spyOn(HttpApi, 'getApplyCommunityListByUnion').mockResolvedValue([]);
  const refusal = new ApiError(-1, '该赛馆正在申请加入其他赛区');
  // The reset drops calls and queued answers that the spy may still hold, so that the count at the
  // end is this test's own.
  const join = vi.spyOn(HttpApi, 'joinUnion').mockReset().mockRejectedValueOnce(refusal);
  stack.push({ kind: 'dialog', content: <UnionDetailBottomButton zone={zone} /> });
  await button('加入赛区').click();
  await expect.element(page.getByRole('dialog')).toHaveTextContent('确定加入【金陵】吗？');
  await button('加入').click();
  await toasted(refusal.message);
  expect(join).toHaveBeenCalledExactlyOnceWith(1001, 100_003);
});

test('a zone outlives the venue for which the user looks at it', async () => {
  const gone = new ApiError(-1030, '未查到该赛馆');
  const details = decode(UnionDetailData, { title: '金陵', role: 0, member_status: 0 });
  let isDisbanded = false;
  // Asked for the venue, the zone answers with standing 1 until the venue is disbanded, and then
  // fails. Asked for without one, it answers with standing 0 throughout.
  vi.spyOn(HttpApi, 'getUnionDetail').mockImplementation(async (id, { communityId } = {}) => {
    if (communityId && isDisbanded) throw gone;
    read(UnionDetailsProvider, id).initData({ ...details, member_status: communityId ? 1 : 0 }, communityId);
    return details;
  });
  // The venue can't be found but the zone can, which tells the page which of the two is gone.
  vi.spyOn(HttpApi, 'getCommunityById').mockRejectedValue(gone);
  vi.spyOn(HttpApi, 'getUnionById').mockResolvedValue(null as never);
  vi.spyOn(HttpApi, 'getUnionReviewCount').mockResolvedValue();
  vi.spyOn(KtWsApi, 'getUnionMatchesList').mockResolvedValue([]);
  KtRouter.goUnionDetailPage(1003, { communityId: 100_003 });
  await expect.element(button('取消申请')).toBeVisible();
  isDisbanded = true;
  // Makes the page ask again. It has to drop the venue and show the zone without it, so cancelling
  // gives way to joining.
  KtEvent.fire(new UnionDetailEvent());
  await expect.element(button('加入赛区')).toBeVisible();
  expect(topPage()).toHaveTextContent('金陵');
});

test('a venue can be decided about again after a failure, and no more once it is in', async () => {
  const application = decode(UnionReviewListItemData, { id: '7', status: 1 });
  const review = vi.spyOn(HttpApi, 'reviewJoinUnionApply').mockRejectedValueOnce(new ApiError(-1, '网络异常'));
  stack.push({ kind: 'dialog', content: <ItemViewByAuditCommunity application={application} /> });
  // After the failure the same button must still work; after the success the opposite one has to
  // go as well.
  await button('通过').click();
  await toasted('网络异常');
  review.mockResolvedValueOnce(null as never);
  await button('通过').click();
  await expect.element(page.getByText('已通过')).toBeVisible();
  await expect.element(button('拒绝')).not.toBeInTheDocument();
});

test('only whoever the number in the field belongs to is invited, and a failure takes nothing away', async () => {
  // Answers are kept open by number, so that the test decides in which order they arrive.
  const answers: Record<string, ReturnType<typeof held<UserInfoByApplyManager>>> = {};
  const lookUp = vi.spyOn(HttpApi, 'getUserInfoByApplyManager').mockImplementation((_, tel) => {
    answers[tel] = held();
    return answers[tel].promise;
  });
  const user = (mnick: string, tel?: string) => decode(UserInfoByApplyManager, { mnick, tel });
  const asked = (tel: string) => vi.waitFor(() => expect(lookUp).toHaveBeenLastCalledWith(1001, tel));
  const invite = vi.spyOn(HttpApi, 'addUnionAdmin');
  ApplyManageDialog.show(1001);
  const field = page.getByRole('textbox');

  await button('确认').click();
  await toasted('请输入成员的手机号');
  // Replaced at once by the next number, and never looked up.
  await field.fill('12800000001'); // no such numbers exist
  await field.fill('13800000001');
  await asked('13800000001');
  // another number, before the first one is answered
  await field.fill('13800000002');
  await asked('13800000002');
  // This answer comes late, when the field already holds the second number, so its name must not
  // appear.
  answers['13800000001'].resolve(user('第一位', '13800000001'));
  answers['13800000002'].reject(new ApiError(-1, '该手机号码尚未注册'));
  await toasted('该手机号码尚未注册');
  await expect.element(page.getByText('第一位')).not.toBeInTheDocument();
  await button('确认').click();
  await toasted('请输入正确的成员手机号');
  expect(invite).not.toHaveBeenCalled();

  // Country code and spaces are taken out: 13800000003 is what is looked up, and what the field
  // holds later.
  await field.fill('+86 138 0000 0003'); // as the contacts write it
  await asked('13800000003');
  // The answer has no tel, yet the invitation goes to the number that was looked up.
  answers['13800000003'].resolve(user('小鱼'));
  await expect.element(page.getByText('小鱼')).toBeVisible();
  invite.mockRejectedValueOnce(new ApiError(-1, '网络异常')).mockResolvedValueOnce(null as never);
  await button('确认').click();
  await toasted('网络异常');
  await expect.element(field).toHaveValue('13800000003');
  await button('确认').click();
  await toasted('已提交申请');
  expect(invite.mock.calls).toEqual([
    [1001, '13800000003', '小鱼'],
    [1001, '13800000003', '小鱼'],
  ]);
  // Once each for the numbers ending in 1, 2 and 3; confirming again after the failure asks for
  // nobody anew.
  expect(lookUp).toHaveBeenCalledTimes(3);
});

test('what is looked for by its number opens, or is said not to be there', async () => {
  // Two failures are queued. The third call returns undefined, which is enough to count as found.
  const lookUp = vi
    .fn()
    .mockRejectedValueOnce(new ApiError(-1030, '未查到该赛馆'))
    .mockRejectedValueOnce(new ApiError(-1, ''));
  const open = vi.fn();
  stack.push({ kind: 'dialog', content: <JoinById circle="赛馆" digits={6} lookUp={lookUp} open={open} /> });
  const field = page.getByLabelText('请输入6位数赛馆ID');
  // Five digits of six are turned down before anything is asked.
  await field.fill('10000');
  await button('确认').click();
  await toasted('请输入完整的6位数ID');
  expect(lookUp).not.toHaveBeenCalled();

  await field.fill('100009');
  const tip = page.getByText('未查到该赛馆');
  await button('确认').click();
  await toasted('未查到任何信息');
  await expect.element(tip).toBeVisible();
  // This failure has an empty message, so a general one is shown, and the tip from the earlier
  // answer stays.
  await button('确认').click(); // without a line
  await toasted('请求失败');
  await expect.element(tip).toBeVisible();
  await button('确认').click();
  // The id is passed on as a number, not as the text in the field.
  await vi.waitFor(() => expect(open).toHaveBeenCalledExactlyOnceWith(100_009));
  await expect.element(tip).not.toBeInTheDocument();
});

// The lookaheads state what must be absent: with two matches the toggle and the online heading,
// with three the folded third match.
test.each([
  // in the halls, online: what the page says
  [0, 0, /^线下赛事加入赛事$/],
  [0, 1, /^线上赛事加入赛事赛1/],
  [2, 0, /^线下赛事加入赛事赛1.*赛2(?!.*展开)(?!.*线上赛事)/],
  [3, 1, /^线下赛事加入赛事赛1.*赛2(?!.*赛3).*展开线上赛事加入赛事赛1/],
])('a zone with %i matches in the halls and %i online', async (offline, online, expected) => {
  const matches = (count: number) =>
    Array.from({ length: count }, (_, i) => decode(MatchLiveListItemData, { id: i + 1, title: `赛${i + 1}` }));
  // Type 2 stands for the halls; whatever page or size is asked for, the same matches come back.
  vi.spyOn(KtWsApi, 'getUnionMatchesList').mockImplementation(async (_, type) =>
    matches(type === 2 ? offline : online),
  );
  stack.push({
    kind: 'dialog',
    content: (
      <section aria-label="matches" style={{ height: 700 }}>
        <UnionMatchList unionId={1001} />
      </section>
    ),
  });
  await expect.element(page.getByRole('region')).toHaveTextContent(expected);
});
