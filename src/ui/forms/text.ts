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
};

/** What stays of a text that was just changed at the caret, and where the caret is then. */
export function limitText(
  text: string,
  { maxLength, maxByteLength, inputFormatters = [] }: TextLimits,
  caret = text.length,
): { text: string; caret: number } {
  const format = (part: string) => inputFormatters.reduce((rest, formatter) => formatter(rest), part);
  const formatted = format(text);
  const end = Math.min(format(text.slice(0, caret)).length, formatted.length);
  if (maxByteLength !== undefined) {
    const fitting = byteLengthLimit(formatted, maxByteLength);
    return { text: fitting, caret: Math.min(end, fitting.length) };
  }
  if (maxLength === undefined || characters(formatted).length <= maxLength) return { text: formatted, caret: end };
  const after = formatted.slice(end);
  const before = firstCharacters(formatted.slice(0, end), Math.max(0, maxLength - characters(after).length));
  return { text: firstCharacters(before + after, maxLength), caret: before.length };
}

export const digitsOnly = (text: string) => text.replace(/\D/g, '');
