/*
 * Opens the share poster of a match in a browser and checks its words, its buttons, its focus and
 * what happens when the request fails. Each test queues an answer for `getMatchDetail`, shows the
 * dialog through `KtShareDialog.show` and then reads the page, the spies or `stack`. The stack is
 * shared, so a test that opens a second poster first pops the one before it and waits until the
 * page has settled.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import type { MatchDetailData } from '../../models/match.ts';
import { stack } from '../../navigation/stack.ts';
import { button, held, openApp, settled, toast } from '../../ui/open_app.tsx';
import { KtShareDialog } from '../../ui/share/poster.tsx';
import { KtShareMatchDialog } from './KtShareMatchDialog.tsx';

const copyText = vi.fn(async () => {});
openApp({ phone: { copyText } });

const getMatchDetail = vi.spyOn(HttpApi, 'getMatchDetail');
/**
 * The given facts are spread last, so a case can replace a default even with 0, null or an empty
 * string.
 */
const match = (facts: Partial<MatchDetailData>) =>
  ({ title: '元宵灯会', match_level: 1, game_type: 8, start_time: 1_772_539_200, ...facts }) as MatchDetailData;

/** All words of the poster, once it has come. */
async function open(facts: Partial<MatchDetailData>): Promise<string> {
  // The answer is queued before the dialog is shown, so that the request of the poster meets it.
  getMatchDetail.mockResolvedValueOnce(match(facts));
  KtShareDialog.show(<KtShareMatchDialog matchId={8003} />);
  const poster = page.getByRole('dialog', { name: '分享' });
  await expect.element(poster).toBeVisible();
  return poster.element().textContent;
}

beforeEach(() => {
  // Counts such as the two calls expected in the last test hold because each test starts from
  // zero.
  vi.clearAllMocks();
});

// `textContent` joins the parts without a space, so a pattern also proves what stands side by
// side. With the code 70800, the title is followed directly by the label of the copy button, which
// shows that the code itself is left out.
test.each([
  ['its password', { join_password: '150115', share_code: '708003' }, /官方赛元宵灯会150115复制密码/],
  ['else its number', { join_password: '', share_code: '708003' }, /元宵灯会708003复制房间号/],
  ['no other code than one of six', { share_code: '70800' }, /元宵灯会复制房间号/],
  ['when it begins', { start_time: 0 }, /非复式双人组队赛--/],
  ['that it begins when all are there', { game_type: 6 }, /四人竞技人满开赛/],
  ['whose it is', { match_level: 4 }, /^训练区赛/],
  ['the platform, if nobody else holds it', { match_level: null }, /^官方赛/],
  ['nothing of a kind that it doesn’t know', { match_level: 5 }, /^微信保存到本地$/],
])('the poster of a match says %s', async (_, facts, words) => {
  expect(await open(facts)).toMatch(words);
});

test('a code that is too short to be shown large can still be copied', async () => {
  await open({ share_code: '70800' });
  await button('复制房间号').click();
  await vi.waitFor(() => expect(copyText).toHaveBeenCalledExactlyOnceWith('70800'));
  // Copying leaves the poster open: it is the second entry, above the one that is there from the
  // start.
  expect(stack.entries).toHaveLength(2);
});

test('a poster that takes a while to come has the focus then, unless something else has been opened', async () => {
  const isFocused = () => document.activeElement?.getAttribute('aria-label') === '分享';
  for (const isCovered of [false, true]) {
    // The answer is held back, so that the second pass can lay another dialog over the poster
    // before its details arrive.
    const answer = held<MatchDetailData>();
    getMatchDetail.mockReturnValueOnce(answer.promise);
    KtShareDialog.show(<KtShareMatchDialog matchId={8003} />);
    await settled();
    if (isCovered) stack.push({ kind: 'dialog', content: <button type="button">更新</button> });
    answer.resolve(match({}));
    await vi.waitFor(() => expect(document.querySelector('[role=dialog]')).not.toBeNull());
    expect(isFocused()).toBe(!isCovered);
    if (isCovered) stack.pop();
    // Once the cover is gone, the poster must get the focus that it couldn't take on arrival.
    // Without a cover this holds at once.
    await vi.waitFor(() => expect(isFocused()).toBe(true));
    stack.pop();
    await settled();
  }
});

// Four characters give plain text, while nine give a button that opens a popup with the address.
test('only an address that may be cut short can be opened', async () => {
  await open({ address: '夫子庙畔' });
  await expect.element(page.getByRole('button', { name: '夫子庙畔' })).not.toBeInTheDocument();
  stack.pop();
  await settled();
  await open({ address: '夫子庙大石坝街8号' });
  await button('夫子庙大石坝街8号').click();
  await vi.waitFor(() => expect(stack.entries.at(-1)?.kind).toBe('popup'));
});

test('without its details there is no poster, and who has left meanwhile hears nothing of it', async () => {
  getMatchDetail.mockRejectedValueOnce(new Error('no line'));
  KtShareDialog.show(<KtShareMatchDialog matchId={8003} />);
  await vi.waitFor(() => expect(stack.entries).toHaveLength(1));
  expect(toast.mock.calls).toEqual([['请求失败']]);

  const answer = held<MatchDetailData>();
  getMatchDetail.mockReturnValueOnce(answer.promise);
  KtShareDialog.show(<KtShareMatchDialog matchId={8003} />);
  // The request must be out before the poster is popped, or the rejection would not reach someone
  // who has left.
  await vi.waitFor(() => expect(getMatchDetail).toHaveBeenCalledTimes(2));
  stack.pop();
  answer.reject(new Error('no line'));
  // An absent toast gives nothing to wait for, so a late one gets 50 ms to appear. The one call
  // counted below is from the first half.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(toast).toHaveBeenCalledOnce();
});
