/*
 * Lists the onlookers of a table in a pop-up that stands where the caller says. The names come
 * from lookerList as the game model holds it when the panel is drawn, with a rule between two
 * entries. Closing tells the caller and takes the overlay away.
 */
import { Fragment } from 'react';
import { KtName } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import styles from './BystanderListOverlay.module.css';
import { HeadPicture } from './HeadPicture.tsx';
import { OverlayManager } from './OverlayManager.tsx';
import { PopUp } from './PopUp.tsx';

/** Who is watching, below the strip that shows the first of them. */
export function BystanderListOverlay({
  game,
  at,
  onClose,
}: {
  game: GdGame;
  at: { left: string; top: string };
  onClose: () => void;
}) {
  const { lookerList } = game.gameModel;
  const close = () => {
    // Both steps belong to closing: the caller learns of it here, and OverlayManager then drops
    // the panel by its name.
    onClose();
    OverlayManager.removeOverlay('bystanderListOverlay');
  };
  return (
    <PopUp label="旁观者" onClose={close} className={styles.list} style={at}>
      {lookerList.map(({ uid, nick, icon }, i) => (
        <Fragment key={uid}>
          {i > 0 && <hr />}
          <div className={styles.row}>
            <HeadPicture icon={icon} size={18} />
            <KtName fontSize={11} fontWeight={700} color="var(--text-soft)" isOneLine>
              {nick}
            </KtName>
          </div>
        </Fragment>
      ))}
    </PopUp>
  );
}
