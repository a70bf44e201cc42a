import { TableState } from '../../common/enums.ts';
import type { Message, MessageType } from '../../net/codec.ts';
import {
  PBTexasSubCmdID as Id,
  PBClientSetResult,
  PBDealCard,
  PBDealFlopCards,
  PBFinalGame,
  PBFinishNotify,
  PBGameStartGuandan,
  PBGongCardNotify,
  PBGuandanCancelReady,
  PBGuandanKick,
  PBGuandanReady,
  PBHuiGong,
  PBJinGong,
  PBJoinTableFail,
  PBListMatchCmsPushMessage,
  PBLookerList,
  PBMatchLiveCall,
  PBMatchLiveClient2Server,
  PBMatchLiveNotify,
  PBMatchLivePauseNotify,
  PBMatchLiveServer2Client,
  PBMatchLiveTableNotify,
  PBMatchLiveTeamResult,
  PBMatchLiveTrust,
  PBMatchStateChangeNotify,
  PBNotifyChangeTableState,
  PBNotifyNotPlaying,
  PBPlayerSit,
  PBPlayerStand,
  PBReqChipin,
  PBReqGetRank,
  PBReqJoinTable,
  PBReqLeaveTable,
  PBReqPause,
  PBReqSit,
  PBReqStand,
  PBReqTableInfo,
  PBRespGetRank,
  PBTableInfoGuandan,
  PBUpdateSeat,
} from '../../net/generated/messages.ts';

/** The phases in which players hold cards. */
export const phasesWithCards: readonly number[] = [
  TableState.dealt,
  TableState.tribute,
  TableState.resisted,
  TableState.returning,
  TableState.playing,
];

/** The phases of a match that matter to its tables, in the order in which a round brings them. */
export const MatchState = {
  /** The first round hasn't begun. */
  waiting: 1,
  playing: 6,
  /** A rest between two rounds. */
  resting: 7,
  /** Everybody has a seat for the next round. */
  seated: 8,
  over: 10,
} as const;

/** Why the record of a seat comes, as its `state` tells. */
export const SeatTurn = {
  leads: 1,
  follows: 2,
  leadsForPartner: 3,
  /** No turn: whoever is out looks at the partner's cards. */
  showsCards: 4,
} as const;

/** Whether a match stands still. It goes on after a count-down. */
export const PauseState = { paused: 1, goingOn: 2 } as const;

/** What ends with a deal. Anything else ends the deal, and perhaps its round. */
export const FinishType = { match: 3 } as const;

/** Why a round is over, as the result of its last deal tells: a level passed, its time, or the number of its deals. */
export const RoundEnd = { level: 1, time: 2, deals: 3 } as const;

/** Why the deal that is played will be the round's last, as the notice tells that comes before its result. */
export const LastDeal = { time: 1, deals: 2 } as const;

/** The card that a player gives: tribute, and what comes back for it. */
export const Gift = { tribute: 2, return: 3 } as const;
export type Gift = (typeof Gift)[keyof typeof Gift];

/** What the players say about the result of a deal with real cards. */
export const ResultState = { submitted: 1, confirmed: 2, disputed: 4 } as const;

/**
 * Each new line tells the whole table first, but other messages may overtake it. So each message says what becomes of it if
 * it comes before the table.
 */
type Early =
  /** It is the table itself, or says why there is none. */
  | 'begins'
  /** The table tells the same, and it is newer. */
  | 'dropped'
  /** The table doesn't tell it. */
  | 'kept'
  /** It is kept if nothing is left to play at the table: then it says why. */
  | 'keptAtEnd';

const told = <T extends Message>(id: number, type: MessageType<T>, early: Early) => ({ id, type, early });

/**
 * What the server tells a table, by the name of the operation that deals with it. First the operation of that name of
 * `GameModel` runs, if there is one, then that of a part of the world: whoever writes the operation gets the message.
 */
export const tableMessages = {
  onTableInfoMsg: told(Id.PBTexasSubCmdID_TableInfo, PBTableInfoGuandan, 'begins'),
  onJoinTableFail: told(Id.PBTexasSubCmdID_JoinTableFail, PBJoinTableFail, 'begins'),
  onPlayerSitMsg: told(Id.PBTexasSubCmdID_PlayerSit, PBPlayerSit, 'dropped'),
  onGameStartMsg: told(Id.PBTexasSubCmdID_GameStart, PBGameStartGuandan, 'dropped'),
  onPlayerStandMsg: told(Id.PBTexasSubCmdID_PlayerStand, PBPlayerStand, 'dropped'),
  onPlayerReadyedMsg: told(Id.PBTexasSubCmdID_NotifyReady, PBGuandanReady, 'dropped'),
  onCancelReadyedMsg: told(Id.PBTexasSubCmdID_NotifyCancelReady, PBGuandanCancelReady, 'dropped'),
  onUpdateSeatMsg: told(Id.PBTexasSubCmdID_UpdateSeat, PBUpdateSeat, 'dropped'),
  onDealCardMsg: told(Id.PBTexasSubCmdID_DealCard, PBDealCard, 'dropped'),
  onDealFlopCardsMsg: told(Id.PBTexasSubCmdID_DealFlopCards, PBDealFlopCards, 'dropped'),
  onMatchLivePauseNotifyMsg: told(Id.PBTexasSubCmdID_MatchLivePauseState, PBMatchLivePauseNotify, 'dropped'),
  onFinalGameMsg: told(Id.PBTexasSubCmdID_FinalGame, PBFinalGame, 'keptAtEnd'),
  onMatchLiveTeamResultMsg: told(Id.PBTexasSubCmdID_MatchLiveTeamResult, PBMatchLiveTeamResult, 'keptAtEnd'),
  onMatchLiveTableNotifyMsg: told(Id.PBTexasSubCmdID_MatchLiveTableNotify, PBMatchLiveTableNotify, 'dropped'),
  onMatchLiveCallNotifyMsg: told(Id.PBTexasSubCmdID_MatchLiveNotify, PBMatchLiveNotify, 'dropped'),
  onMatchCmsPushMessageMsg: told(Id.PBTexasSubCmdID_MatchLivePushMsg, PBListMatchCmsPushMessage, 'kept'),
  onMatchLiveTrustMsg: told(Id.PBTexasSubCmdID_RespTrust, PBMatchLiveTrust, 'dropped'),
  onMatchLiveServer2ClientMsg: told(Id.PBTexasSubCmdID_RespS2C, PBMatchLiveServer2Client, 'dropped'),
  onOnlineNotifyMsg: told(Id.PBTexasSubCmdID_OnlineNotify, PBNotifyNotPlaying, 'kept'),
  onSetResultMsg: told(Id.PBTexasSubCmdID_RespSetResult, PBClientSetResult, 'dropped'),
  onNotifyChangeTableStateMsg: told(Id.PBTexasSubCmdID_NotifyChangeTableState, PBNotifyChangeTableState, 'dropped'),
  onJinGongRespMsg: told(Id.PBTexasSubCmdID_RespJinGong, PBJinGong, 'dropped'),
  onHinGongRespMsg: told(Id.PBTexasSubCmdID_RespHuiGong, PBHuiGong, 'dropped'),
  onGongCardNotifyMsg: told(Id.PBTexasSubCmdID_GongCardNotify, PBGongCardNotify, 'dropped'),
  onFinishNotifyMsg: told(Id.PBTexasSubCmdID_FinishNotify, PBFinishNotify, 'dropped'),
  onGetRankMsg: told(Id.PBTexasSubCmdID_RespGetRank, PBRespGetRank, 'dropped'),
  onMatchStateChangeNotifyMsg: told(Id.PBTexasSubCmdID_MatchStateChangeNotify, PBMatchStateChangeNotify, 'keptAtEnd'),
  onLookerListNotifyMsg: told(Id.PBTexasSubCmdID_LookerList, PBLookerList, 'kept'),
};

type Messages = typeof tableMessages;
export type TableHandlers = {
  [K in keyof Messages]: (message: InstanceType<Messages[K]['type']>) => unknown;
};

const on = <T extends Message>(id: number, type: MessageType<T>) => ({ id, type });

/** What a player can ask the server of a table for. The development back end answers it under the same name. */
export const tableRequests = {
  joinTable: on(1, PBReqJoinTable),
  leaveTable: on(2, PBReqLeaveTable),
  tableInfo: on(3, PBReqTableInfo),
  sit: on(4, PBReqSit),
  stand: on(5, PBReqStand),
  chipIn: on(6, PBReqChipin),
  callReferee: on(55, PBMatchLiveCall),
  trust: on(56, PBMatchLiveTrust),
  boardInfo: on(57, PBMatchLiveClient2Server),
  ready: on(58, PBGuandanReady),
  forcedStand: on(59, PBGuandanKick),
  setResult: on(60, PBClientSetResult),
  jinGong: on(61, PBJinGong),
  huanGong: on(62, PBHuiGong),
  getRank: on(63, PBReqGetRank),
  pause: on(65, PBReqPause),
};

type Requests = typeof tableRequests;
export type TableRequest<K extends keyof Requests = keyof Requests> = InstanceType<Requests[K]['type']>;
