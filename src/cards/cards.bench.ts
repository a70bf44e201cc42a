/*
 * Times the hints against twelve kinds of play and the one-key arrangement, over the same 2000
 * random hands. `measure` gives one time per deal and `report` prints the median and the worst of
 * them.
 */
import { fullDeck, Hand, HandCards, parseCards, seededRandom, shuffled } from './index.ts';

const random = seededRandom(1);
/**
 * Levels run from 0x0102 to 0x010e, the two to the ace. Level and shuffle draw from one seeded
 * sequence, so another draw in between changes all later deals.
 */
const deals = Array.from({ length: 2000 }, () => ({
  level: 0x0102 + Math.floor(random() * 13),
  cards: shuffled(fullDeck, random).slice(0, 27),
}));

// The lowest play of each type leaves the most hints.
const plays = {
  'a single': 'd2',
  'a pair': 'd2 s2',
  'a triple': 'd2 s2 c2',
  'a triple with pair': 'd2 s2 c2 d3 s3',
  'a wood plate': 'dA sA d2 s2 d3 s3',
  'a steel plate': 'dA sA cA d2 s2 c2',
  'a straight': 'dA s2 d3 s4 d5',
  'a bomb of 4': 'd2 d2 s2 s2',
  'a bomb of 5': 'd2 d2 s2 s2 c2',
  'a straight flush': 'dA d2 d3 d4 d5',
  'a bomb of 6': 'd2 d2 s2 s2 c2 c2',
  'the four jokers': 'small small big big',
};

/**
 * Both the hand and the play are built inside the timed part, since each depends on the level of
 * the deal.
 */
const hints = Object.entries(plays).map(([name, text]) => {
  const values = parseCards(text);
  const times = measure(({ level, cards }) =>
    HandCards.createFromValues(cards, level).cue(Hand.createFromValues(values, level)),
  );
  report(`Hints against ${name}`, times);
  return times;
});
report('All hints', hints.flat());
report(
  'One-key arrangement',
  measure(({ level, cards }) => HandCards.createFromValues(cards, level).findOptimalHandCombinations()),
);

/** Milliseconds for each deal: the best of three rounds, as the compiler and the garbage collector slow down some. */
function measure(run: (deal: (typeof deals)[number]) => void): number[] {
  // Each round goes through all deals before the next begins, so a passing slowdown seldom hits
  // the same deal three times.
  const rounds = [1, 2, 3].map(() =>
    deals.map((deal) => {
      const start = performance.now();
      run(deal);
      return performance.now() - start;
    }),
  );
  return deals.map((_, i) => Math.min(...rounds.map((times) => times[i])));
}

function report(name: string, times: readonly number[]): void {
  // With 2000 times the median is the one at index 1000, the upper of the middle two.
  const sorted = times.toSorted((a, b) => a - b);
  const [median, worst] = [sorted[sorted.length >> 1], sorted[sorted.length - 1]].map((ms) => ms.toFixed(3));
  console.log(`${name.padEnd(32)} median ${median} ms   worst ${worst} ms`);
}
