/*
 * Runs `limitText` and `keywordOf` over tables of cases. A caret is written into the texts as "|";
 * `limited` takes it out, passes its position on and puts it back into the result, so that a row
 * checks text and caret at once. The first table starts from an empty field, the second from an
 * earlier text, which decides what counts as newly added.
 */
import { expect, test } from 'vitest';
import { digitsOnly, keywordOf, limitText, phoneDigits, type TextLimits } from './text.ts';

/** "|" is the caret, right behind what was typed or pasted. */
test.each<[string, TextLimits, string]>([
  ['一二三四五|', { maxByteLength: 8 }, '一二三四|'],
  ['ab一二|', { maxByteLength: 6 }, 'ab一二|'],
  ['一新|二三四', { maxByteLength: 8 }, '一新|二三'],
  ['一二三😀|', { maxByteLength: 7 }, '一二三|'],
  ['一二三四|', { maxByteLength: 8, maxLength: 2 }, '一二三四|'],
  ['12345678|', { maxLength: 6 }, '123456|'],
  ['12x|3456', { maxLength: 6 }, '12|3456'],
  ['ab😀|c', { maxLength: 3 }, 'ab|c'],
  ['👨‍👩‍👧‍👦👨‍👩‍👧‍👦🇨🇳|👍🏽', { maxLength: 3 }, '👨‍👩‍👧‍👦👨‍👩‍👧‍👦|👍🏽'],
  ['一二👨‍👩‍👧‍👦|', { maxByteLength: 8 }, '一二|'],
  ['138 0013-8000|', { inputFormatters: [digitsOnly], maxLength: 11 }, '13800138000|'],
  ['1 2|34', { inputFormatters: [digitsOnly] }, '12|34'],
  ['+86 138-0000-0001|', { inputFormatters: [phoneDigits], maxLength: 11 }, '13800000001|'],
])('%s within %o becomes %s', (typed, limits, expected) => {
  // In "12x|3456" the x goes for want of room, not for being no digit: four of six characters
  // stand behind the caret, which leaves two before it.
  expect(limited(typed, limits)).toBe(expected);
});

test.each<[string, string, TextLimits, string]>([
  // Longer than today's limit: touched, added to, cut, and written anew
  ['一二三四五六', '一二三四|五六', { maxLength: 4 }, '一二三四|五六'],
  ['一二三四五六', '一二新|三四五六', { maxLength: 4 }, '一二|三四五六'],
  ['一二三四五六', '一二|四五六', { maxLength: 4 }, '一二|四五六'],
  ['一二三四五六', '新的五个字|', { maxLength: 4 }, '新的五个字|'],
  ['一二三四', '一二三四五|', { maxLength: 4 }, '一二三四|'],
  // A whole code, wherever the caret stands
  ['49', '49492544|', { codeLength: 6 }, '492544|'],
  ['49', '492544|49', { codeLength: 6 }, '492544|'],
  ['49', '492544|', { codeLength: 6 }, '492544|'],
  ['654321', '654321492544|', { codeLength: 6 }, '492544|'],
  ['654321', '492544|', { codeLength: 6 }, '492544|'],
  ['12', '12验证码492544，5分钟内有效|', { codeLength: 6 }, '492544|'],
  // Digit by digit
  ['4925', '49254|', { codeLength: 6 }, '49254|'],
  ['492544', '4925447|', { codeLength: 6 }, '492544|'],
  ['492544', '49254|', { codeLength: 6 }, '49254|'],
  ['12', '12345|', { codeLength: 6 }, '12345|'],
])('%s, changed to %s within %o, becomes %s', (before, typed, limits, expected) => {
  // From "49" to "49492544|" the shared start is skipped, so 492544 counts as added: a whole code,
  // which replaces everything. "4925447|" adds only the 7 and is cut to six digits.
  expect(limited(typed, limits, before)).toBe(expected);
});

function limited(typed: string, limits: TextLimits, before?: string): string {
  const { text, caret } = limitText(typed.replace('|', ''), limits, { caret: typed.indexOf('|'), before });
  return `${text.slice(0, caret)}|${text.slice(caret)}`;
}

// Only twelve or more characters of digits, blanks and phone signs are read as a phone number.
// "2026-2027" has nine and keeps its hyphen.
test.each([
  ['Tom ', 'Tom'],
  [' Tom Smith ', 'Tom Smith'],
  ['138 0000 0001', '13800000001'],
  ['+8613800000001', '13800000001'],
  ['138-0000-0001 ', '13800000001'],
  ['10002 ', '10002'],
  ['2026-2027', '2026-2027'],
  [' ', ''],
])('"%s" looks for "%s"', (typed, keyword) => {
  expect(keywordOf(typed)).toBe(keyword);
});
