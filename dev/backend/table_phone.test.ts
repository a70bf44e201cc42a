import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { formatPercentage } from '../../src/common/format.ts';
import type { Values } from '../../src/net/codec.ts';
import { PBTexasSubCmdID as Id, PBDealFlopCards } from '../../src/net/generated/messages.ts';
import { OverlayManager } from '../../src/table/panels/OverlayManager.tsx';
import { KtToast } from '../../src/ui/feedback/KtToast.tsx';
import { controls, seedWorld, type World } from './areas/index.ts';
import { linesOfMatch, tell } from './game/lines.ts';
import { rank } from './match/ranking.ts';
import { TablePhone } from './table_phone.ts';
import { findMatch } from './world/matches.ts';

const me = '13800000001';
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

let world: World;
let phone: TablePhone;

beforeEach(() => {
  vi.useFakeTimers();
  world = seedWorld();
});
afterEach(() => {
  phone.leave();
  vi.useRealTimers();
});

/** My phone, in a round of this match. */
async function play(matchId: number, tel = me): Promise<void> {
  controls.setMatch(world, matchId, { entry_count: 4 });
  controls.goOn(world, matchId);
  phone = new TablePhone(world, matchId);
  await phone.signIn(tel);
}

test('a play that the server refuses changes nothing', async () => {
  await play(8001);
  phone.open();
  controls.goToMoment(world, 8001, 'follow');
  await pass(2);
  const { gameModel: model, world: table } = phone.game;
  const before = [...table!.hand.state.values];
  const course = world.game.courses[8001];
  const refuse = (play: Values<PBDealFlopCards>) => {
    const refusal = new PBDealFlopCards({ ...play, sid: model.mSelfSeatIdx, errcode: 1 });
    for (const line of linesOfMatch(world, course)) tell(course, line, Id.PBTexasSubCmdID_DealFlopCards, refusal);
  };
  refuse({ cards: before.slice(0, 2), cardstype: 2 });
  refuse({}); // as after a second tap
  await pass(1);
  expect(table!.hand.state.values).toEqual(before);
  expect(model.mLastCards).toHaveLength(2); // what North has played
  expect(phone.find('不出', table!.mPlayCardAreaList[0])).toBeUndefined();
});

test('a line that is away is put into words, once, and a short break is not', async () => {
  await play(8001);
  phone.open();
  await pass(5);
  const say = vi.spyOn(KtToast, 'showToast');
  const isSaid = () => say.mock.calls.filter(([text]) => text === '网络异常，请稍后重试').length;
  controls.cutLines(world);
  await pass(10);
  expect(isSaid()).toBe(0);
  controls.setGameServer(world, { silent: true });
  controls.cutLines(world);
  await pass(4);
  expect(isSaid()).toBe(1);
  await pass(30);
  expect(isSaid()).toBe(1);
});

test.each([
  ['a player', me, true],
  ['an onlooker', '13800000007', false],
])('%s is offered a referee: %s', async (_, tel, isOffered) => {
  await play(7001, tel);
  phone.open();
  await pass(3);
  expect(Boolean(phone.find('裁判'))).toBe(isOffered);
  phone.leave();
  await play(8001, tel);
  phone.open();
  await pass(3);
  phone.game.world!.mMenuBtn.showMenuView();
  expect(phone.find('音效')).toBeDefined();
  expect(Boolean(phone.find('呼叫裁判'))).toBe(isOffered);
});

test('an announcement goes on after a broken line', async () => {
  await play(8001);
  phone.open();
  await pass(2);
  controls.announce(world, 8001, '午餐在二楼');
  await pass(1);
  controls.cutLines(world);
  await pass(5);
  expect(phone.words).toContain('午餐在二楼');
});

test('whoever enters a result goes on with it after the graphics got lost', async () => {
  await play(7001);
  phone.open();
  await pass(5);
  phone.tap('开始计分');
  await pass(5);
  const remove = vi.spyOn(OverlayManager, 'removeOverlay');
  phone.loseGraphics();
  await pass(5);
  expect(phone.words).toContain('提交成绩');
  expect(remove).not.toHaveBeenCalledWith('submitScoreOverlay');
});

test('a result that is told once, before the others have played, learns from the score board how they compare', async () => {
  controls.setManners(world, ['tellsResultsOnce']);
  controls.addRest(world, 1001, 600);
  await play(1001);
  phone.open();
  await pass(2);
  controls.endTable(world, 1001);
  await pass(5);
  expect(phone.words).toContain('场分 -- 平均得分率 -- 胜负 --');
  controls.endRound(world, 1001);
  await pass(15);
  const { fieldPoints, avgPoints } = rank(findMatch(world, 1001)!, world.game.courses[1001]).find(({ team }) =>
    team.uids.includes(10001),
  )!;
  expect(phone.words).toContain(`总场分: ${fieldPoints} 总平均得分率: ${formatPercentage(avgPoints)} 总升级数`); // and of the rounds that are won nothing
});

test('a device that stands at a seat learns that no table plays any more', async () => {
  controls.setManners(world, ['tellsResultsOnce']);
  controls.setMatch(world, 1001, { entry_count: 4, per_round_count: 1 });
  controls.goOn(world, 1001);
  phone = new TablePhone(world, 1001);
  await phone.standAtSeat();
  phone.open();
  await pass(2);
  controls.takeSeat(world, 'seat-device', me);
  await pass(2);
  controls.endTable(world, 1001);
  await pass(6);
  expect(phone.words).toContain('还有 1 桌未结束');
  controls.endRound(world, 1001);
  await pass(7);
  expect(phone.words).not.toContain('还有 1 桌未结束');
});

test.each<[string, string, () => void]>([
  ['the own result', '第 一 轮成绩', () => controls.endTable(world, 8001)],
  ['an announcement', '午餐在二楼', () => controls.announce(world, 8001, '午餐在二楼')],
  ['that the team was sent away', '您已被退出比赛', () => controls.moveTeam(world, 8001, me, 'is withdrawn')],
])('%s is told once, and read also if the line breaks while pictures load', async (_, words, happen) => {
  await play(8001);
  controls.setManners(world, ['tellsResultsOnce']);
  phone.open({ loading: 10 });
  await pass(5);
  happen();
  await pass(1);
  controls.cutLines(world);
  await pass(6);
  expect(phone.words).toContain(words);
});
