import { fontStringFromTextStyle, TextStyle } from 'pixi.js';

export type TextLook = {
  size: number;
  /** As "#D5C56D". */
  color?: string;
  weight?: 300 | 400 | 500 | 700;
  /** Between the middles of two lines. */
  lineHeight?: number;
};

export const gold = '#D5C56D';

const family = 'Noto Sans SC Variable';
const styles = new Map<string, TextStyle>();

/** Texts that look alike share one style, and those that also say the same share one picture. */
export function textStyle({ size, color = '#FFFFFF', weight = 400, lineHeight }: TextLook): TextStyle {
  const key = [size, color, weight, lineHeight].join();
  const known = styles.get(key);
  if (known) return known;
  const style = new TextStyle({
    fontFamily: [family, 'PingFang SC', 'Noto Sans CJK SC', 'sans-serif'],
    fontSize: size,
    fontWeight: `${weight}`,
    fill: color,
    align: 'center',
    lineHeight,
  });
  styles.set(key, style);
  return style;
}

/** Writes lines on a canvas as the table writes them, around their middle. */
export function write(context: CanvasRenderingContext2D, text: string, look: TextLook, x: number, y: number): void {
  const { color = '#FFFFFF', lineHeight = look.size } = look;
  context.font = fontStringFromTextStyle(textStyle(look));
  context.fillStyle = color;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  const lines = text.split('\n');
  lines.forEach((line, i) => {
    context.fillText(line, x, y + (i - (lines.length - 1) / 2) * lineHeight);
  });
}

/**
 * For a table that closes: a style knows all texts that ever used it, and through them their whole table. The styles stay.
 * PixiJS keeps those of the last thousand texts that it has measured, so new ones for each table would only pile up.
 */
export function forgetTexts(): void {
  for (const style of styles.values()) style.removeAllListeners();
}

const there = new Set<string>();

/** The font comes in slices: each letter has to be asked for before it can be drawn. */
export async function loadGlyphs(text: string): Promise<void> {
  await import('@fontsource-variable/noto-sans-sc/wght.css');
  await document.fonts.load(`20px "${family}"`, text).catch(() => []); // then the phone's own font has to do
  for (const letter of text) there.add(letter);
}

/** At once where all letters have come. */
export function afterGlyphs(text: string, run: () => void): void {
  const missing = [...text].filter((letter) => !there.has(letter)).join('');
  if (missing) void loadGlyphs(missing).then(run);
  else run();
}
