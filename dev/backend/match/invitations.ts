import type { World } from '../areas/index.ts';
import { entriesOf, secondsAt } from '../world/course.ts';
import { isOneTable, type Match } from '../world/matches.ts';
import { firstPerson, teamName } from '../world/people.ts';
import { matchOf } from './opening.ts';
import { addTeam, isIn, nextTeamId, teamSize } from './signup.ts';

/** People without a phone come when they are invited, as many as there is room for; for teams, they come together. */
export function bringPeople(world: World, match: Match, invited: number[]): void {
  const { course } = matchOf(world, match.id);
  const isOpen = secondsAt(world, course) < (match.entry_deadline ?? Infinity);
  if (isOneTable(match) || !isOpen) return;
  const size = teamSize(match);
  const uids = invited.filter((uid) => uid >= firstPerson && !isIn(course, uid));
  const room = match.max_entry_limit ? match.max_entry_limit - entriesOf(course).length : Infinity;
  for (let i = 0; i < Math.min(room, Math.floor(uids.length / size)); i++) {
    const name = size > 1 ? teamName(nextTeamId(course) - 1) : '';
    addTeam(world, course, { name, uids: uids.slice(i * size, (i + 1) * size) });
  }
}
