/*
 * Runs Results with a real GameModel, match and task timer against fake clocks, a stubbed world
 * and a score board that each test fills in. tell hands a message to the model and then to
 * Results, as a server would cause it, and panels reads which panels are open afterwards.
 * Assigning scoreboard changes what the next answer of the hall says, while advancing the clock
 * lets Results ask for it. openTable must have run before any of this, because it creates the
 * objects that the helpers share.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { KtWsApi } from '../../api/ws_api.ts';
import type { UserInfo } from '../../models/account.ts';
import type { MatchScoreboardData } from '../../models/scoreboard.ts';
import {
  PBFinalGame,
  PBGameStartGuandan,
  PBJoinTableFail,
  PBMatchLivePauseNotify,
  PBMatchLiveTeamResult,
  PBMatchStateChangeNotify,
  PBTableInfoGuandan,
} from '../../net/generated/messages.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import type { GdGame } from '../game/gd_game.tsx';
import { GameModel } from '../model/game_model.ts';
import type { TableHandlers } from '../model/table_messages.ts';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { TableTasks } from '../stage/table_tasks.ts';
import type { GdGameWorld } from './gd_world.tsx';
import { Results } from './results.tsx';

const me = 7;
const seat = 20003;
/**
 * Seat 1 belongs to the user with uid 7; the others have their seat number as uid, so 2, 3 and 4
 * are strangers.
 */
const seatInfos = [1, 2, 3, 4].map((sid) => ({ sid, player: { uid: sid === 1 ? me : sid } }));
const teamOf = (state: number) => ({ state, groups: [{ uid: me }], rounds: [{}] });

/** What a server may tell, as it happens. Times are in seconds. */
const messages = {
  start: ['onGameStartMsg', new PBGameStartGuandan({ state: 2, round: 1, games: 6 })],
  deal: ['onFinalGameMsg', new PBFinalGame({ unfinishedTableNum: 4 })],
  table: [
    'onTableInfoMsg',
    new PBTableInfoGuandan({ state: 9, matchType: 8, round: 1, games: 6, gamesPerRound: 6, seatInfos }),
  ],
  result: ['onMatchLiveTeamResultMsg', new PBMatchLiveTeamResult({ matchState: 6, round: 1, team: teamOf(3) })],
  out: ['onMatchLiveTeamResultMsg', new PBMatchLiveTeamResult({ matchState: 6, round: 1, team: teamOf(2) })],
  /** Where there is only one round, a server may not count it. */
  'last result': ['onMatchLiveTeamResultMsg', new PBMatchLiveTeamResult({ matchState: 10, team: teamOf(3) })],
  rest: [
    'onMatchStateChangeNotifyMsg',
    new PBMatchStateChangeNotify({ matchState: 7, currentTime: 10, matchStateTimeEnd: 610 }),
  ],
  seat: [
    'onMatchStateChangeNotifyMsg',
    new PBMatchStateChangeNotify({ matchState: 8, currentTime: 10, matchStateTimeEnd: 70, sidReal: seat }),
  ],
  'no seat': [
    'onMatchStateChangeNotifyMsg',
    new PBMatchStateChangeNotify({ matchState: 8, currentTime: 10, matchStateTimeEnd: 70 }),
  ],
  end: ['onMatchStateChangeNotifyMsg', new PBMatchStateChangeNotify({ matchState: 10 })],
  refusal: ['onJoinTableFail', new PBJoinTableFail({ code: 5, startTime: 100, currentTime: 40 })],
  late: ['onJoinTableFail', new PBJoinTableFail({ code: 5, startTime: 100, currentTime: 100 })],
} as const;
type Name = keyof typeof messages;

let model: GameModel;
let tell: (name: Name) => void;
let world: GdGameWorld;
let results: Results;
let scoreboard: Partial<MatchScoreboardData>;
const joinAgain = vi.fn();
/** Each panel that takes the place of another begins with it. */
const hideUI = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  // Results scales its waits by 0.5 plus a random number, so 0.5 makes the factor exactly 1: it
  // asks every 5 seconds and allows 2 seconds for a late push. This has to be set before
  // openTable, since the 2 seconds are fixed when Results is constructed.
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  joinAgain.mockReset();
  scoreboard = {};
  openTable();
});

/**
 * Builds one phone with its own model, match and timer, and points the shared variables at it. A
 * phone opened earlier keeps running on its own objects, which the tournament test relies on. The
 * game has no isDedicatedDevice, so Results takes the path of an ordinary phone.
 */
function openTable(): void {
  const match = new MatchDetailsProvider(1);
  match.initDetailsData({ id: 1, serverid: 1, game_type: 8, level_card_type: 1 } as never);
  // Results ignores what the call returns and reads the match instead, so the answer must be
  // written into it. scoreboard is read when the answer is given, not when the test begins; a test
  // can therefore change it between two questions.
  vi.spyOn(KtWsApi, 'getMatchScoreboard').mockImplementation(async () => {
    match.initScoreBoardData({ vs_team_data: null, ...scoreboard } as MatchScoreboardData);
    return scoreboard as MatchScoreboardData;
  });
  model = new GameModel({ uid: me });
  model.match = match;
  model.initMatch();
  const tasks = new TableTasks();
  const game = { gameModel: model, globalData: { uid: me }, tasks, view: {}, isActive: true, joinAgain };
  world = {
    game: game as unknown as GdGame,
    hideUI: hideUI.mockImplementation(() => {
      world.isUiHidden = true;
    }),
    clearOverlay: () => OverlayManager.removeAllOverlay(),
    notices: { showHorseRaceLamp() {} },
    pauses: { update() {} },
  } as unknown as GdGameWorld;
  results = new Results(world);
  tell = (name) => {
    const [handler, message] = messages[name];
    // These four messages begin a new stay at or before a table, so the timer is renewed before
    // anything else hears of them.
    if (['start', 'table', 'refusal', 'late'].includes(name)) tasks.renew();
    if (['start', 'table'].includes(name)) {
      world.clearOverlay();
      world.hideUI();
      // hideUI has just set this to true, and a start puts it back to false. It decides how long
      // Results waits: a deal told after 'start' gets a last look of 3 seconds, one told after
      // 'table' is followed at once.
      world.isUiHidden = name === 'table';
    }
    // The model has to hear first, because Results takes what it shows from the model and would
    // otherwise draw the state before the message.
    model.hear(handler, message);
    // A refusal has no handler of its own in Results, which is told to wait for a table instead.
    // Where Results lacks a handler, as for 'onGameStartMsg', the optional call does nothing and
    // only the model learns of it.
    if (handler === 'onJoinTableFail') void results.waitForTable();
    else void (results as Partial<TableHandlers>)[handler]?.(message as never);
  };
}

afterEach(() => {
  OverlayManager.removeAllOverlay();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/**
 * The names come in the order of this list, not in that of opening, and an empty list means that
 * none of these five lies over the table.
 */
const panels = () =>
  (['pairSettlement', 'fristGameStart', 'gameRoundResult', 'gameResult', 'gameResultGachaLook'] as const).filter(
    (name) => OverlayManager.isOverlayVisible(`${name}Overlay`),
  );

/**
 * Gives all orders of a list by putting each element in front of the orders of the rest: [a, b]
 * becomes [a, b] and [b, a]. The empty list has one order, the empty one; with none at all, the
 * recursion would yield nothing. Elements must differ, as equal ones would be filtered out
 * together.
 */
const orders = <T>(all: T[]): T[][] =>
  all.length ? all.flatMap((one) => orders(all.filter((other) => other !== one)).map((rest) => [one, ...rest])) : [[]];

/**
 * Each row holds the words for the test's title, the messages told and the one panel that must be
 * left. Five messages make 120 orders and four make 24, so a row added here multiplies quickly.
 */
const outcomes: [string, Name[], typeof panels extends () => (infer P)[] ? P : never][] = [
  ['the next seat beside the result', ['deal', 'table', 'result', 'rest', 'seat'], 'gameRoundResult'],
  ['the next seat, also without a result', ['deal', 'table', 'rest', 'seat'], 'fristGameStart'],
  ['the clock of the rest', ['deal', 'table', 'result', 'rest'], 'gameResult'],
  ['that they are out', ['table', 'out', 'rest', 'no seat'], 'gameResult'],
  ['that the match is over', ['deal', 'table', 'result', 'seat', 'end'], 'gameResult'],
  ['how they have done in a single round', ['deal', 'table', 'last result'], 'gameResult'],
  ['that others still play', ['deal', 'table', 'result'], 'gameRoundResult'],
];

test('the result of a deal comes back over its table, and not over that of the next one', async () => {
  tell('start');
  const settled = (games: number) => {
    // This changes the message object that all tests share, so the last line of the test puts the
    // first values back. With 9 games to a round, the deals 6, 7 and 8 all lie before its end.
    Object.assign(messages.table[1], { state: 7, games, gamesPerRound: 9 });
    tell('table');
    return vi.advanceTimersByTimeAsync(10_000);
  };
  tell('deal');
  await settled(6);
  expect(panels()).toEqual(['pairSettlement']);
  await settled(7);
  expect(panels()).toEqual([]);
  tell('refusal');
  tell('deal'); // before the table to which it belongs
  await settled(8);
  expect(panels()).toEqual(['pairSettlement']);
  Object.assign(messages.table[1], { state: 9, games: 6, gamesPerRound: 6 });
});

test.each(outcomes)('players read %s, whatever is told first: %j', async (_, told, panel) => {
  for (const order of orders(told)) {
    tell('start');
    for (const name of order) {
      tell(name);
      await vi.advanceTimersByTimeAsync(200);
    }
    await vi.advanceTimersByTimeAsync(8000);
    // The order is compared with itself just so that a failure prints which one went wrong.
    expect([order, panels()]).toEqual([order, [panel]]);
  }
});

test('whoever had no table until then reads a result that is told before it', async () => {
  for (const name of ['refusal', 'result', 'table'] as const) tell(name);
  await vi.advanceTimersByTimeAsync(2000);
  expect(panels()).toEqual(['gameRoundResult']);
});

const groups = [{ uid: String(me), sid_real: seat }];
const seated = { round_status: 6, round_lefttime: 60, current_round: 1, team_data: { teamid: 1, groups } };

test.each([
  ['where to sit', seated, 'fristGameStart'],
  ['how long the rest lasts', { round_status: 5, break_lefttime: 600 }, 'fristGameStart'],
  ['that they are out', { round_status: 5, break_lefttime: 600, detail: { state: 2 } }, 'gameResultGachaLook'],
  ['that the match is over', { match_status: 6 }, 'gameResultGachaLook'],
])('players whom nobody has told anything learn %s from the score board', async (_, told, panel) => {
  read(UserAuthInfo).initData({ user_id: me, user_token: 'x' } as UserInfo);
  tell('table');
  await vi.advanceTimersByTimeAsync(2000);
  expect(panels()).toEqual(['gameResultGachaLook']);
  // Telling 'table' and drawing the first panel have both called hideUI already. Cleared here, the
  // count covers only what the score board's answer brings about: one call for a different panel,
  // none for the same one.
  hideUI.mockClear();
  scoreboard = told as typeof scoreboard;
  await vi.advanceTimersByTimeAsync(30_000);
  expect(panels()).toEqual([panel]);
  // And whoever reads isn't disturbed: a panel that only has to say something else stays.
  expect(hideUI).toHaveBeenCalledTimes(panel === 'gameResultGachaLook' ? 0 : 1);
});

test('a result that was told before the end of its round learns that the team is out', async () => {
  tell('table');
  tell('result');
  await vi.advanceTimersByTimeAsync(10_000);
  expect(panels()).toEqual(['gameRoundResult']);
  scoreboard = { round_status: 6, detail: { state: 2, rank: 9 } } as typeof scoreboard;
  await vi.advanceTimersByTimeAsync(10_000);
  // The told result had team state 3. The score board's detail now says 2, and the model must
  // merge that and the rank into the result it holds, so that the panel changes without another
  // message.
  expect(panels()).toEqual(['gameResult']);
  expect(model.mTeamResult?.team).toMatchObject({ state: 2, rank: 9 });
});

test('a ranking that was opened from a result stays open when that is drawn anew, and goes with it', async () => {
  tell('table');
  tell('result');
  await vi.advanceTimersByTimeAsync(2000);
  // No content is needed, as only its visibility is checked. Drawing a panel that is already open
  // clears nothing, so the ranking survives the new rank; at 'end' another panel opens, and that
  // clears all overlays first.
  OverlayManager.showOverlay({} as never, 'matchRankOverlay', null);
  scoreboard = { round_status: 6, round_lefttime: 60, detail: { state: 3, rank: 9 } } as typeof scoreboard;
  await vi.advanceTimersByTimeAsync(10_000);
  expect(model.mTeamResult?.team.rank).toBe(9);
  expect([panels(), OverlayManager.isOverlayVisible('matchRankOverlay')]).toEqual([['gameRoundResult'], true]);
  tell('end');
  await vi.advanceTimersByTimeAsync(2000);
  expect([panels(), OverlayManager.isOverlayVisible('matchRankOverlay')]).toEqual([['gameResult'], false]);
});

test('whoever waits for a table joins again when it is due, then every few seconds, and not in a pause', async () => {
  tell('refusal');
  await vi.advanceTimersByTimeAsync(59_000);
  expect(joinAgain).not.toHaveBeenCalled();
  // The refusal names 100 as the start and 40 as the present, so the table is due in 60 seconds.
  // With 2 more for a late push, the first try comes at about 62 seconds, the next ones at 67 and
  // 72: one by 63 seconds, three by 73.
  await vi.advanceTimersByTimeAsync(4000);
  expect(joinAgain).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(joinAgain).toHaveBeenCalledTimes(3);
  scoreboard = { match_status: 5, round_status: 4 };
  await vi.advanceTimersByTimeAsync(6000);
  joinAgain.mockClear();
  await vi.advanceTimersByTimeAsync(20_000);
  expect(joinAgain).not.toHaveBeenCalled();
});

test.each([
  ['between two rounds', 'refusal', { round_status: 5, current_round: 1, break_lefttime: 60 }, { round: 1 }],
  ['of a match that they are out of', 'table', { round_status: 5, detail: { state: 2 } }, { out: 'eliminated' }],
] as const)('whoever opens a table %s soon reads how things stand', async (_, told, board, known) => {
  scoreboard = board as typeof scoreboard;
  tell(told);
  // Results asks without the usual 5 seconds if this is its first wait: at once after a refusal,
  // and after a look of one second at a table. 1.1 seconds cover both.
  await vi.advanceTimersByTimeAsync(1100);
  expect(model.known).toMatchObject(known);
});

test('whoever is refused again and again hears a score board that is slower than the table', async () => {
  // The present implementation is fetched before it is replaced, so that the slow one can call it.
  // It then reads scoreboard after the delay, as it stands when the answer arrives.
  const ask = vi.mocked(KtWsApi.getMatchScoreboard).getMockImplementation()!;
  vi.mocked(KtWsApi.getMatchScoreboard).mockImplementation(async (id) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return ask(id);
  });
  // Each new refusal begins a new wait, so an answer still under way belongs to an older one.
  // Results must let the model hear it all the same.
  joinAgain.mockImplementation(() => tell('late'));
  tell('start');
  tell('refusal');
  await vi.advanceTimersByTimeAsync(2000);
  scoreboard = { round_status: 5, current_round: 1, break_lefttime: 600 };
  await vi.advanceTimersByTimeAsync(10_000);
  expect(model.mMatchState).toBe(7);
});

test('a pause that has run out is over, although the score board is a second behind', async () => {
  const isPausedAfter = async (seconds: number) => {
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    return model.mMatchIsPause;
  };
  tell('refusal');
  scoreboard = { match_status: 5, round_status: 4 };
  expect(await isPausedAfter(6)).toBe(true);
  // Only the model is told, so the rhythm of questions goes on at 0, 5, 10 and 15 seconds. The
  // pause told at 6 ends at 9; the question at 10 still gets a paused board and must not count,
  // the one at 15 must.
  model.hear('onMatchLivePauseNotifyMsg', new PBMatchLivePauseNotify({ pauseState: 2, leftTime: 3 }));
  expect(await isPausedAfter(2)).toBe(true);
  expect(await isPausedAfter(3)).toBe(false); // it has been asked a second after the end
  expect(await isPausedAfter(5)).toBe(true); // paused anew
});

test('a score board that was asked during a pause doesn’t bring it back on a slow line', async () => {
  tell('refusal');
  await vi.advanceTimersByTimeAsync(0);
  const { match } = model;
  // Only the next question, at 5 seconds, is slow and answers at 9.5, after the pause of 7 seconds
  // has run out. Results stops waiting for it after 2 seconds and asks again at 12, which lies
  // beyond the check at 9.8.
  vi.mocked(KtWsApi.getMatchScoreboard).mockImplementationOnce(async () => {
    await new Promise((resolve) => setTimeout(resolve, 4500));
    match.initScoreBoardData({ match_status: 5, round_status: 4 } as MatchScoreboardData);
    return {} as MatchScoreboardData;
  });
  model.hear('onMatchLivePauseNotifyMsg', new PBMatchLivePauseNotify({ pauseState: 2, leftTime: 7 }));
  await vi.advanceTimersByTimeAsync(9800); // asked after 5 seconds, it has just answered
  expect(match.scoreboard.isPaused).toBe(true);
  expect(model.mMatchIsPause).toBe(false);
});

test.each([
  ['nothing', {}],
  ['the seat', { ...seated, round_status: 1, current_round: 0, start_lefttime: 0, sign_lefttime: 0 }],
  ['that the round has begun', { ...seated, round_status: 2 }],
])('whoever is refused again and again, while the score board tells %s, reads on', async (_, told) => {
  read(UserAuthInfo).initData({ user_id: me, user_token: 'x' } as UserInfo);
  scoreboard = told as typeof scoreboard;
  joinAgain.mockImplementation(() => tell('late'));
  tell('refusal');
  await vi.advanceTimersByTimeAsync(65_000);
  joinAgain.mockClear();
  const show = vi.spyOn(OverlayManager, 'showOverlay');
  const ask = vi.mocked(KtWsApi.getMatchScoreboard).mockClear();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(show).not.toHaveBeenCalled();
  // One try and one question every 5 seconds make 12 in a minute; one more or less depends on
  // where the minute begins.
  for (const { mock } of [joinAgain, ask]) expect(mock.calls.length).toBeOneOf([11, 12, 13]);
});

test('a late round leaves what players read at their last table, and fetches them once it is known to have begun', async () => {
  read(UserAuthInfo).initData({ user_id: me, user_token: 'x' } as UserInfo);
  joinAgain.mockImplementation(() => tell('table'));
  for (const name of ['table', 'result', 'seat'] as const) tell(name);
  scoreboard = { ...seated, round_lefttime: 0 } as typeof scoreboard;
  await vi.advanceTimersByTimeAsync(75_000);
  expect(joinAgain).toHaveBeenCalled();
  joinAgain.mockClear();
  // With the last table still there, Results tries to join only from 2 to 10 seconds after the
  // hour. Then it goes on asking the score board, and the result stays readable until that reports
  // round 2 as begun.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(joinAgain).not.toHaveBeenCalled();
  expect(panels()).toEqual(['gameRoundResult']);
  scoreboard = { ...seated, round_status: 2, current_round: 2 } as typeof scoreboard;
  await vi.advanceTimersByTimeAsync(11_000);
  expect(joinAgain).toHaveBeenCalled();
});

test('a table that shows nothing asks what comes next', async () => {
  // A copy leaves the shared message as it is. Model and Results are called directly, because tell
  // would also clear the panels and hide the UI.
  const bare = new PBTableInfoGuandan({ ...messages.table[1], state: 7 });
  model.hear('onTableInfoMsg', bare);
  void results.onTableInfoMsg();
  scoreboard = { round_status: 5, current_round: 1, break_lefttime: 600 };
  await vi.advanceTimersByTimeAsync(15_000);
  expect(panels()).toEqual(['fristGameStart']);
});

test('whoever has no seat in the next round looks on, and asks once for that', async () => {
  for (const name of ['table', 'result'] as const) tell(name);
  await vi.advanceTimersByTimeAsync(8000);
  scoreboard = { round_status: 6, current_round: 1, round_lefttime: 60 };
  await vi.advanceTimersByTimeAsync(8000);
  scoreboard = { round_status: 2, current_round: 2 };
  await vi.advanceTimersByTimeAsync(30_000);
  // The join happens when an answer raises the known round from 1 to 2. Later answers name 2
  // again, which is no rise, so the count stays at 1 although nothing comes of the join.
  expect(joinAgain).toHaveBeenCalledTimes(1);
  expect(model.known.round).toBe(2);
});

test('a hall that takes its time is heard all the same', async () => {
  const ask = vi.mocked(KtWsApi.getMatchScoreboard).getMockImplementation()!;
  vi.mocked(KtWsApi.getMatchScoreboard).mockImplementation(async (id) => {
    // Results waits 2 seconds for an answer and then goes on, so several questions are open at
    // once. An answer that takes 9 seconds must still count as long as no later question has been
    // answered before it.
    await new Promise((resolve) => setTimeout(resolve, 9000));
    return ask(id);
  });
  for (const name of ['table', 'result'] as const) tell(name);
  scoreboard = { round_status: 5, current_round: 1, break_lefttime: 600 };
  await vi.advanceTimersByTimeAsync(60_000);
  expect(panels()).toEqual(['gameResult']);
});

test('an answer that another one has overtaken says nothing', async () => {
  const ask = vi.mocked(KtWsApi.getMatchScoreboard).getMockImplementation()!;
  for (const name of ['table', 'result'] as const) tell(name);
  await vi.advanceTimersByTimeAsync(1000);
  const boards = [
    { round_status: 2, current_round: 1 },
    { round_status: 6, current_round: 1, round_lefttime: 60 },
  ];
  vi.mocked(KtWsApi.getMatchScoreboard).mockImplementation(async (id) => {
    const board = boards.shift() ?? { round_status: 6, current_round: 1, round_lefttime: 50 };
    // The first question goes out at 5 seconds and is answered at 14; the second goes out at 12
    // and is answered at once. So the older board, with its round already begun, arrives last and
    // must be dropped.
    await new Promise((resolve) => setTimeout(resolve, board.round_status === 2 ? 9000 : 0));
    scoreboard = board;
    return ask(id);
  });
  await vi.advanceTimersByTimeAsync(18_000);
  expect(model.known).toMatchObject({ state: 8, round: 1 });
});

test('nobody asks any more after the end of the match, whatever the score board leaves out', async () => {
  for (const name of ['table', 'deal', 'end'] as const) tell(name);
  scoreboard = { match_status: 6 };
  await vi.advanceTimersByTimeAsync(20_000);
  const ask = vi.mocked(KtWsApi.getMatchScoreboard);
  // The end that was told isn't enough to stop the questions: the score board has to report the
  // match as over too. Hence it is asked at least once, and after that no more.
  expect(ask).toHaveBeenCalled();
  ask.mockClear();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(ask).not.toHaveBeenCalled();
});

test('the phones of a tournament whose round is late ask for their tables one after the other', async () => {
  // With real chance, each phone allows between 1 and 3 seconds for a late push, and its first try
  // falls between 61 and 63 seconds. joined counts in tenths of a second: 300 phones spread over
  // these 20 tenths make about 15 in each, while a fixed factor would put all 300 into one.
  vi.mocked(Math.random).mockRestore();
  const joined: number[] = [];
  joinAgain.mockImplementation(() => joined.push(Math.floor(Date.now() / 100)));
  for (let phone = 0; phone < 300; phone++) {
    openTable();
    tell('refusal');
  }
  await vi.advanceTimersByTimeAsync(70_000);
  const busiest = Math.max(...joined.map((moment) => joined.filter((other) => other === moment).length));
  expect(joined.length).toBeGreaterThan(300);
  expect(busiest).toBeLessThan(60);
});

test('whoever waits with a clock that is set back still reads how long', async () => {
  tell('refusal');
  scoreboard = { match_status: 3, start_lefttime: 50 };
  // An hour is taken off the clock while the timers run on. An end reckoned on the old clock would
  // now seem more than 3600 seconds away; the 50 seconds from the score board must replace it.
  vi.setSystemTime(Date.now() - 3_600_000);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(model.secondsLeft).toBeLessThan(60);
});

test('what the score board still answers opens nothing over a table that has sent its player away', async () => {
  tell('table');
  await vi.advanceTimersByTimeAsync(2000);
  let answer = () => {};
  const wait = new Promise<void>((resolve) => {
    answer = resolve;
  });
  const ask = vi.mocked(KtWsApi.getMatchScoreboard).getMockImplementation()!;
  vi.mocked(KtWsApi.getMatchScoreboard).mockImplementation(async (id) => {
    await wait;
    return ask(id);
  });
  await vi.advanceTimersByTimeAsync(5000);
  // The question asked at about 6 seconds is still open here. stop ends the wait to which it
  // belongs, so its answer reaches the model but draws no panel.
  results.stop();
  world.clearOverlay();
  scoreboard = { match_status: 6 };
  answer();
  await vi.advanceTimersByTimeAsync(100);
  // This proves that the answer did arrive; without it, the empty list below could just mean that
  // nothing had come yet.
  expect(model.match.scoreboard.matchStatus).toBe(6);
  expect(panels()).toEqual([]);
});
