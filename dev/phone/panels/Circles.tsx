/*
 * Controls who asks to join a venue or zone, and the rules for venues. The chosen circle concerns
 * the first row alone; the limits and the two switches below it apply whatever is chosen. What is
 * displayed comes from `world.circles`, and each control sends its change back to the world.
 */
import { GameType } from '../../../src/common/enums.ts';
import { Switch } from '../Phone.tsx';
import styles from '../phone.module.css';
import { change, useAddress, useWorld, world } from '../world.ts';

/**
 * The keys are the names that `setLimit` expects, the values the labels on the page. `as const`
 * allows the casts below to narrow a key to one of these three.
 */
const limits = { created: 'create', joined: 'join', admins: 'administrators' } as const;

const singlePlayers = GameType.singlePlayerPoints;

/** Who wants to be let into a venue or a zone, and what users without a membership may do there. */
export function Circles() {
  const [chosen, choose] = useAddress('circle', '100001');
  // Until the world has answered, the defaults show an empty list and switches that are off.
  const { circles = [], asksRealNames = false, limits: allowed, formatLevels = {} } = useWorld(world.circles) ?? {};
  const id = Number(chosen);
  // Inside the list of circles `id` means the circle of that option, elsewhere the chosen one.
  // Filling is disabled for ids below 10,000. Emptying a limit's field sets that limit to 0, as
  // `Number('')` is 0. The first switch stores level 1 or 0 for the format and shows any level
  // other than 0 as on.
  return (
    <section>
      <h2>Venues and zones</h2>
      <div className={styles.row}>
        <select aria-label="Venue or zone" value={id} onChange={({ target }) => choose(target.value)}>
          {circles.map(({ id, title, members, waiting }) => (
            <option key={id} value={id}>
              {id} {title.slice(0, 12)}: {members}
              {waiting > 0 && `, ${waiting} waiting`}
            </option>
          ))}
        </select>
        {[1, 25].map((count) => (
          <button key={count} type="button" onClick={() => change(world.sendRequests(id, count))}>
            {count === 1 ? 'A request' : `${count} requests`}
          </button>
        ))}
        <button type="button" disabled={id < 10_000} onClick={() => change(world.fillVenue(id))}>
          Fill it
        </button>
      </div>
      <div className={styles.row}>
        Venues at level 0:
        {Object.entries(limits).map(([limit, text]) => (
          <label key={limit}>
            {text}{' '}
            <input
              type="number"
              min={0}
              value={allowed?.[limit as keyof typeof limits][0] ?? 0}
              onChange={({ target }) => change(world.setLimit(limit as keyof typeof limits, 0, Number(target.value)))}
            />
          </label>
        ))}
      </div>
      <Switch
        text="Only members hold matches for single players"
        isOn={Boolean(formatLevels[singlePlayers])}
        onChange={(on) => change(world.setFormatLevel(singlePlayers, on ? 1 : 0))}
      />
      <Switch text="Asks for a real name" isOn={asksRealNames} onChange={(on) => change(world.askRealNames(on))} />
    </section>
  );
}
