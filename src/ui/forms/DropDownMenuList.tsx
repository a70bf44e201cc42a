/*
 * Shows the chosen option in a row and, through `KtPopup`, a list of all of them beside the mark
 * at its end. The parent holds the value: a pick goes to `onChanged`, and the row changes when a
 * new `value` comes back. Where the first option stands in for an unknown value, an effect reports
 * it to the parent, so that both agree. An empty list gets a plain row with a hint and no popup.
 */
import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { afterFrame } from '../../common/frames.ts';
import { useView } from '../../navigation/hooks.ts';
import { UnfoldIcon } from '../display/icons.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import type { KtOptionOverlayData } from '../feedback/KtOptionOverlay.tsx';
import { KtPopup } from '../feedback/KtPopup.tsx';
import styles from './DropDownMenuList.module.css';

type Options<T> = {
  /** What a screen reader calls it. */
  label: string;
  /**
   * The menu uses the values, turned into strings, as React keys, so these strings must differ
   * from each other.
   */
  options: KtOptionOverlayData<T>[];
  value: T | null;
  /** Also told when `value` is none of the options and the first one is shown in its place. */
  onChanged: (value: T) => void;
  bgColor?: string;
  emptyListHintText?: string;
  /** Shown instead of the first option while none is chosen. */
  hintText?: string;
  expandButtonWidth?: number;
};

/** A row with what was chosen. A tap on it opens a list of all options beside it. */
export function DropDownMenuList<T>({
  label,
  options,
  value,
  onChanged,
  bgColor = 'var(--card)',
  emptyListHintText = '暂无可选项',
  hintText,
  expandButtonWidth = 60,
}: Options<T>) {
  const row = useRef<HTMLSpanElement>(null);
  const mark = useRef<HTMLSpanElement>(null);
  const found = options.find((option) => option.value === value);
  // With options 1 and 2, a `value` of 5 and no hint, the first option is chosen. With a hint,
  // nothing is, and the row shows the hint instead. An empty list gives undefined either way.
  const chosen = found ?? (hintText === undefined ? options[0] : undefined);

  const reportFirst = useEffectEvent(() => onChanged(options[0].value));
  // True only where the first option really stands in. For an empty list or a shown hint both
  // sides are undefined, so `reportFirst` never reads `options[0]` of an empty list.
  const isReplaced = chosen !== found;
  useEffect(() => {
    // Reported after a frame rather than during the effect; what `afterFrame` returns is the
    // effect's cleanup.
    if (isReplaced) return afterFrame(reportFirst);
  }, [isReplaced]);

  return (
    <div className={styles.list}>
      {options.length === 0 ? (
        <span className={styles.row} style={{ background: '#1c2228' }}>
          <KtText color="var(--text)" fontSize="text">
            {emptyListHintText}
          </KtText>
        </span>
      ) : (
        <KtPopup
          anchor={mark}
          label={`${label} ${chosen?.label ?? hintText}`}
          content={<Menu {...{ options, chosen, row }} onPick={onChanged} />}
        >
          <span ref={row} className={styles.row} style={{ background: bgColor }}>
            <KtText color={chosen ? 'var(--text)' : '#525766'} fontSize="text" fontWeight={chosen ? 400 : 300}>
              {chosen?.label ?? hintText}
            </KtText>
            <span ref={mark} className={styles.mark} style={{ width: expandButtonWidth }}>
              <UnfoldIcon size={18} />
            </span>
          </span>
        </KtPopup>
      )}
    </div>
  );
}

type MenuOptions<T> = {
  options: KtOptionOverlayData<T>[];
  /**
   * One of the objects in `options` itself: the menu finds it by identity, both for its colour and
   * for `aria-selected`.
   */
  chosen?: KtOptionOverlayData<T>;
  /** The list doesn't get wider than this. */
  row: RefObject<HTMLElement | null>;
  onPick: (value: T) => void;
};

function Menu<T>({ options, chosen, row, onPick }: MenuOptions<T>) {
  // The entry of the popup that this menu is drawn in, not that of the page with the row.
  const { entry } = useView();
  const pick = (option: KtOptionOverlayData<T>) => {
    onPick(option.value);
    entry.close();
  };
  // The row is mounted before it can be tapped, so its width can be measured here. Without an
  // element the list would have no such limit.
  return (
    <div role="listbox" className={styles.menu} style={{ maxWidth: row.current?.offsetWidth }}>
      {options.map((option) => (
        <KtGestureDetector
          key={String(option.value)}
          role="option"
          aria-selected={option === chosen}
          className={styles.option}
          onTap={() => pick(option)}
        >
          <KtText color={option === chosen ? 'var(--gold)' : 'var(--text)'} fontSize="text" maxLines={2}>
            {option.label}
          </KtText>
        </KtGestureDetector>
      ))}
    </div>
  );
}
