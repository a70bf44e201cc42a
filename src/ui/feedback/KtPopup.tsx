import { type CSSProperties, type ReactNode, type RefObject, useEffect, useRef } from 'react';
import { characters } from '../../common/format.ts';
import { pick } from '../../common/language.ts';
import { type Entry, stack } from '../../navigation/stack.ts';
import { InfoIcon } from '../display/icons.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import styles from './KtPopup.module.css';

export type Bubble = { content: ReactNode; padding?: CSSProperties['padding']; arrowColor?: string };
type Options = Bubble & {
  children: ReactNode;
  /** What the arrow points at, where that isn't the whole of `children`. */
  anchor?: RefObject<HTMLElement | null>;
  disable?: boolean;
  /** What a screen reader says where the children have no words. */
  label?: string;
};

/** A tap on its children opens a speech bubble beside them, which goes when they do. */
export function KtPopup({ children, anchor, disable = false, label, ...bubble }: Options) {
  const own = useRef<HTMLElement>(null);
  const shown = useRef<Entry>(undefined);
  useEffect(() => () => shown.current?.close(), []);
  // No button then: a row around it takes the taps.
  if (disable) return <span className={`${styles.anchor} ${styles.disabled}`}>{children}</span>;
  const open = async () => {
    // Most pages explain something, and few people ask: what places a bubble is loaded when one does.
    const { BubbleLayer } = await import('./BubbleLayer.tsx');
    const target = anchor?.current ?? own.current;
    if (!target || shown.current?.mounted) return;
    shown.current = stack.push({ kind: 'popup', content: <BubbleLayer target={target} {...bubble} /> });
  };
  return (
    <KtGestureDetector ref={own} className={styles.anchor} label={label} tapSound={false} onTap={open}>
      {children}
    </KtGestureDetector>
  );
}

/** Counting characters takes its time, and most names in a list are short whatever they are made of. */
const isShort = (text: string) => text.length <= 8 || characters(text).length <= 8;

/** Around a label that may be cut short: the bubble shows the whole text. */
KtPopup.text = (child: ReactNode, text: string, { disable = isShort(text) } = {}) => (
  <KtPopup
    disable={disable}
    padding={12}
    content={
      <div className={styles.text}>
        <KtText color="var(--text-soft)" fontSize="small" fontWeight={300} maxLines={999}>
          {text}
        </KtText>
      </div>
    }
  >
    {child}
  </KtPopup>
);

type Tips = Pick<Options, 'children' | 'content' | 'anchor' | 'label'>;

/** An explanation, in a black bubble. */
export const KtTips = ({ content, ...options }: Tips) => (
  <KtPopup {...options} arrowColor="#000" content={<div className={styles.tips}>{content}</div>} />
);

/** The mark beside an input that explains what it is for. */
KtTips.createMatch = (content: ReactNode) => (
  <KtTips content={content} label={pick('说明', '說明', 'Explanation')}>
    <span className={styles.mark}>
      <InfoIcon size={13.33} />
    </span>
  </KtTips>
);
