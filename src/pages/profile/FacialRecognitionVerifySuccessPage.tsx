/*
 * Fills the shared result page with the picture and words for a proved name.
 */
import { RealNameResult } from './RealNameResult.tsx';

export default function FacialRecognitionVerifySuccessPage() {
  return <RealNameResult picture="img_upload_success" text="实名认证成功" />;
}
