/*
 * Plays real effects in a real renderer and judges them by the light they put on the stage, then
 * follows the pictures that effects of one name share. These belong to the module and not to one
 * effect: they must outlast a destroyed effect while another still uses them, and go once nobody
 * does.
 */
import { Application, type Sprite } from 'pixi.js';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { releaseSpines, SpineComponent } from './spine_component.ts';

const app = new Application();

beforeAll(async () => {
  // The effects are fetched by relative paths, which have to start from the root and not from the
  // test page's own address.
  const base = document.createElement('base');
  base.href = '/';
  document.head.append(base);
  await app.init({ width: 400, height: 400, background: '#000000', preference: 'webgl' });
});
afterAll(() => app.destroy(true));

/** How much light there is on the stage. */
function light(): number {
  const { pixels } = app.renderer.extract.pixels({ target: app.stage, frame: app.screen });
  // Adds up red, green and blue and leaves out every fourth value, the opacity. A white pixel
  // counts 765, so a million is about 1300 of them.
  return pixels.reduce((sum, value, index) => sum + (index % 4 < 3 ? value : 0), 0);
}

test('an effect is unseen until it plays, shows itself, ends in darkness and can play again', async () => {
  const effect = await SpineComponent.load('card_type5');
  effect.position.set(200);
  app.stage.addChild(effect);
  effect.update(0.5);
  expect(light()).toBe(0);
  effect.play();
  effect.update(0.5);
  expect(light()).toBeGreaterThan(1e6);
  expect(effect.ended).toBe(false);
  effect.update(10);
  expect([effect.ended, effect.trackTime, light()]).toEqual([true, effect.duration, 0]);
  effect.play({ loop: true });
  // Half a second into the second round, the loop shows the same moment that was bright above.
  effect.update(effect.duration + 0.5);
  expect(effect.ended).toBe(false);
  expect(light()).toBeGreaterThan(1e6);
  effect.destroy();
});

test('effects of one name share their pictures, which go when the table closes', async () => {
  // Both ask before the files have come, so the second gets the promise of the first.
  const [one, other] = await Promise.all([SpineComponent.load('rank1_tx'), SpineComponent.load('rank1_tx')]);
  for (const effect of [one, other]) effect.play();
  const pictures = [one, other].map((effect) => effect.children.map((child) => 'texture' in child && child.texture));
  expect(pictures[0].every((picture, index) => picture === pictures[1][index])).toBe(true);
  one.destroy();
  await releaseSpines(); // another table may still be open
  other.update(0.5);
  const [{ texture }] = other.children as Sprite[];
  expect(texture.destroyed).toBe(false);
  other.destroy();
  await releaseSpines();
  expect(texture.destroyed).toBe(true);
  const anew = await SpineComponent.load('rank1_tx');
  anew.play();
  anew.destroy();
  await expect(SpineComponent.load('no_such_effect')).rejects.toThrow('no_such_effect');
});
