import { Holder } from '../../state/holder.ts';

const tickTime = 50;
/** One timer serves them all: a list of matches has dozens, also while another page covers it. */
const running = new Set<KtCountDownState>();
let timer: ReturnType<typeof setInterval> | undefined;

/** The owner's idea of the time left may differ by so much before the display follows it. */
const tolerance = 3000;

/** The clock behind a `KtCountDown`. It asks the wall clock, so late ticks don't slow it. */
export class KtCountDownState extends Holder {
  isVisible = false;
  private left: number;
  private lastTick = Date.now();
  private lastFinish = Number.NEGATIVE_INFINITY;

  constructor(
    seconds: number,
    private isPause: boolean,
    private readonly onFinish: () => void,
  ) {
    super();
    this.left = toMilliseconds(seconds);
  }

  /** Whole seconds, rounded up: 0 is shown only when the time is up. */
  get seconds(): number {
    return Math.ceil(this.left / 1000);
  }

  start(): void {
    this.lastTick = Date.now();
    running.add(this);
    timer ??= setInterval(() => {
      for (const countDown of running) countDown.tick();
    }, tickTime);
  }

  /** For good: it stays at what it shows. */
  stop = (): void => {
    running.delete(this);
    if (running.size) return;
    clearInterval(timer);
    timer = undefined;
  };

  /** The owner was drawn again, with what it now knows. */
  update(seconds: number, isPause: boolean): void {
    const isOff = Math.abs(toMilliseconds(seconds) - this.left) > tolerance;
    if (!isOff && isPause === this.isPause) return;
    if (isOff) this.left = toMilliseconds(seconds);
    this.isPause = isPause;
    this.notify();
  }

  private tick(): void {
    const now = Date.now();
    const elapsed = now - this.lastTick;
    this.lastTick = now;
    if (this.isPause) return;
    if (this.left === 0) {
      // Again every second, until the owner gives it new time or takes it away.
      if (Math.abs(now - this.lastFinish) < 1000) return; // the clock may have been set back
      this.lastFinish = now;
      this.onFinish();
      return;
    }
    const { seconds } = this;
    this.left = this.left - elapsed < 1 ? 0 : this.left - elapsed;
    if (this.isVisible && this.seconds !== seconds) this.notify();
  }
}

const toMilliseconds = (seconds: number) => Math.max(0, seconds * 1000);

/** `HH`, `mm` and `ss` of the pattern become the time; without `HH` whole hours are not shown. */
export function formatCountDown(seconds: number, pattern: string): string {
  const parts = { HH: Math.trunc(seconds / 3600), mm: Math.trunc((seconds % 3600) / 60), ss: seconds % 60 };
  return pattern.replace(/HH|mm|ss/g, (part) => String(parts[part as keyof typeof parts]).padStart(2, '0'));
}
