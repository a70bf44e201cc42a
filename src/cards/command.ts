/*
 * Runs the card rules from the command line, either on cards given as text or on random positions.
 * The first argument chooses: `check` with a positive count goes to `checkPositions`, any other
 * text is joined and explained, and the rest prints the usage.
 */
import { CardType, formatCards, Hand, HandCards, parseCards } from './index.ts';
import { checkPositions } from './random_check.ts';

const usage = `What the rules make of some cards, and what beats a play:
  npm run cards -- 'level 5 | h5 h5 s3 c3 d4 | beat c6 d6'
Random positions held against a search over everything:
  npm run cards -- check 100000 [seed]

Cards are d, c, h or s with 2 to 10, J, Q, K or A; the jokers are "small" and "big". The level is 2 unless given.`;

const [first = '', count, seed = Date.now() % 1_000_000] = process.argv.slice(2);
// A `check` without a usable count ends at the usage: `Number(undefined)` is NaN, which is not
// above 0.
if (first === 'check' && Number(count) > 0) check(Number(count), Number(seed));
else if (first && first !== 'check') explain(process.argv.slice(2).join(' '));
else console.log(usage);

/**
 * The seed is printed first, so a run that stops with an error can be repeated.
 */
function check(count: number, seed: number): void {
  console.log(`${count} positions, seed ${seed}`);
  checkPositions(count, seed);
  console.log('No fault found.');
}

function explain(text: string): void {
  const parts = text.split('|').map((part) => part.trim());
  // The space after the word stays: 'beat c6 d6' gives ' c6 d6'. The "Not a play:" message relies
  // on it, while the level is trimmed to follow its 'd'.
  const after = (word: string) => parts.find((part) => part.startsWith(`${word} `))?.slice(word.length);
  const cards = parseCards(parts.find((part) => !/^(level|beat) /.test(part)) ?? '');
  const [level] = parseCards(`d${(after('level') ?? '2').trim()}`);
  const toBeat = after('beat');
  if (cards.length > 27) throw new Error('A hand has at most 27 cards');

  const held = HandCards.createFromValues(cards, level);
  print('Reads as', Hand.createFromValues(cards, level).readings());
  print('One-key arrangement', held.findOptimalHandCombinations());
  if (!toBeat) return;
  // Cards that read as both plates give several plays, and each gets its own list of answers.
  const plays = Hand.createFromValues(parseCards(toBeat), level).readings();
  if (plays.length === 0) console.log(`Not a play:${toBeat}`);
  for (const play of plays) print(`Beats ${show(play)}`, held.cue(play));
}

function print(title: string, hands: readonly Hand[]): void {
  console.log(`${title}:`);
  for (const hand of hands) console.log(`  ${show(hand)}`);
  if (hands.length === 0) console.log('  nothing');
}

function show({ type, cards }: Hand): string {
  return `${CardType[type]} ${formatCards(cards.map((card) => card.value))}`;
}
