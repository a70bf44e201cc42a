import type { WebSocket } from 'ws';
import * as circles from '../circles/controls.ts';
import type { Answers } from '../world/area.ts';
import * as basics from '../world/basics.ts';
import * as account from './account.ts';
import * as app from './app.ts';
import * as devices from './devices.ts';
import * as game from './game.ts';
import * as hall from './hall.ts';
import * as home from './home.ts';
import * as live from './live.ts';
import * as membership from './membership.ts';
import * as messages from './messages.ts';
import * as organiser from './organiser.ts';
import * as profile from './profile.ts';
import * as rankings from './rankings.ts';
import * as records from './records.ts';
import * as referee from './referee.ts';
import * as samples from './samples.ts';
import * as venues from './venues.ts';
import * as zones from './zones.ts';

/**
 * What the areas of the platform, one file each, add to a fresh world. It must be plain JSON. Worlds that were saved before
 * get new keys by themselves. Whoever changes what an old key holds raises `format`, and they begin anew.
 */
const seed = (name: string) => ({
  ...basics.seed(name),
  ...home.seed(),
  ...app.seed(),
  ...messages.seed(),
  ...account.seed(),
  ...profile.seed(),
  ...membership.seed(),
  ...hall.seed(),
  ...live.seed(),
  ...organiser.seed(),
  ...rankings.seed(),
  ...records.seed(),
  ...devices.seed(),
  ...venues.seed(),
  ...zones.seed(),
  ...game.seed(),
});

export type World = ReturnType<typeof seed>;

export function seedWorld(name = ''): World {
  const world = seed(name);
  venues.begin(world);
  membership.begin(world);
  return world;
}

/** What they answer to the operations of the endpoint table. */
export const answers: Answers = {
  ...home.answers,
  ...app.answers,
  ...messages.answers,
  ...account.answers,
  ...profile.answers,
  ...records.answers,
  ...membership.answers,
  ...devices.answers,
  ...live.answers,
  ...organiser.answers,
  ...referee.answers,
  ...venues.answers,
  ...zones.answers,
};

/** What they answer to the commands of the hall. */
const hallAnswers: hall.HallAnswers = {
  ...devices.hallAnswers,
  ...live.hallAnswers,
  ...rankings.hallAnswers,
  ...records.hallAnswers,
  ...referee.hallAnswers,
  ...venues.hallAnswers,
  ...zones.hallAnswers,
};

/** Who talks on a socket, by the last part of its path: `/~<world>/hall`. */
export const sockets: Record<string, (world: World, socket: WebSocket) => void> = {
  game: game.talk,
  hall: hall.talk(hallAnswers),
  clock: basics.tellTime,
};

/** What journeys, and the page beside the phone, can do to a world. Each file describes its own. */
export const controls = {
  ...basics.controls, // the clock, lost lines, requests that fail
  ...home.controls, // banners and news
  ...app.controls, // parts that are switched off, newer packages and patches
  ...messages.controls,
  ...account.controls, // who can sign in, and the SMS codes
  ...profile.controls, // proved names
  ...membership.controls, // levels and limits
  ...hall.controls, // who is signed in, and the hall's line
  ...devices.controls, // devices at seats, who sits where, codes to scan
  ...referee.controls, // the screen of the venue
  ...live.controls, // tickets, and which matches the pages put forward
  ...rankings.controls,
  ...records.controls, // who has played before
  ...circles.controls, // venues and zones, and who wants to join
  ...samples.controls, // messages of every kind
  ...game.controls, // matches from round to round, and what happens at a card table

  reset(world: World) {
    basics.controls.cutLines(world);
    Object.assign(world, seedWorld(world.name));
  },

  /** The platform's first day: there are users, and nothing that anybody has founded, written or played. */
  goToFirstDay(world: World) {
    home.controls.emptyContent(world, true);
    Object.assign(world, {
      ...{ matches: [], featuredMatch: null, recommendedMatches: [], templates: [], signatures: [], seatDevices: [] },
      ...{ venues: [], zones: [], applications: [], messages: [] },
      ...{ hasPast: false, rankedPlayers: 0, collectedDeals: {}, notes: {} },
    } satisfies Partial<World>);
  },
};
