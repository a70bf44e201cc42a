import { MatchType } from '../../../common/enums.ts';
import type { CardBagItemData } from '../../../models/vip.ts';

/** The type of the cards that open a main match. */
export const mainMatch = 5;

/**
 * The cards by where they are used: those for the halls, for online matches, and the others. Cards for a main match stand
 * before the rest, and those that last longer before the others.
 */
export function byChannel(cards: CardBagItemData[]): [channel: number, cards: CardBagItemData[]][] {
  const groups = new Map<number, CardBagItemData[]>([
    [MatchType.offline, []],
    [MatchType.online, []],
  ]);
  for (const card of cards) {
    if (card.use_channel === null) continue;
    groups.set(card.use_channel, [...(groups.get(card.use_channel) ?? []), card]);
  }
  const isMain = ({ type }: CardBagItemData) => Number(type === mainMatch);
  return [...groups]
    .filter(([, group]) => group.length > 0)
    .map(([channel, group]) => [
      channel,
      group.toSorted((a, b) => isMain(b) - isMain(a) || (b.expire_time ?? 0) - (a.expire_time ?? 0)),
    ]);
}
