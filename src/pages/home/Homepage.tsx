import { HttpApi } from '../../api/http_api.ts';
import { InformationType, VideoType } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { KtAppBarByMainPage } from '../shared/KtAppBarByMainPage.tsx';
import styles from '../shared/lists.module.css';
import { VideoStrip } from '../shared/VideoLogo.tsx';
import { HomepageBanner } from './HomepageBanner.tsx';
import { ItemViewByInformationList } from './ItemViewByInformationList.tsx';

/** The first tab: banners, some videos, and the latest news below them. */
export function Homepage() {
  const view = useView();
  const { data: banners = [] } = useLoaded(HttpApi.getBannerList);
  const { data: videos = [] } = useLoaded(() => HttpApi.getVideoList(1, 10, VideoType.videoRecommendation));

  const top = (
    <div className={styles.top}>
      <HomepageBanner banners={banners} />
      {videos.length > 0 && (
        <section>
          <KtTitle title="视频推荐" needDefaultRightSlot onTapByRight={() => void KtRouter.goVideoTeachPage(view)} />
          <VideoStrip videos={videos} />
        </section>
      )}
      <KtTitle title="热门资讯" needDefaultRightSlot onTapByRight={() => void KtRouter.goInformationListPage(view)} />
    </div>
  );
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
