import { Color, Container, Sprite, Text, Texture } from 'pixi.js';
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

/** A button with a picture for each of its two states. It acts when the finger leaves it. */
export class VisibleSpriteButtonComponent extends Component implements Touchable {
  private readonly view: VisibleSpriteComponent;

  constructor(
    private up: Texture,
    private down: Texture,
    private readonly onPressed: () => void,
    place: Place & { size: Pair },
  ) {
    super(place);
    const [width, height] = this.size;
    this.view = new VisibleSpriteComponent(up, { size: this.size, position: [width / 2, height / 2] });
    this.addChild(this.view);
  }

  get sprite(): Texture {
    return this.up;
  }

  /** One picture for both states. */
  set sprite(sprite: Texture) {
    this.up = sprite;
    this.down = sprite;
    this.view.sprite = sprite;
  }

  touchDown(): void {
    this.press(true);
  }

  touchUp(): void {
    this.press(false);
    this.onPressed();
  }

  touchCancel(): void {
    this.press(false);
  }

  /** One and the same picture for both states shows by its size that the finger lies on it. */
  private press(pressed: boolean) {
    this.view.sprite = pressed ? this.down : this.up;
    this.view.scale.set(pressed && this.up === this.down ? 0.96 : 1);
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
  private words = '';

  constructor(text: string, look: TextLook, { position, anchor = centre }: Omit<Place, 'size'> = {}) {
    super({ position });
    this.view = new Text({
      text: '',
      style: textStyle(look),
      anchor: { x: anchor[0], y: anchor[1] },
      roundPixels: true,
    });
    this.addChild(this.view);
    this.text = text;
  }

  get text(): string {
    return this.words;
  }

  set text(text: string) {
    if (text === this.words) return;
    this.words = text;
    afterGlyphs(text, () => {
      if (!this.destroyed && this.words === text) this.view.text = text;
    });
  }
}
