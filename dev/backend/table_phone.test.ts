/*
 * Plays at a table through a `TablePhone` and checks what the player sees and what the server
 * holds when plays are refused, messages come twice or lines break. Most tests start with `play`,
 * which brings a match into its first round and seats the phone. The tests about the room of
 * friends start with `sitWithFriends` and then watch whether a seat is given up. `controls`
 * changes the server's side, and fake time moves only through `pass`, so the seconds between steps
 * decide which heartbeat, retry or message has already happened.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { logOut } from '../../src/api/login.ts';
import { formatPercentage } from '../../src/common/format.ts';
import type { Values } from '../../src/net/codec.ts';
import { GameMessage } from '../../src/net/game_message.ts';
import {
  PBTexasSubCmdID as Id,
  JoinTableFailCode,
  PBDealFlopCards,
  type PBTableCmd,
} from '../../src/net/generated/messages.ts';
import { WebSocketManager } from '../../src/net/web_socket_manager.ts';
import { OverlayManager } from '../../src/table/panels/OverlayManager.tsx';
import { KtToast } from '../../src/ui/feedback/KtToast.tsx';
import { controls, seedWorld, type World } from './areas/index.ts';
import { linesOfMatch, tell } from './game/lines.ts';
import type { Moment } from './game/moments.ts';
import { rank } from './match/ranking.ts';
import { duplicate, practice, realCards, tournament } from './match/seeded_ids.ts';
import { TablePhone } from './table_phone.ts';
import { findMatch } from './world/matches.ts';

const me = '13800000001';
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

let world: World;
/**
 * Set by `play` or `sitWithFriends` and not before each test, but `afterEach` uses it, so a test
 * has to open a phone.
 */
let phone: TablePhone;

beforeEach(() => {
  vi.useFakeTimers();
  world = seedWorld();
});
afterEach(() => {
  phone.leave();
  vi.useRealTimers();
});

type Options = { tel?: string; isDevice?: boolean; loading?: number };

/** I am at a table, in the first round of this match. */
async function play(matchId: number, { tel = me, isDevice, loading }: Options = {}): Promise<void> {
  controls.setMatch(world, matchId, { entry_count: 4 });
  controls.goOn(world, matchId);
  phone = new TablePhone(world, matchId);
  await (isDevice ? phone.standAtSeat() : phone.signIn(tel));
  phone.open({ loading });
  await pass(2);
  if (isDevice) controls.takeSeat(world, 'seat-device', tel);
  await pass(3);
}

test('a play that the server refuses changes nothing', async () => {
  await play(tournament);
  controls.goToMoment(world, tournament, 'follow');
  await pass(2);
  const { gameModel: model, world: table } = phone.game;
  // A copy, so that a change to the hand's own array cannot change the expectation with it.
  const before = [...table!.hand.state.values];
  const course = world.game.courses[tournament];
  // Tells every line of the match that the play of my own seat was refused, which `errcode` 1
  // marks.
  const refuse = (play: Values<PBDealFlopCards>) => {
    const refusal = new PBDealFlopCards({ ...play, sid: model.mSelfSeatIdx, errcode: 1 });
    for (const line of linesOfMatch(world, course)) tell(course, line, Id.PBTexasSubCmdID_DealFlopCards, refusal);
  };
  refuse({ cards: before.slice(0, 2), cardstype: 2 });
  refuse({}); // as after a second tap
  await pass(1);
  expect(table!.hand.state.values).toEqual(before);
  expect(model.mLastCards).toHaveLength(2); // what North has played
  // A refusal without cards looks much like a pass, so my area must not say 不出.
  expect(phone.find('不出', table!.mPlayCardAreaList[0])).toBeUndefined();
});

test('a second tap while the line stands still is not played in the next turn, and a refused play can be corrected', async () => {
  await play(tournament);
  const hands = ['small small d3 d4', 'c3 c4 c5', 's3 s4 s5', 'h3 h4 h5'];
  controls.goToMoment(world, tournament, { hands, trick: [[4, 'sA']] });
  await pass(1.3); // the server has just answered a heartbeat
  const { hand } = phone.game.world!;
  // Selects the first value of the hand and taps the button, as a player would.
  const playHighest = () => {
    hand.select((state) => state.selectValues(state.values.slice(0, 1)));
    phone.tap('出牌');
  };
  const cardsLeft = () => controls.lookAtTable(world, tournament)!.deal!.hands[1].length;
  const goOn = phone.holdLines();
  playHighest();
  // Long enough for the trick to go round, so the second tap falls into what is already my next
  // turn on the server while the phone still shows the old one.
  await pass(3.5); // nobody else can beat it
  playHighest();
  expect(cardsLeft()).toBe(3);
  goOn();
  // Sends all three cards that are left, which make no valid play. The server refuses them, and
  // the next tap has to work all the same: the count goes from 4 to 3, stays at 3, and reaches 2
  // only with the corrected play.
  phone.game.sendChipIn(hand.state.values, 1);
  await pass(0.1);
  expect(cardsLeft()).toBe(3);
  playHighest();
  expect(cardsLeft()).toBe(2);
});

const small = 257;
// Each `moment` deals two equal cards. `tellAgain` repeats the server's message about the card
// that was just played or given, and a phone that removed cards by value each time would lose
// both.
test.each<{ what: string; button: string; moment: Moment; tellAgain(): void }>([
  {
    what: 'a play',
    button: '出牌',
    moment: { hands: ['small small d3', 'c3 c4', 's3 s4', 'h3 h4'] },
    tellAgain: () =>
      controls.tellTable(world, practice, 'onDealFlopCardsMsg', { sid: 1, cards: [small], leftcardsnum: 2 }),
  },
  {
    what: 'a tribute',
    button: '进贡',
    moment: { hands: ['small small', 'big big'], places: [2, 3, 4, 1] },
    tellAgain: () => controls.tellTable(world, practice, 'onJinGongRespMsg', { uid: 10001, card: small, state: 1 }),
  },
])('of two equal cards, $what that is told twice takes one', async ({ button, moment, tellAgain }) => {
  await play(practice);
  await pass(10);
  controls.goToMoment(world, practice, moment);
  await pass(1);
  phone.game.world!.hand.select((hand) => hand.selectValues([small]));
  phone.tap(button);
  // No time passes after the tap, so the repeated message meets a play that has only just been
  // made.
  tellAgain();
  await pass(1);
  expect(phone.hand.filter((card) => card === small)).toHaveLength(1);
});

test('a line that is away is put into words, once, and a short break is not', async () => {
  await play(tournament);
  const say = vi.spyOn(KtToast, 'showToast');
  // Counts the toasts with exactly this text, so other messages do not matter.
  const isSaid = () => say.mock.calls.filter(([text]) => text === '网络异常，请稍后重试').length;
  controls.cutLines(world);
  await pass(10);
  expect(isSaid()).toBe(0);
  // With a silent server no new line is answered, so this break lasts, unlike the first one.
  controls.setGameServer(world, { silent: true });
  controls.cutLines(world);
  await pass(4);
  expect(isSaid()).toBe(1);
  await pass(30);
  expect(isSaid()).toBe(1);
});

test.each([
  ['a player', true, me],
  ['an onlooker', false, '13800000007'],
])('%s is offered a referee: %s', async (_, isOffered, tel) => {
  await play(realCards, { tel });
  expect(Boolean(phone.find('裁判'))).toBe(isOffered);
  // `play` puts a new phone in the variable, and `afterEach` leaves only the last one, so the
  // first has to leave here.
  phone.leave();
  await play(tournament, { tel });
  phone.game.world!.mMenuBtn.showMenuView();
  // Proves that the menu is open. Without it, a missing 呼叫裁判 for the onlooker could simply mean a
  // closed menu.
  expect(phone.find('音效')).toBeDefined();
  expect(Boolean(phone.find('呼叫裁判'))).toBe(isOffered);
});

/** I have a seat in the room where friends wait for each other. */
async function sitWithFriends(): Promise<void> {
  phone = new TablePhone(world, practice);
  await phone.signIn(me);
  phone.open();
  await pass(2);
  phone.game.sendSit(1);
  await pass(1.2); // the server has just answered a heartbeat
}
/**
 * The player leaves the game first, which gives up the seat, and then the page goes. `afterEach`
 * calls `phone.leave()` once more, so a second call must do no harm.
 */
const leave = () => {
  phone.game.leave();
  phone.leave();
};
const seatOfMine = () => (controls.lookAtTable(world, practice)!.seats[1] ? 'taken' : 'free');

// The steps run in order while the server is silent, so the wish to give up the seat waits on the
// phone. It must still arrive if the player just goes, locks the phone or opens another table. It
// must be dropped if the player comes back or logs out, and then the seat stays taken, even if the
// same player logs in again.
test.each<[string, string, ...(() => unknown)[]]>([
  ['leaves at once', 'free', leave],
  ['leaves just before the line breaks', 'free', leave, () => controls.cutLines(world)],
  ['leaves after the line was found dead', 'free', () => pass(12), leave],
  ['leaves, and the app as well', 'free', leave, () => phone.setResumed(false)],
  ['leaves for another table', 'free', leave, () => phone.open({ matchId: tournament })],
  ['leaves, comes back and leaves again', 'free', leave, () => phone.open(), () => pass(2), leave],
  ['leaves and comes back', 'taken', leave, () => phone.open()],
  ['leaves and logs out', 'taken', leave, () => void logOut()],
  ['leaves, logs out and logs in again', 'taken', leave, () => void logOut(), () => phone.signIn(me)],
  ['leaves, and the phone to a friend', 'taken', leave, () => void logOut(), () => phone.signIn('13800000007')],
])(
  'a player %s while no line reaches the room of friends, and afterwards the seat is %s',
  async (_, outcome, ...steps) => {
    await sitWithFriends();
    controls.setGameServer(world, { silent: true });
    // Steps may return a promise, such as signing in, or nothing, and `await` takes both.
    for (const step of steps) await step();
    await pass(1);
    controls.setGameServer(world, { silent: false });
    await pass(30);
    expect(seatOfMine()).toBe(outcome);
  },
);

test.each([JoinTableFailCode.JoinTableFailCode_TableFull, JoinTableFailCode.JoinTableFailCode_NoSigned])(
  'whoever has left a room of friends, and is refused there with %i, stops asking',
  async (code) => {
    await sitWithFriends();
    controls.setGameServer(world, { silent: true });
    leave();
    // Set before the server speaks again, so the first answer to the waiting phone is already the
    // refusal.
    controls.refusePlayers(world, practice, code);
    controls.setGameServer(world, { silent: false });
    await pass(60);
    // With no manager left, nothing goes on asking for the table.
    expect(GameMessage.manager).toBeUndefined();
  },
);

test('a room of friends that never answers again is given up, and no other table waits for it', async () => {
  await sitWithFriends();
  const send = WebSocketManager.prototype.sendPBMessage;
  const sent = vi.spyOn(WebSocketManager.prototype, 'sendPBMessage');
  // Messages to the `practice` table are swallowed and reported as sent, while others go out
  // through the real method. It is a `function` and not an arrow because `send` needs the manager
  // it was called on as `this`.
  sent.mockImplementation(function (this: WebSocketManager, ...message) {
    return (message[2] as PBTableCmd).idx?.mid === practice || send.apply(this, message);
  });
  controls.setGameServer(world, { silent: true });
  leave();
  await pass(5);
  controls.setGameServer(world, { silent: false });
  // The other table is opened while the goodbye to the room is still unanswered, and it has to be
  // joined within a second.
  phone.open({ matchId: tournament });
  const join = vi.spyOn(GameMessage, 'onJoined');
  await pass(1);
  expect(join).toHaveBeenCalled();
  leave();
  await pass(60);
  // Watched only after 60 s, when the phone must have given up. A single login in the next 600 s
  // would mean it still tries.
  const logIn = vi.spyOn(GameMessage, 'sendLogin');
  await pass(600);
  expect(logIn).not.toHaveBeenCalled();
  // The spy sits on the prototype that all managers share, so it must not outlive this test.
  sent.mockRestore();
});

test('whoever leaves a room of friends over a good line gives up the seat at once, and then the line', async () => {
  await sitWithFriends();
  leave();
  // No time has passed since leaving, so the seat is given up in the same step. The line closes
  // within the next second.
  expect(seatOfMine()).toBe('free');
  await pass(1);
  expect(GameMessage.isConnected).toBe(false);
});

test('the result of a match outlives a phone that was locked, and a server that knows the match no more', async () => {
  await play(tournament);
  controls.endMatch(world, tournament);
  await pass(10);
  expect(phone.words).toMatch(/当前排名：\d.*分享成绩/);
  // Taken as a string before the phone is locked, so the last expectation compares with what was
  // shown then.
  const { words } = phone;
  controls.refusePlayers(world, tournament, JoinTableFailCode.JoinTableFailCode_MatchNoExist);
  phone.setResumed(false);
  await pass(3);
  phone.setResumed(true);
  await pass(10);
  expect(phone.words).toBe(words);
});

test('whoever still reads the result gets a table when the match begins anew', async () => {
  await play(tournament);
  controls.endMatch(world, tournament);
  await pass(12);
  expect(phone.words).toContain('比赛结束');
  controls.restartMatch(world, tournament);
  await pass(15);
  expect(phone.words).toContain('等待 第一轮 第 1 副开始');
  controls.goOn(world, tournament);
  await pass(15);
  expect(phone.seesTable).toBe(true);
});

test('the sheet of four who play alone stays as it was opened, with its own way back', async () => {
  await play(practice);
  controls.endMatch(world, practice);
  await pass(10);
  const { words } = phone;
  expect(words).toContain('比赛结束，共');
  // A player missing from the model and a new line could each make the sheet draw itself again
  // with other words.
  phone.game.gameModel.mSeatMap.delete(2); // a player leaves
  controls.cutLines(world);
  await pass(10);
  expect(phone.words).toBe(words);
  expect(phone.game.world!.mBackBtn.isVisible).toBe(false);
});

test('an announcement goes on after a broken line', async () => {
  await play(tournament);
  controls.announce(world, tournament, '午餐在二楼');
  await pass(1);
  controls.cutLines(world);
  await pass(5);
  expect(phone.words).toContain('午餐在二楼');
});

test('whoever enters a result goes on with it after the graphics got lost', async () => {
  await play(realCards);
  phone.tap('开始计分');
  await pass(5);
  // Watched from here on, because the sheet has to survive the lost graphics. Seeing its words
  // again would not show whether it was removed and opened anew.
  const remove = vi.spyOn(OverlayManager, 'removeOverlay');
  phone.loseGraphics();
  await pass(5);
  expect(phone.words).toContain('提交成绩');
  expect(remove).not.toHaveBeenCalledWith('submitScoreOverlay');
});

test.each([
  ['learns from the score board how they compare', false],
  ['claims nothing at a seat device, whose score board is about the next player', true],
])('a result that is told before the others have played %s', async (_, isDevice) => {
  controls.setManners(world, ['tellsResultsOnce']);
  controls.addRest(world, duplicate, 600);
  await play(duplicate, { isDevice });
  controls.endTable(world, duplicate);
  await pass(5);
  expect(phone.words).toContain('场分 -- 平均得分率 -- 胜负 --');
  controls.endRound(world, duplicate);
  await pass(15);
  const standings = rank(findMatch(world, duplicate)!, world.game.courses[duplicate]);
  const { fieldPoints, avgPoints } = standings.find(({ team }) => team.uids.includes(10001))!;
  // The text on both sides is matched as one piece. For a device nothing may stand between 查看排名
  // and 总升级数, while a player reads the totals there, worked out from the same world by `rank`.
  const compared = isDevice ? '' : `总场分: ${fieldPoints} 总平均得分率: ${formatPercentage(avgPoints)} `;
  expect(phone.words).toContain(`查看排名 ${compared}总升级数`);
});

test('a seat device learns that no table plays any more', async () => {
  controls.setManners(world, ['tellsResultsOnce']);
  controls.setMatch(world, duplicate, { per_round_count: 1 });
  await play(duplicate, { isDevice: true });
  controls.endTable(world, duplicate);
  await pass(6);
  expect(phone.words).toContain('还有 1 桌未结束');
  controls.endRound(world, duplicate);
  await pass(7);
  // The end of the round has to clear the count, though the table's own result is told only once.
  expect(phone.words).not.toContain('还有 1 桌未结束');
});

test.each<[string, string, () => void]>([
  ['the own result', '第 一 轮成绩', () => controls.endTable(world, tournament)],
  ['an announcement', '午餐在二楼', () => controls.announce(world, tournament, '午餐在二楼')],
  ['that the team was sent away', '您已被退出比赛', () => controls.moveTeam(world, tournament, me, 'is withdrawn')],
])('%s is told once, and read also if the line breaks while pictures load', async (_, words, happen) => {
  controls.setManners(world, ['tellsResultsOnce']);
  // `play` uses 5 s and the step after the event 1 s, so the line breaks at 6 s, before the 10 s
  // of loading are over. The words are read at 12 s, and as the server tells them only once, they
  // must have been kept until the table was ready.
  await play(tournament, { loading: 10 });
  happen();
  await pass(1);
  controls.cutLines(world);
  await pass(6);
  expect(phone.words).toContain(words);
});
