import { useEffect, useRef, useState } from 'react';
import { worldName } from './world.ts';

/** What every start of the app finds as usual. */
const atStart = { isOver: false, isAway: false, isTyping: false, isAlbumOpen: true, hasRoom: true };
/** What the phone keeps until somebody changes it. */
const asBought = {
  isOffline: false,
  staysUpright: false,
  hasLargeText: false,
  camera: 'ask',
  place: 'ask',
  weChat: 'missing',
};
type State = typeof atStart & typeof asBought;

type Message = { phone: string; value?: unknown; path?: string; extra?: unknown };

export type PhoneInHand = ReturnType<typeof usePhone>;

/** A phone as it is right now, and the two ways to change it. */
export function usePhone(name: string, size: string) {
  const frame = useRef<HTMLIFrameElement>(null);
  /** Nothing until the first turn, which alone is to be seen. */
  const [turned, setTurned] = useState<'landscape' | 'portrait'>();
  const [state, setState] = useState<State>({ ...atStart, ...asBought });
  const change = (changes: Partial<State>) => setState((before) => ({ ...before, ...changes }));

  useEffect(() => {
    const listen = ({ data, source }: MessageEvent) => {
      if (source !== frame.current?.contentWindow) return;
      if (data?.phone === 'orientation')
        setTurned((before) => (data.value === 'landscape' ? data.value : before && 'portrait'));
      if (data?.phone === 'exit') setState((before) => ({ ...before, isOver: true }));
    };
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, []);

  const addressOf = ({ isOffline, staysUpright, hasLargeText, camera, place }: State) => {
    const address = new URLSearchParams({ world: worldName, phone: name, screen: size, camera, location: place });
    if (isOffline) address.set('offline', '');
    if (staysUpright) address.set('norotate', '');
    if (hasLargeText) address.set('text', '1.3');
    return `/?${address}`;
  };
  const [firstAddress] = useState(() => addressOf(state));

  /** What the app hears of at once. */
  const tell = (message: Message, changes: Partial<State> = {}) => {
    frame.current?.contentWindow?.postMessage(message, location.origin);
    change(changes);
  };
  /** What the app finds when it starts again. */
  const restart = (changes: Partial<State> = {}) => {
    frame.current?.contentWindow?.location.replace(addressOf({ ...state, ...changes }));
    change(changes);
  };
  const onStarted = () => tell({ phone: 'weChat', value: state.weChat }, atStart);

  return { ...state, name, frame, firstAddress, turned, tell, restart, onStarted };
}
