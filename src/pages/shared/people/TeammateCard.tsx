/*
 * Lays out one person as a row: the picture, then the name with its badges above two details with
 * icons, then whatever the caller passes as children. The row keeps no state and has no tap
 * handler of its own. A caller that wants something to happen passes a pill as a child, and the
 * pill carries the handler.
 */
import type { ReactNode } from 'react';
import type { SingUpTeammateInfo } from '../../../models/signup.ts';
import { IdIcon, PhoneIcon } from '../../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './TeammateCard.module.css';

type Options = {
  /**
   * The uid is a node rather than a number, so a caller can hand over text that is already marked
   * up. Without isCaptain there is no captain's badge.
   */
  teammate: Pick<SingUpTeammateInfo, 'phone' | 'name' | 'icon'> & { uid: ReactNode; isCaptain?: boolean };
  /** Whether somebody has proved who they are, where the card is to say so. */
  isVerified?: boolean;
  avatarSize?: number;
  /**
   * Left undefined, React sets no inline background, and the stylesheet decides.
   */
  bgColor?: string;
  children?: ReactNode;
};

/** Somebody who is in a team, or could be, and at the end what can be done about it. */
export const TeammateCard = ({
  teammate: { uid, phone, name, icon, isCaptain },
  isVerified,
  avatarSize = 26.67,
  bgColor,
  children,
}: Options) => (
  <div className={styles.card} style={{ background: bgColor }}>
    <KtImage
      src={icon}
      avatarMode
      width={avatarSize}
      height={avatarSize}
      borderWidth={0.67}
      borderColor="var(--text-off)"
    />
    <div className={styles.words}>
      <div className={styles.name}>
        <KtText fontSize="text" maxLines={2}>
          {name}
        </KtText>
        {isCaptain && (
          <KtText className={styles.tag} fontSize="tiny" color="#000">
            队长
          </KtText>
        )}
        {isVerified !== undefined && (
          <KtText className={styles.verified} fontSize="tiny" color={isVerified ? 'var(--text-off)' : 'var(--alert)'}>
            {isVerified ? '已认证' : '未认证'}
          </KtText>
        )}
      </div>
      <div className={styles.details}>
        <Detail icon={<IdIcon size={13} />}>{uid}</Detail>
        <Detail icon={<PhoneIcon size={13} />}>{phone}</Detail>
      </div>
    </div>
    {children}
  </div>
);

/**
 * The icon is drawn without a look at the children, so it keeps its place even beside an empty
 * value.
 */
const Detail = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <span className={styles.detail}>
    {icon}
    <KtText fontSize={11.33} color="var(--text-dim)">
      {children}
    </KtText>
  </span>
);

/**
 * The one colour goes to the pill's own style and to its text, so both change together.
 */
type Action = { text: string; color?: string; onTap: () => void };

/** The pill at the end of a card. */
export const TeammateAction = ({ text, color = 'var(--gold)', onTap }: Action) => (
  <KtGestureDetector className={styles.action} style={{ color }} onTap={onTap}>
    <KtText fontSize="small" color={color}>
      {text}
    </KtText>
  </KtGestureDetector>
);
