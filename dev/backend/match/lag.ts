import type { World } from '../areas/index.ts';
import { has } from '../world/manners.ts';
import { pastOf } from '../world/past.ts';
import { advance } from './steps.ts';

const lag = 5000;

/** A match as the hall sees it: the hall may be ahead of the tables, or behind them. */
export function seenFromHall(world: World, matchId: number): World {
  if (has(world, 'hallIsAhead')) {
    const future = structuredClone(at(world, lag));
    advance(future); // nobody is connected to that world, so nobody hears what happens there
    return future;
  }
  const past = has(world, 'hallIsBehind') ? pastOf(world, lag) : undefined;
  return past?.[matchId] ? at(world, -lag, past) : world;
}

const at = (world: World, shift: number, courses = world.game.courses): World => ({
  ...world,
  clockShift: world.clockShift + shift,
  standsAt: world.standsAt && world.standsAt + shift,
  game: { ...world.game, courses },
});
