import type { BaseGame } from '../stage/base_game.ts';
import { VisibleRoundedRectComponent } from '../stage/boxes.ts';
import {
  Component,
  centre,
  leftMiddle,
  type Pair,
  VisibleSpriteComponent,
  VisibleTextComponent,
} from '../stage/components.ts';
import { CircularImageProgressComponent } from '../stage/layout.ts';
import { picture } from '../stage/pictures.ts';
import type { TextLook } from '../stage/text.ts';
import { SpineEffect } from './spine_effect.ts';

const seatRing = picture('assets/images/gameGd/avatar/Countdown_0.png');
const ownRing = picture('assets/images/gameGd/common/Countdown_1.png');
const ownGround = picture('assets/images/gameGd/common/Countdown_bg.png');
const startRing = picture('assets/images/gameGd/common/big_countdown_bg.png');
const bankBox = picture('assets/images/gameGd/common/time_bank_bg.png');
const playing = picture('assets/images/gameGd/common/playing.png');

const secondsLook: TextLook = { size: 80, color: '#FFFC4C', weight: 700 };
const bankNoticeTime = 2;

/** The time of one turn, all in seconds: the whole turn, what is left of it, and the time bank after it. */
export type TurnTime = { timeBank: number; total: number; left: number };

/**
 * A ring that runs down over a turn and then once more over the player's time bank, with the seconds in its middle. It
 * stands still while the match is paused, and at zero it stays until it is hidden.
 */
class TurnRing extends Component {
  private readonly ring: CircularImageProgressComponent;
  private readonly seconds = new VisibleTextComponent('', secondsLook);
  private readonly bankNotice = new VisibleSpriteComponent(bankBox, { size: [449, 254] });
  private time: TurnTime = { timeBank: 0, total: 0, left: 0 };
  /** How long the notice of the time bank is still to be seen; before the bank is touched it is armed. */
  private noticeLeft: number | 'armed' = 'armed';

  constructor(
    private readonly game: BaseGame,
    image: typeof seatRing,
    radius: number,
  ) {
    super();
    this.ring = new CircularImageProgressComponent(image, radius, { anchor: centre });
    this.bankNotice.addChild(
      new VisibleTextComponent('时间银行启动', { size: 38, color: '#F67534' }, { position: [224.5, 127] }),
    );
    this.addChild(this.ring, this.seconds, this.bankNotice);
    this.isVisible = false;
  }

  /** `still`: the ring stays as it is now, and shows no seconds. */
  start({ total, left, timeBank }: TurnTime, { noticeAt = [0, -130] as Pair, still = false } = {}): void {
    this.time = { total, left: Math.max(0, left), timeBank: Math.max(0, timeBank) };
    this.noticeLeft = 'armed';
    this.bankNotice.isVisible = false;
    this.bankNotice.position.set(...noticeAt);
    this.show(this.time.left, total);
    this.seconds.isVisible = !still;
    this.isVisible = true;
    if (still) return;
    this.runDown(0);
    this.game.onFrame(this, this.run);
  }

  private run = (elapsed: number) => {
    if (!this.isVisible || !this.seconds.isVisible) return false;
    return this.game.gameModel.mMatchIsPause ? 'rests' : this.runDown(elapsed);
  };

  /** Answers false at the end. */
  private runDown(elapsed: number): boolean {
    const { time } = this;
    if (typeof this.noticeLeft === 'number') {
      this.noticeLeft -= elapsed;
      if (this.noticeLeft <= 0) this.bankNotice.isVisible = false;
    }
    if (time.left > 0) {
      time.left = Math.max(0, time.left - elapsed);
      this.show(time.left, time.total);
    } else if (time.timeBank > 0) {
      if (this.noticeLeft === 'armed') {
        this.noticeLeft = bankNoticeTime;
        this.bankNotice.isVisible = true;
      }
      time.timeBank = Math.max(0, time.timeBank - elapsed);
      this.show(time.timeBank, this.game.gameModel.mAllTimeBank);
    }
    return time.left > 0 || time.timeBank > 0 || this.bankNotice.isVisible;
  }

  private show(left: number, total: number): void {
    this.seconds.text = String(Math.ceil(left));
    this.ring.progress = part(left, total);
  }
}

/** A tribute without a length, or a table without time banks, shows an empty ring. */
const part = (left: number, total: number) => (total > 0 ? left / total : 0);

/** The clock around the head of a seat. The opposite seat, too small for seconds, shows a light and a badge instead. */
export class HandleCoundown extends Component {
  private readonly ring: TurnRing;
  private readonly avatarLightSpine: SpineEffect;
  private readonly teammateLight: SpineEffect;
  private readonly mPlayingCom = new VisibleSpriteComponent(playing, { size: [189, 50], position: [0, 60] });

  constructor(private readonly game: BaseGame) {
    super();
    this.ring = new TurnRing(game, seatRing, 80);
    this.avatarLightSpine = new SpineEffect(game, 'countdown_light');
    this.teammateLight = new SpineEffect(game, 'teammate_light', { position: [0, 0.5] });
    this.teammateLight.scale.set(0.93);
    this.addChild(this.avatarLightSpine, this.teammateLight, this.ring, this.mPlayingCom);
    this.hideClockCoundown();
  }

  showhandleCoundown(localSeat: number, isJinGong: boolean, time: TurnTime): void {
    const opposite = localSeat === 2;
    const still = opposite && !isJinGong;
    this.avatarLightSpine.isVisible = !still;
    this.teammateLight.isVisible = still;
    this.mPlayingCom.isVisible = still;
    if (still) this.teammateLight.play();
    else this.avatarLightSpine.play({ loop: true, isHeld: () => this.game.gameModel.mMatchIsPause });
    this.ring.start(time, { noticeAt: opposite ? [280, 0] : [0, -130], still });
  }

  hideClockCoundown(): void {
    for (const part of this.children as Component[]) part.isVisible = false;
  }
}

/** The player's own clock, beside the buttons of the turn. */
export class HandleCoundownSelf extends Component {
  private readonly ring: TurnRing;

  constructor(game: BaseGame, position: Pair) {
    super({ position });
    this.ring = new TurnRing(game, ownRing, 85);
    this.addChild(new VisibleSpriteComponent(ownGround, { size: [170, 170] }), this.ring);
    this.hideClockCoundown();
  }

  showhandleCoundown(time: TurnTime): void {
    this.isVisible = true;
    this.ring.start(time);
  }

  hideClockCoundown(): void {
    this.isVisible = false;
    this.ring.isVisible = false;
  }
}

/** The five seconds before a deal. It goes by itself. */
export class GameStartCountdown extends Component {
  constructor(game: BaseGame) {
    super();
    const ground = new VisibleRoundedRectComponent('#0E1316F2', { size: [390, 390], anchor: centre }, 195);
    const ring = new CircularImageProgressComponent(startRing, 207, { anchor: centre });
    const number = new VisibleTextComponent(
      '5',
      { size: 160, color: '#FFEA00', weight: 700 },
      { position: [-50, 0], anchor: leftMiddle },
    );
    this.addChild(ground, ring, number);
    let left = 5;
    game.onFrame(this, (seconds) => {
      left -= seconds;
      if (left > 0) {
        number.text = String(Math.ceil(left));
        ring.progress = left / 5;
      } else {
        this.destroy({ children: true });
      }
      return true;
    });
  }
}
