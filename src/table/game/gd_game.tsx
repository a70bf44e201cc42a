import { KtWsApi } from '../../api/ws_api.ts';
import { KtWsManager } from '../../api/ws_manager.ts';
import { GameType, TableState } from '../../common/enums.ts';
import { KtLocalizations } from '../../common/language.ts';
import { logger } from '../../common/logger.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { LostAnswerError } from '../../net/api_error.ts';
import type { Message, MessageType, Values } from '../../net/codec.ts';
import { GameMessage } from '../../net/game_message.ts';
import {
  JoinTableFailCode,
  KickoutAccountReasonType,
  PBDealFlopCards,
  PBJoinTableFail,
  PBLoginStateRet,
  PBMainCmdID,
  PBNotifyKickoutAccount,
  PBNotifyServiceUnavailable,
  PBNullSubCmdID,
  PBStateSubCmdID,
  PBTableCmd,
  PBTableInfoGuandan,
  PBTexasSubCmdID,
  PBUpdateSeat,
} from '../../net/generated/messages.ts';
import { platform } from '../../platform/index.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { UserLoginDeviceStateProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { errorMessage } from '../../ui/feedback/request.ts';
import {
  MatchState,
  type TableHandlers,
  type TableRequest,
  tableMessages,
  tableRequests,
} from '../model/table_messages.ts';
import { AlertViewOverlay } from '../panels/AlertViewOverlay.tsx';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { BaseGame, survives } from '../stage/base_game.ts';
import { GdGameWorld } from '../world/gd_world.tsx';
import { departure } from './departure.ts';
import { SeatDevice } from './seat_device.tsx';

/** It can take so long until a line that is dead has been found out and replaced. */
const breakLimit = 20_000;
/** Why a player can't join: there is no table for them, not yet or no more. */
const noTable: readonly number[] = [
  JoinTableFailCode.JoinTableFailCode_NotAssignTable,
  JoinTableFailCode.JoinTableFailCode_MatchNoExist,
];
/** A server that has just restarted may let players in before it can serve their tables. */
const joinPause = 5000;

/** The live table: its connection, what it is told, and what its player asks for. */
export class GdGame extends BaseGame<GdGameWorld> {
  readonly seatDevice = new SeatDevice(this);
  /** This line has told how the table stands. */
  private isUpToDate = false;
  /** When the user called the referee, until the table has heard it. */
  private calledAt = 0;
  /** How often this line has refused to tell it. */
  private refusals = 0;
  /** What the player has just played or given, as long as nobody knows what came of it. */
  private answered?: object;
  /** What the server has told, until it can be shown. It outlives its line, as some things are told only once. */
  private unshown: { name: keyof TableHandlers; message: Message }[] = [];

  constructor(view: StackView, host: HTMLElement, match: MatchDetailsProvider) {
    super(view, host);
    this.gameModel.match = match;
  }

  /** The line opens while the pictures load: a table that is asked for late shows itself late. */
  override async load(): Promise<boolean> {
    departure.cancel(this.gameModel.match.matchId);
    this.releases.push(
      this.gameModel.match.listen(() => this.onMatchNews()),
      () => OverlayManager.removeAllOverlay(),
      () => void departure.takeLine(),
      () => read(UserLoginDeviceStateProvider).setLoginState(false),
      platform.app.onResumedChange((resumed) => (resumed ? this.onResume() : this.onPause())),
    );
    if (this.isDedicatedDevice) this.releases.push(this.seatDevice.start());
    const [isOpen] = await Promise.all([super.load(), this.isDedicatedDevice || this.enterAsUser()]);
    if (isOpen && this.isDedicatedDevice) this.seatDevice.showSeat(); // not to a table that can't be shown
    return isOpen;
  }

  /** What this table showed has gone with its graphics, so the server is asked how it stands. */
  override reload(): Promise<boolean> {
    const wasAtTable = this.isUpToDate && this.globalData.uid !== undefined;
    const reloaded = super.reload();
    this.onLineLost();
    if (wasAtTable && this.gameModel.tableIndex.flag) void this.join();
    else if (wasAtTable) this.waitForServer();
    return reloaded;
  }

  private async enterAsUser(): Promise<void> {
    const { match } = this.gameModel;
    // No page below has done so, or it had none yet.
    if (!match.serverId) {
      const ask = () => KtWsApi.getMatchDetail(match.matchId);
      await ask().catch((failure) => {
        if (failure instanceof LostAnswerError && this.isActive) return ask(); // the line may just have broken
        throw failure;
      });
    }
    const { uid, token } = read(UserAuthInfo);
    if (this.isActive && uid !== null && token !== null) this.enter(uid, token);
  }

  /** Opens the table of the match for this player. */
  enter(uid: number, token: string): void {
    Object.assign(this.globalData, { uid, token });
    // Whoever sat here before has called, and it was about them.
    this.calledAt = 0;
    this.unshown = [];
    this.gameModel.forget();
    this.initMatch();
    void this.connectGameServer();
  }

  /** It may be the server that this table has been waiting for, or that nobody will play here. */
  private onMatchNews(): void {
    const { match, tableIndex, known } = this.gameModel;
    if (match.isCalledOff && known.isDone && known.state !== MatchState.over) {
      this.hear('onJoinTableFail', new PBJoinTableFail({ code: JoinTableFailCode.JoinTableFailCode_MatchNoExist }));
    }
    if (!tableIndex.mid || tableIndex.flag || !match.serverId) return;
    this.initMatch();
    void this.connectGameServer();
  }

  /** A seat device knows its match before its player, and has the table ready. */
  initMatch(): void {
    this.gameModel.initMatch();
    this.build();
  }

  /** Waits for the pictures, and for the match to be known. */
  protected override build(): void {
    if (this.world || !this.stage || !this.gameModel.tableIndex.mid) return;
    this.show(new GdGameWorld(this));
    this.gameModel.isUiFinish = true;
    this.showNews();
  }

  // The line

  async connectGameServer(): Promise<void> {
    this.onLineLost();
    if (!this.gameModel.tableIndex.flag) {
      this.waitForServer();
      return;
    }
    const { setLoginState } = read(UserLoginDeviceStateProvider);
    this.registerGameMsgEvent();
    await GameMessage.connect({
      onConnected: () => {
        this.onConnected();
        setLoginState(true);
      },
      onDisconnected: () => {
        if (!this.isActive) return;
        this.onLineLost();
        GameMessage.reconnect();
        setLoginState(false);
      },
      onDead: () => KtWsManager.reconnect(),
    });
  }

  /** Until the match has one, the hall knows what its table would tell: once, as its time runs on. */
  private waitForServer(): void {
    const { match, known, secondsLeft } = this.gameModel;
    const { title, startLefttime, totalRound, perRoundCount } = match;
    const wait = new PBJoinTableFail({
      code: JoinTableFailCode.JoinTableFailCode_NotAssignTable,
      matchName: title ?? '',
      startTime: known.end ? Math.max(0, secondsLeft) : (startLefttime ?? 0),
      totalRoundNum: totalRound ?? 0,
      gamesPerRound: perRoundCount ?? 0,
    });
    this.hear('onJoinTableFail', wait);
  }

  private onLineLost(): void {
    if (this.isUpToDate) void this.world?.onLineLost(); // else it knows already
    this.isUpToDate = false;
    this.refusals = 0;
    this.answered = undefined;
  }

  private onConnected(): void {
    const { uid, token } = this.globalData;
    if (uid === undefined || token === undefined) return;
    if (this.isDedicatedDevice) void this.seatDevice.checkUser(uid, token);
    else GameMessage.sendLogin(uid, token);
  }

  /** In the background there is no line, and nothing goes on; the way back is that of a lost line. */
  private onPause(): void {
    GameMessage.dispose();
    this.tasks.renew();
  }

  private onResume(): void {
    void platform.screen.systemBars('none');
    if (!GameMessage.isConnected && this.globalData.uid !== undefined) void this.connectGameServer();
  }

  // What the server tells

  private registerGameMsgEvent(): void {
    GameMessage.init();
    const { PBMainCmdID_State: state, PBMainCmdID_Null: none } = PBMainCmdID;
    GameMessage.regester(state, PBStateSubCmdID.PBStateSubCmdID_LoginStateRet, (body) =>
      this.onLoginResp(PBLoginStateRet.fromBuffer(body)),
    );
    GameMessage.regester(state, PBStateSubCmdID.PBStateSubCmdID_NotifyKickoutAccount, (body) =>
      this.onKickout(PBNotifyKickoutAccount.fromBuffer(body)),
    );
    GameMessage.regester(none, PBNullSubCmdID.PBNullSubCmdID_NotifyServiceUnavailable, (body) =>
      logger.debug('PBNotifyServiceUnavailable ', PBNotifyServiceUnavailable.fromBuffer(body)),
    );
  }

  private registerTableMsgs(): void {
    const registerTableCmd = (id: PBTexasSubCmdID, handle: (content: Uint8Array) => void) =>
      GameMessage.regester(PBMainCmdID.PBMainCmdID_Texas, id, (body) => {
        const message = PBTableCmd.fromBuffer(body);
        const { flag, mid } = this.gameModel.tableIndex;
        if (message.idx.flag === flag && message.idx.mid === mid) handle(message.contentData);
        else departure.hear(id, message);
      });
    registerTableCmd(PBTexasSubCmdID.PBTexasSubCmdID_JoinTableSuccess, this.sendTableInfo);
    for (const name of Object.keys(tableMessages) as (keyof TableHandlers)[]) {
      const { id, type } = tableMessages[name];
      registerTableCmd(id, (content) => this.hear(name, type.fromBuffer(content)));
    }
  }

  private hear(name: keyof TableHandlers, message: Message): void {
    logger.debug(`[table] ${name} `, message);
    if (message instanceof PBJoinTableFail && !noTable.includes(message.code)) {
      this.onJoinRefused();
      return;
    }
    if (message instanceof PBUpdateSeat || message instanceof PBDealFlopCards) this.answered = undefined;
    // A play that came too late, or twice: nobody has played.
    if (message instanceof PBDealFlopCards && message.errcode) return;
    if (name === 'onMatchLiveCallNotifyMsg') this.calledAt = 0;
    if (!this.isUpToDate && tableMessages[name].early === 'begins') {
      this.isUpToDate = true;
      GameMessage.onJoined();
      const hasEnded = message instanceof PBTableInfoGuandan && TableState.isHidden(message.state);
      const kept = hasEnded ? ['kept', 'keptAtEnd'] : ['kept'];
      this.unshown = [
        { name, message },
        ...this.unshown.filter((told) => kept.includes(tableMessages[told.name].early)),
      ];
      if (Date.now() - this.calledAt < breakLimit) this.sendCallReferee(); // the call was lost with its line
    } else {
      this.unshown.push({ name, message });
    }
    this.showNews();
  }

  private showNews(): void {
    if (!this.world || !this.isUpToDate) return;
    const parts: Partial<TableHandlers>[] = this.world.parts;
    for (const { name, message } of this.unshown.splice(0)) {
      survives(() => {
        this.gameModel.hear(name, message);
        for (const part of parts) part[name]?.(message as never);
      });
    }
  }

  /**
   * Something is in the way that may pass: just after a restart, a table can seem to be full. `join` goes on asking. What
   * this line has told of the table until then is true all the same.
   */
  private onJoinRefused(): void {
    if (this.isUpToDate) return;
    this.refusals++;
    if (this.isDedicatedDevice && this.refusals === 2) this.seatDevice.onLoginRefused();
    if (!this.isDedicatedDevice && this.refusals === 1) this.onRefused();
  }

  private onLoginResp({ ret }: PBLoginStateRet): void {
    logger.debug(`[GdGame] onLoginResp:${ret}`);
    if (!ret) {
      GameMessage.onRefused();
      if (this.isDedicatedDevice) this.seatDevice.onLoginRefused();
      else this.onRefused();
      return;
    }
    GameMessage.onConnected();
    void this.join();
    OverlayManager.removeOverlay('scanToSeatOverlay');
  }

  /** Until this line has told how the table stands, or has ended. */
  private async join(): Promise<void> {
    const line = GameMessage.manager;
    this.registerTableMsgs();
    departure.tell();
    while (line?.isConnected && !this.isUpToDate) {
      this.sendJoinTable();
      await new Promise((resolve) => setTimeout(resolve, joinPause));
    }
  }

  /**
   * Where an account has one line, whoever came back by themselves would throw out the other device, and that this one
   * again. So it is for people to come back: they return to the app, or open the table anew.
   */
  private onKickout(notice: PBNotifyKickoutAccount): void {
    logger.debug('PBNotifyKickoutAccount ', notice);
    if (notice.code !== KickoutAccountReasonType.KickoutAccountReasonType_RepeatLogin) return;
    GameMessage.dispose();
    if (!this.isActive) return; // it was only to hear that the user has left
    this.onLineLost();
    const { repeatLogin_hint } = KtLocalizations.of();
    if (this.isDedicatedDevice) this.seatDevice.sendAway(repeatLogin_hint);
    else this.showFarewell('重复登录', repeatLogin_hint);
  }

  /** Why there is nothing to play here, before the way back. A table that is there again takes the words away. */
  showFarewell(title: string, text: string): void {
    this.world?.showEmptyTable();
    OverlayManager.removeOverlay('alertViewOverlay'); // nobody calls a referee any more
    const notice = <AlertViewOverlay title={title} text={text} onConfirm={() => this.backHall()} />;
    OverlayManager.showOverlay(this.view, 'farewellOverlay', notice);
  }

  /** The server doesn't let the player in, or not back in. */
  onRefused(): void {
    this.world?.showEmptyTable();
    if (stack.isOnTop(this.view.entry)) tellFailure(); // else a dialog about the account says more
  }

  // What the player asks for. Nothing is awaited: each answer comes as a message of its own.

  /** The server hears of it. A seat device stands at its table. */
  override leave = () => {
    if (this.isDedicatedDevice) return;
    this.sendLeaveTable();
    const { mMatchType, mGameState, tableIndex } = this.gameModel;
    // Without a line, nobody knows whether the user still has a seat there.
    const isInRoom = mMatchType === GameType.fourPersonIndividual && mGameState <= TableState.waiting;
    if (isInRoom && tableIndex.flag) departure.begin(tableIndex, this.isUpToDate ? GameMessage.manager : undefined);
    this.backHall();
  };

  sendJoinTable = () => this.send('joinTable');
  /** There may be a table now. A line that is still to come joins by itself. */
  joinAgain = () => this.isUpToDate && this.sendJoinTable();
  sendTableInfo = () => this.send('tableInfo');
  sendLeaveTable = () => this.send('leaveTable');
  sendSit = (sid: number) => this.ask('sit', { sid });
  sendStand = () => this.ask('stand');
  /** A play, its cards in the order in which they read as `chipType`; without cards and with type 0, a pass. */
  sendChipIn = (cards: number[], chipType: number) =>
    this.answer('chipIn', { chipType, cards, cardsnum: cards.length });
  sendCallReferee = () => {
    const { mid, tid } = this.gameModel.tableIndex;
    this.ask('callReferee', { matchid: mid, tableid: tid });
    if (this.isUpToDate) this.calledAt = Date.now();
  };
  sendTrust = () => this.ask('trust', { isTrusteeship: true });
  sendBoardInfo = () => this.ask('boardInfo');
  sendReady = () => this.ask('ready');
  sendForcedStand = (uid: number) => this.ask('forcedStand', { uid });
  sendSetResult = (submitUid: number, confirmUid: number, state: number, finishUid: number[]) =>
    this.ask('setResult', { finishUid, state, submitUid, confirmUid });
  sendJinGong = (card: number) => this.answer('jinGong', { card });
  sendHuanGong = (card: number) => this.answer('huanGong', { card });
  /** The context comes back with the page, and tells the panel that asked. */
  sendGetRank = (pageno: number, context: string) => this.ask('getRank', { pageno, pagesize: 50, context });
  /** 1 pauses the match, 2 resumes it. */
  sendPause = (op: 1 | 2) => this.ask('pause', { op });

  /**
   * While a line stands still people tap again, and that would count in their next turn, which they haven't seen. A server
   * may refuse without a word: once it has heard the first answer, they can give another one.
   */
  private answer<K extends 'chipIn' | 'jinGong' | 'huanGong'>(name: K, values: Values<TableRequest<K>>): void {
    if (this.answered) return;
    this.ask(name, values);
    if (!this.isUpToDate) return;
    this.answered = values;
    GameMessage.whenHeard(() => {
      if (this.answered === values) this.answered = undefined;
    });
  }

  /** What a tap asks for. Nothing is kept for a line that is still to come, so the player hears of it. */
  private ask<K extends keyof typeof tableRequests>(name: K, values?: Values<TableRequest<K>>): void {
    if (this.isUpToDate) this.send(name, values);
    else tellFailure();
  }

  private send<K extends keyof typeof tableRequests>(name: K, values?: Values<TableRequest<K>>): void {
    const { id, type } = tableRequests[name];
    const request = new (type as MessageType<Message>)(values);
    const envelope = new PBTableCmd({ idx: this.gameModel.tableIndex, contentData: request.toBuffer() });
    GameMessage.manager?.sendPBMessage(PBMainCmdID.PBMainCmdID_Texas, id, envelope);
  }
}

const tellFailure = () => KtToast.showToast(errorMessage(undefined), 'center', { isSeeThrough: true });
