import { useSyncExternalStore } from 'react';
import { KtText } from '../display/KtText.tsx';
import styles from './KtToast.module.css';

export type ToastAlignment = 'top' | 'center' | 'bottom';
type Toast = { id: number; message: string; alignment: ToastAlignment; leaving: boolean };

const shownFor = 2400;
const fade = 600;

let toasts: Toast[] = [];
let changed = () => {};
const listen = (run: () => void) => {
  changed = run;
  return () => {
    changed = () => {};
  };
};
const set = (next: Toast[]) => {
  toasts = next;
  changed();
};

let lastId = 0;

export const KtToast = {
  /** A short message over everything, for a moment. */
  showToast(message: string, alignment: ToastAlignment = 'center'): void {
    const id = ++lastId;
    set([{ id, message, alignment, leaving: false }, ...toasts]);
    setTimeout(() => leave((toast) => toast.id === id), shownFor);
  },
};

function leave(which: (toast: Toast) => boolean): void {
  const leaving = toasts.filter(which);
  if (!leaving.length) return;
  set(toasts.map((toast) => (leaving.includes(toast) ? { ...toast, leaving: true } : toast)));
  const ids = leaving.map(({ id }) => id);
  setTimeout(() => set(toasts.filter(({ id }) => !ids.includes(id))), fade);
}

/** Lies over the whole app, the loading overlay included. A tap on one toast takes all of them away. */
export function ToastLayer() {
  const shown = useSyncExternalStore(listen, () => toasts);
  return (['top', 'center', 'bottom'] as const).map((alignment) => (
    <div key={alignment} className={`${styles.layer} ${styles[alignment]}`} role="status">
      {shown
        .filter((toast) => toast.alignment === alignment)
        .map(({ id, message, leaving }) => (
          <div
            key={id}
            className={`${styles.toast} ${leaving ? styles.leaving : ''}`}
            onClick={() => leave(() => true)}
          >
            <KtText fontSize={14} color="#a0a0a0" maxLines={5}>
              {message}
            </KtText>
          </div>
        ))}
    </div>
  ));
}
