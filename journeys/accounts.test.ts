/*
 * Follows accounts from registering to their end: logging in by password and by code, a forgotten
 * password, a new number, a proved name. The tests act through the phone as a user does, and use
 * control to read the codes that were sent, to look at the people, and to make answers late or
 * lose them. A code is asked for on the screen first, then read with sentCode, and wrong gives one
 * that surely differs. The helpers for the login page all end in hasTab, which waits until the
 * tabs have come to rest.
 */
import type { Control } from '../dev/control.ts';
import { expect, type Phone, test } from './fixtures.ts';

/** One of the people that every world begins with. */
const known = { tel: '13800000001', passwd: 'pemvo123' };

/** What the phone of that number has received last. */
const sentCode = async (control: Control, tel: string) =>
  (await control.smsCodes()).findLast(({ number }) => number.endsWith(tel))!.code;

/**
 * A fixed code might happen to be the right one, so there are two: '482913' gives '000000', and
 * '000000' gives '111111'.
 */
const wrong = (code: string) => (code === '000000' ? '111111' : '000000');

/**
 * Returns only when the tab for codes, which the page opens with, is selected and at rest, so that
 * a caller can type or change tabs at once.
 */
async function openLogin(phone: Phone) {
  await phone.tap('我的');
  await phone.tap('手机号码登录/注册');
  await hasTab(phone, '验证码登录');
}

async function chooseTab(phone: Phone, name: string) {
  await phone.top.getByRole('tab', { name }).tap();
  await hasTab(phone, name);
}

/** While the tabs glide, both forms are there. */
async function hasTab(phone: Phone, name: string) {
  // Both conditions are needed: the tab is marked as selected, and only one login button is left.
  // While two forms are there, a field would match twice, and Playwright refuses to act on that.
  await expect(phone.top.getByRole('tab', { name, selected: true })).toBeVisible();
  await expect(phone.button('登录')).toHaveCount(1);
}

// The steps share one phone and one account, so they need this order: each later login uses the
// number and password that were set before. The password is abc123 until the last step makes it
// neu456.
test('a new user registers, chooses a nickname, and comes back by password, by code and with a new password', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const tel = '13912345678';
  await phone.start();
  await openLogin(phone);
  await phone.tap('点击注册');

  await test.step('a number that is taken gets no code', async () => {
    await phone.field('手机号').fill(known.tel);
    await phone.field('密码').fill('abc123');
    await phone.tap('获取验证码');
    await phone.shows('该手机号码已注册');
    await expect(phone.field('手机号')).toHaveValue(known.tel);
    await expect(phone.field('密码')).toHaveValue('abc123');
  });

  await test.step('a wrong code is refused, and everything typed still there', async () => {
    await phone.field('手机号').fill(tel);
    await phone.tap('获取验证码');
    // The countdown shows that the request for a code went through. Only then is it read, since
    // sentCode fails when there is none.
    await phone.shows(/秒重新获取/);
    await phone.field('验证码').fill(wrong(await sentCode(control, tel)));
    await phone.tap('注册');
    // The terms were not ticked yet, so the app asks for consent first. Accepting also ticks the
    // box, as the end of this step checks.
    await phone.tap('同意并接受');
    await phone.shows('验证码错误');
    await expect(phone.field('手机号')).toHaveValue(tel);
    await expect(phone.field('密码')).toHaveValue('abc123');
    await expect(page.getByRole('checkbox')).toBeChecked();
  });

  await test.step('the right code leads to the sheet for the nickname', async () => {
    // No new code was asked for: the wrong attempt has not used up the first one.
    await phone.field('验证码').fill(await sentCode(control, tel));
    await phone.tap('注册');
    await phone.shows('完善个人资料');
    // Going back must not close the sheet, for its field is filled right after.
    await phone.tell('back');
    // With three characters the length is within 2 to 16, so only the space makes this name wrong.
    await phone.field('用户名').fill('a b');
    await phone.tap('保存');
    await expect(page.getByRole('alert')).toHaveText('用户名长度为2～16个字，支持中英文、数字');
    await phone.field('用户名').fill('掼蛋新手');
    await phone.tap('保存');
    await phone.hides('完善个人资料');
    // The newest person stands last in the list.
    expect((await control.people()).at(-1)).toMatchObject({ tel, mnick: '掼蛋新手' });
  });

  await test.step('by password', async () => {
    await phone.tell('logOut');
    await chooseTab(phone, '手机号登录');
    // The number outlives the logout, so that this step and the next need not type it again.
    await expect(phone.field('手机号')).toHaveValue(tel);
    // One digit off the password that was registered; what was typed has to stay after the
    // refusal.
    await phone.field('密码').fill('abc124');
    await phone.tap('登录');
    await phone.shows('手机号码或密码错误');
    await expect(phone.field('密码')).toHaveValue('abc124');
    await phone.field('密码').fill('abc123');
    await phone.tap('登录');
    await expect(phone.button('首页')).toBeVisible();
  });

  await test.step('by code', async () => {
    await phone.tell('logOut');
    await chooseTab(phone, '验证码登录');
    await phone.tap('获取验证码');
    await phone.shows(/秒重新获取/);
    const code = await sentCode(control, tel);
    // A wrong code at login leaves the right one valid, just as when registering.
    await phone.field('验证码').fill(wrong(code));
    await phone.tap('登录');
    await phone.shows('验证码错误');
    await phone.field('验证码').fill(code);
    await phone.tap('登录');
    await expect(phone.button('首页')).toBeVisible();
  });

  // Here the code takes the place of the old password, which is not asked for. The login that
  // follows uses the new one.
  await test.step('with a new password', async () => {
    await phone.tell('logOut');
    await phone.tap('忘记密码');
    await phone.field('密码').fill('neu456');
    await phone.tap('获取验证码');
    await phone.shows(/秒重新获取/);
    await phone.field('验证码').fill(await sentCode(control, tel));
    await phone.tap('提交');
    await chooseTab(phone, '手机号登录');
    await phone.field('密码').fill('neu456');
    await phone.tap('登录');
    await expect(phone.button('首页')).toBeVisible();
  });
});

test('a password on a new device leads to the code, with the number kept', async ({ phone }) => {
  const { page } = phone;
  await phone.start();
  await openLogin(phone);
  await chooseTab(phone, '手机号登录');
  // Neither number nor consent is given yet, and the missing number is what the app complains
  // about.
  await phone.tap('登录');
  await phone.shows('请输入手机号码');
  await phone.field('手机号').fill('+86 138-0000 0001'); // as it is copied from the contacts
  await phone.field('密码').fill(known.passwd);
  await page.getByRole('checkbox').tap();
  await phone.tap('登录');
  await phone.shows('检测到在新的设备上登录，需要验证账号安全');
  await phone.tap('确认');
  await hasTab(phone, '验证码登录');
  // The country code, the hyphen and the space are gone: '+86 138-0000 0001' has become
  // 13800000001.
  await expect(phone.field('手机号')).toHaveValue(known.tel);
});

test('however often the button is tapped, one request leaves', async ({ phone, control }) => {
  const { page } = phone;
  let requests = 0;
  page.on('request', (request) => {
    if (request.url().includes('passwdLogin')) requests++;
  });
  // The answer takes 4 seconds, while the four taps below take about 4 × 350 = 1400 ms. So they
  // all fall into the time in which the first request is still open.
  await control.setFault('passwdLogin', { delay: 4000 });
  await phone.start();
  await openLogin(phone);
  await chooseTab(phone, '手机号登录');
  await phone.field('手机号').fill(known.tel);
  // Not this person's password, so the refusal on the screen shows when the answer has come, and
  // the requests are counted after that.
  await phone.field('密码').fill('abc123');
  await page.getByRole('checkbox').tap();
  // Taps too far apart for a double tap. The page counts the time itself, however busy the machine is.
  await phone.button('登录').evaluate(async (element: HTMLElement) => {
    for (let i = 0; i < 4; i++) {
      element.click();
      await new Promise((resolve) => setTimeout(resolve, 350));
    }
  });
  await phone.shows('手机号码或密码错误');
  expect(requests).toBe(1);
});

test('a calling code is picked from the list and remembered', async ({ phone, control }) => {
  const { page } = phone;
  await phone.start();
  await openLogin(phone);
  await phone.tap('+86');
  await phone.tap(/新加坡/);
  await expect(phone.button('+65')).toBeVisible();
  // A reload drops whatever the page held only in memory, so the calling code must have been
  // stored.
  await page.reload();
  await openLogin(phone);
  await expect(phone.button('+65')).toBeVisible();
  await phone.tap('点击注册');
  await phone.field('手机号').fill('81234567');
  await phone.tap('获取验证码');
  await phone.shows(/秒重新获取/);
  // The list must have exactly this one entry, with the calling code chosen at login used for
  // registering, too.
  expect(await control.smsCodes()).toMatchObject([{ number: '+65 81234567' }]);
});

test('an account is given up with a code that had to be sent again', async ({ phone, control }) => {
  const { page } = phone;
  // Installed before the app starts, so that its countdown runs on the clock that the test can
  // move.
  await page.clock.install();
  await phone.startAs(known.tel, control);
  await expect(phone.button('我的')).toBeVisible();
  const extra = { source: '6', areaCode: '86', phoneNum: known.tel };
  await phone.open('/input-vcode', extra);
  await phone.shows(/秒重新获取/);
  // Ends the countdown without a real minute of waiting, after which the button for a new code can
  // be tapped.
  await page.clock.fastForward(60_000);
  await phone.tap('获取验证码');
  await phone.shows(/秒重新获取/);
  // Read only after the second request, since sentCode takes the latest code.
  const code = await sentCode(control, known.tel);
  await phone.field('验证码').fill(wrong(code));
  // No button was tapped: this page sends the code as soon as its field is full.
  await phone.shows('验证码错误');
  await phone.field('验证码').fill(code);
  await hasTab(phone, '验证码登录');
  // The login page alone would prove no more than a logout; the person must also be gone from the
  // back end.
  expect((await control.people()).map(({ tel }) => tel)).not.toContain(known.tel);
  await phone.tell('back');
  await phone.tap('我的');
  await expect(phone.button('手机号码登录/注册')).toBeVisible();
});

test('a code typed on its own page opens the way to a new password', async ({ phone, control }) => {
  await phone.start();
  await openLogin(phone);
  await phone.tap('忘记密码');
  await phone.field('手机号').fill(known.tel);
  await phone.tap('获取验证码');
  await phone.shows(/秒重新获取/);
  const extra = { source: '2', areaCode: '86', phoneNum: known.tel };
  // Opened directly with the number it is for. The code that was asked for on the page before is
  // the one typed here.
  await phone.open('/input-vcode', extra);
  await phone.field('验证码').fill(await sentCode(control, known.tel));
  await phone.shows(`请为账号 +86 ${known.tel} 设置新的密码`);
  // Breaks both parts of the rule: three characters instead of 6 to 12, and digits only instead of
  // two kinds.
  await phone.field('密码').fill('123');
  await phone.tap('确定修改');
  await phone.shows('至少包含字母、数字、特殊符号中的2种，长度为6-12位');
  await phone.field('密码').fill('neu456');
  await phone.tap('确定修改');
  await expect(phone.top.getByRole('tab', { name: '手机号登录' })).toBeVisible();
});

test('a player moves to a new number and a new password, and comes back with them alone', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  // The number the player has, one that somebody else has, and the one the player moves to.
  const [old, taken, next] = ['13800000001', '13800000002', '13700000007'];
  await phone.startAs(old, control);
  await phone.tap('我的');
  await phone.tap('设置');

  await test.step('the number, after a wrong code and one that is taken', async () => {
    // The button's text begins with this label and goes on with the number, hence the pattern.
    await phone.tap(/^手机号/);
    await phone.tap('更换手机号');
    await phone.shows(`验证码已发送至 +86 ${old}`);
    // The first code proves the old number, and a second one, sent to the new number, proves that.
    const code = await sentCode(control, old);
    await phone.field('验证码').fill(wrong(code));
    await phone.shows('验证码错误');
    await phone.field('验证码').fill(code);
    await phone.field('手机号').fill(taken);
    await phone.tap('下一步');
    await phone.shows('该手机号码已注册');
    await phone.field('手机号').fill(next);
    await phone.tap('下一步');
    await phone.shows(`验证码已发送至 +86 ${next}`);
    await phone.field('验证码').fill(await sentCode(control, next));
    await phone.shows('已绑定手机号');
    await expect(phone.top.getByText(`+86 ${next}`)).toBeVisible();
    await phone.tell('back');
  });

  await test.step('the password, whose code is only looked at in the end', async () => {
    await phone.tap('修改密码');
    await phone.tap('获取验证码');
    await phone.shows(/秒重新获取/);
    const code = await sentCode(control, next);
    // The wrong code gets as far as the submit button here, so both rounds fill the whole form.
    // The first ends in a refusal that leaves the password typed; the second succeeds and has no
    // message to wait for.
    for (const typed of [wrong(code), code]) {
      await phone.field('验证码').fill(typed);
      await phone.field('请输入新密码').fill('neu456');
      await phone.field('再次输入新密码').fill('neu456');
      await phone.tap('提交');
      if (typed === code) break;
      await phone.shows('验证码错误');
      await expect(phone.field('请输入新密码')).toHaveValue('neu456');
      await phone.tell('back');
    }
    await expect(phone.button(/^手机号/)).toHaveText(`手机号+86 ${next}`);
  });

  await test.step('out, and in again', async () => {
    await phone.tap('退出账号');
    await phone.tap('确认');
    await chooseTab(phone, '手机号登录');
    await expect(phone.field('手机号')).toHaveValue(next);
    await page.getByRole('checkbox').tap();
    // The old password is tried first: it must no longer work with the new number.
    await phone.field('密码').fill('pemvo123');
    await phone.tap('登录');
    await phone.shows('手机号码或密码错误');
    await phone.field('密码').fill('neu456');
    await phone.tap('登录');
    await expect(phone.button('南风知意')).toBeVisible();
  });
});

test('a face proves the name that a match asks for', async ({ phone, control }) => {
  await phone.startAs('13800000004', control);
  await phone.open('/match-create-page', { creatorId: 1001, matchLevel: 2, isTest: false });
  // Used twice: before the name is proved it leads to the proof, and afterwards on to the page
  // that creates the match.
  const choose = () => phone.button('单人积分赛').first().tap();
  await choose();
  await phone.tap('去认证');
  await phone.field('真实姓名').fill('安娜');
  await phone.field('证件号码').fill('320106199001011234');
  // The check fails first and then passes. Name and document number are typed only once, so the
  // form must keep them after the failure.
  for (const [outcome, message] of [
    ['核验未通过', '实名认证失败'],
    ['核验通过', '实名认证成功'],
  ]) {
    await phone.tap('去认证');
    await phone.tap(outcome);
    await phone.shows(message);
  }
  await phone.tap('完成');
  await choose();
  await phone.isAt('/create-match-index-page');
});

test('what has been done counts although the answer gets lost, and a code put right meanwhile is sent', async ({
  phone,
  control,
}) => {
  const tel = '13800000004';
  // Matches the messages for a failed request and for a login that has ended. Neither may appear
  // in these steps.
  const isMissing = /请求失败|请重新登录/;
  // The operation's type is taken from setFault itself, so a name that it does not know is a type
  // error.
  const lose = (operation: Parameters<Control['setFault']>[0]) => control.setFault(operation, { reply: 'lost' });
  /** Whoever comes back from another app asks for news, with the login that has just ended. */
  const lookAway = async () => {
    await phone.tell('resumed', false);
    await phone.tell('resumed', true);
  };
  await phone.startAs(tel, control);
  await phone.tap('我的');
  await phone.tap('设置');

  await test.step('a new password', async () => {
    await lose('forgotPasswd');
    // Keeps the login that follows the change waiting for 3 seconds, which leaves time to look
    // away meanwhile.
    await control.setFault('passwdLogin', { heldBack: 3000 });
    await phone.tap('修改密码');
    await phone.tap('获取验证码');
    await phone.shows(/秒重新获取/);
    await phone.field('验证码').fill(await sentCode(control, tel));
    await phone.field('请输入新密码').fill('neu456');
    await phone.field('再次输入新密码').fill('neu456');
    await phone.tap('提交');
    // Waits until the app has begun to log in again. Coming back before that would not meet the
    // old login at the awkward moment.
    await expect.poll(async () => (await control.look()).journal.map(({ what }) => what)).toContain('passwdLogin');
    await lookAway();
    await phone.isAt('/setting-page');
    await phone.hides(isMissing);
  });

  await test.step('a proved face', async () => {
    // The answer with the result is lost, yet the page must still come to report success.
    await lose('getFacialRecognitionVerifyResult');
    await phone.open('/input-facial-recognition-verify-page');
    await phone.field('真实姓名').fill('南风');
    await phone.field('证件号码').fill('320106199001011234');
    await phone.tap('去认证');
    await phone.tap('核验通过');
    await phone.shows('实名认证成功');
    await phone.hides(isMissing);
  });

  await test.step('the end of the account, whose first code was wrong', async () => {
    // Makes the answer to the wrong code slow, so that the code can be put right while that
    // request is still open.
    await control.setFault('removeAccount', { delay: 3000 });
    await phone.open('/cancel-account-page');
    await phone.tap('确认', '/cancel-account-page');
    await phone.shows('确定要注销账号吗？');
    await phone.tap('确认');
    await phone.shows(/秒重新获取/);
    const code = await sentCode(control, tel);
    await phone.field('验证码').fill(wrong(code));
    // Back to three digits, as somebody does who corrects a typing error; the field then becomes
    // full a second time.
    await phone.field('验证码').fill(code.slice(0, 3));
    await lose('removeAccount');
    await phone.field('验证码').fill(code);
    // Asks the back end, not the screen: the account has to be gone even though the app never got
    // the answer.
    await expect.poll(async () => (await control.people()).map((one) => one.tel)).not.toContain(tel);
    await lookAway();
    await hasTab(phone, '验证码登录');
    await phone.hides(isMissing);
    // After a logout the number stays in the field; after the end of the account it must not.
    await expect(phone.field('手机号')).toHaveValue('');
  });
});
