import { GameType, MatchStatus, RoundStatus, SignupStatus, TeamState } from '../../common/enums.ts';
import type { LiveSignUpData } from '../../models/staff.ts';
import type { MatchScoreboardProvider } from '../../state/match.ts';

export type Team = LiveSignUpData & {
  /** Its sign-up was cancelled since it came. */
  isCancelled?: boolean;
};

export type TeamAction = 'signIn' | 'cancelSignIn' | 'abstain' | 'cancelRegister';

type Scores = Pick<
  MatchScoreboardProvider,
  'matchStatus' | 'roundStatus' | 'currentRound' | 'currentGame' | 'signLefttime'
>;

/** Until the first score board has come, a match counts as running: then less can be done to its teams. */
export const hasStarted = ({ matchStatus }: Pick<Scores, 'matchStatus'>) => !MatchStatus.isWaiting(matchStatus);

/** How far a match is, as far as that matters at its door. */
export type Phase = { gameType: number; hasStarted: boolean; isEntryOpen: boolean };

/** The team has played, and plays no more. */
const isOut = ({ state }: Team) => state === TeamState.eliminated || state === TeamState.gaveUp;

/** The team doesn't play, or no more, for whatever reason. */
export const hasLeft = (team: Team) => isOut(team) || team.status === SignupStatus.withdrawn;

/** Those who have withdrawn or are out have been there, too. */
export const hasSignedIn = ({ status }: Team) => (status ?? 0) >= SignupStatus.signedIn;

/** What a referee can do with a team, as it and the match stand. */
export function teamActions(team: Team, { gameType, hasStarted, isEntryOpen }: Phase): TeamAction[] {
  if (isOut(team) || team.isCancelled) return [];
  if (team.status !== SignupStatus.signedIn) return isEntryOpen ? ['signIn', 'cancelRegister'] : [];
  if (!hasStarted) return ['cancelSignIn'];
  return GameType.isMulti(gameType) ? ['abstain'] : [];
}

/** Latecomers still get in: pairs and teams of four during the first deal, others in the first round. */
export function isEntryOpen(
  gameType: number,
  { roundStatus, currentRound, currentGame, signLefttime }: Scores,
): boolean {
  if (!GameType.isMulti(gameType)) return (signLefttime ?? 0) > 0;
  const isWaiting = roundStatus === RoundStatus.seated;
  const round = (currentRound ?? 0) + (isWaiting ? 1 : 0);
  return round <= 1 && (!GameType.isDuplicate(gameType) || (currentGame ?? 0) <= 1);
}

/** The place in the match comes before what became of the sign-up. */
export function teamState({ state, status, isCancelled }: Team): { text: string; color: string } {
  if (isCancelled) return { text: '已取消', color: 'var(--text-off)' };
  if (state === TeamState.eliminated) return { text: '已淘汰', color: 'var(--text-off)' };
  if (state === TeamState.gaveUp) return { text: '已弃权', color: 'var(--text-off)' };
  if (status === SignupStatus.signedIn) return { text: '已签到', color: '#2e985f' };
  if (status === SignupStatus.withdrawn) return { text: '已退赛', color: 'var(--text-off)' };
  return { text: '已报名', color: 'var(--text-soft)' };
}

/** For questions: several teams may look alike by one of the two. */
export const fullName = ({ team_id, team_members }: Team) =>
  `第${team_id}队（${(team_members ?? []).map(({ name }) => name ?? '--').join('、')}）`;
