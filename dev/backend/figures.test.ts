/*
 * Plays one match of each kind to its end in a fresh world, then compares what the pages write
 * about it for several of its players. play drives the match through the controls and returns its
 * course. askPages then collects the answers and turns them into facts, each a name and a value,
 * grouped by page. tableOf turns this around, so that all texts for one fact stand together, and a
 * fact with more than one text fails the test. The pages are asked only after the match is over,
 * since ranks, records and rewards are compared too.
 */
import { wordsOf } from '../../src/ui/words.ts';
import * as seeded from './match/seeded_ids.ts';

// The components that it draws are imported after it.

import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GameType, PerRoundMode, PlayerMatchType, RoomStatus, TableState } from '../../src/common/enums.ts';
import { formatSmartTruncatedDecimal as smart } from '../../src/common/format.ts';
import { roundPointsOf } from '../../src/models/deals.ts';
import { figuresOf, textOf, titles, totalOf, type Values } from '../../src/models/formats.ts';
import * as messages from '../../src/net/generated/messages.ts';
import * as live from '../../src/pages/live/match_figures.ts';
import * as judge from '../../src/pages/referee/rank_format.ts';
import { MatchDetailsProvider } from '../../src/state/match.ts';
import { MatchRecordProvider } from '../../src/state/records.ts';
import { GameModel } from '../../src/table/model/game_model.ts';
import { MatchState } from '../../src/table/model/table_messages.ts';
import { competitionOf } from '../../src/table/panels/competition.ts';
import * as panels from '../../src/table/panels/figures.tsx';
import { controls, seedWorld, type World } from './areas/index.ts';
import { withdraw } from './match/departures.ts';
import { TestPhone } from './test_phone.ts';
import { Visitor, waitUntil } from './visitor.ts';
import { type Course, courseOf, hasPlayed } from './world/course.ts';
import type { Match } from './world/matches.ts';

// Many pages show the same facts of a match. Here all of them are asked, and what they write stands in one table: a line for
// each fact, a column for each page. No line may hold two different texts.

let world: World;
beforeEach(() => {
  // The clock is set before the world is seeded, so that no time read while seeding comes from the
  // real one.
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  world = seedWorld();
  controls.setPast(world, false);
  world.game.speed = 50;
});
afterEach(() => vi.useRealTimers());

const pairs = { entry_count: 7, total_round: 3 };
const fours = { entry_count: 5, total_round: 3, users: 4 };
const singles = { entry_count: 18, total_round: 3, users: 6 };
const { perRoundCount, perRoundOver, overA } = PerRoundMode;

// The last value of a row overrides fields of the seeded match. Several rows can change the same
// match, since each test gets a new world.
test.each<[string, matchId: number, Partial<Match>]>([
  ['duplicate pairs', seeded.duplicate, pairs],
  ['duplicate pairs by their rate', seeded.byRate, pairs],
  ['duplicate pairs with real cards', seeded.realDuplicate, pairs],
  ['teams of four', seeded.twoRooms, fours],
  ['teams of four, each against each', seeded.roundRobin, fours],
  ['single players, of whom half go on', seeded.singles, singles],
  ['single players who level up', seeded.realCards, { ...singles, per_round_mode: perRoundOver, level_card_type: 3 }],
  ['pairs for so many deals', seeded.tournament, { ...pairs, per_round_mode: perRoundCount }],
  ['pairs until a level is passed', seeded.tournament, { ...pairs, per_round_mode: perRoundOver }],
  ['pairs over the ace', seeded.tournament, { ...pairs, per_round_mode: overA }],
  ['fixed partners at one table', seeded.practice, {}],
  [
    'fixed partners until a level is passed',
    seeded.practice,
    { per_round_mode: perRoundOver, per_over_option: '6', over_graded: 4 },
  ],
  ['partners in turn', seeded.rotation, {}],
  ['partners by lot', seeded.rotation, { player_match_type: PlayerMatchType.random }],
])('%s: all pages say the same', async (_, matchId, rules) => {
  // Every rank from 1 to 99 earns something, so that the rank in the reward message can be
  // compared as well.
  const reward = [{ rank_from: 1, rank_to: 99, reward_data: [{ id: 1, num: 1 }] }] as Match['reward'];
  controls.setMatch(world, matchId, { show_realname_switch: 2, reward, ...rules });
  const course = play(matchId);
  // Takes at most one player from each team, the first below 10_009 who has played. Teams without
  // one give an empty array, which flatMap drops.
  const people = course.teams.flatMap(({ uids }) => uids.find((uid) => uid < 10_009 && hasPlayed(course, uid)) ?? []);
  // Without this, a match in which nobody qualifies would pass with nothing compared.
  expect(people.length).toBeGreaterThan(1);
  for (const uid of people) {
    const table = tableOf(await askPages(matchId, uid));
    // Pages that agree leave one text in the set. If one page writes rank 2 and another 3, the set
    // has two, and the fact is kept with both pages named.
    const contradictions = Object.entries(table).filter(([, texts]) => new Set(Object.values(texts)).size > 1);
    // A soft expectation lets the loop go on, so one run reports the contradictions of all
    // players.
    expect.soft(contradictions, `to ${uid}`).toEqual([]);
  }
});

/** Where there are rounds, one team comes late, one is sent away before the first of them, and one in the second. */
function play(matchId: number): Course {
  const referee = new TestPhone(world, telOf(10_005));
  referee.hall('getMatchScoreboard', { matchid: matchId });
  const course = courseOf(world, { matchId });
  // Read once, before anything is played. If a table is there already, the loop ends deal after
  // deal at it; otherwise the match goes round by round.
  const [table] = course.tables;
  const isOver = () => course.state === MatchState.over;
  if (!table) withdraw(world, course, course.teams.at(-1)!);
  for (let number = 1; !isOver(); number++) {
    if (table) {
      controls.endDeal(world, matchId, number % 2 ? [1, 3, 2, 4] : [2, 1, 3, 4]);
      // Waits for the next deal to show at the table, or for the end of the match, so that the
      // next pass has a deal to end.
      waitUntil(() => isOver() || !TableState.isHidden(table.phase));
      continue;
    }
    // The round has to begin before the team is marked as late or sent away in it, and both must
    // happen before endRound.
    controls.goOn(world, matchId);
    if (number === 1) controls.moveTeam(world, matchId, telOf(10_007), 'comes late');
    if (number === 2) {
      withdraw(world, course, course.teams[2]);
      // The changed deal belongs to round 1, but the change comes in the second pass, so the pages
      // must agree on a result that was altered afterwards.
      const deal = { matchid: matchId, tableid: 1, round: 1, game: 1, teamid: 1 };
      if (matchId < 3000) referee.hall('changeGameScore', { ...deal, match_point_rate: '0.53' }); // one point and a half
    }
    controls.endRound(world, matchId);
    // Either the match has left its playing state or the next round is coming; only then can the
    // loop decide whether to go on.
    waitUntil(() => course.state !== MatchState.playing || course.coming);
  }
  return course;
}

const telOf = (uid: number) => world.users.find(({ user_id }) => user_id === uid)!.tel;

type Fact = [name: string, value: unknown];
/**
 * Just the fields that the rankings of the different answers have in common, so that one helper
 * can read them all.
 */
type Team = { teamid: number | null; rank: number | null; groups: { name: string | null }[] | null };

/** What each page writes of a match that is over, and of the team of one of its players. */
async function askPages(matchid: number, uid: number): Promise<Record<string, Fact[]>> {
  const visitor = new Visitor(world, uid, matchid);
  visitor.ask('tableInfo');
  visitor.ask('boardInfo');
  visitor.ask('getRank', { pageno: 1, pagesize: 50 });
  const referee = new TestPhone(world, telOf(10_005));
  // The referee, 10_005, can be among the players asked; then one phone serves for both.
  const phone = uid === referee.uid ? referee : new TestPhone(world, telOf(uid));
  const paging = { pageno: 0, pagesize: 50 };

  const { scoreboard } = phone.hall('getMatchScoreboard', { matchid });
  const match = new MatchDetailsProvider(matchid);
  match.initDetailsData(phone.hall('getMatchDetail', { matchid }).match);
  match.initScoreBoardData(scoreboard);
  const { teamid, total_lvups, rounds } = scoreboard.team_data!;
  // Finds the player's team in any of the lists. Where it is missing, reading its fields throws,
  // so a page that forgets the team can't go unnoticed.
  const own = <T extends Pick<Team, 'teamid'>>(teams: T[]): T => teams.find((team) => team.teamid === teamid)!;
  // At one table, the pages below give facts of each deal instead of each round, or leave that
  // part out.
  const isOneTable = match.gameType === GameType.fourPersonIndividual;
  const { rank } = phone.hall('getMatchRank', { matchid });
  const { rouds } = phone.hall('getMatchRoundList', { matchid, teamid: teamid!, tab_filter: RoomStatus.open });
  const { users } = phone.hall('getMatchPlayerList', { matchid, skip_count: 0, page_size: 50 });

  const model = Object.assign(new GameModel({ uid }), { match });
  model.initMatch();
  model.onTableInfoMsg(visitor.last(messages.PBTableInfoGuandan));
  const result = visitor.last(messages.PBMatchLiveTeamResult);
  const { teams } = visitor.last(messages.PBRespGetRank);
  const { hasPairs, competitors, write } = competitionOf(model, result);

  const about = { match_id: matchid };
  const { list } = await referee.http('getLiveSignUpList', { ...about, status: '2,3,8,9', page: 1, pageSize: 50 });
  const { rankings } = await referee.http('getMatchRankByRound', about);
  const rankedRounds = await Promise.all(
    rounds!.map((_, i) => referee.http('getMatchRankByRound', { ...about, round_id: i + 1 })),
  );
  // Rounds count from 0 here but from 1 in getMatchRankByRound: the first is roundid 0 and
  // round_id 1.
  const cards = rounds!.map((_, roundid) => {
    const { tdata } = referee.hall('getMatchLiveTableList', { ...anyTable, matchid, roundid }).data;
    // Each table is entered from both sides, A against B and B against A, so that the pair found
    // below has the player's own team first and the score reads the right way round.
    const sides = tdata.flatMap(({ team, vs_team }) => [
      [team, vs_team],
      [vs_team, team],
    ]);
    // In a round without a table for the player, the empty pair leaves the score undefined, and
    // tableOf skips it.
    return sides.find(([side]) => side?.groups?.some((player) => player.uid === String(uid))) ?? [];
  });

  const [log] = phone.hall('getAllHandRecordsV2', {}).records;
  const record = new MatchRecordProvider().initHandRecordDataV2(log);
  const recorded = (part: 'total' | 'round', values: Values) =>
    figuresOf(record, part, 'records').map((figure): Fact => [titles[figure], textOf(record, figure, values)]);
  const key = { matchid, starttime: log.start_time! };
  const past = phone.hall('getMatchlogRank', { ...key, ...paging }).rankings;
  const { records } = phone.hall('getMatchHandRecordsV2', { ...key, teamid: teamid!, uid, uid_close: null });
  const [career] = phone.hall('userMatchRecord', { ...paging, uid }).records;
  const { ranks } = phone.hall('matchUserRank', { ...paging, matchid });
  const prize = world.messages.find(({ user_id, title }) => user_id === uid && title === '赛事奖励');

  // The number of teams is the length of the list, so one page of 50 must hold them all; the
  // largest field set above has 18.
  const inRanking = (all: Team[]): Fact[] => [
    ['队数', all.length],
    ['名次', own(all).rank],
    ['队员', names(own(all).groups)],
  ];
  // Each page gives its facts under the names it uses itself. Those of a round get its number in
  // front, such as 第2轮场分, and so a line of their own.
  return {
    赛事详情: [['队数', match.entryCount]],
    记分牌: [
      ['名次', match.scoreboard.rank],
      ['升级数', total_lvups],
      ...(isOneTable
        ? []
        : each(rounds!, (round) => [
            ['场分', smart(round.field_points)],
            ['升级数', round.lvups],
          ])),
    ],
    报名名单: [['队员', names(users.find(({ team_id }) => team_id === teamid)!.team_members)]],
    排名: [...inRanking(rank), ...live.rankFigures(match).map(({ title, of }): Fact => [title, of(own(rank))])],
    对局轮次: each(rouds, (round) => {
      const { score, figures } = live.roundFigures(match, round);
      // Of a team of four, the other figures are those of one room.
      const shown = figures.filter(({ title }) => !match.isFourPersonTeamMatch || title === titles.diff_score);
      // Without an opponent there is no score to compare, so the value is empty and tableOf drops
      // it.
      return [['比分', round.vs_team && score], ...shown.map(({ title, value }): Fact => [title, value])];
    }),
    牌桌信息: [['队数', visitor.last(messages.PBMatchLiveServer2Client).teamCount]],
    牌桌排名: [
      ...inRanking(teams),
      ...(isOneTable ? [] : panels.rankFigures(model).map(({ title, of }): Fact => [title, of(own(teams))])),
    ],
    牌桌成绩: isOneTable
      ? each(competitors.find(({ uids }) => uids.includes(uid))!.values, (value) => [
          [hasPairs ? '升级数' : '积分', write(value)],
        ])
      : [
          ['名次', result.team.rank],
          ...panels.totalFigures(model, 'poster', result.team).map(({ title, text }): Fact => [title, text]),
          ...each(result.team.rounds, (round) =>
            panels.roundFigures(model, smart).map(({ title, of }): Fact => [title, wordsOf(of(round))]),
          ),
        ],
    裁判名单: [['队员', names(list.find(({ team_id }) => team_id === teamid)!.team_members)]],
    裁判排名: [
      ...inRanking(rankings),
      ...judge.shownFigures(match, own(rankings), true).map(({ title, value }): Fact => [title, value]),
      ...(isOneTable
        ? []
        : each(rankedRounds, (round) =>
            judge.shownFigures(match, own(round.rankings), false).map(({ title, value }): Fact => [title, value]),
          )),
    ],
    裁判桌卡: isOneTable ? [] : each(cards, ([side, vs]) => [['比分', side && vs && `${side.lvups} : ${vs.lvups}`]]),
    比赛记录: [
      ['队数', log.entry_count],
      ['名次', log.rank],
    ],
    记录排名: [...inRanking(past), ...recorded('total', totalOf(own(past)))],
    战绩详情: isOneTable
      ? each(records[0].games!, (deal) => [['积分', match.countsPoints ? roundPointsOf(deal, teamid) : null]])
      : each(records, (round) => recorded('round', round)),
    参赛战绩: [
      ['队数', career.entry_count],
      ['名次', career.rank],
      ['奖分', career.points],
    ],
    赛事名次: [...inRanking(ranks), ['奖分', own(ranks).points]],
    奖励消息: [['名次', prize?.ext?.rank]],
  };
}

const anyTable = {
  ...{ tab_filter: null, is_referee: null, is_timeout: null, is_objected: null },
  ...{ tableid_list: null, page_no: null, page_size: null },
};

/**
 * The order counts: the same players listed differently on two pages are a contradiction.
 */
const names = (players: { name: string | null }[] | null) => players!.map(({ name }) => name).join('、');

/** The facts of each round, or of each deal at a single table, as the page counts them. */
const each = <T>(all: readonly T[], factsOf: (one: T) => Fact[]): Fact[] => [
  ['轮数', all.length],
  ...all.flatMap((one, i) => factsOf(one).map(([name, value]): Fact => [`第${i + 1}轮${name}`, value])),
];

/** The same fact has several names, and the same figure may be written 2, +2 or 2.0. Where nothing is known stands --. */
function tableOf(pages: Record<string, Fact[]>): Record<string, Record<string, string>> {
  // Turns pages of facts into facts of pages: rank 2 on the page 排名 becomes table.名次.排名 = '2'.
  const table: Record<string, Record<string, string>> = {};
  for (const [page, facts] of Object.entries(pages)) {
    for (const [name, value] of facts) {
      // Brings different names onto one line: 总场分 and 场分 both become 场分. A name that isn't mapped
      // here gets its own line and is compared with nothing.
      const fact = name.replace('总', '').replace('平轮次', titles.draws);
      // Null and undefined are left out, while 0 stays. A fact that ends with the title of the
      // result keeps its --, so there it must match the other pages.
      if (value == null || (value === '--' && !fact.endsWith(titles.result))) continue;
      // The sign goes only at the start and .0 only at the end: +2.0 becomes 2, while 2.05 stays.
      // If a page gives a fact twice, the later text replaces the earlier.
      table[fact] = { ...table[fact], [page]: String(value).replace(/^\+|\.0$/g, '') };
    }
  }
  return table;
}
