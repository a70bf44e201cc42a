import { Children, type ReactNode, useLayoutEffect, useRef } from 'react';
import { afterFrame } from '../../common/frames.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import styles from './KtTabView.module.css';
import type { TabController } from './tab_controller.ts';

type Options = {
  controller: TabController;
  /** For small pages that load nothing: they stay, and the view glides past them to one that is further away. */
  keepsAll?: boolean;
  children: ReactNode;
};

/**
 * The pages of a `KtTabs`, one for each tab, side by side to be swiped. Only what is seen exists: a page that was left
 * begins anew when it comes back.
 */
export function KtTabView({ controller, keepsAll = false, children }: Options) {
  const pages = Children.toArray(children);
  const scroller = useRef<HTMLDivElement>(null);
  /** The tab that the view is moving to since it was tapped. On its way it also passes the one that it comes from. */
  const heading = useRef<number>(undefined);
  const first = useHolderValue(controller, ({ position }) => Math.floor(position));
  const last = useHolderValue(controller, ({ position }) => Math.ceil(position));

  useLayoutEffect(() => {
    const view = scroller.current!;
    const toTab = (behavior: ScrollBehavior = 'instant') =>
      view.scrollTo({ left: controller.index * view.clientWidth, behavior });
    controller.scrollTo = (index) => {
      heading.current = index;
      // The pages between would only flash by, and each would load what it shows.
      const glides = keepsAll || Math.abs(index - view.scrollLeft / view.clientWidth) <= 1;
      if (!glides) controller.moved(index);
      toTab(glides ? 'smooth' : 'instant');
      // A glide that was under way still pushes it on by some pixels.
      if (!glides) afterFrame(toTab);
    };
    const observer = new ResizeObserver(() => toTab());
    observer.observe(view);
    return () => {
      observer.disconnect();
      controller.scrollTo = undefined;
    };
  }, [controller, keepsAll]);

  const onScroll = (hasEnded = false) => {
    const { scrollLeft, clientWidth } = scroller.current!;
    const tab = Math.round(scrollLeft / clientWidth);
    const isThere = Math.abs(scrollLeft - tab * clientWidth) < 1;
    if (!isThere) controller.moved(scrollLeft / clientWidth);
    else if (hasEnded || tab === (heading.current ?? tab)) {
      heading.current = undefined;
      controller.moved(tab, tab);
    }
  };

  return (
    <div
      ref={scroller}
      className={styles.view}
      onScroll={() => onScroll()}
      // A wheel may have led it elsewhere on its way.
      onScrollEnd={() => onScroll(true)}
      onPointerDown={() => {
        heading.current = undefined;
      }}
    >
      {pages.map((page, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a page is its place
        <div key={index} className={styles.page} role="tabpanel" inert={index !== first && index !== last}>
          {(keepsAll || (index >= first && index <= last)) && page}
        </div>
      ))}
    </div>
  );
}
