/*
 * Draws the head of a zone's page from the shared zone state, which may not have loaded yet. Until
 * it has, the picture and the number are held back, and a missing title is empty text. Managers
 * get two more ways on: the picture leads to the management page, and a button to the card bag.
 */
import { HttpApi } from '../../api/http_api.ts';
import { MatchLevel } from '../../common/enums.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { UnionDetailsProvider } from '../../state/circles.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtLongText } from '../../ui/feedback/KtLongText.tsx';
import { CardBagButton } from '../shared/circles/CardBagButton.tsx';
import { CircleNumber } from '../shared/circles/CircleNumber.tsx';
import { Introduction } from '../shared/circles/Introduction.tsx';
import { SetTopLink } from '../shared/circles/SetTopLink.tsx';
import styles from './UnionInfoLayout.module.css';

/** Who a zone is: its picture, number, name and introduction. */
export function UnionInfoLayout({ zone }: { zone: UnionDetailsProvider }) {
  const { id, isLoaded, isManager, unionRole, image, title, memo, topPriority } = zone;
  // The link for pinning needs a role other than 0 or null, and a topPriority that isn't null.
  // That one is compared with null because 0 is a valid value: role 3 with priority 0 sees the
  // link. Boolean() matters too, since React would draw a bare 0 as text.
  return (
    <div className={styles.info}>
      <KtGestureDetector
        className={styles.avatar}
        label="赛区管理"
        onTap={isManager ? () => void KtRouter.goUnionManagePage(id) : undefined}
      >
        {isLoaded && <KtImage src={image} width={64} height={64} borderRadius={8} />}
      </KtGestureDetector>
      {isManager && (
        <div className={styles.cardBag}>
          <CardBagButton text="赛区卡包" onTap={() => void KtRouter.goMatchCardBagPage(MatchLevel.union, id)} />
        </div>
      )}
      <CircleNumber id={isLoaded ? id : null} />
      <KtLongText
        text={title ?? ''}
        color="var(--gold)"
        fontSize={17}
        fontWeight={700}
        maxLines={3}
        textAlign="center"
      />
      {Boolean(unionRole) && topPriority !== null && (
        <div className={styles.setTop}>
          <SetTopLink circle={zone} kind="赛区" setTop={HttpApi.updateUnionUserTop} />
        </div>
      )}
      <div className={styles.memo}>
        <Introduction memo={memo} maxLines={3} />
      </div>
    </div>
  );
}
