import type { Texture } from 'pixi.js';
import { type Pair, VisibleSpriteButtonComponent, VisibleTextComponent } from '../stage/components.ts';
import type { TextLook } from '../stage/text.ts';

/** A large button of the table, with its label a little above the middle. It begins hidden. */
export class ActionButton extends VisibleSpriteButtonComponent {
  readonly caption: VisibleTextComponent;

  constructor(
    sprite: Texture,
    text: string,
    onPressed: () => void,
    { size, position, look, raise }: { size: Pair; position: Pair; look: TextLook; raise: number },
  ) {
    super(sprite, onPressed, { size, position });
    this.label = text;
    this.caption = new VisibleTextComponent(text, look, { position: [size[0] / 2, size[1] / 2 - raise] });
    this.addChild(this.caption);
    this.isVisible = false;
  }
}
