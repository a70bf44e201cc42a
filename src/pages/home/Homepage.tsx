/*
 * Builds the home tab as one paged news list, with banners, recommended videos and the news title
 * handed to it as its top part. The list asks for its own pages, while banners and videos load by
 * themselves, so the news need not wait for them.
 */
import { HttpApi } from '../../api/http_api.ts';
import { InformationType, VideoType } from '../../common/enums.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { KtAppBarByMainPage } from '../shared/KtAppBarByMainPage.tsx';
import styles from '../shared/lists.module.css';
import { VideoSection } from '../shared/VideoLogo.tsx';
import { HomepageBanner } from './HomepageBanner.tsx';
import { ItemViewByInformationList } from './ItemViewByInformationList.tsx';

/** The first tab: banners, some videos, and the latest news below them, which nothing pushes away from a finger. */
export function Homepage() {
  // The video section gets a function rather than a result, so building this part sends no request
  // for videos by itself.
  const top = (
    <div className={styles.top}>
      <HomepageBanner />
      <VideoSection
        title="视频推荐"
        ask={() => HttpApi.getVideoList(1, 10, VideoType.videoRecommendation)}
        onMore={() => void KtRouter.goVideoTeachPage()}
      />
      <KtTitle title="热门资讯" needDefaultRightSlot onTapByRight={() => void KtRouter.goInformationListPage()} />
    </div>
  );
  // The list supplies page and page size, and the query only puts the kind of news in front. Pages
  // are not loaded automatically.
  return (
    <KtScaffold safeAreaBottom={false} appBar={<KtAppBarByMainPage section="home" />}>
      <div className={styles.content}>
        <KtListView
          query={(page, pageSize) => HttpApi.getNewsList(InformationType.hotInfomation, page, pageSize)}
          itemBuilder={(article) => <ItemViewByInformationList article={article} />}
          pageSize={10}
          autoPageLoad={false}
          innerTop={top}
          innerPaddingTop={16.67}
        />
      </div>
    </KtScaffold>
  );
}
