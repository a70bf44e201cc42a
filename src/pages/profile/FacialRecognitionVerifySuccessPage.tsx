import { RealNameResult } from './RealNameResult.tsx';

export default function FacialRecognitionVerifySuccessPage() {
  return <RealNameResult text="实名认证成功" />;
}
