/*
 * Draws the user's zones as cards in the shared frame, folded to two until the user asks for the
 * rest. The zones come from the caller, and just the folding is kept here. Each card adds the
 * zone's logo, title and three figures to the frame, which in turn shows the matches below.
 */
import { type ComponentType, useState } from 'react';
import type { UnionListItemData } from '../../models/zones.ts';
import { KtRouter } from '../../navigation/router.ts';
import { ForwardIcon, MatchIcon, PeopleIcon, VenueIcon } from '../../ui/display/icons.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { keyOf } from '../../ui/keys.ts';
import { FoldToggle } from '../shared/circles/FoldToggle.tsx';
import { CircleItem, CircleLogo } from './CircleItem.tsx';
import styles from './UnionList.module.css';

/** The user's zones. Two are enough at first. */
export function UnionList({ zones }: { zones: UnionListItemData[] }) {
  // Belongs to the list and not to its data, so zones loaded anew don't fold it. Three zones show
  // two and the toggle; unfolded, all three.
  const [isExpanded, setIsExpanded] = useState(false);
  return (
    <>
      {zones.slice(0, isExpanded ? undefined : 2).map((zone) => (
        <ItemViewByUnionList key={keyOf(zone)} zone={zone} />
      ))}
      {zones.length > 2 && <FoldToggle isExpanded={isExpanded} onTap={() => setIsExpanded(!isExpanded)} />}
    </>
  );
}

/**
 * A zone without an id gets no tap handler, as there is no page to open. Its matches are passed on
 * as they are, unlike those of a venue, which its loader converts first; a missing list becomes an
 * empty one.
 */
function ItemViewByUnionList({ zone }: { zone: UnionListItemData }) {
  const { _id: id, title, image, background, status, matches } = zone;
  return (
    <CircleItem
      circle={zone}
      matches={matches ?? []}
      background={background}
      shade={0.8}
      onTap={id === null ? undefined : () => KtRouter.goUnionDetailPage(id)}
    >
      <span className={styles.card}>
        <CircleLogo status={status}>
          <KtImage src={image} width={64} height={64} borderRadius={8} borderWidth={1} borderColor="var(--gold)" />
        </CircleLogo>
        <span className={styles.title}>
          <KtText fontSize={17} fontWeight={700}>
            {title ?? '--'}
          </KtText>
          <ForwardIcon size={16} color="var(--text-soft)" />
        </span>
        <span className={styles.figures}>
          <Figure icon={VenueIcon} name="赛馆" value={zone.member_count} />
          <Figure icon={PeopleIcon} name="人数" value={zone.all_user_count} />
          <Figure icon={MatchIcon} name="开赛中" value={zone.match_count} />
        </span>
      </span>
    </CircleItem>
  );
}

type FigureOptions = { icon: ComponentType<{ size: number }>; name: string; value: number | null };

/**
 * The icon is renamed to `Icon` because JSX takes a lower-case tag for an HTML element. A missing
 * value is shown as 0.
 */
const Figure = ({ icon: Icon, name, value }: FigureOptions) => (
  <span className={styles.figure}>
    <Icon size={14} />
    <KtText fontSize="small" color="var(--text-soft)">
      {name}:{value ?? 0}
    </KtText>
  </span>
);
