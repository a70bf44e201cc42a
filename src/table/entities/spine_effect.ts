import { logger } from '../../common/logger.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { Component, type Place } from '../stage/components.ts';
import { SpineComponent } from '../stage/spine/spine_component.ts';

/**
 * One skeletal effect. It comes with its first use, and may be started before its pictures are there. Without them it
 * ends at once: something may wait for its end.
 */
export class SpineEffect extends Component {
  private spine?: SpineComponent;
  private isMissing = false;
  private playing?: { loop: boolean; ended: () => void; isHeld: () => boolean };

  constructor(
    private readonly game: BaseGame,
    name: string,
    place: Omit<Place, 'size'> = {},
  ) {
    super(place);
    this.label = `effect ${name}`;
    void SpineComponent.load(name).then(
      (spine) => {
        if (this.destroyed) return spine.destroy();
        this.spine = spine;
        this.addChild(spine);
        if (this.playing) spine.play(this.playing);
      },
      (cause) => {
        logger.error(`[table] effect ${name}: `, cause);
        this.isMissing = true;
      },
    );
  }

  /** Seconds since it began to be seen. */
  get trackTime(): number {
    return this.isMissing ? Number.POSITIVE_INFINITY : (this.spine?.trackTime ?? 0);
  }

  /** Starts from the beginning. Without a loop, `ended` runs once it is over. It stands still while `isHeld` says so. */
  play({ loop = false, ended = () => {}, isHeld = (): boolean => false } = {}): void {
    this.playing = { loop, ended, isHeld };
    this.spine?.play(this.playing);
    this.game.onFrame(this, this.run);
  }

  private run = (seconds: number) => {
    if (!this.playing) return false;
    if (!this.isVisible || this.playing.isHeld()) return 'rests';
    this.spine?.update(seconds);
    if (!this.isMissing && !this.spine?.ended) return true;
    const { ended } = this.playing;
    this.playing = undefined;
    ended();
    return false;
  };
}

/** An effect that is seen once and goes. */
export function passingEffect(...effect: ConstructorParameters<typeof SpineEffect>): SpineEffect {
  const passing = new SpineEffect(...effect);
  passing.play({ ended: () => passing.destroy({ children: true }) });
  return passing;
}
