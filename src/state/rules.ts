import { CardPlayingMode, GameType, isOn, PerRoundMode, PlayerMatchType } from '../common/enums.ts';
import { Holder } from './holder.ts';

/** What follows from the rules of a match, for every holder that knows them. */
export class MatchRules extends Holder {
  declare readonly gameType: number | null;
  declare readonly playerMatchType: number | null;
  declare readonly perRoundMode: number | null;
  declare readonly cardPlayingMode: number | null;
  declare readonly realAuthSwitch: number | null;
  declare readonly showRealNameSwitch: number | null;

  /** A round ends when a team passes a level. */
  get isPerRoundOver(): boolean {
    return this.perRoundMode === PerRoundMode.perRoundOver;
  }

  /** Play over the ace: teams are compared by their levels, and nobody counts points. */
  get isOverA(): boolean {
    return this.perRoundMode === PerRoundMode.overA;
  }

  get isFixedTeammates(): boolean {
    return this.playerMatchType === PlayerMatchType.fixedTeammates;
  }

  /** Partners change, so each player gathers points instead of levels. */
  get countsPoints(): boolean {
    return this.gameType === GameType.fourPersonIndividual && !this.isFixedTeammates;
  }

  /** Each team plays in two rooms, a pair in each. */
  get isFourPersonTeamMatch(): boolean {
    return GameType.isTeamOfFour(this.gameType);
  }

  /** Only users whose real name has been verified may play. */
  get needRealAuth(): boolean {
    return isOn(this.realAuthSwitch);
  }

  /** Players are shown by their real names. */
  get isShowRealName(): boolean {
    return this.needRealAuth && isOn(this.showRealNameSwitch);
  }

  /** People hold real cards, and nobody writes down who played what. */
  get isPokerCard(): boolean {
    return this.cardPlayingMode === CardPlayingMode.pokerCard;
  }
}
