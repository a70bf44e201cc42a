/*
 * Sends one or many sample messages to a person, with the kinds and oddities that the back end
 * itself offers. The form only holds the three choices; the buttons read it when they are clicked.
 */
import type { Kind, Look } from '../../backend/areas/samples.ts';
import styles from '../phone.module.css';
import { change, useWorld, world } from '../world.ts';

/** Sends anybody a message of any kind. An invitation is one to the chosen match. */
export function Messages({ matchId }: { matchId: number }) {
  const people = useWorld(world.people) ?? [];
  // Until the samples are read, both lists are empty and their selects have no options.
  const { kinds = [], looks = [] } = useWorld(world.samples) ?? {};
  // The two buttons differ only in their count, 1 or 50. They do not submit the form, so React
  // does not reset it, and the same choice can be sent again.
  const send = (form: HTMLFormElement, count: number) => {
    const [tel, kind, look] = ['tel', 'kind', 'look'].map((name) => String(new FormData(form).get(name)));
    void change(world.sendSamples(tel, kind as Kind, look as Look, count, matchId));
  };
  return (
    <section>
      <h2>Messages</h2>
      <form className={styles.row}>
        <select name="tel" aria-label="To whom">
          {people.map(({ tel, mnick }) => (
            <option key={tel} value={tel}>
              {mnick}
            </option>
          ))}
        </select>
        <select name="kind" aria-label="Kind of message">
          {kinds.map((kind) => (
            <option key={kind}>{kind}</option>
          ))}
        </select>
        <select name="look" aria-label="What is odd about it">
          {looks.map((look) => (
            <option key={look}>{look}</option>
          ))}
        </select>
        {[1, 50].map((count) => (
          <button key={count} type="button" onClick={({ currentTarget }) => send(currentTarget.form!, count)}>
            {count === 1 ? 'Send it' : `… ${count} times`}
          </button>
        ))}
      </form>
    </section>
  );
}
