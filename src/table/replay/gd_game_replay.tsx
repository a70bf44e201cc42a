/*
 * Ties a recorded deal to a table and to whoever drives it. Play and seek arrive as events or, on
 * the whole screen, straight from the clock of the controls; both are counted here and passed on
 * to the world. The count outlives the world, so a table that is built anew can catch up.
 */
import { KtEvent, UpdateReplayProgressParEvent } from '../../common/events.ts';
import type { Game } from '../../models/hands.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { platform } from '../../platform/index.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { BaseGame } from '../stage/base_game.ts';
import { GdGameWorldReplay } from './gd_world_replay.ts';
import { ReplayOperateOverlay } from './ReplayOperateOverlay.tsx';
import { ReplayedDeal } from './replayed_deal.ts';

/** Plays a recorded deal on a table of its own, without any line. */
export class GdGameReplay extends BaseGame<GdGameWorldReplay> {
  private readonly deal: ReplayedDeal;
  /** How many plays lie behind, also while the table is made anew. */
  private index = 0;

  constructor(
    view: StackView,
    host: HTMLElement,
    readonly data: Game,
    options: { isPreview: boolean; isShowRealName: boolean },
  ) {
    super(view, host, options.isPreview);
    this.deal = new ReplayedDeal(data, read(UserAuthInfo).uid);
    this.gameModel.initReplay(this.deal, options.isShowRealName);
  }

  override async load(): Promise<boolean> {
    if (!(await super.load())) return false;
    // With isSeek the index is the place to jump to; without it the index goes unread, and the
    // table moves on by one play.
    const driven = KtEvent.on(UpdateReplayProgressParEvent, ({ index, isSeek }) =>
      isSeek ? this.seek(index) : this.play(),
    );
    this.releases.push(() => driven.cancel());
    if (!this.isPreview) this.showControls();
    return true;
  }

  protected override build(): void {
    // A new world starts with no plays behind it, hence the jump: index 7 shows the table after
    // seven plays at once.
    this.show(new GdGameWorldReplay(this, this.deal));
    if (this.index) this.seek(this.index);
  }

  play(): void {
    // Counts even while there is no world: two plays that come meanwhile make index 2, and build
    // then jumps there.
    this.index++;
    this.world?.playCardReplay();
  }

  seek(index: number): void {
    this.index = index;
    if (!this.world) return;
    // Must be set first, because loadTheRecordIndex reads it.
    this.world.recordIndex = index;
    this.world.loadTheRecordIndex();
  }

  private showControls(): void {
    const controls = <ReplayOperateOverlay game={this} />;
    OverlayManager.showOverlay(this.view, 'replayOperateOverlay', controls);
    // The second entry belongs to a subscription that hides the system bars again whenever the app
    // is resumed.
    this.releases.push(
      () => OverlayManager.removeOverlay('replayOperateOverlay'),
      platform.app.onResumedChange((resumed) => resumed && void platform.screen.systemBars('none')),
    );
  }
}
