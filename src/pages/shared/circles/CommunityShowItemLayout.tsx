/*
 * Draws a venue as a card: a background layer, the round picture, the name, and a line of small
 * figures, with room for the caller's own element at the end. It keeps no state and loads nothing,
 * so all it shows comes from its props. The figures go through Detail, which is exported for use
 * elsewhere too.
 */
import type { ReactNode } from 'react';
import { ForwardIcon } from '../../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './CommunityShowItemLayout.module.css';

type Options = {
  image: string | null;
  /**
   * Null or an empty string leaves the layer without a picture; its span is still there.
   */
  background: string | null;
  title: string;
  /**
   * Null shows as '--', while 0 shows as 0.
   */
  id: number | null;
  memberCount: number | null;
  /** Without it, or with 0, only the members are counted. */
  maxMemberNumLimit?: number | null;
  /** Shown in gold after its name, "开赛中" for example. */
  matchCount?: { title: string; value: number };
  /** At the right end of the card. */
  suffix?: ReactNode;
  /**
   * Only draws the arrow. Whether a tap does anything depends on `onTap`.
   */
  showArrow?: boolean;
  onTap?: () => void;
};

/** The card of a venue in a list. */
export function CommunityShowItemLayout({
  title,
  id,
  memberCount,
  maxMemberNumLimit,
  matchCount,
  ...options
}: Options) {
  // An unknown count reads as 0: with a limit of 50 the card says "0/50", without one "0".
  const members = memberCount ?? 0;
  return (
    <KtGestureDetector className={styles.card} onTap={options.onTap}>
      <span className={styles.background}>
        {options.background && <KtImage src={options.background} width={340} height={86} showLoading={false} />}
      </span>
      <KtImage src={options.image} avatarMode width={50} height={50} />
      <span className={styles.words}>
        <span className={styles.name}>
          <KtText fontWeight={700}>{title}</KtText>
          {options.showArrow && <ForwardIcon size={15} color="var(--text-soft)" />}
        </span>
        <span className={styles.details}>
          <Detail icon="icon_id_community">{id ?? '--'}</Detail>
          <Detail icon="icon_people_community">
            {maxMemberNumLimit && maxMemberNumLimit > 0 ? `${members}/${maxMemberNumLimit}` : members}
          </Detail>
          {matchCount && (
            <Detail icon="icon_handler_community" title={`${matchCount.title}:`} color="var(--gold)">
              {matchCount.value}
            </Detail>
          )}
        </span>
      </span>
      {options.suffix}
    </KtGestureDetector>
  );
}

/**
 * `icon` is a file name in the union folder, without its extension. `color` applies to the
 * children alone; the title stays in the soft colour.
 */
type DetailOptions = { icon: string; title?: string; color?: string; children: ReactNode };

export const Detail = ({ icon, title, color = 'var(--text-soft)', children }: DetailOptions) => (
  <span className={styles.detail}>
    <img src={`assets/images/main/union/${icon}.png`} alt="" width={13.3} height={13.3} />
    {title && (
      <KtText color="var(--text-soft)" fontSize="small">
        {title}
      </KtText>
    )}
    <KtText color={color} fontSize="small">
      {children}
    </KtText>
  </span>
);
