import { HttpApi } from '../../../api/http_api.ts';
import { isYes, SignupStatus } from '../../../common/enums.ts';
import { ManageSelfMatchPlayerEvent } from '../../../common/events.ts';
import { useKtEvent } from '../../../navigation/hooks.ts';
import type { MatchDetailsProvider } from '../../../state/match.ts';
import { useHolderValue } from '../../../state/useHolder.ts';
import { useLoaded } from '../../../ui/useLoaded.ts';
import { usePolling } from '../../../ui/usePolling.ts';

const { signedUp, signingIn, signedIn } = SignupStatus;
const playing: unknown[] = [signedUp, signingIn, signedIn];

/**
 * Whether the user plays in a match that its page keeps up to date: whoever does leaves it to others to run it. Of who is out
 * again, or when all is over, only the server knows whether they still count. Undefined as long as nobody has said.
 */
export function useIsPlayer(match: MatchDetailsProvider) {
  const status = useHolderValue(match, ({ signupStatus }) => signupStatus);
  const entry = useLoaded(() => HttpApi.getHasSignup(match.matchId), { key: status });
  useKtEvent(ManageSelfMatchPlayerEvent, () => void entry.load());
  usePolling((isStart) => void (isStart || entry.load()), { isCalm: true });
  const isKnown = entry.data !== undefined;
  return {
    isPlayer: playing.includes(status) || (isKnown ? isYes(entry.data) : undefined),
    isSettled: isKnown || entry.isSettled,
  };
}
