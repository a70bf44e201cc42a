import { KtWsApi } from '../../api/ws_api.ts';
import { LevelCardType, MatchStatus } from '../../common/enums.ts';
import { logger } from '../../common/logger.ts';
import { ProLoginInfoProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import { readScoreboard } from '../model/known.ts';
import { type Panel, panelFor } from '../model/panel_for.ts';
import { FinishType, MatchState } from '../model/table_messages.ts';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { contentOf } from '../panels/over_table.tsx';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

/** So many seconds the table shows how a deal has ended, before a panel lies over it. */
const lastLook = 3;

/** So many seconds, more or less: a whole tournament waits for the same moment, and its phones shouldn't ask in the same one. */
const about = (seconds: number) => seconds * (0.5 + Math.random());
/** How often whoever waits asks what comes next. */
const patience = 5;

/**
 * What lies over the table while the user has nothing to play. `known.ts` holds what is known of the match, and from that
 * `panel_for.ts` finds the panel: here it is shown, and whoever waits asks for what nobody has promised to tell.
 */
export class Results implements WorldPart {
  /** Each piece of news ends the wait for the next one, and begins it anew. */
  private news = 0;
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

  /** There is no place for the user here, or no more. */
  stop(): void {
    this.news++;
  }

  // Waiting and asking

  /** After a last look at the table: shows how things stand, and asks for more while there is something to wait for. */
  private async follow(look = 0): Promise<void> {
    const { game } = this.world;
    const number = ++this.news;
    const isLatest = async (seconds: number) => {
      await game.tasks.wait(seconds * 1000);
      return number === this.news;
    };
    if (!(await isLatest(look))) return;
    if (look && this.tellsWhyOver) {
      this.draw('pairSettlement');
      if (!(await isLatest(lastLook))) return;
    }
    // Whoever has just come in may have missed what the others were told.
    if (number === 1 && this.isWaiting) void this.ask(number);
    for (this.show(); this.isWaiting && (await isLatest(this.pause)); this.show()) {
      // A refusal is news as well: it would overtake the score board each time.
      await Promise.race([this.ask(number), game.tasks.wait(2000)]);
      if (!(await isLatest(0))) return;
      if (this.isTableDue) game.joinAgain();
    }
  }

  /** Where levels rise, the last deal says why the match is over, before its result comes. */
  private get tellsWhyOver(): boolean {
    const { mFinalGame, levelCardType } = this.model;
    return mFinalGame?.finishType === FinishType.match && levelCardType === LevelCardType.levelUp;
  }

  private get isWaiting(): boolean {
    const { known, mMatchState, match, mFinalGame } = this.model;
    const isOver = mMatchState === MatchState.over && match.scoreboard.matchStatus === MatchStatus.over;
    return (known.isDone || mFinalGame !== undefined) && !isOver;
  }

  /** In seconds. What will be due is asked for in its time. */
  private get pause(): number {
    const left = this.model.secondsLeft + this.pushTime;
    const pause = about(patience);
    return left > 0 && !this.isTableDue ? Math.min(left, pause) : pause;
  }

  /** The hour of the next round has come, or it has begun without the user. */
  private get isTableDue(): boolean {
    const { known, hasTable, mNowRound, mMatchIsPause, secondsLeft } = this.model;
    const { state, round, seat, out } = known;
    if (mMatchIsPause || out || state === MatchState.over) return false;
    // Seats may be drawn again: only so a device learns whether its player still belongs there.
    if (!hasTable && this.world.game.isDedicatedDevice) return true;
    const isMissed = !hasTable || (seat > 0 && round > mNowRound);
    // Where there still is the last table, each try builds it anew: after the first ones, the score board has to know more.
    const isDue = !hasTable || (state === MatchState.seated && secondsLeft > -2 * patience);
    return (isMissed && state === MatchState.playing) || (isDue && secondsLeft + this.pushTime <= 0);
  }

  private async ask(number: number): Promise<void> {
    if (this.world.game.isDedicatedDevice) return; // its page asks all the time
    const { known, match, mMatchIsPause } = this.model;
    try {
      await KtWsApi.getMatchScoreboard(match.matchId);
      // The table may have been quicker, or a pause has run out.
      const isLatest = known === this.model.known && mMatchIsPause === this.model.mMatchIsPause;
      if (number === this.news && isLatest && this.world.game.isActive) this.onScoreboard();
    } catch (cause) {
      logger.error('_getMatchScoreboard e: ', cause);
    }
  }

  onScoreboard(): void {
    const { model } = this;
    model.known = readScoreboard(model.known, model.match, !this.world.game.isDedicatedDevice);
    this.world.pauses.update();
    this.show();
  }

  // Showing

  private show(): void {
    const { game } = this.world;
    const { known, hasTable, isSpectator, mMatchType, mFinalGame, mNowPer, mPerRound, hasBye } = this.model;
    const device = game.isDedicatedDevice ? (read(ProLoginInfoProvider).seatId ?? 0) : undefined;
    const panel = panelFor(known, {
      who: hasTable ? (isSpectator ? 'onlooker' : 'player') : 'nobody',
      device,
      gameType: mMatchType,
      hasBye: hasBye(),
      isBetweenDeals: mFinalGame !== undefined && mNowPer !== mPerRound,
    });
    if (panel && panel !== 'next player') this.draw(panel);
    if (panel === 'next player' || (device && known.out === 'withdrawn'))
      game.seatDevice.onRoundEnd(known.out ? 0 : known.seat);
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
