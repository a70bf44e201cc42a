/*
 * Shows the pictures in a lightbox that is mounted in an element of this component, once that
 * element exists and the width is measured. The lightbox reports each slide that comes into view;
 * `shown` keeps its index, passes it back and marks the dot. A click that ends near where the
 * pointer went down pops the view.
 */
import { useRef, useState } from 'react';
import Lightbox, { type GenericSlide } from 'yet-another-react-lightbox';
import 'yet-another-react-lightbox/styles.css';
import Zoom from 'yet-another-react-lightbox/plugins/zoom';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtImage } from '../display/KtImage.tsx';
import { useSize } from '../useSize.ts';
import styles from './KtPictureSwiper.module.css';

/**
 * Adds 'picture' to the slide types the library knows, so that the slides below pass the type
 * check.
 */
declare module 'yet-another-react-lightbox' {
  interface SlideTypes {
    picture: GenericSlide & { type: 'picture'; src: string };
  }
}

/**
 * Used both as the zoom limit of the lightbox and as the `customScale` of the picture, which keeps
 * the two equal.
 */
const enlargement = 5;

/** Pictures on the whole screen, to be swiped and pinched. A tap closes them. */
export default function KtPictureSwiper({ index, pictures }: { index: number; pictures: string[] }) {
  const view = useView();
  const [shown, setShown] = useState(index);
  // New slides would begin with the first one again.
  const [slides] = useState(() => pictures.map((src) => ({ type: 'picture' as const, src })));
  // State and not a ref: setting it draws again, and only then can the lightbox get its root.
  const [root, setRoot] = useState<HTMLElement | null>(null);
  const [box, { width }] = useSize();
  const from = useRef({ x: 0, y: 0 });
  return (
    <div
      ref={box}
      className={styles.viewer}
      onPointerDownCapture={({ clientX: x, clientY: y }) => {
        // Noted in the capture phase, before handlers further down can stop the event. A click 6
        // to the right and 8 below is 10 away and closes nothing; 3 and 4 make 5, which does.
        from.current = { x, y };
      }}
      // The end of a mouse's drag is a click, too.
      onClick={({ clientX: x, clientY: y }) =>
        Math.hypot(x - from.current.x, y - from.current.y) < 10 && KtRouter.pop(view)
      }
    >
      <div ref={setRoot} className={styles.pictures} />
      {root && width > 0 && (
        <Lightbox
          open
          index={shown}
          slides={slides}
          plugins={[Zoom]}
          portal={{ root }}
          noScroll={{ disabled: true }}
          toolbar={{ buttons: [] }}
          carousel={{ finite: true, padding: 0, spacing: 50, preload: 1 }}
          animation={{ fade: 120, swipe: 300 }}
          zoom={{ pinchZoomV4: true, supports: ['picture'], maxZoom: enlargement }}
          on={{ view: ({ index }) => setShown(index) }}
          render={{
            // Rendering null removes the library's own buttons, leaving swipes and pinches.
            buttonZoom: () => null,
            buttonPrev: () => null,
            buttonNext: () => null,
            slide: ({ slide }) =>
              slide.type === 'picture' && (
                <KtImage
                  className={styles.picture}
                  src={slide.src}
                  width={width}
                  customScale={enlargement}
                  fit="contain"
                />
              ),
          }}
        />
      )}
      <div className={styles.dots}>
        {pictures.map((_, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
          <i key={i} data-shown={i === shown || undefined} />
        ))}
      </div>
    </div>
  );
}
