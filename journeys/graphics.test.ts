import { atRest, duplicate, expect, type Phone, practice, test, until } from './fixtures.ts';
import { loseGraphics, openTable } from './table_view.ts';

test('what was drawn is there again after the graphics got lost: the table on the own turn, and a signature', async ({
  browser,
  phone,
  control,
}) => {
  const signer = await phone.another('b');
  await signer.startAs('13800000002', control);
  await sign(signer);

  const table = await openTable(phone, control);
  await control.goToMoment(practice, 'wind');
  await until(() => table.shows('出牌'));
  /** The own cards, names and buttons as they are really seen, beside all clocks. */
  const hand = async () => (await phone.page.screenshot({ clip: { x: 0, y: 0, width: 115, height: 800 } })).toString();
  const before = await atRest(hand);
  const isBack = () => expect(async () => expect((await atRest(hand)) === before).toBe(true)).toPass();
  await phone.tell('resumed', false);
  await loseGraphics(phone.page);
  await phone.tell('resumed', true);
  await isBack();
  // The process that draws ends, and with it go the pictures of all pages. After a second time within two minutes, the
  // browser would let nobody draw for a while.
  await (await browser.newBrowserCDPSession()).send('Browser.crashGpuProcess' as never);
  await isBack();
  await table.tap('提示');
  await table.tap('出牌');
  await table.hides('出牌');

  expect(await signature(signer)).toEqual({ from: [60, 40], to: [200, 120] });
});

const pad = ({ page }: Phone) => page.getByLabel('签名区');

async function sign(phone: Phone): Promise<void> {
  await phone.open('/sign-declaration-page', duplicate);
  await phone.tap('签名');
  await (await pad(phone).elementHandle())!.waitForElementState('stable');
  const { x, y } = (await pad(phone).boundingBox())!;
  await phone.swipe([x + 60, y + 40], [x + 200, y + 120]);
}

/** Where its first and its last pixel lie on the pad, to the next ten. */
const signature = (phone: Phone) =>
  pad(phone).evaluate((canvas: HTMLCanvasElement) => {
    const { width, height, clientWidth } = canvas;
    const { data } = canvas.getContext('2d')!.getImageData(0, 0, width, height);
    const pixels = Array.from({ length: width * height }, (_, i) => i).filter((i) => data[4 * i + 3] > 0);
    const place = (pixel = 0) =>
      [pixel % width, pixel / width].map((n) => Math.round(((n / width) * clientWidth) / 10) * 10);
    return { from: place(pixels[0]), to: place(pixels.at(-1)) };
  });
