import { type InputEvent, useEffect, useRef, useState } from 'react';
import { languages } from '../../src/common/language.ts';
import { routes } from '../../src/navigation/routes.ts';
import { signedInMemory } from '../control.ts';
import { Camera } from './Camera.tsx';
import styles from './phone.module.css';
import { useWorld, world, worldName } from './world.ts';

type Props = { name: string; size: string; neighbours: number; onClose?: () => void };

/** One phone with the app on it. It turns, darkens and ends as the app asks, and does to the app what phones do. */
export function Phone({ name, size, neighbours, onClose }: Props) {
  const frame = useRef<HTMLIFrameElement>(null);
  /** Nothing until the first turn, which alone is to be seen. */
  const [turned, setTurned] = useState<'landscape' | 'portrait'>();
  const [isOver, setOver] = useState(false);
  const [isAway, setAway] = useState(false);
  const [isTyping, setTyping] = useState(false);
  const [isAlbumOpen, setAlbumOpen] = useState(true);
  const [hasRoom, setRoom] = useState(true);
  const [isOffline, setOffline] = useState(false);
  const [staysUpright, setStaysUpright] = useState(false);
  const [hasLargeText, setLargeText] = useState(false);
  const [camera, setCamera] = useState('ask');
  const [place, setPlace] = useState('ask');
  const [weChat, setWeChat] = useState('missing');

  useEffect(() => {
    const listen = ({ data, source }: MessageEvent) => {
      if (source !== frame.current?.contentWindow) return;
      if (data?.phone === 'orientation')
        setTurned((before) => (data.value === 'landscape' ? data.value : before && 'portrait'));
      if (data?.phone === 'exit') setOver(true);
    };
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, []);

  const app = (changes = {}) => {
    const options = { isOffline, staysUpright, hasLargeText, camera, place, ...changes };
    const address = new URLSearchParams({ world: worldName, phone: name, screen: size, camera: options.camera });
    address.set('location', options.place);
    if (options.isOffline) address.set('offline', '');
    if (options.staysUpright) address.set('norotate', '');
    if (options.hasLargeText) address.set('text', '1.3');
    return `/?${address}`;
  };
  const [firstAddress] = useState(app);
  const restart = (changes?: object) => frame.current?.contentWindow?.location.replace(app(changes));
  const tell = (message: { phone: string; value?: unknown; path?: string; extra?: unknown }) =>
    frame.current?.contentWindow?.postMessage(message, location.origin);

  const deviceId = `phone-${name}`;
  async function signIn(tel: string) {
    await world.placeSeatDevice(deviceId, null);
    const memory = tel ? await signedInMemory(world, tel, name) : { token: null, user_id: null };
    for (const [key, value] of Object.entries(memory)) {
      if (value === null) localStorage.removeItem(`${name}:${key}`);
      else localStorage.setItem(`${name}:${key}`, value);
    }
    restart();
  }

  /** Puts the phone at a seat of a live match, where it plays for whoever scans its code. */
  async function seat(place: string) {
    localStorage.setItem(`${name}:device_id`, `text:"${deviceId}"`);
    const [matchId, seatId, isNew] = place.split(' ').map(Number);
    await world.placeSeatDevice(deviceId, matchId || null, seatId, { isBound: !isNew });
    restart();
  }

  function open(form: FormData) {
    const extra = String(form.get('extra'));
    tell({ phone: 'open', path: String(form.get('path')), extra: extra ? JSON.parse(extra) : undefined });
  }

  const seats = useWorld(world.seats) ?? [];
  const matches = useWorld(world.matches);

  const upright = size.split('x').map(Number);
  const isLandscape = turned === 'landscape' && !staysUpright;
  const [width, height] = isLandscape ? upright.toReversed() : upright;
  // The app lays itself out in design pixels. A frame ignores the tag that enlarges them on a real tablet.
  const scale = upright[0] >= 600 ? (upright[0] * 800) / (upright[1] * 360) : 1;
  // A phone on its side has its settings below it, where others stand beside it: an upright one, or one as wide.
  const isWide = isLandscape && neighbours > 0;
  const room = isWide
    ? Math.max(480, innerWidth - 430 - 570 * neighbours)
    : Math.max(240, (innerWidth - 350) / (1 + neighbours) - 225);
  const fit = Math.min(1, (innerHeight - 110) / height, room / width);

  return (
    <article className={`${styles.phone} ${isWide ? styles.wide : ''}`} aria-label={`Phone ${name}`}>
      <div className={styles.case} data-turned={turned}>
        <div className={styles.screen} style={{ width: width * fit, height: height * fit }}>
          <iframe
            ref={frame}
            title={`The app on phone ${name}`}
            src={firstAddress}
            // half a pixel more, as the browser cuts what the division leaves
            style={{ width: width / scale + 0.5, height: height / scale + 0.5, zoom: scale * fit }}
            onLoad={() => {
              setOver(false);
              setAway(false);
              setTyping(false);
              setAlbumOpen(true);
              tell({ phone: 'weChat', value: weChat });
              setRoom(true);
            }}
          />
          {isTyping && <div className={styles.keyboard} style={{ height: keyboardHeight * scale * fit }} />}
          {isAway && <p className={styles.dark}>The app is in the background.</p>}
          {isOver && <p className={styles.dark}>The app has ended.</p>}
        </div>
        <nav className={styles.keys}>
          <button type="button" aria-label="Back" onClick={() => tell({ phone: 'back' })}>
            ◁
          </button>
          <button
            type="button"
            aria-label="Home"
            aria-pressed={isAway}
            onClick={() => {
              tell({ phone: 'resumed', value: isAway });
              setAway(!isAway);
            }}
          >
            ○
          </button>
          <button type="button" aria-label="Start the app again" onClick={() => restart()}>
            ↻
          </button>
        </nav>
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
        <Switch
          text="Network"
          isOn={!isOffline}
          onChange={(on) => {
            tell({ phone: 'network', value: on });
            setOffline(!on);
          }}
        />
        <Switch
          text="Keyboard"
          isOn={isTyping}
          onChange={(on) => {
            tell({ phone: 'keyboard', value: on ? keyboardHeight : 0 });
            setTyping(on);
          }}
        />
        <Switch
          text="Photo album"
          isOn={isAlbumOpen}
          onChange={(on) => {
            tell({ phone: 'album', value: on });
            setAlbumOpen(on);
          }}
        />
        <Switch
          text="Room on its disk"
          isOn={hasRoom}
          onChange={(on) => {
            tell({ phone: 'disk', value: on });
            setRoom(on);
          }}
        />
        <Switch
          text="Rotation"
          isOn={!staysUpright}
          onChange={(on) => {
            setStaysUpright(!on);
            restart({ staysUpright: !on });
          }}
        />
        <Switch
          text="Large text"
          isOn={hasLargeText}
          onChange={(on) => {
            setLargeText(on);
            restart({ hasLargeText: on });
          }}
        />
        <Camera
          mode={camera}
          onMode={(mode) => {
            setCamera(mode);
            restart({ camera: mode });
          }}
          onShow={(value) => tell({ phone: 'sees', value })}
        />
        <label>
          WeChat
          <select
            value={weChat}
            onChange={({ target }) => {
              tell({ phone: 'weChat', value: target.value });
              setWeChat(target.value);
            }}
          >
            <option value="missing">isn't there</option>
            <option value="accepts">takes everything</option>
            <option value="refuses">takes nothing</option>
            <option value="fails">breaks off</option>
          </select>
        </label>
        <label>
          Its place
          <select
            value={place}
            onChange={({ target }) => {
              setPlace(target.value);
              restart({ place: target.value });
            }}
          >
            {Object.entries(places).map(([value, text]) => (
              <option key={value} value={value}>
                {text}
              </option>
            ))}
          </select>
        </label>
        <label>
          Language
          <select
            defaultValue={/\w+(?="$)/.exec(localStorage.getItem(`${name}:language_code`) ?? '')?.[0] ?? 'zh'}
            onChange={(event) => tell({ phone: 'language', value: event.target.value })}
          >
            {languages.map((language) => (
              <option key={language.code} value={language.code}>
                {language.name}
              </option>
            ))}
          </select>
        </label>
        <Person text="Sign in as" onChoose={signIn} />
        <label>
          Seat device at
          <select value="" onChange={(event) => seat(event.target.value)}>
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
        <Choice
          text="Open the page of"
          of={matches}
          onChoose={({ id }) => tell({ phone: 'open', path: '/live-tournament-details-page', extra: { matchId: id } })}
        />
        <Choice
          text="Open the table of"
          of={matches}
          onChoose={({ id }) => tell({ phone: 'open', path: '/game-view-gd', extra: id })}
        />
        <Choice
          text="Open the message"
          of={useWorld(world.latestMessages)}
          onChoose={(extra) => tell({ phone: 'open', path: '/message-detail-page', extra })}
        />
        <form action={open}>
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
      </div>
    </article>
  );
}

const places = {
  ask: 'is told after a question',
  granted: 'is told',
  denied: 'is refused',
  off: 'is switched off',
  nowhere: 'isn’t found',
};

/** Something of the world that can be opened. */
function Choice<T extends { title?: string | null }>(props: { text: string; of?: T[]; onChoose: (chosen: T) => void }) {
  const { text, of = [], onChoose } = props;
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
    field.setCustomValidity('');
    try {
      if (field.value) read(field.value);
    } catch (cause) {
      field.setCustomValidity((cause as Error).message);
    }
  };

export function Switch({ text, isOn, onChange }: { text: string; isOn: boolean; onChange: (on: boolean) => void }) {
  return (
    <label className={styles.switch}>
      {text}
      <input type="checkbox" checked={isOn} onChange={(event) => onChange(event.target.checked)} />
    </label>
  );
}
