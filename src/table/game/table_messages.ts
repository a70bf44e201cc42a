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
  PBGuandanReady,
  PBHuiGong,
  PBJinGong,
  PBListMatchCmsPushMessage,
  PBLookerList,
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
  PBRespGetRank,
  PBTableInfoGuandan,
  PBUpdateSeat,
} from '../../net/generated/messages.ts';

const on = <T extends Message>(id: Id, type: MessageType<T>) => ({ id, type });

/**
 * What the server tells a table, by the name of the operation that deals with it. First the operation of that name of
 * `GameModel` runs, if there is one, then that of a part of the world: whoever writes the operation gets the message.
 */
export const tableMessages = {
  onTableInfoMsg: on(Id.PBTexasSubCmdID_TableInfo, PBTableInfoGuandan),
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
