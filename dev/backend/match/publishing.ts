import {
  CardPlayingMode,
  LevelCardType,
  MatchLevel,
  MatchMode,
  noLimit,
  PerOverOption,
  PerRoundMode,
  PlayerMatchType,
  RealAuth,
} from '../../../src/common/enums.ts';
import { decode, type Field, list, text, time } from '../../../src/models/fields.ts';
import type { MatchForm } from '../../../src/models/match_form.ts';
import { EliminateData, PerRoundReadyTime, Qualification, Reward } from '../../../src/models/match_rules.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import type { User } from '../world/accounts.ts';
import { refuse } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { checkManager, holderOf } from '../world/circles.ts';
import { levelOf } from '../world/experience.ts';
import { isAdmin, isOneTable, type Match, published } from '../world/matches.ts';
import { matchOf, reschedule } from './opening.ts';

type Owner = Pick<Match, 'match_level' | 'creator_id' | 'game_type'>;

/** What the formats that don't ask for it go by. */
const usualRules = {
  match_mode: MatchMode.startByTime,
  per_round_mode: PerRoundMode.perRoundCount,
  per_round_count: noLimit,
  per_round_time: noLimit,
  per_over_option: PerOverOption.A,
  level_card_type: LevelCardType.random,
  card_playing_mode: CardPlayingMode.devices,
  player_match_type: PlayerMatchType.fixedTeammates,
  pay_tribute_switch: 1,
  out_card_time: 15,
  time_bank: 30,
};

/** People can make matches of these formats. */
const formats = [1, 3, 6, 7, 8];

/** Times, lists and the card that an entry costs arrive as texts. */
export function readForm(form: MatchForm): Omit<Match, 'id' | 'serverid' | 'creator_user_id'> {
  const { title, game_type, match_type, total_round } = form;
  if (!formats.includes(game_type ?? 0) || (match_type !== 1 && match_type !== 2)) refuse(-1, '不支持该赛事类型');
  return {
    ...usualRules,
    // What goes without saying is the same here as in the replies, which may leave it out.
    ...(isOneTable({ game_type: game_type! }) && { player_match_type: PlayerMatchType.clockwise }),
    ...given(form),
    game_type: game_type!,
    match_type: match_type!,
    title: title?.trim() ? title : refuse(-1, '请填写赛事名称'),
    total_round: total_round || refuse(-1, '请填写比赛总轮数'),
    start_time: seconds(form.start_time),
    entry_time: seconds(form.entry_time),
    entry_deadline: seconds(form.entry_deadline),
    sign_start_time: seconds(form.sign_start_time),
    sign_end_time: seconds(form.sign_end_time),
    organizer: parse(list(text), form.organizer),
    qualification: parse(Qualification, form.qualification),
    reward: parse(list(Reward), form.reward),
    eliminate: parse(list(EliminateData), form.eliminate),
    per_round_ready_time: parse(list(PerRoundReadyTime), form.per_round_ready_time),
  };
}

/** Whoever runs a venue or zone makes matches for it, and everybody for themselves. */
export function publish(world: World, user: User, form: MatchForm): Match {
  const rules = readForm(form);
  checkOrganiser(world, user, rules);
  checkStart(world, rules);
  const match: Match = {
    ...rules,
    id: ++world.lastMatchId,
    serverid: 11,
    creator_user_id: user.user_id,
    referee_list: [user.user_id],
    create_time: Math.trunc(now(world) / 1000),
    status: published,
    // Nobody has signed up yet.
    users: 0,
    entry_count: 0,
  };
  world.matches.unshift(match);
  return match;
}

/** Nothing is left of what it was, but whoever has signed up stays in it. */
export function change(world: World, user: User, id: number, form: MatchForm): void {
  const match = managedMatch(world, user, id);
  const rules = readForm(form);
  const isSame = (['game_type', 'match_level', 'creator_id'] as const).every((key) => match[key] === rules[key]);
  if (!isSame) refuse(-1, '不能更改赛事类型');
  checkOrganiser(world, user, rules);
  if (matchOf(world, id).course.state !== MatchState.waiting) refuse(-1, '赛事已开始，不能修改');
  checkStart(world, rules);
  const { serverid, creator_user_id, create_time, referee_list, users, entry_count } = match;
  const kept = { id, serverid, creator_user_id, create_time, referee_list, users, entry_count };
  world.matches = world.matches.map((other) => (other === match ? { ...rules, ...kept, status: published } : other));
  reschedule(world, id);
}

export function managedMatch(world: World, { user_id }: User, id: number): Match {
  const { match } = matchOf(world, id);
  return isAdmin(world, match, user_id) ? match : refuse(-1, '您不是该赛事的管理员');
}

/** Friends play as they like; who holds matches for others has a proved name. */
export function checkOrganiser(world: World, user: User, owner: Owner): void {
  if (owner.match_level === MatchLevel.personal) {
    if (owner.creator_id !== user.user_id) refuse(-1, '只能创建自己的赛事');
    return;
  }
  checkManager(holderOf(world, owner) ?? refuse(-1, '赛馆或赛区不存在'), user.user_id);
  if (user.real_auth !== RealAuth.proved) refuse(-1029, '请先完成实名认证');
  checkFormat(world, user, owner.game_type);
}

function checkFormat(world: World, user: User, gameType: number): void {
  if (levelOf(world, user) < (world.formatLevels[gameType] ?? 0)) refuse(-1028, '您当前等级不可创建该赛事类型');
}

function checkStart(world: World, { start_time, game_type }: Pick<Match, 'start_time' | 'game_type'>): void {
  if (isOneTable({ game_type })) return; // it begins as soon as four are there
  if (!start_time) refuse(-1, '请填写开赛时间');
  if (start_time! * 1000 <= now(world)) refuse(-1, '开赛时间已过，请重新选择');
}

const given = <T extends object>(form: T) =>
  Object.fromEntries(Object.entries(form).filter(([, value]) => value !== null)) as {
    [K in keyof T]?: NonNullable<T[K]>;
  };

/** What a text stands for, if there is one. */
function read<T>(field: Field<T>, value: string | null | undefined, meaning: (text: string) => unknown): T | null {
  if (!value) return null;
  try {
    return decode(field, meaning(value));
  } catch {
    return refuse(-1, '参数有误');
  }
}

/** The hours of a match come in Beijing's time, without saying so. */
const seconds = (value?: string | null) => {
  const date = read(time, value, (text) => `${text}+08:00`);
  return date && date.getTime() / 1000;
};

/** Where a prize lacks a rank or a factor, an empty text stands in its place. */
const parse = <T>(field: Field<T>, json?: string | null) =>
  read(field, json, (text) =>
    JSON.parse(text, (key, value) => (/^(rank|point)_/.test(key) && value === '' ? null : value)),
  );
