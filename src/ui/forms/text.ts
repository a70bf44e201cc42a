import { byteLengthLimit, characters, firstCharacters } from '../../common/format.ts';
import { Holder } from '../../state/holder.ts';

/** The text of a field, for whoever reads or changes it from outside. */
export class KtTextController extends Holder<KtTextController> {
  constructor(public text = '') {
    super();
  }

  setText = (text: string): void => {
    if (text !== this.text) this.set({ text });
  };
}

export type TextLimits = {
  /** In characters as people count them: what is typed or pasted beyond it doesn't go in. */
  maxLength?: number;
  /** In bytes of GBK, in place of `maxLength`: the text is cut at its end. */
  maxByteLength?: number;
  /** Each takes a text and answers what may stay of it. */
  inputFormatters?: ((text: string) => string)[];
  /** For a code of so many digits: one that comes whole, from the keyboard or the clipboard, replaces what stands there. */
  codeLength?: number;
};

/** What stays of a text that was just changed at the caret, and where the caret is then. */
export function limitText(
  text: string,
  { codeLength, maxByteLength, ...limits }: TextLimits,
  { caret = text.length, before = '' } = {},
): { text: string; caret: number } {
  const code = codeLength && digitsOnly(addedTo(before, text, caret)).slice(0, codeLength);
  if (code && code.length === codeLength) return { text: code, caret: codeLength };

  const { maxLength = codeLength, inputFormatters = codeLength ? [digitsOnly] : [] } = limits;
  const format = (part: string) => inputFormatters.reduce((rest, formatter) => formatter(rest), part);
  const formatted = format(text);
  const end = Math.min(format(text.slice(0, caret)).length, formatted.length);
  if (maxByteLength !== undefined) {
    const fitting = byteLengthLimit(formatted, maxByteLength);
    return { text: fitting, caret: Math.min(end, fitting.length) };
  }
  if (maxLength === undefined) return { text: formatted, caret: end };
  // A text from before there was this limit loses nothing to it, and gets no longer.
  const most = Math.max(maxLength, characters(before).length);
  if (characters(formatted).length <= most) return { text: formatted, caret: end };
  const after = formatted.slice(end);
  const fitting = firstCharacters(formatted.slice(0, end), Math.max(0, most - characters(after).length));
  return { text: firstCharacters(fitting + after, most), caret: fitting.length };
}

/** What now stands before the caret and didn't before. */
function addedTo(before: string, text: string, caret: number): string {
  const after = text.slice(caret);
  const old = before.endsWith(after) ? before.slice(0, before.length - after.length) : before;
  let start = 0;
  while (start < caret && text[start] === old[start]) start++;
  return text.slice(start, caret);
}

export const digitsOnly = (text: string) => text.replace(/\D/g, '');

/** A phone number as the contacts write it, "+86 138-0000-0001", without all that isn't dialled at home. */
export const phoneDigits = (text: string, areaCode = '86') => digitsOnly(text.replace(`+${areaCode}`, ''));

/** What is looked for with a text. Keyboards put a blank after each word, and the contacts more into a phone number. */
export const keywordOf = (text: string) => (/^[+\d\s()-]{12,}$/.test(text.trim()) ? phoneDigits(text) : text.trim());
