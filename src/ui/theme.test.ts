/*
 * Collects the six-digit colours that the theme file defines and fails with a list of the style
 * and component files that write one out again.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

test('a colour that has a name in the theme is called by it', () => {
  const named = [...readFileSync('src/ui/theme.css', 'utf8').matchAll(/: (#\w{6});/g)].map(([, colour]) => colour);
  // Looks for the short form too: `#aabbcc` is also searched as `#abc`, while `#a1b2c3` has none
  // and stays as it is.
  const written = named.flatMap((colour) => [colour, colour.replace(/^#(.)\1(.)\2(.)\3$/, '#$1$2$3')]);
  const repeated = readdirSync('src', { recursive: true, encoding: 'utf8' })
    // The table's canvas knows no names.
    .filter((file) => /\.(tsx|css)$/.test(file) && !/theme\.css$|\.test\.|^table\/(world|entities)/.test(file))
    .flatMap((file) =>
      [...readFileSync(`src/${file}`, 'utf8').matchAll(/#\w+\b/g)]
        .filter(([colour]) => written.includes(colour.toLowerCase()))
        .map(([colour]) => `${colour} (${file})`),
    );
  expect(repeated).toEqual([]);
});
