/*
 * Stacks several sections above an endless list of videos. The sections are handed to the list
 * view as its inner top, and each asks for its own data, so a slow or failed one doesn't hold up
 * the rest. While an answer is coming a section returns an empty room of about its later size, and
 * with nothing to show it returns nothing. The width measured here is passed down, and the heights
 * of posters and videos follow from it.
 */
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { VideoType } from '../../common/enums.ts';
import type { VideoListItemData } from '../../models/content.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { Room } from '../../ui/display/Room.tsx';
import { useLoaded, usePolled } from '../../ui/useLoaded.ts';
import { useSize } from '../../ui/useSize.ts';
import { KtAppBarByMainPage } from '../shared/KtAppBarByMainPage.tsx';
import lists from '../shared/lists.module.css';
import { MatchItemView } from '../shared/matches/MatchItemView.tsx';
import { VideoLogo } from '../shared/VideoLogo.tsx';
import { FeaturedRankList } from './FeaturedRankList.tsx';
import styles from './OfficialMatch.module.css';
import { WonderfulFreeze } from './WonderfulFreeze.tsx';

const offline = 2;

/**
 * The third tab: what is on in the halls. Each section loads for itself, and keeps the room that it will probably take
 * until it knows.
 */
export function OfficialMatch() {
  // For a guest the recommended matches and the ranking aren't mounted at all, so their requests
  // aren't sent either. A login mounts them, as this hook renders the tab anew.
  const { isNotLogin } = useHolder(UserAuthInfo);
  const [box, size] = useSize();
  // What the content has after 20 is taken off the box. A box of 360 gives 340, and with it a
  // poster 136 high and videos 191.25 high.
  const width = size.width - 20;
  const top = (
    <>
      <OfficialMainMatch width={width} />
      {!isNotLogin && <OfficialMatchQuickAccess />}
      {!isNotLogin && <FeaturedRankList width={width} />}
      <WonderfulFreeze width={width} />
      <div className={styles.title}>
        <KtTitle title="动感时刻" />
      </div>
    </>
  );
  return (
    <KtScaffold safeAreaBottom={false} appBar={<KtAppBarByMainPage section="live" />}>
      <div ref={box} className={lists.content}>
        <KtListView
          query={(page, pageSize) => HttpApi.getVideoList(page, pageSize, VideoType.dynamicMoments)}
          itemBuilder={(video) => <ItemViewByDynamicMoments video={video} width={width} />}
          innerTop={top}
          innerPaddingTop={16.67}
        />
      </div>
    </KtScaffold>
  );
}

/** The poster of the match that the platform puts forward. */
function OfficialMainMatch({ width }: { width: number }) {
  // There are three outcomes without a poster: an empty room while the answer is coming, nothing
  // when it isn't coming any more and there is no match, and nothing for a match that has no
  // picture.
  const { data: match, isComing } = useLoaded(HttpApi.getOfficialMatchInfo, { memory: 'official match' });
  // The room and the poster share this height, so the sections below don't jump when the picture
  // takes its place.
  const height = 0.4 * width;
  if (!match) return isComing && <Room height={height} marginBottom={21.67} />;
  const { id, title, poster } = match;
  if (!poster) return null;
  return (
    <KtGestureDetector
      className={styles.poster}
      label={title ?? ''}
      onTap={() => id && void KtRouter.goLiveTournamentDetailsPage(id)}
    >
      <KtImage src={poster} width={width} height={height} fit="fill" />
      {title && (
        <span className={styles.name}>
          <KtText color="#fff">{title}</KtText>
        </span>
      )}
    </KtGestureDetector>
  );
}

/** The next tournaments that the platform recommends. */
function OfficialMatchQuickAccess() {
  // Asked repeatedly, unlike the poster above, so the list can change while the tab is open. It
  // asks for the first page, which is 0 here, with two matches.
  const { data: matches, isComing } = usePolled(
    () => KtWsApi.getOfficialMatchesList(offline, { pageno: 0, pagesize: 2, onlyRecommend: 1 }),
    { memory: 'recommended matches' },
  );
  // Only the 170px grow with the text scale: the room is 293px high at a scale of 1 and 327px at
  // 1.2.
  if (!matches) return isComing && <Room height="calc(123px + 170px * var(--text-scale))" marginBottom={26} />;
  // An empty answer hides the title too, and with it the way to the full list.
  if (!matches.length) return null;
  return (
    <section className={styles.matches}>
      <KtTitle title="比赛列表" needDefaultRightSlot onTapByRight={() => void KtRouter.goLiveTournamentPage()} />
      {matches.map((match) => (
        <MatchItemView key={match.id} match={match} leftSpacing={0} rightSpacing={0} />
      ))}
    </section>
  );
}

/**
 * The picture keeps 16:9, as 0.5625 is 9 / 16. A video whose id is null is shown, but a tap on it
 * does nothing.
 */
function ItemViewByDynamicMoments({ video, width }: { video: VideoListItemData; width: number }) {
  return (
    <KtGestureDetector
      className={styles.video}
      onTap={() => video.id !== null && void KtRouter.goVideoDetailPage(video.id)}
    >
      <VideoLogo video={video} width={width} height={0.5625 * width} padding="8px 12px" showTitle />
    </KtGestureDetector>
  );
}
