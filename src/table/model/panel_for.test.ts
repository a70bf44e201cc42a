/*
 * Runs panelFor over a list of situations and checks the words that a player would read on the
 * panel it picks. A row lays a few facts over `nothing` and a few traits over a default looker;
 * the test then passes the chosen panel through contentOf, with a table from tableOf, and wordsOf
 * turns that into plain text. Two outcomes have no content to read: no panel counts as empty text,
 * and 'next player' is compared as it stands.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { PBFinalGame, PBMatchLiveTeamResult } from '../../net/generated/messages.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { wordsOf } from '../../ui/words.ts';
import type { GdGame } from '../game/gd_game.tsx';
import { contentOf } from '../panels/over_table.tsx';
import { GameModel } from './game_model.ts';
import { type Known, nothing } from './known.ts';
import { type Looker, panelFor } from './panel_for.ts';
import { MatchState } from './table_messages.ts';

// The end of a count-down and its display have to see the same instant, or five minutes could read
// 04:59 instead of 05:00. `void` drops what useFakeTimers returns, because a hook's return value
// can have a meaning of its own to Vitest.
beforeEach(() => void vi.useFakeTimers());

/**
 * Seat codes. The expected words read this one as table 3, east.
 */
const here = 10003;
/**
 * Only has to differ from `here`; no row expects its words.
 */
const elsewhere = 20007;

/**
 * The annotation keeps each `who` one of the three allowed words; without it the type would widen
 * to string.
 */
const [player, early, onlooker]: Partial<Looker>[] = [{ who: 'player' }, { who: 'nobody' }, { who: 'onlooker' }];
/**
 * Its code equals `here`, so a row with `seat: here` lets the player stay, and `seat: elsewhere`
 * sends the player away.
 */
const device: Partial<Looker> = { who: 'player', device: here };
const alone = { gameType: 7 };
const fourAlone = { gameType: 6 };

// How far the match is. Whoever has played a round knows the own result, unless it was told while the phone was away.
const before = { state: MatchState.waiting };
const round = { state: MatchState.playing, round: 1 };
/**
 * The round is the one that has ended, so the panels that announce what comes next speak of the
 * second.
 */
const rest = { state: MatchState.resting, round: 1, minutes: 10 };
const draw = { state: MatchState.seated, round: 1, minutes: 1 };
/**
 * Three is also the number of rounds that tableOf gives the match.
 */
const end = { state: MatchState.over, round: 3 };
/**
 * panelFor only asks whether there is a result; the rank turns up in the words, as in 当前排名：5.
 */
const result = new PBMatchLiveTeamResult({ round: 1, team: { rank: 5, rounds: [{ games: [{}] }] } });

// A row has its name, the looker, the facts and the expected words, where ' … ' stands for any
// text between two parts. The order of the checks in panelFor matters to many rows: with a device
// at 10003 and the next seat at 20007 the answer is 'next player', but with both at 10003 the seat
// is shown, even if there is a result.
test.each<[string, Partial<Looker>, Partial<Known> & { minutes?: number }, string]>([
  ['before the match', early, { ...before, minutes: 5 }, '等待 第一轮 第 1 副开始 本轮倒计时 05:00'],
  ['…with a seat', early, { ...before, seat: here }, '当前座位号: 3号桌-东位'],
  ['…without opponents', early, { ...before, seat: here, hasBye: true }, '本轮轮空,请等待'],
  ['…but the team was sent away', early, { ...before, out: 'withdrawn' }, '您已被退出比赛'],

  ['in the middle of a deal', player, { ...round, isDone: false }, ''],
  ['between two deals', { ...player, isBetweenDeals: true }, { ...round, isDone: false }, '下一副牌即将开始'],
  ['three tables still play the round', player, { ...round, tables: 3, result }, '等待 第一轮 结束 … 还有 3 桌未结束'],
  ['…and the own result was missed', player, { ...round, tables: 3 }, '等待 第一轮 结束'],
  ['…and the own team has nobody to play against', { ...player, hasBye: true }, round, '本轮轮空,请等待'],
  ['…at a table where others have nobody to play against', { ...onlooker, hasBye: true }, round, '等待 第一轮 结束'],
  ['…and the own team has given up', player, { ...round, out: 'gave up', result }, '您已弃权，比赛结束！'],

  ['a rest', player, { ...rest, result }, '休息中 10:00 … 当前排名：5 … 请等待下一轮开赛'],
  ['…after a result that was missed', player, rest, '等待 第二轮 第 1 副开始 本轮倒计时 10:00'],
  ['…for whoever looks on', onlooker, rest, '等待 第二轮 第 1 副开始 本轮倒计时 10:00'],
  ['…after which the own team doesn’t play', player, { ...rest, out: 'gave up', result }, '您已弃权，比赛结束！'],
  ['…for whoever is out', { ...player, ...alone }, { ...rest, out: 'eliminated', result }, '第 5 名，您已被淘汰！'],
  ['…and has missed the result', { ...player, ...alone }, { ...rest, out: 'eliminated' }, '很遗憾，您已被淘汰!'],

  ['the next seats are drawn', player, { ...draw, seat: here, result }, '第 二 轮开赛准备 01:00 … 请移位到 3号桌-东位'],
  ['…and there are no opponents', player, { ...draw, seat: here, hasBye: true, result }, '下一轮轮空,请等待'],
  ['…and the own one isn’t told yet', player, { ...draw, result }, '第 二 轮开赛准备 01:00'],
  ['…after a result that was missed', player, { ...draw, seat: here }, '等待 第二轮 … 01:00 当前座位号: 3号桌-东位'],
  ['…for a team that came late', onlooker, { ...draw, seat: here }, '等待 第二轮 … 01:00 当前座位号: 3号桌-东位'],
  ['…for whoever looks on', onlooker, draw, '等待 第二轮 开赛'],
  ['…for whoever the server has no table for', early, { ...draw, seat: here, result }, '当前座位号: 3号桌-东位'],

  [
    'the match is over',
    player,
    { ...end, result },
    '比赛结束，共 三 轮 6 副 … 当前排名：5 … 详细成绩排名可前往赛事详情查看',
  ],
  ['…for the own team, and two tables still play', player, { ...end, tables: 2, result }, '还有 2 桌未结束'],
  ['…for four who played alone', { ...player, ...fourAlone }, { ...end, result }, '比赛结束，共 1 副'],
  ['…for whoever looks on', onlooker, end, '比赛结束'],

  ['at a seat device, whose player goes elsewhere', device, { ...draw, seat: elsewhere }, 'next player'],
  ['…whose player stays, but has to get up', device, { ...draw, seat: here, isMoving: true }, 'next player'],
  ['…whose player has come for the next round', device, { ...draw, seat: here }, '当前座位号: 3号桌-东位'],
  [
    '…whose player has come for the next round, after one elsewhere',
    device,
    { ...draw, seat: here, result },
    '当前座位号',
  ],
  ['…whose player has no next seat', device, { ...draw, out: 'gave up', result }, 'next player'],
  ['…without knowing yet that the team is out', device, { ...draw, isMoving: true, result }, 'next player'],
  ['…whose table doesn’t wait for the others', device, { ...round, result }, 'next player'],
])('%s', (_, looker, { minutes = 0, ...facts }, words) => {
  // A row's facts come last, so `isDone: false` wins over the default. `minutes` is no fact of its
  // own: 10 becomes an end 600,000 ms from now, and 0 an end right now.
  const known = { ...nothing, isDone: true, end: Date.now() + minutes * 60_000, ...facts };
  const { gameType = 8 } = looker;
  const panel = panelFor(known, { who: 'player', gameType, ...looker });
  const reads = panel && panel !== 'next player' ? wordsOf(contentOf(panel, tableOf(gameType, known))) : (panel ?? '');
  // Words may match anywhere in the text, but no words must mean no text at all, hence '^$': an
  // empty pattern would match everything. Parentheses are escaped so that they don't form a group.
  expect(reads).toMatch(new RegExp(words ? words.replace(/[()]/g, '\\$&').replaceAll(' … ', '.*') : '^$'));
});

/** A table of a match with three rounds of six deals. */
function tableOf(game_type: number, known: Known): GdGame {
  const match = new MatchDetailsProvider(1);
  match.initDetailsData({ id: 1, serverid: 1, game_type, level_card_type: 1 } as never);
  const gameModel = new GameModel({ uid: 7 });
  gameModel.match = match;
  gameModel.initMatch();
  // Set after initMatch, so that these values are the ones the panels find. Three rounds of six
  // deals give 共 三 轮 6 副.
  Object.assign(gameModel, { known, mFinalGame: new PBFinalGame(), mTotalRound: 3, mPerRound: 6 });
  // Nothing but the model is there; a panel that reads anything else from the table would find
  // undefined.
  return { gameModel } as GdGame;
}
