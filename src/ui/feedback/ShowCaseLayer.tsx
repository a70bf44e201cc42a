/*
 * Draws a tour's current step: a light over the element and a pointer with its description, both
 * placed from one floating-ui calculation. The button moves `index` on and closes the stack entry
 * after the last step; skipping closes it at once. Closing is what ends the wait in
 * `KtShowCase.start`.
 */
import { autoUpdate, flip, offset, shift, useFloating } from '@floating-ui/react-dom';
import { useLayoutEffect, useState } from 'react';
import { useView } from '../../navigation/hooks.ts';
import { KtButton } from '../display/KtButton.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import type { ShowCaseStep } from './KtShowCase.tsx';
import styles from './ShowCaseLayer.module.css';

/** One step after the other stands in the light, with a word on what it is for; the rest of the screen is dark. */
export function ShowCaseLayer({ steps }: { steps: ShowCaseStep[] }) {
  const { entry } = useView();
  const [index, setIndex] = useState(0);
  // `steps` must not be empty. The button only moves on while `index + 1` is below the length, so
  // with two steps `index` goes from 0 to 1 and the next tap closes.
  const { element, description, offsetY } = steps[index];
  // Runs before the browser paints, and `nearest` scrolls nothing that is in full view already.
  useLayoutEffect(() => void element.scrollIntoView({ block: 'nearest' }), [element]);
  // The order counts: `flip` and `shift` judge the position with the offset already added. `light`
  // moves nothing; it only hands out the measured rectangle of the element, so that the light
  // follows whenever `autoUpdate` measures again.
  const { refs, floatingStyles, middlewareData, placement } = useFloating({
    placement: 'bottom',
    elements: { reference: element },
    middleware: [
      offset(offsetY),
      flip({ fallbackStrategy: 'initialPlacement' }),
      shift({ crossAxis: true, padding: 16 }),
      { name: 'light', fn: ({ rects }) => ({ data: rects.reference }) },
    ],
    whileElementsMounted: autoUpdate,
  });
  // Until the first calculation is done there is no `light`, and all four stay undefined.
  const { x: left, y: top, width, height } = middlewareData.light ?? {};
  return (
    <div className={styles.layer}>
      <div className={styles.light} style={{ left, top, width, height }} />
      <div
        ref={refs.setFloating}
        className={`${styles.pointer} ${placement === 'top' ? styles.above : ''}`}
        style={floatingStyles}
      >
        <i className={styles.marker} />
        <KtText fontSize="text" color="var(--text)" maxLines={9} className={styles.description}>
          {description}
        </KtText>
        <KtButton
          text="我知道了"
          textSize={15.33}
          textColor="var(--text)"
          textWeight={400}
          gradientColors={['#2e9860', '#1259c2']}
          width={133.33}
          height={33.33}
          onTap={() => (index + 1 < steps.length ? setIndex(index + 1) : entry.close())}
        />
      </div>
      <KtGestureDetector className={styles.skip} onTap={() => entry.close()}>
        <KtText fontSize={12.67} color="var(--text-soft)">
          跳过
        </KtText>
      </KtGestureDetector>
    </div>
  );
}
