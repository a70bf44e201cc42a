/*
 * Loads the user's venues and draws them as cards, folded to five until the user asks for the
 * rest. The loader turns the matches of each venue into the form the cards take, so drawing needs
 * no conversion. Each card asks the local store whether its venue was just created, and if so
 * wears a mark for half a minute.
 */
import { useEffect, useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { KtLocalStorage } from '../../common/store.ts';
import { getMatchFromOtherMatch } from '../../models/listed_matches.ts';
import { useFirstFrame, useView, useVisibility } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { ForwardIcon } from '../../ui/display/icons.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { keyOf } from '../../ui/keys.ts';
import { Detail } from '../shared/circles/CommunityShowItemLayout.tsx';
import { FoldToggle } from '../shared/circles/FoldToggle.tsx';
import { CircleItem, CircleLogo } from './CircleItem.tsx';
import styles from './CommunityList.module.css';

/** One of the user's venues, with its matches as their card takes them. */
export type ListedVenue = Awaited<ReturnType<typeof getVenues>>[number];

/** A match that no card can show fails here, and not the page that draws it. */
export const getVenues = async (page: number, pageSize: number) =>
  (await KtWsApi.getCommunityList(page, pageSize)).map((venue) => ({
    ...venue,
    matches: venue.matches?.map(getMatchFromOtherMatch) ?? [],
  }));

/** The user's venues. Five are enough at first. */
export function CommunityList({ venues }: { venues: ListedVenue[] }) {
  // Lives apart from the venues, so a reload that passes a new list leaves it folded or unfolded
  // as it was. With six venues the toggle appears and five are shown; with five there is none.
  const [isExpanded, setIsExpanded] = useState(false);
  return (
    <>
      {venues.slice(0, isExpanded ? undefined : 5).map((venue) => (
        <ItemViewByCommunityList key={keyOf(venue)} venue={venue} />
      ))}
      {venues.length > 5 && <FoldToggle isExpanded={isExpanded} onTap={() => setIsExpanded(!isExpanded)} />}
    </>
  );
}

/**
 * Fills the shared frame with what is particular to a venue: its first zone, its id, its members
 * and its running matches. Missing figures are shown as 0, and a venue without an id can't be
 * tapped.
 */
export function ItemViewByCommunityList({ venue }: { venue: ListedVenue }) {
  const isNew = useIsNew(venue);
  const { _id: id, title, image, background, status, union_list, matches } = venue;
  // A venue may list several zones, but just the first is named. Without one the line is left out.
  const zone = union_list?.[0]?.title;
  return (
    <CircleItem
      circle={venue}
      matches={matches}
      background={background ?? 'assets/images/main/scene_module/bg_default_community.png'}
      shade={0.78}
      onTap={id === null ? undefined : () => KtRouter.goCommunityDetailPage(id)}
    >
      <span className={styles.card}>
        <CircleLogo status={status}>
          <KtImage src={image} avatarMode width={60} height={60} />
        </CircleLogo>
        <span className={styles.words}>
          <span className={styles.title}>
            <KtText fontWeight={700}>{title ?? '--'}</KtText>
            <ForwardIcon size={15} color="var(--text-soft)" />
          </span>
          {zone && (
            <KtText className={styles.zone} fontSize={11} color="var(--text-soft)">
              {zone}
            </KtText>
          )}
          <span className={styles.details}>
            <Detail icon="icon_id_community">{id ?? 0}</Detail>
            <Detail icon="icon_people_community">
              {venue.member_count ?? 0}/{venue.max_member_num_limit ?? 0}
            </Detail>
            <Detail icon="icon_handler_community" title="开赛中:" color="var(--gold)">
              {venue.match_count ?? 0}
            </Detail>
          </span>
        </span>
        {isNew && (
          <KtText className={styles.new} fontSize="tiny" fontWeight={600} color="#fff">
            新
          </KtText>
        )}
      </span>
    </CircleItem>
  );
}

/** Whether the user has only just created it. */
function useIsNew({ _id: id }: ListedVenue): boolean {
  // The mark is set by a look into the store and taken off by a timer; `look` itself never clears
  // it.
  const view = useView();
  const [isNew, setIsNew] = useState(false);
  const look = async () => {
    // The store answers later, and the card may be gone by then, so `mounted` is checked after the
    // wait and not before it.
    const hasTag = await KtLocalStorage.hasCreateCommunityTag(id ?? 0);
    if (hasTag && view.mounted) setIsNew(true);
  };
  useFirstFrame(look);
  // The list may have heard of it before the page that creates it.
  useVisibility({ onPopNext: () => void look() });
  // The half minute starts when the mark appears. Another look that finds the tag meanwhile sets
  // the same value, so the effect doesn't run again and the time isn't prolonged. The cleanup
  // stops the timer when the card goes away.
  useEffect(() => {
    if (!isNew) return;
    const timer = setTimeout(() => setIsNew(false), 30_000);
    return () => clearTimeout(timer);
  }, [isNew]);
  return isNew;
}
