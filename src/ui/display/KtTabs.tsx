import { type CSSProperties, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { KtAudio } from '../../common/audio.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtBadge } from './KtBadge.tsx';
import styles from './KtTabs.module.css';
import { KtText } from './KtText.tsx';
import type { TabController } from './tab_controller.ts';

export type TabItemData = { title: string; badgeCount?: number | null; showBadge?: boolean };

type Options = {
  controller: TabController;
  tabs: TabItemData[];
  /** Runs at every tap, also on the chosen tab; the controller has moved by then. */
  onTap?: (index: number) => void;
  /** False: the tabs share the width. */
  isScrollable?: boolean;
  height?: number;
  bgColor?: string;
  activeColor?: string;
  activeSize?: number;
  inactiveColor?: string;
  inactiveSize?: number;
  barWidth?: number;
  barBottomSpace?: number;
  itemPaddingLeft?: number;
  itemPaddingRight?: number;
};

/**
 * A row of tabs with a gold bar under the chosen one. Together with its pages, which can then be swiped too:
 *
 *     const tabs = useTabController();
 *     <KtTabs controller={tabs} tabs={[{ title: '开室' }, { title: '闭室' }]} isScrollable={false} />
 *     <KtTabView controller={tabs}>
 *       <OpenRoom />
 *       <ClosedRoom />
 *     </KtTabView>
 */
export function KtTabs({
  controller,
  tabs,
  onTap,
  isScrollable = true,
  height = 36,
  bgColor,
  activeColor = 'var(--gold)',
  activeSize = 14,
  inactiveColor = 'var(--text-off)',
  inactiveSize = 14,
  barWidth = 32,
  barBottomSpace = 2.67,
  itemPaddingLeft = 0,
  itemPaddingRight = 0,
}: Options) {
  const position = useHolderValue(controller, ({ position }) => position);
  const strip = useRef<HTMLDivElement>(null);
  const chosen = Math.round(position);
  const padding = { paddingLeft: itemPaddingLeft, paddingRight: itemPaddingRight };

  // The bar goes from the middle of one tab to that of the next, as far as the pages have.
  const placeBar = useEffectEvent(() => {
    const { children } = strip.current!;
    const middle = (index: number) => {
      const tab = children[Math.min(index, tabs.length - 1)] as HTMLElement | undefined;
      return tab ? tab.offsetLeft + (itemPaddingLeft + tab.offsetWidth - itemPaddingRight) / 2 : 0;
    };
    const from = Math.floor(position);
    const x = middle(from) + (middle(from + 1) - middle(from)) * (position - from);
    (children[tabs.length] as HTMLElement).style.transform = `translateX(${x - barWidth / 2}px)`;
  });
  useLayoutEffect(() => placeBar());
  // biome-ignore lint/correctness/useExhaustiveDependencies: other tabs are watched anew
  useLayoutEffect(() => {
    const observer = new ResizeObserver(() => placeBar());
    for (const tab of strip.current!.children) observer.observe(tab);
    return () => observer.disconnect();
  }, [tabs.length]);

  // A tab chosen by a swipe may stand outside of what is seen.
  useLayoutEffect(() => {
    const row = strip.current!;
    const tab = row.children[chosen] as HTMLElement | undefined;
    if (tab) row.scrollTo({ left: tab.offsetLeft + (tab.offsetWidth - row.clientWidth) / 2, behavior: 'smooth' });
  }, [chosen]);

  return (
    <div
      ref={strip}
      role="tablist"
      className={`${styles.strip} ${isScrollable ? '' : styles.shared}`}
      style={{ '--height': `${height}px`, '--ground': bgColor } as CSSProperties}
    >
      {tabs.map(({ title, badgeCount, showBadge }, index) => (
        <button
          // biome-ignore lint/suspicious/noArrayIndexKey: a tab is its place
          key={index}
          type="button"
          role="tab"
          aria-selected={index === chosen}
          className={styles.tab}
          style={isScrollable ? padding : undefined}
          onClick={() => {
            controller.animateTo(index);
            onTap?.(index);
            void KtAudio.instance.tap();
          }}
        >
          <span className={showBadge ? styles.counted : undefined}>
            <KtText
              color={index === chosen ? activeColor : inactiveColor}
              fontSize={index === chosen ? activeSize : inactiveSize}
            >
              {title}
            </KtText>
            {showBadge && <KtBadge value={badgeCount} />}
          </span>
        </button>
      ))}
      <i
        className={styles.bar}
        style={{ width: barWidth, '--space': `${barBottomSpace}px` } as CSSProperties}
        // Drawn by a finger it keeps to it; else it glides.
        data-gliding={Number.isInteger(position) || undefined}
      />
    </div>
  );
}
