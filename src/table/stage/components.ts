import { Color, Container, Sprite, Text, Texture } from 'pixi.js';
import { ahead } from './ahead.ts';
import { digitsOf } from './digits.ts';
import { afterGlyphs, type TextLook, textStyle } from './text.ts';
import type { Touchable } from './touch.ts';

export type Pair = readonly [x: number, y: number];
export const topLeft: Pair = [0, 0];
export const centre: Pair = [0.5, 0.5];
export const leftMiddle: Pair = [0, 0.5];

export type Place = { position?: Pair; size?: Pair; anchor?: Pair };

/**
 * A piece of the table with a visibility flag of its own. Its anchor comes to lie on its position, and what it holds is
 * placed from its top left corner, in units of the world (2400 wide). Without a size, both are its middle.
 */
export class Component extends Container {
  #size: Pair = [0, 0];
  readonly #anchor: Pair;

  constructor({ position = [0, 0], size = [0, 0], anchor = centre }: Place = {}) {
    super();
    this.#anchor = anchor;
    this.position.set(...position);
    this.size = size;
  }

  get isVisible(): boolean {
    return this.visible;
  }

  set isVisible(value: boolean) {
    this.visible = value;
  }

  get size(): Pair {
    return this.#size;
  }

  set size(size: Pair) {
    this.#size = size;
    this.pivot.set(size[0] * this.#anchor[0], size[1] * this.#anchor[1]);
  }
}

/** Hands its flag on to all that it holds: what was hidden inside is shown again with it. */
export class VisibleComponent extends Component {
  constructor(place: Place = {}) {
    super({ anchor: topLeft, ...place });
  }

  override get isVisible(): boolean {
    return super.isVisible;
  }

  override set isVisible(value: boolean) {
    super.isVisible = value;
    for (const child of this.children) if (child instanceof Component) child.isVisible = value;
  }
}

/** A picture. It lets taps through to what lies below. */
export class VisibleSpriteComponent extends VisibleComponent {
  private readonly view: Sprite;

  constructor(sprite: Texture, place: Place & { size: Pair }) {
    super({ anchor: centre, ...place });
    this.view = new Sprite(sprite);
    this.addChild(this.view);
    this.fit();
  }

  get sprite(): Texture {
    return this.view.texture;
  }

  set sprite(sprite: Texture) {
    this.view.texture = sprite;
    this.fit();
  }

  private fit() {
    this.view.setSize(...(this.size as [number, number]));
  }
}

/** A picture to press. It gives way a little under the finger, and acts when the finger leaves it. */
export class VisibleSpriteButtonComponent extends Component implements Touchable {
  readonly reach?: Pair;
  private readonly view: VisibleSpriteComponent;

  constructor(
    sprite: Texture,
    private readonly onPressed: () => void,
    { reach, ...place }: Place & { size: Pair; reach?: Pair },
  ) {
    super(place);
    this.reach = reach;
    const [width, height] = this.size;
    this.view = new VisibleSpriteComponent(sprite, { size: this.size, position: [width / 2, height / 2] });
    this.addChild(this.view);
  }

  set sprite(sprite: Texture) {
    this.view.sprite = sprite;
  }

  touchDown(): void {
    this.scale.set(0.96);
  }

  touchUp(): void {
    this.touchCancel();
    this.onPressed();
  }

  touchCancel(): void {
    this.scale.set(1);
  }
}

/** A place to tap that is not seen. It acts when the finger comes down. */
export class VisibleButtonComponent extends Component implements Touchable {
  constructor(
    private readonly onPressed: () => void,
    place: Place & { size: Pair },
  ) {
    super(place);
  }

  touchDown(): void {
    this.onPressed();
  }
}

/** A coloured ground that can be tapped, for what lies over the whole table. */
export class VisibleBlackOverlayButtonComponent extends VisibleButtonComponent {
  constructor(color: string, onPressed: () => void, place: Place & { size: Pair }) {
    super(onPressed, place);
    const [width, height] = this.size;
    const { alpha } = new Color(color); // a tint has none
    this.addChild(new Sprite({ texture: Texture.WHITE, tint: color, alpha, width, height }));
  }
}

/** Words. They let taps through, and are drawn once their letters have come. */
export class VisibleTextComponent extends Component {
  private readonly view: Text;
  private readonly digits: Sprite[] = [];
  private words = '';

  constructor(text: string, look: TextLook, { position, anchor = centre }: Omit<Place, 'size'> = {}) {
    super({ position });
    this.view = new Text({
      text: '',
      style: textStyle(look),
      anchor: { x: anchor[0], y: anchor[1] },
      roundPixels: true,
      visible: false,
    });
    this.addChild(this.view);
    this.text = text;
    const { style } = this.view;
    if (!text) ahead(({ texture }) => texture.initSource(digitsOf(style)[0].source)); // perhaps a clock
  }

  get text(): string {
    return this.words;
  }

  set text(text: string) {
    if (text === this.words) return;
    this.words = text;
    afterGlyphs(text, () => {
      if (!this.destroyed && this.words === text) this.show();
    });
  }

  private show(): void {
    const { view, words } = this;
    const isNumber = /^\d+$/.test(words);
    this.showDigits(isNumber ? words : '');
    view.visible = !isNumber && words !== '';
    if (!view.visible) return;
    view.text = words;
    ahead(({ canvasText }) => {
      if (view.destroyed) return;
      canvasText.getManagedTexture(view);
      const key = view.styleKey; // pictures of words are counted: each one taken is to be given back
      view.once('destroyed', () => canvasText.decreaseReferenceCount(key));
    });
  }

  /** Clocks and counts change all the time. Their numbers are put together from digits that are drawn only once. */
  private showDigits(number: string): void {
    const textures = [...number].map((digit) => digitsOf(this.view.style)[Number(digit)]);
    const { x: anchorX, y: anchorY } = this.view.anchor;
    let x = -anchorX * textures.reduce((sum, { width }) => sum + width, 0);
    for (const [i, texture] of textures.entries()) {
      this.digits[i] ??= this.addChild(new Sprite({ anchor: { x: 0, y: anchorY }, roundPixels: true }));
      this.digits[i].texture = texture;
      this.digits[i].x = x;
      x += texture.width;
    }
    this.digits.forEach((digit, i) => {
      digit.visible = i < textures.length;
    });
  }
}
