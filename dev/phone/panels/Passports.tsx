/*
 * Lists the passports that wait for a decision and sends it through one call: null accepts, a text
 * refuses and gives the reason.
 */
import styles from '../phone.module.css';
import { change, useWorld, world } from '../world.ts';

/** Looks at the passports that were sent in. */
export function Passports() {
  const passports = useWorld(world.passports) ?? [];
  // Rows are keyed by user, so a reason half typed survives the reading each second while its
  // passport stays in the list.
  return (
    <section>
      <h2>Passports</h2>
      {passports.length === 0 && <p className={styles.hint}>None is waiting.</p>}
      {passports.map(({ user_id, mname, id_card }) => (
        <form
          key={user_id}
          className={styles.row}
          action={(form) => change(world.reviewPassport(user_id, String(form.get('reason'))))}
        >
          {mname} {id_card}
          <button type="button" onClick={() => change(world.reviewPassport(user_id, null))}>
            Accept
          </button>
          <input name="reason" aria-label="Why it is refused" defaultValue="照片不清晰，请重新上传" />
          <button type="submit">Refuse</button>
        </form>
      ))}
    </section>
  );
}
