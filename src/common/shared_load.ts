import { logger } from './logger.ts';

/**
 * Something that several pages show and keep up to date together. Whoever wants it anew in the same moment shares a
 * request, and what is wanted meanwhile is asked for afterwards: no late answer takes the place of a newer one.
 */
export class SharedLoad {
  private isWanted = false;
  private running: Promise<void> | null = null;
  hasFailed = false;

  /** Ends once everything wanted so far has been asked for. A failure is only logged. */
  run(ask: () => Promise<unknown>): Promise<void> {
    this.isWanted = true;
    this.running ??= this.loadWhileWanted(ask);
    return this.running;
  }

  private async loadWhileWanted(ask: () => Promise<unknown>): Promise<void> {
    await null; // An event reaches one page after the other.
    while (this.isWanted) {
      this.isWanted = false;
      this.hasFailed = false;
      await ask().catch((e) => {
        this.hasFailed = true;
        logger.error('SharedLoad e: ', e);
      });
    }
    this.running = null;
  }
}
