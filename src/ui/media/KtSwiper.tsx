import { type PointerEvent, useLayoutEffect, useRef, useState } from 'react';
import { endFlicks } from '../../common/flicks.ts';
import { useVisibility } from '../../navigation/hooks.ts';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtImage } from '../display/KtImage.tsx';
import styles from './KtSwiper.module.css';

export type KtSwiperData = { image: string; title?: string | null };

type Options = {
  items: KtSwiperData[];
  /** Told the place of the picture in `items`. */
  onClick: (index: number) => void;
  width: number;
  height: number;
  indicatorSize: number;
  indicatorMargin: number;
};

/** Pictures that pass by themselves, endlessly, until one is tapped. */
export const KtSwiper = (options: Options) =>
  options.items.length ? <Carousel key={options.items.length} {...options} /> : null;

function Carousel({ items, onClick, width, height, indicatorSize, indicatorMargin }: Options) {
  const slides = useRef<HTMLDivElement>(null);
  const { shown, ...drag } = useCarousel(slides, items.length, width);
  return (
    <div ref={endFlicks} className={styles.swiper} style={{ height }} {...drag}>
      <div ref={slides}>
        {items.map(({ image, title }, index) => (
          <KtGestureDetector
            // biome-ignore lint/suspicious/noArrayIndexKey: a slide is its place
            key={index}
            className={styles.slide}
            label={title || undefined}
            onTap={() => onClick(index)}
          >
            <KtImage src={image} width={width} height={height} />
          </KtGestureDetector>
        ))}
      </div>
      <div className={styles.dots}>
        {items.map((_, index) => (
          <i
            // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
            key={index}
            style={{ width: indicatorSize, height: indicatorSize, marginInline: indicatorMargin }}
            data-shown={index === shown || undefined}
          />
        ))}
      </div>
    </div>
  );
}

const interval = 5000;
const slop = 8;
const modulo = (value: number, count: number) => ((value % count) + count) % count;

/** Moves the slides in a ring: by themselves while the page is seen, and under a finger. */
function useCarousel(slides: { current: HTMLElement | null }, count: number, width: number) {
  const [shown, setShown] = useState(0);
  const run = useRef({ position: 0, frame: 0, timer: undefined as ReturnType<typeof setInterval> | undefined }).current;
  const touch = useRef<{ id: number; x: number; time: number; position: number; moves: boolean } | null>(null);

  const place = (position: number) => {
    run.position = position;
    for (const [i, slide] of [...(slides.current?.children ?? [])].entries()) {
      // Half of them wait at either side.
      const offset = modulo(i - position + count / 2, count) - count / 2;
      (slide as HTMLElement).style.transform = `translateX(${offset * 100}%)`;
    }
  };
  const glide = (to: number, time: number) => {
    cancelAnimationFrame(run.frame);
    setShown(modulo(to, count));
    const from = run.position;
    const begin = performance.now();
    const step = (now: number) => {
      const left = 1 - Math.min(1, Math.max(0, now - begin) / time);
      place(to - (to - from) * left ** 3);
      if (left) run.frame = requestAnimationFrame(step);
    };
    run.frame = requestAnimationFrame(step);
  };
  const stop = () => {
    clearInterval(run.timer);
    cancelAnimationFrame(run.frame);
  };
  const play = () => {
    clearInterval(run.timer);
    run.timer = setInterval(() => count > 1 && glide(Math.round(run.position) + 1, 800), interval);
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: at the start every slide is put in its place
  useLayoutEffect(() => place(0), []);
  // A slide on its way still arrives, or it would stand between two places when the page is seen again.
  useVisibility({ onShow: play, onHide: () => clearInterval(run.timer) });

  const onPointerDown = ({ isPrimary, pointerId, clientX }: PointerEvent) => {
    if (!isPrimary || count < 2) return;
    stop();
    touch.current = { id: pointerId, x: clientX, time: Date.now(), position: run.position, moves: false };
  };
  const onPointerMove = ({ currentTarget, pointerId, clientX }: PointerEvent) => {
    const { current } = touch;
    if (current?.id !== pointerId) return;
    if (!current.moves && Math.abs(clientX - current.x) < slop) return;
    // From now on the picture below takes no tap.
    if (!current.moves) currentTarget.setPointerCapture(pointerId);
    current.moves = true;
    place(current.position - (clientX - current.x) / width);
  };
  const onPointerUp = ({ pointerId, clientX }: PointerEvent) => {
    const { current } = touch;
    if (current?.id !== pointerId) return;
    touch.current = null;
    const way = (current.x - clientX) / width;
    const isFlick = Math.abs(current.x - clientX) / (Date.now() - current.time) > 0.3;
    glide(Math.round(current.position + (current.moves && isFlick ? Math.sign(way) : way)), 300);
    play();
  };
  // A mouse may leave before it is let go.
  return {
    shown,
    onPointerDown,
    onPointerMove,
    onPointerUp,
    onPointerCancel: onPointerUp,
    onPointerLeave: onPointerUp,
  };
}
