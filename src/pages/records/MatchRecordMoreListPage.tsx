/*
 * Lists the user's matches page by page for the game types that the route hands over, and renews
 * the list when the user comes back.
 */
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType } from '../../common/enums.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import styles from '../shared/lists.module.css';
import { ItemViewByMatchRecord } from './CommonMatchInfo.tsx';

/** The user's matches of one format. */
export default function MatchRecordMoreListPage({
  extra: gameTypes,
}: {
  extra: Extra<'/match-record-more-list-page'>;
}) {
  // The title comes from the first game type, while the query asks for all of them, so `gameTypes`
  // must hold at least one and they should share a format. Pages count from 0 here, hence
  // `pageNo`.
  return (
    <KtScaffold appBar={<KtAppBar title={GameType.getName(gameTypes[0])} />}>
      <div className={styles.content}>
        <KtListView
          query={(page, pageSize) => KtWsApi.getMatchlogRecordsV2(gameTypes, page, pageSize)}
          pageNo={0}
          renewsOnReturn
          innerPaddingTop={10}
          itemBuilder={(match) => <ItemViewByMatchRecord match={match} />}
        />
      </div>
    </KtScaffold>
  );
}
