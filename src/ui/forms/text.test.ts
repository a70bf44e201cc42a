import { expect, test } from 'vitest';
import { digitsOnly, limitText, type TextLimits } from './text.ts';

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
])('%s within %o becomes %s', (typed, limits, expected) => {
  const { text, caret } = limitText(typed.replace('|', ''), limits, typed.indexOf('|'));
  expect(`${text.slice(0, caret)}|${text.slice(caret)}`).toBe(expected);
});
