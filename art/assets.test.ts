import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

test('every picture, sound and data file that the code names is there', () => {
  const missing = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(tsx?|css)$/.test(file))
    .flatMap((file) =>
      // a template with ${…} names a whole set and is left to the code that fills it
      [...readFileSync(`src/${file}`, 'utf8').matchAll(/["'`(]\/?(assets\/[^"'`()$]+\.\w+)["'`)]/g)]
        .filter(([, path]) => !existsSync(`public/${path}`))
        .map(([, path]) => `${path} (${file})`),
    );
  expect(missing).toEqual([]);
});
