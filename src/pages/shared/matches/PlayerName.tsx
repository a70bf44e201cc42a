import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtName } from '../../../ui/display/KtText.tsx';
import { KtPopup } from '../../../ui/feedback/KtPopup.tsx';
import styles from './PlayerName.module.css';

type Options = {
  icon?: string | null;
  name?: string | null;
  color?: string;
  borderColor?: string;
  /** A tap opens the whole row then; else one on a long name shows all of it. */
  isInRow?: boolean;
};

/** A player in a list: a small picture, and all the rest of the line for the name. */
export const PlayerName = ({ icon, name, color = 'var(--text-soft)', borderColor = '#8a8f96', isInRow }: Options) => (
  <span className={styles.player}>
    <KtImage src={icon} avatarMode width={22} height={22} borderWidth={0.5} borderColor={borderColor} />
    {KtPopup.text(
      <KtName color={color} fontSize={13}>
        {name}
      </KtName>,
      name ?? '--',
      { disable: isInRow },
    )}
  </span>
);
