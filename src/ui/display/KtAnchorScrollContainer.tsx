import { Children, type ReactNode, useRef } from 'react';
import styles from './KtAnchorScrollContainer.module.css';
import { KtTabs, type TabItemData } from './KtTabs.tsx';
import type { TabController } from './tab_controller.ts';

type Options = {
  controller: TabController;
  tabs: TabItemData[];
  /** One section for each tab. */
  children: ReactNode;
};

const scrollTime = 200;

/** A long page in sections. The tabs above stay in sight: a tap goes to a section, and scrolling chooses the one being read. */
export function KtAnchorScrollContainer({ controller, tabs, children }: Options) {
  const scroller = useRef<HTMLDivElement>(null);
  const still = useRef<ReturnType<typeof setTimeout>>(undefined);
  const run = useRef({ tapped: false, byTab: false }).current;

  /** How far to scroll to each section. */
  const offsets = () => {
    const sections = [...scroller.current!.querySelectorAll<HTMLElement>(':scope > section')];
    return sections.map(({ offsetTop }) => offsetTop - sections[0].offsetTop);
  };

  const chosen = controller.index;
  const goTo = (index: number) => {
    run.tapped = true;
    if (index === chosen) return;
    const { scrollTop: from, scrollHeight, clientHeight } = scroller.current!;
    const way = Math.min(offsets()[index], scrollHeight - clientHeight) - from;
    const begin = performance.now();
    const step = (now: number) => {
      const part = Math.min(1, Math.max(0, now - begin) / scrollTime);
      scroller.current?.scrollTo(0, from + way * part);
      if (part < 1) requestAnimationFrame(step);
    };
    if (way) requestAnimationFrame(step);
  };

  const onScroll = () => {
    if (still.current === undefined) {
      // The tab that started a scroll stays chosen until it ends.
      run.byTab = run.tapped;
      run.tapped = false;
    }
    clearTimeout(still.current);
    still.current = setTimeout(() => {
      still.current = undefined;
    }, 100);
    if (run.byTab) return;
    const { scrollTop, scrollHeight, clientHeight } = scroller.current!;
    const isAtEnd = scrollTop >= scrollHeight - clientHeight - 1;
    const section = offsets().findLastIndex((offset) => scrollTop > offset);
    controller.animateTo(isAtEnd ? tabs.length - 1 : Math.max(0, section));
  };

  return (
    <div ref={scroller} className={styles.scroller} onScroll={onScroll}>
      <div className={styles.tabs}>
        <KtTabs
          controller={controller}
          tabs={tabs}
          isScrollable={false}
          bgColor="var(--page)"
          barWidth={42}
          barBottomSpace={0.67}
          onTap={goTo}
        />
      </div>
      {Children.map(children, (section) => (
        <section>{section}</section>
      ))}
    </div>
  );
}
