/*
 * Starts the page: a desk with one to four phones, next to the panels that control the world they
 * share. The size, the phones shown and the chosen match are held as strings by `useAddress`;
 * `Desk` turns them into lists and numbers and passes them down. Most panels take no props and
 * work on the world directly, while those about a match are given its id. A refused change is
 * shown above the panels.
 */
import { createRoot } from 'react-dom/client';
import { Phone } from './Phone.tsx';
import { CardTable } from './panels/CardTable.tsx';
import { Circles } from './panels/Circles.tsx';
import { Clock } from './panels/Clock.tsx';
import { Content } from './panels/Content.tsx';
import { Faults } from './panels/Faults.tsx';
import { Hall } from './panels/Hall.tsx';
import { Journal } from './panels/Journal.tsx';
import { Manners } from './panels/Manners.tsx';
import { Matches } from './panels/Matches.tsx';
import { Membership } from './panels/Membership.tsx';
import { Messages } from './panels/Messages.tsx';
import { Passports } from './panels/Passports.tsx';
import { Sections } from './panels/Sections.tsx';
import { Sent } from './panels/Sent.tsx';
import { Showcase } from './panels/Showcase.tsx';
import { SmsCodes } from './panels/SmsCodes.tsx';
import { Updates } from './panels/Updates.tsx';
import styles from './phone.module.css';
import { change, useAddress, useRefusal, world, worldName } from './world.ts';

/**
 * Each key is width x height of an upright phone, and `Screen` splits it at the "x". A short side
 * of 600 or more makes it lay the app out as on a tablet.
 */
const sizes = { '360x800': 'phone, 360 × 800', '412x915': 'phone, 412 × 915', '800x1280': 'tablet, 800 × 1280' };
/**
 * The names in the order in which they are given out; the length of the list is the limit of
 * phones.
 */
const names = ['a', 'b', 'c', 'd'];

/** Phones to look at, beside the controls of the world that they share. */
function Desk() {
  const [size, setSize] = useAddress('screen', '360x800');
  const [phones, setPhones] = useAddress('phones', 'a');
  // Shared by the panels about a match, so a choice made in `Matches` changes what the others act
  // on.
  const [match, setMatch] = useAddress('match', '6001');
  const shown = phones.split(',');
  // The first name that is free, not the one after the last: once a is removed from "a,b,c", the
  // next phone is a again and the list becomes "b,c,a". With four phones shown it is undefined,
  // which disables the button.
  const next = names.find((name) => !shown.includes(name));
  // The size is part of a phone's key, so another size mounts new phones instead of resizing the
  // running ones. A phone that stands alone gets no `onClose`, so the desk keeps at least one.
  return (
    <>
      <main className={styles.desk}>
        {shown.map((name) => (
          <Phone
            key={`${name} ${size}`}
            name={name}
            size={size}
            neighbours={shown.length - 1}
            onClose={shown.length > 1 ? () => setPhones(shown.filter((other) => other !== name).join()) : undefined}
          />
        ))}
      </main>
      <aside className={styles.controls}>
        <Refusal />
        <header>
          <h1>{worldName}</h1>
          <button type="button" onClick={() => change(world.reset())}>
            Begin anew
          </button>
        </header>
        <section className={styles.row}>
          <select aria-label="Size of the phones" value={size} onChange={(event) => setSize(event.target.value)}>
            {Object.entries(sizes).map(([value, text]) => (
              <option key={value} value={value}>
                {text}
              </option>
            ))}
          </select>
          <button type="button" disabled={!next} onClick={() => setPhones([...shown, next].join())}>
            One more phone
          </button>
        </section>
        <Sent />
        <Clock />
        <SmsCodes />
        <Passports />
        <Hall />
        <Matches matchId={Number(match)} onChoose={(id) => setMatch(String(id))} />
        <CardTable matchId={Number(match)} />
        <Circles />
        <Membership />
        <Messages matchId={Number(match)} />
        <Showcase matchId={Number(match)} />
        <Sections />
        <Content />
        <Updates />
        <Faults />
        <Manners />
        <Journal />
      </aside>
    </>
  );
}

/** It stays in sight wherever the refused control stands. */
function Refusal() {
  // With no reason nothing is rendered, so the alert element is inserted anew when a refusal
  // comes, and screen readers announce it.
  const reason = useRefusal();
  return reason ? (
    <p role="alert" className={styles.refusal}>
      {reason}
    </p>
  ) : null;
}

createRoot(document.getElementById('root') as HTMLElement).render(<Desk />);
