import { KtEvent, UpdateReplayProgressParEvent } from '../../common/events.ts';
import type { Game } from '../../models/hands.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { platform } from '../../platform/index.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { BaseGame } from '../game/base_game.ts';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { GdGameWorldReplay } from './gd_world_replay.ts';
import { ReplayOperateOverlay } from './ReplayOperateOverlay.tsx';
import { ReplayedDeal } from './replayed_deal.ts';

/** Plays a recorded deal on a table of its own, without any line. */
export class GdGameReplay extends BaseGame<GdGameWorldReplay> {
  constructor(
    view: StackView,
    host: HTMLElement,
    readonly data: Game,
    private readonly options: { isPreview: boolean; isShowRealName: boolean },
  ) {
    super(view, host, options.isPreview);
  }

  override async load(): Promise<boolean> {
    if (!(await super.load())) return false;
    const deal = new ReplayedDeal(this.data, read(UserAuthInfo).uid);
    this.gameModel.initReplay(deal, this.options.isShowRealName);
    const world = new GdGameWorldReplay(this, deal);
    this.show(world);
    const driven = KtEvent.on(UpdateReplayProgressParEvent, ({ index, isSeek }) => {
      if (!isSeek) return world.playCardReplay();
      world.recordIndex = index;
      world.loadTheRecordIndex();
    });
    this.releases.push(() => driven.cancel());
    if (!this.isPreview) this.showControls(world);
    return true;
  }

  private showControls(world: GdGameWorldReplay): void {
    const controls = <ReplayOperateOverlay game={this} world={world} />;
    OverlayManager.showOverlay(this.view, 'replayOperateOverlay', controls);
    this.releases.push(
      () => OverlayManager.removeOverlay('replayOperateOverlay'),
      platform.app.onResumedChange((resumed) => resumed && void platform.screen.systemBars('none')),
    );
  }
}
