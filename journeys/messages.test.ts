/*
 * Follows system messages from the bell to their settled state, once for a request and once for an
 * invitation. In the first journey two phones share one venue: one decides the request, and the
 * other must find it settled without having done anything. In the second, the call that records
 * the answer is made to fail, so the same message has to be answered twice. Both find a message by
 * the text of its row and take the grey of its link as the sign that it is settled.
 */
import { expect, openPairs, type Phone, test } from './fixtures.ts';

/**
 * Only the start of the accessible name is fixed. The visible text is the count alone: '' at
 * first, '1' after one request.
 */
const bell = (phone: Phone) => phone.button(/^消息/);
const row = (phone: Phone, text: string) => phone.top.getByRole('button', { name: text });
/** It needs nothing more from the user. */
const isSettled = (phone: Phone, text: string) =>
  expect(row(phone, text).getByText('查看详情')).toHaveCSS('color', 'rgb(140, 140, 140)');

test('a request is noticed, decided and settled for everybody who runs the venue', async ({ phone, control }) => {
  const other = await phone.another('b');
  await phone.startAs('13800000002', control);
  await other.startAs('13800000001', control);
  const { page } = phone;
  await expect(bell(phone)).toHaveText('');
  await control.sendRequests(100001, 1);
  // The world picks who asks, so the name is read from its newest message.
  const name = (await control.latestMessages())[0].ext!.user_name!;
  await expect(bell(phone)).toHaveText('1');
  await expect(bell(other)).toHaveText('1');

  await bell(phone).tap();
  // Waiting begins before the tap, or a quick answer could be missed.
  const role = page.waitForResponse(/getCommunityDetail/);
  await row(phone, name).tap();
  await role;
  await phone.tap('前往审核');
  const application = page.locator('[class*=card]').filter({ hasText: name }).last();
  await application.getByRole('button', { name: '同意' }).tap();
  await expect(application).toContainText('已处理，已加入');
  await phone.tap('返回');
  await isSettled(phone, name);

  await bell(other).tap();
  await row(other, name).tap();
  await other.shows('已处理');
  await other.tap('返回');
  await isSettled(other, name);
});

test('whoever is invited runs the zone from the answer on, although its way was cut half-way', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const answer = async (text: string) => {
    await phone.tap(text);
    await phone.tap('确认');
  };
  await control.sendSamples('13800000004', 'an invitation to run a zone', 'as usual', 1, openPairs);
  await phone.startAs('13800000004', control);
  await bell(phone).tap();
  await row(phone, '成为赛区管理员').tap();
  await phone.tap('赛区详情');
  await expect(phone.button('加入赛区')).toBeVisible();
  await phone.tap('返回');

  // The fault stays until it is set to null, so the first answer fails and the second gets
  // through.
  await control.setFault('setSystemMessageRecord', { reply: 'failure' });
  await answer('接受');
  // An empty status element wouldn't do: /./ asks for at least one character.
  await expect(page.getByRole('status').getByText(/./).first()).toBeVisible();
  await control.setFault('setSystemMessageRecord', null);
  await answer('接受');
  await phone.shows('恭喜您，您已成为');
  await isSettled(phone, '成为赛区管理员');
  await row(phone, '成为赛区管理员').tap();
  await phone.shows('已处理');
  await phone.tap('赛区详情');
  // Before the answer this page offered to join the zone; now it offers what its managers do.
  await expect(phone.button('创建赛事')).toBeVisible();
});
