import { platform } from '../platform/index.ts';
import { AskAgainEvent, KtEvent } from './events.ts';

/**
 * Asks once more for what couldn't be had, whatever the reason: after about 2, 4, 8 and 16 seconds, then every half minute, and
 * at once when the line gets better. `failures` says how often it has failed in a row. A whole hall may have been refused in the
 * same moment, so chance spreads its phones, and in the background none asks. Answers how to let it be.
 */
export function askLater(failures: number, ask: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const wait = (seconds: number) => {
    clearTimeout(timer);
    if (platform.app.resumed) timer = setTimeout(ask, Math.min(seconds, 30) * (750 + Math.random() * 500));
  };
  wait(2 ** failures);
  const stopFollowing = platform.app.onResumedChange(() => wait(2));
  const stopListening = whenLineIsBetter(ask);
  return () => {
    clearTimeout(timer);
    stopFollowing();
    stopListening();
  };
}

/** A phone in the background may change its network, too, and asks for nothing. Answers how to let it be. */
export const whenLineIsBetter = (ask: () => void): (() => void) =>
  KtEvent.on(AskAgainEvent, () => platform.app.resumed && ask()).cancel;
