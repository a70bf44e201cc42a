import type { ReactNode } from 'react';
import { GameType, LevelCardType, TableState, TeamState } from '../../common/enums.ts';
import type { Values } from '../../net/codec.ts';
import {
  type PBFinalGame,
  PBMatchLiveTeamResult,
  type PBMatchStateChangeNotify,
} from '../../net/generated/messages.ts';
import { FinishType, MatchState } from '../game/table_messages.ts';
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

/** What a deal, a round and the match have brought. */
export class Results implements WorldPart {
  private announced = 0;

  constructor(private readonly world: GdGameWorld) {}

  private get model() {
    return this.world.game.gameModel;
  }

  async onFinalGameMsg(data: PBFinalGame): Promise<void> {
    const { mPerRound, mNowPer, mGameState } = this.model;
    // The result of the round tells of its last deal, too. Where levels rise, that of the match first says why it is over.
    if (mPerRound === mNowPer && !this.tellsWhyOver(data)) return;
    if (!(await this.isStillNews(mGameState === TableState.settled ? 0 : lastLook))) return;
    this.show('pairSettlementOverlay', <PairSettlementOverlay game={this.world.game} data={data} />);
  }

  /** The own team has finished a round, or the match. */
  async onMatchLiveTeamResultMsg(result: PBMatchLiveTeamResult): Promise<void> {
    const { mGameState } = this.model;
    const isTableSeen = mGameState !== TableState.waiting && !TableState.isHidden(mGameState);
    const isSecond = isTableSeen && this.tellsWhyOver(result); // after the panel of the last deal
    if (isSecond) await this.world.game.tasks.wait(lastLook * 1000);
    if (!(await this.isStillNews(isTableSeen ? lastLook : 0))) return;
    this.world.clearOverlay();
    this.model.mGameState = TableState.settled;
    const data = { ...result, unfinishedTableNum: this.model.mLeftTableNum }; // others may have ended meanwhile
    this.showResult(later(data, lastLook * (Number(isTableSeen) + Number(isSecond))));
  }

  private showResult(data: PBMatchLiveTeamResult): void {
    const { game } = this.world;
    const { mMatchState, mMatchType, isSpectator } = this.model;
    const { nextRoundSidReal: nextSeat } = data;
    const isSeated = mMatchState === MatchState.seated;
    const isOver = mMatchState === MatchState.over || data.team.state === TeamState.eliminated;
    const isLongRest = mMatchState === MatchState.resting && data.matchStateTimeEnd > data.currentTime;
    const isIndividual = mMatchType === GameType.fourPersonIndividual;
    if (isOver ? !isIndividual : isLongRest)
      this.show('gameResultOverlay', <GameResultOverlay game={game} data={data} />, false);
    else if (isSeated && (game.isDedicatedDevice ? game.seatDevice.isAt(nextSeat) : isSpectator && nextSeat))
      this.showNextSeat(data);
    else if (isSpectator)
      this.show('gameResultGachaLookOverlay', <GameResultGachaLookOverlay game={game} data={data} />);
    else if (isOver) this.show('gameResultGachaOverlay', <GameResultGachaOverlay game={game} data={data} />, false);
    else if (game.isDedicatedDevice && (isSeated || mMatchType === GameType.doubleTeams)) {
      this.world.hideUI();
      game.seatDevice.onRoundEnd(nextSeat);
    } else this.show('gameRoundResultOverlay', <GameRoundResultOverlay game={game} data={data} />);
  }

  /** For players without a result to read: they came too late for this round, or have just sat down at a seat device. */
  private showNextSeat({ currentTime, matchStateTimeEnd, nextRoundSidReal: sidReal }: PBMatchLiveTeamResult): void {
    const { mNowRound, mTotalRound: totalRoundNum, mPerRound: gamesPerRound } = this.model;
    const data = { startTime: matchStateTimeEnd, currentTime, sidReal, totalRoundNum, gamesPerRound };
    const panel = <FristGameStartOverlay game={this.world.game} data={data} round={mNowRound + 1} />;
    this.show('fristGameStartOverlay', panel);
  }

  /** The next round has its seats: the result of the last one now tells where to go. Other seats come at once. */
  async onMatchStateChangeNotifyMsg(match: PBMatchStateChangeNotify): Promise<void> {
    const { game } = this.world;
    const { mTeamResult, isSpectator, isDrawnAgain } = this.model;
    const { matchState, currentTime, matchStateTimeEnd, sidReal } = match;
    if (matchState !== MatchState.seated) return;
    if (game.isDedicatedDevice) {
      if (!isDrawnAgain || !game.seatDevice.isAt(sidReal)) game.seatDevice.onRoundEnd(sidReal);
      return;
    }
    if (isSpectator ? !sidReal : !mTeamResult) return;
    const wait = isDrawnAgain ? 0 : lastLook;
    if (matchStateTimeEnd - currentTime <= wait || !(await this.isStillNews(wait))) return;
    const data = later({ ...mTeamResult, currentTime, matchStateTimeEnd, nextRoundSidReal: sidReal }, wait);
    this.world.clearOverlay();
    if (isSpectator) this.showNextSeat(data);
    else this.show('gameRoundResultOverlay', <GameRoundResultOverlay game={game} data={data} />);
  }

  private tellsWhyOver = ({ finishType }: { finishType: number }) =>
    finishType === FinishType.match && this.model.levelCardType === LevelCardType.levelUp;

  /** Waits so many seconds. What is announced meanwhile comes in its place. */
  private async isStillNews(seconds: number): Promise<boolean> {
    const number = ++this.announced;
    await this.world.game.tasks.wait(seconds * 1000);
    return number === this.announced;
  }

  private show(name: PanelName, panel: ReactNode, root = true): void {
    this.world.hideUI();
    OverlayManager.replaceOverlay(this.world.game.view, name, panel, root);
    this.world.notices.showHorseRaceLamp();
  }
}

/** The same result when it is shown so many seconds after it came: its times are still right. */
const later = (result: Values<PBMatchLiveTeamResult> & { currentTime: number }, seconds: number) =>
  new PBMatchLiveTeamResult({ ...result, currentTime: result.currentTime + seconds });
