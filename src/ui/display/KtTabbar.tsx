import { KtGestureDetector } from './KtGestureDetector.tsx';
import styles from './KtTabbar.module.css';

export type KtTabbarItemData = { title: string; inactiveIcon: string; activeIcon: string };

type Options = { currentIndex: number; items: KtTabbarItemData[]; onTap(index: number): void };

/** The tabs at the bottom of the main page. Which one is chosen is for the page to say. */
export const KtTabbar = ({ currentIndex, items, onTap }: Options) => (
  <nav className={styles.bar}>
    {items.map(({ title, activeIcon, inactiveIcon }, index) => {
      const selected = index === currentIndex;
      return (
        <KtGestureDetector
          key={title}
          className={`${styles.tab} ${selected ? styles.selected : ''}`}
          aria-current={selected && 'page'}
          onTap={selected ? undefined : () => onTap(index)}
        >
          <img src={selected ? activeIcon : inactiveIcon} alt="" />
          <span>{title}</span>
        </KtGestureDetector>
      );
    })}
  </nav>
);
