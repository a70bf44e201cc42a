import { expect, test } from 'vitest';
import { formatCards, parseCards } from '../../../src/cards/index.ts';
import { debtors, exchange, give, leads, leastGift, type Tribute } from './tribute.ts';

const [level] = parseCards('h5');

/** Everybody gives what an automatic player would. */
function settle(losers: number[], winners: number[], texts: string[]) {
  const hands = Object.fromEntries(texts.map((text, i) => [i + 1, parseCards(text)]));
  const tribute: Tribute = { losers, winners, paid: [], returned: [] };
  for (const _ of [...losers, ...winners]) {
    const [sid] = debtors(tribute);
    give(tribute, hands, sid, leastGift(tribute, hands[sid], level), level);
  }
  exchange(tribute, hands);
  return { hands: Object.values(hands).map(formatCards), leads: leads(tribute) };
}

test.each([
  ['the last one pays the first', [4], [1], ['c3 sA', 'd4', 'd6', 'h5 s5 sA'], ['sA s5', 'd4', 'd6', 'h5 sA c3'], 4],
  ['also as partners', [3], [1], ['c3 sA', 'd4', 'small d6', 'd7'], ['sA small', 'd4', 'd6 c3', 'd7'], 3],
  ['the first gets the higher card', [2, 4], [1, 3], ['c3', 'dK', 'c4', 'sA'], ['sA', 'c4', 'dK', 'c3'], 4],
  ['equal cards go to the next one', [2, 4], [1, 3], ['c3', 'dK', 'c4', 'sK'], ['sK', 'c4', 'dK', 'c3'], 4],
  ['from the other side, too', [1, 3], [2, 4], ['dK', 'c3', 'sK', 'c4'], ['c3', 'dK', 'c4', 'sK'], 1],
])('%s', (_, losers, winners, before, after, first) => {
  expect(settle(losers, winners, before)).toEqual({ hands: after, leads: first });
});
