/*
 * Runs the real-name pages in a browser, with the phone's face check and the server calls replaced
 * by mocks. Each test logs in an account, goes through the router to the page that fits it and
 * then looks at the screen, the toasts, the calls made and the page stack. The defaults set before
 * each test describe a check that passes; a test changes just the answer it is about. Together
 * they cover success, failure, the passport offer, leaving early and the review.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import type { UserInfo } from '../../models/account.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { platform } from '../../platform/index.ts';
import { button, held, logIn, openApp, toast, toasted } from '../../ui/open_app.tsx';
import FacialRecognitionVerifyPage from './FacialRecognitionVerifyPage.tsx';
import FacialRecognitionVerifySuccessPage from './FacialRecognitionVerifySuccessPage.tsx';
import InputFacialRecognitionVerifyPage from './InputFacialRecognitionVerifyPage.tsx';

/**
 * Kept outside the fake phone so that tests can change its answer and count its calls.
 */
const verify = vi.fn();
openApp({
  phone: { face: { init: async () => {}, getMetaInfos: async () => 'meta', verify } },
  pages: {
    '/input-facial-recognition-verify-page': InputFacialRecognitionVerifyPage,
    '/facial-recognition-verify-page': FacialRecognitionVerifyPage,
    '/facial-recognition-verify-success-page': FacialRecognitionVerifySuccessPage,
  },
});

/**
 * The three server calls of the face check: one begins it, one asks for the verdict, one reads the
 * account.
 */
const certify = vi.spyOn(HttpApi, 'getFacialRecognitionVerifyCertifyId');
const decide = vi.spyOn(HttpApi, 'getFacialRecognitionVerifyResult');
const account = vi.spyOn(HttpApi, 'getUserInfo');

beforeEach(() => {
  // Has a name and number but no state of proof, so the router opens the form, already filled in.
  logIn({ mname: '安娜', id_card: '3201' });
  // Forgets the calls of earlier tests, which the exact counts below rely on.
  vi.clearAllMocks();
  // An answer given by one test, such as a rejection, would otherwise last into the next.
  verify.mockReset();
  certify.mockResolvedValue({ real_name: null, id_card: null, certify_id: 'C', verify_key: 'K' });
  decide.mockResolvedValue({} as UserInfo);
  // An account that is not proved: a check that fails has to stay failed. The outage test answers
  // with 4 instead and gets the success page.
  account.mockResolvedValue({ real_auth: 1 } as UserInfo);
});

/**
 * Opens whatever page the router picks for the account and presses the submit button there. It
 * returns after the click and not after the check, so the tests wait for the outcome themselves.
 */
const prove = async () => {
  KtRouter.goRealNamePage();
  await button('去认证').click();
};

test('the server decides about a face, with what the check began with', async () => {
  await prove();
  await expect.element(page.getByText('实名认证成功')).toBeVisible();
  // The type was never chosen: 1 is what the form falls back to for an account without one.
  const person = { idType: 1, realName: '安娜', idCard: '3201' };
  expect(decide).toHaveBeenCalledExactlyOnceWith({ ...person, certifyId: 'C', verifyKey: 'K' });
  // The form is no longer in the stack, so going back from the success page leads to the main
  // page.
  expect(stack.pages.map(({ path }) => path)).toEqual(['/main', '/facial-recognition-verify-success-page']);
});

test('a face that has passed before an outage proves the name, although no other is checked', async () => {
  // The server refuses to begin another check, yet the account below says 4; that state, and not
  // the refusal, has to decide.
  certify.mockRejectedValue(new ApiError(-1, '您已完成实名认证'));
  account.mockResolvedValue({ real_auth: 4 } as UserInfo);
  await prove();
  await expect.element(page.getByText('实名认证成功')).toBeVisible();
  expect(toast).not.toHaveBeenCalled();
});

// Each row holds a name, the step that goes wrong and how far the check should get. Without a key
// the face is not even looked at; a camera error ends it before the server is asked; a refused
// face has been through both.
test.each<[string, () => unknown, string]>([
  ['a check without a key', () => certify.mockResolvedValue({ certify_id: 'C' } as never), ''],
  ['a service that fails', () => verify.mockRejectedValue(new Error('no camera')), 'face'],
  ['a face that does not pass', () => decide.mockRejectedValue(new ApiError(-1, '人脸核验未通过')), 'face, server'],
])('%s is told in the same words, and everything typed still there', async (_, goWrong, reached) => {
  // Runs after the defaults of beforeEach and so replaces one of them.
  goWrong();
  await prove();
  // The whole list is compared: one toast, with these words and not the server's own.
  await vi.waitFor(() => expect(toast.mock.calls).toEqual([['实名认证失败']]));
  // A mock that was not called gives 0, which the filter drops. With the face checked and the
  // server not asked, the list ['face', 0] becomes "face".
  expect([verify.mock.calls.length && 'face', decide.mock.calls.length && 'server'].filter(Boolean).join(', ')).toBe(
    reached,
  );
  // The failure has left the form open with its number.
  await expect.element(page.getByLabelText('证件号码')).toHaveValue('3201');
});

test('where no face can be checked nobody has failed, and a passport is offered instead', async () => {
  // Null stands for a phone that cannot check faces, and it is given for a single call.
  vi.spyOn(platform.face, 'getMetaInfos').mockResolvedValueOnce(null);
  await prove();
  await expect.element(page.getByRole('dialog', { name: '实名认证' })).toHaveTextContent('暂时不能用该证件认证');
  await button('改用护照').click();
  await expect.element(page.getByText('护照信息')).toBeVisible();
  await expect.element(page.getByLabelText('真实姓名')).toHaveValue('安娜');
  // No toast, and no check begun at the server: the phone is asked before the server is.
  expect([toast.mock.calls, certify.mock.calls]).toEqual([[], []]);
});

test('who leaves the form during the check has proved nothing', async () => {
  // A promise the test settles by hand, so that the form can be left while the face check is still
  // running.
  const check = held<null>();
  verify.mockReturnValue(check.promise);
  await prove();
  await vi.waitFor(() => expect(verify).toHaveBeenCalled());
  stack.pop();
  check.resolve(null);
  // There is nothing to wait for when nothing should happen, so a short pause gives a late call or
  // toast the time to show itself.
  await new Promise((resolve) => setTimeout(resolve, 100));
  // No verdict asked for, no toast, and just the main page left.
  expect([decide.mock.calls, toast.mock.calls, stack.entries.length]).toEqual([[], [], 1]);
});

test('only a passport needs a picture, which stays while another document is looked at', async () => {
  logIn({ id_type: 3, mname: '安娜', id_card: 'E1', id_photo: '' });
  // Set up before the first visit, so the single call counted at the end also proves that the
  // attempt stopped by the alert sent nothing.
  const submit = vi.spyOn(HttpApi, 'submitPassportInfo').mockRejectedValue(new ApiError(-1, '系统繁忙'));
  await prove();
  await expect.element(page.getByRole('alert')).toHaveTextContent('请上传身份证明文件');
  stack.pop();
  // Has to come before the form is opened again, because the form takes its first values from the
  // account as it opens.
  logIn({ id_type: 3, mname: '安娜', id_card: 'E1', id_photo: 'assets/images/logo.png' });
  KtRouter.goRealNamePage();
  // The button's name contains the present choice, so a caller has to say what is chosen before as
  // well as after. The last match is taken, since the form closed earlier may still be in the
  // document.
  const choose = async (before: string, after: string) => {
    await page
      .getByRole('button', { name: `证件类型 ${before}` })
      .last()
      .click();
    await page.getByRole('option', { name: after }).last().click(); // the former menu may still fade
  };
  await choose('护照', '港澳台');
  // Still in the document but hidden, which is how the picture survives the change of type.
  await expect.element(page.getByText('护照信息').last()).not.toBeVisible();
  await choose('港澳台', '护照');
  await button('去认证').last().click();
  await toasted('系统繁忙');
  // The picture from the account arrives unchanged after the switch to another document and back.
  expect(submit).toHaveBeenCalledExactlyOnceWith('安娜', 'E1', 'assets/images/logo.png');
});

test('the record follows the review; only what was refused can be sent again', async () => {
  // State 2 is under review: the router opens the record for it and not the form.
  logIn({ real_auth: 2, id_type: 3 });
  KtRouter.goRealNamePage();
  // A locator searches anew each time it is used, so the same one serves for the button's absence
  // and for its later appearance.
  const again = button('重新提交');
  await expect.element(page.getByText('审核中')).toBeVisible();
  await expect.element(again).not.toBeInTheDocument();
  // The page is already open and is not opened again: the refusal and its remark have to arrive
  // through the account holder.
  logIn({ real_auth: 3, id_type: 3, real_auth_memo: '照片不清晰' });
  await expect.element(page.getByText('照片不清晰')).toBeVisible();
  await again.click();
  await expect.element(button('去认证')).toBeVisible();
  // The main page and the form: the record was replaced and not covered.
  expect(stack.pages).toHaveLength(2);
});
