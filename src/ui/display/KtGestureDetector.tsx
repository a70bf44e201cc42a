import {
  type AriaAttributes,
  type AriaRole,
  type CSSProperties,
  createContext,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  type Ref,
  useContext,
  useEffect,
  useEffectEvent,
  useRef,
} from 'react';
import { KtAudio } from '../../common/audio.ts';
import styles from './KtGestureDetector.module.css';

/** Within this time a second tap makes a double tap. */
const doubleTapInterval = 300;

/** Whether a component stands in something that can be tapped, as a button in a row of a list. */
const InsideContext = createContext(false);

type Options = {
  ref?: Ref<HTMLElement>;
  children?: ReactNode;
  /** Without it, only what is chosen (`aria-current`, `aria-pressed`) or waits (`aria-disabled`) is a button. */
  onTap?: () => void;
  onDoubleTap?: () => void;
  tapSound?: boolean;
  /** What a screen reader says where the content has no words. */
  label?: string;
  role?: AriaRole;
  className?: string;
  style?: CSSProperties;
} & AriaAttributes;

/**
 * The app's one tap handler: a button that looks like its content and clicks after its action. What takes taps inside it,
 * such as another one or a check box, keeps them to itself.
 */
export function KtGestureDetector({
  ref,
  children,
  onTap,
  onDoubleTap,
  tapSound = true,
  label,
  className = '',
  style,
  ...aria
}: Options) {
  const isInside = useContext(InsideContext);
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(waiting.current), []);
  // Dead are the buttons of what has been closed or covered meanwhile, and those that were disabled.
  const isAble = useEffectEvent((button: Element) => onTap !== undefined && !button.closest('[inert]'));

  const takesTaps = onTap !== undefined || onDoubleTap !== undefined;
  if (!takesTaps && !aria['aria-current'] && !aria['aria-pressed'] && !aria['aria-disabled'])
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
  const tap = ({ target, currentTarget, nativeEvent }: MouseEvent<HTMLElement> | KeyboardEvent<HTMLElement>) => {
    if ((target as Element).closest('button, input, textarea, [tabindex]') !== currentTarget) return;
    const nearest = 'clientX' in nativeEvent && nearestTo(nativeEvent, currentTarget);
    if (nearest && nearest !== currentTarget) return nearest.click();
    if (!onDoubleTap) {
      run(onTap);
      return;
    }
    // With a double tap possible, a single one is known only when no second follows.
    if (waiting.current === undefined) {
      waiting.current = setTimeout(() => {
        waiting.current = undefined;
        if (isAble(currentTarget)) run(onTap);
      }, doubleTapInterval);
    } else {
      clearTimeout(waiting.current);
      waiting.current = undefined;
      run(onDoubleTap);
    }
  };
  const press = (event: KeyboardEvent<HTMLElement>) => {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    tap(event);
  };
  // A button can't hold another one.
  const Tag = isInside ? 'span' : 'button';
  const kind = isInside ? { role: 'button', tabIndex: 0, onKeyDown: press } : { type: 'button' as const };
  return (
    <Tag
      ref={ref as Ref<never>}
      {...kind}
      aria-label={label}
      {...aria}
      className={`target ${takesTaps ? styles.tap : ''} ${className}`}
      style={style}
      onClick={tap}
    >
      <InsideContext value>{children}</InsideContext>
    </Tag>
  );
}

/** Small buttons reach beyond their edges, and over each other there. A finger means the one that it came nearest to. */
function nearestTo({ clientX: x, clientY: y, detail }: globalThis.MouseEvent, button: HTMLElement): HTMLElement {
  if (!detail) return button; // pressed by a key or by code
  const distance = (one: Element) => {
    const { left, right, top, bottom } = one.getBoundingClientRect();
    return Math.hypot(Math.max(left - x, 0, x - right), Math.max(top - y, 0, y - bottom));
  };
  let nearest = button;
  for (const part of document.elementsFromPoint(x, y)) {
    const other = part.closest<HTMLElement>('button, .target');
    if (!other) break; // what lies below that can't be meant
    if (!other.contains(button) && distance(other) < distance(nearest)) nearest = other;
  }
  return nearest;
}
