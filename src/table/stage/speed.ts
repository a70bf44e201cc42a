/** In development a table can run faster than life (`?speed=10`), with its delays and its frames alike. */
const asked = import.meta.env?.DEV ? new URLSearchParams(globalThis.location?.search).get('speed') : null;
export const speed = Number(asked) || 1;

/**
 * So many pictures a second are enough, also where the screen could show more. The journeys' server asks for fewer: without
 * graphics hardware, each keeps the processor busy.
 */
export const maxFrames = Number(import.meta.env?.VITE_FRAMES) || 60;
