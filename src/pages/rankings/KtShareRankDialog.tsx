import { useRef } from 'react';
import { ScreenAdapter } from '../../common/screen_adapter.ts';
import type { RankData } from '../../models/rankings.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { CloseIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { BottomAppInfo, BottomShareIcon, PosterLayer } from '../../ui/share/poster.tsx';
import { ItemViewByRankList, TitleLayoutByRankList } from '../shared/ranks/ItemViewByRankList.tsx';
import { RankPodium } from '../shared/ranks/RankPodium.tsx';
import styles from './KtShareRankDialog.module.css';

type Options = {
  /** Those on the podium, if there is one. */
  topThree: RankData[];
  own?: RankData;
  /** The ranking from its first place on. */
  players: RankData[];
};

/** The best of the ranking, as many as the screen has room for, and the user's own place. */
export function KtShareRankDialog({ topThree, own, players }: Options) {
  const view = useView();
  const card = useRef<HTMLDivElement>(null);
  const onPodium = topThree.length;
  return (
    <PosterLayer>
      <section role="dialog" aria-modal="true" aria-label="分享" className={styles.poster}>
        {/* Its players are only to look at. */}
        <div className={styles.frame} inert>
          <div ref={card} className={styles.card}>
            <RankPodium players={topThree} />
            <div className={styles.rows}>
              <TitleLayoutByRankList />
              {players.slice(onPodium, onPodium + rowsOnScreen(onPodium > 0)).map((player, i) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: nothing moves on a poster
                <ItemViewByRankList key={i} player={player} type="rankListNormal" />
              ))}
            </div>
            {own && (
              <div className={styles.own}>
                <ItemViewByRankList player={own} type="rankListSelf" showShadow />
              </div>
            )}
            <BottomAppInfo hasCode />
          </div>
        </div>
        <KtGestureDetector className={styles.close} label="关闭" onTap={() => KtRouter.pop(view)}>
          <CloseIcon size={18} />
        </KtGestureDetector>
        <BottomShareIcon card={card} topPadding={0} />
      </section>
    </PosterLayer>
  );
}

/** Large screens are less high for their width. */
function rowsOnScreen(hasPodium: boolean): number {
  const [below, alone] = ScreenAdapter.isUsed ? [0.28, 0.42] : [0.42, 0.58];
  return Math.floor((innerHeight * (hasPodium ? below : alone)) / 53.33);
}
