import { KtEvent, MatchPauseEvent } from '../../common/events.ts';
import type { PBMatchLivePauseNotify, PBTableInfoGuandan } from '../../net/generated/messages.ts';
import { PauseState } from '../game/table_messages.ts';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { PasueOverlay } from '../panels/PasueOverlay.tsx';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

/** The match is paused, and goes on after a count-down. The panel is there for as long as it stands still. */
export class Pauses implements WorldPart {
  constructor(private readonly world: GdGameWorld) {}

  restore({ pauseState, pauseStateLeftTime: leftTime }: PBTableInfoGuandan): void {
    this.onMatchLivePauseNotifyMsg({ pauseState, leftTime });
  }

  onMatchLivePauseNotifyMsg({ pauseState, leftTime }: Pick<PBMatchLivePauseNotify, 'pauseState' | 'leftTime'>): void {
    if (pauseState === PauseState.paused) {
      this.show(0);
      KtEvent.fire(new MatchPauseEvent(1));
    } else if (pauseState === PauseState.goingOn && leftTime > 0) {
      this.show(leftTime);
    } else {
      this.goOn();
    }
  }

  private show(leftTime: number): void {
    const { game } = this.world;
    const panel = <PasueOverlay model={game.gameModel} leftTime={leftTime} onEnd={() => this.goOn()} />;
    OverlayManager.replaceOverlay(game.view, 'pasueOverlay', panel);
  }

  private goOn(): void {
    this.world.game.gameModel.setPause(false);
    OverlayManager.removeOverlay('pasueOverlay');
    KtEvent.fire(new MatchPauseEvent(2));
  }
}
