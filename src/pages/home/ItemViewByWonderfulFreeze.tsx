import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { KtRouter } from '../../navigation/router.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { KtPictureSwiperDialog } from '../../ui/media/KtPictureSwiperDialog.tsx';
import styles from './ItemViewByWonderfulFreeze.module.css';

type Options = {
  title: string;
  imageList: string[];
  width: number;
  /** The title leads to the pictures of all tournaments. */
  needSkip?: boolean;
  canExpand?: boolean;
};

/** The pictures of those grids that were expanded: a long list forgets its rows while they are out of sight. */
const expandedLists = new WeakSet<string[]>();

/** Pictures, two in a row. More than two rows are shown only on demand. A tap opens all of them. */
export function ItemViewByWonderfulFreeze({ title, imageList, width, needSkip = false, canExpand = false }: Options) {
  const section = useRef<HTMLElement>(null);
  const [isExpanded, setExpanded] = useState(() => expandedLists.has(imageList));
  if (!imageList.length) return null;

  const cell = (width - 6.67 - 6.67 - 10) / 2;
  const pictures = imageList.filter(Boolean);
  const expand = () => {
    expandedLists.add(imageList);
    setExpanded(true);
  };
  const collapse = () => {
    expandedLists.delete(imageList);
    flushSync(() => setExpanded(false));
    section.current?.scrollIntoView({ block: 'nearest' }); // its end was in sight, and may be far below what is left
  };
  return (
    <section ref={section} className={styles.section}>
      <KtTitle
        title={title}
        marginLeft={6.67}
        needDefaultRightSlot={needSkip}
        onTapByRight={() => void KtRouter.goMatchWonderfulFreezeListPage()}
      />
      <div className={styles.grid} style={{ gridAutoRows: (cell * 9) / 16 }}>
        {imageList.slice(0, isExpanded ? undefined : 4).map((src, i) =>
          src ? (
            <KtGestureDetector
              // biome-ignore lint/suspicious/noArrayIndexKey: a picture may be there twice
              key={i}
              label={`${title} ${i + 1}`}
              onTap={() => KtPictureSwiperDialog.show(pictures.indexOf(src), pictures)}
            >
              <KtImage src={src} width={cell} height={(cell * 9) / 16} borderRadius={6.67} />
            </KtGestureDetector>
          ) : (
            // biome-ignore lint/suspicious/noArrayIndexKey: it has nothing else
            <i key={i} />
          ),
        )}
      </div>
      {canExpand && imageList.length > 4 && (
        <KtGestureDetector className={styles.expand} aria-expanded={isExpanded} onTap={isExpanded ? collapse : expand}>
          <KtText fontSize={11.33} color="var(--text-soft)">
            {isExpanded ? '收起' : '展开'}
          </KtText>
          <img src={`assets/images/common/icon_arrow_${isExpanded ? 'up' : 'down'}.png`} alt="" width={10} />
        </KtGestureDetector>
      )}
    </section>
  );
}
