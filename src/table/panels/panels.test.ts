/*
 * Checks the texts and figures of the table's panels without rendering them: the rules of a match,
 * the columns of a round and of the ranking, the two sides of a settled deal and the standings of
 * a competition. Most cases go through tableOf, which decodes raw match fields into the shared
 * details and seats four players around a new model. Results are joined into one string, so that
 * an expectation covers wording, order and number format at once.
 */
import { expect, test } from 'vitest';
import { noLimit } from '../../common/enums.ts';
import { formatReal, formatSmartTruncatedDecimal } from '../../common/format.ts';
import { decode } from '../../models/fields.ts';
import { MatchLiveListItemData } from '../../models/match.ts';
import {
  PBFinalGame,
  PBLiveMatchGame,
  PBLiveMatchRound,
  PBLiveMatchTeamData,
  PBMatchLiveTeamResult,
  PBTableInfoGuandan,
} from '../../net/generated/messages.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { GameModel } from '../model/game_model.ts';
import { competitionOf, rankCompetitors } from './competition.ts';
import { levelsOf, rankFigures, roundFigures } from './figures.tsx';
import { boardTexts, firstDealRules } from './rule_texts.ts';
import { sidesOf } from './settlement.ts';

/**
 * Shared by the tables made below: tableOf fills it anew, so a model should be read before the
 * next one is made.
 */
const details = new MatchDetailsProvider(1);

/** The table of a match: players 1 to 4 on the seats of that number. */
function tableOf(match: object, uid = 1): GameModel {
  // Fields of `match` come last and so win over the defaults, as level_card_type 3 does over 1.
  // This has to come before the table message, which takes its match type from the decoded
  // details.
  details.initDetailsData(decode(MatchLiveListItemData, { id: 1, serverid: 1, level_card_type: 1, ...match }));
  const model = new GameModel({ uid });
  model.match = details;
  model.initMatch();
  const seatInfos = [1, 2, 3, 4].map((sid) => ({ sid, player: { uid: sid } }));
  model.onTableInfoMsg(new PBTableInfoGuandan({ matchType: details.gameType!, seatInfos }));
  return model;
}

test.each([
  // game type, mode, deals, seconds: what the board says, and what is said before the first deal
  [1, 1, 6, noLimit, '第一二轮 | 第 3 副 |  | 共一五轮，6副牌/轮 | 64 人 / 32 队', '共 一五 轮 6 副'],
  [
    ...([3, 2, noLimit, noLimit] as const),
    '第一二轮 | 第 3 副 | (不限时 / 不限副数 / 过A则本轮结束) | 共一五轮 | 64 人 / 32 队',
    '共一五轮 过A 则本轮结束',
  ],
  [
    ...([8, 2, 8, 2400] as const),
    '第一二轮 第3副 | clock | (40分钟 / 8副 / 过A则本轮结束) | 共一五轮 | 64 人 / 32 队',
    '共一五轮 40分钟/8副牌/过A 则本轮结束',
  ],
  [8, 3, 8, 2400, '第一二轮 | clock | (8副 / 40分钟则本轮结束) | 共一五轮 | 64 人 / 32 队', '共 一五 轮 8 副'],
  [7, 1, noLimit, noLimit, '第一二轮 | 第 3 副 |  | 共一五轮，不限副数 | 64 人', '共 一五 轮 不限副数'],
  [6, 1, 4, 2400, '比赛进行中 | 第 3 副 |  | 共 4 副 | 64 人', '共 4 副'],
  [6, 2, noLimit, 2400, '第3副 | clock | (40分钟 / 过A则本轮结束) | 不限副数 | 64 人', '不限副数'],
])('the rules of game type %i in mode %i, for %i deals and %i s', (game_type, mode, deals, seconds, board, before) => {
  const { convertToChineseNumbers } = tableOf({
    ...{ game_type, per_round_mode: mode, per_round_count: deals, per_round_time: seconds, per_over_option: 'A' },
  });
  // The converter is expected to write digit by digit: round 12 becomes 一二 and 15 rounds become
  // 一五.
  const counts = { currentRound: 12, currentGame: 3, totalRound: 15, playerCount: 64, teamCount: 32 };
  // The converter is taken off the model and called on its own, so it has to work without being
  // called as a method.
  const { now, hasClock, deal, rule, total, entrants } = boardTexts(counts, details, convertToChineseNumbers);
  // With a clock the word 'clock' takes the place of the deal. An empty rule still keeps its
  // place, which is why some expectations have two spaces between bars.
  expect([now, hasClock ? 'clock' : deal, rule, total, entrants].join(' | ')).toBe(board);
  const message = { totalRoundNum: 15, gamesPerRound: deals };
  expect(firstDealRules(message, details, convertToChineseNumbers)).toBe(before);
});

/**
 * The last three share level_card_type 3, but only `levels` is expected to show 最终级数;
 * per_round_mode 3 leaves that column out.
 */
const [pairs, fours, single, levels, overA, singleOverA] = [
  { game_type: 1 },
  { game_type: 3 },
  { game_type: 7 },
  { game_type: 8, per_round_mode: 2, level_card_type: 3, per_over_option: '10' },
  { game_type: 8, per_round_mode: 3, level_card_type: 3 },
  { game_type: 7, per_round_mode: 3, level_card_type: 3 },
];

test.each([
  [pairs, '场分 12.0 平均得分率 58.33% 升级数 9', '场分 12 平均得分率 58.33% 升级数 9'],
  [fours, '级差分 -2.25 升级数 9', '级差分 -2.25 升级数 9'],
  [single, '积分 2.0 级差分 -2.25 升级数 9', '积分 2 级差分 -2.25 升级数 9'],
  [levels, '积分 2.0 级差分 -2.25 最终级数 10+ 升级数 9', '积分 2 级差分 -2.25 最终级数 10+ 升级数 9'],
  [overA, '级差分 -2.25 升级数 9', '级差分 -2.25 升级数 9'],
  [singleOverA, '级差分 -2.25 升级数 9', '级差分 -2.25 升级数 9'],
])('a round of %o, alone and among all rounds', (match, alone, among) => {
  const model = tableOf(match);
  // The numbers tell cutting from rounding: -2.259 must give -2.25, not -2.26. The 12 field points
  // tell the two writers apart, as 12.0 alone and 12 among all rounds.
  const round = { result: -1, fieldPoints: 12, avgPoints: 0.58333, diffScore: -2.259, score: 2, lvups: 9 };
  const write = (points: (value: number) => string) =>
    roundFigures(model, points)
      .filter(({ title }) => title !== '胜负')
      .map(({ title, of }) => `${title} ${of(new PBLiveMatchRound(round))}`)
      .join(' ');
  expect(write(formatReal)).toBe(alone);
  expect(write(formatSmartTruncatedDecimal)).toBe(among);
});

test.each([
  [pairs, '总场分 12.5 平均得分率 58.33% 总胜轮数 3 总平轮数 1 总升级数 20'],
  [fours, '总级差分 4.12 总胜轮数 3 总平轮数 1 总升级数 20 总对手分 7'],
  [single, '总积分 -3 总级差分 4.12 总胜轮数 3 总升级数 20 总对手分 7'],
  [overA, '总级差分 4.12 总胜轮数 3 总升级数 20 总对手分 7'],
  [singleOverA, '总级差分 4.12 总胜轮数 3 总升级数 20 总对手分 7'],
])('the ranking of %o', (match, expected) => {
  // A half is rounded away from zero in the total score, so -2.5 reads -3, while the difference is
  // cut: 4.129 reads 4.12.
  const sums = { totalFieldPoints: 12.5, avgPoints: 0.58333, totalScore: -2.5, totalDiffScore: 4.129, totalVsScore: 7 };
  const team = new PBLiveMatchTeamData({ ...sums, totalWins: 3, totalDraws: 1, totalLvups: 20 });
  const figures = rankFigures(tableOf(match)).map(({ title, of }) => `${title} ${of(team)}`);
  expect(figures.join(' ')).toBe(expected);
});

test.each([
  ['the own pair comes first, also when it lost', 1, [2, 4], false, '1,3 +0 a | 2,4 +2 b'],
  ['for a spectator the winners come first', 9, [2, 4], false, '2,4 +2 b | 1,3 +0 a'],
  ['points are taken from the losers', 2, [2, 4], true, '2,4 +2 b | 1,3 -2 a'],
  ['partners are those who won together, wherever they were last seen', 4, [2, 3], true, '1,4 -2 b | 2,3 +2 a'],
])('%s', (_, uid, winuids, countsPoints, expected) => {
  // Odd players belong to a, even ones to b. When 2 and 3 win together, the name comes from the
  // last entry of userdata that fits a member: player 3 gives a to the winners, player 4 gives b
  // to 1 and 4.
  const userdata = [1, 2, 3, 4].map((player) => ({ uid: player, teamName: player % 2 ? 'a' : 'b' }));
  const sides = sidesOf(tableOf(pairs, uid), new PBFinalGame({ winuids, winscore: 2, userdata }), countsPoints);
  const write = ({ seats, score, teamName }: (typeof sides)[0]) =>
    `${seats.map(({ player }) => player.uid)} ${score < 0 ? score : `+${score}`} ${teamName}`;
  expect(sides.map(write).join(' | ')).toBe(expected);
});

test.each([
  ['each for themselves, equal ones as they finished', undefined, '2 [2,2]=4 | 1 [-2,2]=0 | 4 [2,-2]=0 | 3 [-2,-2]=-4'],
  ['fixed pairs, by their levels', [1, 3], '2,4 [3,1]=4 | 1,3 [0,1]=1'],
  ['a pair of whose opponents nothing is known', [1, 2, 3, 4], '1,2,3,4 [0,1]=1'],
])('a competition: %s', (_, partners, expected) => {
  // On their own, winners gain the size of the score and losers lose it, whatever its sign: the -2
  // of the second game gives 2 to players 1 and 2. Players 1 and 4 both end at 0, and 1 finished
  // earlier in both games. For fixed pairs the levels count: 1 and 2 win the second game across
  // the pairs, so each pair gets 1 there.
  const games = [
    { finishedUidOpen: [2, 1, 4, 3], winUidOpen: [2, 4], score: 2, winnerLvupOpen: 3 },
    { finishedUidOpen: [1, 2, 3, 4], winUidOpen: [1, 2], score: -2, winnerLvupOpen: 1 },
  ];
  const ranking = rankCompetitors(
    games.map((game) => new PBLiveMatchGame(game)),
    partners,
  );
  expect(ranking.map(({ uids, values, total }) => `${uids} [${values}]=${total}`).join(' | ')).toBe(expected);
});

test.each([
  [1, 'has left the table', [1, 2, 3, 4], '1,3=3 | 2,4=0'],
  [4, 'has left the table', [1, 2, 3, 4], '1,3=3 | 4,2=0'],
  [4, 'has left the table', [1, 3], '1,3=3 | 4=0'],
  [4, 'went out, and nobody else of the pair', [1, 2, 3], '1,3=3 | 4,2=0'],
  [2, 'is as little told of as the user', [1, 3], '1,3=3 | 2,4=0'],
])('a pair stays one when the partner of player %i %s', (uid, why, finishedUidOpen, expected) => {
  const model = tableOf({ game_type: 6, player_match_type: 3 }, uid);
  // Seats are keyed by the player's own number here, so this removes the partner: 3 for player 1,
  // otherwise 2. Where only 1 and 3 finished as well, nothing names player 2 any more and 4 stands
  // alone.
  if (why === 'has left the table') model.mSeatMap.delete(uid === 1 ? 3 : 2);
  const games = [{ finishedUidOpen, winUidOpen: [1, 3], winnerLvupOpen: 3 }];
  const { competitors } = competitionOf(model, new PBMatchLiveTeamResult({ team: { rounds: [{ games }] } }));
  expect(competitors.map(({ uids, total }) => `${uids}=${total}`).join(' | ')).toBe(expected);
});

test.each([
  [{ lvupOpen: 3, finishedUidOpen: [1], finishedUidClose: [2] }, [3, 0]], // lost in the closed room
  [{ finishedUidOpen: [2] }, [0, '-']], // which still plays
  [{ lvupClose: 1, finishedUidClose: [1] }, ['-', 1]],
  [undefined, ['-', '-']],
])('a deal of four-person teams tells a room that has lost from one that still plays', (deal, levels) => {
  // A room's level-ups are 0 both when it lost and while it plays, so the list of finishers
  // decides: someone in it gives 0, nobody gives '-'. An undefined deal is passed on as it is.
  expect(levelsOf(deal && new PBLiveMatchGame(deal), tableOf({ game_type: 3 }))).toEqual(levels);
});
