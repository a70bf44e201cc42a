/*
 * Draws one match as a row with its picture, title, place, game type, start and status, and opens
 * it on a tap. Opening is left to `useOpenMatch`, which gets the match and a way to ask whether
 * the user runs it. That answer comes from the user's role where the match is listed, or from
 * having created the match.
 */
import { CircleRole, MatchLevel, MatchMode, MatchType } from '../../common/enums.ts';
import { LocalIconUtil } from '../../common/pictures.ts';
import type { UnionListMatch } from '../../models/listed_matches.ts';
import { matchModeOf, startText } from '../../models/match_start.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { GameTypeBuilder } from '../shared/matches/GameTypeBuilder.tsx';
import { MatchStatusBlock, MatchStatusByMainPage } from '../shared/matches/MatchStatusBlock.tsx';
import { MatchShowStatus } from '../shared/matches/match_show_status.ts';
import { useOpenMatch } from '../shared/matches/open_match.ts';
import styles from './MatchItemViewByMainPage.module.css';

type Options = {
  match: UnionListMatch;
  /** `CircleRole` of the user in the venue or zone that the match is listed under. */
  role?: number | null;
  /** Without a line below it. */
  isLast: boolean;
};

/** A match under one of the user's venues or zones, or in the training area. A tap opens it. */
export function MatchItemViewByMainPage({ match, role = null, isLast }: Options) {
  // The check is passed as a function, so role and user are compared when `useOpenMatch` asks. The
  // start is left out for matches that begin when they are full, as they don't go by a time.
  return (
    <KtGestureDetector
      className={`${styles.match} ${isLast ? '' : styles.line}`}
      onTap={useOpenMatch(match, () => isRunByUser(match, role))}
    >
      <KtImage src={LocalIconUtil.getMatchIcon(match.icon)} width={73} height={73} borderRadius={6.67} />
      <span className={styles.words}>
        <span className={styles.title}>
          <KtText maxLines={3}>{match.title ?? '--'}</KtText>
          <Place matchType={match.match_type} />
        </span>
        <GameTypeBuilder gameType={match.game_type} />
        <span className={styles.bottom}>
          {match.match_mode !== MatchMode.startWhenFullPerson && (
            <KtText fontSize="small" color="var(--text-dim)">
              {startText(matchModeOf(match), match.start_time, 'MM-dd HH:mm')}
            </KtText>
          )}
          <span className={styles.status}>
            <Status status={MatchShowStatus.ofMatch(match)} />
          </span>
        </span>
      </span>
    </KtGestureDetector>
  );
}

/**
 * Anything but `online`, a missing type included, is labelled '线下'.
 */
const Place = ({ matchType }: { matchType: number | null }) => (
  <KtText
    className={styles.place}
    bgColor={matchType === MatchType.online ? '#2bbe66' : '#867cff'}
    color="var(--page)"
    fontSize="tiny"
    fontWeight={700}
  >
    {matchType === MatchType.online ? '线上' : '线下'}
  </KtText>
);

/**
 * Matches that are running or over have a look of their own on the main page; the remaining states
 * share the general block.
 */
const Status = ({ status }: { status: MatchShowStatus }) =>
  status === MatchShowStatus.inProgress || status === MatchShowStatus.end ? (
    <MatchStatusByMainPage status={status} />
  ) : (
    <MatchStatusBlock status={status} />
  );

/**
 * Tells whether the user counts as running this match, in two steps: first by role, then by
 * authorship.
 */
function isRunByUser({ match_level, creator_user_id }: UnionListMatch, role: number | null): boolean {
  // A venue may also list matches that aren't its own. Its managers have no special standing
  // there, so the role counts at these two levels alone.
  const isOfCircle = match_level === MatchLevel.union || match_level === MatchLevel.community;
  if (isOfCircle && CircleRole.isManager(role)) return true;
  // The null check keeps a match without a creator from being taken for the user's own while the
  // user's id is null as well.
  return creator_user_id !== null && creator_user_id === read(UserInfoProvider).userId;
}
