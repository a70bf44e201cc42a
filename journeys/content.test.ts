/*
 * Walks through banners, news, videos and the message count, mostly as a guest. Control changes
 * what is published or makes a request fail, the phone supplies taps, swipes and the back key, and
 * the journal of requests tells how often the app has asked. Several steps wait for a page or list
 * to stand still first, because a tap on a moving list only stops it.
 */
import type { Locator } from '@playwright/test';
import type { Path } from '../src/navigation/routes.ts';
import { expect, test } from './fixtures.ts';

/** A page has slid in: a finger now reaches what it aims at. */
const stands = async (page: Locator) => (await page.elementHandle())!.waitForElementState('stable');

test('each banner leads a guest where it should, and a dangerous one nowhere', async ({ phone, control }) => {
  const { page } = phone;
  const article = 'https://news.example.org/open';
  // The test answers for the article itself, so the page needs no outside network.
  await page.route(article, (route) => route.fulfill({ contentType: 'text/html', body: '<h1>公开赛</h1>' }));
  // Each has a name of its own: the last one is still there until the next has come.
  const banner = (redirect_type: number, target?: string) => [
    { redirect_type, target, title: `横幅 ${redirect_type} ${target}`, image: '/content/banner-1.webp' },
  ];
  await control.setBanners(banner(1, article));
  await phone.start();
  // Where the main page is expected, the tap must open nothing: this goes for script and data
  // addresses, and for type 6 even with a good address.
  const places: [type: number, target: string | undefined, path: Path][] = [
    [1, article, '/web-page'],
    [2, '/assets/images/logo.png', '/web-page'],
    [3, '1002', '/video-detail-page'],
    [4, undefined, '/login'],
    [2, 'javascript:document.body.remove()', '/main'],
    [2, 'data:text/html,<h1>x</h1>', '/main'],
    [6, article, '/main'],
  ];
  for (const [type, target, path] of places) {
    await control.setBanners(banner(type, target));
    // Going to another tab and back gives the home page the occasion to load the banners just set.
    await phone.tap('现场大赛');
    await phone.tap('首页');
    // The name is built just as in the banner: type 3 with 1002 gives "横幅 3 1002", and type 4
    // without a target ends in "undefined".
    await phone.tap(`横幅 ${type} ${target}`);
    // The pause matters most where nothing should open: checked at once, the main page would still
    // be there even if a wrong page were on its way.
    await page.waitForTimeout(700);
    await phone.isAt(path);
    if (path !== '/main') await phone.tell('back');
    await page.waitForTimeout(700);
  }
  await control.setBanners(banner(5));
  await phone.tap('现场大赛');
  await phone.tap('首页');
  await phone.tap(/^横幅 5/);
  await phone.shows('登录即可体验完整功能');
});

test('where nothing is published yet, every list says so', async ({ phone, control }) => {
  const { page } = phone;
  await control.emptyContent(true);
  await phone.start();
  const nothing = phone.top.locator('img[src*=bg_empty_content]');
  await expect(nothing).toBeVisible();
  // Without content a single button of this name is left; the other tests choose between several
  // with first and last.
  await expect(phone.button('更多')).toHaveCount(1);
  await phone.tap('更多');
  await expect(page.getByText('资讯', { exact: true })).toBeVisible();
  await expect(nothing).toBeVisible();

  await control.emptyContent(false);
  await stands(phone.top);
  // A pull of 200 pixels downwards loads the list again, now that there is something to show.
  await phone.swipe([180, 300], [180, 500]);
  await expect(page.getByText('赛场快讯').first()).toBeVisible();
});

test('a reader goes through the news of a tag, opens one and comes back to the same place', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const asked = async () => (await control.look()).journal.filter(({ what }) => what === 'getNewsList').length;
  await phone.start();
  await phone.button('更多').last().tap();
  const group = phone.at('/information-list-page');
  await expect(group.getByText('赛场快讯').first()).toBeVisible();
  // Taken just before the list of the tag opens, so that earlier requests stay out of the count
  // below.
  const before = await asked();
  await group.getByRole('button', { name: '更多' }).nth(1).tap();

  // 56 articles, in pages of twenty.
  const list = phone.at('/information-tag-list-page');
  await expect(list.getByRole('button', { name: '裁判手记' }).first()).toBeVisible();
  await stands(list);
  // Only some of the rows exist at any time, so the titles are gathered from swipe to swipe. The
  // set drops rows seen twice, and the loop ends when all 56 have been seen; a row that never came
  // would keep it going until the test runs out of time.
  const titles = new Set<string>();
  while (titles.size < 56) {
    for (const row of await list.getByRole('button', { name: '赛场快讯' }).allTextContents()) titles.add(row);
    await phone.swipe([180, 700], [180, 200]);
    await page.waitForTimeout(500);
  }
  // 56 articles make pages of 20, 20 and 16, so three requests are enough and a fourth would be
  // one too many.
  expect((await asked()) - before).toBe(3);
  // Fewer than 25 buttons for 56 articles: rows out of sight must not stay in the page.
  expect(await list.getByRole('button').count()).toBeLessThan(25);

  const place = () => list.locator('[class*=scroller]').evaluate((scroller) => scroller.scrollTop);
  const glides = async () => {
    const before = await place();
    await page.waitForTimeout(200);
    return (await place()) !== before;
  };
  // The finger moves down, which takes the list a little way back from its end.
  await phone.swipe([180, 300], [180, 600]);
  await expect.poll(glides).toBe(false); // until then, a tap only stops the list
  await list.getByRole('button').nth(5).tap();
  await expect(page.frameLocator('iframe').locator('h1')).toBeVisible();
  const there = await place();
  // Deep in the list, so that a return to the top could not be taken for the same place.
  expect(there).toBeGreaterThan(3000);
  await phone.tell('back');
  await page.waitForTimeout(700);
  expect(await place()).toBe(there);
});

test('an error in the middle keeps the rows, and pulling down begins again', async ({ phone, control }) => {
  const { page } = phone;
  await phone.start();
  await page.getByText('视频推荐').waitFor();
  await phone.button('更多').first().tap();
  const list = phone.at('/video-teach-page');
  await expect(list.getByText('顺子：五张连续的牌').last()).toBeVisible();
  await stands(list);
  // Set after the first rows have come, so that only the loading of further ones fails.
  await control.setFault('getVideoList', { reply: { code: -1, message: '视频服务正在维护' } });
  for (let i = 0; i < 3; i++) await phone.swipe([180, 700], [180, 100]);
  await phone.shows('视频服务正在维护');
  await expect(list.getByText('（第3讲）').first()).toBeVisible();
  await control.setFault('getVideoList', null);
  // Pulling down refreshes only from the top, and a script gets there without the momentum of a
  // swipe.
  await list.locator('[class*=scroller]').evaluate((scroller) => scroller.scrollTo(0, 0));
  await page.waitForTimeout(300);
  const requests = async () => (await control.look()).journal.filter(({ what }) => what === 'getVideoList').length;
  const before = await requests();
  await phone.swipe([180, 500], [180, 640]);
  // One pull, one request: the count is compared with the one taken after the failures.
  await expect.poll(requests).toBe(before + 1);
  await expect(list.getByText('顺子：五张连续的牌').last()).toBeVisible();
});

test('a reader who tires of waiting goes back and opens something else at once', async ({ phone, control }) => {
  const { page } = phone;
  await phone.start();
  await page.getByText('视频推荐').waitFor();
  // Without any reply the layer with the dots would stay, so going back is the only way out of it.
  await control.setFault('getNewListGroupByTag', { reply: 'silence' });
  await phone.button('更多').last().tap();
  const layer = page.locator('[class*=layer]', { has: page.locator('[class*=dots]') });
  await expect(layer).toBeVisible();
  await phone.tell('back');
  // The layer must be gone within two seconds, as it would lie over the button that is tapped
  // next.
  await expect(layer).toHaveCount(0, { timeout: 2000 });
  await phone.button('更多').first().tap();
  await phone.shows('视频教学');
});

test('a video is played, sought, sped up, seen in full screen and left', { tag: '@android' }, async ({ phone }) => {
  const { page } = phone;
  await phone.start();
  await phone
    .button(/三带二怎么带才不亏/)
    .first()
    .tap();
  const video = page.locator('video');
  const time = () => video.evaluate((element: HTMLVideoElement) => element.currentTime);
  /** The controls go by themselves; a tap on the picture brings them back. */
  const press = (control: Locator) =>
    expect(async () => {
      // Hidden controls sit inside an inert element and cannot be tapped. In that case the picture
      // is tapped first; if the controls vanish again before the second tap, that fails after a
      // second and the whole attempt is repeated.
      if (await control.evaluate((element) => element.closest('[inert]') !== null)) await video.tap({ timeout: 1000 });
      await control.tap({ timeout: 1000 });
    }).toPass();
  await expect.poll(time).toBeGreaterThan(0.3);
  const speed = page.getByRole('button', { name: '倍速' });
  // The choice of speeds can go away together with the controls, so opening it and choosing from
  // it are repeated as a pair.
  await expect(async () => {
    await press(speed);
    await page.getByRole('button', { name: '0.5x' }).tap({ timeout: 1000 });
  }).toPass();
  await expect(speed).toHaveText('0.5x');
  await press(page.getByRole('slider')); // in its middle
  // A tap lands in the middle of the slider and jumps ahead. At half speed, playing from the start
  // would need 7.8 seconds to get to 3.9.
  await expect.poll(time).toBeGreaterThan(3.9);

  await press(page.getByRole('button', { name: '全屏' }));
  await expect(page.getByRole('button', { name: '退出全屏' }).first()).toBeVisible();
  // The first step back only leaves full screen; the page of the video must still be there.
  await phone.tell('back');
  await expect(phone.button('全屏')).toBeVisible();
  await phone.shows('视频详情');

  // Another one takes its place, as a stream; back leads out of both.
  const details = phone.at('/video-detail-page');
  await expect(async () => {
    // A tap on a list that still moves only stops it.
    await details.getByRole('button', { name: '同花顺大过五张炸弹' }).first().tap();
    await expect(details.locator('[class*=info]').getByText('同花顺大过五张炸弹')).toBeVisible({ timeout: 3000 });
  }).toPass();
  await expect.poll(time).toBeGreaterThan(0.3);
  await phone.tell('back');
  await expect(video).toHaveCount(0);
  await phone.isAt('/main');
});

// One test for a plain file and one for a stream, as the two are loaded in different ways and both
// must recover.
for (const [title, ending] of [
  ['三带二怎么带才不亏', 'mp4'],
  ['同花顺大过五张炸弹', 'm3u8'],
])
  test(`a lost network breaks a video (${ending}); it says so, and plays once that is back`, {
    tag: '@android',
  }, async ({ phone }) => {
    const { page } = phone;
    await phone.start();
    await page.getByText('视频推荐').waitFor();
    // For mp4 the pattern becomes \.mp4$, which matches only addresses that end in this way.
    const address = new RegExp(`\\.${ending}$`);
    await page.route(address, (route) => route.abort());
    await phone.button(new RegExp(title)).first().tap();
    const failure = phone.at('/video-detail-page').locator('.tabler-icon-alert-circle');
    await expect(failure).toBeVisible();
    // The block is lifted while the app believes it has no network. What sets the video going is
    // then the news that the network is back.
    await phone.tell('network', false);
    await page.unroute(address);
    await phone.tell('network', true);
    const time = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
    await expect.poll(time).toBeGreaterThan(0.3);
    await expect(failure).toHaveCount(0);
  });

test('a video whose details were lost on the way can be chosen again', async ({ phone, control }) => {
  await phone.start();
  await phone
    .button(/三带二怎么带才不亏/)
    .first()
    .tap();
  const details = phone.at('/video-detail-page');
  const title = details.locator('[class*=info]');
  await expect(title).toContainText('三带二怎么带才不亏');
  const other = details.getByRole('button', { name: '钢板：两个连续的三张' }).first();
  await control.setFault('getVideoDetail', { reply: 'failure' });
  await other.tap();
  // The failure must have reached the journal before the fault is lifted; otherwise the request
  // might still succeed and nothing would be lost.
  await expect.poll(async () => (await control.look()).journal.at(-1)?.about).toBe('failure');
  await control.setFault('getVideoDetail', null);
  // The same row as before: having been chosen once must not keep it from being asked for again.
  await other.tap();
  await expect(title).toContainText('钢板：两个连续的三张');
});

test('a user sees how many messages wait, and looks up the live streams', async ({ phone, control }) => {
  await control.sendMessage(10001, { title: '欢迎', content: '祝你打牌愉快' });
  await phone.startAs('13800000001', control);
  await expect(phone.button(/^消息/)).toHaveText('1');
  // One message was waiting before the start; these nine arrive while the app runs and must bring
  // the number to ten without a reload.
  for (let i = 0; i < 9; i++) await control.sendMessage(10001, { title: '提醒' });
  await expect(phone.button(/^消息/)).toHaveText('10');
  await phone.open('/live-stream-list-page');
  await phone.shows('南京站 第1轮 主桌直播');
});
