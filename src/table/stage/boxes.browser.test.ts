import { CanvasTextMetrics } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { measure, VisibleEllipsisTextComponent } from './boxes.ts';

const look = { size: 40 };

test.each([
  ['a name', '南风知意', 4],
  ['nothing', '', 0],
  ['a very long title', '掼'.repeat(3000), 12],
  ['a row of emoji', '😀'.repeat(50), undefined],
])('%s is written as far as it fits, and quickly found', (_, text, letters) => {
  const measured = vi.spyOn(CanvasTextMetrics, 'measureText').mockClear();
  const line = new VisibleEllipsisTextComponent({}, 520, look);
  line.text = text;
  // Counted before the test measures anything itself: 3000 letters take one try of the whole and
  // at most 12 halvings.
  expect(measured.mock.calls.length).toBeLessThan(20);

  // Spreading splits by code points, so an emoji counts as one.
  const shown = [...line.text.replace('...', '')];
  if (letters !== undefined) expect(shown).toHaveLength(letters);
  if (line.text === text) return;
  const cut = (count: number) => `${[...text].slice(0, count).join('')}...`;
  expect(line.text).toBe(cut(shown.length));
  expect(measure(cut(shown.length), look)).toBeLessThanOrEqual(520);
  expect(measure(cut(shown.length + 1), look)).toBeGreaterThan(520);
});
