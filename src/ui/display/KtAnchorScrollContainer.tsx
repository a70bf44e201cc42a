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
  /** The frame in which the page goes on to a tapped tab. Until it is there, scrolling chooses no other. */
  const glide = useRef<number>(undefined);

  /** How far to scroll to each section. */
  const offsets = () => {
    const sections = [...scroller.current!.querySelectorAll<HTMLElement>(':scope > section')];
    return sections.map(({ offsetTop }) => offsetTop - sections[0].offsetTop);
  };

  const chosen = controller.index;
  const goTo = (index: number) => {
    if (index === chosen) return;
    if (glide.current) cancelAnimationFrame(glide.current);
    const { scrollTop: from, scrollHeight, clientHeight } = scroller.current!;
    const way = Math.min(offsets()[index], scrollHeight - clientHeight) - from;
    const begin = performance.now();
    let part = 0;
    const step = (now: number) => {
      // The last step's scroll event comes with the frame after it.
      const isOver = part === 1;
      part = Math.min(1, Math.max(0, now - begin) / scrollTime);
      if (!isOver) scroller.current?.scrollTo(0, from + way * part);
      glide.current = isOver ? undefined : requestAnimationFrame(step);
    };
    glide.current = requestAnimationFrame(step);
  };

  const onScroll = () => {
    if (glide.current) return;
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
