/*
 * Opens the invitation to a match above a table and follows it through copying, sharing and
 * leaving. The platform is faked with a WeChat that is installed and accepts what is shared, while
 * the request for the match details and the toasts are spied on, so a test decides the answer and
 * reads what the user would be told. One overlay layer serves all tests and is emptied before
 * each.
 */
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtPictureUtil } from '../../common/picture_util.ts';
import type { MatchDetailData } from '../../models/match.ts';
import { EntryContext } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { fakePlatform } from '../../platform/fake.ts';
import type { Bytes } from '../../platform/index.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { OverlayLayer, OverlayManager } from './OverlayManager.tsx';
import { inviteToTable } from './ShareMatchInGame.tsx';
import '../../ui/theme.css';

const copyText = vi.fn(async () => {});

fakePlatform({
  copyText,
  weChat: { register: async () => true, isInstalled: async () => true, share: async () => true },
});
/**
 * The same entry is given to the layer as context and to inviteToTable in its view, so both speak
 * of one page.
 */
const table = stack.push({ kind: 'page', path: '/game-view-gd' });
createRoot(document.body.appendChild(document.createElement('div'))).render(
  <EntryContext value={table}>
    <OverlayLayer />
  </EntryContext>,
);
const toast = vi.spyOn(KtToast, 'showToast').mockReturnValue();
const getMatchDetail = vi.spyOn(HttpApi, 'getMatchDetail');

const union = { matchLevel: 2, unionId: 1001, unionName: '金陵赛区', title: '元宵双人赛' };
const button = (name: string) => page.getByRole('button', { name });
const words = () => document.querySelector('[data-panel=shareOverlay]')?.textContent ?? '';

function invite(match: object, detail: Partial<MatchDetailData>): void {
  // The answer is set before the invitation opens, as opening it is what leads to the request.
  getMatchDetail.mockResolvedValue(detail as MatchDetailData);
  inviteToTable({ mounted: true, isOnTop: true, entry: table }, Object.assign(new MatchDetailsProvider(12), match));
}

beforeEach(() => {
  // Forgets the recorded calls but keeps the implementations, so toasts stay silent in the next
  // test.
  vi.clearAllMocks();
  OverlayManager.removeAllOverlay();
});

// A password is what gets copied where there is one; with an empty or absent password it is the
// share code. The five characters of the last code are not expected in the text, but they are
// still copied.
test.each([
  [union, { join_password: '246810', share_code: 'A1B2C3' }, '金陵赛区赛区ID: 1001元宵双人赛246810复制密码', '246810'],
  [
    { ...union, matchLevel: 1 },
    { join_password: '', share_code: 'A1B2C3' },
    '官方赛元宵双人赛A1B2C3复制房间号',
    'A1B2C3',
  ],
  [{ ...union, matchLevel: 4 }, { share_code: 'A1B2C' }, '训练区赛元宵双人赛复制房间号', 'A1B2C'],
])('an invitation to %o with %o', async (match, detail, text, code) => {
  invite(match, detail);
  await vi.waitFor(() => expect(words()).toMatch(new RegExp(`^${text}`)));
  // The name matches as a part, so this finds 复制密码 as well as 复制房间号.
  await button('复制').click();
  await vi.waitFor(() => expect(copyText).toHaveBeenCalledExactlyOnceWith(code));
});

test('without the details there is nothing to copy, and the code leads to the match all the same', async () => {
  getMatchDetail.mockRejectedValue(new ApiError(-1, 'server words'));
  // Doesn't go through `invite`, which would replace the failure by an answer.
  inviteToTable({ mounted: true, isOnTop: true, entry: table }, Object.assign(new MatchDetailsProvider(12), union));
  // The toast has its own words; those of the error are not passed on to the user.
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('请求失败'));
  await button('复制密码').click();
  // Leaves time for a copy that must not happen; a check right after the click could pass too
  // early.
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(copyText).not.toHaveBeenCalled();
  await expect.element(page.getByRole('img', { name: '二维码' })).toBeVisible();
});

test('the share sheet is a panel, too, and leaves the invitation where it was', async () => {
  invite(union, {});
  await button('微信').click();
  await button('微信好友').click();
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('分享成功'));
  // The sheet goes by itself after sharing, and the invitation must not go with it.
  await vi.waitFor(() => expect(OverlayManager.isOverlayVisible('customTypeShareOverlay')).toBe(false));
  expect(OverlayManager.isOverlayVisible('shareOverlay')).toBe(true);
});

test('who leaves the table while the picture is drawn finds no sheet where they are', async () => {
  // The promise hands its resolver out, so the test decides when the drawing is done.
  let finish = (_png: Bytes) => {};
  const drawing = new Promise<Bytes>((resolve) => {
    finish = resolve;
  });
  const draw = vi.spyOn(KtPictureUtil, 'captureToImage').mockReturnValue(drawing);
  invite(union, {});
  await button('微信').click();
  // The drawing must have begun before the table is left, otherwise the late result wouldn't be
  // put to the test.
  await vi.waitFor(() => expect(draw).toHaveBeenCalledOnce());
  OverlayManager.removeAllOverlay();
  finish(new Uint8Array([1]));
  // Gives a late sheet or toast the time to appear before their absence is checked.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(document.querySelector('[data-panel]')).toBeNull();
  expect(toast).not.toHaveBeenCalled();
});
