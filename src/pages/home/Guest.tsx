/*
 * Draws a full-page invitation with a button to the login page. The flag changes the style of the
 * picture and adds three cards about what the venues tab offers.
 */
import { ScreenAdapter } from '../../common/screen_adapter.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './Guest.module.css';

/** What a tab shows to a visitor: an invitation to log in, on the venues tab with what awaits there. */
export function Guest({ isUnionAndCommunityPage = false }) {
  // Dividing by the scale turns the screen height into the page's own units, and a fifth of that
  // is left free at the top: a height of 800 at scale 2 gives 80.
  return (
    <KtScaffold bgColor="#111112" safeAreaBottom={false}>
      <div className={styles.teaser} style={{ paddingTop: ScreenAdapter.screenHeight / ScreenAdapter.scale / 5 }}>
        <div className={`${styles.picture} ${isUnionAndCommunityPage ? styles.union : ''}`}>
          <KtText color="var(--text)" fontSize={23} fontWeight={600}>
            登录即可体验完整功能
          </KtText>
        </div>
        <KtButton
          text="手机号码登录/注册"
          textSize={15.33}
          className={styles.login}
          onTap={() => void KtRouter.goLoginPage({ replace: false })}
        />
        {isUnionAndCommunityPage && (
          <div className={styles.cards}>
            <FeatureCard title="赛区" description="参与大型竞技赛事" />
            <FeatureCard title="赛馆" description="创建或加入多样赛事" />
            <FeatureCard title="训练区" description="四人快速组队开赛" />
          </div>
        )}
      </div>
    </KtScaffold>
  );
}

/**
 * Breaks the description before its last three characters, so eight characters become lines of
 * five and three. The two parts also serve as keys and so must differ, and a text of three
 * characters or fewer would leave the first line empty.
 */
const FeatureCard = ({ title, description }: { title: string; description: string }) => (
  <div className={styles.card}>
    <div className={styles.title}>
      <KtText color="var(--text)" fontSize={17} fontWeight={500}>
        {title}
      </KtText>
    </div>
    {[description.slice(0, -3), description.slice(-3)].map((line) => (
      <KtText key={line} color="var(--text-dim)" fontSize={13} textAlign="center">
        {line}
      </KtText>
    ))}
  </div>
);
