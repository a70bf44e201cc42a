import type { WebSocket } from 'ws';
import type { Message, MessageType, Values } from '../../../src/net/codec.ts';
import { Decoder } from '../../../src/net/frame.ts';
import {
  PBTexasSubCmdID as Id,
  JoinTableFailCode,
  PBMainCmdID as Main,
  PBJoinTableFail,
  PBLoginState,
  PBLoginStateRet,
  PBLookerList,
  PBMatchLiveNotify,
  PBPlayerSit,
  PBPlayerStand,
  PBStateSubCmdID,
  PBTableCmd,
  PBTableInfoGuandan,
} from '../../../src/net/generated/messages.ts';
import {
  type TableHandlers,
  type TableRequest,
  TableState,
  tableMessages,
  tableRequests,
} from '../../../src/table/game/table_messages.ts';
import { openSession, sessionOf, type User } from '../accounts.ts';
import { now } from '../areas/basics.ts';
import type { World } from '../areas/index.ts';
import { findMatch } from '../areas/matches.ts';
import { loginOf, sendFrame } from '../hall_lines.ts';
import { linesOf, onMessage } from '../lines.ts';
import { chipIn, dealInfo, parseHands, playFor, seatRecord, settle, startDeal, trust } from './deal.ts';
import { later } from './later.ts';
import { gameLines, type Line, linesAt, send, tell, tellAll } from './lines.ts';
import { type Moment, type MomentName, moments, sameLevel, setMoment } from './moments.ts';
import { advance, declareReady } from './steps.ts';
import { newSeat, newTable, type Player, type Seat, seatNumbers, seatOf, type Table } from './table.ts';

/** The game server's share of a world. Tables begin with their first visitor. */
export const seed = () => ({
  game: {
    tables: {} as Record<number, Table>,
    /** How much faster than life the tables are. */
    speed: 1,
    /** It takes everything and answers nothing, as a server that hangs. */
    silent: false,
    /** It knows nobody. */
    refusesLogins: false,
  },
});

/** Someone has opened a connection to the game server. */
export function talk(world: World, socket: WebSocket): void {
  const line: Line = { socket };
  gameLines(world).add(line);
  keepTime(world);
  onMessage(socket, (data, binary) => {
    if (binary && !world.game.silent) answer(world, line, new Uint8Array(data as Buffer));
  });
  socket.on('close', () => {
    gameLines(world).delete(line);
    leave(world, line);
  });
}

/** The tables go on while somebody is connected. */
function keepTime(world: World): void {
  if (gameLines(world).size !== 1) return;
  const timer = setInterval(() => {
    if (!gameLines(world).size) return clearInterval(timer);
    try {
      advance(world);
    } catch (cause) {
      console.error(cause); // the table stands still, the server goes on
    }
  }, 20);
}

function answer(world: World, line: Line, frame: Uint8Array): void {
  const [main, sub, body] = Decoder.gameDecode(frame);
  if (main === Main.PBMainCmdID_Null && sub === 1) send(line, main, 1, body); // a heartbeat
  if (main === Main.PBMainCmdID_State && sub === 2) login(world, line, PBLoginState.fromBuffer(body));
  if (main !== Main.PBMainCmdID_Texas || !line.player) return;
  const { idx, contentData } = PBTableCmd.fromBuffer(body);
  const table = findTable(world, idx.mid);
  const name = requestNames.get(sub);
  if (name === 'joinTable') join(world, line, idx, table);
  else if (name && table && line.matchId === table.matchId) {
    const run = requests[name] as Request | undefined;
    run?.(world, table, line as Visitor, tableRequests[name].type.fromBuffer(contentData));
  }
}

const requestNames = new Map(
  Object.entries(tableRequests).map(([name, { id }]) => [id, name as keyof typeof tableRequests]),
);

type Visitor = Line & Required<Pick<Line, 'player'>>;
type Request<M = unknown> = (world: World, table: Table, line: Visitor, message: M) => void;

/** What the server of a table does when it is asked. Requests that don't fit the state of the table are ignored. */
const requests: { [K in keyof typeof tableRequests]?: Request<TableRequest<K>> } = {
  leaveTable(world, table, line) {
    standUp(world, table, seatOf(table, line.player.uid));
    leave(world, line);
  },

  tableInfo: (world, table, line) =>
    tell(table, line, Id.PBTexasSubCmdID_TableInfo, snapshot(world, table, line.player.uid)),

  sit(world, table, line, { sid }) {
    const isFree = seatNumbers.includes(sid) && !table.seats[sid] && !seatOf(table, line.player.uid);
    if (table.phase !== TableState.waiting || !isFree) return;
    const seat = newSeat(sid, line.player);
    table.seats[sid] = seat;
    tellAll(world, table, Id.PBTexasSubCmdID_PlayerSit, new PBPlayerSit({ seatInfo: seat }));
    tellLookers(world, table);
    later(world, table, 1, 'getReady');
  },

  stand: (world, table, line) => standUp(world, table, seatOf(table, line.player.uid)),

  chipIn: (world, table, line, play) => chipIn(world, table, line.player.uid, play),

  callReferee(world, table, line) {
    const seat = seatOf(table, line.player.uid);
    if (!seat) return;
    seat.isCall = true;
    tellAll(world, table, Id.PBTexasSubCmdID_MatchLiveNotify, new PBMatchLiveNotify({ isCall: true }));
  },

  trust,

  ready(world, table, line) {
    const seat = seatOf(table, line.player.uid);
    if (table.phase === TableState.waiting && seat && !seat.hasReady) declareReady(world, table, seat);
  },

  forcedStand(world, table, line, { uid }) {
    if (isAdmin(world, table, line.player.uid)) standUp(world, table, seatOf(table, uid));
  },
};

function login(world: World, line: Line, { uid, token }: PBLoginState): void {
  const session = sessionOf(world, token);
  const user = session?.userId === uid && !session.end && world.users.find(({ user_id }) => user_id === uid);
  if (user && !world.game.refusesLogins) line.player = toPlayer(user);
  const reply = new PBLoginStateRet({ uid, ret: Boolean(line.player) });
  send(line, Main.PBMainCmdID_State, PBStateSubCmdID.PBStateSubCmdID_LoginStateRet, reply.toBuffer());
}

const toPlayer = ({ user_id: uid, mname: name, mnick: nick, micon: icon }: User) => ({ uid, name, nick, icon });

function join(world: World, line: Line, idx: PBTableCmd['idx'], table?: Table): void {
  const refusal = table ? table.refusal : JoinTableFailCode.JoinTableFailCode_MatchNoExist;
  if (table && refusal === null) {
    line.matchId = table.matchId;
    if (table.phase === TableState.handGrabbed) takeFreeSeat(table, line.player!);
    tell(table, line, Id.PBTexasSubCmdID_JoinTableSuccess);
    tellLookers(world, table);
    return;
  }
  const fail = new PBJoinTableFail({ code: refusal!, matchid: idx.mid, matchName: table?.matchName });
  tell({ serverId: idx.flag, matchId: idx.mid } as Table, line, Id.PBTexasSubCmdID_JoinTableFail, fail);
}

/** In live matches nobody chooses: the seat is drawn. */
function takeFreeSeat(table: Table, player: Player): void {
  const sid = seatNumbers.find((number) => !table.seats[number]);
  if (sid && !seatOf(table, player.uid)) table.seats[sid] = newSeat(sid, player);
}

/** A lost connection keeps its seat: the player comes back. */
function leave(world: World, line: Line): void {
  const table = line.matchId && world.game.tables[line.matchId];
  line.matchId = undefined;
  if (table) tellLookers(world, table);
}

function standUp(world: World, table: Table, seat?: Seat): void {
  if (table.phase !== TableState.waiting || !seat) return;
  delete table.seats[seat.sid];
  tellAll(world, table, Id.PBTexasSubCmdID_PlayerStand, new PBPlayerStand({ sid: seat.sid }));
  tellLookers(world, table);
}

function tellLookers(world: World, table: Table): void {
  tellAll(world, table, Id.PBTexasSubCmdID_LookerList, new PBLookerList({ lookers: lookers(world, table) }));
}

/** A match gets its table when the first player comes. */
function findTable(world: World, matchId: number): Table | undefined {
  const { tables } = world.game;
  const match = findMatch(world, matchId);
  if (match) tables[matchId] ??= newTable(match, world.users.slice(5, 8).map(toPlayer));
  return tables[matchId];
}

const isAdmin = (world: World, { matchId }: Table, uid: number) => findMatch(world, matchId)?.creator_user_id === uid;

const lookers = (world: World, table: Table) =>
  linesAt(world, table).flatMap(({ player }) => (player && !seatOf(table, player.uid) ? player : []));

/** The whole table, as this player may see it. */
function snapshot(world: World, table: Table, uid: number): PBTableInfoGuandan {
  const match = findMatch(world, table.matchId)!;
  return new PBTableInfoGuandan({
    tid: 1,
    state: table.phase,
    matchid: table.matchId,
    matchName: table.matchName,
    matchType: table.gameType,
    round: table.round,
    games: table.game,
    totalRoundNum: match.total_round!,
    gamesPerRound: table.gamesPerRound,
    magicCard: table.magicCard,
    magicCard13: table.magicCard13,
    magicCard24: table.magicCard24,
    outCardTime: match.out_card_time!,
    timeBank: match.time_bank!,
    currentTime: Math.floor(now(world) / 1000),
    seatInfos: (Object.values(table.seats) as Seat[]).map((seat) => seatRecord(world, table, seat, uid)),
    ...dealInfo(table),
  });
}

/** Everybody at the table begins from a new snapshot. */
function showTable(world: World, table: Table): void {
  tellAll(world, table, Id.PBTexasSubCmdID_TableInfo, (uid) => snapshot(world, table, uid));
  tellLookers(world, table);
}

/** The first free seat goes to whoever looks on, or else to the first user who has none; the others play by themselves. */
function fillTable(world: World, matchId: number): Table {
  const table = findTable(world, matchId)!;
  for (const sid of seatNumbers) {
    const people = [...lookers(world, table), ...world.users.map(toPlayer)];
    const player = people.find(({ uid }) => !seatOf(table, uid))!;
    const automatic = Object.values(table.seats).some((seat) => !seat?.automatic);
    table.seats[sid] ??= newSeat(sid, player, { automatic });
  }
  return table;
}

type DealWishes = Pick<Table, 'seed' | 'wishes'> & { level?: string };

export const controls = {
  /** How a table stands. */
  lookAtTable: (world: World, matchId: number) => findTable(world, matchId),

  /** Changes any part of a table, for the next snapshot to show. */
  setTable(world: World, matchId: number, values: Partial<Table>) {
    Object.assign(findTable(world, matchId)!, values);
  },

  /** Begins a deal without the waiting room. The `wishes` are cards that the seats are sure to get: ["big big h2", "s5"]. */
  startDeal(world: World, matchId: number, { level, ...values }: DealWishes = {}) {
    parseHands(values.wishes ?? []); // throws if there is no such card
    const table = fillTable(world, matchId);
    Object.assign(table, values, level && sameLevel(level));
    showTable(world, table);
    startDeal(world, table);
  },

  /** Puts a table into the middle of a deal: into one of the `moments`, or any other. */
  goToMoment(world: World, matchId: number, moment: MomentName | Moment) {
    const table = fillTable(world, matchId);
    setMoment(world, table, typeof moment === 'string' ? moments[moment] : moment);
    showTable(world, table);
  },

  /** Makes the player of a seat an automatic one. */
  playFor(world: World, matchId: number, sid: number) {
    const table = findTable(world, matchId)!;
    playFor(world, table, table.seats[sid]!, { automatic: true });
  },

  moments: (_: World) => Object.entries(moments).map(([name, { about }]) => ({ name, about })),

  /** Ends the deal with the seats in this order, for any result. */
  endDeal(world: World, matchId: number, finished: number[]) {
    const table = findTable(world, matchId)!;
    if (table.phase !== TableState.playing) controls.goToMoment(world, matchId, 'plays');
    table.deal!.finished = finished;
    settle(world, table);
  },

  /** Sends a message to everybody at a table, by the name of the operation that deals with it. */
  tellTable<K extends keyof TableHandlers>(
    world: World,
    matchId: number,
    name: K,
    values: Values<Parameters<TableHandlers[K]>[0]>,
  ) {
    const { id, type } = tableMessages[name];
    tellAll(world, findTable(world, matchId)!, id, new (type as MessageType<Message>)(values));
  },

  setGameServer(world: World, values: Partial<Omit<World['game'], 'tables'>>) {
    Object.assign(world.game, values);
  },

  /** A player takes the place at a seat device, as by scanning its code. */
  takeSeat(world: World, deviceId: string, tel: string) {
    const user = world.users.find((other) => other.tel === tel)!;
    const isDevice = (login = '') => sessionOf(world, login)?.deviceId === deviceId;
    const lines = [...linesOf(world)].filter((socket) => isDevice(loginOf(socket)?.token));
    world.seatDevices.find(({ device_id }) => device_id === deviceId)!.userId = user.user_id;
    const result = { uid: user.user_id, token: openSession(world, user, deviceId, { isSeat: true }) };
    for (const socket of lines) sendFrame(world, socket, { cmd: 'user_login_device', result });
  },

  /** Sends raw bytes to everybody who is connected, as a broken server might. */
  sendRawFrame(world: World, bytes: number[]) {
    for (const { socket } of gameLines(world)) socket.send(Uint8Array.from(bytes));
  },
};
