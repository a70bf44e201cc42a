import { useEffect, useLayoutEffect, useRef } from 'react';
import { KtText } from '../display/KtText.tsx';
import styles from './KtWheel.module.css';

const rowHeight = 42;
/** A wheel that turns on by itself moves in every frame, but a slow phone may be busy for a moment. */
const longestStop = 1000;

type Options = {
  /** What a screen reader calls it. */
  label: string;
  items: string[];
  /** The chosen one, in the middle. */
  index: number;
  /** Told at a tap, and once a turned wheel has come to rest. */
  onChange: (index: number) => void;
};

/**
 * A list to be turned until the wanted entry is in the middle, or tapped there. Several stand side by side for a date or a
 * region; each fills the height that it is given. Where one decides what another lists, that one needs a new `key`.
 */
export function KtWheel({ label, items, index, onChange }: Options) {
  const wheel = useRef<HTMLDivElement>(null);
  const settling = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(settling.current), []);

  const isPlaced = useRef(false);
  useLayoutEffect(() => {
    turnTo(wheel.current, index, isPlaced.current ? 'smooth' : 'instant');
    isPlaced.current = true;
  }, [index]);

  /** When a finger, a mouse wheel or a key has last turned it, or it has turned on from there. */
  const turnedAt = useRef(-Infinity);
  const onTurn = () => {
    turnedAt.current = performance.now();
  };

  const onScroll = () => {
    // Whoever uses a screen reader chooses nothing by reading, which scrolls, too.
    if (performance.now() - turnedAt.current > longestStop) return;
    onTurn();
    clearTimeout(settling.current);
    settling.current = setTimeout(() => {
      const { scrollTop } = wheel.current!;
      const row = Math.round(scrollTop / rowHeight);
      // Between two rows a finger holds it, or the phone is slow to draw its turning.
      if (Math.abs(scrollTop - row * rowHeight) < 1 && row !== index) onChange(row);
    }, 100);
  };
  return (
    <div
      ref={wheel}
      className={styles.wheel}
      role="listbox"
      aria-label={label}
      tabIndex={0}
      onTouchMove={onTurn}
      onTouchEnd={onTurn}
      onTouchCancel={onTurn}
      onWheel={onTurn}
      onKeyDown={onTurn}
      onScroll={onScroll}
    >
      {items.map((item, row) => (
        <div
          key={item}
          role="option"
          tabIndex={-1}
          aria-selected={row === index}
          className={styles.row}
          onClick={() => (row === index ? turnTo(wheel.current, row, 'smooth') : onChange(row))}
        >
          <KtText fontSize={sizeOf(item)} lineHeight={1.2} fontWeight={700} maxLines={2} textAlign="center">
            {item}
          </KtText>
        </div>
      ))}
    </div>
  );
}

/** In a third of the screen there is room for everything, also with large text; from eight characters on in two lines. */
const sizeOf = ({ length }: string) => (length > 7 ? 12 : Math.min(18, 86 / length));

function turnTo(wheel: HTMLElement | null, row: number, behavior: ScrollBehavior): void {
  void wheel?.scrollTo({ top: row * rowHeight, behavior });
}
