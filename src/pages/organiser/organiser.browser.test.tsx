/*
 * Runs the organiser's pages in a real browser against a mocked `HttpApi`, from opening a page
 * through the router to the arguments of the final request. The tests cover the texts on a match
 * card, deleting with a refusal and an early exit, ticking and searching members, and reloading
 * templates. Requests held open by hand let a test act while one is still running.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtEvent, MatchManageEvent } from '../../common/events.ts';
import type { MatchManagementListItemData } from '../../models/managed_matches.ts';
import type { CommunityMemberData } from '../../models/venues.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { button, held, openApp, toasted } from '../../ui/open_app.tsx';
import CommunityMatchInvitationPage from './CommunityMatchInvitationPage.tsx';
import MatchManagePage from './MatchManagePage.tsx';
import MatchTemplatePage from './MatchTemplatePage.tsx';

/**
 * Only these pages are registered, so a test can open no others.
 */
const phone = openApp({
  pages: {
    '/match-manage-page': MatchManagePage,
    '/match-template-page': MatchTemplatePage,
    '/community-match-invitation-page': CommunityMatchInvitationPage,
  },
});

let matches: Partial<MatchManagementListItemData>[];
// Reads `matches` at each call, so a test changes the server's answer by assigning to it. Every
// answer consists of fresh copies, as a real one would.
vi.spyOn(HttpApi, 'getMatchManagementList').mockImplementation(async () =>
  matches.map((match) => ({ ...match }) as MatchManagementListItemData),
);

test('each match tells its managers what they need to know of it', async () => {
  // A date text without a zone is read as local time, so the card shows 19:30 wherever the test
  // runs. The division turns milliseconds into the seconds that the data uses.
  const start_time = new Date('2027-01-02T19:30:00').getTime() / 1000;
  const one = { title: '甲', game_type: 7, start_time, entry_count: 12, qualification_type: 1 };
  const paid = { ...one, qualification_type: 3, qualification: { id: 1, title: '卡', num: 2 } };
  matches = [
    one,
    { ...one, title: null, match_status: 6, max_entry_limit: 64 },
    { ...one, game_type: 6, match_mode: 1, qualification_type: null },
    { ...one, qualification_type: 2, vip_free_level: 1 },
    { ...paid, vip_free_level: 0 },
    { ...paid, vip_free_level: 2 },
  ].map((match, id) => ({ ...match, id }));
  // Creator 5 is of type 3, a venue, so there is one plain list. The overview of a zone would show
  // each of these matches in two sections.
  KtRouter.goMatchManagePage(5, 3);
  const cards = () => [...document.querySelectorAll('[class*=_card_]')];
  await vi.waitFor(() => expect(cards()).toHaveLength(6));
  // The VIP level appears in the card's markup but not in its text, so it is looked up separately
  // and appended.
  const badge = (card: Element) => /vip\d/.exec(card.innerHTML)?.[0] ?? '';
  // The six rows differ in one or two points each. The second has no title and is over, so it
  // shows "--" and offers no invitation; the third shows its mode in place of a time.
  expect(cards().map((card) => card.textContent + badge(card))).toEqual([
    '甲已发布单人积分赛01-02 19:3012/0免费删除邀请',
    '--已发布单人积分赛01-02 19:3012/64免费删除已结束',
    '甲已发布四人竞技人满即开12/0删除邀请',
    '甲已发布单人积分赛01-02 19:3012/0删除邀请vip1',
    '甲已发布单人积分赛01-02 19:3012/0x 2删除邀请',
    '甲已发布单人积分赛01-02 19:3012/0/x 2删除邀请vip2',
  ]);
});

test('a match is deleted once, after a refusal at the next try, and whoever closes the dialog stays on the page', async () => {
  matches = [{ id: 1, title: '甲' }];
  // Two promises that the test settles itself: the first is refused, the second stays open until
  // the user has gone back.
  const [first, second] = [held<void>(), held<void>()];
  const remove = vi.spyOn(HttpApi, 'deleteMatch');
  remove.mockReturnValueOnce(first.promise).mockReturnValueOnce(second.promise);
  KtRouter.goMatchManagePage(5, 3);
  await expect.element(button('删除')).toBeVisible();
  await button('删除').click();
  await button('确认').click();
  await vi.waitFor(() => expect(remove).toHaveBeenCalledTimes(1));
  first.reject(new ApiError(-1, '赛事正在进行，不能删除'));
  await toasted('赛事正在进行，不能删除');

  // The dialog must still be there after the refusal, or this button could not be pressed.
  await button('确认').click();
  await vi.waitFor(() => expect(remove).toHaveBeenCalledTimes(2));
  stack.pop(); // the user goes back while the request runs
  // From here on the server has no matches, but the page learns of it only through the event fired
  // below.
  matches = [];
  second.resolve();
  KtEvent.fire(new MatchManageEvent());
  await expect.element(page.getByText('甲')).not.toBeInTheDocument();
  expect(remove).toHaveBeenLastCalledWith(5, 1, 3);
  // The dialog was already gone when the deletion succeeded. Closing it once more must not take
  // the page with it.
  expect(stack.topPage?.path).toBe('/match-manage-page');
});

test('whoever is ticked is invited, also out of sight; a search begins anew', async () => {
  const members = Array.from({ length: 40 }, (_, i) => ({ user_id: i + 1, mnick: `牌友${i + 1}`, role: 3 }));
  // Members 2 and 3 become administrators, so they are ticked from the start.
  Object.assign(members[1], { role: 2 });
  Object.assign(members[2], { role: 2 });
  // Filters before it cuts out the page, so page numbers count within the matches found. With 40
  // members the list has more rows than fit on the screen.
  vi.spyOn(HttpApi, 'getCommunityMemberList').mockImplementation(async (_, number, size, { keywords = '' } = {}) =>
    members
      .filter(({ mnick }) => mnick.includes(keywords))
      .slice((number - 1) * size, number * size)
      .map((member) => ({ ...member }) as CommunityMemberData),
  );
  const invite = vi.spyOn(HttpApi, 'inviteUser').mockRejectedValueOnce(new ApiError(-1, '赛事不存在'));
  const box = (name: string) => page.getByRole('checkbox', { name, exact: true });
  void KtRouter.goCommunityMatchInvitationPage(5, 9);

  await expect.element(box('牌友2')).toBeChecked();
  // Unticks an administrator and ticks an ordinary member. Member 3 is left alone and stays ticked
  // by default, which makes the expected invitation 3 and 4.
  await box('牌友2').click();
  await box('牌友4').click();
  const list = document.querySelector('[data-path="/community-match-invitation-page"] [class*=scroller]')!;
  // Scrolls far enough for the row to leave the document, then back, to show that a tick does not
  // depend on its row being drawn.
  list.scrollTo(0, 9999);
  await expect.element(box('牌友4')).not.toBeInTheDocument();
  list.scrollTo(0, 0);
  await expect.element(box('牌友4')).toBeChecked();
  await expect.element(box('牌友2')).not.toBeChecked();
  await button('确定邀请').click();
  // The refused request must leave the page open, with its list still usable for the search that
  // follows.
  await toasted('赛事不存在');
  expect(invite).toHaveBeenLastCalledWith(9, 3, 4);

  const search = page.getByPlaceholder('请输入成员用户名或ID');
  await search.fill('牌友4');
  await search.element().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  await expect.element(box('牌友2')).not.toBeInTheDocument();
  // Member 4 was ticked before the search. The names found are those of members 4 and 40, neither
  // an administrator, so nothing is ticked and the next attempt is turned down without a request.
  await expect.element(box('牌友4')).not.toBeChecked();
  await button('确定邀请').click();
  await toasted('请至少选中一项');
  await box('牌友4').click();
  // The rejection set up earlier held for one call only; from now on invitations succeed.
  invite.mockResolvedValue(null);
  await button('确定邀请').click();
  // The invitation page has closed itself, and only the page it was opened from is left.
  await vi.waitFor(() => expect(stack.pages).toHaveLength(1));
  expect(invite).toHaveBeenLastCalledWith(9, 4);
});

test('a template that another manager has changed is as they left it', async () => {
  const list = vi.spyOn(HttpApi, 'getMatchTemplateList');
  const template = (total_round: number) => [{ id: 1, game_type: 1, total_round }] as never;
  list.mockResolvedValue(template(3));
  KtRouter.goMatchTemplateListPage(5, 3);
  await expect.element(page.getByText('3轮')).toBeVisible();
  list.mockResolvedValue(template(5));
  // Sends the app to the background and back. No event is fired, so the new count of rounds can
  // only come from the page asking again on its return.
  phone.setResumed(false);
  phone.setResumed(true);
  await expect.element(page.getByText('5轮')).toBeVisible();
});
