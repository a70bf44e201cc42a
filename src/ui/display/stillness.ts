let busyUntil = 0;

/**
 * Resolves once no finger taps or scrolls. What comes by itself waits for that, so that it moves nothing from under one; one
 * that only rests on the screen doesn't keep it.
 */
export async function whenStill(): Promise<void> {
  for (let left = busyUntil - Date.now(); left > 0; left = busyUntil - Date.now())
    await new Promise((resolve) => setTimeout(resolve, left));
}

/** For how many milliseconds each of them keeps the lists. A click follows a moment after the finger has left. */
const busy = { pointerdown: 1000, pointerup: 50, pointercancel: 50, scroll: 150 };
for (const [event, time] of Object.entries(busy))
  globalThis.addEventListener?.(
    event,
    () => {
      busyUntil = Date.now() + time;
    },
    { capture: true, passive: true },
  );
