import type { Locator, Page } from '@playwright/test';
import type { Control } from '../dev/control.ts';
import { expect, test } from './fixtures.ts';

/** One of the people that every world begins with. */
const known = { tel: '13800000001', passwd: 'pemvo123' };

/** What is covered or swiped away is still there, but can't be reached. */
const reachable = (page: Page, found: Locator) => found.and(page.locator(':not([inert] *)'));
const field = (page: Page, name: string) => reachable(page, page.getByLabel(name, { exact: true }));
const button = (page: Page, name: string | RegExp) => reachable(page, page.getByRole('button', { name, exact: true }));
const tap = (page: Page, name: string | RegExp) => button(page, name).tap();

/** What the phone of that number has received last. */
const sentCode = async (control: Control, tel: string) =>
  (await control.smsCodes()).findLast(({ number }) => number.endsWith(tel))!.code;

const wrong = (code: string) => (code === '000000' ? '111111' : '000000');

async function openLogin(page: Page) {
  await tap(page, '我的');
  await tap(page, '手机号码登录/注册');
  await isAt(page, '验证码登录');
}

async function chooseTab(page: Page, name: string) {
  await reachable(page, page.getByRole('tab', { name })).tap();
  await isAt(page, name);
}

/** While the tabs glide, both forms are there. */
async function isAt(page: Page, tab: string) {
  await expect(reachable(page, page.getByRole('tab', { name: tab, selected: true }))).toBeVisible();
  await expect(button(page, '登录')).toHaveCount(1);
}

test('a new user registers, chooses a nickname, and comes back by password, by code and with a new password', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const tel = '13912345678';
  await phone.start();
  await openLogin(page);
  await tap(page, '点击注册');

  await test.step('a number that is taken gets no code', async () => {
    await field(page, '手机号').fill(known.tel);
    await field(page, '密码').fill('abc123');
    await tap(page, '获取验证码');
    await expect(page.getByText('该手机号码已注册')).toBeVisible();
    await expect(field(page, '手机号')).toHaveValue(known.tel);
    await expect(field(page, '密码')).toHaveValue('abc123');
  });

  await test.step('a wrong code is refused, and everything typed still there', async () => {
    await field(page, '手机号').fill(tel);
    await tap(page, '获取验证码');
    await expect(page.getByText(/秒重新获取/)).toBeVisible();
    await field(page, '验证码').fill(wrong(await sentCode(control, tel)));
    await tap(page, '注册');
    await tap(page, '同意并接受');
    await expect(page.getByText('验证码错误')).toBeVisible();
    await expect(field(page, '手机号')).toHaveValue(tel);
    await expect(field(page, '密码')).toHaveValue('abc123');
    await expect(page.getByRole('checkbox')).toBeChecked();
  });

  await test.step('the right code leads to the sheet for the nickname', async () => {
    await field(page, '验证码').fill(await sentCode(control, tel));
    await tap(page, '注册');
    await expect(page.getByText('完善个人资料')).toBeVisible();
    await phone.tell('back');
    await field(page, '用户名').fill('a b');
    await tap(page, '保存');
    await expect(page.getByRole('alert')).toHaveText('用户名长度为2～16个字，支持中英文、数字');
    await field(page, '用户名').fill('掼蛋新手');
    await tap(page, '保存');
    await expect(page.getByText('完善个人资料')).toBeHidden();
    expect((await control.people()).at(-1)).toMatchObject({ tel, mnick: '掼蛋新手' });
  });

  await test.step('by password', async () => {
    await phone.tell('logOut');
    await chooseTab(page, '手机号登录');
    await expect(field(page, '手机号')).toHaveValue(tel);
    await field(page, '密码').fill('abc124');
    await tap(page, '登录');
    await expect(page.getByText('手机号码或密码错误')).toBeVisible();
    await expect(field(page, '密码')).toHaveValue('abc124');
    await field(page, '密码').fill('abc123');
    await tap(page, '登录');
    await expect(button(page, '首页')).toBeVisible();
  });

  await test.step('by code', async () => {
    await phone.tell('logOut');
    await chooseTab(page, '验证码登录');
    await tap(page, '获取验证码');
    await expect(page.getByText(/秒重新获取/)).toBeVisible();
    const code = await sentCode(control, tel);
    await field(page, '验证码').fill(wrong(code));
    await tap(page, '登录');
    await expect(page.getByText('验证码错误')).toBeVisible();
    await field(page, '验证码').fill(code);
    await tap(page, '登录');
    await expect(button(page, '首页')).toBeVisible();
  });

  await test.step('with a new password', async () => {
    await phone.tell('logOut');
    await tap(page, '忘记密码');
    await field(page, '密码').fill('neu456');
    await tap(page, '获取验证码');
    await expect(page.getByText(/秒重新获取/)).toBeVisible();
    await field(page, '验证码').fill(await sentCode(control, tel));
    await tap(page, '提交');
    await chooseTab(page, '手机号登录');
    await field(page, '密码').fill('neu456');
    await tap(page, '登录');
    await expect(button(page, '首页')).toBeVisible();
  });
});

test('a password on a new device leads to the code, with the number kept', async ({ phone }) => {
  const { page } = phone;
  await phone.start();
  await openLogin(page);
  await chooseTab(page, '手机号登录');
  await tap(page, '登录');
  await expect(page.getByText('请输入手机号码')).toBeVisible();
  await field(page, '手机号').fill('+86 138-0000 0001'); // as it is copied from the contacts
  await field(page, '密码').fill(known.passwd);
  await page.getByRole('checkbox').tap();
  await tap(page, '登录');
  await expect(page.getByText('检测到在新的设备上登录，需要验证账号安全')).toBeVisible();
  await tap(page, '确认');
  await isAt(page, '验证码登录');
  await expect(field(page, '手机号')).toHaveValue(known.tel);
});

test('however often the button is tapped, one request leaves', async ({ phone, control }) => {
  const { page } = phone;
  let requests = 0;
  page.on('request', (request) => {
    if (request.url().includes('passwdLogin')) requests++;
  });
  await control.setFault('passwdLogin', { delay: 4000 });
  await phone.start();
  await openLogin(page);
  await chooseTab(page, '手机号登录');
  await field(page, '手机号').fill(known.tel);
  await field(page, '密码').fill('abc123');
  await page.getByRole('checkbox').tap();
  // Taps too far apart for a double tap. The page counts the time itself, however busy the machine is.
  await button(page, '登录').evaluate(async (element: HTMLElement) => {
    for (let i = 0; i < 4; i++) {
      element.click();
      await new Promise((resolve) => setTimeout(resolve, 350));
    }
  });
  await expect(page.getByText('手机号码或密码错误')).toBeVisible();
  expect(requests).toBe(1);
});

test('a calling code is picked from the list and remembered', async ({ phone }) => {
  const { page } = phone;
  await phone.start();
  await openLogin(page);
  await tap(page, '+86');
  await page.getByRole('button', { name: '新加坡' }).tap();
  await expect(button(page, '+65')).toBeVisible();
  await page.reload();
  await openLogin(page);
  await expect(button(page, '+65')).toBeVisible();
});

test('an account is given up with a code that had to be sent again', async ({ phone, control }) => {
  const { page } = phone;
  await page.clock.install();
  await phone.startAs(known.tel, control);
  await expect(button(page, '我的')).toBeVisible();
  const extra = { source: '6', areaCode: '86', phoneNum: known.tel };
  await phone.open('/input-vcode', extra);
  await expect(page.getByText(/秒重新获取/)).toBeVisible();
  await page.clock.fastForward(60_000);
  await tap(page, '获取验证码');
  await expect(page.getByText(/秒重新获取/)).toBeVisible();
  const code = await sentCode(control, known.tel);
  await field(page, '验证码').fill(wrong(code));
  await expect(page.getByText('验证码错误')).toBeVisible();
  await field(page, '验证码').fill(code);
  await isAt(page, '验证码登录');
  expect((await control.people()).map(({ tel }) => tel)).not.toContain(known.tel);
  await phone.tell('back');
  await tap(page, '我的');
  await expect(button(page, '手机号码登录/注册')).toBeVisible();
});

test('a code typed on its own page opens the way to a new password', async ({ phone, control }) => {
  const { page } = phone;
  await phone.start();
  await openLogin(page);
  await tap(page, '忘记密码');
  await field(page, '手机号').fill(known.tel);
  await tap(page, '获取验证码');
  await expect(page.getByText(/秒重新获取/)).toBeVisible();
  const extra = { source: '2', areaCode: '86', phoneNum: known.tel };
  await phone.open('/input-vcode', extra);
  await field(page, '验证码').fill(await sentCode(control, known.tel));
  await expect(page.getByText(`请为账号 +86 ${known.tel} 设置新的密码`)).toBeVisible();
  await field(page, '密码').fill('123');
  await tap(page, '确定修改');
  await expect(page.getByText('至少包含字母、数字、特殊符号中的2种，长度为6-12位')).toBeVisible();
  await field(page, '密码').fill('neu456');
  await tap(page, '确定修改');
  await expect(reachable(page, page.getByRole('tab', { name: '手机号登录' }))).toBeVisible();
});

test('a player moves to a new number and a new password, and comes back with them alone', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const [old, taken, next] = ['13800000001', '13800000002', '13700000007'];
  await phone.startAs(old, control);
  await tap(page, '我的');
  await tap(page, '设置');

  await test.step('the number, after a wrong code and one that is taken', async () => {
    await tap(page, /^手机号/);
    await tap(page, '更换手机号');
    await expect(page.getByText(`验证码已发送至 +86 ${old}`)).toBeVisible();
    const code = await sentCode(control, old);
    await field(page, '验证码').fill(wrong(code));
    await expect(page.getByText('验证码错误')).toBeVisible();
    await field(page, '验证码').fill(code);
    await field(page, '手机号').fill(taken);
    await tap(page, '下一步');
    await expect(page.getByText('该手机号码已注册')).toBeVisible();
    await field(page, '手机号').fill(next);
    await tap(page, '下一步');
    await expect(page.getByText(`验证码已发送至 +86 ${next}`)).toBeVisible();
    await field(page, '验证码').fill(await sentCode(control, next));
    await expect(page.getByText('已绑定手机号')).toBeVisible();
    await expect(reachable(page, page.getByText(`+86 ${next}`))).toBeVisible();
    await phone.tell('back');
  });

  await test.step('the password, whose code is only looked at in the end', async () => {
    await tap(page, '修改密码');
    await tap(page, '获取验证码');
    await expect(page.getByText(/秒重新获取/).last()).toBeVisible();
    const code = await sentCode(control, next);
    for (const typed of [wrong(code), code]) {
      await field(page, '验证码').fill(typed);
      await field(page, '请输入新密码').fill('neu456');
      await field(page, '再次输入新密码').fill('neu456');
      await tap(page, '提交');
      if (typed === code) break;
      await expect(page.getByText('验证码错误').last()).toBeVisible();
      await expect(field(page, '请输入新密码')).toHaveValue('neu456');
      await phone.tell('back');
    }
    await expect(button(page, /^手机号/)).toHaveText(`手机号+86 ${next}`);
  });

  await test.step('out, and in again', async () => {
    await tap(page, '退出账号');
    await tap(page, '确认');
    await chooseTab(page, '手机号登录');
    await expect(field(page, '手机号')).toHaveValue(next);
    await page.getByRole('checkbox').tap();
    await field(page, '密码').fill('pemvo123');
    await tap(page, '登录');
    await expect(page.getByText('手机号码或密码错误')).toBeVisible();
    await field(page, '密码').fill('neu456');
    await tap(page, '登录');
    await expect(button(page, '南风知意')).toBeVisible();
  });
});

test('a face proves the name that a match asks for', async ({ phone, control }) => {
  const { page } = phone;
  await phone.startAs('13800000004', control);
  await phone.open('/match-create-page', { creatorId: 1001, matchLevel: 2, isTest: false });
  const choose = () => button(page, '单人积分赛').first().tap();
  await choose();
  await tap(page, '去认证');
  await field(page, '真实姓名').fill('安娜');
  await field(page, '证件号码').fill('320106199001011234');
  for (const [outcome, message] of [
    ['核验未通过', '实名认证失败'],
    ['核验通过', '实名认证成功'],
  ]) {
    await tap(page, '去认证');
    await page.getByRole('button', { name: outcome }).tap();
    await expect(page.getByText(message)).toBeVisible();
  }
  await tap(page, '完成');
  await choose();
  await expect(page.locator('[data-path="/create-match-index-page"]')).toBeVisible();
});
