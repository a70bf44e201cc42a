import type { WebSocket } from 'ws';
import { TableState } from '../../../src/common/enums.ts';
import { Decoder } from '../../../src/net/frame.ts';
import {
  PBTexasSubCmdID as Id,
  KickoutAccountReasonType,
  PBMainCmdID as Main,
  PBLoginState,
  PBLoginStateRet,
  PBNotifyKickoutAccount,
  PBStateSubCmdID,
  PBTableCmd,
} from '../../../src/net/generated/messages.ts';
import { MatchState, type TableRequest, tableRequests } from '../../../src/table/model/table_messages.ts';
import { callReferee } from '../game/calls.ts';
import { gameLines, type Line, send, tell, type Visitor } from '../game/lines.ts';
import { setResult } from '../game/real_cards.ts';
import { finalGame, snapshot } from '../game/snapshot.ts';
import { isFull, seatOf, type Table } from '../game/table.ts';
import { giveCard } from '../game/tribute_steps.ts';
import { chipIn, playFor, trust } from '../game/turns.ts';
import { controls as matchControls } from '../match/controls.ts';
import { join, leave } from '../match/joining.ts';
import { boardInfo, rankPage, tellPause, tellResults } from '../match/notices.ts';
import { goToTable } from '../match/rounds.ts';
import { controls as tableControls } from '../match/table_controls.ts';
import { declareReady, sit, standUp } from '../match/waiting_room.ts';
import { sessionOf } from '../world/accounts.ts';
import { type Course, courseOf, type PlayedMatch } from '../world/course.ts';
import { onMessage } from '../world/lines.ts';
import { has } from '../world/manners.ts';
import { findMatch, isAdmin } from '../world/matches.ts';
import { clocksOf, pause, resume } from '../world/pause.ts';
import { findUser, toPlayer } from '../world/people.ts';
import type { World } from './index.ts';

export const controls = { ...tableControls, ...matchControls };

/** The game server's share of a world. */
export const seed = () => ({
  game: {
    /** By the match's id, from the moment when somebody first asks for it. */
    courses: {} as Record<number, Course>,
    /** Those that made room for a new beginning. */
    earlier: [] as PlayedMatch[],
    /** The number of the latest deal. The first million are those from before the world began. */
    lastDeal: 1_000_000,
    /** How much faster than life the matches go. */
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
  onMessage(socket, (data, binary) => {
    if (binary && !world.game.silent) answer(world, line, new Uint8Array(data as Buffer));
  });
  socket.on('close', () => {
    gameLines(world).delete(line);
    leave(world, line);
  });
}

function answer(world: World, line: Line, frame: Uint8Array): void {
  const [main, sub, body] = Decoder.gameDecode(frame);
  if (main === Main.PBMainCmdID_Null && sub === 1) send(line, main, 1, body); // a heartbeat
  if (main === Main.PBMainCmdID_State && sub === 2) login(world, line, PBLoginState.fromBuffer(body));
  if (main !== Main.PBMainCmdID_Texas || !isVisitor(line)) return;
  const { idx, contentData } = PBTableCmd.fromBuffer(body);
  const name = requestNames.get(sub);
  if (name === 'joinTable') join(world, line, idx);
  else if (name && line.matchId === idx.mid) ask(world, line, name, contentData);
}

/** What players do at the table has to wait for the end of a pause. How they have played with real cards, they can tell. */
const moves: (keyof typeof requests)[] = ['sit', 'stand', 'ready', 'chipIn', 'trust', 'jinGong', 'huanGong'];

/** Before the first round there is no table that could answer. */
function ask(world: World, line: Visitor, name: keyof typeof requests, content: Uint8Array): void {
  const course = courseOf(world, { matchId: line.matchId! });
  if (!course.tables.length) return;
  const table = goToTable(world, course, line);
  const isMove = moves.includes(name) || (name === 'setResult' && has(world, 'takesNoResultsInPause'));
  if (table.paused && isMove) return;
  const run = requests[name] as Request;
  run(world, table, line, tableRequests[name].type.fromBuffer(content));
}

const isVisitor = (line: Line): line is Visitor => Boolean(line.player);

const requestNames = new Map(
  Object.entries(tableRequests).map(([name, { id }]) => [id, name as keyof typeof tableRequests]),
);

type Request<M = unknown> = (world: World, table: Table, line: Visitor, message: M) => void;

/** What the server of a table does when it is asked. Requests that don't fit the state of the table are ignored. */
const requests: { [K in Exclude<keyof typeof tableRequests, 'joinTable'>]: Request<TableRequest<K>> } = {
  leaveTable(world, table, line) {
    const seat = seatOf(table, line.player.uid);
    if (seat) playFor(world, table, seat, { automatic: true });
    standUp(world, table, seat);
    leave(world, line);
  },

  /** Whoever comes while a result lies over the table hears it once more. */
  tableInfo(world, table, line) {
    const course = courseOf(world, table);
    const isEarly = has(world, 'tellsResultsEarly');
    const tellTable = () => tell(table, line, Id.PBTexasSubCmdID_TableInfo, snapshot(world, table, line.player.uid));
    if (!isEarly) tellTable();
    if (table.phase === TableState.settled) {
      tell(table, line, Id.PBTexasSubCmdID_FinalGame, finalGame(world, table));
    } else if (table.phase === TableState.finished && (isFull(table) || course.state !== MatchState.playing)) {
      tellResults(world, course, [line]);
    }
    if (isEarly) tellTable();
  },

  sit: (world, table, line, { sid }) => sit(world, table, line.player, sid),

  stand: (world, table, line) => standUp(world, table, seatOf(table, line.player.uid)),

  chipIn: (world, table, line, play) => chipIn(world, table, line.player.uid, play),

  callReferee(world, table, line) {
    const seat = seatOf(table, line.player.uid);
    if (seat) callReferee(world, table, seat);
  },

  trust,

  boardInfo: (world, table, line) =>
    tell(table, line, Id.PBTexasSubCmdID_RespS2C, boardInfo(world, courseOf(world, table), table)),

  ready: (world, table, line) => declareReady(world, table, seatOf(table, line.player.uid)),

  forcedStand(world, table, line, { uid }) {
    if (mayLead(world, table, line)) standUp(world, table, seatOf(table, uid));
  },

  getRank: (world, table, line, request) =>
    tell(table, line, Id.PBTexasSubCmdID_RespGetRank, rankPage(world, courseOf(world, table), request)),

  jinGong: (world, table, line, { card }) => giveCard(world, table, line.player.uid, card, TableState.tribute),
  huanGong: (world, table, line, { card }) => giveCard(world, table, line.player.uid, card, TableState.returning),

  setResult: (world, table, line, result) => setResult(world, table, line.player.uid, result),

  /** 1 pauses, 2 lets the match go on after a count-down. */
  pause(world, table, line, { op }) {
    const course = courseOf(world, table);
    if (!mayLead(world, table, line)) return;
    for (const clock of clocksOf(course)) {
      if (op === 1) pause(world, clock);
      if (op === 2) resume(world, clock);
    }
    tellPause(world, course);
  },
};

const mayLead = (world: World, { matchId }: Table, { player }: Visitor) =>
  isAdmin(world, findMatch(world, matchId)!, player.uid);

function login(world: World, line: Line, { uid, token }: PBLoginState): void {
  const session = sessionOf(world, token);
  const user = session?.userId === uid && !session.end && findUser(world, uid);
  if (user && !world.game.refusesLogins) Object.assign(line, { player: toPlayer(user), isSeatDevice: session.isSeat });
  const reply = new PBLoginStateRet({ uid, ret: Boolean(line.player) });
  send(line, Main.PBMainCmdID_State, PBStateSubCmdID.PBStateSubCmdID_LoginStateRet, reply.toBuffer());
  if (!isVisitor(line)) return;
  if (has(world, 'allowsOneLine')) {
    const others = [...gameLines(world)].filter((other) => other !== line && other.player?.uid === uid);
    for (const other of others) endLine(other, KickoutAccountReasonType.KickoutAccountReasonType_RepeatLogin);
  }
  const dropped = droppedLines.get(world) ?? [];
  if (!has(world, 'dropsLines') || dropped.filter((other) => other === uid).length >= 2) return;
  droppedLines.set(world, [...dropped, uid]);
  endLine(line, KickoutAccountReasonType.KickoutAccountReasonType_RestartServer);
}

/** The player of each line that was closed as by a restart. */
const droppedLines = new WeakMap<World, number[]>();

function endLine(line: Line, code: KickoutAccountReasonType): void {
  const notice = new PBNotifyKickoutAccount({ code });
  send(line, Main.PBMainCmdID_State, PBStateSubCmdID.PBStateSubCmdID_NotifyKickoutAccount, notice.toBuffer());
  line.socket.close();
}
