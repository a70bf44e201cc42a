import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import styles from './RankLink.module.css';

/** Asks for the ranking of the match; the server's answer opens it. */
export const RankLink = ({ game }: { game: GdGame }) => (
  <KtGestureDetector className={styles.link} onTap={() => game.sendGetRank(1, '2')}>
    <KtText fontSize={14} color="var(--gold)" decoration="underline">
      查看排名
    </KtText>
    <img src="assets/images/gameGd/common/green_arrow.png" alt="" />
  </KtGestureDetector>
);
