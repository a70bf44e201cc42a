import { KtRouter } from '../../../navigation/router.ts';
import { KtFootButton, KtFootButtons } from '../../../ui/display/KtButton.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './DetailButtons.module.css';

/** What there is to do for who doesn't belong to a venue or a zone. */
export const DetailSingleButton = KtFootButton;

const DetailFloatingButton = ({ icon, text, onTap }: { icon: string; text: string; onTap: () => void }) => (
  <KtFootButton className={styles.floating} onTap={onTap}>
    <img src={icon} alt="" width={20} height={20} />
    <KtText color="#000" fontWeight={500}>
      {text}
    </KtText>
  </KtFootButton>
);

/** What those who run the venue or zone hold matches with. */
export const OrganiserButtons = ({ id, level }: { id: number; level: number }) => (
  <KtFootButtons>
    <DetailFloatingButton
      icon="assets/images/main/scene_module/icon_draft.png"
      text="赛事模板"
      onTap={() => KtRouter.goMatchTemplateListPage(id, level)}
    />
    <DetailFloatingButton
      icon="assets/images/main/scene_module/icon_add_circle.png"
      text="创建赛事"
      onTap={() => void KtRouter.goMatchCreatePage(id, level)}
    />
  </KtFootButtons>
);
