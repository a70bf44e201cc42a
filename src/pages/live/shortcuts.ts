import { GameType, MatchStatus, SignupStatus } from '../../common/enums.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';

/** What some people need at any time lies at the right edge of a match: their ticket, and the console of their own match. */
export function shortcutsOf(match: MatchDetailsProvider): { hasTicket: boolean; hasConsole: boolean } {
  const { matchStatus, signupStatus, isNeedSignIn, gameType, isCreator, isJudge } = match;
  return {
    hasTicket: matchStatus !== MatchStatus.over && signupStatus === SignupStatus.signedIn && Boolean(isNeedSignIn),
    hasConsole: gameType !== GameType.fourPersonIndividual && Boolean(isCreator && isJudge),
  };
}
