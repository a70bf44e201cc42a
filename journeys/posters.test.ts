/*
 * Follows what is shared from one phone to another. In the first journey an organiser publishes a
 * match with a password, and the saved poster becomes the picture that a second phone scans. The
 * password read from that poster then opens the match from the venue, so each step needs what the
 * one before has left. The second journey shares the app itself.
 */
import { expect, test } from './fixtures.ts';

const [organiser, player] = ['13800000002', '13800000003'];

const published = 'a match is published, and its poster brings somebody there who comes in with the password on it';
test(published, { tag: '@android' }, async ({ phone: chen, control }) => {
  const guest = await chen.another('b');
  // Done before the organiser's app starts, so it finds the name proven from the outset.
  await control.proveName(organiser, '陈国华');
  await Promise.all([chen.startAs(organiser, control), guest.startAs(player, control)]);

  await test.step('the poster opens by itself', async () => {
    await chen.open('/community-detail-page', 100001);
    await chen.tap('创建赛事');
    await chen.tap('非复式双人组队赛');
    const form = chen.at('/create-match-index-page');
    await form.getByLabel('赛事名称').fill('元宵灯会双人赛');
    await form.getByRole('switch', { name: '密码房' }).tap();
    await form.getByLabel('输入密码').fill('150115');
    await form.getByText('发布赛事').tap();
    await chen.at('/create-match-preview-page').getByText('发布赛事').tap();
  });
  const poster = chen.page.getByRole('dialog', { name: '分享' });
  await expect(poster.getByText('元宵灯会双人赛')).toBeVisible();
  // White space between the digits is taken out: "150 115" becomes "150115", as it was typed.
  const password = (await poster.getByRole('paragraph').innerText()).replace(/\s/g, '');

  const picture = await test.step('it goes to the album', () => chen.savedBy('保存到本地'));

  // 600,000 ms are ten minutes.
  await control.moveClock(600_000); // the organiser's phone was ahead of the world, and with it the hours of the match
  await test.step('its code leads to the match', async () => {
    await guest.scan(picture);
    await expect(guest.at('/live-tournament-details-page').getByText('元宵灯会双人赛')).toBeVisible();
    // Leaves the match again, so that the next step has to enter it through the venue.
    await guest.tell('back');
  });

  await test.step('in the venue, the match asks for the password', async () => {
    await guest.open('/community-detail-page', 100001);
    // Part of the title is enough, and the page is named because others lie in the same stack.
    await guest.tap(/元宵/, '/community-detail-page');
    // What is typed comes from the poster, not from the form, so a poster with a wrong password
    // would fail here.
    await guest.page.getByRole('dialog', { name: '加入赛事' }).getByLabel('密码').fill(password);
    await guest.tap('确认');
    await expect(guest.button('报名', '/live-tournament-details-page')).toBeVisible();
  });
});

test('the app itself is passed on from the own tab', async ({ phone, control }) => {
  await phone.startAs(player, control);
  await phone.tap('我的');
  await phone.tap('分享APP');
  await phone.shows(/download\.html$/);
  await phone.tap('发送给好友');
  await phone.shows('分享成功');
});
