/*
 * Drives `KtRouter` against the shared stack without drawing anything, and reads the outcome from
 * the paths and extras of its entries. The stack and the login outlive a single test, so both are
 * set anew before each. The user is logged in, as `open` would otherwise put the login in place of
 * pages that require one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { MatchLiveListItemData } from '../models/match.ts';
import type { CommunityDetailData } from '../models/venues.ts';
import { fakePlatform } from '../platform/fake.ts';
import { UserAuthInfo } from '../state/account.ts';
import { CommunityDetailsProvider } from '../state/circles.ts';
import { read } from '../state/holder.ts';
import { KtRouter } from './router.ts';
import type { Path } from './routes.ts';
import { type Entry, stack } from './stack.ts';

vi.useFakeTimers();

beforeEach(() => {
  fakePlatform();
  read(UserAuthInfo).initData({ user_id: 7, user_token: 'T1' } as never);
  stack.entries = [];
});

const open = (...paths: Path[]) => paths.map((path) => stack.push({ kind: 'page', path })).at(-1) as Entry;
const paths = () => stack.pages.map(({ path }) => path);

test('a new match is shown, although the pages that made it have closed', () => {
  open('/main', '/community-detail-page', '/match-create-page', '/create-match-preview-page');
  // The first path in the router's own list that is open wins, here the venue before `/main`; the
  // form and its preview are closed on the way.
  KtRouter.goCreateMatchSuccessPage({ id: 2 } as MatchLiveListItemData);
  expect(paths()).toEqual(['/main', '/community-detail-page', '/live-tournament-details-page']);
  expect(stack.topPage?.extra).toMatchObject({ matchId: 2 });
});

test('a match tapped in a dialog that has closed is the one that opens', () => {
  open('/main');
  const dialog = stack.push({ kind: 'dialog' });
  dialog.close();
  void KtRouter.goLiveTournamentDetailsPage(3);
  expect(stack.topPage?.extra).toMatchObject({ matchId: 3 });
});

test('the page of a venue is returned to, and shows the one that was asked for', () => {
  open('/main');
  const shown = () => stack.pages.map(({ extra }) => extra);
  KtRouter.goCommunityDetailPage(100001);
  KtRouter.goUnionDetailPage(1001, { communityId: 100001 });
  // The same zone and venue again: the extras are equal as JSON, so nothing is pushed.
  KtRouter.goUnionDetailPage(1001, { communityId: 100001 });
  expect(shown()).toEqual([undefined, 100001, { unionId: 1001, communityId: 100001 }]);

  // The zone above is closed first; then 100001 differs from 100002, so the venue's page is
  // replaced and the depth stays at two.
  KtRouter.goCommunityDetailPage(100002);
  expect(paths()).toEqual(['/main', '/community-detail-page']);
  expect(shown()).toEqual([undefined, 100002]);

  const venue = read(CommunityDetailsProvider, 100002);
  venue.initData({ title: '鼓楼赛馆', role: 1 } as CommunityDetailData);
  KtRouter.goUnionDetailPage(1001);
  // Going back to the same venue returns before `clearAll`, so the title set above must survive.
  KtRouter.goCommunityDetailPage(100002);
  expect(paths()).toEqual(['/main', '/community-detail-page']);
  expect(venue.title).toBe('鼓楼赛馆');
});

test('a log-out ends at the login, also when its page is left meanwhile', async () => {
  const settings = open('/main', '/setting-page');
  const way = KtRouter.logOut();
  // `logOut` is still waiting for the stored login mode here, so it clears the stack only after
  // this page was closed.
  settings.close();
  await way;
  expect(paths()).toEqual(['/main', '/login']);
});

test('a log-out leaves nothing open on the main page that a guest would go back to', async () => {
  open('/main');
  stack.push({ kind: 'dialog' });
  await KtRouter.logOut();
  // Looks at `entries`, since `pages` would not reveal a dialog left behind.
  expect(stack.entries.map(({ path }) => path)).toEqual(['/main', '/login']);
});
