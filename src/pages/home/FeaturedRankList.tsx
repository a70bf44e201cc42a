/*
 * Asks for ten players of the overall ranking and shows them as a podium with rows below. A
 * placeholder holds the space while they are coming, and the section vanishes if there are none.
 */
import { KtWsApi } from '../../api/ws_api.ts';
import { RankListFilterType } from '../../common/enums.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { Room } from '../../ui/display/Room.tsx';
import { keyOf } from '../../ui/keys.ts';
import { useLoaded } from '../../ui/useLoaded.ts';
import { ItemViewByRankList, TitleLayoutByRankList } from '../shared/ranks/ItemViewByRankList.tsx';
import { RankPodium } from '../shared/ranks/RankPodium.tsx';
import styles from './FeaturedRankList.module.css';

/** The best ten players, for the live showcase. */
export function FeaturedRankList({ width }: { width: number }) {
  const { data, isComing } = useLoaded(() => KtWsApi.getRankings(RankListFilterType.all, 0, 10), {
    memory: 'ranking',
  });
  // The placeholder grows with the width: at 400 it is 450 + 144 = 594 high. If loading ends
  // without data, isComing is false and nothing is drawn.
  if (!data) return isComing && <Room height={450 + 0.36 * width} marginBottom={26} />;
  const [, players] = data;
  if (!players.length) return null;
  // Ten players leave seven rows below the podium, and exactly three leave none, which drops the
  // table head too. With one or two, the rows list them all, although the podium gets them as
  // well.
  const rows = players.length < 3 ? players : players.slice(3);
  return (
    <section className={styles.section}>
      <KtTitle title="排行榜" needDefaultRightSlot onTapByRight={() => void KtRouter.goAllRankListPage()} />
      <div className={styles.list}>
        <RankPodium players={players} />
        {rows.length > 0 && (
          <div className={styles.rows}>
            <TitleLayoutByRankList />
            {rows.map((player) => (
              <ItemViewByRankList key={keyOf(player)} player={player} type="rankListNormal" />
            ))}
          </div>
        )}
      </div>
    </section>
  );
}
