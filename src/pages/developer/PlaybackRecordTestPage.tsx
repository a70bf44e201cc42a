/*
 * Hands the query for hand records to a paged list, starting at page 0, and shows one line of text
 * for each record.
 */
import { KtWsApi } from '../../api/ws_api.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './developer.module.css';

/** The deals that the hall has recorded, by the names of their matches. */
export default function PlaybackRecordTestPage() {
  // The dashes stand in when table_info or its match_name is null or undefined; an empty name
  // would be shown as it is.
  return (
    <KtScaffold appBar={<KtAppBar title="回放纪录" />}>
      <KtListView
        query={KtWsApi.getHandRecords}
        pageNo={0}
        itemBuilder={({ table_info }) => (
          <div className={styles.record}>
            <KtText fontSize="text">{table_info?.match_name ?? '--'}</KtText>
          </div>
        )}
      />
    </KtScaffold>
  );
}
