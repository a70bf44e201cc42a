const second = 1000;
/** Two phones that throw each other out would do so as fast as they can, if each could come back so soon every time. */
const calmTime = 10 * second;

/**
 * How long a phone waits before it tries its server again. A server that restarts ends the lines of a whole tournament in one
 * moment, and may take new ones before it can serve them: so the pauses grow, and chance spreads the phones.
 */
export class Retries {
  private inARow = 0;
  private wasOfUse = false;
  private hurriedAt = Number.NEGATIVE_INFINITY;

  constructor(private readonly longestPause = 8 * second) {}

  /** The line of now has told what it was opened for. The one after it may open soon. */
  onUse(): void {
    this.wasOfUse = true;
  }

  nextPause(): number {
    const now = performance.now();
    const mayHurry = this.wasOfUse && now - this.hurriedAt > calmTime;
    this.wasOfUse = false;
    if (mayHurry) {
      this.hurriedAt = now;
      this.inARow = 0;
      return second * Math.random();
    }
    const pause = Math.min(second * 2 ** this.inARow++, this.longestPause);
    return pause * (1 - Math.random() / 2);
  }
}
