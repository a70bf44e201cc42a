/*
 * Draws a titled row with the label of the current choice and, while unfolded, a grid of all items
 * as radio buttons. The page holds the choice: a tap only reports it through `onChanged`, and the
 * highlight moves once a new `value` comes in. A `value` that matches no item is replaced on
 * screen by the first item, which is then reported as not coming from the user.
 */
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { afterFrame } from '../../common/frames.ts';
import { UnfoldIcon } from '../display/icons.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import type { KtOptionOverlayData } from '../feedback/KtOptionOverlay.tsx';
import styles from './KtDropDownGridview.module.css';

type Options<T> = {
  title: string;
  titleColor?: string;
  /** Beside the title. */
  slot?: ReactNode;
  /** At least one. */
  items: KtOptionOverlayData<T>[];
  value: T | null;
  /** Also told when `value` is none of the items and the first one is shown in its place. */
  onChanged: (value: T, isByUser: boolean) => void;
};

/** A row with what was chosen. A tap on it unfolds all there is to choose from. */
export function KtDropDownGridview<T>({ title, titleColor = '#63758c', slot, items, value, onChanged }: Options<T>) {
  const [isOpen, setIsOpen] = useState(false);
  // Compared with `===`, so object values must be the same reference. Of items with equal values
  // the first one wins.
  const found = items.find((item) => item.value === value);
  // For items 1 and 2 and a `value` of 5, `found` is undefined and item 1 is shown. An empty list
  // would leave nothing here, and reading `chosen.label` below would throw.
  const chosen = found ?? items[0];

  // An effect event sees the latest `items` and `onChanged` without making them dependencies of
  // the effect below.
  const reportFirst = useEffectEvent(() => onChanged(items[0].value, false));
  const isKnown = found !== undefined;
  // Runs at mount and when `isKnown` flips, so a page that leaves `value` unknown isn't told again
  // at each render.
  useEffect(() => {
    if (!isKnown) return afterFrame(reportFirst);
  }, [isKnown]);

  const pick = (item: KtOptionOverlayData<T>) => {
    // Compares item objects, which works because `chosen` comes from the same `items` array. The
    // grid stays open here, and a first item standing in counts as chosen too.
    if (item === chosen) return;
    setIsOpen(false);
    onChanged(item.value, true);
  };
  return (
    <div>
      <div className={styles.row}>
        <div className={styles.title}>
          <KtText color={titleColor} fontSize="text">
            {title}
          </KtText>
          {slot}
        </div>
        <KtGestureDetector
          label={`${title} ${chosen.label}`}
          aria-expanded={isOpen}
          className={styles.chosen}
          onTap={() => setIsOpen(!isOpen)}
        >
          <KtText color="var(--text)" fontSize="text">
            {chosen.label}
          </KtText>
          <span className={styles.mark} style={{ transform: isOpen ? 'scaleY(-1)' : undefined }}>
            <UnfoldIcon size={18} />
          </span>
        </KtGestureDetector>
      </div>
      {isOpen && (
        <div ref={bringIntoView} role="radiogroup" aria-label={title} className={styles.grid}>
          {items.map((item) => (
            <KtGestureDetector
              key={item.label}
              role="radio"
              aria-checked={item === chosen}
              className={item === chosen ? `${styles.item} ${styles.filled}` : styles.item}
              onTap={() => pick(item)}
            >
              <KtText color={item === chosen ? '#000' : 'var(--text)'} fontSize={13} isFitting textAlign="center">
                {item.label}
              </KtText>
            </KtGestureDetector>
          ))}
        </div>
      )}
    </div>
  );
}

/** At the lower end of a page it would unfold out of sight. */
const bringIntoView = (grid: HTMLElement | null) => grid?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
