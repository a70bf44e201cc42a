import { CanvasTextMetrics, Sprite } from 'pixi.js';
import { Component, type Pair, type Place, topLeft, VisibleTextComponent } from './components.ts';
import { drawn } from './pictures.ts';
import { gold, type TextLook, textStyle } from './text.ts';

/** Colours are written as in CSS; the last two digits of eight are the opacity. */
const transparent = '#00000000';

/** A filled box with round corners and an outline. */
export class VisibleRoundedRectComponent extends Component {
  private view?: Sprite;

  constructor(
    private fill: string,
    place: Place & { size: Pair },
    private readonly radius = 0,
    private outline = transparent,
  ) {
    super({ anchor: topLeft, ...place });
    this.draw();
  }

  set color(color: string) {
    if (color === this.fill) return;
    this.fill = color;
    this.draw();
  }

  set borderColor(color: string) {
    if (color === this.outline) return;
    this.outline = color;
    this.draw();
  }

  override get size(): Pair {
    return super.size;
  }

  override set size(size: Pair) {
    const [width, height] = this.size ?? [0, 0];
    super.size = size;
    if (this.view && (width !== size[0] || height !== size[1])) this.draw();
  }

  override destroy(): void {
    this.view?.texture.destroy(true);
    super.destroy({ children: true });
  }

  private draw(): void {
    const [width, height] = this.size;
    if (!width || !height) return;
    const former = this.view?.texture;
    const box = drawn(width, height, (context) => {
      context.beginPath();
      context.roundRect(1, 1, width - 2, height - 2, Math.max(0, this.radius - 1));
      context.fillStyle = this.fill;
      context.fill();
      context.lineWidth = 2;
      context.strokeStyle = this.outline;
      context.stroke();
    });
    if (this.view) this.view.texture = box;
    else this.view = this.addChildAt(new Sprite(box), 0);
    former?.destroy(true);
  }
}

/** A box with one line of text in its middle. */
export class VisibleRoundedRectTextComponent extends Component {
  private readonly ground: VisibleRoundedRectComponent;
  private readonly words: VisibleTextComponent;

  constructor(
    place: Place & { size: Pair },
    { color = '#1A54AB', radius = 10, text = '东', look = { size: 40, color: '#E5E5E5' } as TextLook } = {},
  ) {
    super({ anchor: topLeft, ...place });
    const [width, height] = this.size;
    this.ground = new VisibleRoundedRectComponent(color, { size: this.size }, radius);
    this.words = new VisibleTextComponent(text, look, { position: [width / 2, height / 2] });
    this.addChild(this.ground, this.words);
  }

  set text(text: string) {
    this.words.text = text;
  }

  set color(color: string) {
    this.ground.color = color;
  }
}

const noticeLook: TextLook = { size: 52, color: gold };

/** The same, as wide as its text needs. */
export class VisibleRoundedRectTextFitComponent extends VisibleRoundedRectTextComponent {
  constructor(text: string, height: number, place: Omit<Place, 'size'> = {}) {
    const width = measure(text, noticeLook) + 80;
    super({ ...place, size: [width, height] }, { color: '#0000007D', radius: 20, text, look: noticeLook });
  }
}

/** One line of text that ends in "..." where it would be too wide. */
export class VisibleEllipsisTextComponent extends VisibleTextComponent {
  constructor(
    place: Omit<Place, 'size'>,
    private readonly maxWidth = 200,
    private readonly textLook: TextLook = { size: 30, color: '#C3C2C2', weight: 300 },
  ) {
    super('', textLook, place);
  }

  override get text(): string {
    return super.text;
  }

  override set text(text: string) {
    // The base class begins without words, when the width isn't known yet.
    super.text = text && shorten(text, (line) => measure(line, this.textLook) <= this.maxWidth);
  }
}

/** The longest beginning that fits is found by halving: to measure takes its time, and a text can be very long. */
function shorten(text: string, fits: (line: string) => boolean): string {
  if (fits(text)) return text;
  const letters = [...text];
  const cut = (count: number) => `${letters.slice(0, count).join('')}...`;
  let [fitting, tooMany] = [0, letters.length];
  while (tooMany - fitting > 1) {
    const middle = Math.floor((fitting + tooMany) / 2);
    if (fits(cut(middle))) fitting = middle;
    else tooMany = middle;
  }
  return cut(fitting);
}

export const measure = (text: string, look: TextLook): number =>
  CanvasTextMetrics.measureText(text || ' ', textStyle(look)).width;
