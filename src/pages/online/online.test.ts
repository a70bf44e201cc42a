/*
 * Checks the grouping of online matches and the order of cards in the bag. Raw records go through
 * decode first, so missing fields look as they do in the app.
 */
import { expect, test } from 'vitest';
import { decode } from '../../models/fields.ts';
import { MatchLiveListItemData } from '../../models/match.ts';
import { CardBagItemData } from '../../models/vip.ts';
import { byChannel } from '../shared/cards/card_bag.ts';
import { levels, matchesOf } from './online_matches.ts';

// The groups follow levels: undefined, 0, 1, 2, 3. Match 7 has no match_level and lands with the
// zones, while match 4 has the unknown level 4 and is dropped. Match 5 is official without a level
// and must not slip in with the zones.
test('whatever the server sends first: the matches of zones, then those of each level; unknown levels are left out', () => {
  const matches = [
    { id: 1, match_level: 1, vip_free_level: 3 },
    { id: 2, match_level: 1, vip_free_level: 0 },
    { id: 3, match_level: 2, vip_free_level: 1 },
    { id: 4, match_level: 1, vip_free_level: 4 },
    { id: 5, match_level: 1 },
    { id: 6, match_level: 1, vip_free_level: 0 },
    { id: 7 },
  ].map((match) => decode(MatchLiveListItemData, match));
  expect(levels.map((level) => matchesOf(matches, level).map(({ id }) => id))).toEqual([[3, 7], [2, 6], [], [], [1]]);
});

// Card 5 leads its group through its type, although it expires first. Card 7 has no channel and is
// left out.
test('cards for the halls come first; main matches before the rest, then what lasts longer', () => {
  const cards = [
    { id: 1, use_channel: 4 },
    { id: 2, use_channel: 1, expire_time: 5 },
    { id: 3, use_channel: 2 },
    { id: 4, use_channel: 2, expire_time: 9 },
    { id: 5, use_channel: 2, type: 5, expire_time: 2 },
    { id: 6, use_channel: 3 },
    { id: 7 },
    { id: 8, use_channel: 1, expire_time: 7 },
  ].map((card) => decode(CardBagItemData, card));
  const ids = byChannel(cards).map(([channel, group]) => [channel, group.map(({ id }) => id)]);
  expect(ids).toEqual([
    [2, [5, 4, 3]],
    [1, [8, 2]],
    [4, [1]],
    [3, [6]],
  ]);
});
