import { MatchStatus, RoundStatus, SignupStatus, TableState, TeamState } from '../../common/enums.ts';
import type { Values } from '../../net/codec.ts';
import { JoinTableFailCode, type PBMatchLiveTableNotify, PBMatchLiveTeamResult } from '../../net/generated/messages.ts';
import type { MatchDetailsProvider, MatchScoreboardProvider } from '../../state/match.ts';
import type { GameModel } from './game_model.ts';
import { MatchState, PauseState, type TableHandlers } from './table_messages.ts';

/** What is true now of the match around a table. `read` finds it in what was said. */
export type Known = Readonly<{
  /** How far the match is, a `MatchState`. */
  state: number;
  /** The latest round that the user has seen, or that has begun without them. */
  round: number;
  /** When that state ends, by the time of the match. */
  end: number;
  /** Since when the match, or the own table, stands still, and until when; or the same of the last time. */
  pause?: { since: number; until: number };
  /** So long it had stood still before that: its time doesn't go on in a pause. */
  delay: number;
  /** The user has no table in this round, or it has ended the round. */
  isDone: boolean;
  /** How many tables still play: until the next round, or between two own deals until the next deal. */
  tables: number;
  /** The code of the own seat in the next round; 0 until it is told. */
  seat: number;
  /** Nobody plays against the user at that seat. The table names it like any other. */
  hasBye: boolean;
  /** The table has drawn the next seats while the user was here: at a seat device, also whoever keeps the seat gets up. */
  isMoving: boolean;
  /** The next round is played already, and the table doesn't show it yet. */
  isCalled: boolean;
  /** Why the user plays no more. */
  out?: 'eliminated' | 'gave up' | 'withdrawn';
  /** How the own team has done, up to its latest round. */
  result?: PBMatchLiveTeamResult;
}>;

export const isPaused = ({ pause }: Pick<Known, 'pause'>): boolean => pause !== undefined && Date.now() < pause.until;

/** So many seconds the match stays where it is. */
export const secondsLeft = (known: Known): number => (known.end - timeOf(known)) / 1000;

const timeOf = ({ pause, delay }: Pick<Known, 'pause' | 'delay'>) =>
  Date.now() - delay - (pause ? Math.min(Date.now(), pause.until) - pause.since : 0);

// What was said

/**
 * The own table and the hall are two servers. Each speaks when it likes, is some seconds ahead of the other or behind it, and
 * leaves out what it thinks is known. So nobody's words are written over those of the other. Silence, 0 and numbers that
 * nobody has promised aren't even kept: they say nothing. Only that no table plays any more is an answer, too.
 */
type News = Readonly<{
  by: 'table' | 'hall';
  state?: number;
  round?: number;
  end?: number;
  seat?: number;
  hasBye?: boolean;
  tables?: number;
  /** Only those that still play the same deal, not all that still play the round. */
  isOfDeal?: boolean;
  out?: Known['out'];
}>;

export type Memory = Readonly<
  Pick<Known, 'round' | 'pause' | 'delay' | 'isDone' | 'out' | 'result'> & {
    /** All since the last own deal, or since a round began without the user. */
    news: readonly News[];
    since: number;
    /** What the hall said last. */
    board?: News;
    /** How the own team stands for the hall, since that has seen the end of the round. */
    standing?: Standing;
  }
>;

export const silence: Memory = { news: [], since: 0, round: 0, delay: 0, isDone: false };

/** So many milliseconds one of the two may be behind. Hours that lie no further apart are the same. */
const lag = 5500;
const isNear = (one = 0, other = 0) => Math.abs(one - other) <= lag;

/** Another deal or round is played. Whoever is out of the match keeps the reason, and the last result. */
function begin(memory: Memory, round: number, isIn: boolean): Memory {
  const { out, result } = read(memory);
  return {
    ...{ ...silence, since: Date.now(), round },
    ...(isIn ? { news: [{ by: 'table', state: MatchState.playing }] } : out && { out, result }),
  };
}

/** It was told late, or once more. A match that is over stays so. */
const isOld = ({ round }: Memory, told: number | null, state?: number): boolean =>
  Boolean(told && told < round && state !== MatchState.over);

/**
 * What comes after a round is there as soon as anybody has said so, and the latest news about it count. That cards are played
 * changes nothing: the own table will show them.
 */
export function read(memory: Memory, before?: Known): Known {
  const { news, round, pause, delay, isDone, out, result, standing } = memory;
  const next = Math.max(0, ...news.map(({ state = 0 }) => (isBetweenRounds(state) ? state : 0)));
  const state = next || (round ? MatchState.playing : MatchState.waiting);
  const seat = out ? 0 : (news.findLast((one) => one.seat !== undefined)?.seat ?? 0);
  const tables = news.flatMap((one) => (isDone && one.isOfDeal ? [] : (one.tables ?? [])));
  const hasComeEarlier = news.find((one) => (one.state ?? 0) > MatchState.waiting)?.state !== MatchState.seated;
  return {
    state,
    round: round || (news.findLast((one) => one.round !== undefined)?.round ?? 0),
    end: endOf(news.filter((one) => one.state === state && one.end)),
    pause,
    delay,
    isDone: isDone || next > 0,
    tables: tables.length && Math.min(...tables),
    seat,
    hasBye: news.findLast((one) => one.seat === seat && one.hasBye !== undefined)?.hasBye ?? false,
    isMoving: hasComeEarlier && news.some(({ by, state }) => by === 'table' && state === MatchState.seated),
    isCalled: isCalling('table', news, round) || isCalling('hall', news, round),
    out,
    result: result && theSame(standing ? completeResult(result, standing) : result, before?.result),
  };
}

export const nothing = read(silence);

const isBetweenRounds = (state = 0) => state > MatchState.playing;

/** The latest hour, as exactly as the table knows it. */
function endOf(news: News[]): number {
  const last = news.at(-1);
  return (news.findLast(({ by, end }) => by === 'table' && isNear(end, last?.end)) ?? last)?.end ?? 0;
}

/** Cards are played, and whoever says so has spoken of something else since the own ones, if there were any. */
function isCalling(speaker: News['by'], news: readonly News[], ownRound: number): boolean {
  const said = news.filter(({ by, state }) => by === speaker && state);
  const last = said.at(-1);
  const rounds = new Set(said.flatMap(({ round }) => round ?? []));
  const isOther = rounds.size > 1 || said.some(({ state }) => state !== MatchState.playing);
  return last?.state === MatchState.playing && (!ownRound || isOther);
}

// What the table says

/** Who hears it, at a table that has recorded it already. */
type User = Pick<GameModel, 'isSpectator' | 'isSelf' | 'isSettled' | 'hasBye' | 'mFinalGame' | 'mNowPer' | 'mPerRound'>;

/** What each message says of the match, by the name of its handler. */
export const tellers: {
  [K in keyof TableHandlers]?: (memory: Memory, message: Parameters<TableHandlers[K]>[0], user: User) => Memory;
} = {
  onTableInfoMsg(memory, info, user) {
    const { isSpectator, hasBye, mFinalGame } = user;
    const round = info.round || 1; // where there is only one, it may not be counted
    const isDealt = !TableState.isHidden(info.state) && !hasBye();
    // If another deal has ended meanwhile, its tables are counted anew.
    const news = mFinalGame ? memory.news : memory.news.filter(({ isOfDeal }) => !isOfDeal);
    const isNew = isDealt || round > memory.round;
    const before = isNew ? begin(memory, round, isDealt && !isSpectator) : { ...memory, news };
    // Whoever had a seat in this round, and only looks on, has lost it: the score board knows why.
    const isLost = isDealt && isSpectator && read(memory).seat > 0;
    const isDone = info.state === TableState.finished || hasBye() || isLost || before.result?.round === round;
    const now = hearTable({ ...before, isDone }, isDealt ? { ...info, matchState: 0 } : info, user);
    return pauseUntil(now, endOfPause(info.pauseState, info.pauseStateLeftTime));
  },

  onGameStartMsg: (memory, { round }, { isSpectator }) => begin(memory, round || 1, !isSpectator),

  /** The last deal of a round ends it for this table. */
  onFinalGameMsg: (memory, { unfinishedTableNum }, user) =>
    hearTable({ ...memory, isDone: memory.isDone || user.mNowPer === user.mPerRound }, { unfinishedTableNum }, user),

  /** Whoever looks on hears of the team that is shown. */
  onMatchLiveTeamResultMsg(memory, result, user) {
    const { isSpectator, isSelf } = user;
    const { team, nextRoundSidReal: sidReal } = result;
    const round = result.round || memory.round;
    const out = reasons[team.state];
    if (round < memory.round && !out) return memory;
    // That others still play says nothing of the next round.
    const matchState = isBetweenRounds(result.matchState) ? result.matchState : 0;
    const before = { ...(round > memory.round ? begin(memory, round, false) : memory), isDone: true };
    const now = hearTable(before, { ...result, currentRound: round, matchState, sidReal }, user);
    const isOwn = !isSpectator || team.groups.some(({ uid }) => isSelf(uid));
    if (!isOwn) return now;
    const told = team.rounds.length ? theSame(withoutTimes({ ...result, round }), now.result) : now.result;
    // Once all have played, a new result is a correction, and the hall may not know of it.
    const standing = told === now.result || result.unfinishedTableNum ? now.standing : undefined;
    return { ...now, out: now.out ?? out, result: told, standing };
  },

  onMatchStateChangeNotifyMsg: hearTable,

  /** Before the first round it names the hour of that. Its seat may be that of any round. */
  onMatchLiveTableNotifyMsg(memory, { startTime, ...notice }, user) {
    const isFirst = !memory.round && !isBetweenRounds(notice.matchState);
    const hour = isFirst && { matchState: MatchState.waiting, matchStateTimeEnd: startTime };
    return hearTable(memory, { ...notice, sidReal: 0, ...hour }, user);
  },

  onMatchLivePauseNotifyMsg: (memory, { pauseState, leftTime }) => pauseUntil(memory, endOfPause(pauseState, leftTime)),

  onOnlineNotifyMsg: (memory) => ({ ...memory, isDone: true, out: 'withdrawn' }),

  /** There is no table for the user: not yet, or no more. */
  onJoinTableFail(memory, { code, startTime: matchStateTimeEnd, currentTime, sidReal }, user) {
    const isOver = code === JoinTableFailCode.JoinTableFailCode_MatchNoExist;
    const wait = { matchState: MatchState.waiting, matchStateTimeEnd, currentTime, sidReal };
    const now = { ...hearTable(memory, isOver ? { matchState: MatchState.over } : wait, user), isDone: true };
    return isOver ? pauseUntil(now, 0) : now;
  },
};

const reasons: Record<number, Known['out']> = { [TeamState.eliminated]: 'eliminated', [TeamState.gaveUp]: 'gave up' };

type TimeOfState = 'matchState' | 'matchStateTimeEnd' | 'currentTime';
type Told = Partial<Pick<PBMatchLiveTableNotify, TimeOfState | 'currentRound' | 'sidReal' | 'unfinishedTableNum'>>;

function hearTable(memory: Memory, told: Told, { isSettled }: Pick<User, 'isSettled'>): Memory {
  const { matchState, matchStateTimeEnd = 0, currentTime = 0, currentRound = 0, sidReal: seat } = told;
  const seconds = matchStateTimeEnd - currentTime;
  const state = Object.values<number | undefined>(MatchState).find((one) => one === matchState);
  if (isOld(memory, currentRound, state)) return memory;
  // A rest of a few seconds is none, and the first round is waited for only once.
  if ((state === MatchState.resting && seconds <= 3) || (state === MatchState.waiting && memory.round)) return memory;
  // Between two rounds no table plays. Before, the others are counted from the end of the own deal on.
  const isEnded = state === MatchState.resting || state === MatchState.seated;
  const tables = isEnded ? 0 : isSettled || memory.isDone ? told.unfinishedTableNum : undefined;
  return hear(memory, {
    by: 'table',
    ...(state && { state, ...endIn(memory, seconds) }),
    ...(seat && { seat }),
    ...(tables !== undefined && { tables, isOfDeal: !memory.isDone && !isBetweenRounds(state) }),
  });
}

const endIn = (memory: Memory, seconds?: number | null) =>
  seconds && seconds > 0 ? { end: timeOf(memory) + seconds * 1000 } : {};

const hear = (memory: Memory, news: News): Memory => ({ ...memory, news: [...memory.news, news] });

function withoutTimes(result: Values<PBMatchLiveTeamResult>): PBMatchLiveTeamResult {
  const times = { currentTime: 0, leftTime: 0, matchStateTime: 0, matchStateTimeEnd: 0 };
  return new PBMatchLiveTeamResult({ ...result, ...times, matchState: 0, nextRoundSidReal: 0 });
}

/** A result that is told again stays the same object: whoever reads it isn't disturbed. */
const theSame = <T extends object>(now: T, before?: T): T => (before && isEqual(now, before) ? before : now);

const isEqual = (one: object, other?: object) => JSON.stringify(one) === JSON.stringify(other);

/** By the phone's clock; 0 for no pause. */
const endOfPause = (state: number, leftTime: number): number =>
  ({ [PauseState.paused]: Number.POSITIVE_INFINITY, [PauseState.goingOn]: Date.now() + leftTime * 1000 })[state] ?? 0;

/** The match stands still until then, or goes on. */
function pauseUntil(memory: Memory, until: number): Memory {
  const { pause } = memory;
  if (pause && isPaused(memory)) return { ...memory, pause: { ...pause, until: Math.max(Date.now(), until) } };
  if (until <= Date.now()) return memory;
  return { ...memory, delay: Date.now() - timeOf(memory), pause: { since: Date.now(), until } };
}

// What the hall says

type Reader = Pick<GameModel, 'match' | 'hasTable' | 'isSettled'>;

/** A seat device asks for the score board of whoever comes next, who isn't the user. */
export function hearScoreboard(before: Memory, { match, hasTable, isSettled }: Reader, isOwn: boolean): Memory {
  const { scoreboard } = match;
  if (MatchStatus.isWaiting(scoreboard.matchStatus) && read(before).state !== MatchState.waiting)
    return isNear(before.since, Date.now()) ? before : { ...silence, isDone: true }; // it begins anew

  const board = boardSays(before, match);
  if (isOld(before, scoreboard.currentRound, board.state)) return before;
  const heard = hearBoard(before, board, isOwn);
  const knownPause = hasTable ? heard : hearOfPause(heard, scoreboard); // the own table tells itself
  const memory = hasEnded(scoreboard) ? { ...knownPause, standing: isOwn ? standingOf(scoreboard) : {} } : knownPause;
  if (!isOwn) return memory;

  const out = whyOut(before, board, match);
  const isThrough = out !== undefined || scoreboard.matchRoundStatus === RoundStatus.finished;
  const now = { ...memory, out, isDone: memory.isDone || (isSettled && isThrough) };
  const { isCalled, seat } = read(now);
  // Whoever has no seat in the next round lets it pass.
  if (isCalled && now.round && !seat && !scoreboard.ownSeat)
    return { ...begin(now, now.round + 1, false), isDone: true };
  return now;
}

/**
 * A hall that is behind may still speak of the last draw, and repeats what is known. Once it says that the user's round is
 * played, whatever it had said of the time after that is void.
 */
function hearBoard(memory: Memory, { seat, hasBye, ...told }: News, isOwn: boolean): Memory {
  const { board: last, since, round } = memory;
  if (isBetweenRounds(told.state) && isNear(since, Date.now())) return memory;
  const isPlayed = told.state === MatchState.playing && told.round === round - 1;
  const news = isPlayed
    ? memory.news.filter(({ by, state }) => by === 'table' || !isBetweenRounds(state))
    : memory.news;
  const board = isOwn ? { ...told, seat, hasBye } : told;
  const isKnown = last && isNear(last.end, board.end) && isEqual({ ...last, end: 0 }, { ...board, end: 0 });
  return {
    ...memory,
    news: isKnown ? news : [...news, board],
    board,
    standing: isPlayed ? undefined : memory.standing,
  };
}

/** What the hall has said itself, it may also take back. */
function whyOut({ out, board: last }: Memory, { out: told }: News, match: MatchDetailsProvider): Known['out'] {
  const hasComeBack = last?.out === 'withdrawn' ? isIn(match) : match.scoreboard.rankState === TeamState.playing;
  if (last?.out && !told && hasComeBack) return undefined;
  return out === 'withdrawn' ? out : (told ?? out);
}

const isIn = ({ signupStatus: status }: MatchDetailsProvider) =>
  status === SignupStatus.signedUp || status === SignupStatus.signingIn || status === SignupStatus.signedIn;

/** One paused table says nothing about others, and a pause that has just changed may not be known. */
function hearOfPause(memory: Memory, { matchStatus }: MatchScoreboardProvider): Memory {
  const isOn = isPaused(memory);
  const { since = 0, until = 0 } = memory.pause ?? {};
  if (isOn === (matchStatus === MatchStatus.paused) || isNear(isOn ? since : until, Date.now())) return memory;
  return pauseUntil(memory, isOn ? 0 : Number.POSITIVE_INFINITY);
}

/** The hall counts the rounds also for those who have seen none. A round that is played hasn't been yet. */
function boardSays(memory: Memory, { signupStatus, scoreboard }: MatchDetailsProvider): News {
  const { currentRound, nextSeat, unfinishedTableNum, isOpponentTold, isEmptyTable, rankState } = scoreboard;
  const [state, seconds] = partOf(scoreboard, memory.round > 0);
  const isWaiting = state === MatchState.waiting || state === MatchState.seated;
  const hasBegun = state ? state !== MatchState.waiting : scoreboard.startLefttime === 0;
  const isOutside = signupStatus === SignupStatus.open || signupStatus === SignupStatus.entryClosed;
  const withdrawn = signupStatus === SignupStatus.withdrawn && 'withdrawn';
  const eliminated = signupStatus === SignupStatus.eliminated && 'eliminated';
  return {
    ...{ by: 'hall', ...(state && { state }), ...endIn(memory, seconds) },
    tables: unfinishedTableNum ?? (isBetweenRounds(state) ? 0 : undefined),
    ...(hasBegun && currentRound && { round: currentRound - Number(state === MatchState.playing) }),
    ...(isOutside ? { seat: 0 } : isWaiting && nextSeat && { seat: nextSeat }),
    ...(isOpponentTold && { hasBye: Boolean(isEmptyTable) }),
    out: withdrawn || eliminated || reasons[rankState ?? 0],
  };
}

/** What the match is at, and for how many seconds more. Between two rounds, nobody waits for the first one. */
function partOf(board: MatchScoreboardProvider, hasSeenRound: boolean): [state?: number, seconds?: number | null] {
  const { matchStatus, matchRoundStatus: status } = board;
  if (matchStatus === MatchStatus.over) return [MatchState.over];
  if (RoundStatus.isPlayed(status)) return [MatchState.playing];
  if (status === RoundStatus.resting) return [MatchState.resting, board.breakLefttime];
  if (status === RoundStatus.seated) return [MatchState.seated, board.roundLefttime];
  const isWaiting = status === RoundStatus.waiting || MatchStatus.isWaiting(matchStatus);
  return isWaiting && !hasSeenRound ? [MatchState.waiting, board.startLefttime] : [];
}

type Standing = Partial<Pick<MatchScoreboardProvider, 'rank' | 'rankState' | 'ownTeam'>>;

const standingOf = ({ rank, rankState, ownTeam }: MatchScoreboardProvider): Standing => ({ rank, rankState, ownTeam });

/** The hall itself says that the round is over. Until then, it may not know of the last deals. */
function hasEnded({ matchStatus, matchRoundStatus: status, isPaused, unfinishedTableNum }: MatchScoreboardProvider) {
  if (isPaused) return !unfinishedTableNum;
  return matchStatus === MatchStatus.over || status === RoundStatus.resting || RoundStatus.isWaiting(status);
}

/**
 * Told before the last table had ended, the own result knew neither the rank, nor how others would play the same cards. Nor
 * does it know of corrections. Of all that follows from them, what the score board doesn't tell is unknown.
 */
function completeResult(result: PBMatchLiveTeamResult, { rank: told, rankState, ownTeam: own }: Standing) {
  const { team } = result;
  const last = team.rounds.at(-1)!;
  const round = own?.rounds?.[team.rounds.length - 1];
  const rank = told || (result.unfinishedTableNum ? NaN : team.rank);
  const lvups = round?.lvups ?? last.lvups;
  const isOpen = last.vsTeamid > 0 && (!last.result || lvups !== last.lvups);
  const inRound = { fieldPoints: round?.field_points ?? NaN, avgPoints: round?.avg_points ?? NaN };
  const inAll = { totalFieldPoints: own?.total_field_points ?? NaN, avgPoints: own?.avg_points ?? NaN };
  const final = {
    ...team,
    ...(isOpen && { ...inAll, totalWins: NaN, totalScore: NaN, totalDiffScore: NaN }),
    rank,
    state: rankState ?? team.state,
    totalLvups: own?.total_lvups ?? team.totalLvups,
    rounds: team.rounds.with(-1, {
      ...last,
      rank,
      lvups,
      ...(isOpen && { ...inRound, result: NaN, score: NaN, diffScore: NaN }),
    }),
  };
  return new PBMatchLiveTeamResult({ ...result, unfinishedTableNum: 0, team: final });
}
