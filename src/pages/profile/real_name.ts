import { HttpApi } from '../../api/http_api.ts';
import { KtFaceUtil } from '../../common/device.ts';
import { RealAuth } from '../../common/enums.ts';
import { logger } from '../../common/logger.ts';
import type { View } from '../../common/view.ts';
import { KtRouter } from '../../navigation/router.ts';
import { ApiError } from '../../net/api_error.ts';

/** How far the user is with proving the name. */
export const realNameState = (realAuth: number | null): string => states[realAuth ?? 0] ?? '未认证';

const states: Record<number, string> = {
  [RealAuth.inReview]: '审核中',
  [RealAuth.refused]: '审核未通过',
  [RealAuth.proved]: '已认证',
};

type Person = { idType: number; realName: string; idCard: string };

/**
 * The face service reports to the server, which decides. Why a check failed is for the log alone. `onMissing` runs where
 * the phone has no such service.
 */
export async function verifyFace(view: View, person: Person, onMissing: () => void): Promise<void> {
  const { idType, realName, idCard } = person;
  try {
    const metaInfo = await KtFaceUtil.getMetaInfos();
    if (!metaInfo) return onMissing();
    const check = await HttpApi.getFacialRecognitionVerifyCertifyId(idType, realName, idCard, metaInfo);
    const { certify_id: certifyId, verify_key: verifyKey } = check;
    if (!certifyId || !verifyKey) throw new Error('no certify id');
    if (!view.mounted) return;
    await KtFaceUtil.verify(certifyId);
    if (!view.mounted) return;
    await HttpApi.getFacialRecognitionVerifyResult({ ...person, certifyId, verifyKey });
  } catch (e) {
    logger.error('实名认证 e: ', e);
    if (!(e instanceof ApiError && e.isRefusal && (await isProved(view)))) throw new ApiError(-1, '实名认证失败');
  }
  if (view.mounted) void KtRouter.goFacialRecognitionVerifySuccessPage();
}

/** A face may have passed before, and the answer got lost with the line. Then no other is checked. */
const isProved = (view: View) =>
  HttpApi.getUserInfo(view).then(
    ({ real_auth }) => real_auth === RealAuth.proved,
    () => false,
  );

/** `photo` is the address of the passport's uploaded picture. */
export async function submitPassport(view: View, { realName, idCard }: Person, photo: string): Promise<void> {
  await HttpApi.submitPassportInfo(realName, idCard, photo);
  if (view.mounted) void KtRouter.goWaitForReviewPage();
}
