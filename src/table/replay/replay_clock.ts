import { KtSharedPreferences } from '../../common/preferences.ts';
import { platform } from '../../platform/index.ts';
import { Holder } from '../../state/holder.ts';

/** What a clock moves on: the table itself, or one that only hears of it. */
type ReplayTable = { play(): void; seek(index: number): void };

export const speeds = [3, 2, 1, 0.5];

const tick = 500;
/** A play takes three seconds, and the position counts in seconds at the usual speed. */
const play = 3;

/** How far a replay has come, and how it goes on by itself or as its viewer wants. */
export class ReplayClock extends Holder<ReplayClock> {
  position = 0;
  speed = 1;
  isPlaying = true;
  readonly end: number;
  /** Until it is built, it waits to be told where the replay stands. */
  private table?: ReplayTable;
  /** One at a time: what is still to start, or what ticks. */
  private timer?: ReturnType<typeof setTimeout>;

  constructor(readonly records: number) {
    super();
    this.end = records * play;
  }

  /** How many plays lie behind. */
  get index(): number {
    return Math.ceil(this.position / play);
  }

  drive(table: ReplayTable): void {
    this.table = table;
    if (this.position) table.seek(this.index);
  }

  start(delay = 0): void {
    this.stop();
    this.timer = setTimeout(() => {
      this.timer = setInterval(() => this.tick(), tick);
    }, delay);
  }

  stop(): void {
    clearTimeout(this.timer);
  }

  private tick(): void {
    if (!this.isPlaying || !this.table || !platform.app.resumed) return;
    const { index } = this;
    this.set({ position: Math.min(this.position + (this.speed * tick) / 1000, this.end) });
    if (this.index > index) this.table.play();
  }

  playPause = (): void => this.set({ isPlaying: !this.isPlaying });

  chooseSpeed(speed: number): void {
    this.set({ speed });
  }

  /** One play on or back. */
  step(by: 1 | -1): void {
    const index = this.index + by;
    if (index < 0 || index > this.records) return;
    if (this.isPlaying) this.start();
    this.seek(Math.max(0, this.position + by * play));
  }

  /** A finger is on the bar: the table waits until it is let go. */
  drag(position: number): void {
    this.stop();
    this.set({ position });
  }

  drop(position: number): void {
    this.start();
    this.seek(position);
  }

  private seek(position: number): void {
    this.set({ position });
    this.table?.seek(this.index);
  }

  /** Leaves place and speed to the page that goes on from here. */
  handOver(): void {
    void KtSharedPreferences.setDouble('repalyIndex', this.position);
    void KtSharedPreferences.setDouble('repalySpeed', this.speed);
  }

  /** What was left serves one page only. */
  async takeOver(): Promise<void> {
    const position = await KtSharedPreferences.getDouble('repalyIndex');
    const speed = await KtSharedPreferences.getDouble('repalySpeed');
    void KtSharedPreferences.setDouble('repalyIndex', 0);
    void KtSharedPreferences.setDouble('repalySpeed', 1);
    this.set({ position: Math.min(position ?? 0, this.end), speed: speed ?? 1 });
  }
}
