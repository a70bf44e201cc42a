import { KtWsApi } from '../../api/ws_api.ts';
import { LevelCardType, MatchStatus, TableState } from '../../common/enums.ts';
import { logger } from '../../common/logger.ts';
import { ProLoginInfoProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import { lookerAt, type Panel, panelFor } from '../model/panel_for.ts';
import { FinishType, MatchState } from '../model/table_messages.ts';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { contentOf } from '../panels/over_table.tsx';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

/** So many seconds the table shows how a deal has ended, before a panel lies over it. */
const lastLook = 3;

/** So many seconds, more or less: a whole tournament waits for the same moment, and its phones shouldn't ask in the same one. */
const about = (seconds: number) => seconds * (0.5 + Math.random());

/**
 * What lies over the table while the user has nothing to play. `known.ts` holds what is known of the match, and from that
 * `panel_for.ts` finds the panel: here it is shown, and whoever waits asks for what nobody has promised to tell.
 */
export class Results implements WorldPart {
  /** Whatever is told ends the wait for more, and begins it anew. */
  private wait = 0;
  /** How often the hall was asked, and which of these questions it has answered last. */
  private asked = 0;
  private answered = 0;
  /** After so many seconds, a round that was due isn't told any more. */
  private readonly pushTime = about(2);

  constructor(private readonly world: GdGameWorld) {}

  private get model() {
    return this.world.game.gameModel;
  }

  // What is told. The model knows it already

  /** A result may be on its way. */
  onTableInfoMsg = () => this.follow(this.model.mTeamResult || this.model.mFinalGame || this.model.hasBye() ? 0 : 1);
  onFinalGameMsg = () => this.follow(this.world.isUiHidden ? 0 : lastLook);
  onMatchLiveTeamResultMsg = this.onFinalGameMsg;
  onMatchStateChangeNotifyMsg = this.onFinalGameMsg;
  onOnlineNotifyMsg = () => this.follow();
  waitForTable = () => this.follow();

  onMatchLiveTableNotifyMsg(): void {
    if (this.world.isUiHidden) this.show();
  }

  /** If the user's own table plays on, whatever else was said, it tells how it stands. */
  onUpdateSeatMsg(): void {
    const { known, isSpectator, mGameState } = this.model;
    const isPlayed = mGameState === TableState.playing && !isSpectator && !known.out;
    if (isPlayed && (known.isDone || this.world.isUiHidden)) this.world.game.sendTableInfo();
  }

  /** There is no place for the user here, or no more. */
  stop(): void {
    this.wait++;
  }

  // Waiting and asking

  /** After a last look at the table: shows how things stand, and asks for more while there is something to wait for. */
  private async follow(look = 0): Promise<void> {
    const { game } = this.world;
    const wait = ++this.wait;
    const lasts = async (seconds: number) => {
      await game.tasks.wait(seconds * 1000);
      return wait === this.wait;
    };
    if (!(await lasts(look))) return;
    if (look && this.tellsWhyOver) {
      this.draw('pairSettlement');
      if (!(await lasts(lastLook))) return;
    }
    // Whoever has just come in may have missed what the others were told.
    if (wait === 1 && this.isWaiting) void this.ask(wait);
    for (this.show(); this.isWaiting && (await lasts(this.patience)); this.show()) {
      // A refusal is news as well: it would overtake the score board each time.
      await Promise.race([this.ask(wait), game.tasks.wait(2000)]);
      if (!(await lasts(0))) return;
      if (this.isTableDue) game.joinAgain();
    }
  }

  /** Where levels rise, the last deal says why the match is over, before its result comes. */
  private get tellsWhyOver(): boolean {
    const { mFinalGame, levelCardType } = this.model;
    return mFinalGame?.finishType === FinishType.match && levelCardType === LevelCardType.levelUp;
  }

  private get isWaiting(): boolean {
    const { mMatchState, match, hasTable } = this.model;
    // Whoever is told to wait for a table after that may be in a match that begins anew.
    const isOver = hasTable && mMatchState === MatchState.over && match.scoreboard.matchStatus === MatchStatus.over;
    return this.isIdle && !isOver;
  }

  /** There is nothing to play. */
  private get isIdle(): boolean {
    return this.model.known.isDone || this.model.isSettled;
  }

  /** In seconds. What will be due is asked for in its time. */
  private get patience(): number {
    const left = this.model.secondsLeft + this.pushTime;
    const patience = about(5);
    return left > 0 && !this.isTableDue ? Math.min(left, patience) : patience;
  }

  /** The hour of the next round has come, or it has begun without the user. */
  private get isTableDue(): boolean {
    const { known, hasTable, mMatchIsPause, secondsLeft } = this.model;
    const { state, out, isCalled } = known;
    if (mMatchIsPause || out || state === MatchState.over) return false;
    // Seats may be drawn again: only so a device learns whether its player still belongs there.
    if (!hasTable && this.world.game.isDedicatedDevice) return true;
    // Where there still is the last table, each try builds it anew: after the first ones, the score board has to know more.
    const isDue = !hasTable || (state === MatchState.seated && secondsLeft > -10);
    return isCalled || (isDue && secondsLeft + this.pushTime <= 0);
  }

  private async ask(wait: number): Promise<void> {
    const { game } = this.world;
    if (game.isDedicatedDevice) return; // its page asks all the time
    const question = ++this.asked;
    try {
      await KtWsApi.getMatchScoreboard(this.model.match.matchId);
      if (question < this.answered || !this.isIdle || !game.isActive) return; // answers may overtake each other
      this.answered = question;
      if (wait === this.wait) this.onScoreboard();
      else this.model.hearScoreboard(true); // what has come meanwhile is to be seen first
    } catch (cause) {
      logger.error('_getMatchScoreboard e: ', cause);
    }
  }

  onScoreboard(): void {
    const { world, model } = this;
    const { round } = model.known;
    model.hearScoreboard(!world.game.isDedicatedDevice);
    world.pauses.update();
    this.show();
    // A round passes without the user, who can look on.
    if (model.hasTable && !model.known.out && model.known.round > round) world.game.joinAgain();
  }

  // Showing

  private show(): void {
    const { game } = this.world;
    const { known } = this.model;
    const device = game.isDedicatedDevice ? (read(ProLoginInfoProvider).seatId ?? 0) : undefined;
    const panel = panelFor(known, lookerAt(this.model, device));
    if (panel && panel !== 'next player') this.draw(panel);
    if (panel === 'next player' || (device && known.out === 'withdrawn')) game.seatDevice.onRoundEnd(known.seat);
  }

  private draw(panel: Panel): void {
    const { game, notices } = this.world;
    const isNew = !OverlayManager.isOverlayVisible(`${panel}Overlay`);
    if (isNew) {
      this.world.hideUI();
      this.world.clearOverlay();
    }
    OverlayManager.drawOverlay(game.view, `${panel}Overlay`, contentOf(panel, game));
    if (isNew) notices.showHorseRaceLamp();
  }
}
