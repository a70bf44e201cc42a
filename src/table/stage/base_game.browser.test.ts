/*
 * Runs a real game in a browser, makes its renderer throw, and checks that drawing pauses after a
 * failure and recovers by itself.
 */
import { Container, type WebGLRenderer } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { fakePlatform } from '../../platform/fake.ts';
import { BaseGame } from './base_game.ts';

declare const __PIXI_RENDERER__: WebGLRenderer;

class Game extends BaseGame {
  protected override build(): void {
    this.show(new Container());
  }
}

test('a picture that can’t be drawn is reported once a second, however much moves, and comes once it can', async () => {
  fakePlatform();
  const host = document.body.appendChild(document.createElement('div'));
  host.style.cssText = 'width: 360px; height: 160px';
  const game = new Game({ entry: { result: new Promise(() => {}) } } as never, host, true);
  await game.load();
  // The size observer renders directly, without survives around it, so its first call should be
  // over before render starts to throw.
  await new Promise((resolve) => setTimeout(resolve, 100)); // the host has told its size
  const report = vi.spyOn(window, 'reportError').mockReturnValue();
  const renderer = __PIXI_RENDERER__;
  const { render } = renderer;
  renderer.render = (...stage: unknown[]) => {
    Reflect.apply(render, renderer, stage);
    throw new Error('broken');
  };
  const world = game.world!;
  game.onFrame(world, () => {
    world.x++;
    return world.x < 1e6;
  });
  // Shorter than the second that runFrames waits before it tries again, so one report is expected
  // although the world moves on.
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(report).toHaveBeenCalledOnce();
  renderer.render = render;
  const seen = vi.spyOn(renderer, 'render');
  // More than two calls show that frames are drawn continuously again, beyond the single retry.
  await vi.waitFor(() => expect(seen.mock.calls.length).toBeGreaterThan(2));
  game.release();
});
