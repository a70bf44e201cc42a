/** The loop of a table. Each frame comes only when somebody has asked for it: in between, the phone sleeps. */
export class Frames {
  private request?: number;
  private isWanted = false;
  private isOver = false;
  private last = 0;
  /** Before then, the screen gets no other picture. */
  private due = 0;
  private readonly interval: number;

  constructor(
    /** Gets the seconds since the last frame, or since it was woken. */
    private readonly run: (seconds: number) => void,
    perSecond: number,
  ) {
    this.interval = 1000 / perSecond;
  }

  /** Somebody needs the next frame. In a frame, it is the one after that. */
  wake(): void {
    this.isWanted = true;
    if (this.request !== undefined || this.isOver) return;
    this.last = performance.now();
    this.request = requestAnimationFrame(this.onFrame);
  }

  /** For good. */
  stop(): void {
    this.isOver = true;
    if (this.request !== undefined) cancelAnimationFrame(this.request);
  }

  private onFrame = (now = performance.now()) => {
    if (now >= this.due) {
      const { interval } = this;
      // Hardly any screen has exactly 60 Hz, and one that is a little quicker must not leave out a picture now and then.
      this.due = Math.min(Math.max(this.due + interval, now + 0.6 * interval), now + 0.95 * interval);
      const seconds = Math.max(0, now - this.last) / 1000; // a frame may have begun before what woke it
      this.last = Math.max(now, this.last);
      this.isWanted = false;
      this.run(seconds);
    }
    this.request = this.isWanted && !this.isOver ? requestAnimationFrame(this.onFrame) : undefined;
  };
}
