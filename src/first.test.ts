/*
 * Guards the plain inline script of the start page against syntax newer than ES2015.
 */
import { readFileSync } from 'node:fs';
import { transformWithOxc } from 'vite';
import { expect, test } from 'vitest';

test('browsers that are too old for the app can read what sends them to their own page', async () => {
  const [, script] = readFileSync('index.html', 'utf8').match(/<script>(.*?)<\/script>/s)!;
  const written = async (target: string) => (await transformWithOxc(script, 'inline.js', { target })).code;
  expect(script).toContain('old_browser.html');
  // Syntax such as `?.` would be rewritten for es2015 only, and the texts would differ.
  expect(await written('es2015')).toBe(await written('esnext'));
});
