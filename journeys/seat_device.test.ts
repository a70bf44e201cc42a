/*
 * Drives a seat device in its app while the control stands in for players, organisers and a
 * failing server. Most tests begin with placeDevice, which gives the device its seat before the
 * app starts and waits until it asks for a player. A test then seats one with takeSeat, causes a
 * disturbance, and reads the outcome from the page's text and through TableView. Settings of the
 * game server stay until they are set back, so their order matters within a test.
 */
import type { Control } from '../dev/control.ts';
import { JoinTableFailCode } from '../src/net/generated/messages.ts';
import { duplicate, expect, type Phone, realCards, test, until } from './fixtures.ts';
import { TableView } from './table_view.ts';

test.use({ isUnkind: true });

const me = '13800000001';

/** The eastern seat of the first table. */
async function placeDevice(device: Phone, control: Control, match: number): Promise<TableView> {
  await control.placeSeatDevice('phone-a', match);
  await device.startAs(me, control);
  await device.shows('请扫码入座!');
  return new TableView(device);
}

test('whatever goes wrong at a seat, it says so, and the next player can sit down', async ({ phone, control }) => {
  const table = await placeDevice(phone, control, realCards);
  const sitDown = async () => {
    await control.takeSeat('phone-a', me);
    await table.shows('南风知意', '1号桌-东位', '比赛进行中');
    await phone.hides('请扫码入座!');
  };
  // Takes the reason the device has to give. After it the device must ask for a player and the
  // table must have lost the last one's name, so that sitDown can follow.
  const isFree = async (why: string) => {
    await phone.shows(why);
    await phone.shows('请扫码入座!');
    await table.hides('南风知意');
  };

  await control.setGameServer({ refusesLogins: true });
  await control.takeSeat('phone-a', me);
  await isFree('设备登录失败');
  await control.setGameServer({ refusesLogins: false });
  await sitDown();

  // Here the player already sits: cutting the lines makes the device log in anew, and this time it
  // is refused.
  await control.setGameServer({ refusesLogins: true });
  await control.cutLines();
  await isFree('设备登录失败');
  await control.setGameServer({ refusesLogins: false });
  await sitDown();

  await phone.tell('resumed', false);
  await phone.tell('resumed', true);
  await table.shows('南风知意');
  await table.tap('replay_back');
  await table.shows('南风知意'); // it never leaves

  await control.placeSeatDevice('phone-a', realCards); // and with it nobody
  await control.cutLines();
  await isFree('设备与账户信息不匹配');
  await sitDown();

  await control.refusePlayers(realCards, JoinTableFailCode.JoinTableFailCode_MatchNoExist);
  await control.cutLines();
  await isFree('比赛已结束');
  // The reason has to be the end of the match and not a failed login, which the same broken line
  // led to above.
  await phone.hides('设备登录失败');
  await control.refusePlayers(realCards, null);
  await sitDown();

  await control.moveTeam(realCards, me, 'is withdrawn');
  await isFree('很遗憾！当前队伍人数未满足参赛要求，您已被退出比赛。');
});

test('a device without a line says so for as long as its player waits', async ({ phone, control }) => {
  const noLine = '网络异常，请稍后重试';
  const table = await placeDevice(phone, control, realCards);
  await control.takeSeat('phone-a', me);
  await table.shows('南风知意');
  await control.setGameServer({ silent: true });
  await control.cutLines();
  await phone.shows(noLine);
  await phone.page.waitForTimeout(8000); // on a phone they would be gone
  await phone.shows(noLine);
  await control.setGameServer({ silent: false });
  await phone.hides(noLine);
  await table.shows('南风知意', '比赛进行中');
});

test('between two rounds the seat names its last player, and where to go', async ({ phone, control }) => {
  const table = await placeDevice(phone, control, duplicate);
  await control.goOn(duplicate);
  await phone.shows('南风知意');
  await control.takeSeat('phone-a', me);
  await table.shows('南风知意', '东区1号位');

  await control.moveTeam(duplicate, me, 'rests');
  await control.endRound(duplicate);
  await until(() => phone.shows('请前往对应方位!'));
  const seats = (await control.seats()).filter(({ match_id }) => match_id === duplicate);
  // about is a text of words parted by blanks; the second is the seat, such as 东区1号位, and the last
  // the player's name.
  const nextSeat = seats.find(({ tel }) => tel === me)!.about.split(' ')[1];
  expect(nextSeat).not.toBe('东区1号位');
  await phone.shows(nextSeat);
  await phone.shows('东区1号位');
  await expect(phone.page.getByText('南风知意')).toHaveCount(1); // somebody else is to sit here now
});

test('who sits down before the first round stays, although neither the seat nor the game server is named yet', async ({
  phone,
  control,
}) => {
  const table = await placeDevice(phone, control, duplicate);
  await control.moveClock(245_000); // its seats are drawn a minute before it begins
  // The draw may take a moment after the clock has moved; without seats there would be nothing to
  // take.
  await expect.poll(control.seats).not.toEqual([]);
  await control.takeSeat('phone-a', me);
  await phone.shows('等待 第一轮 第 1 副开始');
  await phone.page.waitForTimeout(4000); // by then the device would ask for the next player
  await phone.shows('等待 第一轮 第 1 副开始');
  await control.goOn(duplicate);
  await table.shows('南风知意', '东区1号位');
});

test('whoever is out makes room for the next player, although the table doesn’t say so', async ({ phone, control }) => {
  // The 600 seconds after the first round keep the second from starting while the test looks at
  // the empty seat.
  await control.setMatch(realCards, { per_round_ready_time: [{ round: 1, seconds: 600 }] });
  const table = await placeDevice(phone, control, realCards);
  await control.takeSeat('phone-a', me);
  await table.shows('南风知意');
  await control.moveTeam(realCards, me, 'is eliminated');
  await control.endRound(realCards);
  await until(() => phone.shows('请扫码入座!'));
  const next = (await control.seats()).find(({ match_id, seat_id }) => match_id === realCards && seat_id === 10001)!;
  await phone.shows(next.about.split(' ').at(-1)!);
  await phone.hides('南风知意');
});

test('a seat device that starts before its Wi-Fi keeps its player through the next break of the line', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  // Has to come before startAs, since the script runs when a page loads. The value stays false
  // throughout; the network is reported through tell alone.
  await page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { value: false }));
  await page.route('**/pokerBg.png', (route) => route.abort(), { times: 1 }); // its line is still weak
  // The promise runs its function at once, so answer is the real resolve by the time hold gets the
  // promise; preLogin waits until it is called below.
  let answer = () => {};
  await phone.hold('preLogin', new Promise<void>((resolve) => (answer = resolve)));
  await control.placeSeatDevice('phone-a', realCards);
  await phone.startAs(me, control);
  await phone.at('/').waitFor();
  await page.waitForTimeout(1000); // it has found no network
  await phone.tell('network', true);
  await phone.tap('检查');
  await phone.shows('请设置你的网络');
  answer();
  await phone.shows('请扫码入座!');
  await control.takeSeat('phone-a', me);
  const table = new TableView(phone);
  await table.shows('南风知意');

  await phone.tell('network', false);
  await phone.tell('network', true);
  await page.waitForTimeout(1000);
  await phone.isAt('/game-view-gd');
  await table.shows('南风知意');
  // One page in all: the break has neither stacked a second table nor left the start page beneath.
  await expect(page.locator('[data-path]')).toHaveCount(1);
});
