/*
 * Checks the level arithmetic on copies of one seeded match with single rules changed. A deal's
 * gain goes through rise, whose result whyOver turns into the reason why the round ends, while
 * nextLevels picks the level cards of the following deal.
 */
import { expect, test } from 'vitest';
import { tournament } from '../match/seeded_ids.ts';
import { seededMatches } from '../match/seeds.ts';
import type { Match } from '../world/matches.ts';
import { levelCard, nextLevels, rise, whyOver } from './levels.ts';

/** Pairs that rise level by level until one side has passed the ace, or after seven deals. */
const climbing = seededMatches.find(({ id }) => id === tournament)!;

// With the ace as the limit, 13 plus 3 makes 16: the level stays at 14 and the reason is 1. Extra
// levels are added to the gain alone, so 1 becomes 5.
test.each<[string, Partial<Match>, level: number, gain: number, expected: [gain: number, level: number, why: number]]>([
  ['the winners rise', {}, 5, 3, [3, 8, 0]],
  ['at most to the ace', {}, 12, 2, [2, 14, 0]],
  ['whoever rises above it ends the round', {}, 13, 3, [3, 14, 1]],
  ['or above any other level that was agreed on', { per_over_option: '6' }, 5, 2, [2, 6, 1]],
  ['over the ace the round goes on', { per_round_mode: 3 }, 14, 3, [3, 14, 0]],
  ['four friends can agree on more for that', { game_type: 6, over_graded: 4 }, 14, 1, [5, 14, 1]],
  ['but it counts only for passing', { game_type: 6, over_graded: 4 }, 4, 1, [1, 5, 0]],
  ['where everybody plays the same level, nobody passes any', { level_card_type: 2 }, 2, 3, [3, 2, 0]],
])('%s', (_, rules, level, gain, expected) => {
  const match = { ...climbing, ...rules };
  const risen = rise(match, levelCard(level), gain);
  // Deal 3 is below the limit of deals, so only passing a level can give a reason here.
  expect([risen.gain, risen.magicCard & 0xff, whyOver(match, 3, risen)]).toEqual(expected);
});

test('a round also ends with its time, or with the last deal', () => {
  expect(whyOver(climbing, 3, { isTimeUp: true })).toBe(2);
  expect(whyOver(climbing, 7)).toBe(3);
});

test('each side opens its own level, or all play the same one, which is drawn anew for each deal', () => {
  const levels = { magicCard: levelCard(2), magicCard13: levelCard(9), magicCard24: levelCard(4) };
  const next = (type: number, seed: number, isOpenedBy13 = true) =>
    nextLevels({ ...climbing, level_card_type: type }, { ...levels, seed }, isOpenedBy13);
  expect([next(3, 1).magicCard, next(3, 1, false).magicCard]).toEqual([levelCard(9), levelCard(4)]);
  // The 9 and the 4 that the sides had reached are overwritten.
  expect(next(2, 1)).toEqual({ magicCard: levelCard(2), magicCard13: levelCard(2), magicCard24: levelCard(2) });
  const drawn = Array.from({ length: 100 }, (_, seed) => next(1, seed).magicCard & 0xff);
  // Without the comparison, sort would order the numbers as text, 10 before 2.
  expect([...new Set(drawn)].sort((a, b) => a - b)).toEqual([2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14]);
});
