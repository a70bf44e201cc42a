/*
 * Draws one match and offers what can be done to it: pick it, move it on, pause it, change a
 * team's fate, call a referee to a table, announce something. What it shows comes from useWorld,
 * which reads the back end again about once a second. What is tapped goes out through change,
 * which waits for the answer, keeps the reason of a refusal and then has the watchers read again
 * at once. The panel keeps no state of its own: the caller holds the chosen match, and the shown
 * table comes with the match.
 */
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { Trouble } from '../../backend/game/calls.ts';
import type { Fate } from '../../backend/match/controls.ts';
import type { Hour } from '../../backend/world/hours.ts';
import { Switch } from '../Phone.tsx';
import styles from '../phone.module.css';
import { change, useWorld, world } from '../world.ts';

/** What comes next in each part of a match. */
const nextSteps = {
  [MatchState.waiting]: 'Begin',
  [MatchState.playing]: 'End the round',
  [MatchState.resting]: 'Next round',
  [MatchState.seated]: 'Next round',
  [MatchState.over]: 'Play it again',
};

/** What comes before the first round. */
const hours: Partial<Record<Hour, string>> = {
  entry_time: 'Open the sign-up',
  sign_start_time: 'Open the sign-in',
  entry_deadline: 'Close the sign-up',
  sign_end_time: 'Close the sign-in',
};

/** The last two only where people hold real cards. */
const troubles: Trouble[] = ['calls', 'is late', 'disputes'];

/**
 * These words are label and value in one, because an option without a value submits its text. A
 * new wording therefore has to be a member of Fate.
 */
const fates: Fate[] = ['comes late', 'rests', 'gives up', 'is eliminated', 'is withdrawn'];

/** The chosen match, and what can happen to it. The card table's controls mean its shown table. */
export function Matches({ matchId, onChoose }: { matchId: number; onChoose: (matchId: number) => void }) {
  // Undefined until the first answer has come. The empty list lets the panel draw meanwhile, with
  // no options to choose from.
  const matches = useWorld(world.matches) ?? [];
  const people = useWorld(world.people) ?? [];
  // Stays undefined while the list is still loading, and also when no match has this id.
  const match = matches.find(({ id }) => id === matchId);
  // Without a match the defaults describe one that waits in round 0 with no tables: the heading
  // names no round, 'Begin' is offered, and the buttons that draw seats, end a table or end the
  // match are disabled.
  const { state = MatchState.waiting, round = 0, tables = [], shownTable, isPaused = false } = match ?? {};

  // The record of hours is partial, so this may be missing even when the match has a next hour.
  // Without words the button is left out.
  const nextHour = match?.nextHour && hours[match.nextHour];

  // React hands the fields over as FormData when the form is submitted. Since change catches a
  // refusal, the action ends normally either way, and React then resets the fields.
  const announce = (form: FormData) => change(world.announce(matchId, String(form.get('text'))));
  // A team is named by the telephone number of one of its people. The cast to Fate holds because
  // the options are built from the typed list above.
  const moveTeam = (form: FormData) =>
    change(world.moveTeam(matchId, String(form.get('tel')), form.get('fate') as Fate));

  // A form yields text only, so the choice of table 3 arrives as '3' and has to become the number
  // 3. The form is drawn only while the match has tables.
  const needReferee = (form: FormData) =>
    change(world.needReferee(matchId, Number(form.get('table')), form.get('trouble') as Trouble));

  // What is offered follows the match: the list of tables from two on, a new draw only in the
  // seated state, the end of the match only after its first round has begun and before it is over.
  // A rest is given in seconds: 5400 / 60 = the 90 minutes on the button.
  return (
    <section>
      <h2>Match{round > 0 && `, round ${round}`}</h2>
      <div className={styles.row}>
        <select aria-label="Match" value={matchId} onChange={(event) => onChoose(Number(event.target.value))}>
          {matches.map(({ id, title }) => (
            <option key={id} value={id}>
              {id} {title}
            </option>
          ))}
        </select>
        {tables.length > 1 && (
          <select
            aria-label="Table to look at"
            value={shownTable}
            onChange={(event) => change(world.showTable(matchId, Number(event.target.value)))}
          >
            {tables.map((id) => (
              <option key={id} value={id}>
                table {id}
              </option>
            ))}
          </select>
        )}
        {nextHour && (
          <button type="button" onClick={() => change(world.goToNextHour(matchId))}>
            {nextHour}
          </button>
        )}
        <button type="button" onClick={() => change(world.goOn(matchId))}>
          {nextSteps[state]}
        </button>
        <button type="button" disabled={state !== MatchState.seated} onClick={() => change(world.drawAgain(matchId))}>
          Draw the seats again
        </button>
        <button type="button" disabled={!tables.length} onClick={() => change(world.endTable(matchId))}>
          End this table
        </button>
        <button
          type="button"
          disabled={!round || state === MatchState.over}
          onClick={() => change(world.endMatch(matchId))}
        >
          End the match
        </button>
        <button type="button" onClick={() => change(world.addRest(matchId, 5400))}>
          Rest of 90 min after this round
        </button>
      </div>
      <Switch text="Paused" isOn={isPaused} onChange={(on) => change(world.pauseMatch(matchId, on))} />
      <form className={styles.row} action={moveTeam}>
        <select name="tel" aria-label="Whose team">
          {people.map(({ tel, mnick }) => (
            <option key={tel} value={tel}>
              {mnick}
            </option>
          ))}
        </select>
        <select name="fate" aria-label="What happens to the team">
          {fates.map((fate) => (
            <option key={fate}>{fate}</option>
          ))}
        </select>
        <button type="submit">Do it</button>
      </form>
      {tables.length > 0 && (
        <form className={styles.row} action={needReferee}>
          <select name="table" aria-label="Which table">
            {tables.map((id) => (
              <option key={id} value={id}>
                table {id}
              </option>
            ))}
          </select>
          <select name="trouble" aria-label="Why it needs a referee">
            {troubles.map((trouble) => (
              <option key={trouble}>{trouble}</option>
            ))}
          </select>
          <button type="submit">Do it</button>
        </form>
      )}
      <form className={styles.row} action={announce}>
        <input name="text" required placeholder="an announcement" aria-label="Announcement" />
        <button type="submit">Say it</button>
      </form>
    </section>
  );
}
