/*
 * Shows a popup's content beside its target, on a layer that closes the entry when tapped;
 * floating-ui measures both and supplies the bubble's place, its side and the arrow's offset.
 */
import { arrow, autoUpdate, flip, offset, shift, useFloating } from '@floating-ui/react-dom';
import { useRef } from 'react';
import { useView } from '../../navigation/hooks.ts';
import styles from './KtPopup.module.css';
import type { Bubble } from './KtPopup.tsx';

/** A speech bubble that points at its target. A tap beside it closes it. */
export function BubbleLayer({ target, content, padding, arrowColor }: Bubble & { target: HTMLElement }) {
  const { entry } = useView();
  const tip = useRef<HTMLElement>(null);
  // The order counts: the bubble is set 8 pixels off, then flipped and shifted to stay in sight,
  // and only then is the arrow aimed, at least 10 pixels from the bubble's ends.
  const { refs, floatingStyles, placement, middlewareData } = useFloating({
    elements: { reference: target },
    middleware: [offset(8), flip({ padding: 8 }), shift({ padding: 8 }), arrow({ element: tip, padding: 10 })],
    whileElementsMounted: autoUpdate,
  });
  return (
    <div className={styles.layer} onClick={() => entry.close()}>
      <div ref={refs.setFloating} style={floatingStyles} onClick={(event) => event.stopPropagation()}>
        <i
          ref={tip}
          className={`${styles.arrow} ${styles[placement]}`}
          style={{ left: middlewareData.arrow?.x, background: arrowColor }}
        />
        <div className={styles.bubble} style={{ padding }}>
          {content}
        </div>
      </div>
    </div>
  );
}
