/*
 * Plays scripted talk of two servers, the own table and the hall, into a fresh GameModel and
 * checks what the user then gets to see. A case is a list of steps that run in order on one model
 * under fake time; numbers let seconds pass, functions deliver a message or a score board. The
 * table-driven cases compare the words of the panel chosen from `model.known` with a pattern,
 * while the tests below them look at single fields, at the identity of the result, or at the panel
 * of a seat device. The order of steps is what is tested, since the same messages in another order
 * can lead to another panel.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TeamState } from '../../common/enums.ts';
import type { UserInfo } from '../../models/account.ts';
import type { MatchScoreboardData } from '../../models/scoreboard.ts';
import {
  PBFinalGame,
  PBGameStartGuandan,
  PBJoinTableFail,
  PBMatchLivePauseNotify,
  PBMatchLiveTableNotify,
  PBMatchLiveTeamResult,
  PBMatchStateChangeNotify,
  PBNotifyNotPlaying,
  PBTableInfoGuandan,
} from '../../net/generated/messages.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { wordsOf } from '../../ui/words.ts';
import type { GdGame } from '../game/gd_game.tsx';
import { contentOf } from '../panels/over_table.tsx';
import { GameModel } from './game_model.ts';
import { lookerAt, panelFor } from './panel_for.ts';

// Other servers order, number and leave out things in their own way. Whatever they say, and whoever of them speaks first,
// people read what is true.

const me = 7;
/**
 * Codes of two seats in the form the servers send. In the expected words, `here` reads as 3号桌-东位
 * and `there` as 7号桌-南位, so a case can tell which of the two has won.
 */
const here = 10003;
const there = 20007;

/** Something is said, or so many seconds go by. */
type Step = number | ((model: GameModel) => void);

// The table

const seatInfos = [1, 2, 3, 4].map((sid) => ({ sid, sidReal: here, player: { uid: sid === 1 ? me : sid } }));
/**
 * Server time in seconds. Only the distance to an end or start time counts, never the hour itself:
 * a `startTime` of 1060 against this 1000 means one minute from now, read as 01:00.
 */
const at = { currentTime: 1000 };
/**
 * The end lies relative to `at`, so `lasts(0)` is a state without an hour: `endIn` leaves out an
 * end that isn't in the future.
 */
const lasts = (seconds: number) => ({ ...at, matchStateTimeEnd: 1000 + seconds });
/**
 * `games` equals `gamesPerRound`, so the deal at hand is the last of its round. Cases that need a
 * round still under way override `games` with a smaller number.
 */
const settings = { matchType: 8, totalRoundNum: 3, gamesPerRound: 6, games: 6, seatInfos };

/**
 * `values` come last and win over the settings. Cutting `seatInfos` down to two seats, for
 * example, leaves nobody to play against, which is how the cases make a bye.
 */
const snapshot =
  (round: number, state: number, values = {}): Step =>
  (model) =>
    model.hear('onTableInfoMsg', new PBTableInfoGuandan({ ...settings, round, state, ...values }));
/** The user plays the last deal of a round. */
const plays =
  (round: number): Step =>
  (model) => {
    // The snapshot gives the model its seats and the count of deals; without them the end of the
    // deal couldn't be recognised as the end of the round.
    model.hear('onTableInfoMsg', new PBTableInfoGuandan({ ...settings, round, state: 6 }));
    // The start clears what was said before and leaves one piece of news, that the table plays.
    // Round 0 is taken as 1 by both handlers, which the cases with an uncounted round rely on.
    model.hear('onGameStartMsg', new PBGameStartGuandan({ state: 6, round, games: 6 }));
  };
/**
 * Three other tables still play. After `plays` this also ends the round for the own table, and
 * only from then on do such counts stand for the round and not for one deal.
 */
const dealEnds: Step = (model) => model.hear('onFinalGameMsg', new PBFinalGame({ unfinishedTableNum: 3 }));
/**
 * `values` change the message and `team` the own team in it. The number of rounds follows from
 * `round` alone: `result(0)` has an empty list, and the model then keeps whatever result it had.
 */
const result =
  (round: number, values = {}, team = {}): Step =>
  (model) => {
    // The user is in the group, so the result counts as the own one even for somebody who only
    // looks on.
    const own = { state: TeamState.playing, rank: 5, groups: [{ uid: me }], ...team };
    // A round that is won or lost already, against a real opponent. `completeResult` therefore
    // leaves its totals alone unless the hall names other `lvups`; then they become unknown.
    const rounds = Array.from({ length: round }, () => ({ rank: 5, vsTeamid: 2, result: 1, games: [{}] }));
    // State 6 with three tables left is what is told while others play on. The handler passes on
    // only states that follow a round, so this one says nothing of the next round.
    const told = { matchState: 6, unfinishedTableNum: 3, round, ...values, team: { ...own, rounds } };
    model.hear('onMatchLiveTeamResultMsg', new PBMatchLiveTeamResult(told));
  };
const says =
  (matchState: number, values = {}): Step =>
  (model) =>
    model.hear('onMatchStateChangeNotifyMsg', new PBMatchStateChangeNotify({ matchState, ...values }));
/**
 * A draw names the round that has just ended, hence 1 and not 2. With `sidReal` 0 it tells of the
 * draw but of no seat, because 0 counts as silence.
 */
const draw = (sidReal: number, values = {}) => says(8, { ...lasts(60), sidReal, currentRound: 1, ...values });
/**
 * Its `startTime` is used only before the first round. Its `sidReal` is never taken over, as it
 * may belong to any round.
 */
const notice =
  (values: object): Step =>
  (model) =>
    model.hear('onMatchLiveTableNotifyMsg', new PBMatchLiveTableNotify({ ...at, ...values }));
/**
 * Without a table the user still learns the hour and perhaps a seat. Once a round has been seen,
 * the waiting state in it is dropped together with its seat and hour, and only `isDone` remains.
 */
const refusal =
  (code: number, values = {}): Step =>
  (model) =>
    model.hear('onJoinTableFail', new PBJoinTableFail({ code, ...at, ...values }));
/**
 * 1 stops the match with no end in sight, and 3 lets it go on. No `leftTime` is given, so the
 * pause ends at that very moment.
 */
const pause =
  (pauseState: number): Step =>
  (model) =>
    model.hear('onMatchLivePauseNotifyMsg', new PBMatchLivePauseNotify({ pauseState }));

/**
 * Sends the user away for good: `out` becomes 'withdrawn', and the hall can lift that only if it
 * had said so itself before.
 */
const online: Step = (model) => model.hear('onOnlineNotifyMsg', new PBNotifyNotPlaying());

// The hall

const ownTeam = (sid_real?: number, lvups?: number) => ({
  teamid: 1,
  groups: [{ uid: String(me), sid_real }],
  rounds: [{ lvups }],
});
/**
 * With `isOwn` false the board belongs to whoever comes next at a seat device; its seat, its bye
 * and its reason for being out must not reach the user.
 */
const board =
  (values: object, isOwn = true): Step =>
  (model) => {
    // Null stands for what the hall leaves out. That differs from 0 for the tables, which is an
    // answer and says that none plays any more.
    const none = { unfinished_table_num: null, vs_team_data: null, team_data: null };
    const data = { signup_status: 3, match_status: 4, ...none, ...values };
    // The board has to be filled first: `hearScoreboard` gets only `isOwn` and finds the rest in
    // the match.
    model.match.initScoreBoardData(data as unknown as MatchScoreboardData);
    model.hearScoreboard(isOwn);
  };
/**
 * The hall counts the round being played, so `boardSays` takes one off. After round 1,
 * `isPlayed(1)` becomes 0 and means that the user's own round goes on; `isPlayed(2)` becomes 1 and
 * means the next. The 3599 seconds aren't used, as a round that is played gets no end.
 */
const isPlayed = (current_round: number, seat?: number) =>
  board({ round_status: 2, current_round, round_lefttime: 3599, unfinished_table_num: 3, team_data: ownTeam(seat) });
/**
 * Here `current_round` is the round before the draw, and the time left is that until the next one.
 * Told twice alike, the second board adds no news, so a seat that the table has named in between
 * stays the latest.
 */
const isSeated = (current_round: number, seat?: number) =>
  board({ round_status: 6, current_round, round_lefttime: 60, unfinished_table_num: 0, team_data: ownTeam(seat) });

/**
 * An empty `vs_team_data` says that there is no opponent, while null says nothing about one. The
 * bye holds only for the seat named with it.
 */
const hasBye = (seat: number) =>
  board({ round_status: 6, current_round: 1, round_lefttime: 60, team_data: ownTeam(seat), vs_team_data: {} });

/**
 * State 10 is the end of the match. Unlike state 6 it passes through the result, so no further
 * round is waited for.
 */
const finished: Step[] = [
  plays(1),
  dealEnds,
  result(1, { matchState: 10, unfinishedTableNum: 0 }, { totalWins: 1, totalDiffScore: 3 }),
];
const rest = says(7, lasts(600));
/**
 * The ten seconds matter: what the hall says of the time after a round is ignored within 5.5
 * seconds of its begin, because it may still mean the round before.
 */
const played: Step[] = [plays(1), dealEnds, result(1), 10];
/**
 * Two of the draw's sixty seconds are gone. A hall that now says 63 ends at 65 instead of 60; five
 * seconds are within the 5.5 allowed, so the table's hour holds and 00:58 is read.
 */
const drawn: Step[] = [...played, draw(there), 2];
/**
 * A pattern, not the full text: ' … ' stands for anything in between.
 */
const seated = '第 二 轮开赛准备 … 请移位到 7号桌-南位';

/**
 * Each case has a name, its steps and a pattern for the words on the panel. The pattern is a
 * regular expression that may match anywhere, so `^` and `$` are added where nothing more may be
 * said, and '^$' expects no words at all. A name that begins with '…' goes on from the case above
 * it.
 */
const cases: [string, Step[], string][] = [
  // Left out
  [
    'between rounds the hall says that one is waited for, at the last seat',
    [...drawn, board({ round_status: 1, team_data: ownTeam(here) })],
    seated,
  ],
  ['the hall names no seat', [...drawn, isSeated(1)], seated],
  [
    'the hall names the round only sometimes',
    [...played, board({ round_status: 2 }), isPlayed(1), draw(there)],
    seated,
  ],
  ['the hall names no team', [...drawn, board({ round_status: 6 })], seated],
  [
    'the hall has no word for a team that gave up',
    [...played, result(1, {}, { state: 4 }), board({ round_status: 2, detail: { state: 1 } })],
    '您已弃权，比赛结束！',
  ],
  [
    'how many tables play is left out where none does',
    [...played, board({ round_status: 5, break_lefttime: 600, detail: { state: 3, rank: 2 } })],
    '休息中 10:00 … 当前排名：2',
  ],
  ['…nor that they have ended', [...played, rest, board({ round_status: 1, detail: { rank: 2 } })], '当前排名：2'],
  [
    'the hall has a word for it only while they play',
    [...played, board({ round_status: 2, detail: { state: 4 } }), board({ round_status: 1, detail: { state: 1 } })],
    '您已弃权，比赛结束！',
  ],
  [
    'only the sign-up tells that the team is out',
    [...played, board({ round_status: 2, signup_status: 9 })],
    '总轮成绩单 查看排名',
  ],
  [
    'a team is sent away between two deals, says nobody but the hall',
    [snapshot(1, 7, { games: 2, gamesPerRound: 6 }), board({ round_status: 2, signup_status: 8 })],
    '您已被退出比赛',
  ],
  ['a draw names no hour, after a rest that did', [...played, rest, draw(there, lasts(0))], '开赛准备 00:00'],
  ['the hall names no seat for the next round, which is played already', [...drawn, isSeated(1), isPlayed(2)], seated],
  ['a refusal names no rounds', [...played, refusal(5)], '等待 第一轮 结束 共 三 轮 6 副'],

  // Other numbers
  [
    'the match is in a state that nobody has promised',
    [...drawn, says(9), says(14), notice({ matchState: 11 })],
    seated,
  ],
  ['a result has a state of its own', [plays(1), dealEnds, result(1, { matchState: 14 }), draw(there)], seated],
  ['a draw names the next round', [...played, draw(there, { currentRound: 2 })], seated],
  ['a rest of two seconds', [...played, says(7, lasts(2))], '等待 第一轮 结束'],
  [
    'a table that has ended its round looks as after any deal',
    [plays(1), snapshot(1, 7), board({ round_status: 3, current_round: 1 })],
    '等待 第一轮 结束',
  ],
  ['…after its result', [...played, snapshot(1, 7)], '等待 第一轮 结束 … 第 一 轮成绩'],
  ['the only round isn’t counted', [snapshot(0, 9)], '等待 第一轮 结束'],
  ['…nor when it is played', [plays(0), dealEnds], '等待 第一轮 结束'],
  ['cards are dealt before the match says so', [snapshot(1, 6, { matchState: 8, ...lasts(60) })], '^$'],

  // Another order
  ['the result of the last deal comes late', [plays(1), dealEnds], '等待 第一轮 结束'],
  ['the result of a round comes while the next one is played', [...played, plays(2), result(1)], '^$'],
  ['the result of a round comes in the next one', [...played, plays(2), dealEnds, result(1)], '^等待 第二轮 结束 *$'],
  [
    'the own result is missed, and the next seat not told yet',
    [snapshot(1, 9, { matchState: 8, ...lasts(60) })],
    '等待 第二轮 第 1 副开始 本轮倒计时 01:00',
  ],

  // The hall is ahead
  [
    'the first round is played, says the hall, before the tables open',
    [refusal(5, { startTime: 1002, sidReal: here }), isPlayed(1, here)],
    '等待 第一轮 第 1 副开始 本轮倒计时 00:02 当前座位号: 3号桌-东位',
  ],
  [
    '…and hasn’t named a seat',
    [refusal(5, { startTime: 1002 }), board({ match_status: 3 }), isPlayed(1)],
    '等待 第一轮 第 1 副开始 本轮倒计时 00:02',
  ],
  ['the next round is played, says the hall, before the tables open', [...drawn, isPlayed(2, there)], seated],
  ['…and only now names a seat', [...played, draw(0), isPlayed(2, there)], '第 二 轮开赛准备 01:00'],

  [
    'the match runs, says the hall, and the first round is still to begin',
    [refusal(5, { startTime: 1060 }), board({ round_status: 1, current_round: 1, start_lefttime: 0 })],
    '等待 第一轮 第 1 副开始 本轮倒计时 01:00',
  ],

  // The hall is behind
  [
    'the hall doesn’t know yet that the team has given up',
    [...played, result(1, {}, { state: 4 }), board({ round_status: 2, detail: { state: 3 } })],
    '您已弃权，比赛结束！',
  ],
  [
    'the hall still waits for the first round',
    [plays(1), dealEnds, result(1), board({ match_status: 3 })],
    '等待 第一轮 结束 … 第 一 轮成绩',
  ],
  [
    'the hall still names the seat of the first draw',
    [...played, isSeated(1, here), draw(there), isSeated(1, here)],
    seated,
  ],
  [
    'a table has ended since, says the own one',
    [...played, notice({ matchState: 6, unfinishedTableNum: 2 }), isPlayed(1, here)],
    '还有 2 桌未结束',
  ],
  [
    'a team that gave up is sent away, and the hall knows only the first',
    [...played, online, board({ round_status: 2, detail: { state: 4 } })],
    '您已被退出比赛',
  ],

  // Of an earlier round
  ['the last draw is told once more, in the middle of a deal', [...drawn, plays(2), 10, draw(there)], '^$'],
  ['the hall speaks of it after some time', [...drawn, plays(2), 10, isSeated(1, there)], '^$'],
  [
    'the hall takes back that a bye is over',
    [...drawn, snapshot(2, 9, { seatInfos: seatInfos.slice(0, 2) }), 10, isSeated(2, there), 10, isPlayed(2, there)],
    '本轮轮空,请等待',
  ],
  [
    'the hall doesn’t know the last deal yet',
    [...finished, board({ round_status: 2, current_round: 1, unfinished_table_num: 1, team_data: ownTeam(here, 9) })],
    '总级差分: 3 总胜轮数: 1 … 胜',
  ],

  // How many tables still play
  ['the last table ends its round', [...played, notice({ matchState: 6 })], '还有 0 桌未结束'],
  [
    'the time of a round is up between two deals: others play on that had ended theirs, too',
    [snapshot(1, 7, { games: 2, unfinishedTableNum: 1 }), result(1)],
    '还有 3 桌未结束',
  ],

  // Who has no table
  [
    'the line breaks while others play',
    [...played, refusal(5, { startTime: 1060, sidReal: here })],
    '等待 第一轮 结束 … 还有 3 桌未结束',
  ],
  [
    'the hour of the match is moved',
    [refusal(5, { startTime: 1060 }), notice({ startTime: 1300 })],
    '本轮倒计时 05:00',
  ],
  [
    'the sign-up is cancelled',
    [refusal(5, { startTime: 1060, sidReal: here }), board({ match_status: 3, signup_status: 1 })],
    '等待 第一轮 第 1 副开始 本轮倒计时 01:00$',
  ],

  // What isn’t so any more
  [
    'a notice names the seat of this round',
    [...played, draw(0), notice({ matchState: 8, sidReal: here })],
    '准备 01:00 (?!.*移位到)',
  ],
  ['a bye goes with its seat', [...played, hasBye(here), draw(there)], seated],
  [
    'a team that was sent away is in again',
    [refusal(5, { startTime: 1060 }), online, board({ match_status: 3, signup_status: 8 }), board({ match_status: 3 })],
    '等待 第一轮',
  ],
];

/** These have always been right. */
const others: typeof cases = [
  [
    'a refusal after the first round names a seat, and the draw doesn’t',
    [...played, refusal(5, { startTime: 1060, sidReal: here }), draw(0)],
    '等待 第二轮 第 1 副开始 本轮倒计时 01:00 *$',
  ],
  ['a round begins without the user', [...played, isSeated(1), isPlayed(2)], '等待 第二轮 结束'],
  [
    '…who gave up in the last one',
    [...played, result(1, {}, { state: 4 }), isSeated(1), isPlayed(2)],
    '您已弃权，比赛结束！ … 第 一 轮成绩',
  ],
  ['the hall is some seconds off', [...drawn, board({ round_status: 6, round_lefttime: 63 })], '开赛准备 00:58'],
  [
    'the hall still speaks of the draw of a round that has begun',
    [...played, draw(there), snapshot(2, 9, { seatInfos: seatInfos.slice(0, 2) }), isSeated(1, there)],
    '本轮轮空,请等待',
  ],
  ['a bye stays with its seat', [...played, hasBye(here), draw(here)], '下一轮轮空,请等待'],
  [
    'a result is corrected after the match, when nobody asks the hall any more',
    [
      ...finished,
      board({ match_status: 6, team_data: ownTeam(here, 9) }),
      result(1, { matchState: 10, unfinishedTableNum: 0 }, { totalWins: 1, totalDiffScore: 5 }),
    ],
    '总级差分: 5 总胜轮数: 1 … 胜',
  ],
  ['a team that came late has no result yet', [snapshot(1, 9), result(0)], '^等待 第一轮 结束$'],
  [
    'whoever had a seat looks on',
    [
      refusal(5, { startTime: 1060, sidReal: here }),
      snapshot(1, 6, { seatInfos: [5, 2, 3, 4].map((uid, i) => ({ sid: i + 1, player: { uid } })) }),
    ],
    '等待 第一轮 结束',
  ],
  [
    'the match begins anew',
    [...played, isPlayed(1), board({ match_status: 3, start_lefttime: 60 })],
    '等待 第一轮 开赛',
  ],
  [
    '…which nobody here has seen',
    [
      refusal(5),
      board({ round_status: 6, detail: { state: 2 } }),
      ...[1, 2].map(() => board({ match_status: 3, start_lefttime: 60, detail: { state: 3 } })),
    ],
    '等待 第一轮 第 1 副开始 本轮倒计时 01:00',
  ],
  [
    'a hall that doesn’t know yet who was sent away takes nothing back',
    [refusal(5, { startTime: 1060 }), board({ match_status: 3 }), online, board({ match_status: 3 })],
    '您已被退出比赛',
  ],
];

beforeEach(() => {
  // All ends and pauses are reckoned with `Date.now()`, so time must stand still except where a
  // step moves it; otherwise countdowns such as 00:58 would depend on how fast the test runs.
  vi.useFakeTimers();
  // The same uid as in `seatInfos` and in the results, so that those messages speak of the
  // signed-in user.
  read(UserAuthInfo).initData({ user_id: me, user_token: 'x' } as UserInfo);
});
afterEach(() => void vi.useRealTimers());

/**
 * Every test gets a model and a match of its own, as both remember what they were told. The match
 * is set before `initMatch` and before any step, since `board` writes into it.
 */
function openTable(): GameModel {
  const match = new MatchDetailsProvider(1);
  match.initDetailsData({ id: 1, serverid: 1, game_type: 8, level_card_type: 1 } as never);
  const model = new GameModel({ uid: me });
  model.match = match;
  model.initMatch();
  return model;
}

function tell(model: GameModel, steps: Step[]): void {
  for (const step of steps) {
    // Steps count in seconds, the timers in milliseconds. This moves the clock and also runs
    // timers that fall due on the way.
    if (typeof step === 'number') vi.advanceTimersByTime(step * 1000);
    else step(model);
  }
}

/**
 * `device` is the code of the seat where a seat device stands; the table-driven cases leave it
 * out.
 */
const panelOf = (model: GameModel, device?: number) => panelFor(model.known, lookerAt(model, device));

test.each([...cases, ...others])('%s', (_, steps, words) => {
  const model = openTable();
  tell(model, steps);
  const panel = panelOf(model);
  // No panel and 'next player' have no content to render, so both read as empty. A '^$' case
  // therefore can't tell them apart.
  const reads = panel && panel !== 'next player' ? wordsOf(contentOf(panel, { gameModel: model } as GdGame)) : '';
  expect(reads).toMatch(new RegExp(words.replaceAll(' … ', '.*')));
});

test('one paused table says nothing about others, and a paused match says all to whoever has no table', () => {
  const model = openTable();
  // Only the round is paused here, while the match status stays 4; `allPaused` differs in just
  // that status.
  const paused = board({ match_status: 4, round_status: 4 });
  const allPaused = board({ match_status: 5, round_status: 4 });
  tell(model, [...played, paused]);
  expect(model.mMatchIsPause).toBe(false);
  // The table's own pause holds although the hall twice says that play goes on, and ten seconds
  // rule out that it is merely late: whoever has a table hears of pauses from that alone.
  tell(model, [pause(1), isPlayed(1), 10, isPlayed(1)]);
  expect(model.mMatchIsPause).toBe(true);
  tell(model, [pause(3), allPaused]);
  expect(model.mMatchIsPause).toBe(false);
  // The refusal takes the table away, so now the hall is believed. The ten seconds are needed
  // because a pause that ended less than 5.5 seconds ago isn't begun again on the hall's word.
  tell(model, [refusal(5), 10, allPaused]);
  expect(model.mMatchIsPause).toBe(true);
});

test('a result that is told again stays the same object, also when the hall has completed it', () => {
  const model = openTable();
  const hall = board({ round_status: 5, break_lefttime: 600, detail: { rank: 2, state: 3 } });
  tell(model, [...played, rest, 8, hall]);
  const { result: before } = model.known;
  // The table had said 5. The 2 comes from the hall, which shows that the result was completed
  // before its identity is compared.
  expect(before?.team.rank).toBe(2);
  tell(model, [hall, refusal(5), snapshot(1, 9), hall]);
  // `toBe` asks for the same object and not just equal values. Each reading builds the completed
  // result anew, and `theSame` then hands back the earlier one.
  expect(model.known.result).toBe(before);
  const again = openTable();
  tell(again, [plays(1), result(1, { currentTime: 1000 })]);
  const { result: first } = again.known;
  // Only the time differs. Times are set to 0 before results are compared, so 1010 against 1000
  // makes no new object.
  tell(again, [result(1, { currentTime: 1010 })]);
  expect(again.known.result).toBe(first);
});

test('a seat device lets its player go once they can read where to go', () => {
  const model = openTable();
  // Sign-up status 1 is that of somebody outside the match. In an own board it would take the seat
  // back.
  const nextPlayer = (round_lefttime: number) =>
    board({ signup_status: 1, round_status: 6, current_round: 1, round_lefttime }, false);
  tell(model, [...played, nextPlayer(60)]);
  // The hall alone has spoken of the draw, and `isMoving` waits for the table to do so: the player
  // couldn't read yet where to go.
  expect(panelOf(model, here)).toBe('gameRoundResult');
  // Fifty seconds instead of sixty lie further apart than the 5.5 that pass as equal, so this
  // board counts as news after the draw and isn't skipped as a repeat.
  tell(model, [draw(there), nextPlayer(50)]);
  expect(panelOf(model, here)).toBe('next player');
  // The other player's board came last, yet it leaves the user's seat as it was.
  expect(model.known.seat).toBe(there);
});

test('at a seat device, whoever has played gets up also from the own next seat, and whoever has come for it doesn’t', () => {
  const model = openTable();
  // The start of the deal is the first state heard, so the user was here before the draw and has
  // to get up, even for the same seat.
  tell(model, [plays(1), dealEnds, draw(here)]);
  expect(panelOf(model, here)).toBe('next player');
  model.forget();
  // Now the first state heard is already the draw. Whoever learns of it that way has come for the
  // next round and stays.
  tell(model, [snapshot(1, 9, { matchState: 8, ...lasts(60) }), draw(here)]);
  expect(panelOf(model, here)).toBe('fristGameStart');
});

test('whoever sits down at a device after the draw stays there', () => {
  const model = openTable();
  // This draw comes from the hall, not from the table, so it makes nobody get up.
  const nextPlayer = board({ round_status: 6, current_round: 1, round_lefttime: 60 }, false);
  tell(model, [refusal(5, { startTime: 1060, sidReal: here }), nextPlayer]);
  expect(panelOf(model, here)).toBe('fristGameStart');
});

test('a table is asked for once the hall speaks of the next round, in whatever way it counts', () => {
  const model = openTable();
  // The hall speaks of round 1 as still played, and the table repeats that cards are played.
  // Neither has spoken of anything else since the own round began, so this is still that round.
  tell(model, [...played, isPlayed(1, here), notice({ matchState: 6 })]);
  expect(model.known.isCalled).toBe(false);
  // What tells is that the hall's number changes, here from 0 to 1 after one is taken off, and not
  // which number it is.
  tell(model, [board({ round_status: 1 }), isPlayed(2, there)]);
  expect(model.known.isCalled).toBe(true);
});

// Before the first round it is enough that somebody says cards are played. Later the same speaker
// must have said something else in between, as the table does here with its draw.
test.each([
  ['the hall begins the first round before its hour', [refusal(5, { startTime: 1300 }), isPlayed(1)]],
  ['the table itself speaks of the next round', [...drawn, notice({ matchState: 6 })]],
])('a table is asked for once %s', (_, steps) => {
  const model = openTable();
  tell(model, steps);
  expect(model.known.isCalled).toBe(true);
});

test('tables that have ended a deal are counted anew after the next one, also by whoever has missed it', () => {
  const model = openTable();
  const ended = (games: number, unfinishedTableNum: number) => snapshot(1, 7, { games, unfinishedTableNum });
  // After the first deal one table still plays, after the second four. The smallest count in the
  // news wins, so if the first were kept, the answer would stay 1.
  tell(model, [plays(1), ended(1, 1), ended(2, 4)]);
  expect(model.known.tables).toBe(4);
});

test('whoever is out has no next seat', () => {
  const model = openTable();
  tell(model, [...drawn, online]);
  // The draw is still among the news; being out overrules it when the seat is read.
  expect(model.known.seat).toBe(0);
});

test('a rest outlasts both its pauses', () => {
  const model = openTable();
  // Of the 600 seconds, three stretches of 100 pass while the match runs, and two of 50 in pauses.
  // The second pause must add to the first and not replace it, which leaves 300.
  tell(model, [...played, rest, 100, pause(1), 50, pause(3), 100, pause(1), 50, pause(3), 100]);
  expect(model.secondsLeft).toBe(300);
});
