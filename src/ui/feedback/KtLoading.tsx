import { Holder, read } from '../../state/holder.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtDots } from './KtDots.tsx';
import styles from './KtLoading.module.css';

const fade = 200;

/**
 * The overlay of a request that takes longer than a moment. All callers share one flag, so the last call wins: whoever
 * hides it hides it for everybody.
 */
export class Loading extends Holder<Loading> {
  state: 'idle' | 'shown' | 'fading' = 'idle';
  private hideRequested = false;

  show({ delayTime = 500 } = {}): void {
    this.hideRequested = false;
    setTimeout(() => {
      if (!this.hideRequested && this.state === 'idle') this.set({ state: 'shown' });
    }, delayTime);
  }

  hide(): void {
    this.hideRequested = true;
    if (this.state !== 'shown') return;
    this.set({ state: 'fading' });
    setTimeout(() => this.set({ state: 'idle' }), fade);
  }
}

export const KtLoading = read(Loading);

/** Catches every touch while it is there. */
export function LoadingLayer() {
  const { state } = useHolder(Loading);
  if (state === 'idle') return null;
  return (
    <div className={`${styles.layer} ${state === 'fading' ? styles.fading : ''}`}>
      <KtDots size={42} />
    </div>
  );
}
