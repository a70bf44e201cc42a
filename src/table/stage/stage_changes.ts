import { RenderGroup } from 'pixi.js';

const listeners = new Set<() => void>();
const tell = () => {
  for (const run of listeners) run();
};

/**
 * Hears at once when anything on a stage comes, goes, moves or changes its looks, whoever has done it: so nobody has to say
 * that something is to be drawn. Returns how to stop.
 */
export function onStageChange(run: () => void): () => void {
  listeners.add(run);
  return () => void listeners.delete(run);
}

// PixiJS notes all this for its next picture, and tells nobody.
type Noted = RenderGroup & { isNew: boolean };
const { prototype } = RenderGroup;
for (const note of ['onChildUpdate', 'onChildViewUpdate'] as const) {
  const noted = prototype[note] as (child: unknown) => void;
  prototype[note] = function (this: RenderGroup, child: unknown) {
    noted.call(this, child);
    tell();
  };
}
Object.defineProperty(prototype, 'structureDidChange', {
  get(this: Noted) {
    return this.isNew;
  },
  set(this: Noted, isNew: boolean) {
    this.isNew = isNew;
    if (isNew) tell();
  },
});
