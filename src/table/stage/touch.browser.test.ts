/*
 * Fires synthetic pointer events at a real canvas and checks whether `recogniseTouches` hands them
 * to a component or to the ground. The canvas sits in the corner of the window and `toWorld`
 * changes nothing, so the numbers in a test are screen pixels and world units at once. The tests
 * share one canvas, and each gets a fresh world.
 */
import { Texture } from 'pixi.js';
import { beforeEach, expect, test, vi } from 'vitest';
import {
  Component,
  VisibleButtonComponent,
  VisibleComponent,
  VisibleSpriteButtonComponent,
  VisibleSpriteComponent,
} from './components.ts';
import { type Ground, recogniseTouches } from './touch.ts';

const canvas = document.createElement('canvas');
canvas.style.cssText = 'position: fixed; inset: 0; width: 300px; height: 300px';
document.body.append(canvas);

const size = [100, 100] as const;
let world: Component & Ground;
/**
 * Does nothing at first, so that `beforeEach` can call it before any listener exists.
 */
let stop = () => {};

beforeEach(() => {
  // The old listeners read the same `world` variable: left attached, they would act on the new
  // world too, and one tap would count twice.
  stop();
  world = Object.assign(new Component(), {
    onTapDown: vi.fn(),
    onDragStart: vi.fn(),
    onDragUpdate: vi.fn(),
    onDragEnd: vi.fn(),
  });
  stop = recogniseTouches(
    canvas,
    () => world,
    (x, y) => ({ x, y }),
  );
});

const touch = (type: string, x: number, y: number, pointerId = 1) => {
  // A made-up pointer is not active in the browser, so the real method would throw.
  canvas.setPointerCapture = () => {};
  canvas.dispatchEvent(new PointerEvent(`pointer${type}`, { clientX: x, clientY: y, pointerId, bubbles: true }));
};
const tap = (x = 50, y = 50) => {
  touch('down', x, y);
  touch('up', x, y);
};
/**
 * Centred on its position, it covers 0 to 100 both ways.
 */
const button = (run: () => void) => new VisibleSpriteButtonComponent(Texture.WHITE, run, { size, position: [50, 50] });

test('a sprite button acts when the finger leaves it, a plain one when it comes', () => {
  const [sprite, plain] = [vi.fn(), vi.fn()];
  world.addChild(button(sprite), new VisibleButtonComponent(plain, { size, position: [200, 50] }));
  touch('down', 50, 50);
  // A second pointer id keeps both fingers down at once.
  touch('down', 200, 50, 2);
  expect([sprite, plain].map((run) => run.mock.calls.length)).toEqual([0, 1]);
  touch('up', 50, 50);
  touch('up', 200, 50, 2);
  expect([sprite, plain].map((run) => run.mock.calls.length)).toEqual([1, 1]);
  expect(world.onTapDown).not.toHaveBeenCalled();
});

test('pictures over a button let taps through, and so does what is not drawn', () => {
  const [below, above] = [vi.fn(), vi.fn()];
  const layer = new VisibleComponent();
  layer.addChild(button(above));
  world.addChild(button(below), layer, new VisibleSpriteComponent(Texture.WHITE, { size, position: [50, 50] }));
  tap();
  // The first tap passed the picture and met the button in the layer. Now the search skips the
  // hidden layer with all it holds and finds the lower button.
  layer.isVisible = false;
  tap();
  expect([above, below].map((run) => run.mock.calls.length)).toEqual([1, 1]);
});

test('a shown container shows what was hidden inside; an entity leaves it hidden', () => {
  const [picture, label] = [new VisibleSpriteComponent(Texture.WHITE, { size }), new Component()];
  for (const holder of [new VisibleComponent(), new Component()]) {
    // In the second round this takes both children out of the first holder.
    holder.addChild(picture, label);
    picture.isVisible = false;
    holder.isVisible = false;
    holder.isVisible = true;
    expect(picture.isVisible).toBe(holder instanceof VisibleComponent);
  }
});

test('a finger that moves on drags, whatever it came down on, and taps nothing', () => {
  const run = vi.fn();
  world.addChild(button(run));
  touch('down', 50, 50);
  // Five pixels each way is about 7.1, still within the 10 that a tap may stray. The next move is
  // 40 away and starts the drag, which reports the place of the first touch.
  touch('move', 55, 55);
  expect(world.onDragStart).not.toHaveBeenCalled();
  touch('move', 90, 50);
  touch('up', 90, 50);
  expect(run).not.toHaveBeenCalled();
  expect(world.onDragStart).toHaveBeenCalledWith({ x: 50, y: 50 });
  expect(world.onDragUpdate).toHaveBeenCalledWith({ x: 90, y: 50 });
  expect(world.onDragEnd).toHaveBeenCalledOnce();
});

test('a button that is taken away under the finger does nothing', () => {
  const run = vi.fn();
  const gone = world.addChild(button(run));
  touch('down', 50, 50);
  // The button is hidden, not removed: lifting the finger checks the flags up to the world and
  // then cancels.
  gone.isVisible = false;
  touch('up', 50, 50);
  expect(run).not.toHaveBeenCalled();
});

test('a small button takes a whole finger, but where others are near', () => {
  const [menu, suit] = [vi.fn(), vi.fn()];
  const small = { size: [40, 40] } as const;
  world.addChild(
    new VisibleSpriteButtonComponent(Texture.WHITE, menu, { ...small, position: [80, 80] }),
    new VisibleSpriteButtonComponent(Texture.WHITE, suit, { ...small, reach: [50, 50], position: [220, 80] }),
  );
  // Without a reach, 40 grows to 120, so the menu takes 60 each way from 80: this corner is 55
  // off. The reach of 50 gives the suit button only 25 each way from 220: 190 misses, 198 hits.
  tap(25, 135);
  tap(190, 80);
  expect([menu, suit].map((run) => run.mock.calls.length)).toEqual([1, 0]);
  tap(198, 80);
  expect(suit).toHaveBeenCalledOnce();
});
