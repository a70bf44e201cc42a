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
  const run = useRef({ tapped: false, byTab: false, offsets: [0], still: undefined as unknown }).current;

  /** Where each section begins, and where the last one ends. */
  const measure = () => {
    run.offsets = [0];
    for (const { offsetHeight } of scroller.current!.querySelectorAll<HTMLElement>(':scope > section')) {
      run.offsets.push(run.offsets.at(-1)! + offsetHeight);
    }
  };

  const chosen = controller.index;
  const goTo = (index: number) => {
    run.tapped = true;
    if (index === chosen) return;
    measure();
    const { scrollTop: from, scrollHeight, clientHeight } = scroller.current!;
    const way = Math.min(run.offsets[index], scrollHeight - clientHeight) - from;
    const begin = performance.now();
    const step = (now: number) => {
      const part = Math.min(1, Math.max(0, now - begin) / scrollTime);
      scroller.current?.scrollTo(0, from + way * part);
      if (part < 1) requestAnimationFrame(step);
    };
    if (way) requestAnimationFrame(step);
  };

  const onScroll = () => {
    if (run.still === undefined) {
      // The tab that started a scroll stays chosen until it ends.
      run.byTab = run.tapped;
      run.tapped = false;
      measure();
    }
    clearTimeout(run.still as number);
    run.still = setTimeout(() => {
      run.still = undefined;
    }, 100);
    if (run.byTab) return;
    const { scrollTop, scrollHeight, clientHeight } = scroller.current!;
    const isAtEnd = scrollTop >= scrollHeight - clientHeight - 1;
    const section = run.offsets.findLastIndex((offset) => scrollTop > offset);
    controller.animateTo(isAtEnd ? tabs.length - 1 : Math.min(Math.max(0, section), tabs.length - 1));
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
