import { setImmediate } from 'node:timers/promises';
import { MatchLevel, PerRoundMode } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { seatNumbers, takeSeat } from '../game/table.ts';
import { startDeal } from '../game/turns.ts';
import type { PlayedMatch } from '../world/course.ts';
import { firstUsers } from '../world/first_users.ts';
import { isOneTable, type Match } from '../world/matches.ts';
import { playerOf } from '../world/people.ts';
import { findCourse } from './opening.ts';
import { live, practice } from './seeds.ts';
import { advance } from './steps.ts';
import { beginMatch } from './waiting_room.ts';

/**
 * What the users of the beginning have played before that, and how many days ago. It is no more than it takes to find every
 * format with a bye, several rounds and several pages: each deal costs whoever asks first some milliseconds.
 */
const program: [days: number, match: Match][] = [
  ...tournaments().map((match, i): [number, Match] => [2 + 3 * i, match]),
  ...evenings(),
];

function tournaments(): Match[] {
  const small: Match = { ...live, plan: { start_time: 0 }, users: 8, reward: null, total_round: 2, per_round_count: 2 };
  const single = { game_type: 7, entry_mode: 1 };
  return [
    {
      ...small,
      id: 801,
      title: '初冬双人组队赛',
      game_type: 8,
      entry_count: 7,
      total_round: 3,
      level_card_type: 3,
      icon: '8',
    },
    { ...small, ...single, id: 701, title: '湖滨单人积分赛', entry_count: 9, icon: '6' },
    { ...small, id: 101, title: '秦淮灯会复式双人赛', game_type: 1, entry_count: 7 },
    {
      ...small,
      id: 301,
      title: '全省掼蛋团体锦标赛南京赛区预赛（机关与企事业单位组）',
      game_type: 3,
      users: 3, // the next one hasn't proved a name
      entry_count: 4,
      real_auth_switch: 2,
      show_realname_switch: 2,
      icon: '3',
    },
    {
      ...small,
      ...single,
      id: 702,
      title: '手抓牌单人公开赛',
      entry_count: 24,
      per_round_count: 1,
      card_playing_mode: 1,
      icon: '7',
    },
    {
      ...small,
      id: 802,
      title: '超A挑战赛',
      game_type: 8,
      entry_count: 6,
      level_card_type: 3,
      per_round_mode: PerRoundMode.overA,
      icon: '9',
    },
    { ...small, id: 201, title: '老城南双人邀请赛', game_type: 2, entry_count: 4, icon: '2' },
    { ...small, id: 401, title: '三校团体循环赛', game_type: 4, entry_count: 3, icon: '4' },
  ];
}

/** The first four friends meet on most evenings, and now and then all play for themselves. */
function evenings(): [days: number, match: Match][] {
  const duel: Match = {
    ...live,
    title: '赛馆双人擂台赛',
    plan: { start_time: 0 },
    game_type: 8,
    entry_count: 2,
    match_level: MatchLevel.community,
    creator_id: 100_001,
    address: '老城南掼蛋馆二楼',
    reward: null,
    total_round: 1,
    per_round_count: 1,
  };
  const quick: Match = {
    ...practice,
    id: 601,
    title: '晚间快速赛',
    match_level: MatchLevel.personal,
    users: 0,
    per_round_mode: PerRoundMode.perRoundOver,
    per_over_option: '6',
    per_round_count: 2,
  };
  const rotation = { ...quick, title: '周末轮转赛', player_match_type: 1, per_round_count: 3 };
  return [
    ...Array.from({ length: 22 }, (_, i): [number, Match] => [
      i + 1,
      { ...duel, id: 811 + i, icon: String((i % 9) + 1) },
    ]),
    [1, quick],
    [3, { ...rotation, id: 602 }],
    [6, { ...quick, id: 603 }],
    [10, { ...rotation, id: 604 }],
  ];
}

type PastMatch = PlayedMatch & { days: number };
let past: PastMatch[] | undefined;
let playing: Promise<void> | undefined;

/** Answers once the matches from before have been played, which takes a moment for whoever asks first. */
export const withPast = <T>(world: World, answer: () => T): T | Promise<T> =>
  past || !world.hasPast ? answer() : playPast(world).then(answer);

/** All worlds share them: what automatic players do follows from the numbers of the matches. */
export function playPast(world: World): Promise<void> {
  playing ??= play(world);
  return playing;
}

async function play(world: World): Promise<void> {
  const stage: World = {
    ...world,
    users: firstUsers(),
    matches: program.map(([, match]) => ({ ...match })),
    game: { ...world.game, courses: {}, earlier: [], speed: Infinity },
  };
  for (const match of stage.matches) begin(stage, match);
  while (Object.values(stage.game.courses).some(({ state }) => state !== MatchState.over)) {
    advance(stage);
    await setImmediate(); // others want to be served, too
  }
  let id = 0;
  past = program.map(([days, match]) => {
    const { teams, rounds } = stage.game.courses[match.id];
    for (const deal of rounds.flatMap(({ deals }) => deals.sort((a, b) => a.game - b.game || a.table - b.table))) {
      deal.id = ++id;
    }
    return { days, match, teams, rounds };
  });
}

function begin(stage: World, match: Match): void {
  const course = findCourse(stage, match.id)!;
  course.seed = match.id;
  if (!isOneTable(match)) return;
  const [table] = course.tables;
  table.seed = match.id;
  const first = match.id > 602 ? 10_005 : 10_001;
  for (const sid of seatNumbers) takeSeat(table, sid, playerOf(stage, first + sid - 1), { automatic: true });
  beginMatch(stage, table);
  startDeal(stage, table);
}

const day = 86_400;

/** The same matches on the days before this world began, at half past seven in the evening in China. */
export const pastOf = ({ began, hasPast }: World): PlayedMatch[] =>
  (hasPast && past ? past : []).map(({ days, match, teams, rounds }) => {
    const start = (Math.trunc(began / 1000 / day - days) * day + 11.5 * 3600) * 1000;
    return { match, teams, rounds: rounds.map((round, i) => ({ ...round, start: start + i * 2_400_000 })) };
  });
