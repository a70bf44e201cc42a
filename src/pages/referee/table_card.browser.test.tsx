/*
 * Draws table cards in a browser, in a popup over the app, and compares their text with what a
 * referee should read in each situation. A second test taps the buttons and checks what reaches
 * the router, the API and the event listeners. Both build their data through show, which fills a
 * match and a table with defaults that a case can override.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtEvent, ModifyLevelUpsEvent } from '../../common/events.ts';
import { decode } from '../../models/fields.ts';
import { MatchLiveTableData } from '../../models/live_tables.ts';
import { MatchLiveListItemData } from '../../models/match.ts';
import { MatchScoreboardData } from '../../models/scoreboard.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { button, openApp, toast } from '../../ui/open_app.tsx';
import { BattleListItem } from './BattleListItem.tsx';

openApp();

/**
 * The cases show 1 as the list of calls, 2 as that of late scores and 3 as that of disputes. A
 * roundIndex of -1, the default, is the round in play.
 */
type Given = { gameType?: number; board?: object; roundIndex?: number; fromType?: 1 | 2 | 3; isOpen?: boolean };

/** A table of the second round, of which the third deal is played. */
function show(table: object, { gameType = 7, board, roundIndex = -1, fromType, isOpen }: Given = {}) {
  const match = new MatchDetailsProvider(1);
  match.listen(() => {}); // as the match's own page beneath
  match.initDetailsData(decode(MatchLiveListItemData, { id: 1, game_type: gameType }));
  // With round 2 as the current one, index 0 is an earlier round, which can be corrected, and
  // index 1 is not.
  match.initScoreBoardData(decode(MatchScoreboardData, { match_status: 4, current_round: 2, ...board }));
  // Later values win, so a case can replace a whole side, as the bye does with null.
  const item = decode(MatchLiveTableData, { ...{ tableid: 12, round: 2, hand: 3, state: 4 }, ...teams, ...table });
  const content = <BattleListItem {...{ item, match, roundIndex, fromType, isOpen }} />;
  stack.push({ kind: 'popup', content });
}
/**
 * The side is the ten thousands of the seat and 12 its number: players(1, 1, 3) gives player 1
 * seat 10012, in the east, and player 2 seat 30012, in the west.
 */
const players = (first: number, ...sides: number[]) =>
  sides.map((side, i) => ({ uid: String(first + i), name: `牌友${first + i}`, sid_real: side * 10_000 + 12 }));
const teams = {
  team: { teamid: 5, team_name: '甲', lvups: 3, groups: players(1, 1, 3, 2, 4) },
  vs_team: { teamid: 6, team_name: '乙', lvups: 0, groups: players(5, 2, 4, 1, 3) },
};

/**
 * Text of neighbouring elements is joined without a space, so a score of 3 : 0 before table 12
 * reads "3 : 012号桌".
 */
const card = () => document.querySelector('article')?.textContent;
// An ellipsis character in the expected text stands for anything in between, while three plain
// dots are meant literally.
test.each<[what: string, table: object, given: Given, shown: string]>([
  ['playing', {}, {}, '甲12号桌-东位牌友112号桌-西位牌友2比赛中3 : 012号桌第二轮 第3副乙…结算暂停比赛'],
  ['paused', { state: 8 }, {}, '暂停中3 : 0…结算恢复比赛'],
  ['over, with a score to correct', { result: 5 }, {}, '已结束3 : 0…修改成绩结算'],
  ['of an earlier round', {}, { roundIndex: 0 }, '比赛中3 : 012号桌乙…修改成绩结算'],
  ['of this round, by its own tab', {}, { roundIndex: 1 }, '比赛中3 : 012号桌乙…牌友6结算'],
  ['of a round that the board has still to tell of', { round: 3 }, { roundIndex: 2 }, '比赛中3 : 012号桌乙…牌友6结算'],
  ['all the same cards', { state: 7 }, { gameType: 1, roundIndex: 0 }, '东区12号位…已结束…牌友6结算'],
  ['a bye', { vs_team: null }, {}, '轮空-- : --12号桌第二轮 第3副--结算暂停比赛'],
  ['nobody knows its state', { state: null, vs_team: null }, {}, '已结束-- : --…--结算'],
  ['no rounds', {}, { gameType: 6 }, '12号桌第3副乙'],
  [
    'the closed room',
    { tableid: 5012 },
    { gameType: 3, isOpen: false },
    '甲南区12号位牌友3…牌友4比赛中3 : 012号桌…牌友7…牌友8',
  ],
  ['a call', { is_call: true }, { fromType: 1 }, '呼叫裁判中...暂停比赛'],
  [
    'a call from the closed room',
    { tableid: 5012, is_call: true },
    { fromType: 1, gameType: 4 },
    '牌友3…闭室呼叫裁判中...',
  ],
  ['a late score', { timeout_diff: 3725 }, { fromType: 2, roundIndex: 1 }, '距上次提交成绩：01:02:05甲…结算'],
  ['a dispute', { is_call: true, state: 12 }, { fromType: 3, roundIndex: 1 }, '成绩有异议结算'],
  ['a dispute is no call', { is_call: true, state: 12 }, { fromType: 1 }, '牌友6暂停比赛'],
])('a table: %s', async (_what, table, given, shown) => {
  show(table, given);
  const parts = shown.split('…').map((part) => part.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'));
  // Text that ends like a button must also end the card. So "结算" at the end proves that no pause
  // button follows it.
  await vi.waitFor(() => expect(card()).toMatch(new RegExp(`${parts.join('.*')}${/[算赛]$/.test(shown) ? '$' : ''}`)));
});

test('what a referee does at a table names it rightly, also table 0 and a team of the other side', async () => {
  const settle = vi.spyOn(KtRouter, 'goJudgeSettlementPage').mockResolvedValue(undefined);
  const correct = vi.spyOn(HttpApi, 'changeLevelUpsByReferee').mockResolvedValue(undefined);
  const rounds: number[] = [];
  // Collects the rounds that are announced, to show that a correction is told to the other pages.
  KtEvent.on(ModifyLevelUpsEvent, ({ round }) => rounds.push(round));
  const sides = {
    team: { ...teams.team, groups: players(1, 1, 3) },
    vs_team: { ...teams.vs_team, groups: players(5, 2, 4) },
  };
  // Table 0 would get lost wherever a number is tested for being truthy. The result of 1 brings up
  // the button for corrections.
  show({ tableid: 0, result: 1, ...sides });
  await button('结算').click();
  await vi.waitFor(() => expect(settle).toHaveBeenCalled());
  // Round 2 of the table becomes 1, as the settlement page counts from 0.
  expect(settle.mock.calls[0][0]).toMatchObject({ tableId: 0, round: 1, isOpen: null, isFromObjectedList: false });
  expect(settle.mock.calls[0][0].members.map(({ teamId, uid }) => `${teamId}:${uid}`)).toEqual([
    '5:1',
    '5:2',
    '6:5',
    '6:6',
  ]);

  const open = () => button('修改成绩').click();
  const confirm = () => button('确认').click();
  await open();
  await confirm();
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('请输入正确的升级数'));
  // The refused entry closes the dialog as well. The next tap has to wait until it is gone.
  await vi.waitFor(() => expect(stack.drawn).toHaveLength(2));
  await open();
  await button('选择方位 东西方').click();
  await page.getByRole('option', { name: '南北方' }).click();
  // Sign and leading zero are dropped: this is sent as 3.
  await page.getByRole('textbox').fill('-03');
  await confirm();
  // The event follows the request, so once it is here the call can be checked without waiting.
  await vi.waitFor(() => expect(rounds).toEqual([2]));
  // Comparing the whole list of calls also proves that the first, empty entry sent nothing. The
  // choice of north and south leads to team 6, whose players sit there.
  expect(correct.mock.calls).toEqual([[{ matchId: 1, teamId: 6, tableId: 0, round: 2, position: 2, levelUps: 3 }]]);
});
