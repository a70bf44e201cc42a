import type { ReactNode } from 'react';
import { KtRouter } from '../../../navigation/router.ts';
import { KtButton } from '../../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './DetailButtons.module.css';

/** The bar at the foot of a venue's or a zone's page, with one button or two. */
export const DetailButtons = ({ children }: { children: ReactNode }) => <div className={styles.bar}>{children}</div>;

const DetailFloatingButton = ({ icon, text, onTap }: { icon: string; text: string; onTap: () => void }) => (
  <KtGestureDetector className={styles.half} onTap={onTap}>
    <img src={icon} alt="" width={20} height={20} />
    <KtText color="#000" fontWeight={500}>
      {text}
    </KtText>
  </KtGestureDetector>
);

export const DetailSingleButton = ({ text, onTap }: { text: string; onTap: () => void }) => (
  <KtButton text={text} textSize={15.33} height={40} borderRadius={100} onTap={onTap} />
);

/** What those who run the venue or zone hold matches with. */
export function OrganiserButtons({ id, level }: { id: number; level: number }) {
  return (
    <DetailButtons>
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
    </DetailButtons>
  );
}
