import { useSyncExternalStore } from 'react';
import { KtDots } from './KtDots.tsx';
import styles from './KtLoading.module.css';

const fade = 200;

type State = 'idle' | 'shown' | 'fading';
let state: State = 'idle';
let hideRequested = false;
let changed = () => {};
const listen = (run: () => void) => {
  changed = run;
  return () => {
    changed = () => {};
  };
};
const set = (next: State) => {
  state = next;
  changed();
};

/**
 * The overlay of a request that takes longer than a moment. All callers share one flag, so the last call wins: whoever
 * hides it hides it for everybody.
 */
export const KtLoading = {
  show({ delayTime = 500 } = {}): void {
    hideRequested = false;
    setTimeout(() => {
      if (!hideRequested && state === 'idle') set('shown');
    }, delayTime);
  },

  hide(): void {
    hideRequested = true;
    if (state !== 'shown') return;
    set('fading');
    setTimeout(() => set('idle'), fade);
  },
};

/** Catches every touch while it is there. */
export function LoadingLayer() {
  const current = useSyncExternalStore(listen, () => state);
  if (current === 'idle') return null;
  return (
    <div className={`${styles.layer} ${current === 'fading' ? styles.fading : ''}`}>
      <KtDots size={42} />
    </div>
  );
}
