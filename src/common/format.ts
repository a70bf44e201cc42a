/** At most two decimals, cut and not rounded, without zeros at the end. It works on the text, as 1.15 * 100 is 114.99…9. */
export function formatSmartTruncatedDecimal(value: number | null | undefined): string {
  if (!value) return '0';
  if (Number.isInteger(value)) return String(value);
  if (Math.abs(value) < 0.01) return value < 0 ? '-0' : '0';
  return String(value)
    .replace(/(\.\d\d)\d+$/, '$1')
    .replace(/\.?0+$/, '');
}

export const formatSignedSmartDecimal = (value: number | null | undefined) =>
  (value && value > 0 ? '+' : '') + formatSmartTruncatedDecimal(value);

/** A number that may have decimals always shows one: "12.0", "12.5". */
export const formatReal = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : String(value));

/** A fraction as "12.35%", rounded half away from zero. */
export function formatPercentage(fraction: number | null | undefined): string {
  const value = fraction ?? 0;
  return `${((Math.sign(value) * Math.round(Math.abs(value) * 10000)) / 100).toFixed(2)}%`;
}

/** 0 to 99 in Chinese, for rounds and deals. */
export function numberToChinese(number: number): string {
  if (number < 0 || number > 99) throw new RangeError('仅支持0-99的数字');
  const digit = (value: number) => '零一二三四五六七八九'[value];
  if (number < 10) return digit(number);
  const tens = Math.trunc(number / 10);
  return `${tens > 1 ? digit(tens) : ''}十${number % 10 ? digit(number % 10) : ''}`;
}

/** The number of a round as its title says it. Beyond the numerals there are digits. */
export const roundNumber = (round: number) => (round > 99 ? String(round) : numberToChinese(round));

/** The text as people count it: a flag or a family is one character, however many codes it is made of. */
export function characters(text: string): string[] {
  segmenter ??= new Intl.Segmenter(); // takes its time, and the app's start needs none
  return Array.from(segmenter.segment(text), ({ segment }) => segment);
}
let segmenter: Intl.Segmenter | undefined;

export const firstCharacters = (text: string, count: number): string => characters(text).slice(0, count).join('');

/** The longest beginning that fits into so many bytes of GBK, where all but ASCII takes two. Characters stay whole. */
export function byteLengthLimit(text: string, max: number): string {
  let bytes = 0;
  let fitting = '';
  for (const character of characters(text)) {
    for (const code of character) bytes += code <= '\x7f' ? 1 : 2;
    if (bytes > max) break;
    fitting += character;
  }
  return fitting;
}

export type TextPiece = { isLight: boolean; text: string };

/** Splits around counts like "3/10", whose first number is shown highlighted. */
export function extractTextData(text: string): TextPiece[] {
  const pieces: TextPiece[] = [];
  let end = 0;
  for (const { 0: count, 1: reached, 2: goal, index } of text.matchAll(/(\d+)\/(\d+)/g)) {
    if (index > end) pieces.push({ isLight: false, text: text.slice(end, index) });
    pieces.push({ isLight: true, text: reached }, { isLight: false, text: `/${goal}` });
    end = index + count.length;
  }
  if (end < text.length || !pieces.length) pieces.push({ isLight: false, text: text.slice(end) });
  return pieces;
}

/** Up to six digits; not for secrets. */
export const createRandomNum = () => Math.floor(Math.random() * 1_000_000);
