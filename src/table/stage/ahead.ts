import type { WebGLRenderer } from 'pixi.js';

type Work = (renderer: WebGLRenderer) => void;

let renderer: WebGLRenderer | undefined;
let coming: Work[] = [];
let isAsked = false;

/**
 * Does something for a later moment of the table, such as drawing a word that is still hidden, while the phone has nothing
 * else to do. Whoever needs the result sooner does it then; so this may also never run.
 */
export function ahead(work: Work): void {
  coming.push(work);
  askForTime();
}

/** For the game: from now on there is something to draw with. Returns how to end it. */
export function drawAhead(by: WebGLRenderer): () => void {
  renderer = by;
  askForTime();
  return () => {
    renderer = undefined;
    coming = [];
  };
}

/** One thing at a time, so that no frame waits for long; on a busy phone a few in each second. */
function askForTime(): void {
  if (isAsked || !renderer || !coming.length) return;
  isAsked = true;
  const work = () => {
    isAsked = false;
    const next = coming.shift();
    askForTime();
    if (renderer) next?.(renderer);
  };
  globalThis.requestIdleCallback?.(work, { timeout: 300 });
}
