import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import type { UserInfo } from '../../models/account.ts';
import { StackHost } from '../../navigation/host.tsx';
import { providePages } from '../../navigation/page_loader.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { fakePlatform } from '../../platform/fake.ts';
import { UserAuthInfo, UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import FacialRecognitionVerifyPage from './FacialRecognitionVerifyPage.tsx';
import FacialRecognitionVerifySuccessPage from './FacialRecognitionVerifySuccessPage.tsx';
import InputFacialRecognitionVerifyPage from './InputFacialRecognitionVerifyPage.tsx';
import '../../ui/theme.css';

const verify = vi.fn();
fakePlatform({ face: { init: async () => {}, getMetaInfos: async () => 'meta', verify } });
providePages({
  '/main': async () => ({ default: () => null }),
  '/input-facial-recognition-verify-page': async () => ({ default: InputFacialRecognitionVerifyPage }),
  '/facial-recognition-verify-page': async () => ({ default: FacialRecognitionVerifyPage }),
  '/facial-recognition-verify-success-page': async () => ({ default: FacialRecognitionVerifySuccessPage }),
} as never);
createRoot(document.body.appendChild(document.createElement('div'))).render(<StackHost />);
stack.push({ kind: 'page', path: '/main' });

const toast = vi.spyOn(KtToast, 'showToast');
const certify = vi.spyOn(HttpApi, 'getFacialRecognitionVerifyCertifyId');
const decide = vi.spyOn(HttpApi, 'getFacialRecognitionVerifyResult');

const know = (user: Partial<UserInfo>) => read(UserInfoProvider).initData(user as UserInfo);

beforeEach(async () => {
  while (stack.pop());
  await vi.waitFor(() => expect(stack.drawn).toHaveLength(1));
  read(UserAuthInfo).initData({ user_id: 7, user_token: 'T' } as UserInfo);
  know({ mname: '安娜', id_card: '3201' });
  vi.clearAllMocks();
  verify.mockReset();
  certify.mockResolvedValue({ real_name: null, id_card: null, certify_id: 'C', verify_key: 'K' });
  decide.mockResolvedValue({} as UserInfo);
});

const prove = async () => {
  KtRouter.goRealNamePage();
  await page.getByRole('button', { name: '去认证' }).click();
};

test('the server decides about a face, with what the check began with', async () => {
  await prove();
  await expect.element(page.getByText('实名认证成功')).toBeVisible();
  const person = { idType: 1, realName: '安娜', idCard: '3201' };
  expect(decide).toHaveBeenCalledExactlyOnceWith({ ...person, certifyId: 'C', verifyKey: 'K' });
  expect(stack.pages.map(({ path }) => path)).toEqual(['/main', '/facial-recognition-verify-success-page']);
});

test.each<[string, () => unknown, string]>([
  ['a check without a key', () => certify.mockResolvedValue({ certify_id: 'C' } as never), ''],
  ['a service that fails', () => verify.mockRejectedValue(new Error('no camera')), 'face'],
  ['a face that does not pass', () => decide.mockRejectedValue(new ApiError(-1, '人脸核验未通过')), 'face, server'],
])('%s is told in the same words, and everything typed still there', async (_, goWrong, reached) => {
  goWrong();
  await prove();
  await vi.waitFor(() => expect(toast.mock.calls).toEqual([['实名认证失败']]));
  expect([verify.mock.calls.length && 'face', decide.mock.calls.length && 'server'].filter(Boolean).join(', ')).toBe(
    reached,
  );
  await expect.element(page.getByLabelText('证件号码')).toHaveValue('3201');
});

test('who leaves the form during the check has proved nothing', async () => {
  let close = () => {};
  verify.mockReturnValue(
    new Promise<void>((resolve) => {
      close = resolve;
    }),
  );
  await prove();
  await vi.waitFor(() => expect(verify).toHaveBeenCalled());
  stack.pop();
  close();
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect([decide.mock.calls, toast.mock.calls, stack.entries.length]).toEqual([[], [], 1]);
});

test('only a passport needs a picture, which stays while another document is looked at', async () => {
  know({ id_type: 3, mname: '安娜', id_card: 'E1', id_photo: '' });
  const submit = vi.spyOn(HttpApi, 'submitPassportInfo').mockRejectedValue(new ApiError(-1, '系统繁忙'));
  await prove();
  await expect.element(page.getByRole('alert')).toHaveTextContent('请上传身份证明文件');
  stack.pop();
  know({ id_type: 3, mname: '安娜', id_card: 'E1', id_photo: 'assets/images/logo.png' });
  KtRouter.goRealNamePage();
  const choose = async (before: string, after: string) => {
    await page
      .getByRole('button', { name: `证件类型 ${before}` })
      .last()
      .click();
    await page.getByRole('option', { name: after }).last().click(); // the former menu may still fade
  };
  await choose('护照', '港澳台');
  await expect.element(page.getByText('护照信息').last()).not.toBeVisible();
  await choose('港澳台', '护照');
  await page.getByRole('button', { name: '去认证' }).last().click();
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith('系统繁忙'));
  expect(submit).toHaveBeenCalledExactlyOnceWith('安娜', 'E1', 'assets/images/logo.png');
});

test('the record follows the review; only what was refused can be sent again', async () => {
  know({ real_auth: 2, id_type: 3 });
  KtRouter.goRealNamePage();
  const again = page.getByRole('button', { name: '重新提交' });
  await expect.element(page.getByText('审核中')).toBeVisible();
  await expect.element(again).not.toBeInTheDocument();
  know({ real_auth: 3, id_type: 3, real_auth_memo: '照片不清晰' });
  await expect.element(page.getByText('照片不清晰')).toBeVisible();
  await again.click();
  await expect.element(page.getByRole('button', { name: '去认证' })).toBeVisible();
  expect(stack.pages).toHaveLength(2);
});
