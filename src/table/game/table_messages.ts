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

const on = <T extends Message>(id: number, type: MessageType<T>) => ({ id, type });

/**
 * What the server tells a table, by the name of the operation that deals with it. First the operation of that name of
 * `GameModel` runs, if there is one, then that of a part of the world: whoever writes the operation gets the message.
 */
export const tableMessages = {
  onTableInfoMsg: on(Id.PBTexasSubCmdID_TableInfo, PBTableInfoGuandan),
  onJoinTableFail: on(Id.PBTexasSubCmdID_JoinTableFail, PBJoinTableFail),
  onPlayerSitMsg: on(Id.PBTexasSubCmdID_PlayerSit, PBPlayerSit),
  onGameStartMsg: on(Id.PBTexasSubCmdID_GameStart, PBGameStartGuandan),
  onPlayerStandMsg: on(Id.PBTexasSubCmdID_PlayerStand, PBPlayerStand),
  onPlayerReadyedMsg: on(Id.PBTexasSubCmdID_NotifyReady, PBGuandanReady),
  onCancelReadyedMsg: on(Id.PBTexasSubCmdID_NotifyCancelReady, PBGuandanCancelReady),
  onUpdateSeatMsg: on(Id.PBTexasSubCmdID_UpdateSeat, PBUpdateSeat),
  onDealCardMsg: on(Id.PBTexasSubCmdID_DealCard, PBDealCard),
  onDealFlopCardsMsg: on(Id.PBTexasSubCmdID_DealFlopCards, PBDealFlopCards),
  onMatchLivePauseNotifyMsg: on(Id.PBTexasSubCmdID_MatchLivePauseState, PBMatchLivePauseNotify),
  onFinalGameMsg: on(Id.PBTexasSubCmdID_FinalGame, PBFinalGame),
  onMatchLiveTeamResultMsg: on(Id.PBTexasSubCmdID_MatchLiveTeamResult, PBMatchLiveTeamResult),
  onMatchLiveTableNotifyMsg: on(Id.PBTexasSubCmdID_MatchLiveTableNotify, PBMatchLiveTableNotify),
  onMatchLiveCallNotifyMsg: on(Id.PBTexasSubCmdID_MatchLiveNotify, PBMatchLiveNotify),
  onMatchCmsPushMessageMsg: on(Id.PBTexasSubCmdID_MatchLivePushMsg, PBListMatchCmsPushMessage),
  onMatchLiveTrustMsg: on(Id.PBTexasSubCmdID_RespTrust, PBMatchLiveTrust),
  onMatchLiveServer2ClientMsg: on(Id.PBTexasSubCmdID_RespS2C, PBMatchLiveServer2Client),
  onOnlineNotifyMsg: on(Id.PBTexasSubCmdID_OnlineNotify, PBNotifyNotPlaying),
  onSetResultMsg: on(Id.PBTexasSubCmdID_RespSetResult, PBClientSetResult),
  onNotifyChangeTableStateMsg: on(Id.PBTexasSubCmdID_NotifyChangeTableState, PBNotifyChangeTableState),
  onJinGongRespMsg: on(Id.PBTexasSubCmdID_RespJinGong, PBJinGong),
  onHinGongRespMsg: on(Id.PBTexasSubCmdID_RespHuiGong, PBHuiGong),
  onGongCardNotifyMsg: on(Id.PBTexasSubCmdID_GongCardNotify, PBGongCardNotify),
  onFinishNotifyMsg: on(Id.PBTexasSubCmdID_FinishNotify, PBFinishNotify),
  onGetRankMsg: on(Id.PBTexasSubCmdID_RespGetRank, PBRespGetRank),
  onMatchStateChangeNotifyMsg: on(Id.PBTexasSubCmdID_MatchStateChangeNotify, PBMatchStateChangeNotify),
  onLookerListNotifyMsg: on(Id.PBTexasSubCmdID_LookerList, PBLookerList),
};

type Messages = typeof tableMessages;
export type TableHandlers = {
  [K in keyof Messages]: (message: InstanceType<Messages[K]['type']>) => unknown;
};

/** Every line begins with the whole table, or with why there is none. What was told before is in it… */
export const beginnings: readonly (keyof Messages)[] = ['onTableInfoMsg', 'onJoinTableFail'];
/** …but for these. */
export const besideSnapshots: readonly (keyof Messages)[] = [
  'onMatchCmsPushMessageMsg',
  'onOnlineNotifyMsg',
  'onLookerListNotifyMsg',
];

/** And these, which may come first: if there is nothing to play at the table, they tell why. */
export const aboutResults: readonly (keyof Messages)[] = [
  'onFinalGameMsg',
  'onMatchLiveTeamResultMsg',
  'onMatchStateChangeNotifyMsg',
];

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
