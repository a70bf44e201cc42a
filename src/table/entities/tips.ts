import type { BaseGame } from '../stage/base_game.ts';
import { VisibleRoundedRectTextFitComponent } from '../stage/boxes.ts';
import { Component, centre, type Pair, VisibleSpriteComponent, VisibleTextComponent } from '../stage/components.ts';
import { picture } from '../stage/pictures.ts';
import { bounceInOut, easeOut, Movement } from '../stage/table_tasks.ts';
import { gold, type TextLook } from '../stage/text.ts';

const big = picture('assets/images/gameGd/common/bg_tips_big.png');
const small = picture('assets/images/gameGd/common/bg_tips.png');
const shallow = picture('assets/images/gameGd/common/bg_tips_shallow.png');
const hand = picture('assets/images/gameGd/common/Img_hand.png');
const bubble = picture('assets/images/gameGd/common/drag_tips.png');

const forms = {
  big: { image: big, size: [840, 125] as Pair, look: { size: 60, color: gold, weight: 700 } as TextLook },
  small: { image: small, size: [893, 80] as Pair, look: { size: 54, color: '#D9D9D9' } as TextLook },
};

/** A banner over the own hand. */
export class BottomTips extends Component {
  constructor(text: string, form: keyof typeof forms, position: Pair) {
    super({ position });
    const { image, size, look } = forms[form];
    this.addChild(new VisibleSpriteComponent(image, { size }), new VisibleTextComponent(text, look));
    this.isVisible = false;
  }
}

/** Shows that a whole row of cards can be chosen with one swipe. */
export class DragTips extends Component {
  constructor(position: Pair) {
    super({ position });
    const speech = new VisibleSpriteComponent(bubble, { size: [420, 95], position: [110, 124] });
    speech.addChild(
      new VisibleTextComponent(
        '滑动可快速选中所需牌',
        { size: 38, color: '#E5E5E5', weight: 300 },
        { position: [210, 60] },
      ),
    );
    const pointing = new VisibleSpriteComponent(hand, { size: [123, 124] });
    pointing.addChild(speech);
    this.addChild(pointing);
    this.isVisible = false;
  }
}

/** A notice in the middle of the table. It goes after two seconds, or when the app leaves the foreground. */
export class HandGrabbedCardTips extends Component {
  constructor(game: BaseGame, text: string) {
    // With real cards, the middle already says what the table is waiting for.
    super({ position: [0, game.gameModel.isHandGrabbedCard ? -190 : -100] });
    this.addChild(new VisibleRoundedRectTextFitComponent(text, 133, { anchor: centre }));
    let shown = 0;
    game.onFrame(this, (seconds) => {
      shown += seconds; // all the time in the background counts, too
      if (shown > 2) this.destroy({ children: true });
      return true;
    });
  }
}

/** A hand that taps three times on the ready button and goes. */
export class ReadyTips extends Component {
  constructor(game: BaseGame, position: Pair) {
    super({ position });
    const pointing = new VisibleSpriteComponent(hand, { size: [123, 124] });
    this.addChild(pointing);
    const taps = new Movement(pointing, [
      ...[0.8, 1, 0.8, 1, 0.8].map((scale) => ({ scale, seconds: 0.3, ease: easeOut })),
      { scale: 1, seconds: 0.3, ease: bounceInOut },
    ]);
    game.onFrame(this, (seconds) => {
      if (!taps.update(seconds)) this.destroy({ children: true });
      return true;
    });
  }
}

/** What the table is waiting for, in large letters. */
export class WaitTips extends Component {
  private readonly mTextCom = new VisibleTextComponent(
    '等待参赛者加入...',
    { size: 80, color: gold, weight: 700 },
    { position: [0, -3] },
  );

  constructor(position: Pair) {
    super({ position });
    this.addChild(new VisibleSpriteComponent(shallow, { size: [972, 134] }), this.mTextCom);
    this.isVisible = false;
  }

  setContentText(text: string): void {
    this.mTextCom.text = text;
  }
}
