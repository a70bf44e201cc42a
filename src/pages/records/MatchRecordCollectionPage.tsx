/*
 * Shows the collected deals under their matches, and these under the title of their format.
 * `rowsOf` flattens the answer into one list in which a string is a title, a row without a deal is
 * a match card and the others are deals. Opening and closing touches only `choices`, so it needs
 * no request. When a collection button anywhere fires `MatchRecordListEvent`, the list is loaded
 * again, so a deal that was let go disappears.
 */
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
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import type { KtRefreshIndicatorState } from '../../ui/display/refresh_state.ts';
import { useLoaded } from '../../ui/useLoaded.ts';
import lists from '../shared/lists.module.css';
import { CollectionButton } from './CollectionButton.tsx';
import { CommonMatchInfo } from './CommonMatchInfo.tsx';
import { CommonPlayerInfoWidget } from './CommonPlayerInfoWidget.tsx';
import styles from './MatchRecordCollectionPage.module.css';
import { RoomBadge } from './RoomBadge.tsx';

/** The deals that the user has kept, with the matches that they come from. */
export default function MatchRecordCollectionPage() {
  // Gives access to the refresh indicator, so that an event can start the same refresh as a pull
  // by hand.
  const pull = useRef<KtRefreshIndicatorState>(null);
  const collected = useLoaded(async () => rowsOf(await KtWsApi.getMatchCollectRecords()), {
    overlay: true,
    toast: true,
  });
  // Before the indicator is mounted `pull.current` is null, and that case takes the direct load as
  // well.
  useKtEvent(MatchRecordListEvent, () => {
    // A refresh that is under way may have asked too early.
    if (pull.current?.step === 'idle') void pull.current.refresh();
    else void collected.load();
  });
  /** By deal. The first of a match is shown open, until somebody says otherwise. */
  const [choices, setChoices] = useState<ReadonlyMap<unknown, boolean>>(new Map());
  return (
    <KtScaffold appBar={<KtAppBar title="牌局收藏" />}>
      <div className={lists.content}>
        <KtPaging
          ref={pull}
          dataList={collected.rows}
          onRefresh={collected.load}
          innerPaddingBottom={15}
          itemBuilder={(row) => {
            // Titles are the only strings in the list, so the type alone tells them apart.
            if (typeof row === 'string')
              return (
                <div key={row} className={styles.title}>
                  <KtTitle title={row} />
                </div>
              );
            // `rowsOf` puts null in front of a match's deals. With three deals the indexes run
            // from 0 to 3: 0 is the match card, 1 is the first deal and 3 the last. A match
            // without deals is its own last row, so the closing style still applies.
            const { conf, deal, isFirst, isLast } = row;
            const id = deal?.detail?.id;
            // `??` lets a stored false count, so the first deal stays closed once somebody has
            // closed it. The tap handler copies the map, because React would ignore a change to
            // the same one.
            const isExpanded = choices.get(id) ?? isFirst;
            return (
              // A match that was held again has the same id.
              <div key={id ?? `${conf.id} ${conf.start_time}`} className={isLast ? styles.last : undefined}>
                {deal ? (
                  <ItemViewByRecordCollectionDeck
                    {...{ conf, deal, isExpanded }}
                    onTap={() => setChoices(new Map(choices).set(id, !isExpanded))}
                  />
                ) : (
                  <CommonMatchInfo match={conf} borderRadius="6.67px 6.67px 0 0" />
                )}
              </div>
            );
          }}
        />
      </div>
    </KtScaffold>
  );
}

/** The title of each format, followed by its matches, and each of these by its deals. */
const rowsOf = (collected: MatchRecordCollectItemData[]) =>
  byFormat(collected, ({ conf }) => conf?.game_type).flatMap(({ title, matches }) => [
    title,
    ...matches.flatMap(({ conf, hands }) =>
      [null, ...SorterUtil.sortHands(hands ?? [])].map((deal, index, { length }) => ({
        conf: conf!,
        deal,
        isFirst: index === 1,
        isLast: index === length - 1,
      })),
    ),
  ]);

/**
 * `conf` travels with each deal, since neighbouring rows can belong to different matches.
 */
type Deal = { conf: Conf; deal: Hand; isExpanded: boolean; onTap: () => void };

/**
 * The header stays visible when the deal is closed; players and replay are rendered only while it
 * is open.
 */
function ItemViewByRecordCollectionDeck({ conf, deal, isExpanded, onTap }: Deal) {
  // Built anew from `conf` for this row alone instead of using the shared provider, which holds
  // one match and would be wrong for the others in the list.
  const match = new MatchRecordProvider().initHandRecordDataV2(conf);
  // Missing table data counts as 0 for both numbers. The round is left out for the four person
  // individual format, where a match isn't divided into rounds.
  const { games, round } = deal.table_info ?? {};
  const Arrow = isExpanded ? FoldIcon : UnfoldIcon;
  return (
    <div className={styles.deal}>
      <KtGestureDetector className={styles.header} onTap={onTap} aria-expanded={isExpanded}>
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
