/*
 * Shows the members with their level and experience, and changes the chosen one: more experience,
 * or another time at which it runs out. The list is read from the back end again after a change,
 * so new numbers appear at once.
 */
import { VipLevel } from '../../../src/common/enums.ts';
import styles from '../phone.module.css';
import { change, useAddress, useWorld, world } from '../world.ts';

/**
 * The text of each button and the days it sends: null sets no end, 0 means at once.
 */
const ends = { never: null, 'in a day': 1, now: 0 };

/** What somebody's membership rests on, and when it ends. */
export function Membership() {
  // Kept in the page's address under 'member', so that a reload shows the same person.
  const [tel, choose] = useAddress('member', '13800000001');
  const members = useWorld(world.members) ?? [];
  return (
    <section>
      <h2>Membership</h2>
      <div className={styles.row}>
        <select aria-label="Member" value={tel} onChange={({ target }) => choose(target.value)}>
          {members.map(({ tel, mnick, vip_level, vip_exp }) => (
            <option key={tel} value={tel}>
              {mnick}: {VipLevel.getVipNum(vip_level)}, {vip_exp}
            </option>
          ))}
        </select>
        {[200, 2000].map((exp) => (
          <button key={exp} type="button" onClick={() => change(world.giveExperience(tel, exp))}>
            +{exp}
          </button>
        ))}
      </div>
      <div className={styles.row}>
        Experience runs out
        {Object.entries(ends).map(([text, days]) => (
          <button key={text} type="button" onClick={() => change(world.endExperience(tel, days))}>
            {text}
          </button>
        ))}
      </div>
    </section>
  );
}
