import { touchFeedback } from '../../common/device.ts';
import { Holder } from '../../state/holder.ts';

/** How high the strip above the list is at rest, and how far one pulls to open it. */
export const indicatorSize = 64;

type Step = 'idle' | 'dragging' | 'armed' | 'canceling' | 'settling' | 'loading' | 'complete' | 'finalizing';

/** The strip that opens above a list, from the first pull to its closing after the refresh. */
export class KtRefreshIndicatorState extends Holder<KtRefreshIndicatorState> {
  step: Step = 'idle';
  /** How far the strip is open, and in how many milliseconds it gets there. */
  progress = 0;
  duration = 0;

  constructor(private readonly onRefresh: () => unknown) {
    super();
  }

  /** Refreshes as if pulled. Only one refresh runs at a time. */
  async refresh(): Promise<void> {
    if (this.step !== 'idle') return;
    await this.move('dragging', 1, 300);
    this.arm();
    await this.load();
  }

  /** A finger or the mouse has drawn the list down by so many pixels. */
  pull(distance: number): void {
    if (!['idle', 'dragging', 'armed'].includes(this.step)) return;
    const progress = Math.min(1.5, Math.max(0, distance / indicatorSize));
    if (progress < 1) this.set({ step: 'dragging', progress, duration: 0 });
    else if (this.step === 'armed') this.set({ progress });
    else this.arm(progress);
  }

  async release(): Promise<void> {
    if (this.step === 'armed') await this.load();
    if (this.step !== 'dragging') return;
    await this.move('canceling', 0, 300 * this.progress);
    this.set({ step: 'idle' });
  }

  private arm(progress = 1): void {
    this.set({ step: 'armed', progress, duration: 0 });
    void touchFeedback();
  }

  private async load(): Promise<void> {
    await this.move('settling', 1, 150);
    this.set({ step: 'loading' });
    try {
      await this.onRefresh();
    } finally {
      await this.move('complete', 1, 800);
      await this.move('finalizing', 0, 100);
      this.set({ step: 'idle' });
    }
  }

  private async move(step: Step, progress: number, duration: number): Promise<void> {
    this.set({ step, progress, duration });
    await new Promise((resolve) => setTimeout(resolve, duration));
  }
}
