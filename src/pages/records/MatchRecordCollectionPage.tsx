import { useRef, useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType } from '../../common/enums.ts';
import { MatchRecordListEvent } from '../../common/events.ts';
import { roundNumber } from '../../common/format.ts';
import { SorterUtil } from '../../models/deals.ts';
import { byFormat } from '../../models/formats.ts';
import type { Hand } from '../../models/hands.ts';
import type { Conf, MatchRecordCollectItemData } from '../../models/match_log.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { MatchRecordProvider } from '../../state/records.ts';
import { FoldIcon, UnfoldIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtRefreshIndicator } from '../../ui/display/KtRefreshIndicator.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import type { KtRefreshIndicatorState } from '../../ui/display/refresh_state.ts';
import { useLoaded } from '../../ui/useLoaded.ts';
import { CollectionButton } from './CollectionButton.tsx';
import { CommonMatchInfo } from './CommonMatchInfo.tsx';
import { CommonPlayerInfoWidget } from './CommonPlayerInfoWidget.tsx';
import styles from './MatchRecordCollectionPage.module.css';
import { RoomBadge } from './RoomBadge.tsx';

/** The deals that the user has kept, with the matches that they come from. */
export default function MatchRecordCollectionPage() {
  const pull = useRef<KtRefreshIndicatorState>(null);
  const collected = useLoaded(KtWsApi.getMatchCollectRecords, { overlay: true, toast: true });
  useKtEvent(MatchRecordListEvent, () => {
    // A refresh that is under way may have asked too early.
    if (pull.current?.step === 'idle') void pull.current.refresh();
    else void collected.load();
  });
  const sections = byFormat(collected.data ?? [], ({ conf }) => conf?.game_type);
  return (
    <KtScaffold appBar={<KtAppBar title="牌局收藏" />}>
      <KtRefreshIndicator ref={pull} onRefresh={() => collected.load()}>
        {sections.length > 0 && (
          <div className={styles.content}>
            {sections.map(({ title, matches }) => (
              <section key={title}>
                <div className={styles.title}>
                  <KtTitle title={title} />
                </div>
                {matches.map((match) => (
                  // A match that was held again has the same id.
                  <ItemViewByRecordCollection key={`${match.conf?.id} ${match.conf?.start_time}`} match={match} />
                ))}
              </section>
            ))}
          </div>
        )}
        {collected.isSettled && !sections.length && <KtNoItemsFoundIndicator />}
      </KtRefreshIndicator>
    </KtScaffold>
  );
}

function ItemViewByRecordCollection({ match: { conf, hands } }: { match: MatchRecordCollectItemData }) {
  if (!conf) return null;
  return (
    <div className={styles.match}>
      <CommonMatchInfo match={conf} borderRadius="6.67px 6.67px 0 0" />
      {SorterUtil.sortHands(hands ?? []).map((deal, index) => (
        <ItemViewByRecordCollectionDeck key={deal.detail?.id} {...{ conf, deal }} isFirst={index === 0} />
      ))}
    </div>
  );
}

/** The first deal of a match is shown open, until somebody says otherwise. */
function ItemViewByRecordCollectionDeck({ conf, deal, isFirst }: { conf: Conf; deal: Hand; isFirst: boolean }) {
  const [choice, setChoice] = useState<boolean>();
  const isExpanded = choice ?? isFirst;
  const match = new MatchRecordProvider().initHandRecordDataV2(conf);
  const { games, round } = deal.table_info ?? {};
  const Arrow = isExpanded ? FoldIcon : UnfoldIcon;
  return (
    <div className={styles.deal}>
      <KtGestureDetector className={styles.header} onTap={() => setChoice(!isExpanded)} aria-expanded={isExpanded}>
        <KtText color="var(--text-soft)" fontSize="text">
          {match.gameType !== GameType.fourPersonIndividual && `第${roundNumber(round ?? 0)}轮 `}第{games ?? 0}副
        </KtText>
        <RoomBadge deal={deal} match={match} />
        <span className={styles.right}>
          <CollectionButton deal={deal} />
          <Arrow size={16} color="var(--text-off)" />
        </span>
      </KtGestureDetector>
      {isExpanded && <CommonPlayerInfoWidget deal={deal} match={match} />}
    </div>
  );
}
