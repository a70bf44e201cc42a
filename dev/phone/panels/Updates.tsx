/*
 * Publishes or withdraws a newer package and a patch, and sets what is odd about them. The back
 * end holds both; the further controls appear only while there is something published for them to
 * change. Each change publishes the whole object anew.
 */
import { Switch } from '../Phone.tsx';
import styles from '../phone.module.css';
import { change, useWorld, world } from '../world.ts';

/**
 * The keys are the values sent as fault, and the texts end the sentence that begins with 'It
 * comes'.
 */
const faults = {
  '': 'as it should be',
  incomplete: 'without notes',
  insecure: 'with a link without https',
  missing: 'with a link to nothing',
  cut: 'whose line is lost half-way',
  foreign: 'signed by somebody else',
} as const;

/** What is newer than version 1.0.0 of the app. Phones look for it when they start. */
export function Updates() {
  // Modules are strict code, where package is a reserved word, so it needs another name here.
  const { package: newer, patch } = useWorld(world.updates) ?? {};
  // The spreads below keep what the other controls have set: forcing the package leaves its fault
  // alone. Switching it off and on again starts over with the version only.
  return (
    <section>
      <h2>Updates</h2>
      <Switch
        text="Package 1.1.0"
        isOn={Boolean(newer)}
        onChange={(on) => change(world.publishPackage(on ? { version: '1.1.0' } : null))}
      />
      {newer && (
        <>
          <Switch
            text="It must be installed"
            isOn={Boolean(newer.isForced)}
            onChange={(isForced) => change(world.publishPackage({ ...newer, isForced }))}
          />
          <label className={styles.row}>
            It comes
            <select
              value={newer.fault ?? ''}
              onChange={({ target }) => {
                // A falsy choice becomes undefined, so that the package then carries no fault.
                const fault = (target.value || undefined) as typeof newer.fault;
                void change(world.publishPackage({ ...newer, fault }));
              }}
            >
              {Object.entries(faults).map(([fault, text]) => (
                <option key={fault} value={fault}>
                  {text}
                </option>
              ))}
            </select>
          </label>
        </>
      )}
      <Switch
        text="Patch 3"
        isOn={Boolean(patch)}
        onChange={(on) => change(world.publishPatch(on ? { number: 3 } : null))}
      />
      {patch && (
        <Switch
          text="Its signature is right"
          isOn={!patch.isForged}
          onChange={(isRight) => change(world.publishPatch({ ...patch, isForged: !isRight }))}
        />
      )}
      <button type="button" onClick={installFirst}>
        Install 1.0.0 on all phones, from their next start on
      </button>
    </section>
  );
}

/**
 * The phones are frames of this origin and share its localStorage, so removing these entries here
 * reaches all of them.
 */
function installFirst() {
  // Object.keys makes its list before the loop begins, so removing entries on the way skips none.
  for (const key of Object.keys(localStorage)) if (key.startsWith('installed on ')) localStorage.removeItem(key);
}
