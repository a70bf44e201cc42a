/**
 * For what a script draws aside under the finger, as its `ref`. A browser lets a flick run on even where nothing scrolls,
 * and would take the next tap, wherever it falls, for the one that stops it.
 */
export function endFlicks(element: HTMLElement | null): void {
  let start: Touch;
  let isSideways: boolean | undefined;
  const begin = ({ touches }: TouchEvent) => {
    [start] = touches;
    isSideways = undefined;
  };
  const move = (event: TouchEvent) => {
    const [{ clientX, clientY }] = event.touches;
    isSideways ??= Math.abs(clientX - start.clientX) > Math.abs(clientY - start.clientY);
    if (isSideways && event.cancelable) event.preventDefault();
  };
  element?.addEventListener('touchstart', begin, { passive: true });
  element?.addEventListener('touchmove', move, { passive: false });
}

/** The same for what follows the finger in every direction. */
export function endAllFlicks(element: HTMLElement | null): void {
  element?.addEventListener('touchmove', (event) => event.preventDefault(), { passive: false });
}

/** Whether a finger that has come so far since a point in time was quick enough to go on without it. */
export const isFlick = (way: number, since: number) => way > 30 && way / (Date.now() - since) > 0.5;
