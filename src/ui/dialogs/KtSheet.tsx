/*
 * Frames the content of a sheet with a title bar and a backdrop, and closes it from either. A
 * press on the title stores its place and time in a ref, moves shift the section straight through
 * its inline style, and the release chooses between closing and going back to rest. None of this
 * goes through state, so a drag causes no render of the content.
 */
import { type PointerEvent, type ReactNode, useRef } from 'react';
import { endAllFlicks, isFlick } from '../../common/flicks.ts';
import { screenOrientation } from '../../common/orientation.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtText, type TextStyle } from '../display/KtText.tsx';
import styles from './KtSheet.module.css';

type Options = {
  title: string;
  titleStyle?: TextStyle;
  className?: string;
  /** For one that isn't an entry of its own. */
  onClose?: () => void;
  children: ReactNode;
};

/** The frame of a sheet that people may leave as they like: by a tap beside it, or by drawing it down at its title. */
export function KtSheet({ title, titleStyle, className = '', onClose, children }: Options) {
  const view = useView();
  const close = onClose ?? (() => KtRouter.pop(view));
  const sheet = useRef<HTMLElement>(null);
  const start = useRef<{ y: number; time: number }>(null);

  const onPointerDown = (event: PointerEvent) => {
    // Capture keeps moves and the release coming to the header once the finger has left it.
    // Without it the sheet could stay half drawn down.
    event.currentTarget.setPointerCapture(event.pointerId);
    start.current = { y: screenOrientation.downOf(event), time: Date.now() };
  };
  const onPointerMove = (event: PointerEvent) => {
    if (!start.current) return;
    // Drawing upwards counts as 0, so the sheet never rises above its resting place.
    const way = Math.max(0, screenOrientation.downOf(event) - start.current.y);
    Object.assign(sheet.current!.style, { transition: 'none', transform: `translateY(${way}px)` });
  };
  const onPointerUp = (event: PointerEvent) => {
    if (!start.current) return;
    const { y, time } = start.current;
    // Cleared before anything else, so moves without a new press are ignored.
    start.current = null;
    const way = screenOrientation.downOf(event) - y;
    const { style, clientHeight } = sheet.current!;
    // A cancelled pointer ends here too but never closes. With a height of 400, a way of 201
    // closes at any speed, while 200 or less has to be a flick.
    if (event.type === 'pointerup' && (isFlick(way, time) || way > clientHeight / 2)) close();
    else Object.assign(style, { transition: '', transform: '' });
  };
  return (
    <>
      <div className={styles.beside} onClick={close} />
      <section
        ref={sheet}
        role="dialog"
        aria-modal="true"
        aria-label={title}
        className={`${styles.sheet} ${className}`}
      >
        <header
          ref={endAllFlicks}
          className={styles.title}
          {...{ onPointerDown, onPointerMove, onPointerUp }}
          onPointerCancel={onPointerUp}
        >
          <KtText fontSize="text" fontWeight={500} textAlign="center" {...titleStyle}>
            {title}
          </KtText>
        </header>
        {children}
      </section>
    </>
  );
}
