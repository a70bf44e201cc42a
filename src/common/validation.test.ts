/*
 * Tries the input rules at their edges: each table pairs a text with whether the pattern takes it,
 * and the last test covers how several rules are checked together.
 */
import { expect, test } from 'vitest';
import { ValidatePatterns, ValidateUtil } from './validation.ts';

test.each([
  ['张', false],
  ['张三丰', true],
  ['Zhang3', true],
  ['张 三', false],
  ['zhang_3', false],
  ['a'.repeat(16), true],
  ['a'.repeat(17), false],
])('nickname %s: %s', (text, valid) => {
  expect(ValidatePatterns.isValidNickName(text)[0]).toBe(valid);
});

// The first five are of one kind each; `]`, `-`, `^` and the backslash would break the character
// class if unescaped there.
test.each([
  ['abcdef', false],
  ['123456', false],
  ['______', false],
  ['-]["\\^', false],
  ['!-]["^', false],
  ['abc123', true],
  ['abc-]"', true],
  ['12345[', true],
  ['abc12', false],
  ['abcdef1234567', false],
  ['abc 123', false],
  ['abc123掼', false],
  ['abc12/', false],
])('password %s: %s', (text, valid) => {
  expect(ValidatePatterns.isValidPassword(text)[0]).toBe(valid);
});

// Order decides: the null time fails too but comes later.
test('the first thing that is missing is told', () => {
  const { isNotEmpty } = ValidatePatterns;
  const rules = [isNotEmpty('x', 'title'), isNotEmpty([], 'rounds'), isNotEmpty(null, 'time')];
  expect(ValidateUtil.check(rules)).toBe('rounds');
  expect(ValidateUtil.check([isNotEmpty([0], 'rounds')])).toBe('');
});
