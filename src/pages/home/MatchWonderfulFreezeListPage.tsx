/*
 * Pages through the tournaments and draws the pictures of each as a grid that can be expanded. The
 * measured width of the box goes down to each grid, which works out its cells from it.
 */
import { HttpApi } from '../../api/http_api.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { useSize } from '../../ui/useSize.ts';
import lists from '../shared/lists.module.css';
import { ItemViewByWonderfulFreeze } from './ItemViewByWonderfulFreeze.tsx';

/** The pictures of all tournaments. */
export default function MatchWonderfulFreezeListPage() {
  // Each grid gets 20 less than the box. A box of 363.34 leaves 343.34, and the grid takes off its
  // own 23.34 and halves the rest: cells of 160 by 90.
  const [box, { width }] = useSize();
  return (
    <KtScaffold appBar={<KtAppBar title="精彩定格" />}>
      <div ref={box} className={lists.content}>
        <KtListView
          innerPaddingTop={10}
          query={HttpApi.getWonderfulListByMatch}
          itemBuilder={({ match_title, images }) => (
            <div style={{ paddingBlock: 5 }}>
              <ItemViewByWonderfulFreeze
                title={match_title ?? ''}
                imageList={images ?? []}
                width={width - 20}
                canExpand
              />
            </div>
          )}
        />
      </div>
    </KtScaffold>
  );
}
