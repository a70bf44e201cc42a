/*
 * Draws a page with one button for each look of a table panel, and shows the chosen panel inside a
 * table box. A click clears the overlays, has openTable build a new game for the look's match, and
 * lets the look's show function feed that game its messages and return the panel. OverlayManager
 * takes the panel, and OverlayLayer is its place on the page. The sample builders in between share
 * a few people and matches, with later values overriding earlier ones. The seat looks also write
 * to providers that outlive the game.
 */
import { type ReactNode, useState } from 'react';
import { noLimit, TableState, TeamState } from '../../../src/common/enums.ts';
import { KtEvent } from '../../../src/common/events.ts';
import { decode } from '../../../src/models/fields.ts';
import type { MatchLiveListItemData } from '../../../src/models/match.ts';
import { TeamData } from '../../../src/models/scoreboard.ts';
import { UserHonorRankData } from '../../../src/models/users.ts';
import { type StackView, useView } from '../../../src/navigation/hooks.ts';
import type { Values } from '../../../src/net/codec.ts';
import {
  JoinTableFailCode,
  PBFinalGame,
  PBJoinTableFail,
  PBLiveMatchTeamData,
  PBMatchLiveServer2Client,
  PBMatchLiveTeamResult,
  PBMatchStateChangeNotify,
  PBTableInfoGuandan,
} from '../../../src/net/generated/messages.ts';
import { ProLoginInfoProvider, UserLoginDeviceProvider } from '../../../src/state/app.ts';
import { read } from '../../../src/state/holder.ts';
import { MatchDetailsProvider, type MatchScoreboardProvider } from '../../../src/state/match.ts';
import { GdGame } from '../../../src/table/game/gd_game.tsx';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import { BoardInfoOverlay } from '../../../src/table/panels/BoardInfoOverlay.tsx';
import { ByeTipsOverlay } from '../../../src/table/panels/ByeTipsOverlay.tsx';
import { ConfirmScoreOverlay } from '../../../src/table/panels/ConfirmScoreOverlay.tsx';
import { FristGameStartOverlay } from '../../../src/table/panels/FristGameStartOverlay.tsx';
import {
  GameResultGachaLookOverlay,
  GameResultGachaOverlay,
} from '../../../src/table/panels/GameResultGachaOverlay.tsx';
import { GameResultOverlay } from '../../../src/table/panels/GameResultOverlay.tsx';
import { GameRoundResultOverlay } from '../../../src/table/panels/GameRoundResultOverlay.tsx';
import { MatchRankOverlay } from '../../../src/table/panels/MatchRankOverlay.tsx';
import { OverlayLayer, OverlayManager } from '../../../src/table/panels/OverlayManager.tsx';
import { PairSettlementOverlay } from '../../../src/table/panels/PairSettlementOverlay.tsx';
import { PasueOverlay } from '../../../src/table/panels/PasueOverlay.tsx';
import { PlayerInfoOverlay } from '../../../src/table/panels/PlayerInfoOverlay.tsx';
import { UpdateRoomRankEvent } from '../../../src/table/panels/ranking.ts';
import { ScanToSeatOverlay } from '../../../src/table/panels/ScanToSeatOverlay.tsx';
import { SubmitScoreOverlay } from '../../../src/table/panels/SubmitScoreOverlay.tsx';
import styles from './table_panels.module.css';

/**
 * The uid is the index plus one, and other samples build on that: odd uids belong to team 12, even
 * ones to team 108. The icons run 1, 4, 7 and so on, so no two people look alike.
 */
const people = ['南风知意', '阿杰', '秦淮河畔钓鱼的老陈爱掼蛋', '山城棒棒', '老陈', '欧阳修远'].map((name, i) => ({
  uid: i + 1,
  name,
  nick: name,
  icon: String(i * 3 + 1),
}));
/**
 * In the order of seats 1 to 4, so partners sit opposite each other: uids 1 and 3 against 2 and 4.
 */
const [me, right, partner, left] = people;

/** A match of each game type, with what its organiser has chosen. */
const matches = {
  pairs: { game_type: 1, per_round_mode: 1, level_card_type: 1 },
  fours: { game_type: 3, per_round_mode: 1, level_card_type: 2 },
  changing: { game_type: 6, per_round_mode: 1, level_card_type: 1, player_match_type: 2 },
  fixed: { game_type: 6, per_round_mode: 2, level_card_type: 3, player_match_type: 3 },
  single: { game_type: 7, per_round_mode: 1, level_card_type: 1, eliminate_switch: 1 },
  knockout: { game_type: 7, per_round_mode: 1, level_card_type: 1, eliminate_switch: 2 },
  levels: { game_type: 8, per_round_mode: 2, level_card_type: 3 },
  overA: { game_type: 8, per_round_mode: 3, level_card_type: 3 },
};
/**
 * Taken from the keys above, so a look that names a match not listed there doesn't compile.
 */
type MatchName = keyof typeof matches;

/**
 * What a button stands for: the match to open, whether the user is a mere onlooker, and how to get
 * the panel. The function receives a game made for this click, so it may change that game freely
 * without touching other looks.
 */
type Look = { of: MatchName; looksOn?: boolean; show: (game: GdGame) => ReactNode };

/**
 * The user's pair wins this deal by 2. Looks replace single fields of it: with winuids [2, 4] the
 * same deal is lost.
 */
const deal = {
  uids: [1, 2, 3, 4],
  winuids: [1, 3],
  winscore: 2,
  unfinishedTableNum: 19,
  userdata: [me, right, partner, left].map(({ uid }) => ({
    uid,
    teamid: uid % 2 ? 12 : 108,
    teamName: uid % 2 ? '金陵掼蛋俱乐部第一代表队' : '飞龙队',
  })),
};
/**
 * Returns only the show part of a look; the caller adds the match by spreading. The given values
 * replace whole fields, so a new uids list isn't merged with the old one.
 */
const settlement = (values: Values<PBFinalGame> = {}) => ({
  show(game: GdGame) {
    const data = new PBFinalGame({ ...deal, ...values });
    // The model hears the very object that the panel gets, and hears it first, so whatever the
    // panel reads from the game agrees with its data.
    game.gameModel.hear('onFinalGameMsg', data);
    return <PairSettlementOverlay game={game} data={data} />;
  },
});

/** Six deals a round; every third round is lost. */
const rounds = (count: number, deals = 6) =>
  Array.from({ length: count }, (_, i) => ({
    vsTeamid: 108,
    side: 1 + (i % 2),
    result: i % 3 === 2 ? -1 : 1,
    lvups: 7 + i,
    diffScore: i % 3 === 2 ? -2.5 : 4.25,
    score: i % 3 === 2 ? 0 : 2,
    fieldPoints: 12.5 - i,
    avgPoints: 0.58333,
    rank: 3 + i,
    games: Array.from({ length: deals - (i % 2) }, (_, game) => ({ lvupOpen: game % 4, lvupClose: (game + i) % 4 })),
  }));

/**
 * The size of the group follows the match: four people for fours, two for pairs and for game type
 * 8, otherwise the user alone. Since values come last, a look can replace the rounds or add a
 * state, and then the whole field is exchanged.
 */
const team = (of: MatchName, values: Values<PBLiveMatchTeamData> = {}): Values<PBLiveMatchTeamData> => ({
  teamid: 12,
  teamName: '金陵掼蛋俱乐部第一代表队',
  groups: (of === 'fours'
    ? [me, partner, people[4], people[5]]
    : of === 'pairs' || matches[of].game_type === 8
      ? [me, partner]
      : [me]
  ).map((person, i) => ({ ...person, sidReal: [10003, 30003, 25003, 45003][i] })),
  rounds: rounds(2),
  rank: 3,
  totalWins: 2,
  totalDraws: 1,
  totalLvups: 15,
  totalDiffScore: 8.5,
  totalScore: 4,
  totalFieldPoints: 24,
  avgPoints: 0.58333,
  totalVsScore: 5.5,
  ...values,
});

/**
 * A result after the second round. The state ends at 1185 with the current time at 1000, which
 * leaves 185 seconds, shown as 03:05. The next seat 20007 appears as 南区7号位. The numbers differ
 * from each other so that a mix-up shows in the text.
 */
const result = (of: MatchName, values: Values<PBMatchLiveTeamResult> = {}) =>
  new PBMatchLiveTeamResult({
    team: team(of),
    round: 2,
    unfinishedTableNum: 5,
    currentTime: 1000,
    matchStateTimeEnd: 1185,
    nextRoundSidReal: 20007,
    currentRoundPlayerNum: 64,
    nextRoundPlayerNum: 32,
    ...values,
  });

/**
 * The state is set before values are spread, so a look could override that as well.
 */
const roundResult = (of: MatchName, state = 6, values: Values<PBMatchLiveTeamResult> = {}): Look => ({
  of,
  // told runs while the element is being created, so the model has heard the result before the
  // panel renders for the first time.
  show: (game) => (
    <GameRoundResultOverlay game={game} data={told(game, result(of, { matchState: state, ...values }))} />
  ),
});

/**
 * Passes the message to the model and gives back the same object, which lets callers use it inside
 * an expression.
 */
const told = (game: GdGame, data: PBMatchLiveTeamResult) => {
  game.gameModel.hear('onMatchLiveTeamResultMsg', data);
  return data;
};

const matchResult = (
  of: MatchName,
  state: number = MatchState.over,
  values: Values<PBLiveMatchTeamData> = {},
): Look => ({
  of,
  show(game) {
    // Five rounds unless values bring their own. Index 2 is the lost one, with a score of 0 and a
    // difference of -2.5; rounds at odd indexes have five deals and not six, which leaves their
    // last cell without a figure.
    const own = team(of, { rounds: rounds(5), ...values });
    const data = told(game, result(of, { team: own, matchState: state, matchStateTimeEnd: 6400 }));
    return <GameResultOverlay game={game} data={data} />;
  },
});

/** So many deals, in which everybody wins with everybody. */
const competition = (of: MatchName, count: number): Look => ({
  of,
  // This panel gets its data directly and the model hears nothing. With a count of 0 there is
  // still one round, but its list of deals is empty.
  show: (game) => {
    // With fixed partners the winners alternate between 1, 3 and 2, 4. Otherwise uid 1 wins each
    // deal, with 2, 3 and 4 in turn. Four deals score 1, 2, 3 and 1, so the user ends at +7, while
    // uid 4 wins only the third and ends at -1 - 2 + 3 - 1 = -1.
    const games = Array.from({ length: count }, (_, i) => ({
      finishedUidOpen: [1, 2, 3, 4],
      winUidOpen: of === 'fixed' ? [1 + (i % 2), 3 + (i % 2)] : [1, 2 + (i % 3)],
      score: 1 + (i % 3),
      winnerLvupOpen: 1 + (i % 3),
    }));
    return <GameResultGachaOverlay game={game} data={result(of, { team: { rounds: [{ games }] } })} />;
  },
});

/**
 * Ranking rows in order. Index 2 keeps the user's own team name and people, the others get people
 * shifted by the index: the first pair is people[1] and people[2]. Index 3 is eliminated and index
 * 5 has given up, so a list of three shows neither. The score falls by 2.5 a row and is below zero
 * from index 5 on, 12 - 12.5 = -0.5.
 */
const ranked = (of: MatchName, count: number) =>
  Array.from({ length: count }, (_, i) => ({
    ...team(of, {
      rank: i + 1,
      teamid: i + 9,
      state: i === 5 ? TeamState.gaveUp : i === 3 ? TeamState.eliminated : 0,
      totalScore: 12 - i * 2.5,
      ...(i !== 2 && { teamName: '飞龙队', groups: (team(of).groups ?? []).map((_, n) => people[(i + n + 1) % 6]) }),
    }),
  })).map((values) => new PBLiveMatchTeamData(values));

const ranking = (of: MatchName, count = 50): Look => ({
  of,
  // The rows are handed over as a prop, unlike on the board, which asks the game for them.
  show: (game) => <MatchRankOverlay game={game} teams={ranked(of, count)} />,
});

const board = (of: MatchName, tab: 1 | 2 = 1): Look => ({
  of,
  show: (game) => {
    // Set on the model before the panel exists, as the choice of tab isn't a prop.
    game.gameModel.boardInfoTab = tab;
    const count = matches[of].game_type === 6 ? 4 : 50;
    // Replaces the request for the ranking by one that answers at once with sample rows, through
    // the event. It has to be in place before the panel renders and may call it.
    game.sendGetRank = () => KtEvent.fire(new UpdateRoomRankEvent(ranked(of, count)));
    // Times are in seconds: 3725 until the next rest reads as 01:02:05, and 1834 left of the round
    // as 00:30:34.
    const data = {
      currentRound: 2,
      currentGame: 3,
      totalRound: 7,
      playerCount: 128,
      teamCount: 64,
      nextRestTime: 3725,
      roundLeftTime: 1834,
      finishedTableNum: 11,
      unfinishedTableNum: 20,
      byesTeamNum: 1,
      gameTypeName: '复式双人瑞士移位赛',
      pipeiRule: '固定队友',
    };
    return <BoardInfoOverlay game={game} data={new PBMatchLiveServer2Client(data)} />;
  },
});

/**
 * Two messages make up this panel. The state change carries the clock, 5820 - 1000 = 4820 seconds
 * or 80:20, and the seat; the failed join carries the number of rounds and deals. A seat of 25003
 * reads as 南区3号位 in fours, and 10127 as 127号桌-东位 in levels.
 */
const waiting = (of: MatchName, sidReal = 0): Look => ({
  of,
  show: (game) => {
    const { gameModel } = game;
    const draw = { matchState: MatchState.seated, matchStateTimeEnd: 5820, currentTime: 1000, sidReal };
    gameModel.hear('onMatchStateChangeNotifyMsg', new PBMatchStateChangeNotify(draw));
    const code = JoinTableFailCode.JoinTableFailCode_NotAssignTable;
    gameModel.hear('onJoinTableFail', new PBJoinTableFail({ code, totalRoundNum: 7, gamesPerRound: 6 }));
    return <FristGameStartOverlay game={game} />;
  },
});
/**
 * The time left is in seconds, so 90 gives 01:30; the plain pauses leave it at 0.
 */
const pause = (of: MatchName, leftTime = 0): Look => ({
  of,
  show: ({ gameModel }) => <PasueOverlay model={gameModel} leftTime={leftTime} />,
});

/**
 * Both looks finish in the same order, 3, 2, 4, 1, and differ only in isDisputed.
 */
const checking = (isDisputed: boolean): Look => ({
  of: 'single',
  show: (game) => <ConfirmScoreOverlay {...{ game, isDisputed }} finishUid={[3, 2, 4, 1]} />,
});

/** The card of a player at the table, as an administrator or anybody else sees it. */
const player = (isAdmin: boolean, mGameState: number): Look => ({
  of: 'changing',
  show: (game) => {
    // Both values belong to the model and not to the props, so they are set before the panel is
    // made. The next click builds a new game, and they vanish with this one.
    Object.assign(game.gameModel, { isAdmin, mGameState });
    const data = decode(UserHonorRankData, {
      ...{ uid: 2, icon: '4', rank: 31, points: 1205, champion: 6, reward: 14, win_rate: '61%', first_rate: '27%' },
    });
    return <PlayerInfoOverlay game={game} data={data} sid={3} name={right.name} />;
  },
});

/**
 * What a seat look may vary: fields laid over the scoreboard, the seat for the next round, and the
 * status of the match.
 */
type Seating = { round: Partial<MatchScoreboardProvider>; nextSeat?: number; status?: number };

/** A seat device without a player. */
const seat = (of: MatchName, { round, nextSeat = 0, status = 4 }: Seating): Look => ({
  of,
  show: ({ gameModel }) => {
    const player = { ...people[2], uid: '10086', sidReal: 21005, side: 2 as const, seatNum: 1005 };
    const team = { teamId: 108, teamName: '金陵掼蛋俱乐部第一代表队' };
    // These login providers belong to the app and not to the game, so what is written here remains
    // after the look is closed. Each seat look therefore writes all of them anew, the seat of the
    // next round included, even if that is 0.
    read(ProLoginInfoProvider).initData({ match_id: null, seat_id: 21005, device_no: 1, device_id: 'A1' });
    const match = Object.assign(gameModel.match, { matchStatus: status, startLefttime: 3725 });
    // The look's own fields come last, so teammates: null takes the default player away again, and
    // a given roundLefttime replaces 360125.
    Object.assign(match.scoreboard, { ...team, roundLefttime: 360_125, teammates: [player] }, round);
    read(UserLoginDeviceProvider).initCurrentData({ ...player, ...team });
    read(UserLoginDeviceProvider).initPreviousData(nextSeat);
    return <ScanToSeatOverlay match={match} />;
  },
});

/**
 * The keys are the button texts, their order is the order of the buttons, and the browser test
 * finds looks by them, so a renamed key must be renamed there too. The helpers run when the module
 * loads, which is why they and their samples stand above; the show functions wait for a click.
 */
const looks: Record<string, Look> = {
  'no table yet, competition': waiting('changing'),
  'no table yet, fours': waiting('fours', 25003),
  'no table yet, levels': waiting('levels', 10127),
  bye: { of: 'pairs', show: (game) => <ByeTipsOverlay game={game} /> },
  'paused, pairs': pause('pairs'),
  'paused, competition': pause('changing'),
  'going on soon': pause('changing', 90),
  'real cards, entry': { of: 'single', show: (game) => <SubmitScoreOverlay game={game} /> },
  'real cards, check': checking(false),
  'real cards, dispute': checking(true),
  'player, before the first deal': player(false, TableState.waiting),
  'player, seen by an administrator': player(true, TableState.waiting),
  'player, seen by an administrator in a deal': player(true, TableState.playing),
  'seat, before any reply': seat('pairs', { round: { teammates: null }, status: 1 }),
  'seat, no player': seat('single', {
    round: { teammates: null, matchRoundStatus: 2, currentRound: 2, roundLefttime: 1834 },
  }),
  'seat, next round': seat('fours', { round: { matchRoundStatus: 6, currentRound: 2 }, nextSeat: 36012 }),
  'seat, next round, single': seat('single', { round: { matchRoundStatus: 6 }, nextSeat: 30012 }),
  'seat, bye': seat('pairs', { round: { matchRoundStatus: 2, isEmptyTable: true, ownTeam: decode(TeamData, {}) } }),
  'seat, match over': seat('levels', { round: {}, status: 6 }),
  'settled, pairs': { of: 'pairs', ...settlement() },
  'settled, fours, lost': { of: 'fours', ...settlement({ winuids: [2, 4], uids: [4, 1, 2, 3] }) },
  'settled, points': { of: 'changing', ...settlement() },
  'settled, last one': { of: 'levels', ...settlement({ finishType: 3, finishId: 1 }) },
  'settled, looked on': { of: 'pairs', looksOn: true, ...settlement({ winuids: [2, 4], uids: [2, 4] }) },
  'round, pairs': roundResult('pairs'),
  'round, fours': roundResult('fours', MatchState.seated),
  'round, first, fours': roundResult('fours', 6, { round: 1, team: team('fours', { rounds: rounds(1, 9) }) }),
  'round, fours, one room still plays': roundResult('fours', 6, {
    team: team('fours', { rounds: [{ vsTeamid: 108, games: [{ lvupOpen: 2, finishedUidOpen: [1, 3, 2, 4] }] }] }),
  }),
  'round, bye': roundResult('pairs', 6, { team: team('pairs', { rounds: [{ rank: 4 }] }) }),
  'round, single': roundResult('single', MatchState.seated),
  'round, knockout': roundResult('knockout'),
  'round, levels': roundResult('levels', 6, { giveupTeamid: 108 }),
  'round, over A': roundResult('overA'),
  'match, pairs': matchResult('pairs'),
  'match, fours': matchResult('fours', MatchState.resting),
  'match, fours, first': matchResult('fours', MatchState.over, { rounds: rounds(1, 9) }),
  'match, knocked out': matchResult('knockout', MatchState.seated, { state: TeamState.eliminated }),
  'match, levels': matchResult('levels'),
  'match, over A': matchResult('overA'),
  'match, no round': matchResult('single', MatchState.over, { rounds: [] }),
  'competition, 4 deals': competition('changing', 4),
  'competition, 12 deals': competition('changing', 12),
  'competition, pairs': competition('fixed', 5),
  'competition, no deal': competition('changing', 0),
  'competition, looked on': {
    of: 'changing',
    show: (game) => <GameResultGachaLookOverlay game={game} />,
  },
  'ranking, pairs': ranking('pairs'),
  'ranking, fours': ranking('fours'),
  'ranking, three singles': ranking('knockout', 3),
  'ranking, levels': ranking('levels'),
  'ranking, empty': ranking('changing', 0),
  'board, pairs': board('pairs'),
  'board, levels': board('levels'),
  'board, competition': board('changing'),
  'board, over A': board('overA'),
  'board, ranking, pairs': board('pairs', 2),
  'board, ranking, fours': board('fours', 2),
  'board, ranking, knockout': board('knockout', 2),
  'board, ranking, points': board('changing', 2),
  'board, ranking, fixed': board('fixed', 2),
  'round, given up': roundResult('levels', 6, { team: team('levels', { state: TeamState.gaveUp }) }),
};

/** The panels of the card table over their felt, each look of them with a message of its own. */
export default function TablePanels() {
  const view = useView();
  const [shown, setShown] = useState('');
  // Every panel is shown under the same overlay name, whatever it is, so the old one is removed
  // first. The game is opened before the look's show runs, because that function already sends
  // messages to it.
  const show = (name: string) => {
    OverlayManager.removeAllOverlay();
    OverlayManager.showOverlay(view, 'pairSettlementOverlay', looks[name].show(openTable(view, looks[name])));
    setShown(name);
  };
  return (
    <>
      <nav className={styles.looks}>
        {Object.keys(looks).map((name) => (
          <button key={name} type="button" aria-pressed={name === shown} onClick={() => show(name)}>
            {name}
          </button>
        ))}
      </nav>
      <div className={styles.table}>
        <OverlayLayer />
      </div>
    </>
  );
}

/**
 * Builds a game with the table already set, in its second round and third deal, so that a look
 * only has to add its own messages.
 */
function openTable(view: StackView, { of, looksOn }: Look): GdGame {
  const match = matches[of];
  // Mode 1 plays a fixed six deals a round, the other modes have no limit. The same value goes
  // into the details and into the table message, so the two agree.
  const deals = match.per_round_mode === 1 ? 6 : noLimit;
  const title = '2026 全国大众掼蛋公开赛华东赛区城市选拔赛';
  const common = {
    id: 1,
    serverid: 1,
    title,
    match_level: 3,
    total_round: 7,
    per_over_option: 'A',
    per_round_time: 2400,
  };
  const details = new MatchDetailsProvider(1);
  // The match comes last and adds its type and modes to the common fields. The cast covers a
  // partial record: fields not given here are simply undefined.
  details.initDetailsData({ ...common, per_round_count: deals, ...match } as MatchLiveListItemData);
  Object.assign(details, { communityId: 100_001, communityName: '老城南掼蛋馆', communityIcon: '3' });
  // The element is never attached to the page, so whatever the game draws into it stays unseen and
  // only the panel shows.
  const game = new GdGame(view, document.createElement('div'), details);
  // Nobody in the samples has uid 99, so an onlooker matches no seat. The uid is set before the
  // model is initialised and hears of the table.
  game.globalData.uid = looksOn ? 99 : me.uid;
  game.gameModel.initMatch();
  // Seat numbers are 10003, 20003, 30003 and 40003, in the order of the people. The first matches
  // the seat that team() gives the user.
  const seatInfos = [me, right, partner, left].map((player, i) => ({
    sid: i + 1,
    sidReal: (i + 1) * 10000 + 3,
    player,
  }));
  const { game_type: matchType } = match;
  const counts = { totalRoundNum: 7, gamesPerRound: deals, round: 2, games: 3 };
  const table = { matchName: title, matchType, ...counts, unfinishedTableNum: 19, seatInfos };
  game.gameModel.hear('onTableInfoMsg', new PBTableInfoGuandan(table));
  return game;
}
