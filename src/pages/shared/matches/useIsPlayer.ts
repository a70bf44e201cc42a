import { HttpApi } from '../../../api/http_api.ts';
import { isYes, SignupStatus } from '../../../common/enums.ts';
import { ManageSelfMatchPlayerEvent } from '../../../common/events.ts';
import { useKtEvent } from '../../../navigation/hooks.ts';
import type { MatchDetailsProvider } from '../../../state/match.ts';
import { useHolderValue } from '../../../state/useHolder.ts';
import { useLoaded } from '../../../ui/useLoaded.ts';
import { usePolling } from '../../../ui/usePolling.ts';

const { signedUp, signingIn, signedIn, signInClosed, over } = SignupStatus;
const playing: unknown[] = [signedUp, signingIn, signedIn];

/**
 * Whether the user plays in a match that its page keeps up to date: whoever does leaves it to others to run it, unless they
 * have missed the sign-in. Of who is out again, or when all is over, only the server knows whether they still count. Undefined
 * as long as nobody has said.
 */
export function useIsPlayer(match: MatchDetailsProvider) {
  const status = useHolderValue(match, ({ signupStatus }) => signupStatus);
  const hasNoRound = useHolderValue(match.scoreboard, ({ ownTeam }) => ownTeam !== null && !ownTeam.rounds?.length);
  const entry = useLoaded(() => HttpApi.getHasSignup(match.matchId), { key: status });
  useKtEvent(ManageSelfMatchPlayerEvent, () => void entry.load());
  const isIn = playing.includes(status);
  const isAbsent = status === signInClosed || (status === over && hasNoRound);
  // That somebody is out, the hall may know sooner than the server.
  const isDoubtful = !isIn && !isAbsent && isYes(entry.data);
  usePolling((isStart) => void (!isStart && isDoubtful && entry.load()), { isCalm: true });
  const isKnown = entry.data !== undefined;
  return {
    isPlayer: isIn || (!isAbsent && (isKnown ? isYes(entry.data) : undefined)),
    isSettled: !entry.isComing,
  };
}
