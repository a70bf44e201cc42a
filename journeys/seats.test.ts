/*
 * Plays the meeting of a seat's device with the phones of players and staff, each opened as a
 * phone of its own through another. The control places the device and supplies codes and tickets;
 * a phone scans such a text and confirms, and the outcome is read on both sides, on the phone from
 * its messages and on the device from its page or TableView. Codes are read after a device has
 * been placed, and players are looked up again after a draw.
 */
import type { Control } from '../dev/control.ts';
import { MatchState } from '../src/table/model/table_messages.ts';
import { expect, type Phone, realCards, test, tournament, until } from './fixtures.ts';
import { TableView } from './table_view.ts';

test.use({ isUnkind: true });

const stateOf = async (control: Control, match: number) =>
  (await control.matches()).find(({ id }) => id === match)!.state;

const [east, south, organiser] = ['13800000001', '13800000002', '13800000005'];

/**
 * Takes the first code whose text holds this etype, in quotes, and throws when there is none; so
 * every test that uses it places its device first.
 */
const seatCode = async (control: Control) =>
  (await control.codes()).find(({ text }) => text.includes('"etype":"6"'))!.text;

/** A tablet at the eastern seat of the first table, in whose app nobody has to log in. */
async function openSeat(phone: Phone, control: Control) {
  await control.placeSeatDevice('phone-seat', realCards);
  const device = await phone.another('seat');
  await device.startAs(organiser, control);
  // The canvas tells that the device has opened its table; scanned earlier, the code could find
  // the seat without a line.
  await expect(device.page.locator('canvas')).toBeVisible();
  return { device, table: new TableView(device), code: await seatCode(control) };
}

test('a device plays for whoever takes its seat by scanning the code', async ({ phone, control }) => {
  const { device, table, code } = await openSeat(phone, control);

  await test.step('a neighbour learns where to go', async () => {
    const neighbour = await phone.another('b');
    await neighbour.startAs(south, control);
    await neighbour.scan(code);
    await neighbour.shows('请前往对应方位!');
    await neighbour.shows('1号桌-南位');
  });

  await test.step('the player sits down, and the own phone stays signed in', async () => {
    await phone.startAs(east, control);
    await phone.scan(code);
    await phone.tap('确定入座');
    await phone.shows('入座成功');
    await table.shows('南风知意', '1号桌-东位');
    // The device plays for the same account; a dialog here would mean that it had pushed the phone
    // out.
    await expect(phone.page.getByRole('dialog')).toHaveCount(0);
  });

  await test.step('a device that was started again waits for its player', async () => {
    await device.page.reload();
    await expect(device.page.locator('canvas')).toBeVisible();
    await phone.scan(code);
    await phone.tap('确定入座');
    await table.shows('南风知意', '1号桌-东位');
  });
});

test('after a round the seat belongs to somebody else', async ({ phone, control }) => {
  await control.setMatch(realCards, { per_round_ready_time: [{ round: 1, seconds: 600 }] });
  const { table, code } = await openSeat(phone, control);
  await control.takeSeat('phone-seat', east);
  await table.shows('南风知意');
  await control.endRound(realCards);
  // The next round's draw has to be finished before anyone is looked up, or seat 10001 could still
  // name the last player.
  await until(() => expect.poll(() => stateOf(control, realCards)).toBe(MatchState.seated));
  const next = (await control.seats()).find(({ seat_id }) => seat_id === 10001)!;
  await phone.startAs(next.tel, control);
  await phone.scan(code);
  await phone.tap('确定入座');
  await phone.shows('入座成功');
  await control.goOn(realCards);
  await table.shows(next.about.split(' ').at(-1)!, '1号桌-东位', '比赛进行中');
});

test('when seats are drawn again, players who keep theirs stay, and the others make room', async ({
  phone,
  control,
}) => {
  await control.setMatch(tournament, { entry_count: 4, users: 8, per_round_ready_time: [{ round: 1, seconds: 600 }] });
  await control.placeSeatDevice('phone-seat', tournament);
  await control.goOn(tournament);
  await control.endRound(tournament);
  const device = await phone.another('seat');
  await device.startAs(organiser, control);
  await until(() => expect.poll(() => stateOf(control, tournament)).toBe(MatchState.seated));
  // Asked anew at each call, because drawAgain gives seat 10001 to another player. The match is
  // compared too, as seats of other matches bear the same numbers.
  const playerAt = async (seat: number) =>
    (await control.seats()).find(({ match_id, seat_id }) => match_id === tournament && seat_id === seat)!;
  const takeSeat = async (player: Phone) => {
    const { tel, about } = await playerAt(10001);
    const name = about.split(' ').at(-1)!;
    await device.shows(name);
    await player.startAs(tel, control);
    await player.scan(await seatCode(control));
    await player.tap('确定入座');
    await player.shows('入座成功');
    await device.shows('当前座位号: 1号桌-东位');
    return name;
  };
  await takeSeat(phone);
  // Seat 10002 belongs to someone else, so the player at 10001 has to stay. Drawing again below
  // then sends that player to the southern seat.
  await control.moveTeam(tournament, (await playerAt(10002)).tel, 'gives up');
  await device.page.waitForTimeout(5000); // by then the device would ask for the next player
  await device.shows('当前座位号: 1号桌-东位');

  await control.drawAgain(tournament);
  await device.shows('请前往对应方位!');
  await device.shows('1号桌-南位');
  const name = await takeSeat(await phone.another('b'));
  await control.goOn(tournament);
  await new TableView(device).shows(name, '1号桌-东位', '第 二 轮');
});

test('who is late for a seat, or without a line to it, is told so and can try again', async ({ phone, control }) => {
  await control.placeSeatDevice('phone-seat', realCards);
  await phone.startAs(east, control);
  await phone.scan(await seatCode(control));
  await phone.tap('确定入座');
  // The device is placed but its app hasn't been started, so nobody answers for the seat.
  await phone.shows('座位设备没有联网，请联系工作人员');
  const device = await phone.another('seat');
  await device.startAs(organiser, control);
  await expect(device.page.locator('canvas')).toBeVisible();
  await control.takeSeat('phone-seat', south);
  // The confirmation is still open after a refusal, so the same scan serves all three attempts.
  await phone.tap('确定入座');
  await phone.shows('该座位已有人入座');
  // Starting again clears the seat, which lets in the player who was refused.
  await device.page.reload();
  await expect(device.page.locator('canvas')).toBeVisible();
  await phone.tap('确定入座');
  await phone.shows('入座成功');
});

test('a ticket lets a player in once, when somebody of the match checks it', async ({ phone, control }) => {
  const ticket = await control.ticket(realCards, east);
  await phone.startAs(east, control);
  await phone.scan(ticket);
  await phone.shows('您不是该赛事的工作人员，不能验票');
  const staff = await phone.another('b');
  await staff.startAs(organiser, control);
  // The player's refused attempt hasn't used up the ticket: this check succeeds, and the second
  // one fails.
  await staff.scan(ticket);
  await staff.shows('验票成功');
  await staff.scan(ticket);
  await staff.shows('该门票已验过');
});

test('a device is bound to its seat by its code, and opens the table when it starts again', async ({
  phone,
  control,
}) => {
  await control.placeSeatDevice('phone-seat', realCards, 10001, { isBound: false });
  const device = await phone.another('seat');
  await device.startAs(east, control);
  // Unbound, the device starts as an ordinary app; after the binding below, a reload leads to the
  // table's canvas instead.
  await expect(device.button('我的')).toBeVisible();
  const { text } = (await control.codes()).find(({ text }) => text.startsWith('5_'))!;
  await device.scan(text);
  await device.shows('只有赛事管理员可以绑定设备');
  await phone.startAs(organiser, control);
  await phone.scan(text);
  await phone.shows('设备ID：phone-seat');
  await device.page.reload();
  await expect(device.page.locator('canvas')).toBeVisible();
});
