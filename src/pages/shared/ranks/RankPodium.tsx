/*
 * Shows the top three of a ranking on a drawn podium, each with picture, medal, name and score.
 * The players must come sorted, best first, as nothing is sorted here and places are given by
 * position in the array. A tap on a place does the same as a tap on a row of the list.
 */
import type { RankData } from '../../../models/rankings.ts';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import { useOpenPlayer } from './ItemViewByRankList.tsx';
import styles from './RankPodium.module.css';

/** The first three of a ranking, the best in the middle. With fewer there is no podium. */
export function RankPodium({ players }: { players: RankData[] }) {
  const [first, second, third] = players;
  // With two players third is undefined, so nothing is drawn. Players after the third are ignored.
  if (!third) return null;
  return (
    <div className={styles.podium}>
      <img className={styles.steps} src="assets/images/main/scene_module/rank/podium.png" alt="" />
      <Place player={second} medal="second" ring="#95bb9e" />
      <Place player={first} medal="first" ring="#ffe761" />
      <Place player={third} medal="third" ring="#cbb99e" />
    </div>
  );
}

/**
 * The medal is both a class name in the stylesheet and the file name of the picture, so the three
 * must be renamed together.
 */
type Options = { player: RankData; medal: 'first' | 'second' | 'third'; ring: string };

function Place({ player, medal, ring }: Options) {
  const isFirst = medal === 'first';
  // The winner's picture is 66 wide, the others' 52.
  const size = isFirst ? 66 : 52;
  return (
    <KtGestureDetector className={`${styles.place} ${styles[medal]}`} onTap={useOpenPlayer(player)}>
      <KtImage src={player.icon} avatarMode width={size} height={size} borderWidth={1.5} borderColor={ring} />
      <img className={styles.medal} src={`assets/images/main/scene_module/rank/${medal}.png`} alt="" />
      <KtText color={isFirst ? 'var(--text)' : 'var(--text-soft)'} fontSize={13}>
        {player.name}
      </KtText>
      <KtText color="var(--gold)" fontSize={isFirst ? 18 : 16} fontWeight={700}>
        {player.score ?? 0}
      </KtText>
    </KtGestureDetector>
  );
}
