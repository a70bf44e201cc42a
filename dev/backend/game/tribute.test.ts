/*
 * Runs whole tributes through `settleTribute` and compares the four hands and the leader with what
 * is expected.
 */
import { expect, test } from 'vitest';
import { formatCards, parseCards } from '../../../src/cards/index.ts';
import { newDeal } from './deal.ts';
import { settleTribute } from './tribute.ts';

// A row holds the name, the losers, the winners, the hands of seats 1 to 4 before and after, and
// the leader. In the third row seat 2 pays dK and seat 4 pays sA; the ace goes to seat 1, which
// gives c3 back, so seat 4 leads.
test.each([
  ['the last one pays the first', [4], [1], ['c3 sA', 'd4', 'd6', 'h5 s5 sA'], ['sA s5', 'd4', 'd6', 'h5 sA c3'], 4],
  ['also as partners', [3], [1], ['c3 sA', 'd4', 'small d6', 'd7'], ['sA small', 'd4', 'd6 c3', 'd7'], 3],
  ['the first gets the higher card', [2, 4], [1, 3], ['c3', 'dK', 'c4', 'sA'], ['sA', 'c4', 'dK', 'c3'], 4],
  ['equal cards go to the next one', [2, 4], [1, 3], ['c3', 'dK', 'c4', 'sK'], ['sK', 'c4', 'dK', 'c3'], 4],
  ['from the other side, too', [1, 3], [2, 4], ['dK', 'c3', 'sK', 'c4'], ['c3', 'dK', 'c4', 'sK'], 1],
  [
    'two big jokers in one hand resist',
    [4],
    [1],
    ['c3', 'd4', 'd6', 'big big'],
    ['c3', 'd4', 'd6', 'big big'],
    undefined,
  ],
  ['and one in each of two', [2, 4], [1, 3], ['c3', 'big', 'c4', 'big'], ['c3', 'big', 'c4', 'big'], undefined],
])('%s', (_, losers, winners, before, after, leader) => {
  const deal = newDeal(Object.fromEntries(before.map((text, i) => [i + 1, parseCards(text)])));
  const [level] = parseCards('h5');
  settleTribute(deal, { losers, winners, paid: [], returned: [], since: 0 }, level);
  expect({ hands: Object.values(deal.hands).map(formatCards), leader: deal.leader }).toEqual({ hands: after, leader });
});
