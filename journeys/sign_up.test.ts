/*
 * Walks tournament sign-up from the list to the door, with the player on one phone, staff on a
 * second, and the control setting names, limits, faults and the clock. choose finds a match by
 * scrolling. signDeclaration signs what the first tap on 报名 asks for and ends on the match's page,
 * so 报名 has to be tapped again after it. Taking a single phone offline is left to line, so that
 * staff can still check its ticket meanwhile.
 */
import { expect, openFours, openPairs, openSingles, type Phone, test } from './fixtures.ts';

const [me, captain, referee] = ['13800000001', '13800000007', '13800000006'];

/** Finds a tournament in the list, as people do. */
async function choose(phone: Phone, title: string) {
  const list = phone.at('/live-tournament-page');
  await phone.open('/live-tournament-page');
  await expect(list.getByText('今日赛事')).toBeVisible();
  const card = list.getByText(title);
  await expect(async () => {
    // From the end, where a slow list may only just have drawn what was passed, back to the beginning.
    await list.locator('[class*=scroller]').evaluate((scroller) => {
      // Each try goes 300 pixels down. With scrollTop 1500, clientHeight 600 and scrollHeight 2100
      // the end is reached, 2100 being at least 2099, and scrolling by -1500 leads to the top. The
      // pixel less allows for fractional positions.
      const isAtEnd = scroller.scrollTop + scroller.clientHeight >= scroller.scrollHeight - 1;
      scroller.scrollBy(0, isAtEnd ? -scroller.scrollTop : 300);
    });
    // Short, because a miss should lead to the next scroll soon; toPass repeats the block until
    // the card is in view.
    await expect(card).toBeInViewport({ timeout: 300 });
  }).toPass();
  await card.tap();
}

async function signDeclaration(phone: Phone) {
  await phone.isAt('/sign-declaration-page');
  await phone.tap('签名');
  const pad = phone.page.getByLabel('签名区');
  // The pad may still be moving in; the box measured below would then be out of date, and the
  // stroke could miss it.
  await (await pad.elementHandle())!.waitForElementState('stable');
  const { x, y } = (await pad.boundingBox())!;
  await phone.swipe([x + 60, y + 40], [x + 200, y + 120]);
  await phone.tap('确定签署');
  await phone.tap('确认签署');
  await phone.shows('签署成功');
  await phone.isAt('/live-tournament-details-page');
}

test('a player signs up alone, stopped once for each reason, and is let in with the ticket', async ({
  phone,
  control,
}) => {
  const card = { id: 1, title: '现场赛资格卡', num: 2 };
  // An empty name stands for none proved, the first of the three hurdles.
  await control.proveName(me, '');
  await control.setMatch(openSingles, { real_auth_switch: 2, max_entry_limit: 11 });
  await phone.startAs(me, control);
  await choose(phone, '城南单人积分赛');

  await test.step('a proved name, a free place and enough cards are asked for', async () => {
    await phone.tap('报名');
    await phone.shows(/系统检测到您尚未进行实名认证/);
    await phone.tap('确认');
    await phone.isAt('/input-facial-recognition-verify-page');
    await phone.tell('back');
    await control.proveName(me, '李明');
    await phone.tap('报名');
    await phone.shows('报名队伍已满');
    await phone.tap('知道了');
    // 0 lifts the limit, so that the next refusal can come from the cards: nine are asked for,
    // more than the player has.
    await control.setMatch(openSingles, {
      max_entry_limit: 0,
      qualification_type: 3,
      qualification: { ...card, num: 9 },
    });
    await phone.tap('报名');
    await phone.shows('您的现场赛资格卡不足');
    await phone.tap('知道了');
    await control.setMatch(openSingles, { qualification: card });
  });

  await test.step('then the declaration, and the player is in', async () => {
    await phone.tap('报名');
    await signDeclaration(phone);
    await phone.tap('报名');
    await phone.shows('恭喜报名成功！');
    await phone.tap('完成');
    await phone.shows('已报名待签到');
  });

  await test.step('at the door the ticket needs no line, and closes once it was checked', async () => {
    await control.goToNextHour(openSingles);
    await phone.tap('签到');
    const code = phone.page.getByLabel('二维码').locator('path');
    // The code must be drawn before the line goes, as the phone has to keep showing it afterwards.
    await expect(code).toBeAttached();
    const staff = await phone.another('b');
    await staff.startAs(referee, control);
    const setOffline = await line(phone);
    await setOffline(true);
    await control.cutLines();
    await staff.scan(await control.ticket(openSingles, me));
    await staff.shows('验票成功');
    // Without a line the phone can't learn of the check, so the ticket has to stay;
    // setOffline(false) lets it find out and close.
    await phone.page.waitForTimeout(1500);
    await expect(code).toBeVisible();
    await setOffline(false);
    await phone.isAt('/live-tournament-details-page');
    await phone.shows('等待分配座位');
  });
});

test('a captain brings a team of four together, and changes whoever can not play', async ({ phone, control }) => {
  await control.proveName(me, '李明');
  await control.setMatch(openFours, { users: 1 }); // he is in another team
  await phone.startAs(captain, control);
  await choose(phone, '全国掼蛋团体邀请赛');
  await phone.tap('报名');
  await signDeclaration(phone);
  await phone.tap('报名');
  await phone.isAt('/live-tournament-sign-up-page');

  const page = phone.top;
  const dialog = phone.page.getByRole('dialog');
  const free = page.getByRole('button', { name: '添加参赛同伴' });
  const find = async (number: string, name: string) => {
    await dialog.getByRole('textbox').fill(number);
    await expect(dialog.locator('[class*=card]', { has: phone.page.getByRole('checkbox') })).toContainText(name);
    await phone.tap('添加');
  };
  const pick = async (name: string) => {
    await dialog.locator('[class*=card]', { hasText: name }).getByRole('button', { name: '选择' }).tap();
    await expect(dialog).toHaveCount(0);
  };

  await test.step('teammates are found by number or picked from those of before, and can move', async () => {
    await page.getByLabel('团队名称').fill('城南老友');
    await free.first().tap();
    await find('13800000004', '10004');
    await phone.shows('该比赛需实名参赛，该用户未实名');
    await pick('罗大勇');
    // The second pick moves him: free.first() was the second place of 开室 and, with him in it, is
    // now the first of 闭室. Picked again he goes there, and 开室 has a gap once more.
    await free.first().tap();
    await pick('罗大勇');
    await expect(page).toContainText(/开室.*何雨晴.*添加参赛同伴.*闭室.*罗大勇.*添加参赛同伴/);
    await free.first().tap();
    await pick('李明');
    // Three of the four places are filled here.
    await phone.tap('提交报名');
    await phone.shows('队伍人员未满');
    await free.first().tap();
    await pick('周正');
  });

  await test.step('one of them plays elsewhere: only that one has to be changed', async () => {
    await phone.tap('提交报名');
    await phone.shows('南风知意已在其他队伍中');
    // The message gives the nickname 南风知意, the card the proved name 李明; both are the same player.
    // The ^ picks the card that begins with that name.
    await page.locator('[class*=card]', { hasText: /^李明/ }).getByRole('button', { name: '换队友' }).tap();
    await find(referee, '王杰');
    await expect(page).toContainText(/开室.*何雨晴.*王杰.*闭室.*罗大勇.*周正/);
    // A look at another match in between changes nothing.
    await phone.open('/live-tournament-details-page', { matchId: openSingles });
    await expect(phone.top).toContainText('城南单人积分赛');
    await phone.tell('back');
    await phone.isAt('/live-tournament-sign-up-page');
    await phone.tap('提交报名');
    await expect(phone.top).toContainText(/恭喜报名成功！何雨晴开室王杰罗大勇闭室周正参与比赛全国掼蛋团体邀请赛/);
    await phone.tap('完成');
    await phone.shows('已报名待签到');
    await expect(phone.top).toContainText(/全国掼蛋团体邀请赛.*已报名：6队/);
  });
});

test('a sign-up whose line breaks is made once, or can be made again, and opens the door', async ({
  phone,
  control,
}) => {
  await phone.startAs(captain, control);
  await phone.open('/live-tournament-details-page', { matchId: openPairs });
  await phone.tap('报名');
  await signDeclaration(phone);
  const submit = async () => {
    await phone.tap('报名');
    await phone.tap('添加参赛同伴');
    await phone.page.getByRole('button', { name: '选择' }).first().tap();
    await phone.tap('提交报名');
  };
  await control.setFault('hall matchSignup', { reply: 'failure' });
  await submit();
  await phone.shows('网络异常，请稍后重试');
  // Above, the sign-up itself fails; here its answer goes missing. Submitting once more then finds
  // the team signed up already, instead of entering it twice.
  await control.setFault('hall matchSignup', { reply: 'lost' });
  await phone.tap('提交报名');
  await phone.shows('您已报名');
  await phone.isAt('/live-tournament-details-page');
  await phone.shows('已报名待签到');

  await control.goToNextHour(openPairs);
  await phone.tap('签到');
  await phone.isAt('/live-tournament-sign-in-page');
  const staff = await phone.another('b');
  await staff.startAs(referee, control);
  // This phone keeps its line, so the check itself takes it off the ticket's page.
  await staff.scan(await control.ticket(openPairs, captain));
  await phone.isAt('/live-tournament-details-page');
  await phone.shows('等待分配座位');
});

test('a match with a password opens for whoever knows it, and asks no second time', async ({ phone, control }) => {
  await phone.startAs(captain, control);
  await choose(phone, '老友双人赛');
  const password = phone.page.getByLabel('密码');
  await password.fill('123456');
  await phone.tap('确认');
  await phone.shows('密码错误');
  await password.fill('246810');
  await phone.tap('确认');
  await phone.isAt('/live-tournament-details-page');
  await phone.tell('back');
  await phone.isAt('/live-tournament-page');
  await phone.page.getByText('老友双人赛').last().tap();
  await phone.isAt('/live-tournament-details-page');
  // This follows the arrival on the match's page, since a count of zero could also hold before
  // anything has opened.
  await expect(password).toHaveCount(0);
});

/** Takes the line away from one phone while others have theirs, and gives it back. */
async function line(phone: Phone) {
  const devtools = await phone.page.context().newCDPSession(phone.page);
  // Minus one means no throttling, so that offline alone differs between calls.
  const speed = { latency: 0, downloadThroughput: -1, uploadThroughput: -1 };
  return (offline: boolean) => devtools.send('Network.emulateNetworkConditions', { offline, ...speed });
}
