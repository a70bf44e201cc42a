import { KtWsApi } from '../../api/ws_api.ts';
import { KtWsManager } from '../../api/ws_manager.ts';
import { MatchStatus } from '../../common/enums.ts';
import { KtEvent, UserLoginDeviceEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import { LostAnswerError } from '../../net/api_error.ts';
import { GameMessage } from '../../net/game_message.ts';
import { ProLoginInfoProvider, UserLoginDeviceProvider, UserLoginDeviceStateProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { ScanToSeatOverlay } from '../panels/ScanToSeatOverlay.tsx';
import { TableTasks } from '../stage/table_tasks.ts';
import type { WorldPart } from '../world/world_part.ts';
import type { GdGame } from './gd_game.tsx';

const attempts = 3;
const pause = 3000;

/**
 * A device that stands at one seat of a live tournament, and plays for whoever takes that seat by scanning its code. Each
 * new line first makes sure that the device still belongs to its player.
 */
export class SeatDevice implements WorldPart {
  /** What waits here is for the next player, so no snapshot ends it. */
  private readonly tasks = new TableTasks();
  /** The last score board had somebody else at this seat. */
  private isGivenAway = false;
  /** The round for which the last player has another seat. */
  private nextRound = 0;

  constructor(private readonly game: GdGame) {}

  /** Waits for players, and whoever comes early for the details of the match. Returns how to stop. */
  start(): () => void {
    const { gameModel } = this.game;
    const { match } = gameModel;
    let player: UserLoginDeviceEvent | undefined;
    const enter = () => {
      if (match.isLoaded && player?.serverId) match.serverId = player.serverId;
      if (!match.serverId) return;
      if (!gameModel.tableIndex.mid) this.game.initMatch();
      if (!player) return;
      const { uid, token } = player;
      player = undefined;
      this.game.enter(uid, token);
    };
    const subscription = KtEvent.on(UserLoginDeviceEvent, (event) => {
      player = event;
      enter();
    });
    const onScoreboard = () => {
      if (this.game.globalData.uid !== undefined && gameModel.known.isDone) this.game.world?.results.onScoreboard();
      this.checkSeat();
    };
    const onMatch = () => {
      const isOver = match.isCalledOff || match.matchStatus === MatchStatus.over;
      if (isOver || match.scoreboard.drawnRound > this.nextRound) read(UserLoginDeviceProvider).initPreviousData(0);
      enter();
    };
    const stopListening = [match.scoreboard.listen(onScoreboard), match.listen(onMatch)];
    return () => {
      subscription.cancel();
      for (const stop of stopListening) stop();
      this.tasks.end();
      this.setCutOff(false);
    };
  }

  private setCutOff = (isCutOff: boolean) => read(UserLoginDeviceStateProvider).setCutOff(isCutOff);
  /** Whoever is still sitting down has no table yet. */
  onLineLost = () => this.setCutOff(!OverlayManager.isOverlayVisible('scanToSeatOverlay'));
  onTableInfoMsg = () => this.setCutOff(false);
  onJoinTableFail = () => this.setCutOff(false);

  /** Invites the next player, unless somebody was quicker. */
  showSeat(): void {
    const { view, gameModel, globalData } = this.game;
    if (globalData.uid !== undefined) return;
    OverlayManager.showOverlay(view, 'scanToSeatOverlay', <ScanToSeatOverlay match={gameModel.match} />);
  }

  async checkUser(uid: number, token: string): Promise<void> {
    const { matchId, deviceId } = read(ProLoginInfoProvider);
    if (matchId === null || deviceId === null) return;
    const line = GameMessage.manager;
    for (let attempt = 1; attempt <= attempts; attempt++) {
      try {
        const { device_user_id } = await KtWsApi.getUserByDevice(matchId, deviceId);
        if (GameMessage.manager !== line) return; // the next line asks for itself
        if (device_user_id === uid) GameMessage.sendLogin(uid, token);
        else this.sendAway('设备与账户信息不匹配');
        return;
      } catch (cause) {
        logger.error('_getUserByDevice catch e: ', cause);
        // The hall has taken the question and is silent: its line may be dead, and the next question needs a new one.
        if (cause instanceof LostAnswerError && KtWsManager.isLoggedIn) KtWsManager.reconnect();
      }
      if (attempt < attempts) await this.tasks.wait(pause);
      if (GameMessage.manager !== line) return;
    }
    this.sendAway('设备验证超时');
  }

  /** The server doesn't let the player in: at first, or after a lost line in the middle of the match. */
  onLoginRefused(): void {
    const message = '设备登录失败';
    if (OverlayManager.isOverlayVisible('scanToSeatOverlay')) {
      KtToast.showToast(message);
      this.forgetPlayer();
    } else {
      this.sendAway(message);
    }
  }

  /** Whether a player with that seat belongs here. Seats may be drawn again after somebody has sat down. */
  isAt = (seat: number) => seat === read(ProLoginInfoProvider).seatId;

  /** The round is over for this player, whose next seat may not be known yet. */
  onRoundEnd(nextSeat: number): void {
    if (this.game.globalData.uid === undefined) return; // it was told before
    this.nextRound = this.game.gameModel.match.scoreboard.begunRound + 1;
    read(UserLoginDeviceProvider).initPreviousData(nextSeat);
    void this.freeSeat();
  }

  /**
   * The table may forget to tell a player that the seat now belongs to somebody else. So the device asks to join again: the
   * answer names the player's next seat. A player who is out gets no such answer, and makes room with the next score board.
   * Nobody is taken away from a deal. Only the score board knows how a player is called, and it may soon name the next one.
   */
  private checkSeat(): void {
    const { globalData, gameModel } = this.game;
    const { match, hasTable, known, selfSeat } = gameModel;
    const { playerAt, teamId, teamName } = match.scoreboard;
    const owner = playerAt(read(ProLoginInfoProvider).seatId);
    const isOwner = owner?.uid === String(globalData.uid);
    if (isOwner || !globalData.uid)
      read(UserLoginDeviceProvider).initCurrentData(owner && { ...owner, teamId, teamName });
    const isPlaying = hasTable && selfSeat && this.isAt(selfSeat.sidReal) && !known.isDone;
    const isOther = Boolean(globalData.uid && owner) && !isOwner && !isPlaying;
    if (isOther && this.isGivenAway) this.onRoundEnd(0);
    else if (isOther) this.game.sendJoinTable();
    this.isGivenAway = isOther;
  }

  /** Says why, over an empty table. */
  sendAway(message: string): void {
    KtToast.showToast(message);
    this.clearTable();
    void this.freeSeat();
  }

  /** After a last look at the table, the next player can sit down. */
  private async freeSeat(): Promise<void> {
    this.forgetPlayer();
    await this.tasks.wait(pause);
    if (this.game.globalData.uid === undefined) this.clearTable();
    this.showSeat();
  }

  private forgetPlayer(): void {
    GameMessage.dispose();
    Object.assign(this.game.globalData, { uid: undefined, token: undefined });
    read(UserLoginDeviceStateProvider).setLoginState(false);
    this.setCutOff(false);
  }

  /** Also what a snapshot would leave, like a pause: whoever sits down next hears of it anew. */
  private clearTable(): void {
    this.game.tasks.renew();
    this.game.world?.hideUI();
    OverlayManager.removeAllOverlay();
  }
}
