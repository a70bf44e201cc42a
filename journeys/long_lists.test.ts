/*
 * Checks that rows keep their places while several people decide about them, in lists too long to
 * be held in the page at once. `scrollThrough` reads a whole list into a map from number to text,
 * in the order of the screen; the tests take their targets from its first keys and compare the
 * order again afterwards. Where two phones are used, taps go to places measured earlier, so a row
 * that moved in between would receive a tap meant for another.
 */
import { expect, openPairs, type Phone, test } from './fixtures.ts';

const [creator, manager] = ['13800000001', '13800000002'];
const venue = 100001;

const rows = (phone: Phone) => phone.top.locator('[class*=_card_], [class*=_application_]');
/** Each has the number of its user or venue. */
const rowOf = (phone: Phone, id: string) => rows(phone).filter({ hasText: id });

/** One every half second. A finger is on its way for a moment: it comes down where the button was. */
async function tap(phone: Phone, name: string, ids: string[]): Promise<void> {
  // The place is measured first and tapped by its coordinates later. A tap through the locator
  // would look for the row again and follow it, hiding just the shift this is to find. Nothing is
  // scrolled here, so the rows must already be on the screen.
  for (const id of ids) {
    const { x, y, width, height } = (await rowOf(phone, id).getByRole('button', { name }).boundingBox())!;
    await phone.page.waitForTimeout(250);
    await phone.page.touchscreen.tap(x + width / 2, y + height / 2);
    await phone.page.waitForTimeout(250);
  }
}

/** The so many rows that a list holds, from the first to the last, and what each says. */
async function scrollThrough(phone: Phone, count: number): Promise<Map<string, string>> {
  let texts = new Map<string, string>();
  // Reads the whole list again until the number is right, as rows may still be loading. The
  // variable lies outside so that the last reading can be returned.
  await expect(async () => {
    texts = await readRows(phone);
    expect(texts.size).toBe(count);
  }).toPass();
  return texts;
}

/** Those that have come by now. */
async function readRows(phone: Phone): Promise<Map<string, string>> {
  const texts = new Map<string, string>();
  const scroller = phone.top.locator('[class*=scroller]').last();
  // The end is measured anew at every step, because the list can grow while it is scrolled. The
  // starting value of 1 only lets the first step happen.
  for (let y = 0, end = 1; y <= end; y += 300) {
    end = await scroller.evaluate((list, y) => {
      list.scrollTo(0, y);
      return list.scrollHeight - list.clientHeight;
    }, y);
    await phone.page.waitForTimeout(200);
    // The first run of five or more digits is the key. A row met at two steps keeps its first
    // place in the map and gets its newest text, so the keys stay in order from top to bottom.
    for (const text of await rows(phone).allInnerTexts()) texts.set(/\d{5,}/.exec(text)![0], text);
  }
  // The callers go on with the first rows, which have to be in the page for that.
  await scroller.evaluate((list) => list.scrollTo(0, 0));
  return texts;
}

test('two managers decide side by side, and each tap means whom it was meant for, however many wait', async ({
  phone,
  control,
}) => {
  const other = await phone.another('b');
  await Promise.all([phone.startAs(manager, control), other.startAs(creator, control)]);
  for (const count of [19, 20, 21, 45]) {
    await test.step(`${count} wait`, async () => {
      const { circles } = await control.circles();
      // Sends only what is lacking. After the step with 19, five are decided and 14 wait, so the
      // step with 20 sends 6.
      await control.sendRequests(venue, count - circles.find(({ id }) => id === venue)!.waiting);
      for (const one of [phone, other]) await one.open('/community-mumber-audit-page', venue);
      const ids = [...(await scrollThrough(phone, count)).keys()];
      await expect(rowOf(other, ids[4])).toBeVisible();

      // The two managers' rows alternate: if one phone's decision removed a row, the other's next
      // tap would hit a neighbour.
      const [admitted, refused] = [
        [ids[0], ids[2]],
        [ids[1], ids[3], ids[4]],
      ];
      await control.setManners(['answersLate']); // nobody waits for one before deciding about the next
      await Promise.all([tap(phone, '同意', admitted), tap(other, '拒绝', refused)]);
      for (const one of [phone, other]) {
        for (const id of admitted) await expect(rowOf(one, id)).toContainText('已处理，已加入');
        for (const id of refused) await expect(rowOf(one, id)).toContainText('已处理，未加入');
      }
      await control.setManners([]);
      // Decided rows stay where they were, though the venue now counts five fewer as waiting.
      expect([...(await scrollThrough(phone, count)).keys()]).toEqual(ids);
      const after = await control.circles();
      expect(after.circles.find(({ id }) => id === venue)!.waiting).toBe(count - 5);
      for (const one of [phone, other]) await one.tell('back');
    });
  }
});

test('a decided request keeps its answer and an open one its buttons, when so many ask that they leave the page', async ({
  phone,
  control,
}) => {
  await control.sendRequests(1001, 19); // one waits already
  await phone.startAs(creator, control);
  await phone.open('/community-assets-manage-page', { unionId: 1001, isFromMessageCenter: true });
  await expect(phone.button('通过').first()).toBeVisible();
  const before = [...(await scrollThrough(phone, 20)).keys()];
  for (const [i, name] of ['通过', '拒绝'].entries()) {
    await rowOf(phone, before[i]).getByRole('button', { name }).tap();
    await expect(rowOf(phone, before[i])).toContainText(`已${name}`);
  }
  await control.sendRequests(1001, 10);
  // 20 asked, two are decided and ten more came: 28 are open, while the list goes on holding 30
  // rows.
  await expect(phone.top).toContainText(/赛馆审批\s*28/);
  const after = await scrollThrough(phone, 30);
  expect([...after.keys()].slice(0, 20)).toEqual(before);
  // An open row is known by its button 拒绝. In a refused one 已拒绝 begins one character earlier and
  // so is found first.
  const answers = [...after.values()].map((text) => /已通过|已拒绝|已处理|拒绝/.exec(text)![0]);
  expect(answers).toEqual(['已通过', '已拒绝', ...Array(28).fill('拒绝')]);
});

test('at the door a team that another referee takes off keeps its place, and the tap on its way lets in the right one', async ({
  phone,
  control,
}) => {
  const other = await phone.another('b');
  await control.setMatch(openPairs, { users: 4, entry_count: 45, referee_list: [10006, 10007] });
  await control.goToNextHour(openPairs);
  await Promise.all([phone.startAs('13800000006', control), other.startAs('13800000007', control)]);
  for (const one of [phone, other]) await one.open('/judge-team-management-page', openPairs);
  // The number is tied to the start of the text, or team 2 would also be found in team 12.
  const team = (one: Phone, id: number) => one.top.locator('[class*=row]', { hasText: new RegExp(`^${id} 队`) });

  await team(other, 2).getByRole('button', { name: '取消报名' }).tap();
  // Measured while team 2 still waits for the confirmation, and tapped after it is cancelled. If
  // its row vanished, team 4 would have moved to this place.
  const { x, y } = (await team(phone, 3).getByRole('button', { name: '手动签到' }).boundingBox())!;
  await other.tap('确定');
  await expect(team(phone, 2)).toContainText('已取消');
  await phone.page.touchscreen.tap(x + 9, y + 9);
  await expect(team(other, 3)).toContainText('已签到');
  // 45 teams less the cancelled one and the one signed in.
  for (const one of [phone, other]) await expect(one.top).toContainText('未签到: 43 队');
});
