import { logger } from '../../common/logger.ts';
import { Holder } from '../../state/holder.ts';

type Video = Pick<HTMLVideoElement, 'paused' | 'currentTime' | 'duration' | 'playbackRate' | 'play' | 'pause'>;

export const speeds = [0.5, 1, 1.5, 2, 2.5, 3];
const shownFor = 3000;

export const isFinished = ({ currentTime, duration }: Video) => duration >= 1 && currentTime >= duration;

/** It may not be allowed to start by itself, or be paused or left before it does: then it stands still. */
export const play = (video: Video) => void video.play().catch((e) => logger.info('[KtVideo] does not play: ', e));

/** When the buttons over a video are seen, and what they do. They go by themselves, but never while it is paused. */
export class VideoControls extends Holder<VideoControls> {
  hidden = true;
  isFull = false;
  /** Whether the speeds are offered. */
  choosesSpeed = false;
  /** Once touched, the picture hides the buttons at the next tap. */
  private touched = false;
  private hiding?: ReturnType<typeof setTimeout>;
  private showing?: ReturnType<typeof setTimeout>;

  constructor(private readonly video: () => Video) {
    super();
  }

  start(): void {
    this.hideSoon();
    this.showing = setTimeout(() => this.set({ hidden: false }), 200);
  }

  stop(): void {
    clearTimeout(this.hiding);
    clearTimeout(this.showing);
  }

  /** Any sign of the user shows the buttons for another while. */
  touch = (): void => {
    this.touched = true;
    this.hideSoon();
    this.set({ hidden: false });
  };

  /** Somebody draws along the bar. */
  hold = (): void => clearTimeout(this.hiding);

  /** A tap on the picture, beside the buttons. */
  tap(): void {
    if (this.hidden || (!this.video().paused && !this.touched)) {
      this.touch();
      return;
    }
    if (this.video().paused) this.playPause();
    this.set({ hidden: true, choosesSpeed: false });
  }

  playPause = (): void => {
    const video = this.video();
    this.touch();
    if (!video.paused) {
      video.pause();
      return;
    }
    if (isFinished(video)) video.currentTime = 0;
    play(video);
  };

  /** Without a speed the list of them opens or closes. Opened, it has its time to be read. */
  chooseSpeed(speed?: number): void {
    this.hideSoon();
    if (speed) this.video().playbackRate = speed;
    this.set({ choosesSpeed: speed === undefined && !this.choosesSpeed });
  }

  turnFull = (): void => {
    this.set({ hidden: true, choosesSpeed: false, isFull: !this.isFull });
    clearTimeout(this.showing);
    this.showing = setTimeout(this.touch, 300);
  };

  private hideSoon(): void {
    clearTimeout(this.hiding);
    this.hiding = setTimeout(() => {
      // Whoever lets it go on doesn't always tap here: the app comes back, or the network.
      if (this.video().paused) this.hideSoon();
      else this.set({ hidden: true, choosesSpeed: false });
    }, shownFor);
  }
}
