/*
 * Two journeys tap a venue through its life, while control arranges what the phones can't. In the
 * first, two phones act on one venue: the number that Anna's opening step reads from her page is
 * what 小鱼 later types and opens, and each step starts on the pages the one before left open, so
 * the steps can't be reordered or run alone. The second stretches a venue's texts, to see that a
 * long introduction scrolls to its end and that a match is published under the long name.
 */
import { expect, type Phone, test } from './fixtures.ts';

test.use({ isUnkind: true });

/**
 * Several pages can be in the document at once, each marked with its path. Looking things up
 * through the path keeps a check to the page that is meant.
 */
const detail = (phone: Phone) => phone.at('/community-detail-page');
const members = (phone: Phone) => phone.at('/community-manage-member-page');

const opened = 'a venue is opened, found, joined, run by two, left and closed, and both phones follow untouched';
test(opened, { tag: '@android' }, async ({ phone: anna, control }) => {
  const fish = await anna.another('b');
  await Promise.all([anna.startAs('13800000004', control), fish.startAs('13800000003', control)]);

  const venue = await test.step('Anna opens it, once, although the answer gets lost', async () => {
    await anna.tap('赛区赛馆');
    await anna.tap('跳过');
    await anna.tap('创建赛馆');
    await anna.pick('上传头像', 'public/assets/images/gameGd/head/7.png');
    await anna.tap('确定');
    await anna.tap('请选择所在地区');
    await anna.page.getByRole('option', { name: '西城区' }).tap();
    await anna.tap('确认');
    await anna.tap('换背景');
    await anna.tap('湖上清晨');
    await anna.tap('确认');
    await anna.tap('确认创建');
    await anna.shows('请阅读并同意《赛馆创建声明》');
    await anna.tap('我已阅读');
    // Set only now, after the tap that was refused for want of the declaration, so that it meets
    // the real request. 创建成功 must come although no answer did.
    await control.setFault('createCommunity', { reply: 'lost' });
    await anna.tap('确认创建');
    await anna.shows('创建成功');
    await anna.tap(/^我创建 Anna的赛馆.* 新$/);
    return (await detail(anna)
      .getByText(/^\d{6}$/)
      .textContent())!;
  });

  await test.step('小鱼 finds it by its number; she and somebody else are let in', async () => {
    // Somebody else's request goes in first. With 小鱼's it makes the 2 that both of Anna's buttons
    // show.
    await control.sendRequests(Number(venue), 1);
    await fish.open('/join-community-page');
    await fish.field('请输入6位数赛馆ID').fill(venue);
    await fish.tap('确认');
    await fish.tap('加入赛馆');
    await fish.tap('加入');
    await expect(detail(fish).getByRole('button', { name: '取消申请' })).toBeVisible();
    await anna.tap(/^赛馆管理\s*2$/);
    await anna.tap(/^赛馆成员审核\s*2$/);
    const requests = anna.at('/community-mumber-audit-page').locator('[class*=card]');
    await requests.filter({ hasText: '小鱼' }).getByRole('button', { name: '同意' }).tap();
    await expect(requests.filter({ hasText: '小鱼' })).toContainText('已处理，已加入');
    await expect(detail(fish).getByText('赛馆成员: 2/')).toBeVisible();
    // No filter is needed any more: a tap wants exactly one match, and 小鱼's card, once handled,
    // has no 同意 left.
    await requests.getByRole('button', { name: '同意' }).tap();
    await expect(detail(fish).getByText('赛馆成员: 3/')).toBeVisible();
    await anna.tell('back');
  });

  await test.step('小鱼 becomes an administrator, sends the other one away, and leaves', async () => {
    // The starting point: without it, the tap on 赛馆管理 below wouldn't prove that the new role
    // reached her open page.
    await expect(detail(fish).getByRole('button', { name: /^赛馆管理/ })).toHaveCount(0);
    await anna.tap('赛馆成员管理');
    await anna.tap('添加/删除管理员');
    await anna.page.getByRole('checkbox', { name: '小鱼' }).tap();
    await anna.tap('确定');
    await fish.tap(/^赛馆管理/);
    await fish.tap('赛馆成员管理');
    await members(fish).getByRole('button', { name: '删除' }).tap();
    await fish.tap('确认');
    // Looked up anew at each check, so it serves again after 小鱼 has left. A list of texts also
    // fixes their count and order: 10004 is Anna, 10003 小鱼.
    const numbers = members(anna).getByText(/^\d{5}$/);
    await expect(numbers).toHaveText(['10004', '10003']);
    await fish.tap('退出赛馆');
    await fish.tap('确认');
    await fish.shows('已退出赛馆');
    await expect(numbers).toHaveText(['10004']);
    await expect(fish.page.locator('[data-path^="/community"]')).toHaveCount(0);
  });

  await test.step('Anna closes it while 小鱼 looks at it again', async () => {
    await fish.open('/community-detail-page', Number(venue));
    await expect(detail(fish).getByRole('button', { name: '加入赛馆' })).toBeVisible();
    await anna.tell('back');
    await anna.tap('解散赛馆');
    await anna.tap('确认');
    await expect(detail(anna)).toHaveCount(0);
    // Her page still offers to join what is already closed, so the refusal has to come as an
    // answer to the request.
    await fish.tap('加入赛馆');
    await fish.tap('加入');
    await expect(detail(fish).getByText('该赛馆不存在或已解散')).toBeVisible();
  });
});

test("on a platform's first day somebody opens a venue with a long name and much to say, and holds a match", async ({
  phone: anna,
  control,
}) => {
  const tel = '13800000004';
  await control.goToFirstDay();
  await control.proveName(tel, '安娜');
  await anna.startAs(tel, control);
  await anna.open('/create-community-page');
  await anna.pick('上传头像', 'public/assets/images/gameGd/head/7.png');
  await anna.tap('确定');
  await anna.tap('请选择所在地区');
  // Confirmed without choosing an option, unlike in the first journey: what the picker starts with
  // must do.
  await anna.tap('确认');
  await anna.tap('我已阅读');
  await anna.tap('确认创建');
  await anna.shows('创建成功');

  const name =
    '江南水乡古镇文化交流协会掼蛋爱好者联合会直属第一示范活动中心暨青少年培训基地（南京市秦淮区夫子庙大石坝街分馆）';
  const lines = Array.from({ length: 60 }, (_, i) => `${i + 1}号`);
  const [{ id }] = (await control.circles()).circles;
  await anna.open('/submit-edit-community-page', id);
  await anna.field('赛馆名称').fill(name);
  await anna.field('赛馆简介').fill(lines.join('\n'));
  await anna.tap('提交修改');
  await anna.shows('修改成功');

  await anna.open('/community-detail-page', id);
  await anna.tap(/^简介/);
  const end = anna.page.getByText(/^1号[\s\S]*60号$/);
  await expect(end).toBeVisible();
  const { x, y } = (await end.boundingBox())!;
  // Read to the end means that the text's lower edge is no deeper than its box's, with one pixel
  // to spare for fractions. It must be false at first, or the swipes would prove nothing.
  const isRead = () =>
    end.evaluate(
      (text) => text.getBoundingClientRect().bottom <= text.parentElement!.getBoundingClientRect().bottom + 1,
    );
  expect(await isRead()).toBe(false);
  // One swipe moves the finger 230 pixels, from y + 250 to y + 20, which may not be enough for 60
  // lines. toPass repeats swipe and check together until the end is in sight.
  await expect(async () => {
    await anna.swipe([x + 20, y + 250], [x + 20, y + 20]);
    expect(await isRead()).toBe(true);
  }).toPass();
  await anna.tell('back');

  await anna.tap('创建赛事');
  await anna.tap('非复式双人组队赛');
  await anna.tap('发布赛事', '/create-match-index-page');
  await anna.tap('发布赛事', '/create-match-preview-page');
  await expect(anna.at('/live-tournament-details-page').getByText(`${name}赛事`).first()).toBeVisible();
});
