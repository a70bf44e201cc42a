/*
 * Walks through the pages for devices, passwords and phone numbers in a browser, with the server's
 * answers replaced by spies on `HttpApi`. `open` pushes a page on the same `stack` that the pages
 * navigate with, so a test can follow where a tap leads. Every test starts logged in with one
 * fixed number; account holders and the storage in `phone.stored` are shared with the pages and
 * are changed directly to set up a case.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { decode } from '../../models/fields.ts';
import { UserDeviceData } from '../../models/replies.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Path } from '../../navigation/routes.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { UserAuthInfo, UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { button, logIn, openApp, toasted } from '../../ui/open_app.tsx';
import AccountSafePage from './AccountSafePage.tsx';
import AllDevicesPage from './AllDevicesPage.tsx';
import ChangePasswordPage from './ChangePasswordPage.tsx';
import ForgetPasswd from './ForgetPasswd.tsx';
import InputVcode from './InputVcode.tsx';
import SetNewPasswordPage from './SetNewPasswordPage.tsx';
import SetNewPhoneNumPage from './SetNewPhoneNumPage.tsx';

const phone = openApp({
  pages: {
    '/account-safe-page': AccountSafePage,
    '/all-devices-page': AllDevicesPage,
    '/change-password-page': ChangePasswordPage,
    '/set_new_password_page': SetNewPasswordPage,
    '/input-vcode': InputVcode,
    '/set-new-phone-num-page': SetNewPhoneNumPage,
    '/forget-passwd': ForgetPasswd,
    '/setting-page': () => <p>设置</p>,
  },
});

const sendSmsCode = vi.spyOn(HttpApi, 'sendSmsCode').mockResolvedValue(null);

beforeEach(() => {
  logIn({ area_code: '86', tel: '13800000001' });
  // Forgets the calls but keeps the default answer set above, which the tests rely on.
  sendSmsCode.mockClear();
});
const open = (path: string, extra?: unknown) => stack.push({ kind: 'page', path, extra });

test('every device is listed once; this one stands apart and can not be removed', async () => {
  // Makes "own" the id of this device; stored texts carry the prefix `text:` before their JSON
  // form.
  phone.stored.set('device_id', 'text:"own"');
  // 26 devices in all, "own" first and then d1 to d25.
  const names = ['own', ...Array.from({ length: 25 }, (_, i) => `d${i + 1}`)];
  const list = vi.spyOn(HttpApi, 'getUserDeviceInfoList').mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 50)); // no server answers in the frame that asks
    return names.map((device_id) => decode(UserDeviceData, { device_id, device_brand: 'B', device_model: device_id }));
  });
  const remove = vi.spyOn(HttpApi, 'deleteUserDeviceInfo').mockImplementation(async (id) => {
    // The fake server forgets the device as well, so a fresh list would agree with the page.
    names.splice(names.indexOf(id), 1);
  });
  open('/all-devices-page');
  await expect.element(page.getByText('当前设备')).toBeVisible();
  const words = () => document.querySelector('[data-path="/all-devices-page"]')!.textContent;
  // The page's text comes without gaps between elements. "own" is followed directly by the next
  // heading, with no 移除 between, and d1 opens the list below it.
  await vi.waitFor(() => expect(words()).toMatch(/当前设备B own登录设备管理B d1移除B d2移除/));
  const scroller = document.querySelector('[data-path="/all-devices-page"] [class*=scroller]')!;
  // To the very end and back to the top, as 10,000 is cut to the greatest possible offset. Either
  // move could make a list load more or load again.
  for (const y of [10_000, 0]) {
    scroller.scrollTo(0, y);
    await new Promise((resolve) => setTimeout(resolve, 200));
  }
  // One request has to do for the whole list, or devices would appear twice.
  expect(list).toHaveBeenCalledTimes(1);
  await button('移除').first().click();
  await button('确认').click();
  await vi.waitFor(() => expect(words()).toMatch(/登录设备管理B d2移除/));
  expect(remove).toHaveBeenCalledExactlyOnceWith('d1');
});

test.each([
  [{ os_name: 'web', browser_name: null }, '确定要移除此设备？'],
  [{ os_name: 'android', device_brand: null, device_model: null }, '确定要移除此设备？'],
  [{ os_name: 'android', device_brand: null, device_model: 'X1' }, '确定要移除“X1”？'],
])('the question about %o is: %s', async (device, question) => {
  // Each row overrides the fields that could name the device. Without a usable name the question
  // speaks of "this device"; a model alone, as in X1, is enough to be quoted.
  const devices = [decode(UserDeviceData, { device_id: 'd1', ...device })];
  vi.spyOn(HttpApi, 'getUserDeviceInfoList').mockResolvedValue(devices);
  open('/all-devices-page');
  await button('移除').click();
  await expect.element(page.getByRole('dialog')).toHaveTextContent(question);
});

test('who has no password yet is led to the first one, whatever the nickname', async () => {
  // The nickname is marked as set while nothing is said of a password, so a page that took the one
  // for the other would lead to the wrong place.
  logIn({ tel: '13800000001', area_code: '86', is_set_nickname: 1 });
  open('/account-safe-page');
  await button('修改密码').click();
  await button('确认').click();
  await expect.element(page.getByText('验证码已发送至 +86 13800000001')).toBeVisible();
  // The code goes to the account's own number, without anything being typed.
  expect(sendSmsCode).toHaveBeenCalledExactlyOnceWith('86', '13800000001', '2');
  stack.pop();
  // Changed in the holder while the page is open: the same button must now lead to the page for
  // changing a password.
  read(UserInfoProvider).setHasPassword(true);
  await button('修改密码').click();
  await expect.element(page.getByText('请点击获取6位数验证码')).toBeVisible();
});

test('a code has been sent once the server says so', async () => {
  // Refuses once; the second tap falls back to the default answer and succeeds.
  sendSmsCode.mockRejectedValueOnce(new ApiError(-1, '发送过于频繁'));
  open('/change-password-page');
  await button('获取验证码').click();
  await toasted('发送过于频繁');
  await expect.element(page.getByText('请点击获取6位数验证码')).toBeVisible();
  await button('获取验证码').click();
  await expect.element(page.getByText('短信验证码已发送，请填写6位数验证码')).toBeVisible();
});

test('the sixth digit opens the next page, and none is left behind', async () => {
  open('/change-password-page');
  // Exact, because a label is otherwise matched by any part of it, and longer ones may contain
  // these words.
  const field = page.getByLabelText('验证码', { exact: true });
  await field.fill('12345');
  await expect.element(page.getByRole('alert')).toHaveTextContent('请输入6位验证码');
  // No button is tapped: the sixth digit alone moves on, and the code travels as the `extra` of
  // the next page.
  await field.fill('123456');
  await vi.waitFor(() => expect(stack.topPage).toMatchObject({ path: '/set_new_password_page', extra: '123456' }));
  // The page below is still mounted, so it must have cleared its field and message for whoever
  // comes back.
  await expect.element(field).toHaveValue('');
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

test('the calling code of the next login is that of the account, whatever was tried for a new number', async () => {
  vi.spyOn(KtRouter, 'goCountryCodePage').mockResolvedValue({ tag: 'X', name: '中国香港', code: '852' });
  // Picks +852 on the given page and returns what the storage then holds as calling code. The
  // country page is stubbed and answers at once.
  const choose = async (path: Path) => {
    open(path, '123456');
    await button('+86').click();
    await expect.element(button('+852')).toBeVisible();
    return phone.stored.get('area_code');
  };
  // Logged in, the choice concerns the new number only and nothing is stored.
  expect(await choose('/set-new-phone-num-page')).toBeUndefined();
  // Without a login the same choice is kept for the next one.
  read(UserAuthInfo).clear();
  expect(await choose('/forget-passwd')).toBe('text:"852"');
});

const rule = '至少包含字母、数字、特殊符号中的2种，长度为6-12位';
test.each([
  ['', '', ['请输入新密码', '再次输入新密码']],
  ['abcdef', 'abcdef', [rule, rule]],
  ['abc123', 'abc124', ['确认密码与新密码不一致']],
  ['abc123', 'abc123', []],
])('new password "%s", again "%s"', async (password, again, messages) => {
  // Spying again on a method returns the mock it already has, so the reset is needed to drop the
  // calls of an earlier row.
  const save = vi.spyOn(HttpApi, 'forgotPasswd').mockReset().mockResolvedValue();
  open('/set_new_password_page', '123456');
  await page.getByLabelText('请输入新密码').fill(password);
  await page.getByLabelText('再次输入新密码').fill(again);
  await button('提交').click();
  if (messages.length) {
    // Alerts are read in page order, so the first message belongs to the upper field. With
    // "abc123" and "abc124" there is just one, from the lower field.
    await vi.waitFor(() =>
      expect(
        page
          .getByRole('alert')
          .all()
          .map((one) => one.element().textContent),
      ).toEqual(messages),
    );
    expect(save).not.toHaveBeenCalled();
    return;
  }
  // Exact, because the title of the password page begins with the same word and would match before
  // the settings page is there.
  await expect.element(page.getByText('设置', { exact: true })).toBeVisible();
  // Area code and number are those of the login before each test; the SMS code is the `extra` the
  // page was opened with.
  const account = { areaCode: '86', phoneNumber: '13800000001', smsCode: '123456' };
  expect(save).toHaveBeenCalledExactlyOnceWith({ ...account, newPasswd: 'abc123' });
});
