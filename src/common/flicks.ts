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
