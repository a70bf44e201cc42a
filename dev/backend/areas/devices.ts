import { randomBytes } from 'node:crypto';
import { DirectionType } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import { matchOf } from '../match/opening.ts';
import { sidRealOf } from '../match/scores.ts';
import { allTickets } from '../match/signup.ts';
import { seatIn } from '../match/team_record.ts';
import { newUser, nextUserId, openSession, sessionOf, signedIn, type User } from '../world/accounts.ts';
import { type Answers, refuse } from '../world/area.ts';
import { type Course, type Seating, teamOf } from '../world/course.ts';
import { loginOf, pushTo } from '../world/hall_lines.ts';
import { linesOf } from '../world/lines.ts';
import { findMatch, isAdmin } from '../world/matches.ts';
import { byTel } from '../world/people.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';

/** A tablet that stands at one seat of a match. It has a login of its own, and plays for whoever sits there. */
type SeatDevice = {
  /** The number on its back. */
  id: number;
  device_id: string;
  account: number;
  match_id: number;
  seat_id: number;
  /** What it shows until somebody who runs the match has scanned it. */
  code: string;
  isBound: boolean;
  /** Who sits there, since which round, and which seat was theirs by then. */
  player?: { uid: number; round: number; seat: number };
};

export const seed = () => ({
  seatDevices: [] as SeatDevice[],
});

export const answers = {
  scanQRCodeBindMatchDevice(world, request) {
    const staff = signedIn(world, request);
    const device =
      world.seatDevices.find(({ code }) => code === request.input.qrcode_text) ?? refuse(-1, '设备二维码无效');
    const { match } = matchOf(world, device.match_id);
    if (!isAdmin(world, match, staff.user_id)) refuse(-1, '只有赛事管理员可以绑定设备');
    device.isBound = true;
    return {
      creator_type: match.match_level,
      creator_id: match.creator_id ?? match.creator_user_id,
      device_user_id: device.account,
      device_id: device.device_id,
      device_name: `座位设备${device.id}`,
      memo: '',
      id: device.id,
    };
  },
} satisfies Partial<Answers>;

export const hallAnswers = {
  userCheckDevice(world, { user_id }, { matchid }) {
    const { match, course } = matchOf(world, matchid);
    return { matchid, title: match.title, sid_real: ownSeat(course, user_id) };
  },

  userLoginDevice(world, user, { device_uid, matchid, device_id }) {
    const { match, course } = matchOf(world, matchid);
    const device = findDevice(world, device_id);
    if (device?.match_id !== matchid || device.account !== device_uid) return refuse(-1, '该设备不属于本场比赛');
    const seat = ownSeat(course, user.user_id);
    if (seat !== device.seat_id) return refuse(-1, `您的座位为${seatName(seat, match.game_type)}，请前往该座位`);
    if ((playerAt(device, course) ?? user.user_id) !== user.user_id) return refuse(-1, '该座位已有人入座');
    sitDown(world, device, user);
    return { matchid, title: match.title, serverid: match.serverid, uid: user.user_id };
  },

  getUserByDevice(world, _user, { matchid, device_id }) {
    const device = findDevice(world, device_id);
    return { matchid, device_user_id: device && playerAt(device, matchOf(world, matchid).course) };
  },
} satisfies Partial<HallAnswers>;

export const findDevice = (world: World, deviceId: string) =>
  world.seatDevices.find(({ device_id, isBound }) => isBound && device_id === deviceId);

/** The plan of the latest round, or of the next one once that is drawn. */
const latestSeats = ({ coming, rounds }: Course) => coming ?? rounds.at(-1)?.seats;
const roundNow = ({ coming, rounds }: Course) => rounds.length + Number(Boolean(coming));
/** Between two rounds nobody has a seat until the next ones are drawn. */
const seatsNow = (course: Course) =>
  course.coming || course.state === MatchState.playing ? latestSeats(course) : undefined;

/** Players get up as soon as the next seats are drawn. Drawn again, only those get up who have another one now. */
const playerAt = ({ player }: SeatDevice, course: Course) =>
  player?.round === roundNow(course) && player.seat === seatIn(latestSeats(course), player.uid)
    ? player.uid
    : undefined;

function ownSeat(course: Course, uid: number): number {
  if (!teamOf(course, uid)) return refuse(-1, '您没有参加本场比赛');
  if (course.state === MatchState.over) return refuse(-1, '比赛已结束');
  const seats = seatsNow(course) ?? refuse(-1, '座位尚未编排，请稍候');
  const own = seats.find(({ uids }) => uids.includes(uid)) ?? refuse(-1, '您已不在本轮比赛中');
  return own.uids.includes(0) ? refuse(-1, '您本轮轮空，无需入座') : sidRealOf(own, uid);
}

/** With its room, where there are two. */
const seatName = (seat: number, gameType: number) =>
  DirectionType.getRoomName(seat, gameType) + DirectionType.getSeatName(seat, gameType);

/** The device goes on as this player, beside the player's own phone. */
function sitDown(world: World, device: SeatDevice, user: User): void {
  const { device_id, match_id: matchid } = device;
  const isDevice = (login = '') => sessionOf(world, login)?.deviceId === device_id;
  const lines = [...linesOf(world)].filter((socket) => isDevice(loginOf(socket)?.token));
  if (!lines.length) refuse(-1, '座位设备没有联网，请联系工作人员');
  const { match, course } = matchOf(world, matchid);
  const { user_id: uid } = user;
  device.player = { uid, round: roundNow(course), seat: seatIn(latestSeats(course), uid) };
  const token = openSession(world, user, device_id, { isSeat: true });
  const result = { matchid, title: match.title, serverid: match.serverid, uid, token };
  for (const socket of lines) pushTo(world, socket, { cmd: 'user_login_device', result });
}

/** A device asks for the score board as whoever is to sit there. */
export function seatOwner(world: World, course: Course, userId: number): number {
  const device = world.seatDevices.find(({ account }) => account === userId);
  const isHere = (seating: Seating) => seating.uids.find((uid) => uid && sidRealOf(seating, uid) === device?.seat_id);
  return (device && seatsNow(course)?.map(isHere).find(Boolean)) || userId;
}

export const controls = {
  /**
   * Puts a device at a seat of a match, or takes it away. Nobody plays there until `takeSeat` or a scan; `seats` tells whose
   * seat it is. One that isn't bound yet only has a code to be scanned.
   */
  placeSeatDevice(world: World, device_id: string, match_id: number | null, seat_id = 10001, { isBound = true } = {}) {
    const old = world.seatDevices.find((device) => device.device_id === device_id);
    world.seatDevices = world.seatDevices.filter((device) => device !== old);
    if (!match_id) return;
    matchOf(world, match_id); // from here on it goes by itself
    const id = old?.id ?? 1 + Math.max(0, ...world.seatDevices.map((device) => device.id));
    const account = old?.account ?? addDeviceAccount(world, id);
    world.seatDevices.push({ id, device_id, account, match_id, seat_id, isBound, code: `5_${secret()}` });
  },

  /** Where the people of this world sit in the matches that have drawn their seats. */
  seats: (world: World) =>
    Object.values(world.game.courses).flatMap((course) => {
      const { id: match_id, title, game_type } = findMatch(world, course.matchId)!;
      return world.users.flatMap(({ user_id, mnick, tel }) => {
        const seat_id = seatIn(seatsNow(course), user_id);
        const about = `${title} ${seatName(seat_id, game_type)} ${mnick}`;
        return seat_id ? { match_id, seat_id, tel, about } : [];
      });
    }),

  /** Somebody sits down there without scanning, whoever the seat belongs to. */
  takeSeat(world: World, deviceId: string, tel: string) {
    sitDown(world, findDevice(world, deviceId)!, byTel(world, tel));
  },

  /** What can be scanned in this world, for a phone's camera. */
  codes(world: World) {
    const devices = world.seatDevices.map(
      ({ id, device_id: d, account: u, match_id: m, seat_id: s, isBound, code }) => {
        const { game_type: t } = findMatch(world, m)!;
        return isBound
          ? { about: `seat ${seatName(s, t)} of ${m}`, text: JSON.stringify({ u, m, d, s, t, etype: '6' }) }
          : { about: `device ${id}, to be bound to ${m}`, text: code };
      },
    );
    return [...devices, ...allTickets(world)];
  },
};

const secret = () => randomBytes(12).toString('base64url');

function addDeviceAccount(world: World, id: number): number {
  const account = { ...newUser(nextUserId(world), '', ''), mnick: `座位设备${id}` };
  world.users.push(account);
  return account.user_id;
}
