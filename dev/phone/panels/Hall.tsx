/*
 * Shows who is connected to the hall and disturbs their connection or login.
 */
import { Switch } from '../Phone.tsx';
import styles from '../phone.module.css';
import { change, useWorld, world } from '../world.ts';

export function Hall() {
  // The hall gives ids alone, so names and phone numbers are looked up in `people`. Somebody
  // missing there gets no row, though the hint about an empty hall goes by the ids.
  const { userIds = [], isSilent = false } = useWorld(world.hall) ?? {};
  const people = useWorld(world.people) ?? [];
  // The buttons in a row act on one person, by phone number; those below act on the hall as a
  // whole.
  return (
    <section>
      <h2>Hall</h2>
      {userIds.length === 0 && <p className={styles.hint}>Nobody is there.</p>}
      {people
        .filter(({ user_id }) => userIds.includes(user_id))
        .map(({ user_id, mnick, tel }) => (
          <p key={user_id} className={styles.row}>
            {mnick}
            <button type="button" onClick={() => change(world.expireLogin(tel))}>
              Let the login run out
            </button>
            <button type="button" onClick={() => change(world.proveName(tel, '李明'))}>
              Prove the name
            </button>
          </p>
        ))}
      <div className={styles.row}>
        <button type="button" onClick={() => change(world.cutHall())}>
          Cut the lines
        </button>
      </div>
      <Switch text="Hears, but says nothing" isOn={isSilent} onChange={(on) => change(world.silenceHall(on))} />
    </section>
  );
}
