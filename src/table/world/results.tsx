import type { ReactNode } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType, LevelCardType, MatchStatus, RoundStatus, TableState, TeamState } from '../../common/enums.ts';
import { KtEvent, UpdateRemainingTablesEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import {
  type PBFinalGame,
  PBMatchLiveTeamResult,
  type PBMatchStateChangeNotify,
  type PBTableInfoGuandan,
} from '../../net/generated/messages.ts';
import { afterRounds, FinishType, MatchState } from '../game/table_messages.ts';
import { FristGameStartOverlay } from '../panels/FristGameStartOverlay.tsx';
import { GameResultGachaLookOverlay, GameResultGachaOverlay } from '../panels/GameResultGachaOverlay.tsx';
import { GameResultOverlay } from '../panels/GameResultOverlay.tsx';
import { GameRoundResultOverlay } from '../panels/GameRoundResultOverlay.tsx';
import { OverlayManager, type PanelName } from '../panels/OverlayManager.tsx';
import { PairSettlementOverlay } from '../panels/PairSettlementOverlay.tsx';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

/** So many seconds the table shows how a deal has ended, before the figures lie over it. */
const lastLook = 3;

/** So many seconds, more or less: a whole tournament waits for the same moment, and its phones shouldn't ask in the same one. */
const about = (seconds: number) => seconds * (0.5 + Math.random());
/** How often whoever waits asks what comes next. */
const patience = 5;

/**
 * What a deal, a round and the match have brought, and how it goes on. Nobody has promised to tell this in any order, or
 * more than once: each message only adds to what the model knows, and `showStanding` finds the panel for that.
 */
export class Results implements WorldPart {
  /** The number of the latest announcement, and of the one that was made last: in between, the table is still looked at. */
  private announced = 0;
  private made = 0;
  /** After so many seconds, a round that was due isn't told any more. */
  private readonly pushTime = about(2);
  private isAsking = false;
  /** What decided about the panel that lies over the table, and about the last one that the score board has confirmed. */
  private shown = '';
  private confirmed = '';

  constructor(private readonly world: GdGameWorld) {}

  private get model() {
    return this.world.game.gameModel;
  }

  private get isTableSeen(): boolean {
    const { hasTable, mGameState } = this.model;
    return hasTable && mGameState !== TableState.waiting && !TableState.isHidden(mGameState);
  }

  // What is told

  async onTableInfoMsg({ state }: PBTableInfoGuandan): Promise<void> {
    void this.follow();
    if (!TableState.isHidden(state)) return;
    const { mTeamResult, mFinalGame } = this.model;
    if (await this.isStillNews(mTeamResult || mFinalGame ? 0 : 1)) this.showStanding(); // the result may be on its way
  }

  /** The user has no table. Asked again, the server often says the same: then they read on. */
  waitForTable(): void {
    void this.follow();
    if (this.shown !== this.standing) this.showStanding();
  }

  onGameStartMsg(): void {
    void this.follow();
  }

  async onFinalGameMsg(data: PBFinalGame): Promise<void> {
    const { mPerRound, mNowPer, mGameState, mTeamResult } = this.model;
    // The result of the round tells of its last deal, too. Where levels rise, that of the match first says why it is over.
    if (mTeamResult || (mPerRound === mNowPer && !this.tellsWhyOver(data))) return;
    if (await this.isStillNews(mGameState === TableState.settled ? 0 : lastLook)) this.showSettlement(data);
  }

  /** The own team has finished a round, or the match. */
  async onMatchLiveTeamResultMsg(result: PBMatchLiveTeamResult): Promise<void> {
    if (this.model.mTeamResult !== result) return; // it came too late
    const { isTableSeen } = this;
    // After the panel of the last deal.
    if (isTableSeen && this.tellsWhyOver(result)) await this.world.game.tasks.wait(lastLook * 1000);
    if (await this.isStillNews(isTableSeen ? lastLook : 0)) this.showStanding();
  }

  /** A rest, the seats of the next round, or the end of the match. Other seats come at once. */
  async onMatchStateChangeNotifyMsg(change: PBMatchStateChangeNotify): Promise<void> {
    const { game } = this.world;
    const { mMatchState, isDrawnAgain } = this.model;
    const { matchState, currentTime, matchStateTimeEnd, sidReal } = change;
    if (matchState !== mMatchState) return; // it came too late
    if (matchState !== MatchState.seated) {
      this.refresh();
    } else if (game.isDedicatedDevice) {
      if (!isDrawnAgain || !game.seatDevice.isAt(sidReal)) game.seatDevice.onRoundEnd(sidReal);
    } else {
      const wait = isDrawnAgain ? 0 : lastLook;
      if (matchStateTimeEnd - currentTime > wait && (await this.isStillNews(wait))) this.showStanding();
    }
  }

  onMatchLiveTableNotifyMsg(): void {
    this.refresh();
  }

  private tellsWhyOver = ({ finishType }: { finishType: number }) =>
    finishType === FinishType.match && this.model.levelCardType === LevelCardType.levelUp;

  /** Waits so many seconds. What is announced meanwhile comes in its place. */
  private async isStillNews(seconds: number): Promise<boolean> {
    const number = ++this.announced;
    await this.world.game.tasks.wait(seconds * 1000);
    if (number !== this.announced) return false;
    this.made = number;
    return true;
  }

  // What is asked for

  /** Nobody has promised to tell whoever waits what comes next, or that it has begun. Each snapshot and deal begins it anew. */
  private async follow(): Promise<void> {
    const { game } = this.world;
    this.made = this.announced; // what was to come is dropped
    for (;;) {
      const left = this.model.secondsLeft + this.pushTime;
      const pause = about(patience);
      await game.tasks.wait((left > 0 ? Math.min(left, pause) : pause) * 1000);
      if (!this.model.isIdle || this.made !== this.announced) continue;
      if (this.isTableDue) game.joinAgain();
      else if (this.shown !== this.standing) this.showStanding();
      const isFinal = this.model.mMatchState === MatchState.over && !this.model.mLeftTableNum;
      if (!isFinal || this.confirmed !== this.shown) void this.ask();
    }
  }

  /** The hour of the next round has come, or the score board knows that it has begun. */
  private get isTableDue(): boolean {
    const { hasTable, mMatchState, secondsLeft, mNowRound, match } = this.model;
    const { roundStage, currentRound, ownSeat } = match.scoreboard;
    if (match.matchStatus === MatchStatus.paused || this.model.isOut()) return false;
    // Seats may be drawn again: only so a device learns whether its player still belongs there.
    if (!hasTable && this.world.game.isDedicatedDevice) return true;
    const isMissed = !hasTable || (ownSeat > 0 && (currentRound ?? 0) > mNowRound);
    // Where there still is the last table, each try builds it anew: after the first ones, the score board has to know more.
    const isWaiting = !hasTable || (mMatchState === MatchState.seated && secondsLeft > -2 * patience);
    return (isMissed && RoundStatus.isPlayed(roundStage)) || (isWaiting && secondsLeft + this.pushTime <= 0);
  }

  /** There may be nobody to play against in the next round, and ranks change until the last table has ended. */
  private async ask(): Promise<void> {
    if (this.isAsking || this.world.game.isDedicatedDevice) return; // its page asks all the time
    this.isAsking = true;
    const { model } = this;
    const { match, mMatchState, mNextSeat, mTeamResult, mLeftTableNum: tables } = model;
    try {
      await KtWsApi.getMatchScoreboard(match.matchId);
      const isLatest =
        model.mMatchState === mMatchState && model.mNextSeat === mNextSeat && model.mTeamResult === mTeamResult;
      if (!isLatest || !model.isIdle || !this.world.game.isActive) return; // the table was quicker
      model.onScoreboard();
      if (!this.isTableDue) this.refresh();
      this.confirmed = this.shown;
      const { mLeftTableNum, secondsLeft } = model;
      if (mLeftTableNum !== tables)
        KtEvent.fire(new UpdateRemainingTablesEvent(mLeftTableNum, secondsLeft, secondsLeft));
    } catch (cause) {
      logger.error('_getMatchScoreboard e: ', cause);
    } finally {
      this.isAsking = false;
    }
  }

  // What is shown

  /** Where the table is cleared, this panel goes, too. */
  clear(): void {
    this.shown = '';
  }

  /** All that decides about the panel. */
  private get standing(): string {
    const { mMatchState, mMatchStateEnd, mNextSeat, mTeamResult, hasTable, match } = this.model;
    const { rankState, nextRound } = match.scoreboard;
    const isOut = (mTeamResult?.team.state ?? rankState) === TeamState.eliminated;
    const isSettled = !hasTable || afterRounds.includes(mMatchState); // else they may still change
    const figures = isSettled ? [mMatchStateEnd, mTeamResult?.team.rank, mTeamResult?.unfinishedTableNum] : [];
    return [mMatchState, mNextSeat, isOut, hasTable || nextRound, ...figures].join();
  }

  /** Draws a panel anew that no longer tells all. */
  private refresh(): void {
    if (this.shown && this.shown !== this.standing && !this.isTableSeen) this.showStanding();
  }

  /** The panel that is right for what is known now, in whatever order it was told. */
  private showStanding(): void {
    const { model } = this;
    const { mGameState, mMatchState, mNowPer, mPerRound, mFinalGame, mTeamResult, hasTable } = model;
    const hasPlayed = mGameState === TableState.finished && !model.hasBye();
    if (!hasTable || mTeamResult || hasPlayed || afterRounds.includes(mMatchState)) this.showResult();
    else if (mFinalGame && mNowPer !== mPerRound) this.showSettlement(mFinalGame);
    this.shown = this.standing;
  }

  private showResult(): void {
    const { game } = this.world;
    const { mMatchState, mMatchType, mTeamResult, mNextSeat, isSpectator, hasTable } = this.model;
    const data = this.resultNow();
    const isSeated = mMatchState === MatchState.seated;
    const isOver = mMatchState === MatchState.over || data.team.state === TeamState.eliminated;
    const isLongRest = mMatchState === MatchState.resting && data.matchStateTimeEnd > 0;
    const isIndividual = mMatchType === GameType.fourPersonIndividual;
    // They have no result to read: they came too late for this round, or it was told while they were away.
    const isStranger = isSpectator || !mTeamResult;
    const isAwaited = isSeated && (game.isDedicatedDevice ? game.seatDevice.isAt(mNextSeat) : isStranger && mNextSeat);
    const isLeaving = isSeated ? mNextSeat || mTeamResult : mTeamResult && mMatchType === GameType.doubleTeams;

    if (this.isTableSeen) this.model.mGameState = TableState.settled;
    if (mTeamResult && (isOver ? !isIndividual : isLongRest))
      this.show('gameResultOverlay', <GameResultOverlay game={game} data={data} />);
    else if (!isOver && (!hasTable || isAwaited || isLongRest)) this.showNextRound(data);
    else if (isOver && !isStranger)
      this.show('gameResultGachaOverlay', <GameResultGachaOverlay game={game} data={data} />);
    else if (game.isDedicatedDevice && !isSpectator && isLeaving) {
      this.world.clearOverlay();
      this.world.hideUI();
      game.seatDevice.onRoundEnd(mNextSeat);
    } else if (isStranger)
      this.show('gameResultGachaLookOverlay', <GameResultGachaLookOverlay game={game} data={data} />);
    else this.show('gameRoundResultOverlay', <GameRoundResultOverlay game={game} data={data} />);
  }

  /** The result of the own team, or what stands for it, with the time, the tables and the seat as they are known now. */
  private resultNow(): PBMatchLiveTeamResult {
    const { mMatchState, secondsLeft, mTeamResult, mLeftTableNum, mNextSeat, mNowRound, match } = this.model;
    const { uid } = this.world.game.globalData;
    const team = { state: match.scoreboard.rankState ?? 0, groups: [{ uid }] };
    const isNextWaited = mMatchState === MatchState.resting || mMatchState === MatchState.seated;
    return new PBMatchLiveTeamResult({
      ...(mTeamResult ?? { round: mNowRound, team }),
      // Told before the last table had ended, a rank isn't yet that of the round.
      unfinishedTableNum: isNextWaited && mTeamResult ? mTeamResult.unfinishedTableNum : mLeftTableNum,
      nextRoundSidReal: mNextSeat,
      currentTime: 0,
      matchStateTimeEnd: Math.max(0, Math.round(secondsLeft)),
    });
  }

  private showNextRound({
    matchStateTimeEnd: startTime,
    currentTime,
    nextRoundSidReal: sidReal,
  }: PBMatchLiveTeamResult) {
    const { mNowRound, mTotalRound: totalRoundNum, mPerRound: gamesPerRound, hasTable, match } = this.model;
    const data = { startTime, currentTime, sidReal, totalRoundNum, gamesPerRound };
    const round = Math.max(mNowRound + 1, hasTable ? 0 : match.scoreboard.nextRound);
    this.show('fristGameStartOverlay', <FristGameStartOverlay game={this.world.game} data={data} round={round} />);
  }

  private showSettlement(data: PBFinalGame): void {
    this.show('pairSettlementOverlay', <PairSettlementOverlay game={this.world.game} data={data} />);
    this.shown = this.standing;
  }

  private show(name: PanelName, panel: ReactNode): void {
    this.world.hideUI();
    if (!OverlayManager.redrawOverlay(name, panel)) {
      this.world.clearOverlay();
      OverlayManager.showOverlay(this.world.game.view, name, panel);
    }
    this.world.notices.showHorseRaceLamp();
  }
}
