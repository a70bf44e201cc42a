import { MatchStatus, RoundStatus, SignupStatus, TableState, TeamState } from '../../common/enums.ts';
import { JoinTableFailCode, PBMatchLiveTeamResult } from '../../net/generated/messages.ts';
import type { MatchDetailsProvider, MatchScoreboardProvider } from '../../state/match.ts';
import type { GameModel } from './game_model.ts';
import { MatchState, PauseState, type TableHandlers } from './table_messages.ts';

/**
 * What is known of the match around a table, whoever told it. Whoever tells something replaces what was known of that, also
 * by "none", and leaves the rest. News make a new object: so whoever has asked can see whether some came meanwhile.
 */
export type Known = Readonly<{
  /** How far the match is: a `MatchState`, and the latest round that has begun. */
  state: number;
  round: number;
  /** When that ends, if nothing stands still until then. */
  end: number;
  /** Since when the match, or the own table, is paused, and when it goes on. */
  pause?: { since: number; until: number };
  /** The user has no table in this round, or it has ended the round. */
  isDone: boolean;
  /** How many tables still play. */
  tables: number;
  /** The code of the own seat: in the round that is played, or in the next one as soon as that is drawn. */
  seat: number;
  /** Nobody plays against the user at that seat. The table names it like any other. */
  hasBye: boolean;
  /** The next seats were drawn while the user was here: at a seat device, also whoever keeps the seat gets up. */
  isMoving: boolean;
  /** Why the user plays no more. */
  out?: 'eliminated' | 'gave up' | 'withdrawn';
  /** How the own team has done, up to its latest round. */
  result?: PBMatchLiveTeamResult;
}>;

const noSeat = { seat: 0, hasBye: false, isMoving: false };
export const nothing: Known = { state: -1, round: 0, end: 0, isDone: false, tables: 0, ...noSeat };

export const isPaused = ({ pause }: Known): boolean => pause !== undefined && Date.now() < pause.until;

/** The pause ends in these seconds, or has just ended. Another clock may be a little ahead, or behind. */
const isAboutToGoOn = ({ pause }: Known) => pause !== undefined && Math.abs(Date.now() - pause.until) < 2000;

/** So many seconds the match stays where it is. */
export const secondsLeft = (known: Known): number => (known.end + stoodStill(known) - Date.now()) / 1000;

const stoodStill = ({ pause }: Known) => (pause ? Math.min(Date.now(), pause.until) - pause.since : 0);

// What the table tells

/** Who hears it, at a table that has recorded it already. */
type User = Pick<GameModel, 'isSpectator' | 'isSelf' | 'hasBye'>;

/** What each message says of the match, by the name of its handler. */
export const tellers: {
  [K in keyof TableHandlers]?: (known: Known, message: Parameters<TableHandlers[K]>[0], user: User) => Known;
} = {
  onTableInfoMsg(known, info, { isSpectator, hasBye }) {
    const { round, unfinishedTableNum: tables } = info;
    const isDealt = !TableState.isHidden(info.state) && !hasBye();
    const before = isDealt || round > known.round ? begin(known, isDealt && !isSpectator) : known;
    const state = isDealt ? MatchState.playing : Math.max(MatchState.playing, info.matchState);
    const now = goOn(before, { ...stageOf(info, round), state }, { tables });
    // Whoever had a seat in this round, and only looks on, has lost it: the score board knows why.
    const isDone = info.state === TableState.finished || hasBye() || (isDealt && isSpectator && known.seat > 0);
    return pauseUntil({ ...now, isDone }, endOfPause(info.pauseState, info.pauseStateLeftTime));
  },

  onGameStartMsg: (known, { round }, { isSpectator }) => ({
    ...begin(known, !isSpectator),
    state: MatchState.playing,
    round,
  }),

  onFinalGameMsg: (known, { unfinishedTableNum: tables }) => ({ ...known, tables }),

  /** Whoever looks on hears of the team that is shown. */
  onMatchLiveTeamResultMsg(known, result, { isSpectator, isSelf }) {
    const { team, unfinishedTableNum: tables, nextRoundSidReal: seat } = result;
    const round = result.round || known.round; // where there is only one, it may not be counted
    const now = goOn(known, stageOf(result, round), { tables, seat });
    const out = reasons[team.state];
    if (round < known.round && !out) return now;
    const isOwn = !isSpectator || team.groups.some(({ uid }) => isSelf(uid));
    const own = { ...(team.rounds.length && { result: new PBMatchLiveTeamResult({ ...result, round }) }) };
    return { ...now, isDone: true, ...(isOwn && { ...own, out: out && (known.out ?? out) }) };
  },

  onMatchStateChangeNotifyMsg: (known, change) =>
    goOn(known, stageOf(change, change.currentRound), { seat: change.sidReal }),

  onMatchLiveTableNotifyMsg: (known, notice) =>
    goOn(known, stageOf(notice, notice.currentRound), { tables: notice.unfinishedTableNum }),

  onMatchLivePauseNotifyMsg: (known, { pauseState, leftTime }) => pauseUntil(known, endOfPause(pauseState, leftTime)),

  onOnlineNotifyMsg: (known) => ({ ...known, isDone: true, out: 'withdrawn' }),

  /** There is no table for the user: not yet, or no more. */
  onJoinTableFail(known, { code, startTime, currentTime, sidReal }) {
    const goesOn = pauseUntil(known, 0); // a pause is told again
    if (code === JoinTableFailCode.JoinTableFailCode_MatchNoExist) return { ...goesOn, state: MatchState.over };
    const before = known.state === MatchState.over ? nothing : goesOn; // it may begin anew
    // Asked again for a table that is late, the server names "now" as its hour. Nor does it always name the seat.
    const end = endAfter(before, Math.max(0, startTime - currentTime), 3);
    return { ...before, end, isDone: true, seat: sidReal || before.seat };
  },
};

const reasons: Record<number, Known['out']> = { [TeamState.eliminated]: 'eliminated', [TeamState.gaveUp]: 'gave up' };

/** Another deal or round is played. Whoever isn't in it for good keeps the last result. */
const begin = ({ out, result }: Known, isIn: boolean): Known => (out && !isIn ? { ...nothing, out, result } : nothing);

/** How far the match is, and for how many seconds more. News without a number are about the round of now. */
type Stage = { state: number; round: number; seconds: number };

const stageOf = (
  told: { matchState: number; matchStateTimeEnd: number; currentTime: number },
  round: number,
): Stage => ({ state: told.matchState, round, seconds: told.matchStateTimeEnd - told.currentTime });

/**
 * The rounds of a match and their parts follow each other, but nobody has promised to tell them in this order: what comes
 * late is old.
 */
function goOn(known: Known, { state, seconds, ...stage }: Stage, news: Partial<Known>, tolerance = 3): Known {
  const round = stage.round || known.round;
  const isOld = round < known.round || (round === known.round && state < known.state);
  if (isOld) return known;
  const isNew = round > known.round || state > known.state;
  const isMoving = state === MatchState.seated && known.state > 0;
  const end = endAfter(known, seconds, isNew ? 0 : tolerance);
  const isDone = known.isDone || state > MatchState.playing;
  const result = round === known.round || known.out ? known.result : undefined;
  return { ...known, ...(isNew && { ...noSeat, isMoving }), state, round, end, isDone, result, ...news };
}

/** An end that is told again, and is off by no more than so many seconds, stays the same. */
function endAfter(known: Known, seconds: number, tolerance: number): number {
  const left = secondsLeft(known);
  return Math.abs(seconds - Math.max(0, left)) <= tolerance ? known.end : known.end + (seconds - left) * 1000;
}

/** By the phone's clock; 0 for no pause. */
const endOfPause = (state: number, leftTime: number): number =>
  ({ [PauseState.paused]: Number.POSITIVE_INFINITY, [PauseState.goingOn]: Date.now() + leftTime * 1000 })[state] ?? 0;

/** The match stands still until then, or goes on. */
function pauseUntil(known: Known, until: number): Known {
  const { pause, ...rest } = known;
  if (until > Date.now() && pause && isPaused(known)) return { ...known, pause: { ...pause, until } };
  const goesOn = { ...rest, end: known.end + stoodStill(known) };
  return until > Date.now() ? { ...goesOn, pause: { since: Date.now(), until } } : goesOn;
}

// What the score board tells

/**
 * It tells everything at once, so it also takes back what is no longer so. Only in a pause it doesn't say how far the match
 * is, or for which round a seat is. A seat device asks it for whoever comes next, who isn't the user.
 */
export function readScoreboard(before: Known, match: MatchDetailsProvider, isOwn: boolean): Known {
  const { scoreboard } = match;
  const { ownSeat, nextSeat, hasBye, unfinishedTableNum } = scoreboard;
  const isKnown = isPaused(before) === scoreboard.isPaused || isAboutToGoOn(before);
  let known = isKnown ? before : pauseUntil(before, scoreboard.isPaused ? Number.POSITIVE_INFINITY : 0);
  const stage = toStage(scoreboard);
  if (stage?.state === MatchState.waiting && known.round > 0) known = { ...nothing, isDone: true }; // it begins anew
  if (isOwn) known = { ...known, out: whyOut(match, known) };

  const seat = stage?.state === MatchState.playing ? ownSeat : nextSeat;
  if (stage) known = goOn(known, stage, isOwn ? { seat, hasBye } : { seat: known.seat }, 5);
  // Whoever comes in a pause learns at least which round has begun.
  else if (known.state < 0 && scoreboard.startLefttime === 0) known = { ...known, round: scoreboard.currentRound ?? 0 };

  // Players who wait for their next deal wait for fewer tables than the round.
  const tables = stage?.state === MatchState.over ? 0 : unfinishedTableNum;
  if (known.isDone && tables !== null) known = { ...known, tables };
  return completeResult(known, isOwn ? scoreboard : undefined);
}

function toStage({ matchStatus, matchRoundStatus: status, ...board }: MatchScoreboardProvider): Stage | undefined {
  const stage = (state: number, seconds: number | null, round = board.currentRound): Stage => {
    return { state, seconds: seconds ?? 0, round: round ?? 0 };
  };
  if (matchStatus === MatchStatus.over) return stage(MatchState.over, 0);
  if (RoundStatus.isPlayed(status)) return stage(MatchState.playing, board.roundLefttime);
  if (status === RoundStatus.resting) return stage(MatchState.resting, board.breakLefttime);
  if (status === RoundStatus.seated) return stage(MatchState.seated, board.roundLefttime);
  const isWaiting = status === RoundStatus.waiting || MatchStatus.isWaiting(matchStatus);
  return isWaiting ? stage(MatchState.waiting, board.startLefttime, 0) : undefined;
}

/** Whoever has signed up again after a withdrawal is in again. */
function whyOut({ signupStatus, scoreboard }: MatchDetailsProvider, { out }: Known): Known['out'] {
  if (signupStatus === SignupStatus.withdrawn) return 'withdrawn';
  if (signupStatus === SignupStatus.eliminated) return 'eliminated';
  return scoreboard.rankState === null ? out : reasons[scoreboard.rankState];
}

/**
 * Told before the last table had ended, the own result knew neither the rank, nor how others would play the same cards. Nor
 * does it know of corrections. Of all that follows from them, what the score board doesn't tell is unknown.
 */
function completeResult(known: Known, board?: MatchScoreboardProvider): Known {
  const { result, tables, state } = known;
  if (!result || tables || state <= MatchState.playing) return known;
  const { team } = result;
  const last = team.rounds.at(-1)!;
  const own = board?.ownTeam;
  const round = own?.rounds?.[team.rounds.length - 1];
  const rank = board?.rank || (result.unfinishedTableNum ? NaN : team.rank);
  const lvups = round?.lvups ?? last.lvups;
  const isOpen = last.vsTeamid > 0 && (!last.result || lvups !== last.lvups);
  const inRound = { fieldPoints: round?.field_points ?? NaN, avgPoints: round?.avg_points ?? NaN };
  const inAll = { totalFieldPoints: own?.total_field_points ?? NaN, avgPoints: own?.avg_points ?? NaN };
  const final = {
    ...team,
    ...(isOpen && { ...inAll, totalWins: NaN, totalScore: NaN, totalDiffScore: NaN }),
    rank,
    state: board?.rankState ?? team.state,
    totalLvups: own?.total_lvups ?? team.totalLvups,
    rounds: team.rounds.with(-1, {
      ...last,
      rank,
      lvups,
      ...(isOpen && { ...inRound, result: NaN, score: NaN, diffScore: NaN }),
    }),
  };
  return { ...known, result: new PBMatchLiveTeamResult({ ...result, unfinishedTableNum: 0, team: final }) };
}
