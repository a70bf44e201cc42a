import Autoplay from 'embla-carousel-autoplay';
import useEmblaCarousel from 'embla-carousel-react';
import { useEffect, useState } from 'react';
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
export const KtSwiper = (options: Options) => (options.items.length ? <Carousel {...options} /> : null);

function Carousel({ items, onClick, width, height, indicatorSize, indicatorMargin }: Options) {
  const [viewport, carousel] = useEmblaCarousel({ loop: true, duration: 40 }, [
    Autoplay({ delay: 5000, playOnInit: false, stopOnInteraction: false }),
  ]);
  const [shown, setShown] = useState(0);
  useEffect(() => {
    const follow = () => setShown(carousel?.selectedScrollSnap() ?? 0);
    carousel?.on('select', follow);
    return () => void carousel?.off('select', follow);
  }, [carousel]);
  useVisibility({
    onShow: () => carousel?.plugins().autoplay?.play(),
    onHide: () => carousel?.plugins().autoplay?.stop(),
  });

  return (
    <div ref={viewport} className={styles.swiper} style={{ height }}>
      <div className={styles.slides}>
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
