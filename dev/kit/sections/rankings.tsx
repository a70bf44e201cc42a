/*
 * Shows the podium and the rows of a ranking list, with samples derived from one player by
 * overriding single fields.
 */
import type { RankData } from '../../../src/models/rankings.ts';
import { ItemViewByRankList, TitleLayoutByRankList } from '../../../src/pages/shared/ranks/ItemViewByRankList.tsx';
import { RankPodium } from '../../../src/pages/shared/ranks/RankPodium.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

/**
 * Every podium entry keeps rank 4, because the spreads there change only icon, name and score. The
 * rows go further: a five-digit rank beside a long name, and a record in which each field is null.
 */
const player: RankData = { uid: null, name: '小鱼', icon: '3', score: 1280, rank: 4 };

export default () => (
  <>
    <Case name="RankPodium">
      <RankPodium players={[player, { ...player, icon: '7', name: long() }, { ...player, icon: null, score: null }]} />
    </Case>
    <Case name="TitleLayoutByRankList, ItemViewByRankList">
      <TitleLayoutByRankList />
      <ItemViewByRankList player={player} type="rankListNormal" />
      <ItemViewByRankList player={{ ...player, name: long(), rank: 12_345 }} type="rankListNormal" />
      <ItemViewByRankList
        player={{ uid: null, name: null, icon: null, score: null, rank: null }}
        type="rankListNormal"
      />
      <ItemViewByRankList player={player} type="rankListSelf" />
    </Case>
    <Case name="showShadow">
      <ItemViewByRankList player={player} type="rankListSelf" showShadow />
    </Case>
  </>
);
