import { KtWsApi } from '../../api/ws_api.ts';
import { KtEvent, UserLoginDeviceEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import { GameMessage } from '../../net/game_message.ts';
import { ProLoginInfoProvider, UserLoginDeviceStateProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import type { GdGame } from './gd_game.tsx';

const attempts = 3;
const pause = 3000;

/**
 * A device that stands at one seat of a live tournament, and plays for whoever takes that seat by scanning its code. Each
 * new line first makes sure that the device still belongs to its player.
 */
export class SeatDevice {
  constructor(private readonly game: GdGame) {}

  /** Waits for players, and whoever comes early for the details of the match. Returns how to stop. */
  start(): () => void {
    const match = read(MatchDetailsProvider);
    let player: UserLoginDeviceEvent | undefined;
    const enter = () => {
      if (!player || match.serverId === null) return;
      const { uid, token } = player;
      player = undefined;
      this.game.enter(uid, token);
    };
    const subscription = KtEvent.on(UserLoginDeviceEvent, (event) => {
      player = event;
      enter();
    });
    const stopListening = match.listen(enter);
    return () => {
      subscription.cancel();
      stopListening();
    };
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
        else this.freeSeat('设备与账户信息不匹配');
        return;
      } catch (cause) {
        logger.error('_getUserByDevice catch e: ', cause);
      }
      if (attempt < attempts) await this.game.tasks.wait(pause);
      if (GameMessage.manager !== line) return;
    }
    this.freeSeat('设备验证超时');
  }

  loginFailed(message: string): void {
    KtToast.showToast(message);
    read(UserLoginDeviceStateProvider).setLoginState(false);
  }

  /** The seat waits for its next player. */
  private freeSeat(message: string): void {
    const { game } = this;
    GameMessage.dispose();
    game.globalData.uid = undefined;
    game.globalData.token = undefined;
    game.world?.hideUI();
    game.world?.clearOverlay();
    this.loginFailed(message);
  }
}
