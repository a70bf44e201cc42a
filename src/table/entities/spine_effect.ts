import type { BaseGame } from '../game/base_game.ts';
import { Component, type Place } from '../world/components.ts';
import { SpineComponent } from '../world/spine/spine_component.ts';

/** One skeletal effect. It comes with its first use, and may be started before its pictures are there. */
export class SpineEffect extends Component {
  private spine?: SpineComponent;
  private playing?: { loop: boolean; ended: () => void };

  constructor(game: BaseGame, name: string, place: Omit<Place, 'size'> = {}) {
    super(place);
    void SpineComponent.load(name).then((spine) => {
      if (this.destroyed) return spine.destroy({ children: true });
      this.spine = spine;
      this.addChild(spine);
      if (this.playing) spine.play(this.playing);
    });
    game.onFrame(this, (seconds) => {
      if (!this.spine || !this.playing || !this.isVisible) return;
      this.spine.update(seconds);
      if (!this.spine.ended) return;
      const { ended } = this.playing;
      this.playing = undefined;
      ended();
    });
  }

  /** Starts from the beginning. Without a loop, `ended` runs once it is over. */
  play({ loop = false, ended = () => {} } = {}): void {
    this.playing = { loop, ended };
    this.spine?.play(this.playing);
  }
}
