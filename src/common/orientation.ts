import { type Orientation, platform } from '../platform/index.ts';

/** How long a phone takes to turn its screen after it has agreed to. */
const turning = 600;

/**
 * Which way round the app is shown. Where the phone doesn't turn the screen for it, the app's root lays itself on its
 * side (`isLandscape`), so that the table is always wider than high.
 */
class ScreenOrientation {
  isLandscape = false;
  private wanted: Orientation = 'portrait';
  private turned?: Promise<void>;
  private changed = () => {};

  /** How far down in the app something on the screen is, counted from anywhere: only differences mean something. */
  downOf({ clientX, clientY }: { clientX: number; clientY: number }): number {
    const isOnItsSide = this.isLandscape && matchMedia('(orientation: portrait)').matches;
    return isOnItsSide ? -clientX : clientY;
  }

  /** Settles once the screen is turned. The same way round, the phone isn't asked again. */
  turn(wanted: Orientation): Promise<void> {
    if (!this.turned || wanted !== this.wanted) this.turned = this.ask(wanted);
    return this.turned;
  }

  private async ask(wanted: Orientation): Promise<void> {
    this.wanted = wanted;
    const agreed = await platform.screen.orientation(wanted);
    if (agreed && wanted === 'landscape') await new Promise((resolve) => setTimeout(resolve, turning));
    if (this.wanted !== wanted) return;
    this.isLandscape = wanted === 'landscape';
    this.changed();
  }

  listen = (run: () => void): (() => void) => {
    this.changed = run;
    return () => {
      this.changed = () => {};
    };
  };
}

export const screenOrientation = new ScreenOrientation();
