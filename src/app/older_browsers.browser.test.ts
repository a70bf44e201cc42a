/*
 * Paints the same boxes with the browser's own roundRect and with the substitute, and compares how
 * much of each pixel they cover.
 */
import { expect, test } from 'vitest';

const canvas = CanvasRenderingContext2D.prototype;
const { roundRect: real } = canvas;
// The substitute is only added where the name is missing, so the browser's own is set aside and
// deleted first. A static import would run before that and add nothing here.
Reflect.deleteProperty(canvas, 'roundRect');
await import('./older_browsers.ts');
const { roundRect: standIn } = canvas;

type Box = [x: number, y: number, width: number, height: number, radius: number];

/** How much of each pixel is covered, in quarters: the edge of a curve is never quite the same. */
function drawn(roundRect: typeof real, box: Box): number[] {
  const context = document.createElement('canvas').getContext('2d')!;
  context.beginPath();
  roundRect.call(context, ...box);
  context.fill();
  return [...context.getImageData(0, 0, 20, 20).data]
    .filter((_, i) => i % 4 === 3)
    .map((alpha) => Math.round(alpha / 64));
}

test.each<[string, Box]>([
  ['a card', [2, 3, 12, 16, 4]],
  ['a radius that is too large', [2, 3, 12, 16, 40]],
  ['a line that its outline leaves no room', [8, 2, -1, 16, 3]],
  ['nothing at all', [8, 2, 0, 16, 3]],
])('%s is drawn as in newer browsers', (_, box) => {
  expect(drawn(standIn, box)).toEqual(drawn(real, box));
});
