import { seededRandom } from '../../../src/cards/index.ts';
import { GameType, LevelCardType, MagicCardValue, PerRoundMode } from '../../../src/common/enums.ts';
import { RoundEnd } from '../../../src/table/model/table_messages.ts';
import type { Match } from '../world/matches.ts';
import type { Table } from './table.ts';

type Levels = Pick<Table, 'magicCard' | 'magicCard13' | 'magicCard24'>;

/** A level as its heart, which is the wild card: 2 to 14. */
export const levelCard = (level: number) => 0x300 | level;

/** The level cards of the next deal, which the last one's winners open. */
export function nextLevels(match: Match, table: Levels & { seed: number }, isOpenedBy13: boolean): Levels {
  const { magicCard13, magicCard24 } = table;
  if (match.level_card_type === LevelCardType.levelUp) {
    return { magicCard: isOpenedBy13 ? magicCard13 : magicCard24, magicCard13, magicCard24 };
  }
  const isRandom = match.level_card_type === LevelCardType.random;
  const magicCard = levelCard(isRandom ? 2 + Math.floor(seededRandom(table.seed)() * 13) : 2);
  return { magicCard, magicCard13: magicCard, magicCard24: magicCard };
}

/** What the winners of a deal gain, the level that they reach, and whether they pass the one that ends a round. */
export function rise(match: Match, levelCardBefore: number, gain: number) {
  if (match.level_card_type !== LevelCardType.levelUp) return { gain, magicCard: levelCardBefore, hasPassed: false };
  const last = MagicCardValue.getValue(match.per_over_option);
  const level = (levelCardBefore & 0xff) + gain;
  const hasPassed = match.per_round_mode === PerRoundMode.perRoundOver && level > last;
  const isRewarded = hasPassed && match.game_type === GameType.fourPersonIndividual;
  return {
    gain: gain + (isRewarded ? (match.over_graded ?? 0) : 0),
    magicCard: levelCard(Math.min(level, last)),
    hasPassed,
  };
}

/** Why a round ends with a deal; 0 if it goes on. */
export function whyOver(match: Match, game: number, { hasPassed = false, isTimeUp = false } = {}): number {
  if (hasPassed) return RoundEnd.level;
  if (isTimeUp) return RoundEnd.time;
  return game >= match.per_round_count ? RoundEnd.deals : 0;
}
