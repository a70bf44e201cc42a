import { useEffect, useRef, useState } from 'react';
import { pick } from '../../common/language.ts';
import { logger } from '../../common/logger.ts';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';

const wait = 60;

type Options = {
  /** The first code is on its way already. */
  autoStart?: boolean;
  /** Asks for a code, and answers whether one was sent. */
  onGetCode?: () => Promise<boolean>;
};

/** Asks for an SMS code, and for the next one only after a minute. */
export function KtCode({ autoStart = false, onGetCode }: Options) {
  const [endsAt, setEndsAt] = useState(() => (autoStart ? Date.now() + wait * 1000 : 0));
  const seconds = useSecondsLeft(endsAt);
  const asking = useRef(false);
  const getCode = async () => {
    if (!onGetCode || asking.current) return;
    asking.current = true;
    const isSent = await onGetCode().catch((e) => logger.error('getCode e : ', e));
    if (isSent) setEndsAt(Date.now() + wait * 1000);
    asking.current = false;
  };
  const isCounting = seconds > 0;
  return (
    <KtGestureDetector aria-disabled={isCounting} onTap={isCounting ? undefined : getCode}>
      <KtText color={isCounting ? 'var(--text-off)' : '#457ae5'} fontSize={13.33}>
        {isCounting
          ? pick(`${seconds}秒重新获取`, `${seconds}秒重新獲取`, `${seconds}s Resend Code`)
          : pick('获取验证码', '獲取驗證碼', 'Get Code')}
      </KtText>
    </KtGestureDetector>
  );
}

function useSecondsLeft(endsAt: number): number {
  const [, redraw] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => {
      redraw((count) => count + 1);
      if (!secondsUntil(endsAt)) clearInterval(timer);
    }, 1000);
    return () => clearInterval(timer);
  }, [endsAt]);
  // The first second is past before it can be read.
  return Math.min(secondsUntil(endsAt), wait - 1);
}

/** None, too, where more are left than there ever were: the clock has been set back. */
function secondsUntil(end: number): number {
  const left = Math.ceil((end - Date.now()) / 1000);
  return left > wait ? 0 : Math.max(0, left);
}
