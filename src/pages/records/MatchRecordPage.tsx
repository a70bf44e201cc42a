/*
 * Shows the user's recent matches grouped by format, with ways to the collection and to the full
 * list of a format. The answer is flattened by `byTitle` into one list, where each title row is
 * followed by its matches. Polling and pulling down go through the same `log`, so both replace the
 * rows in the same way.
 */
import { KtWsApi } from '../../api/ws_api.ts';
import { byFormat } from '../../models/formats.ts';
import type { HandRecordDataV2 } from '../../models/match_log.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { keyOf } from '../../ui/keys.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import lists from '../shared/lists.module.css';
import { ItemViewByMatchRecord } from './CommonMatchInfo.tsx';
import styles from './MatchRecordPage.module.css';

/** What the user has played in the last 30 days, format by format. */
export default function MatchRecordPage() {
  // Grouping is part of the request, so `log.rows` already holds titles and matches in the order
  // in which they are drawn.
  const ask = async () => byTitle(await KtWsApi.getAllHandRecordsV2());
  // Failures are reported as a toast, so the page needs no error view of its own.
  const log = usePolled(ask, { isCalm: true, overlay: true, toast: true });
  // Rows are told apart by `gameTypes`, which `byTitle` leaves on the titles after taking
  // `matches` out; a match with a field of that name would be drawn as a title. The same
  // `gameTypes` go to the full list when a title's right side is tapped. The 30 day hint belongs
  // to the first title, so an empty log shows none.
  return (
    <KtScaffold
      appBar={
        <KtAppBar
          title="牌局记录"
          right={
            <KtText color="var(--text-dim)" fontSize="small" decoration="underline">
              牌局收藏
            </KtText>
          }
          onTapByRight={() => void KtRouter.goMatchRecordCollectPage()}
        />
      }
    >
      <div className={lists.content}>
        <KtPaging
          dataList={log.rows}
          onRefresh={log.load}
          innerPaddingBottom={15}
          itemBuilder={(row, index) =>
            'gameTypes' in row ? (
              <div key={row.title} className={styles.title}>
                {index === 0 && (
                  <KtText color="var(--text-off)" fontSize="small" textAlign="center" margin="0 0 12px">
                    您可查看30天以内的赛事牌局录像
                  </KtText>
                )}
                <KtTitle
                  title={row.title}
                  needDefaultRightSlot
                  onTapByRight={() => void KtRouter.goMatchRecordMoreListPage(row.gameTypes)}
                />
              </div>
            ) : (
              <ItemViewByMatchRecord key={keyOf(row)} match={row} />
            )
          }
        />
      </div>
    </KtScaffold>
  );
}

/** The title of each format, followed by its matches. */
const byTitle = (log: HandRecordDataV2[]) =>
  byFormat(log, ({ game_type }) => game_type).flatMap(({ matches, ...title }) => [title, ...matches]);
