/*
 * Draws the card of a finished match: title, tags and place above, start, entrants and address
 * below. The match log wraps it in an item that opens the standings, while the collection page
 * uses the bare card as the head of a match's deals. Both kinds of match data fit, since only
 * fields they share are read.
 */
import type { CSSProperties } from 'react';
import { MatchLevel } from '../../common/enums.ts';
import type { Conf, HandRecordDataV2 } from '../../models/match_log.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { Address, Entrants, Start } from '../shared/matches/MatchItemView.tsx';
import { MatchLevelText } from '../shared/matches/MatchLevelText.tsx';
import styles from './CommonMatchInfo.module.css';

/**
 * Without `onTap` the card is for display only. `borderRadius` lets a caller square off the lower
 * corners where deals follow directly beneath.
 */
type Options = {
  match: HandRecordDataV2 | Conf;
  borderRadius?: CSSProperties['borderRadius'];
  onTap?: () => void;
};

/** A match that is over, with the place that the user reached. */
export const CommonMatchInfo = ({ match, borderRadius = 6.67, onTap }: Options) => (
  <KtGestureDetector className={styles.card} style={{ borderRadius }} onTap={onTap}>
    <span className={styles.top}>
      <span className={styles.words}>
        <KtText maxLines={2}>{match.title}</KtText>
        <span className={styles.tags}>
          <Tags match={match} />
        </span>
      </span>
      <span className={styles.rank}>
        <RankWord>第</RankWord>
        <KtText color="var(--gold)" fontSize={24} fontWeight={600}>
          {match.rank ?? 0}
        </KtText>
        <RankWord>名</RankWord>
      </span>
    </span>
    <span className={styles.facts}>
      <Start match={match} />
      <Entrants match={match} />
      {match.address && <Address address={match.address} />}
    </span>
  </KtGestureDetector>
);

/**
 * The small gold characters on either side of the number, so that rank 4 reads 第4名.
 */
const RankWord = ({ children }: { children: string }) => (
  <KtText color="var(--gold)" fontSize="small">
    {children}
  </KtText>
);

/**
 * Shows up to two tags, and either can be missing without the other.
 */
function Tags({ match: { match_level, match_type } }: Pick<Options, 'match'>) {
  // A personal match never gets a place tag. For others a missing `match_type` becomes 0, which
  // has no entry in `places`, so the tag is left out just as for an unknown type.
  const place = match_level === MatchLevel.personal ? undefined : places[match_type ?? 0];
  return (
    <>
      {place && (
        <KtText color={place.color} fontSize="small" borderWidth={0.5} borderRadius={3} padding="1px 6px">
          {place.name}
        </KtText>
      )}
      {match_level && <MatchLevelText level={match_level} isFramed />}
    </>
  );
}

/**
 * Keyed by `match_type`. A new type needs an entry here, or its matches show no place.
 */
const places: Record<number, { name: string; color: string }> = {
  1: { name: '线上', color: '#4fae6b' },
  2: { name: '线下', color: '#a98bea' },
};

/** A match in the log. A tap opens its standings. */
export function ItemViewByMatchRecord({ match }: { match: HandRecordDataV2 }) {
  // The whole match is handed to the router, not just its id, so the standings can start from the
  // data already at hand.
  return (
    <div className={styles.item}>
      <CommonMatchInfo match={match} onTap={() => KtRouter.goMatchRecordTeamRankPage(match)} />
    </div>
  );
}
