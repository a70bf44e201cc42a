/*
 * Draws one simulated phone: the app in a frame, the phone's keys, and the settings beside or
 * below it. `usePhone` holds the phone's state, and the parts receive it as `phone`. Some controls
 * send the running app a message through `tell`, whose second argument changes the phone's own
 * state to match; others go through `restart`. Signing in and taking a seat write to local storage
 * under the phone's name first and restart last. The small form controls at the end serve these
 * parts, and two of them serve other panels as well.
 */
import type { InputEvent } from 'react';
import { languages } from '../../src/common/language.ts';
import { routes } from '../../src/navigation/routes.ts';
import { signedInMemory } from '../control.ts';
import { Camera } from './Camera.tsx';
import styles from './phone.module.css';
import { type PhoneInHand, usePhone } from './usePhone.ts';
import { change, useWorld, world } from './world.ts';

/**
 * The name also prefixes the phone's keys in local storage and forms its device id, so two phones
 * with one name would share both. `neighbours` counts the other phones on the desk, and without
 * `onClose` there is no button to remove this one.
 */
type Props = { name: string; size: string; neighbours: number; onClose?: () => void };

/** One phone with the app on it. It turns, darkens and ends as the app asks, and does to the app what phones do. */
export function Phone({ name, size, neighbours, onClose }: Props) {
  const phone = usePhone(name, size);
  // The app may ask for landscape, but a phone with its rotation switched off stays upright.
  const isLandscape = phone.turned === 'landscape' && !phone.staysUpright;
  // A phone on its side has its settings below it, where others stand beside it: an upright one, or one as wide.
  const isWide = isLandscape && neighbours > 0;
  // The width in pixels left for the screen once the settings and neighbours have theirs. In a
  // window 1600 wide with one neighbour, a wide phone gets 1600 - 430 - 570 = 600 and an upright
  // one 1250 / 2 - 225 = 400. The minimum keeps a screen usable on a crowded desk: with three
  // neighbours the upright formula gives 87.5, so 240 is taken.
  const room = isWide
    ? Math.max(480, innerWidth - 430 - 570 * neighbours)
    : Math.max(240, (innerWidth - 350) / (1 + neighbours) - 225);
  return (
    <article className={`${styles.phone} ${isWide ? styles.wide : ''}`} aria-label={`Phone ${name}`}>
      <div className={styles.case} data-turned={phone.turned}>
        <Screen phone={phone} upright={size.split('x').map(Number)} isLandscape={isLandscape} room={room} />
        <Keys phone={phone} />
      </div>
      <div className={styles.settings}>
        <h2>
          Phone {name}
          {onClose && (
            <button type="button" aria-label={`Remove phone ${name}`} onClick={onClose}>
              ×
            </button>
          )}
        </h2>
        <Services phone={phone} />
        <Owner phone={phone} />
        <Pages phone={phone} />
      </div>
    </article>
  );
}

type Part = { phone: PhoneInHand };

/** The app, as large as the window has room for it. */
function Screen({
  phone,
  upright,
  isLandscape,
  room,
}: Part & { upright: number[]; isLandscape: boolean; room: number }) {
  // `toReversed` makes a copy, so `upright` keeps the short side first for the scale below,
  // whichever way the phone is turned. For 800x1280 that scale is 800 × 800 / (1280 × 360), about
  // 1.39, and the frame is laid out about 576 wide.
  const [width, height] = isLandscape ? upright.toReversed() : upright;
  // The app lays itself out in design pixels. A frame ignores the tag that enlarges them on a real tablet.
  const scale = upright[0] >= 600 ? (upright[0] * 800) / (upright[1] * 360) : 1;
  // Shrinks the screen to the tighter of the two limits but doesn't enlarge it beyond 1. With 400
  // pixels of room and a window 910 high, 800x1280 gives the smaller of 800 / 1280 = 0.625 and 400
  // / 800 = 0.5, so it is drawn 400 by 640.
  const fit = Math.min(1, (innerHeight - 110) / height, room / width);
  // The frame's size is divided by `scale` and its zoom multiplied by it, so the two cancel out
  // and the frame fills this box. The keyboard needs the same zoom, because its height is in
  // design pixels.
  return (
    <div className={styles.screen} style={{ width: width * fit, height: height * fit }}>
      <iframe
        ref={phone.frame}
        title={`The app on phone ${phone.name}`}
        src={phone.firstAddress}
        // half a pixel more, as the browser cuts what the division leaves
        style={{ width: width / scale + 0.5, height: height / scale + 0.5, zoom: scale * fit }}
        onLoad={phone.onStarted}
      />
      {phone.isTyping && <div className={styles.keyboard} style={{ height: keyboardHeight * scale * fit }} />}
      {phone.isAway && <p className={styles.dark}>The app is in the background.</p>}
      {phone.isOver && <p className={styles.dark}>The app has ended.</p>}
    </div>
  );
}

/**
 * Home is a toggle: the message carries the old `isAway` as its value, so a phone that was away is
 * told `true`, resumed, while its own state flips to `false`. The last key wraps `restart` in an
 * arrow to keep the click event from arriving as its changed settings.
 */
const Keys = ({ phone: { isAway, tell, restart } }: Part) => (
  <nav className={styles.keys}>
    <button type="button" aria-label="Back" onClick={() => tell({ phone: 'back' })}>
      ◁
    </button>
    <button
      type="button"
      aria-label="Home"
      aria-pressed={isAway}
      onClick={() => tell({ phone: 'resumed', value: isAway }, { isAway: !isAway })}
    >
      ○
    </button>
    <button type="button" aria-label="Start the app again" onClick={() => restart()}>
      ↻
    </button>
  </nav>
);

/** What the phone offers to the app, or refuses. */
const Services = ({ phone }: Part) => {
  // Switches that `tell` act on the app while it runs. Rotation, text size, camera mode and place
  // go through `restart` with the changed field instead, so the app begins again with them.
  const { tell, restart } = phone;
  // The language is not part of the phone's state, so its list is uncontrolled and starts from
  // local storage. The pattern takes the word before the closing quote: `text:"en"` gives `en`,
  // and a missing entry gives `zh`.
  return (
    <>
      <Switch
        text="Network"
        isOn={!phone.isOffline}
        onChange={(on) => tell({ phone: 'network', value: on }, { isOffline: !on })}
      />
      <Switch
        text="Keyboard"
        isOn={phone.isTyping}
        onChange={(on) => tell({ phone: 'keyboard', value: on ? keyboardHeight : 0 }, { isTyping: on })}
      />
      <Switch
        text="Photo album"
        isOn={phone.isAlbumOpen}
        onChange={(on) => tell({ phone: 'album', value: on }, { isAlbumOpen: on })}
      />
      <Switch
        text="Room on its disk"
        isOn={phone.hasRoom}
        onChange={(on) => tell({ phone: 'disk', value: on }, { hasRoom: on })}
      />
      <Switch text="Rotation" isOn={!phone.staysUpright} onChange={(on) => restart({ staysUpright: !on })} />
      <Switch text="Large text" isOn={phone.hasLargeText} onChange={(on) => restart({ hasLargeText: on })} />
      <Camera
        mode={phone.camera}
        onMode={(camera) => restart({ camera })}
        onShow={(value) => tell({ phone: 'sees', value })}
      />
      <Select
        text="WeChat"
        of={weChats}
        value={phone.weChat}
        onChange={(weChat) => tell({ phone: 'weChat', value: weChat }, { weChat })}
      />
      <Select text="Its place" of={places} value={phone.place} onChange={(place) => restart({ place })} />
      <Select
        text="Language"
        of={Object.fromEntries(languages.map(({ code, name }) => [code, name]))}
        defaultValue={/\w+(?="$)/.exec(localStorage.getItem(`${phone.name}:language_code`) ?? '')?.[0] ?? 'zh'}
        onChange={(value) => tell({ phone: 'language', value })}
      />
    </>
  );
};

/**
 * The keys are what the app is told, the texts what the list shows. `Services` may stand above
 * these constants because it reads them when it renders, after the module has been evaluated.
 */
const weChats = {
  missing: "isn't there",
  accepts: 'takes everything',
  refuses: 'takes nothing',
  fails: 'breaks off',
};
const places = {
  ask: 'is told after a question',
  granted: 'is told',
  denied: 'is refused',
  off: 'is switched off',
  nowhere: 'isn’t found',
};

/** Whose phone it is. At a seat of a live match it plays for whoever scans its code. */
function Owner({ phone: { name, restart } }: Part) {
  const seats = useWorld(world.seats) ?? [];
  // Derived from the name, so a restarted phone is still the same device to the world.
  const deviceId = `phone-${name}`;
  // An empty `tel` signs out. The promise is handed to `change` by the caller, and a step that
  // fails leaves out those after it, the restart included.
  async function signIn(tel: string) {
    // Frees the seat first, as a phone is either somebody's own or the device of a seat.
    await world.placeSeatDevice(deviceId, null);
    const memory = tel ? await signedInMemory(world, tel, name) : { token: null, user_id: null };
    // Null has to remove the entry, since `setItem` would store it as the text "null".
    for (const [key, value] of Object.entries(memory)) {
      if (value === null) localStorage.removeItem(`${name}:${key}`);
      else localStorage.setItem(`${name}:${key}`, value);
    }
    // Comes after the storage is written, so that the app starts with the new owner's entries.
    restart();
  }
  // Takes the match, the seat and a flag separated by spaces. "6001 2 1" is seat 2 of match 6001,
  // still to be bound.
  async function seat(place: string) {
    // Written in the storage format of the app, a type before the quoted value, so that the app
    // and the world use the same device id.
    localStorage.setItem(`${name}:device_id`, `text:"${deviceId}"`);
    // "0" yields one number, which leaves `seatId` and `isNew` undefined; `matchId || null` then
    // turns the zero into null, which takes the device off its seat.
    const [matchId, seatId, isNew] = place.split(' ').map(Number);
    await world.placeSeatDevice(deviceId, matchId || null, seatId, { isBound: !isNew });
    restart();
  }
  // The flag in a seat's value is the index of its group, 0 for bound and 1 for still to be bound.
  // Reordering the two texts would therefore swap their meaning.
  return (
    <>
      <Person text="Sign in as" onChoose={(tel) => change(signIn(tel))} />
      <label>
        Seat device at
        <select value="" onChange={(event) => change(seat(event.target.value))}>
          <option value="">…</option>
          <option value="0">no seat</option>
          {!seats.length && <option disabled>No match has drawn its seats.</option>}
          {['bound to the match', 'still to be bound'].map((text, isNew) => (
            <optgroup key={text} label={text}>
              {seats.map(({ match_id, seat_id, about }) => (
                <option key={about} value={`${match_id} ${seat_id} ${isNew}`}>
                  {about}
                </option>
              ))}
            </optgroup>
          ))}
        </select>
      </label>
    </>
  );
}

/** Ways straight to a page. */
function Pages({ phone: { tell } }: Part) {
  const matches = useWorld(world.matches);
  const messages = useWorld(world.latestMessages);
  // `extra` is what the page receives, and its shape differs by page: an object with `matchId` for
  // the details, the bare id for the table, the whole message for a message.
  const open = (path: string, extra?: unknown) => tell({ phone: 'open', path, extra });
  // React passes the form's data here once the browser finds the fields valid. `mustBe` blocks
  // text that isn't JSON, so `JSON.parse` gets text that it has already read once.
  const openTyped = (form: FormData) => {
    const extra = String(form.get('extra'));
    // An empty field means that the page is given nothing; parsing it would throw.
    open(String(form.get('path')), extra ? JSON.parse(extra) : undefined);
  };
  // The lists may still be undefined here; `Choice` then offers its placeholder alone.
  return (
    <>
      <Choice
        text="Open the page of"
        of={matches}
        onChoose={({ id }) => open('/live-tournament-details-page', { matchId: id })}
      />
      <Choice text="Open the table of" of={matches} onChoose={({ id }) => open('/game-view-gd', id)} />
      <Choice text="Open the message" of={messages} onChoose={(message) => open('/message-detail-page', message)} />
      <form action={openTyped}>
        <label>
          Open a page
          <input name="path" list="paths" required placeholder="/no-network-page" />
        </label>
        <datalist id="paths">
          {Object.keys(routes).map((path) => (
            <option key={path} value={path} />
          ))}
        </datalist>
        <input
          name="extra"
          aria-label="What the page is given, as JSON"
          placeholder="given, as JSON"
          onInput={mustBe(JSON.parse)}
        />
        <button type="submit">Open</button>
      </form>
    </>
  );
}

/** One of a few settings, by its code. */
function Select(props: {
  text: string;
  of: Record<string, string>;
  value?: string;
  defaultValue?: string;
  onChange: (value: string) => void;
}) {
  // What remains is `value` or `defaultValue`, whichever the caller gave, and this decides whether
  // React controls the list. Taking out the other props keeps them off the `select` element.
  const { text, of, onChange, ...chosen } = props;
  return (
    <label>
      {text}
      <select {...chosen} onChange={(event) => onChange(event.target.value)}>
        {Object.entries(of).map(([value, words]) => (
          <option key={value} value={value}>
            {words}
          </option>
        ))}
      </select>
    </label>
  );
}

/** Something of the world that can be opened. */
function Choice<T extends { title?: string | null }>(props: { text: string; of?: T[]; onChoose: (chosen: T) => void }) {
  const { text, of = [], onChoose } = props;
  // The value stays empty, so the list falls back to "…" after a choice and the same entry can be
  // chosen again. Options carry their index, as `T` promises a title but no id.
  return (
    <label>
      {text}
      <select value="" onChange={(event) => onChoose(of[Number(event.target.value)])}>
        <option value="">…</option>
        {of.map(({ title }, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the option is its place
          <option key={i} value={i}>
            {title ?? '--'}
          </option>
        ))}
      </select>
    </label>
  );
}

/** Somebody of the world, by phone number; an empty one is nobody. */
function Person({ text, onChoose }: { text: string; onChoose: (tel: string) => void }) {
  const people = useWorld(world.people) ?? [];
  // One leading character tells "nobody" from the placeholder, whose value is empty too.
  // `slice(1)` removes it: "-" becomes an empty string, and "+" with a number becomes the number.
  return (
    <label>
      {text}
      <select value="" onChange={(event) => onChoose(event.target.value.slice(1))}>
        <option value="">…</option>
        <option value="-">nobody</option>
        {people.map(({ tel, mnick }) => (
          <option key={tel} value={`+${tel}`}>
            {mnick}
          </option>
        ))}
      </select>
    </label>
  );
}

/** In design pixels, like everything that the app is told. */
const keyboardHeight = 260;

/** A field whose form waits until `read` understands the text; the browser then shows what is wrong. */
export const mustBe =
  (read: (text: string) => unknown) =>
  ({ currentTarget: field }: InputEvent<HTMLInputElement>) => {
    // Clears the last verdict first; otherwise a corrected field would go on blocking its form.
    field.setCustomValidity('');
    try {
      // An empty field passes without being read, which makes it optional unless it is also marked
      // `required`.
      if (field.value) read(field.value);
    } catch (cause) {
      // The field counts as invalid while this message isn't empty, so `read` must throw an
      // `Error` that has a text.
      field.setCustomValidity((cause as Error).message);
    }
  };

/**
 * Controlled by the caller: `onChange` reports the wanted state, and the box follows once `isOn`
 * does.
 */
export function Switch({ text, isOn, onChange }: { text: string; isOn: boolean; onChange: (on: boolean) => void }) {
  return (
    <label className={styles.switch}>
      {text}
      <input type="checkbox" checked={isOn} onChange={(event) => onChange(event.target.checked)} />
    </label>
  );
}
