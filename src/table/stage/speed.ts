/** In development a table can run faster than life (`?speed=10`), with its delays and its frames alike. */
const asked = import.meta.env?.DEV ? new URLSearchParams(globalThis.location?.search).get('speed') : null;
export const speed = Number(asked) || 1;

/** Pictures a second. The journeys' server asks for few: without graphics hardware, each keeps the processor busy. */
export const maxFrames = import.meta.env?.DEV ? Number(import.meta.env.VITE_FRAMES ?? 0) : 0;
