import { AndroidHost } from './android_host.ts';
import { expect, test } from './fixtures.ts';

const tel = '13800000002';

test('inside the Android host a user signs in, is away for a while, and keeps the card of a venue', async ({
  phone,
  control,
  baseURL,
}) => {
  const { page } = phone;
  const host = new AndroidHost(page);
  await host.install(new URL(baseURL!).origin);
  const reachable = page.locator(':not([inert] *)');
  const tap = (name: string) => reachable.and(page.getByRole('button', { name, exact: true })).tap();
  const userIds = async () => (await control.hall()).userIds;
  await phone.start();
  await tap('同意并接受'); // the host has a store of its own
  await tap('我的');
  await tap('手机号码登录/注册');

  await test.step('the app makes room for the keyboard, and for no more of it than lies over the app', async () => {
    const login = page.locator('[data-path="/login"] > div').first();
    await host.tell('Keyboard', 'keyboardWillShow', { keyboardHeight: 324 });
    await expect(login).toHaveCSS('padding-bottom', '300px');
    await host.tell('Keyboard', 'keyboardWillHide');
    await expect(login).not.toHaveCSS('padding-bottom', '300px');
  });

  await test.step('the login goes through the host, and into the protected store', async () => {
    await expect(reachable.and(page.getByRole('tab', { name: '验证码登录', selected: true }))).toBeVisible();
    await expect(reachable.and(page.getByLabel('手机号', { exact: true }))).toHaveCount(1); // the tabs have come to rest
    await reachable.and(page.getByLabel('手机号', { exact: true })).fill(tel);
    await tap('获取验证码');
    await expect.poll(() => control.smsCodes()).toHaveLength(1);
    await reachable.and(page.getByLabel('验证码', { exact: true })).fill((await control.smsCodes())[0].code);
    await tap('登录');
    await tap('同意并接受');
    await expect.poll(userIds).toHaveLength(1);
    const tokens = [...host.stored.keys()].filter((key) => key.endsWith('token'));
    expect(tokens).toEqual([expect.not.stringMatching(/^token$/)]);
    expect(JSON.stringify(await control.look())).not.toContain('Anna’s phone');
  });

  await test.step('away, it lets go of the hall; back again, it is there', async () => {
    for (const event of ['pause', 'resume', 'pause']) await host.tell('App', event); // the first leaving doesn't count
    await expect.poll(userIds).toHaveLength(0);
    await host.tell('App', 'resume');
    await expect.poll(userIds).toHaveLength(1);
  });

  await test.step('a picture goes to the album, and the back key leads home and out', async () => {
    await phone.open('/community-business-card-page', 100_001);
    await tap('保存图片');
    await expect(page.getByText('图片已成功保存到相册')).toBeVisible();
    const saved = host.calls.find(({ methodName }) => methodName === 'savePicture')!.options;
    expect(
      Buffer.from(saved.data as string, 'base64')
        .subarray(1, 4)
        .toString(),
    ).toBe('PNG');
    await host.tell('App', 'backButton', { canGoBack: false });
    await expect(page.getByRole('button', { name: '保存图片' })).toHaveCount(0);
    for (let i = 0; i < 2; i++) await host.tell('App', 'backButton', { canGoBack: false });
    await expect.poll(() => host.calls.at(-1)!.methodName).toBe('exitApp');
  });

  expect(host.mistakes).toEqual([]);
});
