import { useRef } from 'react';
import { useVisibility } from '../../navigation/hooks.ts';

const frameTime = 50;
const frames = Array.from(
  { length: 27 },
  (_, i) => `assets/images/animation/loading/Loading_${String(i).padStart(2, '0')}.png`,
);

/** The app's loading animation. It stands still while its page is covered or the app is in the background. */
export function KtAnimationLoading({ width = 140, height = 40 }: { width?: number; height?: number }) {
  const image = useRef<HTMLImageElement>(null);
  const run = useRef({ frame: 0, timer: undefined as ReturnType<typeof setInterval> | undefined }).current;
  useVisibility({
    onShow() {
      clearInterval(run.timer);
      run.timer = setInterval(() => {
        run.frame = (run.frame + 1) % frames.length;
        if (image.current) image.current.src = frames[run.frame];
      }, frameTime);
    },
    onHide: () => clearInterval(run.timer),
  });
  return <img ref={image} src={frames[0]} alt="" width={width} height={height} />;
}
