import { KtWsApi } from '../../api/ws_api.ts';
import { byFormat } from '../../models/formats.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtRefreshIndicator } from '../../ui/display/KtRefreshIndicator.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { keyOf } from '../../ui/keys.ts';
import { useLoaded } from '../../ui/useLoaded.ts';
import { ItemViewByMatchRecord } from './CommonMatchInfo.tsx';
import styles from './MatchRecordPage.module.css';

/** What the user has played in the last 30 days, format by format. */
export default function MatchRecordPage() {
  const log = useLoaded(KtWsApi.getAllHandRecordsV2, { overlay: true, toast: true });
  const sections = byFormat(log.data ?? [], ({ game_type }) => game_type);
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
      <KtRefreshIndicator onRefresh={() => log.load()}>
        {sections.length > 0 && (
          <div className={styles.content}>
            <KtText color="var(--text-off)" fontSize="small" textAlign="center">
              您可查看30天以内的赛事牌局录像
            </KtText>
            {sections.map(({ gameTypes, title, matches }) => (
              <section key={title}>
                <div className={styles.title}>
                  <KtTitle
                    title={title}
                    needDefaultRightSlot
                    onTapByRight={() => void KtRouter.goMatchRecordMoreListPage(gameTypes)}
                  />
                </div>
                {matches.map((match) => (
                  <ItemViewByMatchRecord key={keyOf(match)} match={match} />
                ))}
              </section>
            ))}
          </div>
        )}
        {log.isSettled && !sections.length && <KtNoItemsFoundIndicator />}
      </KtRefreshIndicator>
    </KtScaffold>
  );
}
