import {
  type AriaAttributes,
  type AriaRole,
  type CSSProperties,
  type ReactNode,
  useContext,
  useEffect,
  useRef,
} from 'react';
import { KtAudio } from '../../common/audio.ts';
import { EntryContext } from '../../navigation/hooks.ts';
import styles from './KtGestureDetector.module.css';

/** Within this time a second tap makes a double tap. */
const doubleTapInterval = 300;

type Options = {
  children?: ReactNode;
  onTap?: () => void;
  onDoubleTap?: () => void;
  tapSound?: boolean;
  /** What a screen reader says where the content has no words. */
  label?: string;
  role?: AriaRole;
  className?: string;
  style?: CSSProperties;
} & AriaAttributes;

/** The app's one tap handler: a button that looks like its content and clicks after its action. */
export function KtGestureDetector({
  children,
  onTap,
  onDoubleTap,
  tapSound = true,
  label,
  className = '',
  style,
  ...aria
}: Options) {
  const entry = useContext(EntryContext);
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(waiting.current), []);

  if (!onTap && !onDoubleTap)
    return (
      <div className={className} style={style}>
        {children}
      </div>
    );

  const run = (action?: () => void) => {
    if (!action) return;
    action();
    if (tapSound) void KtAudio.instance.tap();
  };
  const tap = () => {
    if (!onDoubleTap) {
      run(onTap);
      return;
    }
    // With a double tap possible, a single one is known only when no second follows.
    if (waiting.current === undefined) {
      waiting.current = setTimeout(() => {
        waiting.current = undefined;
        // The buttons of a dialog that has been closed meanwhile are dead.
        if (entry?.phase !== 'leaving') run(onTap);
      }, doubleTapInterval);
    } else {
      clearTimeout(waiting.current);
      waiting.current = undefined;
      run(onDoubleTap);
    }
  };
  return (
    <button
      type="button"
      aria-label={label}
      {...aria}
      className={`${styles.tap} ${className}`}
      style={style}
      onClick={tap}
    >
      {children}
    </button>
  );
}
