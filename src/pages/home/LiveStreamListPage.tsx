import { HttpApi } from '../../api/http_api.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './lists.module.css';

/** What is on the air, to look up: the streams are watched elsewhere. */
export default function LiveStreamListPage() {
  return (
    <KtScaffold appBar={<KtAppBar title="视频直播" />}>
      <div className={styles.content}>
        <KtListView
          query={HttpApi.getLiveStreamList}
          innerPaddingTop={10}
          itemBuilder={({ image, title, memo }) => (
            <div className={styles.row}>
              <KtImage src={image} width={124} height={70} borderRadius={6} />
              <span className={styles.words}>
                <KtText fontSize={14} fontWeight={700} lineHeight={1.45} maxLines={2}>
                  {title}
                </KtText>
                <KtText fontSize={11.33} color="var(--text-dim)">
                  {memo}
                </KtText>
              </span>
            </div>
          )}
        />
      </div>
    </KtScaffold>
  );
}
