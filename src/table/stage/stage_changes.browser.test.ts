/*
 * Draws a small stage until nothing is pending, changes one thing on it and expects the listener
 * to have been called before the next picture. The same listener must stay silent while the stage
 * is merely drawn, since a table that draws whenever it hears something would otherwise never come
 * to rest.
 */
import { Container, Mesh, MeshGeometry, Sprite, Text, Texture, WebGLRenderer } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { onStageChange } from './stage_changes.ts';

const renderer = new WebGLRenderer();
await renderer.init({ skipExtensionImports: true });

/** A few pieces in a layer of their own, as they were drawn last. */
function drawStage() {
  // The pieces lie in a render group inside another one, so a change has to be heard from a nested
  // group too.
  const stage = new Container({ isRenderGroup: true });
  const layer = stage.addChild(new Container({ isRenderGroup: true }));
  const [one, other] = [new Sprite(Texture.WHITE), new Sprite(Texture.WHITE)];
  const words = new Text({ text: '出牌' });
  // Kept apart from its mesh, so that a case can change the points alone without touching the
  // mesh.
  const geometry = new MeshGeometry({ positions: new Float32Array(6), uvs: new Float32Array(6) });
  const hidden = new Container({ visible: false });
  layer.addChild(one, other, words, new Mesh({ geometry, texture: Texture.WHITE }), hidden);
  renderer.render(stage);
  // The second picture finds nothing new, so no change from building the stage is left for the
  // listener to hear.
  renderer.render(stage);
  return { stage, layer, one, other, words, geometry, hidden };
}
type Stage = ReturnType<typeof drawStage>;

test.each<[string, (stage: Stage) => void]>([
  ['moves', ({ one }) => one.position.set(5, 5)],
  ['grows', ({ one }) => one.scale.set(2)],
  ['fades', ({ one }) => (one.alpha = 0.5)],
  ['changes its colour', ({ one }) => (one.tint = 'red')],
  ['shows another picture', ({ one }) => (one.texture = Texture.EMPTY)],
  ['says something else', ({ words }) => (words.text = '不出')],
  ['is cut in another way', ({ geometry }) => geometry.getBuffer('aPosition').update()],
  ['is shown', ({ hidden }) => (hidden.visible = true)],
  ['is hidden', ({ one }) => (one.visible = false)],
  ['comes to lie above another', ({ one }) => (one.zIndex = 1)],
  ['changes places', ({ layer, one, other }) => layer.swapChildren(one, other)],
  ['comes', ({ layer }) => layer.addChild(new Sprite(Texture.WHITE))],
  ['goes', ({ one }) => one.destroy()],
  ['goes with its whole layer', ({ layer }) => layer.destroy({ children: true })],
])('a table hears at once when a piece %s, and nothing of what is only drawn', (_, change) => {
  const stage = drawStage();
  const hear = vi.fn();
  const stop = onStageChange(hear);
  renderer.render(stage.stage);
  expect(hear).not.toHaveBeenCalled();
  change(stage);
  // No picture is drawn between the change and this line, so the call must come from the change
  // itself. How many calls there are is left open.
  expect(hear).toHaveBeenCalled();
  // The listeners are shared by the whole module; one left behind would go on hearing the cases
  // that follow.
  stop();
});
