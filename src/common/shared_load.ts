import { askLater } from './ask_later.ts';
import { logger } from './logger.ts';

/**
 * Something that several pages show and keep up to date together. Whoever wants it anew in the same moment shares a
 * request, and what is wanted meanwhile is asked for afterwards: no late answer takes the place of a newer one.
 */
export class SharedLoad {
  private last: Promise<void> = Promise.resolve();
  private next: Promise<void> | null = null;
  private failures = 0;
  private stopAsking = () => {};

  constructor(private readonly isShown = () => true) {}

  /** Ends with its own answer, whatever is wanted after it. What couldn't be had is asked for again while it is shown. */
  run(ask: () => Promise<unknown>): Promise<void> {
    // An event reaches one page after the other.
    this.next ??= this.last.then(() => this.load(ask));
    this.last = this.next;
    return this.next;
  }

  /** Nobody shows it any more. Whoever does next waits no longer than if it had never failed. */
  end(): void {
    this.stopAsking();
    this.failures = 0;
  }

  private async load(ask: () => Promise<unknown>): Promise<void> {
    this.next = null;
    this.stopAsking();
    try {
      await ask();
      this.failures = 0;
    } catch (e) {
      logger.error('SharedLoad e: ', e);
      this.stopAsking = askLater(++this.failures, () => {
        this.stopAsking();
        if (this.isShown()) void this.run(ask);
      });
    }
  }
}
