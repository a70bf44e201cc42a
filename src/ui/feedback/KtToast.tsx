/*
 * Keeps the list of current toasts in a shared holder and draws it in three layers, one for each
 * alignment. A toast is added, marked as leaving after its time or on a tap, and taken out of the
 * list once the fade is over. Each change sets a new array, which `ToastLayer` reads through
 * `useHolder`.
 */
import { Holder, read } from '../../state/holder.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtText } from '../display/KtText.tsx';
import styles from './KtToast.module.css';

export type ToastAlignment = 'top' | 'center' | 'bottom';
type Toast = { id: number; message: string; alignment: ToastAlignment; isSeeThrough: boolean; leaving: boolean };

/**
 * In milliseconds, as is `fade`: an untouched toast is in the list for 2400 + 600 = 3000.
 */
const shownFor = 2400;
const fade = 600;

class Toasts extends Holder<Toasts> {
  list: Toast[] = [];
  private lastId = 0;

  /** A short message over everything, for a moment. With `isSeeThrough` taps reach what lies below it. */
  showToast(message: string, alignment: ToastAlignment = 'center', { isSeeThrough = false } = {}): void {
    const id = ++this.lastId;
    this.set({ list: [{ id, message, alignment, isSeeThrough, leaving: false }, ...this.list] });
    setTimeout(() => this.leave([id]), shownFor);
  }

  /**
   * Works in two steps so that the toast is still rendered while it fades. The second step filters
   * the list as it is by then, which keeps toasts added meanwhile. Calling it again for the same
   * ids does no harm: a toast tapped at 1000 ms is gone at 1600, and its own timer at 2400 finds
   * nothing to mark.
   */
  leave(ids: number[]): void {
    this.set({ list: this.list.map((toast) => (ids.includes(toast.id) ? { ...toast, leaving: true } : toast)) });
    setTimeout(() => this.set({ list: this.list.filter(({ id }) => !ids.includes(id)) }), fade);
  }
}

export const KtToast = read(Toasts);

/** Lies over the whole app, the loading overlay included. A tap on one toast takes all of them away. */
export function ToastLayer() {
  const { list } = useHolder(Toasts);
  return (['top', 'center', 'bottom'] as const).map((alignment) => (
    <div key={alignment} className={`${styles.layer} ${styles[alignment]}`} role="status">
      {list
        .filter((toast) => toast.alignment === alignment)
        .map(({ id, message, isSeeThrough, leaving }) => (
          <div
            key={id}
            className={`${styles.toast} ${isSeeThrough ? styles.seeThrough : ''} ${leaving ? styles.leaving : ''}`}
            onClick={() => KtToast.leave(list.map((toast) => toast.id))}
          >
            <KtText fontSize="text" color="#a0a0a0" maxLines={5}>
              {message}
            </KtText>
          </div>
        ))}
    </div>
  ));
}
