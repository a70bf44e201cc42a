/** In development a table can run faster than life (`?speed=10`), with its delays and its frames alike. */
const asked = import.meta.env?.DEV ? new URLSearchParams(globalThis.location?.search).get('speed') : null;
export const speed = Number(asked) || 1;
