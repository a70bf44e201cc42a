/*
 * Draws a match as a card in a list, with a strip of facts at the bottom whose pieces are exported
 * as well. The status from MatchShowStatus picks the status block and decides whether a count-down
 * to the start may appear. A count-down that ends goes through tellLists, which shares one time
 * stamp among all cards, and then draws itself away. A tap hands the match to useOpenMatch, with a
 * check that looks up the user's role in the holders of venues and zones.
 */
import { type CSSProperties, type ReactNode, useReducer } from 'react';
import { MatchLevel, MatchMode, MatchType, QualificationType, SignupStatus, VipLevel } from '../../../common/enums.ts';
import { KtEvent, MatchListEvent } from '../../../common/events.ts';
import { LocalIconUtil } from '../../../common/pictures.ts';
import { ScreenAdapter } from '../../../common/screen_adapter.ts';
import { day, KtTimeUtil } from '../../../common/time.ts';
import type { MatchLiveListItemData } from '../../../models/match.ts';
import { matchModeOf, startText } from '../../../models/match_start.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../../../state/circles.ts';
import { read } from '../../../state/holder.ts';
import { ClockIcon, PeopleIcon, PlaceIcon } from '../../../ui/display/icons.tsx';
import { KtCountDown } from '../../../ui/display/KtCountDown.tsx';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import { KtPopup } from '../../../ui/feedback/KtPopup.tsx';
import { GameTypeBuilder } from './GameTypeBuilder.tsx';
import styles from './MatchItemView.module.css';
import { MatchStatusBlock } from './MatchStatusBlock.tsx';
import { MatchShowStatus } from './match_show_status.ts';
import { useOpenMatch } from './open_match.ts';

type Options = { match: MatchLiveListItemData; leftSpacing?: number; rightSpacing?: number };

/** A match in a list: when it begins, who comes, and where the user stands with it. A tap opens it. */
export function MatchItemView({ match, leftSpacing = 10, rightSpacing = 10 }: Options) {
  const status = MatchShowStatus.ofMatch(match);
  // The phone's clock may think otherwise.
  const hasBegun = status === MatchShowStatus.inProgress || status === MatchShowStatus.end;
  // The role check is passed as a function, so it reads the holder when it is called, and a role
  // learnt after the card was drawn still counts. The two count-downs have different limits: one
  // to the start shows from exactly a day on, one to the deadline from a second less. A fee is
  // told only for online matches, an address only for the others. A level of null differs from 0,
  // so it counts as a level.
  return (
    <KtGestureDetector
      className={styles.card}
      style={{ marginLeft: leftSpacing, marginRight: rightSpacing }}
      onTap={useOpenMatch(match, () => isRunByUser(match))}
    >
      <span className={styles.panel}>
        <KtImage src={LocalIconUtil.getMatchIcon(match.icon)} width={70} height={70} borderRadius={6.67} />
        <span className={styles.words}>
          <KtText maxLines={3}>{match.title ?? '--'}</KtText>
          <span className={styles.facts}>
            <GameTypeBuilder gameType={match.game_type} />
            <span className={styles.status}>
              <MatchStatusBlock status={status} />
            </span>
            {!hasBegun && <TimeLeft until={match.start_time} within={day} label="距开赛:" color="#de6a31" size={12} />}
            {match.signup_status === SignupStatus.open && match.match_mode !== MatchMode.startWhenFullPerson && (
              <span className={styles.deadline}>
                <TimeLeft until={match.entry_deadline} within={day - 1} color="var(--text-dim)" size={11.33} />
              </span>
            )}
          </span>
        </span>
      </span>
      <span className={styles.strip}>
        <Start match={match} />
        {match.match_type === MatchType.online && hasFee(match) && (
          <EntryFee match={match} hasLevel={match.vip_free_level !== 0} />
        )}
        <Entrants match={match} />
        {match.match_type !== MatchType.online &&
          KtPopup.text(<Address address={match.address ?? ''} />, match.address ?? '')}
      </span>
    </KtGestureDetector>
  );
}

/**
 * Other ways to qualify get no fee in the strip at all.
 */
const hasFee = ({ qualification_type: type }: MatchLiveListItemData) =>
  type === QualificationType.free || type === QualificationType.card;

/** Whoever runs a venue or a zone, its matches are open to. That is known once the user has been there. */
function isRunByUser({ match_level, creator_id }: MatchLiveListItemData): boolean {
  // The id alone doesn't say whether it belongs to a zone or a venue; the level of the match picks
  // the holder to read. Matches of other levels are run by nobody here.
  const creator = creator_id ?? 0;
  if (match_level === MatchLevel.union) return read(UnionDetailsProvider, creator).isManager;
  return match_level === MatchLevel.community && read(CommunityDetailsProvider, creator).isManager;
}

/**
 * The time is in seconds, on the scale of getNowBySecond, and "within" is the longest rest that is
 * still shown.
 */
type Time = { until: number | null; within: number; label?: string; color: string; size: number };

/** When the time has come, the lists have something new to show, and this has nothing more. */
function TimeLeft({ until, within, label, color, size }: Time) {
  // When the time is up no prop has changed, so this counter forces the render that finds nothing
  // left. It stands before the early return because hooks must run in each render.
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  // A missing time counts as 0, which is long past, so nothing is drawn. With a limit of 60, a
  // rest of 60 seconds is shown, while 61 and 0 are not.
  const seconds = (until ?? 0) - KtTimeUtil.getNowBySecond();
  if (seconds <= 0 || seconds > within) return null;
  const finish = () => {
    tellLists();
    redraw();
  };
  return (
    <span className={styles.time}>
      {label && (
        <KtText fontSize={size} color="#a6a6a6">
          {label}
        </KtText>
      )}
      <KtCountDown seconds={seconds} textColor={color} textSize={size} textWeight={400} onFinish={finish} />
    </span>
  );
}

/** Many matches begin on the hour: one reload tells of all of them. */
function tellLists(): void {
  const now = KtTimeUtil.getNowBySecond();
  // If three cards end in second 1000, the first stores 1000 and fires, and the other two return
  // here.
  if (now === toldAt) return;
  // Stored before the event is fired, so a listener that leads back here within the same second
  // fires no second one.
  toldAt = now;
  KtEvent.fire(new MatchListEvent());
}
/**
 * Kept outside the components, as all cards must share it. It starts at 0, which no present second
 * equals.
 */
let toldAt = 0;

// The strip at the bottom

type About<Key extends keyof MatchLiveListItemData> = { match: Pick<MatchLiveListItemData, Key> };

/** When a match begins, or what it waits for. */
export function Start({ match }: About<'match_mode' | 'game_type' | 'start_time'>) {
  const mode = matchModeOf(match);
  // Only a start by time has a date to show with the clock; any other mode is told by its name
  // alone.
  if (mode !== MatchMode.startByTime) return <Words size={11.33}>{MatchMode.getName(mode)}</Words>;
  return <Fact icon={<ClockIcon size={13.5} />}>{startText(mode, match.start_time, 'MM-dd HH:mm')}</Fact>;
}

/**
 * 12 teams of 64 read "12队/64队". A limit of null or 0 means that there is none, and a missing
 * count reads as 0.
 */
export const Entrants = ({ match: { entry_count, max_entry_limit } }: About<'entry_count' | 'max_entry_limit'>) => (
  <Fact icon={<PeopleIcon size={13.5} />}>
    {entry_count ?? 0}队/{max_entry_limit ? `${max_entry_limit}队` : '无上限'}
  </Fact>
);

type FeeOptions = About<'qualification_type' | 'qualification' | 'vip_free_level'> & {
  /** Members from that level on needn't pay. */
  hasLevel: boolean;
};

/** What opens a match: nothing, a membership from some level on, or cards. */
export function EntryFee({ match, hasLevel }: FeeOptions) {
  const { qualification_type, qualification, vip_free_level } = match;
  // A free match is done here, whatever level or cards it names besides.
  if (qualification_type === QualificationType.free)
    return (
      <Fact icon={<img src="assets/images/main/scene_module/icon_ticket_grey.png" alt="" width={13.3} height={13.3} />}>
        免费
      </Fact>
    );
  // The slash joins two ways in, so it needs both: a level and 2 cards give the level's picture,
  // "/" and "x 2". Without a level only "x 2" is left, and without cards only the picture.
  const needsCard = qualification_type === QualificationType.card;
  return (
    <span className={styles.fact}>
      {hasLevel && (
        <>
          <img
            src={VipLevel.getVipIcon(vip_free_level)}
            alt={VipLevel.getVipName(vip_free_level)}
            width={33.33}
            height={16.67}
          />
          {needsCard && <Words>/</Words>}
        </>
      )}
      {needsCard && (
        <Fact icon={<img src="assets/images/common/icon_online_coupon.png" alt="" width={14} height={10} />}>
          x {qualification?.num ?? 0}
        </Fact>
      )}
    </span>
  );
}

/** A long one scrolls sideways. */
export const Address = ({ address }: { address: string }) => (
  <Fact icon={<PlaceIcon size={13.5} />}>
    <span className={styles.address} style={{ '--room': `${addressWidth()}px` } as CSSProperties}>
      {address}
    </span>
  </Fact>
);

/**
 * The room for an address in pixels: 80 on screens up to 600 wide, 130 up to and including 800,
 * and 180 beyond. It is read at each render of an address.
 */
function addressWidth(): number {
  const { screenWidth } = ScreenAdapter;
  if (screenWidth > 800) return 180;
  return screenWidth > 600 ? 130 : 80;
}

/** One of the things to know about a match, behind its picture. */
export const Fact = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <span className={styles.fact}>
    {icon}
    <Words>{children}</Words>
  </span>
);

/**
 * The text size that the facts share; Start passes a smaller one for the name of a mode.
 */
const Words = ({ size = 12, children }: { size?: number; children: ReactNode }) => (
  <KtText fontSize={size} color="var(--text-dim)">
    {children}
  </KtText>
);
