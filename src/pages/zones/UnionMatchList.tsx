/*
 * Shows the matches of a zone in one scrolling list. Those in the halls come from a single request
 * and stand in the list's head, while those online are the list's own pages. Online answers are
 * held back until the others are known, so that nothing pushes them down afterwards. Both results
 * together decide which headings appear and whether the page is called empty.
 */
import { type ReactNode, useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchLevel } from '../../common/enums.ts';
import { KtEvent, MatchListEvent, UnionDetailEvent } from '../../common/events.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { keyOf, textOf } from '../../ui/keys.ts';
import { useLoaded } from '../../ui/useLoaded.ts';
import { useMoment } from '../../ui/useMoment.ts';
import { usePolling } from '../../ui/usePolling.ts';
import { above } from '../shared/circles/DetailFrame.tsx';
import { FoldToggle } from '../shared/circles/FoldToggle.tsx';
import { JoinRoomButton } from '../shared/circles/JoinRoomButton.tsx';
import { MatchItemView } from '../shared/matches/MatchItemView.tsx';
import styles from './UnionMatchList.module.css';

const online = 1;
const offline = 2;

/** The zone's matches: those in the halls, of which two are enough at first, above those online; and what stands above them. */
export function UnionMatchList({ unionId, children }: { unionId: number; children?: ReactNode }) {
  const offlineMatches = useOfflineMatches(unionId);
  const [isOnlineEmpty, setIsOnlineEmpty] = useState(false);
  const whenOfflineIsKnown = useMoment(!offlineMatches.isComing);
  const getOnlineMatches = async (page: number, pageSize: number, isWanted: () => boolean) => {
    const matches = await KtWsApi.getUnionMatchesList(unionId, online, page, pageSize);
    // The wait comes after the request, so that both loads run side by side and not one after the
    // other.
    await whenOfflineIsKnown;
    // Asked only after the wait, during which this answer may have become unwanted. Pages count
    // from 0, so only an empty first page means that nothing is online; an empty later page just
    // ends the list.
    if (isWanted()) setIsOnlineEmpty(page === 0 && matches.length === 0);
    return matches;
  };

  /** A pull renews the whole page. */
  const onRefresh = () => {
    // The matches in the halls are no part of the list's query, so they are loaded here.
    void offlineMatches.load();
    KtEvent.fire(new UnionDetailEvent());
  };

  const title = (text: string) => (
    <div className={styles.title}>
      <KtTitle title={text} rightSlot={<JoinRoomButton matchLevel={MatchLevel.union} creatorId={unionId} />} />
    </div>
  );
  // With none in the halls and none online, the hall heading stands alone above the empty sign.
  // With 0 and 1 only the online heading shows, with 2 and 0 only that of the halls, with 3 and 1
  // both.
  const { data = [], isComing } = offlineMatches;
  const { innerTop, outerTop } = above(children);
  return (
    <KtListView
      follows={MatchListEvent}
      pageNo={0}
      query={getOnlineMatches}
      itemBuilder={(match) => <MatchItemView match={match} />}
      onRefresh={onRefresh}
      noItemsFoundWidget={!isComing && !data.length && isOnlineEmpty ? <KtNoItemsFoundIndicator /> : null}
      outerTop={outerTop}
      innerTop={
        <>
          {innerTop}
          {(data.length > 0 || isOnlineEmpty) && title('线下赛事')}
          <OfflineMatches matches={data} />
          {/* Not before those above it are known: they would push it away. */}
          {!isComing && !isOnlineEmpty && title('线上赛事')}
        </>
      }
    />
  );
}

/** There may be hundreds. Whether the first ones have changed tells when all are worth asking for again. */
function useOfflineMatches(unionId: number) {
  const ask = (count: number) => KtWsApi.getUnionMatchesList(unionId, offline, 0, count);
  const matches = useLoaded(() => ask(999), { onlyNews: true });
  useKtEvent(MatchListEvent, () => void matches.load());
  usePolling(
    async (_, isNews) => {
      // Without news, and once there is something to compare, only 20 are asked for. A failed
      // probe becomes null and changes nothing, whereas an empty answer is still an answer and
      // differs from a list that had matches. News skips the probe and loads all.
      const first = !isNews && matches.data && (await ask(20).catch(() => null));
      if (isNews || (first && textOf(first) !== textOf(matches.data?.slice(0, 20)))) void matches.load();
    },
    { isCalm: true },
  );
  return matches;
}

/**
 * The toggle appears from the third match on: of three, two are shown until it is tapped, and
 * slice with undefined then runs to the end.
 */
function OfflineMatches({ matches }: { matches: MatchLiveListItemData[] }) {
  const [isExpanded, setIsExpanded] = useState(false);
  return (
    <>
      {matches.slice(0, isExpanded ? undefined : 2).map((match) => (
        <MatchItemView key={keyOf(match)} match={match} />
      ))}
      {matches.length > 2 && <FoldToggle isExpanded={isExpanded} onTap={() => setIsExpanded(!isExpanded)} />}
    </>
  );
}
