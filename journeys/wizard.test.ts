/*
 * These journeys fill in the form of a match and disturb it on the way: answers get lost, a
 * request arrives late, the login expires, the app restarts, or a second person saves first. They
 * share one pattern. A fault or a rival change is arranged through control or a second phone, the
 * form is sent again, and then the pages are searched for what was typed and for a match that
 * exists once. Each test logs in for itself and builds on no other.
 */
import { DetailPageSourceType } from '../src/common/enums.ts';
import { expect, laterVenueMatch, type Phone, test } from './fixtures.ts';

test('a match is settled to the last detail, published once over a bad line, and found as it was settled', async ({
  phone: chen,
  control,
}) => {
  const guest = await chen.another('b');
  await control.proveName('13800000002', '陈国华');
  await Promise.all([chen.startAs('13800000002', control), guest.startAs('13800000001', control)]);

  await chen.open('/community-detail-page', 100001);
  await chen.tap('创建赛事');
  await chen.tap('非复式双人组队赛');
  const form = chen.at('/create-match-index-page');

  // Without a name it goes nowhere, and says why where the name belongs.
  await form.getByLabel('赛事名称').fill('');
  await form.getByRole('radio', { name: '超A赛' }).tap();
  await form.getByText('发布赛事').tap();
  // toBeVisible would also accept an alert that is scrolled out of sight. The form has to bring it
  // into view.
  await expect(form.getByRole('alert')).toBeInViewport();
  await form.getByLabel('赛事名称').fill('重阳双人赛');

  await form.getByLabel('赛事地址').fill('夫子庙大石坝街8号');
  await form.getByLabel('参赛人数上限').fill('16');
  await form.getByRole('button', { name: '总轮数 4 轮' }).tap();
  await form.getByRole('radio', { name: '3 轮' }).tap();
  await form.getByRole('button', { name: /^副数/ }).tap();
  await form.getByRole('radio', { name: '9副' }).tap();
  await form.getByText('增加奖项').tap();
  await form.getByLabel('奖品名称').fill('雨花茶');
  await form.getByText('保存', { exact: true }).tap();
  await form.getByRole('switch', { name: '隐藏选手名称' }).tap();

  // The first answer gets lost on its way, and so does the question whether there is such a match now.
  await form.getByText('发布赛事').tap();
  const preview = chen.at('/create-match-preview-page');
  await expect(preview.getByText('重阳双人赛')).toBeVisible();
  await control.setFault('createMatch', { reply: 'lost' });
  // Listened for before the tap, or the request could slip by unseen. Waiting for it afterwards
  // makes sure that createMatch has left before the question that follows it is made to fail.
  const sent = chen.page.waitForRequest(/createMatch/);
  await preview.getByText('发布赛事').tap();
  await sent;
  await control.setFault('getMatchManagementList', { reply: 'failure' });
  await chen.shows('请求失败');
  // null lifts a fault. Both must go before the second attempt, which is meant to succeed.
  await control.setFault('createMatch', null);
  await control.setFault('getMatchManagementList', null);

  // Everything is still there, and what is changed now counts, even the name.
  await chen.tell('back');
  await expect(form.getByLabel('赛事地址')).toHaveValue('夫子庙大石坝街8号');
  await form.getByLabel('参赛人数上限').fill('12');
  await form.getByLabel('赛事名称').fill('重阳登高双人赛');
  await form.getByText('发布赛事').tap();
  await preview.getByText('发布赛事').tap();
  const details = (phone: Phone) => phone.at('/live-tournament-details-page');
  await expect(details(chen).getByText('重阳登高双人赛')).toBeVisible();

  await guest.open('/community-detail-page', 100001);
  const match = guest.at('/community-detail-page').getByRole('button', { name: /重阳/ });
  // 重阳 is in the first name, 重阳双人赛, as well as in the later 重阳登高双人赛, so a match left over from the
  // first attempt would be counted too.
  await expect(match).toHaveCount(1);
  await match.tap();
  // The limit must be the 12 of the second attempt, not the 16 that went out with the first.
  for (const fact of ['夫子庙大石坝街8号', '0队/12队', /^3轮.*9副/])
    await expect(details(guest).getByText(fact).first()).toBeVisible();
  await details(guest).getByText('奖励', { exact: true }).tap();
  await expect(details(guest).getByText('雨花茶')).toBeVisible();
});

test('a match that was called failed is never made, however late its line comes', { tag: '@android' }, async ({
  phone,
  control,
}) => {
  await control.proveName('13800000002', '陈国华');
  await phone.startAs('13800000002', control);
  await phone.open('/community-detail-page', 100001);
  await phone.tap('创建赛事');
  await phone.tap('非复式双人组队赛');
  await phone.at('/create-match-index-page').getByText('发布赛事').tap();
  const publish = phone.at('/create-match-preview-page').getByText('发布赛事');
  // Counts the createMatch entries in the journal, not what a phone shows, so a match made behind
  // the page's back is found.
  const made = async () => (await control.look()).journal.filter(({ what }) => what === 'createMatch').length;
  // The promise's function runs at once, so this is replaced before anybody calls it. The empty
  // one only gives the variable a value until then.
  let comeBack = () => {};
  const line = new Promise<void>((resolve) => {
    comeBack = resolve;
  });
  // The first request waits for comeBack. The phone gives up on it, publishes again and succeeds,
  // and only then is the held one let go.
  await phone.hold('createMatch', line);
  await publish.tap();
  await phone.shows('请求失败');
  await publish.tap();
  await expect(phone.at('/live-tournament-details-page')).toBeVisible();
  comeBack();
  // Nothing on the page would tell that the late request has come to nothing. Counting without
  // this pause could miss a second match that was still on its way.
  await phone.page.waitForTimeout(1000);
  expect(await made()).toBe(1);
});

test('what is in the form outlives a slip of the finger, the login and the app, and is published once', async ({
  phone: chen,
  control,
}) => {
  const [tel, passwd] = ['13800000002', 'pemvo123'];
  await control.proveName(tel, '陈国华');
  await chen.startAs(tel, control);
  await chen.open('/community-detail-page', 100001);
  await chen.tap('创建赛事');
  const open = async () => {
    await chen.tap('非复式双人组队赛');
    await chen.isAt('/create-match-index-page');
  };
  await open();
  // An untouched form closes without a question. The one filled in below must ask, both on the
  // swipe from the edge and on 返回.
  await chen.tell('back');
  await chen.isAt('/match-create-page');

  await open();
  await chen.field('赛事名称').fill('重阳双人赛');
  await chen.swipe([3, 400], [330, 400]);
  await chen.shows('是否保留已填写的内容？');
  // Closing the question answers nothing and leaves the form open, so 返回 can bring it up again.
  await chen.tap('关闭');
  await chen.tap('返回');
  await chen.tap('保留');
  await chen.isAt('/match-create-page');
  await open();

  await control.expireLogin(tel);
  await chen.shows(/^您的登录信息已经过期/);
  await chen.tap('确认');
  await chen.top.getByRole('tab', { name: '手机号登录' }).tap();
  await chen.field('密码').fill(passwd);
  await chen.page.getByRole('checkbox').tap();
  await chen.tap('登录');

  const publish = async () => {
    await chen.tap('发布赛事', '/create-match-index-page');
    await chen.tap('发布赛事', '/create-match-preview-page');
  };
  // The name has by now outlived the closed form, its reopening and the new login.
  await expect(chen.field('赛事名称')).toHaveValue('重阳双人赛');
  await control.setFault('createMatch', { reply: 'lost' });
  const sent = chen.page.waitForRequest(/createMatch/);
  await publish();
  await sent;
  // Reloaded once the request is out but its answer lost: the app starts again without having
  // heard whether the match was made.
  await chen.page.reload();
  await control.setFault('createMatch', null);
  await expect(chen.field('赛事名称')).toHaveValue('重阳双人赛');
  await publish();
  await expect(chen.at('/live-tournament-details-page').getByText('重阳双人赛')).toBeVisible();

  // With the match published nothing is kept any more, so this start leads to the main page and
  // not back into the form.
  await chen.page.reload();
  await chen.isAt('/main');
  await chen.open('/community-detail-page', 100001);
  await expect(chen.top.getByRole('button', { name: /重阳/ })).toHaveCount(1);
  await chen.isAt('/community-detail-page');
});

test('a template of a form that came back after a start closes it, and the next one is another', async ({
  phone,
  control,
}) => {
  await control.proveName('13800000002', '陈国华');
  await phone.startAs('13800000002', control);
  await phone.open('/match-create-page', { creatorId: 100001, matchLevel: 3 });
  const fill = async (title: string) => {
    await phone.tap('非复式双人组队赛');
    // Any character will do. The address fills itself in, and waiting for it keeps the title from
    // being typed into a form that is still being prepared.
    await expect(phone.field('赛事地址')).toHaveValue(/./);
    await phone.field('赛事名称').fill(title);
  };
  await fill('周六双人赛');
  await phone.page.reload();
  await expect(phone.field('赛事名称')).toHaveValue('周六双人赛');
  const templates = phone.at('/match-template-page').getByText('修改模板');
  await phone.tap('存为模板');
  await phone.isAt('/match-template-page');
  await expect(templates.first()).toBeVisible();
  // count() doesn't wait, so the list must have appeared first, or this could be 0.
  const before = await templates.count();

  await phone.tap('创建模板');
  await fill('周日双人赛');
  await phone.tap('存为模板');
  await phone.isAt('/match-template-page');
  // One more than before: the second template was added and didn't overwrite the first.
  await expect(templates).toHaveCount(before + 1);
  await phone.tap('返回');
  await phone.isAt('/main');
});

test('two who run a venue change one match at once: each keeps what the other has changed, and is asked for what it needs', async ({
  phone: chen,
  control,
}) => {
  await control.setMatch(laterVenueMatch, { entry_count: 0, organizer: ['老城南掼蛋馆'] });
  const first = await chen.another('b');
  await Promise.all([chen.startAs('13800000002', control), first.startAs('13800000001', control)]);
  const details = '/live-tournament-details-page';
  // Both have the form open before either saves, so each starts from the same match and knows
  // nothing of the other's changes.
  for (const one of [chen, first]) {
    await one.open(details, { matchId: laterVenueMatch, source: DetailPageSourceType.edit });
    await one.tap('修改赛事', details);
    await one.isAt('/create-match-index-page');
  }
  const save = (one: Phone) => one.tap('修改赛事', '/create-match-index-page');
  const publish = (one: Phone) => one.tap('发布赛事', '/create-match-preview-page');

  await first.field('赛事名称').fill('重阳单人赛');
  await first.top.getByRole('switch', { name: '密码房' }).tap();
  await first.field('输入密码').fill('246810');
  await save(first);
  await publish(first);
  await expect(first.at(details).getByText('重阳单人赛').first()).toBeVisible();

  await chen.field('赛事地址').fill('瞻园路茶馆');
  // The form takes over the other's name and password room but not the password, so saving stops
  // until 陈国华 gives one. His own address must survive this.
  await save(chen);
  await chen.shows('请填写6位数字密码');
  await expect(chen.field('赛事名称')).toHaveValue('重阳单人赛');
  await expect(chen.field('赛事地址')).toHaveValue('瞻园路茶馆');
  await chen.field('输入密码').fill('135790');
  await save(chen);
  await publish(chen);
  await expect(chen.at(details).getByText('瞻园路茶馆').first()).toBeVisible();
  await first.open(details, { matchId: laterVenueMatch });
  for (const fact of ['重阳单人赛', '瞻园路茶馆'])
    for (const one of [chen, first]) await expect(one.at(details).getByText(fact).first()).toBeVisible();
});

test("developers try the form out for a venue and a zone that don't exist", async ({ phone, control }) => {
  await control.proveName('13800000002', '陈国华');
  await phone.startAs('13800000002', control);
  await phone.open('/params-test-page');
  for (const way of ['测试创建赛馆赛事', '测试创建赛区赛事']) {
    await phone.tap(way);
    await phone.tap('非复式双人组队赛');
    await phone.isAt('/create-match-index-page');
    // Two steps back pass the choice of a kind and end on the test page, where the next way
    // begins. as const keeps the paths literal for isAt's type.
    for (const below of ['/match-create-page', '/params-test-page'] as const) {
      await phone.tell('back');
      await phone.isAt(below);
    }
  }
});
