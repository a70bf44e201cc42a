/*
 * Runs the message pages in a browser against a mocked HttpApi and checks what the user sees,
 * which calls go out and which count events are fired. Before each test the mocks for lists and
 * reading are set up again, and the lists answer from a shared variable that a test fills before
 * it opens a page. Assigning that variable anew and firing an event therefore plays a change on
 * the server. Promises that a test holds back let it act while a call is still running.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setSystemMessageRead } from '../../api/areas/messages.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtEvent, MsgCountEvent, NewsEvent } from '../../common/events.ts';
import type { SystemMessageData } from '../../models/messages.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError, LostAnswerError } from '../../net/api_error.ts';
import { httpManager } from '../../net/http.ts';
import { read } from '../../state/holder.ts';
import { UnreadMsgCountProvider } from '../../state/messages.ts';
import { button, held, openApp, toast, toasted } from '../../ui/open_app.tsx';
import JoinVerificationPageByCommunity from './JoinVerificationPageByCommunity.tsx';
import MessageCentralPage from './MessageCentralPage.tsx';
import MessageDetailPage from './MessageDetailPage.tsx';
import MessageGroupPage from './MessageGroupPage.tsx';
import PromoteUnionAdminPage from './PromoteUnionAdminPage.tsx';

/**
 * Only the pages under test are real; the review page is a stub with one word, enough to see that
 * it was reached.
 */
const phone = openApp({
  pages: {
    '/message-central-page': MessageCentralPage,
    '/message-group-page': MessageGroupPage,
    '/message-detail-page': MessageDetailPage,
    '/join-verification-community-page': JoinVerificationPageByCommunity,
    '/invitation-to-union-admin-page': PromoteUnionAdminPage,
    '/community-mumber-audit-page': () => <p>审核</p>,
  },
});

/**
 * Read at the time of each call, so a new value shows with the next load.
 */
let messages: Partial<SystemMessageData>[];
const listed = vi.spyOn(HttpApi, 'getSystemMessageGroupList');
const markRead = vi.spyOn(HttpApi, 'setSystemMessageRead');
/** What was told to the main page, which counts again. */
const told: boolean[] = [];
// Registered once for the whole run, which is why the array is emptied in place before each test
// and not replaced.
KtEvent.on(MsgCountEvent, ({ refreshList }) => told.push(refreshList));

beforeEach(() => {
  // Messages get a create_time of null unless the test gives one, so that rows carry no time by
  // default.
  const answer = async () => messages.map((message) => ({ create_time: null, ...message })) as SystemMessageData[];
  listed.mockReset().mockImplementation(answer);
  vi.spyOn(HttpApi, 'getSystemMessageList').mockImplementation(answer);
  // By default the server does not find the single message. Tests that depend on its state set
  // their own answer.
  vi.spyOn(HttpApi, 'getSystemMessage').mockReset().mockResolvedValue(undefined);
  markRead.mockReset().mockResolvedValue(null);
  told.length = 0;
});

const open = (path: string, extra?: unknown) => stack.push({ kind: 'page', path, extra });
const row = (text: string) => page.getByRole('button', { name: text });
/**
 * Grey is the colour of a title that needs no more attention; it is measured on the text itself,
 * not on the row.
 */
const isGrey = (text: string) => getComputedStyle(row(text).getByText(text).element()).color === 'rgb(140, 140, 140)';

// Each case gives the expected greys for status 1, unread, and status 2, read. An unread message
// is not grey in any case. A read one turns grey unless it still waits for a decision: type 2 with
// operator_result 1 stays bright, type 12 with result 3 does not.
test.each([
  ['a notice', { message_type: 1 }, [false, true]],
  ['one of an unknown kind', { message_type: 99, operator_result: 1 }, [false, true]],
  ['an open request', { message_type: 2, operator_result: 1 }, [false, false]],
  ['a decided request', { message_type: 12, operator_result: 3 }, [false, true]],
  ['an open invitation to run a zone', { message_type: 30, operator_result: 1 }, [false, false]],
  ['an invitation to a match', { message_type: 29, operator_result: 1 }, [false, true]],
])('whether anything is left to do with %s, unread and read', async (_, message, greys) => {
  messages = [1, 2].map((status) => ({ ...message, status, title: `甲${status}` }));
  open('/message-group-page', 3);
  await expect.element(row('甲2')).toBeVisible();
  expect([isGrey('甲1'), isGrey('甲2')]).toEqual(greys);
});

test.each(['/message-central-page', '/message-group-page'])('what came yesterday tells its day in %s', async (path) => {
  // Only Date is faked, so the timers that waiting relies on keep running. Month 11 is December,
  // as months count from zero.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 21, 35) });
  messages = [{ id: '5', status: 2, title: '甲', message_group: 1, create_time: Date.now() / 1000 }];
  open(path, 1);
  await expect.element(row('甲')).toHaveTextContent('21:35');
  // The app sleeps from the evening until seven the next morning. Nothing is loaded with a new
  // time; returning to the foreground alone has to turn the time into a day.
  phone.setResumed(false);
  vi.setSystemTime(new Date(2027, 0, 1, 7, 0));
  phone.setResumed(true);
  await expect.element(row('甲')).toHaveTextContent('12月31日');
  vi.useRealTimers();
});

test('a message stays unread until the server has taken it; then the lists and counts follow', async () => {
  messages = [{ id: '5', status: 1, title: '甲', content: '乙' }];
  open('/message-group-page', 1);
  markRead.mockRejectedValueOnce(new ApiError(-1, 'no line'));
  await row('甲').click();
  await vi.waitFor(() => expect(markRead).toHaveBeenCalledWith({ recordId: '5' }));
  // The failed attempt leaves no trace: the title is not grey, no event went out and no toast
  // appeared.
  expect([isGrey('甲'), told, toast.mock.calls]).toEqual([false, [], []]);
  await row('甲').click();
  await vi.waitFor(() => expect([isGrey('甲'), told]).toEqual([true, [true, false]]));
  // The message is read by now, so a third tap sends nothing and the count stays at two.
  await row('甲').click();
  expect(markRead).toHaveBeenCalledTimes(2);
});

// When both attempts lose their answer, the server may or may not have taken the message as read.
// The call still fails, but an event with true makes the lists and counts ask for the actual
// state.
test('a message whose reading was told twice without an answer is counted anew: it may be read', async () => {
  const post = vi.spyOn(httpManager, 'post').mockRejectedValue(new LostAnswerError('请求失败'));
  await expect(setSystemMessageRead({ recordId: '5' })).rejects.toThrow();
  await vi.waitFor(() => expect([post.mock.calls.length, told]).toEqual([2, [true]]));
  // The spy sits on the shared httpManager, so it has to go before other tests run.
  post.mockRestore();
});

test.each(['/message-central-page', '/message-group-page'])(
  '%s knows what was read although it was loaded anew meanwhile',
  async (path) => {
    // The group is needed by the centre, which leaves out messages of groups it does not know.
    const message = { id: '5', status: 1, title: '甲', message_group: 1 };
    messages = [message];
    const answer = held<null>();
    markRead.mockReturnValueOnce(answer.promise);
    open(path, 1);
    await row('甲').click();
    // The new content is a marker: once it is visible, the reloaded list has replaced the one that
    // was tapped. The message is still unread in it, so the mark has to be applied to the new list
    // when the held answer arrives.
    messages = [{ ...message, content: '乙' }];
    KtEvent.fire(new NewsEvent());
    await expect.element(row('乙')).toBeVisible();
    expect(isGrey('甲')).toBe(false);
    answer.resolve(null);
    await vi.waitFor(() => expect(isGrey('甲')).toBe(true));
  },
);

test('whoever goes back before a whole group is read finds it read, too', async () => {
  messages = [];
  const answer = held<null>();
  markRead.mockReturnValueOnce(answer.promise);
  open('/message-group-page', 2);
  await button('一键已读').click();
  await button('确定').click();
  await vi.waitFor(() => expect(markRead).toHaveBeenCalledWith({ messageGroup: 2 }));
  // Leaves the page while the call is still held. Its list is gone when the answer comes, but the
  // event has to be fired all the same.
  stack.pop();
  answer.resolve(null);
  await vi.waitFor(() => expect(told).toEqual([true]));
});

test('the centre shows two messages of each group, and asks again when they may have changed', async () => {
  read(UnreadMsgCountProvider).initData({ message_group_1: 0, message_group_2: 150, message_group_3: 1 } as never);
  // The number in each title is its index: 甲1 to 甲3 are in group 2, of which the third is cut off,
  // and 甲5 is in group 7, which is not shown.
  messages = [1, 2, 2, 2, 3, 7].map((message_group, i) => ({ message_group, title: `甲${i}` }));
  open('/message-central-page');
  // Picks message titles, group titles and the capped badge out of the page's text. A group title
  // counts only if a digit or 更 follows, which keeps the app bar's title out.
  const shown = () => document.body.textContent!.match(/甲\d|..消息(?=\d|更)|99\+/g);
  await vi.waitFor(() =>
    expect(shown()).toEqual(['管理消息', '甲4', '赛事消息', '99+', '甲1', '甲2', '系统消息', '甲0']),
  );
  // The page's own event carries false, so the list was loaded just once.
  await vi.waitFor(() => expect([told, listed.mock.calls.length]).toEqual([[false], 1]));

  messages = [{ message_group: 1, title: '甲8' }];
  KtEvent.fire(new MsgCountEvent(true));
  await vi.waitFor(() => expect(shown()).toEqual(['系统消息', '甲8']));
  messages.unshift({ message_group: 1, title: '甲5' });
  KtEvent.fire(new NewsEvent());
  await vi.waitFor(() => expect(shown()).toEqual(['系统消息', '甲5', '甲8']));
});

test('a notice that is cut opens in full; a shorter one is read in its row', async () => {
  // Gives numbered lines, so that the last one can be looked for. Twenty fit into a row, and the
  // twenty-first makes the difference.
  const lines = (count: number) => Array.from({ length: count }, (_, i) => `第${i + 1}条`).join('\n');
  messages = [
    { id: '5', status: 2, title: '甲', content: lines(20) },
    { id: '6', status: 2, title: '乙', content: lines(21) },
  ];
  open('/message-group-page', 1);
  await row('甲').click();
  // Two pages are the main page and the group: the tap on the shorter message opened nothing.
  expect(stack.pages).toHaveLength(2);
  await row('乙').click();
  // The row may hold the same text, so the last match is taken, which belongs to the page on top.
  await expect.element(page.getByText('第21条').last()).toBeVisible();
  expect(stack.pages.at(-1)!.path).toBe('/message-detail-page');
});

const request = { id: '5', message_type: 2, operator_result: 1, ext: { community_id: 5, user_id: 7 } };

test('only who runs the venue at that moment gets from a request to the review, in place of the message', async () => {
  const answers = vi.spyOn(HttpApi, 'getCommunityDetail');
  const disbanded = new ApiError(-1030, '未查到该赛馆');
  // The answers are used up in this order: one that never arrives, role 3, role 2, a venue that is
  // not found, and role 1 from then on. Each reload below moves on by one.
  answers.mockReturnValueOnce(new Promise(() => {})); // on its way
  for (const role of [3, 2]) answers.mockResolvedValueOnce({ role } as never);
  answers.mockRejectedValueOnce(disbanded).mockResolvedValue({ role: 1 } as never);
  const review = () => button('前往审核').click();
  const reload = async () => {
    KtEvent.fire(new NewsEvent());
    // Gives the mocked answer time to arrive, as a change of role shows no sign on the page that
    // could be waited for.
    await new Promise((resolve) => setTimeout(resolve, 50));
  };
  // Toasts add up over the test, so the expected number is the total so far.
  const isRefused = async (times: number) => {
    await review();
    await vi.waitFor(() => expect(toast.mock.calls.flat()).toEqual(Array(times).fill('当前无权限进入审核')));
  };
  open('/join-verification-community-page', request);
  await isRefused(1);
  await reload(); // a member
  await isRefused(2);
  await reload(); // an administrator, until the venue is gone
  await reload();
  await isRefused(3);
  await reload();
  await review();
  await expect.element(page.getByText('审核', { exact: true })).toBeVisible();
  // The request page is no longer in the stack, so going back from the review leads to the main
  // page.
  expect(stack.pages.map(({ path }) => path)).toEqual(['/main', '/community-mumber-audit-page']);
});

test('a manager whose first look was refused by a busy server gets to the review all the same', async () => {
  const look = vi.spyOn(HttpApi, 'getCommunityDetail').mockReset();
  look.mockRejectedValueOnce(new ApiError(-7, '系统繁忙')).mockResolvedValue({ role: 1 } as never);
  open('/join-verification-community-page', request);
  // The refused look has to be used up by opening the page; only then does the tap meet a server
  // that answers.
  await vi.waitFor(() => expect(look).toHaveBeenCalled());
  await button('前往审核').click();
  await vi.waitFor(() => expect(stack.pages.at(-1)!.path).toBe('/community-mumber-audit-page'));
  expect(toast).not.toHaveBeenCalled();
});

test('a request that somebody else has just decided says so, and how, instead of leading to a list without it', async () => {
  const latest = vi.spyOn(HttpApi, 'getSystemMessage').mockResolvedValue(request as never);
  vi.spyOn(HttpApi, 'getCommunityDetail').mockResolvedValue({ role: 2 } as never);
  vi.spyOn(HttpApi, 'isCommunityMember').mockResolvedValue(true);
  open('/join-verification-community-page', request);
  // Makes sure that the page has seen the request as open before the answer changes. No event is
  // fired afterwards, so the tap itself has to find out.
  await vi.waitFor(() => expect(latest).toHaveBeenCalled());
  latest.mockResolvedValue({ ...request, operator_result: 2 } as never); // and nobody was told
  await button('前往审核').click();
  await vi.waitFor(() => expect(toast.mock.calls).toEqual([['该申请已处理']]));
  await expect.element(page.getByText('已处理，已加入')).toBeVisible();
  expect(stack.pages).toHaveLength(2);
});

test('an answer that was taken but not recorded can be given again; a refusal says nothing more', async () => {
  const review = vi.spyOn(HttpApi, 'reviewBecomeUnionAdmin').mockResolvedValue(null);
  const record = vi.spyOn(HttpApi, 'setSystemMessageRecord').mockRejectedValueOnce(new ApiError(-1, '断线'));
  record.mockResolvedValue(null);
  open('/invitation-to-union-admin-page', { id: '5', operator_result: 1, ext: { union_id: 1001 } });
  // The first round fails at the record and the second succeeds. Both have to send the same review
  // and the same record, with 3 for declined.
  for (let i = 0; i < 2; i++) {
    await button('拒绝').click();
    await button('确认').click();
    await vi.waitFor(() => expect(record).toHaveBeenCalledTimes(i + 1));
  }
  await vi.waitFor(() => expect(stack.pages).toHaveLength(1));
  expect([review.mock.calls, record.mock.calls]).toEqual([Array(2).fill([1001, false]), Array(2).fill(['5', 3])]);
  // The one toast comes from the failed round, and the one event from the successful one. It
  // carries false because the page was still open when it was fired.
  expect([toast.mock.calls, told]).toEqual([[['断线']], [false]]);
});

test('whoever has accepted to run a zone hears so once it is recorded, although the answer got lost', async () => {
  const message = { id: '5', operator_result: 1, ext: { union_id: 1001, union_title: '金陵' } };
  vi.spyOn(HttpApi, 'reviewBecomeUnionAdmin').mockResolvedValue(null);
  vi.spyOn(HttpApi, 'setSystemMessageRecord').mockRejectedValue(new LostAnswerError('请求失败'));
  const latest = vi.spyOn(HttpApi, 'getSystemMessage');
  // Two looks still find the message open: the one on opening and the check after the first lost
  // answer. The check in the second round then finds result 2, so the acceptance counts although
  // the call itself failed again.
  for (const _ of ['opened', 'recorded']) latest.mockResolvedValueOnce(message as never);
  latest.mockResolvedValue({ ...message, operator_result: 2 } as never);
  open('/invitation-to-union-admin-page', message);
  for (const words of ['请求失败', '恭喜您，您已成为金陵赛区管理员']) {
    await button('接受').click();
    await button('确认').click();
    await toasted(words);
  }
});
