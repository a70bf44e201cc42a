/*
 * Fills the shared result page with the picture and words for a document that awaits its review.
 */
import { RealNameResult } from './RealNameResult.tsx';

export default function WaitForReviewPage() {
  return <RealNameResult picture="img_wait_for_review" text="身份信息上传成功，等待审核中..." />;
}
