/*
 * Shows real match cards in a browser, and checks their words, their count-downs, the event they
 * fire and what a tap opens. Each test hands plain objects to show, which decodes them, pushes the
 * cards as a dialog and returns a function that reads their text. Tests that tap replace
 * HttpApi.getHasSignup with a spy and restore it at their end, because the object is shared.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../../api/http_api.ts';
import { KtEvent, MatchListEvent } from '../../../common/events.ts';
import { decode } from '../../../models/fields.ts';
import { MatchLiveListItemData } from '../../../models/match.ts';
import type { CommunityDetailData } from '../../../models/venues.ts';
import { stack } from '../../../navigation/stack.ts';
import { CommunityDetailsProvider } from '../../../state/circles.ts';
import { read } from '../../../state/holder.ts';
import { keyOf } from '../../../ui/keys.ts';
import { held, openApp } from '../../../ui/open_app.tsx';
import { MatchItemView } from './MatchItemView.tsx';

openApp();

/**
 * Whole seconds, the unit in which matches give their times.
 */
const now = () => Math.trunc(Date.now() / 1000);
const day = 86_400;

/** Shows the cards of these matches; what they say. */
async function show(...matches: object[]) {
  const cards = matches.map((match) => (
    <MatchItemView key={keyOf(match)} match={decode(MatchLiveListItemData, match)} />
  ));
  stack.push({ kind: 'dialog', content: <main>{cards}</main> });
  // Looked up at each call, so the function that show returns gives the text of that moment and
  // can be polled.
  const main = () => document.querySelector('main');
  await vi.waitFor(() => expect(main()).not.toBeNull());
  return () => main()!.textContent;
}

// The text has no gaps between pieces: "x 20队" is "x 2" for the cards, then "0队" for the teams. In
// "/x 00队" the level was left out, which counts as having one and brings the slash, and the
// missing number of cards reads as 0.
test.each([
  [{ match_status: 2, signup_status: 1, match_mode: 3 }, /报名/],
  [{ match_status: 6, signup_status: 1 }, /已结束/],
  [{ match_status: 5, signup_status: 4 }, /比赛中/],
  [{ match_status: 3, signup_status: 4, match_mode: 3 }, /签到/],
  [{ match_status: 3, signup_status: 4, match_mode: 1 }, /已报名.*人满即开/],
  [{ match_status: 3, signup_status: 8 }, /^--未知定时开赛0队\/无上限$/],
  [{ game_type: 6 }, /四人竞技--0队/], // it may begin in any way
  [{ entry_count: 12, max_entry_limit: 64, address: '体育馆' }, /12队\/64队体育馆$/],
  [{ match_type: 1, qualification_type: 1, address: '体育馆' }, /免费0队\/无上限$/],
  [{ match_type: 1, qualification_type: 3, vip_free_level: 0, qualification: { num: 2 } }, /定时开赛x 20队/],
  [{ match_type: 1, qualification_type: 3 }, /定时开赛\/x 00队/],
  [{ match_type: 1, qualification_type: 2 }, /定时开赛0队/],
])('the card of %j', async (match, text) => {
  const words = await show(match);
  expect(words()).toMatch(text);
});

test('a card counts down only on the last day: to the start, and to the end of the sign-up for those who still can', async () => {
  // Only Date is replaced, so it stands still while real timers go on, which waiting needs. The
  // time chosen is a whole second, so now() cuts nothing off.
  vi.useFakeTimers({ toFake: ['Date'], now: 1_900_000_000_000 });
  const open = { match_mode: 3, signup_status: 1 };
  // A and B sit on either side of both limits. C begins this very second and its sign-up isn't
  // open; D begins when full, so its deadline is left out.
  const words = await show(
    { ...open, title: 'A', start_time: now() + day, entry_deadline: now() + day },
    { ...open, title: 'B', start_time: now() + day + 1, entry_deadline: now() + day - 1 },
    { ...open, title: 'C', start_time: now(), entry_deadline: now() + 60, signup_status: 2 },
    { ...open, title: 'D', start_time: now() - 1, entry_deadline: now() + 60, match_mode: 1 },
    { title: 'E', start_time: now() + 60, match_status: 4 }, // the server's clock is ahead of the phone's
  );
  // The name of an unset format follows each title, so "A未知" marks whose times come next.
  const times = words().match(/[A-E]未知|距开赛:|\d\d:\d\d:\d\d/g);
  expect(times).toEqual(['A未知', '距开赛:', '24:00:00', 'B未知', '23:59:59', 'C未知', 'D未知', 'E未知']);
  vi.useRealTimers();
});

test('matches that begin together tell the lists once, and count no more', async () => {
  const reload = vi.fn();
  const subscription = KtEvent.on(MatchListEvent, reload);
  await vi.waitFor(() => expect(Date.now() % 1000).toBeLessThan(300)); // all of them end within the same second
  const words = await show({ start_time: now() + 2 }, { start_time: now() + 2 }, { start_time: now() + 3600 });
  expect(words().match(/距开赛/g)).toHaveLength(3);
  await vi.waitFor(() => expect(words().match(/距开赛/g)).toHaveLength(1));
  // Time enough for a second reload to show up, if the other card were to fire one.
  await new Promise((resolve) => setTimeout(resolve, 1500));
  expect(reload).toHaveBeenCalledOnce();
  subscription.cancel();
});

test.each([
  ['its match opens at once', 5, '/live-tournament-details-page'],
  ['the match of another asks for its password', 6, undefined],
])('for whoever runs a venue, %s', async (_, creator_id, path) => {
  // Makes the user a manager of venue 5 only, so the same card with creator 6 belongs to somebody
  // else.
  read(CommunityDetailsProvider, 5).initData({ role: 2 } as CommunityDetailData);
  const isPlayer = vi.spyOn(HttpApi, 'getHasSignup').mockResolvedValue(0);
  await show({ id: 1, title: '夜赛', match_level: 3, creator_id, join_password: '***' });
  await page.getByText('夜赛').click();
  if (path) await vi.waitFor(() => expect(stack.topPage?.path).toBe(path));
  else await expect.element(page.getByText('加入赛事')).toBeVisible();
  // Whoever runs the venue gets in without a question about sign-up; anybody else costs one
  // request.
  expect(isPlayer).toHaveBeenCalledTimes(path ? 0 : 1);
  isPlayer.mockRestore();
});

test('of two matches that were tapped on a slow line, one asks for its password', async () => {
  // Promises that the test settles itself, so both taps are under way before either has an answer.
  const answers = [held<number>(), held<number>()];
  const isPlayer = vi.spyOn(HttpApi, 'getHasSignup');
  for (const { promise } of answers) isPlayer.mockReturnValueOnce(promise);
  await show({ id: 1, title: '夜赛', join_password: '***' }, { id: 2, title: '晨赛', join_password: '***' });
  // Measured once the cards' own dialog is on the stack, so a single password dialog makes it one
  // more.
  const { length } = stack.entries;
  await page.getByText('夜赛').click();
  await page.getByText('晨赛').click();
  await vi.waitFor(() => expect(isPlayer).toHaveBeenCalledTimes(2));
  for (const { resolve } of answers) resolve(0);
  await expect.element(page.getByText('加入赛事')).toBeVisible();
  expect(stack.entries).toHaveLength(length + 1);
  isPlayer.mockRestore();
});
