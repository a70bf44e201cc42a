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
  keepsLastPlay: 'The seat of the last play stays the same when the lead goes to its partner',
  dropsLines: 'The first lines of each player are closed right after the login, as by a restart',
  allowsOneLine: 'One line an account: a second one throws out the first',
  // About matches
  hidesOpponents: 'A score board names the other team only while a round is played',
  hidesRooms: 'It tells of the open and closed rooms only while a round is played',
  namesServerLate: 'The game server of a match is named only once the match runs',
  leavesOutFields: 'What an organiser may leave out is missing: the timing of the match, and its start',
  leavesOutPlayers: 'Somebody who played a deal is missing in its record',
  refusesInOwnWay: 'Whatever is gone is refused with a code that nobody knows',
  // Of the hall
  pushesLittle: 'A push of a message tells its type, and not its group',
  pushesTexts: 'A push writes its numbers as texts',
  pushesTwice: 'Each push comes twice',
  pushesNothing: 'No push comes at all',
  answersLate: 'Answers come late, and the later ones first',
};

export type Manner = keyof typeof manners;

/** All at once, but for what would hide another. */
export const worst = (Object.keys(manners) as Manner[]).filter((manner) => manner !== 'pushesNothing');

export const has = (world: World, manner: Manner): boolean => world.manners.includes(manner);
