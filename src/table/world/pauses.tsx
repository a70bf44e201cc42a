import { KtEvent, MatchPauseEvent } from '../../common/events.ts';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { PasueOverlay } from '../panels/PasueOverlay.tsx';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

/** The match is paused, and goes on after a count-down. The panel is there for as long as it stands still. */
export class Pauses implements WorldPart {
  constructor(private readonly world: GdGameWorld) {}

  restore = () => this.update();
  onMatchLivePauseNotifyMsg = () => this.update();
  onJoinTableFail = () => this.update();
  onFinalGameMsg = () => this.update(); // with real cards, also a deal can end in a pause

  update(): void {
    const { game } = this.world;
    const { known, mMatchIsPause } = game.gameModel;
    const left = (known.pause?.until ?? 0) - Date.now();
    const isEnding = mMatchIsPause && Number.isFinite(left);
    const panel = <PasueOverlay model={game.gameModel} leftTime={isEnding ? Math.ceil(left / 1000) : 0} />;
    if (mMatchIsPause) OverlayManager.drawOverlay(game.view, 'pasueOverlay', panel);
    else OverlayManager.removeOverlay('pasueOverlay');
    if (isEnding) void game.tasks.wait(left).then(() => this.update());
    KtEvent.fire(new MatchPauseEvent(mMatchIsPause ? 1 : 2));
  }
}
