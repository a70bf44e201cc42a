/*
 * Shows the career of one player, given by the id in the route. One polled card feeds the
 * backdrop, the profile, the honours, the counts, the figures and the poster to share, while the
 * list of matches is loaded in pages of its own. The page is drawn before the card is there, so
 * the parts either wait for it or show placeholders. From here taps lead on to the wall of honours
 * and to the ranking of a match.
 */
import type { ReactNode } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { isYes } from '../../common/enums.ts';
import { HonorType } from '../../common/honors.ts';
import { KtTimeUtil } from '../../common/time.ts';
import { getAreaNameByCountryList } from '../../models/region.ts';
import { nameInRankings, type UserHonorRankData, type UserMatchRecordData } from '../../models/users.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Extra } from '../../navigation/routes.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { ForwardIcon, IdIcon, PlaceIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFigures } from '../../ui/display/KtFigures.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { KtShareDialog } from '../../ui/share/poster.tsx';
import { ShareIconWidget } from '../../ui/share/ShareIconWidget.tsx';
import { useLoaded, usePolled } from '../../ui/useLoaded.ts';
import { MatchLevelText } from '../shared/matches/MatchLevelText.tsx';
import { ListTitle } from '../shared/ranks/ListTitle.tsx';
import { Fact } from './Fact.tsx';
import { KtShareHonorDialog } from './KtShareHonorDialog.tsx';
import styles from './PersonRankDetailPage.module.css';

/** A player's career: place, honours, figures, and the matches behind them. */
export default function PersonRankDetailPage({
  extra: { userId, priorityShowRealName },
}: {
  /**
   * `userId` is enough to start both requests. `priorityShowRealName` is only passed along, to the
   * profile and the poster, where `nameInRankings` makes use of it.
   */
  extra: Extra<'/person-rank-detail-page'>;
}) {
  // The signed-in user, needed to tell whether this is their own career: the share button appears
  // when the card's `uid` equals theirs.
  const user = useHolder(UserInfoProvider);
  const ask = () => KtWsApi.userHonorRank(userId);
  // `card` is undefined until the first answer, so everything below has to cope without it.
  // Figures then show 0 or 0.00%, while backdrop and counts are left out.
  const { data: card } = usePolled(ask, { isCalm: true, overlay: true, toast: true });
  return (
    <KtScaffold>
      <div className={styles.page}>
        {card && (
          <div className={styles.backdrop}>
            <KtImage src={card.icon} avatarMode width={480} height={480} customScale={0.2} />
          </div>
        )}
        <KtAppBar
          bgColor="transparent"
          right={
            card?.uid === user.userId && (
              <ShareIconWidget
                onTap={() => KtShareDialog.show(<KtShareHonorDialog {...{ card, priorityShowRealName }} />)}
              />
            )
          }
        />
        <Profile {...{ card, userId, priorityShowRealName }} />
        <div className={styles.honors}>
          {card?.honor_list?.length ? <Honors card={card} /> : <i />}
          {card && <Counts {...card} />}
        </div>
        <div className={styles.figures}>
          <Figure value={card?.points ?? 0} label="积分" />
          <Figure value={card?.win_rate || '0.00%'} label="总胜率" />
          <Figure value={card?.first_rate || '0.00%'} label="头游率" />
        </div>
        <KtTitle title="参赛战绩" />
        <RecordListFragment userId={userId} />
      </div>
    </KtScaffold>
  );
}

/**
 * The card is optional, as the profile is drawn while it still loads. The id comes from the route
 * and can be shown from the start.
 */
type ProfileOptions = Extra<'/person-rank-detail-page'> & { card?: UserHonorRankData };

/**
 * Before the card comes, the box for the face stays empty, the name is two dashes and the place
 * reads as unranked, because a missing rank is passed on as 0. The surrounding boxes are there
 * from the beginning, so the card fills them in and adds no new ones but the home region.
 */
function Profile({ card, userId, priorityShowRealName }: ProfileOptions) {
  return (
    <div className={styles.profile}>
      <div className={styles.face}>
        {card && <KtImage src={card.icon} avatarMode width={60} height={60} borderWidth={1} borderColor="#9a9a9a" />}
      </div>
      <div className={styles.names}>
        <KtText color="var(--text)" fontSize={17} fontWeight={600} maxLines={5}>
          {card ? nameInRankings(card, priorityShowRealName) : '--'}
        </KtText>
        <div className={styles.facts}>
          <Fact icon={<IdIcon size={14} />}>{userId}</Fact>
          {card && <Home {...card} />}
        </div>
      </div>
      <div className={styles.rank}>
        <KtText color="var(--text-dim)" fontSize="small">
          积分榜排名
        </KtText>
        <Rank rank={card?.rank ?? 0} />
      </div>
    </div>
  );
}

/**
 * A component of its own because the lookup is a hook, and hooks must not be called conditionally.
 * `Profile` mounts it once there is a card, so country and province are known by the time the
 * lookup runs.
 */
function Home({ country, province }: UserHonorRankData) {
  const { data: name } = useLoaded(() => getAreaNameByCountryList(country, province));
  // Until the name is found, or if there is none, nothing is drawn, not even the icon.
  return name && <Fact icon={<PlaceIcon size={14} />}>{name}</Fact>;
}

/**
 * Anything below 1 counts as unranked, including the 0 that stands for a null rank. Rank 7 shows
 * as NO. followed by a large 7.
 */
const Rank = ({ rank }: { rank: number }) =>
  rank < 1 ? (
    <KtText color="var(--text-soft)" fontSize="title">
      未上榜
    </KtText>
  ) : (
    <span className={styles.place}>
      <KtText color="var(--gold)" fontSize="small" fontWeight={600}>
        NO.
      </KtText>
      <KtFigures fontSize={28}>{rank}</KtFigures>
    </span>
  );

/** The first three honours obtained, before the way to all of them. */
function Honors({ card: { honor_list, nick } }: { card: UserHonorRankData }) {
  // The tap hands over the full list, while the icons are a selection. Of 5 honours with 4
  // obtained, 3 icons are shown and all 5 go to the wall, which does its own sorting. If none is
  // obtained, the words and the arrow remain as the way there. The page mounts this for a list
  // that isn't empty; otherwise a bare element takes its place, so that the counts stay the second
  // child of the row.
  const honors = honor_list ?? [];
  return (
    <KtGestureDetector className={styles.wall} onTap={() => void KtRouter.goHonorWallPage(honors, nick ?? '')}>
      {honors
        .filter(({ status }) => isYes(status))
        .slice(0, 3)
        .map(({ honor_id, status }) => (
          <img key={honor_id} src={HonorType.getIcon(honor_id, status)} alt={HonorType.getName(honor_id)} />
        ))}
      <KtText color="var(--text-soft)" fontSize="small">
        Ta的荣誉墙
      </KtText>
      <ForwardIcon size={13} color="var(--text-dim)" />
    </KtGestureDetector>
  );
}

/**
 * Gets the whole card spread into its props and uses two fields of it. Each count decides for
 * itself whether it appears.
 */
const Counts = ({ champion, reward }: UserHonorRankData) => (
  <div className={styles.counts}>
    <Count count={champion} of="次冠军" />
    <Count count={reward} of="次奖圈" />
  </div>
);

/**
 * For null or 0 the comparison yields `false`, which React doesn't draw. Testing `count` by itself
 * would put a bare 0 on the page.
 */
const Count = ({ count, of }: { count: number | null; of: string }) =>
  (count ?? 0) > 0 && (
    <span className={styles.count}>
      <KtFigures fontSize={20}>{count}</KtFigures>
      <KtText color="var(--text-soft)" fontSize="small">
        {of}
      </KtText>
    </span>
  );

/**
 * Takes any node, since points are a number and the rates come as ready-made text. The fallbacks
 * are set by the caller, so a value always arrives here.
 */
const Figure = ({ value, label }: { value: ReactNode; label: string }) => (
  <div className={styles.figure}>
    <KtText color="var(--text)" fontSize={17} fontWeight={700}>
      {value}
    </KtText>
    <KtText color="var(--text-dim)" fontSize="small">
      {label}
    </KtText>
  </div>
);

// The matches

const RecordListFragment = ({ userId }: { userId: number }) => (
  <div className={styles.records}>
    <KtListView
      query={(page, pageSize) => KtWsApi.userMatchRecord(page, pageSize, userId)}
      pageNo={0}
      renewsOnReturn
      itemBuilder={(match) => <ItemViewByRecordList match={match} />}
      outerTop={<TitleLayoutByRecordList />}
      hideOuterTopWhenDataNull
    />
  </div>
);

/**
 * Shares the `record` class with the rows, so its three titles must keep the order of their cells:
 * match, place, points.
 */
const TitleLayoutByRecordList = () => (
  <div className={`${styles.record} ${styles.titles}`}>
    <ListTitle>赛事</ListTitle>
    <ListTitle>名次</ListTitle>
    <ListTitle>积分</ListTitle>
  </div>
);

/**
 * The tap passes on the whole record and not just its id, because the ranking page draws its
 * header from the match it is given.
 */
function ItemViewByRecordList({ match }: { match: UserMatchRecordData }) {
  // A null rank means the player didn't make the ranking and is put in words, in smaller type; a
  // number is shown as it is. Missing points count as 0, a missing title as two dashes.
  const { title, match_level, starttime, rank, points } = match;
  return (
    <KtGestureDetector className={styles.record} onTap={() => void KtRouter.goMatchRankPage(match)}>
      <span className={styles.match}>
        <KtText color="var(--text)" fontSize="text" maxLines={2}>
          {title ?? '--'}
        </KtText>
        <span className={styles.facts}>
          <MatchLevelText level={match_level} />
          <KtText color="var(--text-dim)" fontSize="small">
            {KtTimeUtil.timeFormat(starttime ?? 0, 'yyyy.MM.dd')}
          </KtText>
        </span>
      </span>
      <KtText color="var(--text-soft)" fontSize={rank === null ? 'small' : 'text'}>
        {rank ?? '未入围'}
      </KtText>
      <KtText color="var(--gold)" fontSize="text" fontWeight={500}>
        {points ?? 0}
      </KtText>
    </KtGestureDetector>
  );
}
