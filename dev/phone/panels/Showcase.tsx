/*
 * Sets what the app's tabs have to show: the featured match, the recommended ones, how many
 * players have points, and which online groups appear. One match at most is featured, so switching
 * it off sends null, while recommendations are switched match by match.
 */
import { Switch } from '../Phone.tsx';
import styles from '../phone.module.css';
import { change, useWorld, world } from '../world.ts';

/** What the tabs of tournaments and online matches have to show. The switches of a match mean the chosen one. */
export function Showcase({ matchId }: { matchId: number }) {
  const showcase = useWorld(world.showcase);
  // Counts as true until the first answer, so the switch may change once that comes.
  const hasPast = useWorld(world.hasPast) ?? true;
  // Stands below both hooks, because React needs the same hooks in the same order on every draw.
  if (!showcase) return null;
  // For rankedPlayers, null means all. The choice of no players still works: the text '0' is
  // truthy and is sent as the number 0.
  const { featuredMatch, recommendedMatches, rankedPlayers, onlineGroups } = showcase;
  return (
    <section>
      <h2>What is on</h2>
      <Switch
        text={`${matchId} is featured`}
        isOn={featuredMatch === matchId}
        onChange={(on) => change(world.featureMatch(on ? matchId : null))}
      />
      <Switch
        text={`${matchId} is recommended`}
        isOn={recommendedMatches.includes(matchId)}
        onChange={(on) => change(world.recommendMatch(matchId, on))}
      />
      <label className={styles.row}>
        Players with points
        <select
          value={rankedPlayers ?? ''}
          onChange={({ target }) => change(world.rankPlayers(target.value ? Number(target.value) : null))}
        >
          <option value="">all</option>
          {[5, 3, 2, 0].map((count) => (
            <option key={count}>{count}</option>
          ))}
        </select>
      </label>
      {onlineGroups.map(({ group, title, isShown }) => (
        <Switch
          key={group}
          text={`Online: ${title}`}
          isOn={isShown}
          onChange={(on) => change(world.showOnlineGroup(group, on))}
        />
      ))}
      <Switch text="Everybody has played before" isOn={hasPast} onChange={(on) => change(world.setPast(on))} />
    </section>
  );
}
