/*
 * Lists the awards that the match already holds, one row for each range of places with its prizes.
 * The query hands over match.reward, or an empty list when there is none, so the tab sends no
 * request of its own. A row prints its range and passes each prize on to be drawn with picture,
 * name and number. The column titles go into the list as its outer top, with the flag that hides
 * them when there is no data.
 */
import type { CSSProperties } from 'react';
import { MatchListEvent } from '../../common/events.ts';
import type { MatchAwardData, RewardData } from '../../models/match_rules.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import columns from '../shared/ranks/columns.module.css';
import { ListTitle } from '../shared/ranks/ListTitle.tsx';
import styles from './AwardByLiveTournamentDetails.module.css';
import tabs from './tabs.module.css';

/** The third tab: what the places win. */
export const AwardByLiveTournamentDetails = ({ match }: { match: MatchDetailsProvider }) => (
  <div className={tabs.list} style={{ '--columns': '2fr 5fr' } as CSSProperties}>
    <KtListView
      follows={MatchListEvent}
      query={async () => match.reward ?? []}
      itemBuilder={(award) => <ItemViewByAwardDataList award={award} />}
      autoPageLoad={false}
      autoRefresh={false}
      outerTop={
        <div className={`${columns.titles} ${styles.award}`}>
          <ListTitle>名次</ListTitle>
          <ListTitle className={styles.besidePictures}>奖品</ListTitle>
        </div>
      }
      hideOuterTopWhenDataNull
    />
  </div>
);

/**
 * Turns one award into a row. Without reward_data the cell for the prizes stays empty, but the
 * range is still printed.
 */
function ItemViewByAwardDataList({ award: { rank_from, rank_to, reward_data } }: { award: MatchAwardData }) {
  // Equal bounds print as a single place: 1 and 1 give "第 1 名", while 4 and 8 give "第 4-8 名".
  const [first, last] = [rank_from ?? 0, rank_to ?? 0];
  return (
    <div className={`${columns.row} ${styles.award}`}>
      <KtText color="var(--text-soft)" fontSize="small">
        第 {first === last ? first : `${first}-${last}`} 名
      </KtText>
      <div className={styles.prizes}>
        {reward_data?.map((prize, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
          <Prize key={place} {...prize} />
        ))}
      </div>
    </div>
  );
}

/**
 * Without a picture an empty element takes its place in the row. A num of null hides the count,
 * whereas 0 is still printed as x0.
 */
const Prize = ({ image, name, num }: RewardData) => (
  <div className={styles.prize}>
    {image ? <KtImage src={image} width={26.67} height={26.67} borderRadius={3.67} /> : <i />}
    <KtText color="var(--text-dim)" fontSize="small" maxLines={3}>
      {name}
    </KtText>
    {num !== null && (
      <KtText color="var(--text-soft)" fontSize="small">
        x{num}
      </KtText>
    )}
  </div>
);
