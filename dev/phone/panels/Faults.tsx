/*
 * Lists the faults set in the world and lets one add or mend them. `replies` links the words in
 * the form to the values that the world stores; `add` goes from word to value and `describe` back
 * again. There is one fault for each operation, and setting null removes it.
 */
import { commands } from '../../../src/api/commands.ts';
import { endpoints } from '../../../src/api/endpoints.ts';
import type { Fault, Faulty } from '../../backend/world/basics.ts';
import styles from '../phone.module.css';
import { change, useWorld, world } from '../world.ts';

/**
 * Undefined stands for the normal answer, which is useful together with a delay.
 */
const replies: Record<string, Fault['reply']> = {
  answers: undefined,
  fails: 'failure',
  'stays silent': 'silence',
  'answers rubbish': 'rubbish',
  'does it, but the answer is lost': 'lost',
  'says “login expired”': { code: -1005, message: '登录信息已过期，请重新登录' },
};
/**
 * A reply is compared as JSON because one of them is an object, and an equal object from the world
 * need not be the same one. A reply that isn't in the table is called "refuses"; that fallback is
 * an array as it is destructured like an entry.
 */
const describe = ({ delay, reply }: Fault) => {
  const [text] = Object.entries(replies).find(([, other]) => JSON.stringify(other) === JSON.stringify(reply)) ?? [
    'refuses',
  ];
  // The delay is in milliseconds: 1500 with the reply "failure" reads "fails after 1.5 s".
  return delay ? `${text} after ${delay / 1000} s` : text;
};

/** Makes single operations of the API and of the hall slow or broken. */
export function Faults() {
  const { faults = {}, badLine } = useWorld(world.look) ?? {};

  function add(form: FormData) {
    // The field is in seconds, in steps of a half, so 0.5 becomes 500. An empty field counts as 0.
    const delay = Number(form.get('delay')) * 1000;
    void change(world.setFault(form.get('operation') as Faulty, { delay, reply: replies[String(form.get('reply'))] }));
  }

  // Hall commands are listed with "hall " in front, which tells them from endpoints of the same
  // name. An empty or zero bad line becomes null and turns it off.
  return (
    <section>
      <h2>Requests that go wrong</h2>
      <ul>
        {Object.entries(faults).map(([operation, fault]) => (
          <li key={operation}>
            {operation} {describe(fault)}
            <button
              type="button"
              aria-label={`Mend ${operation}`}
              onClick={() => change(world.setFault(operation as Faulty, null))}
            >
              ×
            </button>
          </li>
        ))}
      </ul>
      <label className={styles.row}>
        A bad line, where answers overtake each other and get lost:
        <input
          type="number"
          min="1"
          placeholder="no"
          value={badLine ?? ''}
          onChange={({ target }) => change(world.setBadLine(Number(target.value) || null))}
        />
      </label>
      <form className={styles.row} action={add}>
        <select name="operation" aria-label="Operation">
          {[...Object.keys(endpoints), ...Object.keys(commands).map((name) => `hall ${name}`)].map((operation) => (
            <option key={operation}>{operation}</option>
          ))}
        </select>
        <select name="reply" aria-label="What it does" defaultValue="fails">
          {Object.keys(replies).map((reply) => (
            <option key={reply}>{reply}</option>
          ))}
        </select>
        <label>
          after
          <input name="delay" type="number" min="0" step="0.5" defaultValue="0" />s
        </label>
        <button type="submit">Set</button>
      </form>
    </section>
  );
}
