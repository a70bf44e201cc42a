/*
 * Drives the poster and the share sheet in a real browser, with the phone's sharing, WeChat and
 * album replaced by mocks. Before each test a poster is put on the stack, so two entries mean the
 * page and that poster, and a third is a sheet or another poster. The tests change a mock's next
 * answer, tap buttons by their labels, and then check the toast, the calls and the height of the
 * stack.
 */
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { stack } from '../../navigation/stack.ts';
import type { Services, WeChatMessage } from '../../platform/index.ts';
import { button, openApp, settled, toasted } from '../open_app.tsx';
import { KtShareUtil } from './KtShareUtil.tsx';
import { KtShareDialog, PosterFrame } from './poster.tsx';

const shareToWeChat = vi.fn(async (_message: WeChatMessage) => true);
const shareBySystem = vi.fn<Services['share']>(async () => true);
const savePng = vi.fn(async () => true);
/**
 * Read anew at each `isInstalled` call, so a test can change it after the app has been opened.
 */
let hasWeChat = true;
openApp({
  phone: {
    share: shareBySystem,
    weChat: { register: async () => true, isInstalled: async () => hasWeChat, share: shareToWeChat },
    album: { savePng, pickPicture: async () => null },
  },
});

const tap = (name: string) => button(name).click();

beforeEach(async () => {
  vi.clearAllMocks();
  hasWeChat = true;
  KtShareDialog.show(
    <PosterFrame>
      <div style={{ height: 400, background: '#146' }}>一起掼蛋</div>
    </PosterFrame>,
  );
  await settled();
});

test.each([
  ['微信好友', 'takes it', async () => true, '分享成功'],
  ['朋友圈', 'refuses', async () => false, '分享失败'],
  ['收藏', 'breaks off', () => Promise.reject(new Error('gone')), '分享失败'],
])('%s of WeChat %s: one word about it, and the poster is still there', async (target, _, answer, words) => {
  // Holds for one call only, so the next test is back to the mock's own `true`.
  shareToWeChat.mockImplementationOnce(answer);
  await tap('微信');
  await tap(target);
  await toasted(words);
  expect(shareToWeChat).toHaveBeenCalledOnce();
  // The sheet has closed itself after all three outcomes, and only page and poster remain.
  expect(stack.entries).toHaveLength(2);
});

test('a link can also be copied, and arrives with a title and a picture', async () => {
  await KtShareUtil.shareTextUniversal({ mounted: true, isOnTop: true, entry: stack.topPage! });
  await expect.element(button('复制链接')).toBeVisible();
  await tap('微信好友');
  await toasted('分享成功');
  expect(shareToWeChat.mock.calls[0][0]).toMatchObject({
    scene: 'chat',
    url: expect.stringMatching(/download\.html$/),
    title: 'Pemvo',
    thumbnail: expect.any(Uint8Array),
  });
});

test.each([
  [true, '分享成功'],
  [false, '分享失败'],
])('without WeChat the system shares the picture: sent %s, %s', async (isSent, words) => {
  hasWeChat = false;
  shareBySystem.mockResolvedValueOnce(isSent);
  await tap('微信');
  await toasted(words);
  expect(shareBySystem).toHaveBeenCalledExactlyOnceWith({
    png: expect.any(Uint8Array),
    fileName: expect.stringMatching(/^[\da-f-]{36}\.png$/),
  });
  expect(stack.entries).toHaveLength(2);
});

test('hasty taps make one sheet and one file', async () => {
  // Clicks whatever lies at that point after 0, 40 and 80 ms, as a finger would: once a sheet
  // covers the button, later taps hit the sheet.
  const hasten = (name: string) => {
    const { x, y } = button(name).element().getBoundingClientRect();
    const tapThere = () => (document.elementFromPoint(x + 20, y + 20) as HTMLElement | null)?.click();
    for (let i = 0; i < 3; i++) setTimeout(tapThere, i * 40);
  };
  await expect.element(button('保存到本地')).toBeVisible();
  await Promise.allSettled(document.getAnimations().map(({ finished }) => finished)); // it is still growing
  savePng.mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 150, true))); // as an album does
  hasten('保存到本地');
  await toasted('图片已成功保存到相册');
  expect(savePng).toHaveBeenCalledOnce();
  hasten('微信');
  await expect.element(page.getByText('分享至')).toBeVisible();
  // Time for a wrongly opened second sheet to show up before the entries are counted.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(stack.entries).toHaveLength(3);
});

test('a tap beside a poster closes it, but not the second of two on what has opened it', async () => {
  // Only the clocks stand still; real timeouts go on running.
  vi.useFakeTimers({ toFake: ['Date', 'performance'] });
  // Drawn synchronously, because the next line looks for the element without waiting.
  flushSync(() => KtShareDialog.show(<PosterFrame>另一张</PosterFrame>));
  const beside = page.getByRole('dialog', { name: '分享' }).last().element().parentElement!;
  beside.click();
  expect(stack.entries).toHaveLength(3);
  vi.advanceTimersByTime(500);
  vi.setSystemTime(0); // somebody has set the clock back
  // By `performance.now()` 500 ms have passed, more than the 400 needed; a difference of dates
  // would be negative here, and the poster would stay.
  beside.click();
  expect(stack.entries).toHaveLength(2);
  vi.useRealTimers();
});
