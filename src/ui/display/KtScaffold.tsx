import { type CSSProperties, type ReactNode, useEffect, useRef } from 'react';
import { useKeyboardHeight } from '../keyboard.ts';
import styles from './KtScaffold.module.css';
import { KtTabbar, type KtTabbarItemData } from './KtTabbar.tsx';

type Options = {
  children?: ReactNode;
  appBar?: ReactNode;
  bottomNavigationBar?: ReactNode;
  /** Lies over the lower right corner of the body, or where its own position puts it. */
  floatingActionButton?: ReactNode;
  bgColor?: string;
  /** A gradient from top to bottom, in place of the colour. */
  bgColors?: string[];
  bgImage?: string;
  bgImageFit?: 'fill' | 'cover' | 'fitWidth';
  /** The body shrinks above the soft keyboard. */
  resizeToAvoidBottomInset?: boolean;
  safeAreaBottom?: boolean;
};

const sizes = { fill: '100% 100%', cover: 'cover', fitWidth: '100% auto' };

/** The frame of every page. With the keyboard open, the first tap beside a field only closes it. */
export function KtScaffold({
  children,
  appBar,
  bottomNavigationBar,
  floatingActionButton,
  bgColor,
  bgColors,
  bgImage,
  bgImageFit = 'fill',
  resizeToAvoidBottomInset = true,
  safeAreaBottom = true,
}: Options) {
  const keyboard = useKeyboardHeight();
  const body = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const field = document.activeElement;
    if (keyboard && body.current?.contains(field)) field?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }, [keyboard]);

  const isSmaller = keyboard > 0 && resizeToAvoidBottomInset;
  const gradient = bgColors?.length ? `linear-gradient(${bgColors.join()})` : undefined;
  const style: CSSProperties = {
    backgroundColor: bgColor,
    backgroundImage: [bgImage && `url(${bgImage})`, gradient].filter(Boolean).join() || undefined,
    backgroundSize: bgImage ? sizes[bgImageFit] : undefined,
    paddingBottom: isSmaller ? keyboard : undefined,
  };
  return (
    <div
      className={`${styles.scaffold} ${safeAreaBottom && !keyboard ? styles.safeBottom : ''}`}
      style={style}
      onPointerDownCapture={keyboard ? hideKeyboard : undefined}
    >
      {appBar}
      <div className={styles.area}>
        <div ref={body} className={styles.body} data-scroll>
          {children}
        </div>
        {floatingActionButton && <div className={styles.floating}>{floatingActionButton}</div>}
      </div>
      {/* It stays at the bottom, behind the keyboard, and leaves the room above to the field. */}
      <div style={{ display: isSmaller ? 'none' : 'contents' }}>{bottomNavigationBar}</div>
    </div>
  );
}

/** The tap that closes the keyboard reaches nothing else. */
function hideKeyboard(event: React.PointerEvent<HTMLElement>) {
  if (event.target === document.activeElement) return;
  event.preventDefault();
  (document.activeElement as HTMLElement | null)?.blur();
  const swallow = (click: Event) => click.stopPropagation();
  window.addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => window.removeEventListener('click', swallow, { capture: true }), 500);
}

type WithTabbar = {
  currentIndex: number;
  items: KtTabbarItemData[];
  children: ReactNode;
  onTap(index: number): void;
  floatingActionButton?: ReactNode;
};

/** The main page's frame: the page of the chosen tab above the tab bar. */
export const KtScaffoldWithTabbar = ({ currentIndex, items, children, onTap, floatingActionButton }: WithTabbar) => (
  <KtScaffold
    floatingActionButton={floatingActionButton}
    resizeToAvoidBottomInset={false}
    safeAreaBottom={false}
    bottomNavigationBar={<KtTabbar currentIndex={currentIndex} items={items} onTap={onTap} />}
  >
    {children}
  </KtScaffold>
);
