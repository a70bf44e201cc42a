/*
 * Pins down how numbers and texts are cut, rounded and split for display, mostly at the edges
 * where floating point, signs or wide characters would give a wrong result.
 */
import { expect, test } from 'vitest';
import {
  byteLengthLimit,
  extractTextData,
  formatPercentage,
  formatSignedSmartDecimal,
  formatSmartTruncatedDecimal,
  numberToChinese,
} from './format.ts';

// 0.00000015 turns into the text "1.5e-7", which cutting decimals would spoil, so values below
// 0.01 must be caught earlier.
test.each([
  [1.15, '1.15'], // 1.15 * 100 is a little less than 115
  [8.2, '8.2'],
  [4.35, '4.35'],
  [2.999, '2.99'],
  [-3.456, '-3.45'],
  [0.1 + 0.2, '0.3'],
  [10.001, '10'],
  [1.05, '1.05'],
  [0.019, '0.01'],
  [0.00000015, '0'],
  [-0.001, '-0'],
  [100, '100'],
  [3.0, '3'],
  [null, '0'],
])('%d is shown as %s', (value, text) => {
  expect(formatSmartTruncatedDecimal(value)).toBe(text);
});

test('only a gain bears a sign of its own', () => {
  expect([2.5, 0, -2.5, null].map(formatSignedSmartDecimal)).toEqual(['+2.5', '0', '-2.5', '0']);
});

// `Math.round` takes -1234.5 to -1234; only with the sign set aside do both directions give 12.35.
test.each([
  [0.12345, '12.35%'],
  [-0.12345, '-12.35%'],
  [0.5, '50.00%'],
  [0.00005, '0.01%'],
  [null, '0.00%'],
])('%d is %s', (fraction, text) => {
  expect(formatPercentage(fraction)).toBe(text);
});

test('rounds in Chinese', () => {
  expect([0, 9, 10, 11, 20, 21, 99].map(numberToChinese)).toEqual([
    '零',
    '九',
    '十',
    '十一',
    '二十',
    '二十一',
    '九十九',
  ]);
  expect(() => numberToChinese(100)).toThrow('仅支持0-99的数字');
});

// Each Chinese character takes two bytes: the third would make six, so a limit of five keeps two.
test.each([
  ['掼蛋牌', 5, '掼蛋'],
  ['掼蛋牌', 6, '掼蛋牌'],
  ['a掼b', 3, 'a掼'],
  ['掼蛋牌', 0, ''],
  ['ab😀', 3, 'ab'], // never half a character
])('%s in %i bytes: %s', (text, max, cut) => {
  expect(byteLengthLimit(text, max)).toBe(cut);
});

test.each([
  ['获得冠军3/10次', '获得冠军 [3] /10 次'],
  ['1/2/3', '[1] /2 /3'],
  ['没有', '没有'],
  ['', ''],
])('%s is shown as %s', (text, pieces) => {
  const shown = extractTextData(text).map(({ isLight, text: piece }) => (isLight ? `[${piece}]` : piece));
  expect(shown.join(' ')).toBe(pieces);
});
