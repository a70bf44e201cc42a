/*
 * Drives the card table of the chosen match through calls to the world: it deals, jumps to a
 * prepared moment, ends the deal or cuts the lines. The form's fields are checked by the browser
 * before `deal` reads them.
 */
import { parseCards } from '../../../src/cards/index.ts';
import type { MomentName } from '../../backend/game/moments.ts';
import { mustBe } from '../Phone.tsx';
import styles from '../phone.module.css';
import { change, useWorld, world } from '../world.ts';

/**
 * The labels fit seat numbers in finishing order, with seats 1 and 3 as partners. In [1, 2, 4, 3]
 * seat 1 comes first and seat 3 last, hence "Win 1, 4".
 */
const ends = { 'Win 1, 2': [1, 3, 2, 4], 'Win 1, 4': [1, 2, 4, 3], Lose: [2, 4, 1, 3] };

/** What happens at a table of the chosen match: the shown one, or the first at which somebody is. */
export function CardTable({ matchId }: { matchId: number }) {
  const moments = useWorld(world.moments) ?? [];

  function deal(form: FormData) {
    // The order of the names must match the order of the variables on the left.
    const [seed, level, cards] = ['seed', 'level', 'cards'].map((name) => String(form.get(name)));
    // An empty seed or level becomes undefined, which leaves the choice to `startDeal`. The seed
    // is tested as text, so "0" still counts as a seed. The wishes are passed as a list with one
    // entry, which may be an empty text.
    void change(
      world.startDeal(matchId, { seed: seed ? Number(seed) : undefined, level: level || undefined, wishes: [cards] }),
    );
  }

  return (
    <section>
      <h2>Card table</h2>
      <form className={styles.row} action={deal}>
        <input
          name="cards"
          size={26}
          placeholder="some own cards: big h2 sA"
          aria-label="Some of the own cards"
          onInput={mustBe(parseCards)}
        />
        <input name="level" size={4} placeholder="level" aria-label="Level" pattern="[2-9]|10|[JQKA]" />
        <input name="seed" size={6} placeholder="seed" aria-label="Seed of the shuffle" pattern="\d+" />
        <button type="submit">Deal</button>
        <select
          value=""
          aria-label="Moment"
          onChange={(event) => change(world.goToMoment(matchId, event.target.value as MomentName))}
        >
          <option value="">Go to a moment…</option>
          {moments.map(({ name, about }) => (
            <option key={name} value={name}>
              {about}
            </option>
          ))}
        </select>
        {Object.entries(ends).map(([text, places]) => (
          <button key={text} type="button" onClick={() => change(world.endDeal(matchId, places))}>
            {text}
          </button>
        ))}
        <button type="button" onClick={() => change(world.cutLines())}>
          Cut the line
        </button>
      </form>
    </section>
  );
}
