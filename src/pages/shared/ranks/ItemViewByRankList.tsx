/*
 * Draws the rows of a ranking and the titles above them, and decides what a tap on a player does.
 * Titles and rows share the same row class, so a change to its columns moves both. The tap handler
 * is exported, since the podium uses it too.
 */
import type { RankData } from '../../../models/rankings.ts';
import { KtRouter } from '../../../navigation/router.ts';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './ItemViewByRankList.module.css';
import { ListTitle } from './ListTitle.tsx';

/** What stands above the rows. */
export const TitleLayoutByRankList = () => (
  <div className={`${styles.row} ${styles.titles}`}>
    <ListTitle>名次</ListTitle>
    <ListTitle>用户名</ListTitle>
    <ListTitle>积分</ListTitle>
  </div>
);

type Options = {
  player: RankData;
  /**
   * The self row has brighter, larger text and its own background class.
   */
  type: 'rankListNormal' | 'rankListSelf';
  /** Lets the own entry glow. */
  showShadow?: boolean;
};

/** A player in the ranking. A tap opens the career card. */
export function ItemViewByRankList({ player, type, showShadow = false }: Options) {
  const isSelf = type === 'rankListSelf';
  // showShadow counts for the self row alone; a normal row ignores it.
  const look = isSelf ? `${styles.self} ${showShadow ? styles.shadow : ''}` : styles.normal;
  // A rank of 0 is treated like null: both are falsy and give 未上榜 in small, dim text. A score of 0
  // is still shown as 0.
  return (
    <KtGestureDetector className={`${styles.row} ${look}`} onTap={useOpenPlayer(player)}>
      <KtText color={player.rank ? 'var(--text-soft)' : 'var(--text-dim)'} fontSize={player.rank ? 'text' : 'small'}>
        {player.rank || '未上榜'}
      </KtText>
      <span className={styles.player}>
        <KtImage src={player.icon} avatarMode width={30} height={30} />
        <KtText color={isSelf ? 'var(--text)' : 'var(--text-soft)'} fontSize="text" lineHeight={1.25} maxLines={2}>
          {player.name ?? '--'}
        </KtText>
      </span>
      <KtText color="var(--gold)" fontSize={isSelf ? 17 : 'text'} fontWeight={500}>
        {player.score ?? 0}
      </KtText>
    </KtGestureDetector>
  );
}

/** In the rankings, people go by their real names where they may. */
export function useOpenPlayer({ uid }: RankData): (() => void) | undefined {
  // Without a uid there is no page to open, so the row gets no handler. No React hook is called in
  // here, so leaving early upsets no hook order.
  if (uid === null) return;
  return () => void KtRouter.goPersonRankDetailPage(uid, { priorityShowRealName: true });
}
