/*
 * Loads the ranking page by page and splits every first page between a podium and the list. The
 * list view drives the loading: it calls the query, which returns rows to it and puts the rest of
 * the answer, the top three and the user's own place, into the state of the page. That state
 * carries the filter it was asked with, so the page can tell heads of an earlier filter from
 * current ones. Sharing joins both halves again, the rows from the list and the heads from the
 * state.
 */
import { useRef, useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { RankListFilterType } from '../../common/enums.ts';
import type { RankData } from '../../models/rankings.ts';
import { KtRouter } from '../../navigation/router.ts';
import { InfoIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { KtOptionOverlay } from '../../ui/feedback/KtOptionOverlay.tsx';
import { KtShareDialog } from '../../ui/share/poster.tsx';
import { ShareIconWidget } from '../../ui/share/ShareIconWidget.tsx';
import { ItemViewByRankList, TitleLayoutByRankList } from '../shared/ranks/ItemViewByRankList.tsx';
import { RankPodium } from '../shared/ranks/RankPodium.tsx';
import styles from './AllRankListPage.module.css';
import { KtShareRankDialog } from './KtShareRankDialog.tsx';

/**
 * `by` is the filter the heads were asked with, not the one chosen now; the two differ while a new
 * answer is on its way. Without `own` the row below the list is left out.
 */
type Heads = { topThree: RankData[]; own?: RankData; by: number };

const filters = [RankListFilterType.all, RankListFilterType.year].map((value) => ({
  label: RankListFilterType.getText(value),
  value,
}));

/** The whole ranking: the first three on their podium, everybody else in the list, and the user's own place below it. */
export default function AllRankListPage() {
  // A handle on the list's own state: the filter refreshes the list through it, and sharing and
  // the error path read its loaded rows.
  const list = useRef<KtListViewState<RankData>>(null);
  const [filter, setFilter] = useState<number>(RankListFilterType.all);
  /** What the answers say beside the rows of the list, and by which filter. */
  const [{ topThree, own, by }, setHeads] = useState<Heads>({ topThree: [], by: filter });

  // Pages count from 0, as `pageNo` says. `isWanted` is asked after the answer has come, so an
  // answer the list has no more use for doesn't overwrite the heads.
  const fetchRankData = async (page: number, pageSize: number, isWanted: () => boolean) => {
    // Merges, so that a later page can renew `own` and leave the podium as it is. `filter` is the
    // one this request was made with, even if another has been chosen since.
    const keep = (heads: Partial<Heads>) => isWanted() && setHeads((known) => ({ ...known, ...heads, by: filter }));
    try {
      const [own, players] = await KtWsApi.getRankings(filter, page, pageSize);
      if (page > 0) {
        keep({ own });
        return players;
      }
      // With 2 players there is no podium and both are rows. With 3 the podium takes them and the
      // list gets none. With 20 all 20 go to the list, and its `itemBuilder` draws nothing for
      // indexes 0 to 2, so an index still matches the place in the answer.
      const topThree = players.length < 3 ? [] : players.slice(0, 3);
      keep({ own, topThree });
      return topThree.length === players.length ? [] : players; // nobody is left beside the podium
    } catch (error) {
      // Whoever only comes back to it keeps what was there.
      if (!list.current?.itemList) keep({ own: undefined, topThree: [] });
      // The list must hear of the failure too; without this the query would resolve with no rows
      // at all.
      throw error;
    }
  };

  // Until the answer comes, what is there belongs to the filter before. It stays, so that nothing jumps.
  const waiting = by === filter ? '' : styles.waiting;
  // Does nothing before the list has rows to give. The first 15 include those on the podium, which
  // the dialog skips by the length of `topThree`.
  const share = () => {
    const players = list.current?.itemList;
    if (players) KtShareDialog.show(<KtShareRankDialog {...{ topThree, own }} players={players.slice(0, 15)} />);
  };
  return (
    <KtScaffold appBar={<KtAppBar title="积分排行榜" right={<ShareIconWidget onTap={share} />} />}>
      <div className={styles.page}>
        <div className={styles.bar}>
          <KtOptionOverlay
            options={filters}
            value={filter}
            onSelected={(value) => {
              setFilter(value);
              list.current?.refresh();
            }}
            width={94}
            height={26}
            fontSize={12.5}
            iconSize={11}
            padding="0 8px 0 12px"
            decoration={{ borderRadius: 100, background: 'rgb(0 0 0 / 30%)' }}
            menuDecoration={{ borderRadius: 8, background: 'var(--dialog)', boxShadow: '0 4px 16px #0008' }}
          />
          <KtGestureDetector
            className={styles.rules}
            label="排行榜说明"
            onTap={() => void KtRouter.goRankExplainPage()}
          >
            <InfoIcon size={18} />
          </KtGestureDetector>
        </div>
        <div className={`${styles.podium} ${waiting}`}>
          <RankPodium players={topThree} />
        </div>
        <div className={styles.list}>
          <KtListView
            ref={list}
            query={fetchRankData}
            pageNo={0}
            renewsOnReturn
            itemBuilder={(player, index) =>
              index < topThree.length ? null : <ItemViewByRankList player={player} type="rankListNormal" />
            }
            outerTop={<TitleLayoutByRankList />}
            hideOuterTopWhenDataNull
          />
        </div>
        {own && (
          <div className={`${styles.own} ${waiting}`}>
            <ItemViewByRankList player={own} type="rankListSelf" />
          </div>
        )}
      </div>
    </KtScaffold>
  );
}
