/*
 * Shows the statement on creating a venue as fixed paragraphs, with a button that closes the page.
 * Reading it records nothing: the consent is the check box on the creation page, which links here.
 */
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtRichText } from '../../ui/display/KtText.tsx';
import styles from './CreateCommunityAgreement.module.css';

/**
 * Each text serves as its own React key, so no two paragraphs may be the same.
 */
const paragraphs = [
  '平台开设赛馆，是为了让会员多一处交流的地方，切磋牌艺，增进专业水平，享受健康的生活方式。赛馆的一切活动都遵守中华人民共和国的法律法规。',
  '会员应当依法行事。严禁借赛馆或平台之名进行诈骗、非法集资、传播有害内容、组织非法聚集，严禁商业欺诈和不正当竞争。如有违反，平台将取消其会员资格，并向有关部门举报。',
  '赛馆的管理者负责监督馆内的活动和会员的行为，及时发现并处理风险，同时保持反馈渠道畅通，认真对待每一条意见。',
  '平台将不断改进赛馆的运营与服务，与全体会员一起传递积极向上的价值观。',
  '欢迎大家监督赛馆的各项活动。如发现违法违规行为，请通过平台的举报渠道反映，或直接向有关部门举报。',
];

/** What whoever opens a venue agrees to. */
export default function CreateCommunityAgreement() {
  const view = useView();
  // The closing words are kept out of `paragraphs` because they have a brighter colour and a line
  // break of their own.
  return (
    <KtScaffold
      appBar={<KtAppBar title="赛馆创建声明" />}
      bottomNavigationBar={<KtFootButton text="知道了" onTap={() => KtRouter.pop(view)} />}
    >
      <div className={styles.text}>
        {paragraphs.map((text) => (
          <KtRichText key={text} fontSize="small" lineHeight={1.7} color="var(--text-soft)" spans={[{ text }]} />
        ))}
        <KtRichText fontSize="small" lineHeight={1.7} color="#fff" spans={[{ text: '特此声明!\nPemvo' }]} />
      </div>
    </KtScaffold>
  );
}
