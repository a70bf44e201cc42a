/*
 * Works out who holds a match from its level and draws the picture of a zone or venue. Only these
 * two get a circle, and callers take its presence as the sign for showing badge and ID.
 */
import { MatchLevel } from '../../common/enums.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtImage } from '../../ui/display/KtImage.tsx';
import styles from './organiser.module.css';

/**
 * `kind` is both shown as text and compared to choose pictures and styles, so its two values have
 * to match those comparisons exactly.
 */
type Circle = { kind: '赛区' | '赛馆'; id: number | null; icon: string | null };
type Organiser = { name: string; circle?: Circle };

/** Who holds a match: the platform, a zone, a venue, or a person. */
export function organiserOf(match: MatchDetailsProvider): Organiser {
  switch (match.matchLevel) {
    case MatchLevel.official:
      return { name: '官方赛' };
    case MatchLevel.union:
      // A missing name becomes '', while id and icon may stay null.
      return { name: match.unionName ?? '', circle: { kind: '赛区', id: match.unionId, icon: match.unionIcon } };
    case MatchLevel.community: {
      const { communityId: id, communityIcon: icon } = match;
      return { name: match.communityName ?? '', circle: { kind: '赛馆', id, icon } };
    }
    case MatchLevel.personal:
      return { name: '训练区赛' };
    default:
      return { name: '' };
  }
}

/** The picture of a venue is round, that of a zone a square. */
export function OrganiserPicture({ circle: { kind, icon }, size }: { circle: Circle; size: number }) {
  // The picture is 4 smaller than its frame: size 60 gives 56, with a corner radius of 10.
  const isVenue = kind === '赛馆';
  return (
    <span className={styles.picture} style={{ width: size, height: size }}>
      <KtImage src={icon} avatarMode={isVenue} width={size - 4} height={size - 4} borderRadius={size / 6} />
      <img src={`assets/images/gameGd/share/rim_${isVenue ? 1 : 2}.png`} alt="" className={styles.rim} />
    </span>
  );
}
