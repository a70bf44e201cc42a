import { expect, test } from './fixtures.ts';

test('a back end that fails at the start is asked again when the user wants it', async ({ phone, control }) => {
  await control.setFault('getFunctionInfo', { reply: 'failure' });
  await phone.start();
  await expect(phone.page.getByText('当前网络异常，是否需要重试？')).toBeVisible();
  await control.setFault('getFunctionInfo', null);
  await phone.page.getByRole('button', { name: '重试' }).tap();
  await expect(phone.page.getByRole('button', { name: '我的' })).toBeVisible();
});
