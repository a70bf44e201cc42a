// Made from proto/messages.proto by `npm run proto`. Change that file, not this one.
import { bool, bytes, double, entry, enumeration, int32, int64, type Message, message, part, string, uint32, uint64 } from '../codec.ts';

export enum PBMainCmdID {
  PBMainCmdID_Null = 0,
  PBMainCmdID_State = 2,
  PBMainCmdID_Texas = 17,
}

export enum PBNullSubCmdID {
  PBNullSubCmdID_NotifyServiceUnavailable = 4100,
}

export enum PBStateSubCmdID {
  PBStateSubCmdID_LoginStateRet = 3,
  PBStateSubCmdID_NotifyKickoutAccount = 5,
}

export enum PBTexasSubCmdID {
  PBTexasSubCmdID_JoinTableSuccess = 4097,
  PBTexasSubCmdID_JoinTableFail = 4098,
  PBTexasSubCmdID_TableInfo = 4099,
  PBTexasSubCmdID_PlayerSit = 4100,
  PBTexasSubCmdID_PlayerStand = 4102,
  PBTexasSubCmdID_GameStart = 4104,
  PBTexasSubCmdID_UpdateSeat = 4105,
  PBTexasSubCmdID_DealCard = 4106,
  PBTexasSubCmdID_DealFlopCards = 4107,
  PBTexasSubCmdID_FinalGame = 4113,
  PBTexasSubCmdID_MatchLiveTeamResult = 4194,
  PBTexasSubCmdID_MatchLivePauseState = 4195,
  PBTexasSubCmdID_MatchLiveTableNotify = 4196,
  PBTexasSubCmdID_MatchLiveNotify = 4197,
  PBTexasSubCmdID_MatchLivePushMsg = 4198,
  PBTexasSubCmdID_RespTrust = 4199,
  PBTexasSubCmdID_RespS2C = 4200,
  PBTexasSubCmdID_OnlineNotify = 4201,
  PBTexasSubCmdID_NotifyReady = 4202,
  PBTexasSubCmdID_RespSetResult = 4204,
  PBTexasSubCmdID_RespJinGong = 4205,
  PBTexasSubCmdID_RespHuiGong = 4206,
  PBTexasSubCmdID_NotifyChangeTableState = 4207,
  PBTexasSubCmdID_GongCardNotify = 4208,
  PBTexasSubCmdID_RespGetRank = 4209,
  PBTexasSubCmdID_FinishNotify = 4210,
  PBTexasSubCmdID_MatchStateChangeNotify = 4211,
  PBTexasSubCmdID_NotifyCancelReady = 4212,
  PBTexasSubCmdID_LookerList = 4213,
}

export enum JoinTableFailCode {
  JoinTableFailCode_None = 0,
  JoinTableFailCode_TableFull = 1,
  JoinTableFailCode_NoSigned = 2,
  JoinTableFailCode_NeedSure = 3,
  JoinTableFailCode_MatchNoExist = 4,
  JoinTableFailCode_NotAssignTable = 5,
}

export enum KickoutAccountReasonType {
  KickoutAccountReasonType_None = 0,
  KickoutAccountReasonType_RepeatLogin = 1,
  KickoutAccountReasonType_RestartServer = 2,
}

/** Client 0/1. The server's answer, also 0/1, has no content. */
export interface PBNullHeartBeat extends Message {
  /** ms since 1970 */
  timestamp: number;
}
export const PBNullHeartBeat = message<PBNullHeartBeat>({
  timestamp: [1, int64],
});

/** Server 0/4, sent back by the client as it came. */
export interface PBNullHeartBeatServerToClient extends Message {
  timestamp: number;
}
export const PBNullHeartBeatServerToClient = message<PBNullHeartBeatServerToClient>({
  timestamp: [1, uint64],
});

/** Server 0/4100. */
export interface PBNotifyServiceUnavailable extends Message {
  type: number;
  flag: number;
}
export const PBNotifyServiceUnavailable = message<PBNotifyServiceUnavailable>({
  type: [1, uint32],
  flag: [2, uint32],
});

export interface PBContext extends Message {
  seq: number;
  content: string;
}
export const PBContext = message<PBContext>({
  seq: [1, int32],
  content: [2, string],
});

export interface PBTableIndex extends Message {
  /** server id of the match */
  flag: number;
  /** match id */
  mid: number;
  /** table id; 0 from the client */
  tid: number;
  time: number;
}
export const PBTableIndex = message<PBTableIndex>({
  flag: [1, uint64],
  mid: [2, uint64],
  tid: [3, uint64],
  time: [4, uint64],
});

/** Client 2/2. */
export interface PBLoginState extends Message {
  context: PBContext;
  uid: number;
  token: string;
}
export const PBLoginState = message<PBLoginState>({
  context: [1, part(PBContext)],
  uid: [2, int64],
  token: [3, string],
});

/** Server 2/3. */
export interface PBLoginStateRet extends Message {
  context: PBContext;
  uid: number;
  /** the login is accepted */
  ret: boolean;
  /** tables of this user */
  idx: PBTableIndex[];
}
export const PBLoginStateRet = message<PBLoginStateRet>({
  context: [1, part(PBContext)],
  uid: [2, int64],
  ret: [3, bool],
  idx: [4, part(PBTableIndex), 'list'],
});

/** Server 2/5. */
export interface PBNotifyKickoutAccount extends Message {
  code: KickoutAccountReasonType;
}
export const PBNotifyKickoutAccount = message<PBNotifyKickoutAccount>({
  code: [1, enumeration(KickoutAccountReasonType)],
});

/** Main command 17, both ways: the table that is meant, and the message that the sub command names. */
export interface PBTableCmd extends Message {
  idx: PBTableIndex;
  contentData: Uint8Array;
  context: PBContext;
}
export const PBTableCmd = message<PBTableCmd>({
  idx: [1, part(PBTableIndex)],
  contentData: [2, bytes],
  context: [3, part(PBContext)],
});

export interface PBPlayer extends Message {
  uid: number;
  name: string;
  country: number;
  gender: number;
  nick: string;
  /** number of a built-in avatar, or an address */
  icon: string;
  bigicon: string;
  money: number;
  otherInfo: string;
  teamId: number;
  teamName: string;
  teamIcon: string;
  province: number;
}
export const PBPlayer = message<PBPlayer>({
  uid: [1, uint64],
  name: [2, string],
  country: [3, int32],
  gender: [4, int32],
  nick: [5, string],
  icon: [6, string],
  bigicon: [7, string],
  money: [8, uint64],
  otherInfo: [9, string],
  teamId: [10, uint64],
  teamName: [11, string],
  teamIcon: [12, string],
  province: [13, int32],
});

export interface PBSeatGuandan extends Message {
  /** seat number, 1 to 4; 1 and 3 are partners, 2 and 4 too */
  sid: number;
  player: PBPlayer;
  /** the hand, as far as this receiver may see it */
  cards: number[];
  cardsnum: number;
  /** 1 leads, 2 follows, 3 leads for the partner who went out, 4 shows its cards to the partner */
  state: number;
  outcardsnum: number;
  /** last play */
  outcards: number[];
  /** time bank, s */
  timeout: number;
  /** left of this turn, s */
  lefttime: number;
  /** hand type of the last play; 0 is a pass */
  outcardstype: number;
  /** 1: the last play lies on the table */
  needShow: number;
  /** calls the referee */
  isCall: boolean;
  /** length of a turn, s */
  totaltime: number;
  /** plays automatically */
  isTrusteeship: boolean;
  /** seat code in the match */
  sidReal: number;
  hasReady: boolean;
  /** card paid as tribute */
  jingongCard: number;
  /** card given in return */
  huigongCard: number;
  /** 2 pays tribute, 3 returns it */
  gongState: number;
  /** the other side of the tribute */
  gongUid: number;
}
export const PBSeatGuandan = message<PBSeatGuandan>({
  sid: [1, int32],
  player: [2, part(PBPlayer)],
  cards: [3, int32, 'list'],
  cardsnum: [4, int32],
  state: [5, int32],
  outcardsnum: [6, int32],
  outcards: [7, int32, 'list'],
  timeout: [8, int32],
  lefttime: [9, int32],
  outcardstype: [10, int32],
  needShow: [11, int32],
  isCall: [12, bool],
  totaltime: [13, int32],
  isTrusteeship: [14, bool],
  sidReal: [15, int32],
  hasReady: [16, bool],
  jingongCard: [17, int32],
  huigongCard: [18, int32],
  gongState: [19, int32],
  gongUid: [20, int64],
});

/** Client 17/1, sent empty. The answer is 17/4097, without content, or 17/4098. */
export interface PBReqJoinTable extends Message {
  uid: number;
  psw: string;
  toolid: number;
  ip: string;
  lat: number;
  lon: number;
}
export const PBReqJoinTable = message<PBReqJoinTable>({
  uid: [1, uint64],
  psw: [2, string],
  toolid: [3, uint32],
  ip: [4, string],
  lat: [5, double],
  lon: [6, double],
});

/** Server 17/4098. The fields after the code tell a player without a table when the first deal comes. */
export interface PBJoinTableFail extends Message {
  code: JoinTableFailCode;
  description: number;
  matchid: number;
  startTime: number;
  /** the server's clock */
  currentTime: number;
  uid: number;
  totalRoundNum: number;
  gamesPerRound: number;
  perRoundTime: number;
  matchName: string;
  /** seat code in the match */
  sidReal: number;
}
export const PBJoinTableFail = message<PBJoinTableFail>({
  code: [1, enumeration(JoinTableFailCode)],
  description: [2, int32],
  matchid: [3, int32],
  startTime: [4, int64],
  currentTime: [5, int64],
  uid: [6, int64],
  totalRoundNum: [7, int32],
  gamesPerRound: [8, int32],
  perRoundTime: [9, int32],
  matchName: [10, string],
  sidReal: [11, int32],
});

/** Client 17/2. */
export interface PBReqLeaveTable extends Message {
}
export const PBReqLeaveTable = message<PBReqLeaveTable>({
});

/** Client 17/3. */
export interface PBReqTableInfo extends Message {
}
export const PBReqTableInfo = message<PBReqTableInfo>({
});

/** Server 17/4099: the whole table as this receiver may see it. */
export interface PBTableInfoGuandan extends Message {
  tid: number;
  /** phase of the table */
  state: number;
  /** when the phase began */
  stateTime: number;
  /** left of the phase */
  leftTime: number;
  matchid: number;
  matchStartTime: number;
  gameStartTime: number;
  /** level card of this deal */
  magicCard: number;
  /** level card of seats 1 and 3 */
  magicCard13: number;
  /** level card of seats 2 and 4 */
  magicCard24: number;
  /** seat whose play must be beaten; equal to pos on a free lead */
  lastPos: number;
  /** seat whose turn it is */
  pos: number;
  /** who went out, in order */
  finishUid: number[];
  playedGameNum: number;
  /** number of the deal within the round */
  games: number;
  round: number;
  seatInfos: PBSeatGuandan[];
  totalRoundNum: number;
  gamesPerRound: number;
  perRoundTime: number;
  /** 1 paused, 2 paused for a while, else running */
  pauseState: number;
  /** s */
  pauseStateLeftTime: number;
  /** game type */
  matchType: number;
  unfinishedTableNum: number;
  roundLeftTime: number;
  /** length of a turn, s */
  outCardTime: number;
  /** each player's, s */
  timeBank: number;
  matchName: string;
  matchState: number;
  matchStateTime: number;
  matchStateTimeEnd: number;
  /** the server's clock */
  currentTime: number;
  jingongCard: number;
  jingongCard2: number;
  huigongCard: number;
  huigongCard2: number;
  /** holds a big joker and so resists the tribute */
  bigKingUid: number;
  bigKingUid2: number;
  /** finishing order of the deal before */
  lastFinishUid: number[];
}
export const PBTableInfoGuandan = message<PBTableInfoGuandan>({
  tid: [1, int32],
  state: [2, int32],
  stateTime: [3, int64],
  leftTime: [4, int32],
  matchid: [5, int32],
  matchStartTime: [6, int64],
  gameStartTime: [7, int64],
  magicCard: [8, int32],
  magicCard13: [9, int32],
  magicCard24: [10, int32],
  lastPos: [11, int32],
  pos: [12, int32],
  finishUid: [13, int64, 'list'],
  playedGameNum: [14, int32],
  games: [15, int32],
  round: [16, int32],
  seatInfos: [17, part(PBSeatGuandan), 'list'],
  totalRoundNum: [18, int32],
  gamesPerRound: [19, int32],
  perRoundTime: [20, int32],
  pauseState: [21, int32],
  pauseStateLeftTime: [22, int32],
  matchType: [23, int32],
  unfinishedTableNum: [24, int32],
  roundLeftTime: [25, int64],
  outCardTime: [26, int32],
  timeBank: [27, int32],
  matchName: [28, string],
  matchState: [29, int32],
  matchStateTime: [30, int64],
  matchStateTimeEnd: [31, int64],
  currentTime: [32, int64],
  jingongCard: [33, int32],
  jingongCard2: [34, int32],
  huigongCard: [35, int32],
  huigongCard2: [36, int32],
  bigKingUid: [37, int64],
  bigKingUid2: [38, int64],
  lastFinishUid: [39, int64, 'list'],
});

/** Client 17/4. */
export interface PBReqSit extends Message {
  sid: number;
  uid: number;
}
export const PBReqSit = message<PBReqSit>({
  sid: [1, int32],
  uid: [2, int64],
});

/** Server 17/4100. */
export interface PBPlayerSit extends Message {
  seatInfo: PBSeatGuandan;
}
export const PBPlayerSit = message<PBPlayerSit>({
  seatInfo: [1, part(PBSeatGuandan)],
});

/** Client 17/5. */
export interface PBReqStand extends Message {
  uid: number;
}
export const PBReqStand = message<PBReqStand>({
  uid: [1, int64],
});

/** Client 17/59: makes another player stand up. */
export interface PBGuandanKick extends Message {
  matchid: number;
  uid: number;
}
export const PBGuandanKick = message<PBGuandanKick>({
  matchid: [1, int32],
  uid: [2, int64],
});

/** Server 17/4102. */
export interface PBPlayerStand extends Message {
  sid: number;
  type: number;
}
export const PBPlayerStand = message<PBPlayerStand>({
  sid: [1, int32],
  type: [2, int32],
});

/** Client 17/58, sent empty; server 17/4202. */
export interface PBGuandanReady extends Message {
  matchid: number;
  uid: number;
}
export const PBGuandanReady = message<PBGuandanReady>({
  matchid: [1, int32],
  uid: [2, int64],
});

/** Server 17/4212. */
export interface PBGuandanCancelReady extends Message {
  matchid: number;
  uid: number;
}
export const PBGuandanCancelReady = message<PBGuandanCancelReady>({
  matchid: [1, int32],
  uid: [2, int64],
});

/** Server 17/4213: all who look on. */
export interface PBLookerList extends Message {
  lookers: PBPlayer[];
}
export const PBLookerList = message<PBLookerList>({
  lookers: [1, part(PBPlayer), 'list'],
});

/** Server 17/4104. */
export interface PBGameStartGuandan extends Message {
  /** phase of the table */
  state: number;
  lefttime: number;
  /** seat that acts first */
  pos: number;
  starttime: number;
  /** level card of this deal */
  magicCard: number;
  /** level card of seats 1 and 3 */
  magicCard13: number;
  /** level card of seats 2 and 4 */
  magicCard24: number;
  round: number;
  /** number of the deal within the round */
  games: number;
  roundLeftTime: number;
  /** how the players change seats before the deal */
  playerMatchType: number;
}
export const PBGameStartGuandan = message<PBGameStartGuandan>({
  state: [1, int32],
  lefttime: [2, int32],
  pos: [3, int32],
  starttime: [4, uint64],
  magicCard: [5, int32],
  magicCard13: [6, int32],
  magicCard24: [7, int32],
  round: [8, int32],
  games: [9, int32],
  roundLeftTime: [10, int64],
  playerMatchType: [11, int32],
});

/** Server 17/4106. */
export interface PBDealCard extends Message {
  sid: number;
  cards: number[];
  /** phase of the table */
  state: number;
}
export const PBDealCard = message<PBDealCard>({
  sid: [1, int32],
  cards: [2, int32, 'list'],
  state: [3, int32],
});

/** Server 17/4105: whose turn it is, and all that is known of that seat. */
export interface PBUpdateSeat extends Message {
  seatInfo: PBSeatGuandan;
  /** phase of the table */
  state: number;
}
export const PBUpdateSeat = message<PBUpdateSeat>({
  seatInfo: [1, part(PBSeatGuandan)],
  state: [2, int32],
});

/** Client 17/6: plays cards or passes. */
export interface PBReqChipin extends Message {
  /** hand type; 0 is a pass */
  chipType: number;
  cards: number[];
  cardsnum: number;
}
export const PBReqChipin = message<PBReqChipin>({
  chipType: [1, int32],
  cards: [2, int32, 'list'],
  cardsnum: [3, int32],
});

/** Server 17/4107: someone played or passed. */
export interface PBDealFlopCards extends Message {
  /** in the order that tells how the play is read; none for a pass */
  cards: number[];
  cardsnum: number;
  uid: number;
  sid: number;
  /** hand type; 0 is a pass */
  cardstype: number;
  leftcardsnum: number;
  errcode: number;
  /** place reached with this play; 0 while cards are left */
  finishNum: number;
}
export const PBDealFlopCards = message<PBDealFlopCards>({
  cards: [1, int32, 'list'],
  cardsnum: [2, int32],
  uid: [3, int64],
  sid: [4, int32],
  cardstype: [5, int32],
  leftcardsnum: [6, int32],
  errcode: [7, int32],
  finishNum: [8, int32],
});

/** Server 17/4207. */
export interface PBNotifyChangeTableState extends Message {
  /** phase of the table */
  state: number;
  stateStartTime: number;
  stateEndTime: number;
  /** the server's clock */
  currentTime: number;
  /** holds a big joker and so resists the tribute */
  bigKingUid: number;
  bigKingUid2: number;
  /** pays tribute */
  jingongUid: number;
  jingongUid2: number;
  /** returns tribute */
  huigongUid: number;
  huigongUid2: number;
}
export const PBNotifyChangeTableState = message<PBNotifyChangeTableState>({
  state: [1, int32],
  stateStartTime: [2, int64],
  stateEndTime: [3, int64],
  currentTime: [4, int64],
  bigKingUid: [5, int64],
  bigKingUid2: [6, int64],
  jingongUid: [7, int64],
  jingongUid2: [8, int64],
  huigongUid: [9, int64],
  huigongUid2: [10, int64],
});

/** Client 17/61 with the card only; server 17/4205: tribute. */
export interface PBJinGong extends Message {
  /** gives the card */
  uid: number;
  /** gets it */
  winUid: number;
  card: number;
  state: number;
}
export const PBJinGong = message<PBJinGong>({
  uid: [1, int64],
  winUid: [2, int64],
  card: [3, int32],
  state: [4, int32],
});

/** Client 17/62 with the card only; server 17/4206: what is given in return. */
export interface PBHuiGong extends Message {
  /** gives the card */
  uid: number;
  /** gets it */
  winUid: number;
  card: number;
  state: number;
  other: number;
}
export const PBHuiGong = message<PBHuiGong>({
  uid: [1, int64],
  winUid: [2, int64],
  card: [3, int32],
  state: [4, int32],
  other: [5, int32],
});

export interface PBGongCard extends Message {
  card: number;
  /** gave the card */
  uid: number;
  /** gets it */
  uid2: number;
}
export const PBGongCard = message<PBGongCard>({
  card: [1, int32],
  uid: [2, int64],
  uid2: [3, int64],
});

/** Server 17/4208: all tribute cards of this deal change hands. */
export interface PBGongCardNotify extends Message {
  cards: PBGongCard[];
}
export const PBGongCardNotify = message<PBGongCardNotify>({
  cards: [1, part(PBGongCard), 'list'],
});

export interface PBUserData extends Message {
  uid: number;
  roundPoint: number;
  roundLvpoint: number;
  winrate: number;
  point: number;
  lvpoint: number;
  teamid: number;
  teamName: string;
  nickName: string;
  passedMagic: number;
  currentMaigc: number;
  /** levels gained */
  lvups: number;
  roundLvups: number;
  /** match points */
  fieldPoints: number;
}
export const PBUserData = message<PBUserData>({
  uid: [1, int64],
  roundPoint: [2, int64],
  roundLvpoint: [3, int64],
  winrate: [4, int64],
  point: [5, int64],
  lvpoint: [6, int64],
  teamid: [7, int32],
  teamName: [8, string],
  nickName: [9, string],
  passedMagic: [10, int32],
  currentMaigc: [11, int32],
  lvups: [12, int32],
  roundLvups: [13, int32],
  fieldPoints: [14, double],
});

/** Server 17/4113: the end of a deal. */
export interface PBFinalGame extends Message {
  /** in finishing order */
  uids: number[];
  winscore: number;
  winuids: number[];
  userdata: PBUserData[];
  gameState: number;
  tableid: number;
  unfinishedTableNum: number;
  finishType: number;
  finishId: number;
}
export const PBFinalGame = message<PBFinalGame>({
  uids: [1, uint64, 'list'],
  winscore: [2, int32],
  winuids: [3, uint64, 'list'],
  userdata: [4, part(PBUserData), 'list'],
  gameState: [5, int32],
  tableid: [6, int32],
  unfinishedTableNum: [7, int32],
  finishType: [8, int32],
  finishId: [9, int32],
});

/** Client 17/60; server 17/4204: the finishing order at a table where real cards are held. */
export interface PBClientSetResult extends Message {
  finishUid: number[];
  /** 1 submitted, 2 confirmed, 4 disputed */
  state: number;
  submitUid: number;
  /** who confirmed or disputed it */
  confirmUid: number;
  matchid: number;
}
export const PBClientSetResult = message<PBClientSetResult>({
  finishUid: [1, int64, 'list'],
  state: [2, int32],
  submitUid: [3, int64],
  confirmUid: [4, int64],
  matchid: [5, int32],
});

/** Client 17/55: calls the referee. */
export interface PBMatchLiveCall extends Message {
  matchid: number;
  tableid: number;
  uid: number;
}
export const PBMatchLiveCall = message<PBMatchLiveCall>({
  matchid: [1, int32],
  tableid: [2, int32],
  uid: [3, int64],
});

/** Server 17/4197. */
export interface PBMatchLiveNotify extends Message {
  /** the referee is being called */
  isCall: boolean;
}
export const PBMatchLiveNotify = message<PBMatchLiveNotify>({
  isCall: [1, bool],
});

/** Client 17/56; server 17/4199: automatic play. */
export interface PBMatchLiveTrust extends Message {
  isTrusteeship: boolean;
}
export const PBMatchLiveTrust = message<PBMatchLiveTrust>({
  isTrusteeship: [1, bool],
});

/** Client 17/65. */
export interface PBReqPause extends Message {
  /** 1 pauses, 2 resumes */
  op: number;
}
export const PBReqPause = message<PBReqPause>({
  op: [1, int32],
});

/** Server 17/4195. */
export interface PBMatchLivePauseNotify extends Message {
  /** 1 paused, 2 paused for a while, else running */
  pauseState: number;
  /** s */
  leftTime: number;
  /** the whole match, not only this table */
  isAllTablePause: boolean;
}
export const PBMatchLivePauseNotify = message<PBMatchLivePauseNotify>({
  pauseState: [1, int32],
  leftTime: [2, int64],
  isAllTablePause: [3, bool],
});

/** In a duplex match two tables play the same deals, one in the open room, one in the closed room. */
export interface PBLiveMatchGame extends Message {
  /** levels gained */
  lvupOpen: number;
  lvupClose: number;
  /** finishing order */
  finishedUidOpen: number[];
  finishedUidClose: number[];
  matchPoint: number;
  matchPointRate: number;
  score: number;
  /** seat code in the match */
  sidReal: number;
  winUidOpen: number[];
  winUidClose: number[];
  /** players by seat */
  seatsUidOpen: number[];
  seatsUidClose: number[];
  tableIdOpen: number;
  tableIdClose: number;
  /** level card of seats 1 and 3 */
  magic13Open: number;
  /** level card of seats 2 and 4 */
  magic24Open: number;
  /** level card of the deal */
  magicOpen: number;
  magic13Close: number;
  magic24Close: number;
  magicClose: number;
  tableStateOpen: number;
  tableStateClose: number;
  teamidOpen: number[];
  endTime: number;
  /** levels gained by the winners */
  winnerLvupOpen: number;
  modify: number;
}
export const PBLiveMatchGame = message<PBLiveMatchGame>({
  lvupOpen: [1, int32],
  lvupClose: [2, int32],
  finishedUidOpen: [3, int64, 'list'],
  finishedUidClose: [4, int64, 'list'],
  matchPoint: [5, double],
  matchPointRate: [6, double],
  score: [7, int32],
  sidReal: [8, int32],
  winUidOpen: [9, int64, 'list'],
  winUidClose: [10, int64, 'list'],
  seatsUidOpen: [11, int64, 'list'],
  seatsUidClose: [12, int64, 'list'],
  tableIdOpen: [13, int32],
  tableIdClose: [14, int32],
  magic13Open: [15, int32],
  magic24Open: [16, int32],
  magicOpen: [17, int32],
  magic13Close: [18, int32],
  magic24Close: [19, int32],
  magicClose: [20, int32],
  tableStateOpen: [21, int32],
  tableStateClose: [22, int32],
  teamidOpen: [23, int32, 'list'],
  endTime: [24, int64],
  winnerLvupOpen: [25, int32],
  modify: [26, int32],
});

export interface PBRoundDataTable extends Message {
  tableid: number;
  result: number;
  lvups: number;
  passedMagicCard: number;
  magicCard: number;
  state: number;
  currentMagicCard: number;
  newRoundScore: number;
  newVsScore: number;
  newDiffScore: number;
  newAddLevel: number;
}
export const PBRoundDataTable = message<PBRoundDataTable>({
  tableid: [1, int32],
  result: [2, int32],
  lvups: [3, int32],
  passedMagicCard: [4, int32],
  magicCard: [5, int32],
  state: [6, int32],
  currentMagicCard: [7, int32],
  newRoundScore: [8, double],
  newVsScore: [9, double],
  newDiffScore: [10, double],
  newAddLevel: [11, int32],
});

export interface PBLiveMatchRound extends Message {
  open: PBRoundDataTable;
  close: PBRoundDataTable;
  /** the opponents */
  vsTeamid: number;
  side: number;
  games: PBLiveMatchGame[];
  /** match points */
  fieldPoints: number;
  avgPoints: number;
  result: number;
  /** levels gained */
  lvups: number;
  diffScore: number;
  rank: number;
  startTime: number;
  /** seat code in the match */
  sidReal: number;
  score: number;
  teammateTeamid: number;
  roundRank: number;
  newVsScore: number;
  currentGame: number;
}
export const PBLiveMatchRound = message<PBLiveMatchRound>({
  open: [1, part(PBRoundDataTable)],
  close: [2, part(PBRoundDataTable)],
  vsTeamid: [3, int32],
  side: [4, int32],
  games: [5, part(PBLiveMatchGame), 'list'],
  fieldPoints: [6, double],
  avgPoints: [7, double],
  result: [8, int32],
  lvups: [9, int32],
  diffScore: [10, double],
  rank: [11, int32],
  startTime: [12, int64],
  sidReal: [13, int32],
  score: [14, double],
  teammateTeamid: [15, int32],
  roundRank: [16, int32],
  newVsScore: [17, double],
  currentGame: [18, int32],
});

export interface PBLiveMatchGroupData extends Message {
  uid: number;
  name: string;
  icon: string;
  /** calls the referee */
  isCall: boolean;
  /** seat code in this round */
  sidReal: number;
  nextRoundSidReal: number;
  /** took the seat by scanning its code */
  isScan: boolean;
  currentRound: number;
}
export const PBLiveMatchGroupData = message<PBLiveMatchGroupData>({
  uid: [1, int64],
  name: [2, string],
  icon: [3, string],
  isCall: [4, bool],
  sidReal: [5, int32],
  nextRoundSidReal: [6, int32],
  isScan: [7, bool],
  currentRound: [8, int32],
});

export interface PBLiveMatchTeamData extends Message {
  matchid: number;
  teamid: number;
  teamLeader: number;
  status: number;
  /** the members */
  groups: PBLiveMatchGroupData[];
  isByes: boolean;
  /** match points */
  totalFieldPoints: number;
  avgPoints: number;
  totalWins: number;
  totalDraws: number;
  /** levels gained */
  totalLvups: number;
  totalVsScore: number;
  totalDiffScore: number;
  rank: number;
  rounds: PBLiveMatchRound[];
  playedGameNumOpen: number;
  playedGameNumClose: number;
  teamName: string;
  signinTime: number;
  state: number;
  totalScore: number;
}
export const PBLiveMatchTeamData = message<PBLiveMatchTeamData>({
  matchid: [1, int32],
  teamid: [2, int32],
  teamLeader: [3, int64],
  status: [4, int32],
  groups: [5, part(PBLiveMatchGroupData), 'list'],
  isByes: [6, bool],
  totalFieldPoints: [7, double],
  avgPoints: [8, double],
  totalWins: [9, int32],
  totalDraws: [10, int32],
  totalLvups: [11, int32],
  totalVsScore: [12, double],
  totalDiffScore: [13, double],
  rank: [14, int32],
  rounds: [15, part(PBLiveMatchRound), 'list'],
  playedGameNumOpen: [16, int32],
  playedGameNumClose: [17, int32],
  teamName: [18, string],
  signinTime: [19, int64],
  state: [20, int32],
  totalScore: [21, double],
});

/** Server 17/4194: how the own team stands after a round. */
export interface PBMatchLiveTeamResult extends Message {
  team: PBLiveMatchTeamData;
  leftTime: number;
  unfinishedTableNum: number;
  round: number;
  matchState: number;
  matchStateTime: number;
  matchStateTimeEnd: number;
  /** the server's clock */
  currentTime: number;
  /** seat code in the next round */
  nextRoundSidReal: number;
  currentRoundPlayerNum: number;
  nextRoundPlayerNum: number;
  finishType: number;
  giveupTeamid: number;
}
export const PBMatchLiveTeamResult = message<PBMatchLiveTeamResult>({
  team: [1, part(PBLiveMatchTeamData)],
  leftTime: [2, int64],
  unfinishedTableNum: [3, int32],
  round: [4, int32],
  matchState: [5, int32],
  matchStateTime: [6, int64],
  matchStateTimeEnd: [7, int64],
  currentTime: [8, int64],
  nextRoundSidReal: [9, int32],
  currentRoundPlayerNum: [10, int32],
  nextRoundPlayerNum: [11, int32],
  finishType: [12, int32],
  giveupTeamid: [13, int32],
});

/** Client 17/57, sent empty: asks for the board information. */
export interface PBMatchLiveClient2Server extends Message {
  type: number;
  matchid: number;
}
export const PBMatchLiveClient2Server = message<PBMatchLiveClient2Server>({
  type: [1, int32],
  matchid: [2, int32],
});

/** Server 17/4200: the board information. */
export interface PBMatchLiveServer2Client extends Message {
  type: number;
  matchid: number;
  currentRound: number;
  currentGame: number;
  /** deals in a round */
  gameCount: number;
  playerCount: number;
  teamCount: number;
  /** until the next rest, s */
  nextRestTime: number;
  roundLeftTime: number;
  finishedTableNum: number;
  unfinishedTableNum: number;
  byesTeamNum: number;
  gameTypeName: string;
  gameType: number;
  matchType: number;
  totalRound: number;
  /** how opponents are paired */
  pipeiRule: string;
  /** by team id */
  teams: Map<number, PBLiveMatchTeamData>;
}
export const PBMatchLiveServer2Client = message<PBMatchLiveServer2Client>({
  type: [1, int32],
  matchid: [2, int32],
  currentRound: [3, int32],
  currentGame: [4, int32],
  gameCount: [5, int32],
  playerCount: [6, int32],
  teamCount: [7, int32],
  nextRestTime: [8, int64],
  roundLeftTime: [9, int64],
  finishedTableNum: [10, int32],
  unfinishedTableNum: [11, int32],
  byesTeamNum: [12, int32],
  gameTypeName: [13, string],
  gameType: [14, int32],
  matchType: [15, int32],
  totalRound: [16, int32],
  pipeiRule: [17, string],
  teams: [18, entry(int32, part(PBLiveMatchTeamData)), 'map'],
});

/** Client 17/63. */
export interface PBReqGetRank extends Message {
  /** from 1 */
  pageno: number;
  pagesize: number;
  /** comes back with the answer: "1" for the open list, "2" to open the panel */
  context: string;
}
export const PBReqGetRank = message<PBReqGetRank>({
  pageno: [1, int32],
  pagesize: [2, int32],
  context: [3, string],
});

/** Server 17/4209. */
export interface PBRespGetRank extends Message {
  teams: PBLiveMatchTeamData[];
  context: string;
}
export const PBRespGetRank = message<PBRespGetRank>({
  teams: [1, part(PBLiveMatchTeamData), 'list'],
  context: [2, string],
});

/** Server 17/4196: the schedule. */
export interface PBMatchLiveTableNotify extends Message {
  matchid: number;
  unfinishedTableNum: number;
  leftTime: number;
  /** the server's clock */
  currentTime: number;
  startTime: number;
  currentRound: number;
  currentGame: number;
  matchState: number;
  /** length of a turn, s */
  outCardTime: number;
  matchName: string;
  totalRoundNum: number;
  /** deals in a round */
  perRoundCount: number;
  perRoundTime: number;
  matchStateTime: number;
  matchStateTimeEnd: number;
  /** seat code in the match */
  sidReal: number;
}
export const PBMatchLiveTableNotify = message<PBMatchLiveTableNotify>({
  matchid: [1, int32],
  unfinishedTableNum: [2, int32],
  leftTime: [3, int64],
  currentTime: [4, int64],
  startTime: [5, int64],
  currentRound: [6, int32],
  currentGame: [7, int32],
  matchState: [8, int32],
  outCardTime: [9, int32],
  matchName: [10, string],
  totalRoundNum: [11, int32],
  perRoundCount: [12, int32],
  perRoundTime: [13, int32],
  matchStateTime: [14, int64],
  matchStateTimeEnd: [15, int64],
  sidReal: [16, int32],
});

/** Server 17/4211. */
export interface PBMatchStateChangeNotify extends Message {
  matchState: number;
  matchStateTime: number;
  matchStateTimeEnd: number;
  currentRound: number;
  currentGame: number;
  /** the server's clock */
  currentTime: number;
  /** seat code in the next round */
  sidReal: number;
}
export const PBMatchStateChangeNotify = message<PBMatchStateChangeNotify>({
  matchState: [1, int32],
  matchStateTime: [2, int64],
  matchStateTimeEnd: [3, int64],
  currentRound: [4, int32],
  currentGame: [5, int32],
  currentTime: [6, int64],
  sidReal: [7, int32],
});

/** Server 17/4210: the round is about to end. */
export interface PBFinishNotify extends Message {
  /** which of the notices */
  id: number;
  /** match id */
  mid: number;
}
export const PBFinishNotify = message<PBFinishNotify>({
  id: [1, int32],
  mid: [2, int32],
});

/** Server 17/4198: an announcement. */
export interface PBListMatchCmsPushMessage extends Message {
  matchid: number;
  msgtype: number;
  content: string;
}
export const PBListMatchCmsPushMessage = message<PBListMatchCmsPushMessage>({
  matchid: [1, int64],
  msgtype: [2, int32],
  content: [3, string],
});

/** Server 17/4201: the team is incomplete and out of the match. */
export interface PBNotifyNotPlaying extends Message {
  state: number;
}
export const PBNotifyNotPlaying = message<PBNotifyNotPlaying>({
  state: [1, int32],
});
