import { CanvasTextMetrics, fontStringFromTextStyle, Rectangle, type TextStyle, Texture } from 'pixi.js';
import { drawn, wholePixels } from './pictures.ts';

const known = new Map<TextStyle, Texture[]>();

/** For a table that closes: the next one may be of another size. */
export const forgetDigits = () => known.clear();

/** The ten digits as a style writes them, all in one picture. */
export function digitsOf(style: TextStyle): Texture[] {
  const before = known.get(style);
  if (before) return before;
  const { width, height, fontProperties } = CanvasTextMetrics.measureText('0', style); // all are as wide
  const cell = wholePixels(width);
  const { source } = drawn(10 * cell, height, (context) => {
    context.font = fontStringFromTextStyle(style);
    context.fillStyle = String(style.fill);
    for (let digit = 0; digit < 10; digit++) context.fillText(String(digit), digit * cell, fontProperties.ascent);
  });
  const digits = Array.from(
    { length: 10 },
    (_, digit) => new Texture({ source, frame: new Rectangle(digit * cell, 0, cell, height) }),
  );
  known.set(style, digits);
  return digits;
}
