import type { World } from '../areas/index.ts';

/**
 * How another server may behave, as nobody has promised the kinder way that is ours. Journeys switch these on, and so does the
 * page beside the phone: whoever connects the app to a real server sees here what to expect. Each leaves a match playable, and
 * does the same each time, so that a failure comes again.
 */
export const manners = {
  // At the card table
  tellsResultsOnce: 'The result of a round is told once, and not again with each snapshot or change of the match',
  tellsResultsEarly: 'Whoever comes in hears a result before the snapshot',
  forgetsWhoWaits: 'Whoever comes before a round has no table yet, hears nothing more, and must ask again',
  hidesFirstSeats: 'Before the first round no seat is named to whoever waits (0)',
  forgetsWhoIsOut:
    'Whoever is out of the match hears nothing of its next rounds, nor does the seat device where they sit',
  takesLaterResults: 'With real cards, a result replaces an earlier one until somebody has confirmed it',
  takesNoResultsInPause: 'With real cards, nobody can enter or check a result while the match is paused',
  keepsLastPlay:
    'The last play and its seat are told until the next one, also when its player is out and the partner leads',
  dropsLines: 'The first two lines of each player are closed right after the login, as by a restart',
  allowsOneLine: 'One line an account at the tables: a second one throws out the first',
  numbersOtherwise: 'A match that waits or plays has numbers of its own, which nobody has promised',
  countsNextRound: 'With the next seats, the next round is named in place of the last one',
  tellsResultsFirst: 'The results of a round are told before what comes next, not after it',
  settlesRounds: 'A table that has ended its round looks as after any other deal',
  // About matches
  hidesOpponents: 'A score board names the other team only while a round is played',
  hidesRooms: 'A score board tells of open and closed rooms only while a round is played',
  leavesOutNone: 'A score board leaves out how many tables play when none does, and that a team plays on',
  hallIsAhead: 'A score board is five seconds ahead of the tables',
  hallIsBehind: 'A score board is five seconds behind the tables',
  namesServerLate: 'The game server of a match is named only once the match runs',
  leavesOutFields:
    'What organisers never set is missing: rules that are as usual, how a match begins, or when, where only four play',
  leavesOutPlayers: 'One of those who played a deal is missing in its record',
  refusesInOwnWay:
    'Whatever is gone is refused with a code that nobody knows, unless somebody looks for it by its number',
  // Of the hall
  pushesLittle: 'The push of a message tells only its type, and none comes where nothing was written',
  pushesTexts: 'A push writes its numbers as texts',
  pushesTwice: 'Each push comes twice',
  pushesNothing: 'No push comes at all, but to a device at a seat',
  answersLate: 'Answers come up to a second late, and overtake each other',
};

export type Manner = keyof typeof manners;

/** These would hide others, or take from a journey what it looks at. */
const alone: Manner[] = ['pushesNothing', 'hallIsAhead', 'hallIsBehind'];

/** All others at once, but for what a journey can't bear. */
export const unkind = ({ but = [] as Manner[] } = {}): Manner[] =>
  (Object.keys(manners) as Manner[]).filter((manner) => ![...alone, ...but].includes(manner));

export const has = (world: World, manner: Manner): boolean => world.manners.includes(manner);
