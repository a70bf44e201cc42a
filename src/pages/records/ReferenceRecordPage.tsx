/*
 * Shows two tabs of made-up result cards and asks no server for them. The tabs in the bar and the
 * view below share one controller, which keeps them on the same tab. Each tab is a list whose
 * query builds its rows on the spot from the title and result it was given.
 */
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTabs } from '../../ui/display/KtTabs.tsx';
import { KtTabView } from '../../ui/display/KtTabView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import styles from './ReferenceRecordPage.module.css';

/** How a player's records of selections and tournaments would look. The rows are samples. */
export default function ReferenceRecordPage() {
  // Tabs and contents are matched by position, so the titles in the bar and the children of the
  // view must keep the same order.
  const tabs = useTabController();
  return (
    <KtScaffold
      appBar={
        <KtAppBar
          center={
            <KtTabs
              controller={tabs}
              tabs={[{ title: '线上选拔' }, { title: '现场锦标赛' }]}
              activeSize={16}
              inactiveSize={16}
              itemPaddingLeft={8}
              itemPaddingRight={8}
            />
          }
        />
      }
    >
      <KtTabView controller={tabs}>
        <Samples title="三亚站主赛资格争夺赛（含酒店）" result="第 9 名" />
        <Samples title="示例赛事-上海迎客挑战赛" result="未入围" />
      </KtTabView>
    </KtScaffold>
  );
}

type Sample = { title: string; result: string };

/**
 * Every row is a copy of its own, so the four are equal in content but are different objects.
 */
const Samples = (sample: Sample) => (
  <KtListView
    query={async () => Array.from({ length: 4 }, () => ({ ...sample }))}
    innerPaddingTop={10}
    itemBuilder={SampleCard}
  />
);

/**
 * The date is fixed text, the same on each card; only title and result come from the row.
 */
const SampleCard = ({ title, result }: Sample) => (
  <div className={styles.card}>
    <KtText color="#222" fontSize="text" fontWeight={700} maxLines={2}>
      {title}
    </KtText>
    <div className={styles.line}>
      <KtText color="#666" fontSize="small">
        2-29 13:00
      </KtText>
      <KtText color="#222" fontSize="small">
        {result}
      </KtText>
    </div>
  </div>
);
