/*
 * Lays a card over the table and offers to send it or to store it as a picture. CardPanel measures
 * its screen, scales the pop-up to fit and hands the card's element to usePicture, whose share and
 * save sit behind the two buttons. The sheet that usePicture may open is shown by asPanel as
 * another overlay.
 */
import { type ReactNode, useRef } from 'react';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { ShowSheet } from '../../ui/share/KtShareUtil.tsx';
import { usePicture } from '../../ui/share/usePicture.ts';
import { useSize } from '../../ui/useSize.ts';
import { OverlayManager } from './OverlayManager.tsx';
import { PopUp } from './PopUp.tsx';
import styles from './share_panel.module.css';

/** The share sheet as a panel: the table beside it stays in reach. */
const asPanel: ShowSheet = (view, sheet) => {
  // Removes the sheet by its own name, so the card below it stays open.
  const close = () => OverlayManager.removeOverlay('customTypeShareOverlay');
  OverlayManager.showOverlay(view, 'customTypeShareOverlay', <div className={styles.panel}>{sheet(close)}</div>);
};

type Options = {
  label: string;
  onClose: () => void;
  /**
   * Goes to the card itself, not to the frame around it.
   */
  className: string;
  /** The buttons stand beside the card or below it. */
  buttonsAt: 'right' | 'bottom';
  /** What is sent. */
  children: ReactNode;
};

/** A card for friends, above the table. It is made for 800 x 360, and grows with the screen. */
export function CardPanel({ label, onClose, className, buttonsAt, children }: Options) {
  const [screen, { width, height }] = useSize();
  const card = useRef<HTMLDivElement>(null);
  const { share, save } = usePicture(card, asPanel);
  const button = (icon: string, label: string, onTap: () => void) => (
    <KtGestureDetector className={styles.button} onTap={onTap}>
      <img src={`assets/images/gameGd/share/${icon}.png`} alt="" width={36} height={36} />
      <KtText fontSize={12} color="var(--text-soft)">
        {label}
      </KtText>
    </KtGestureDetector>
  );
  // The smaller ratio counts, so the whole pop-up fits: 1200 x 720 gives min(1.5, 2) = 1.5. The
  // ref sits inside the frame, which keeps frame and buttons apart from the element that is drawn.
  // An extra close button comes with buttons at the bottom only.
  return (
    <div ref={screen} className={styles.screen}>
      <PopUp
        label={label}
        onClose={onClose}
        dim={0.75}
        className={`${styles.area} ${styles[buttonsAt]}`}
        style={{ transform: `scale(${Math.min(width / 800, height / 360)})` }}
      >
        <div className={styles.frame}>
          <div ref={card} className={className}>
            {children}
          </div>
        </div>
        <div className={styles.buttons}>
          {button('wechat', '微信', share)}
          {button('save_locally', '保存到本地', save)}
        </div>
        {buttonsAt === 'bottom' && (
          <KtGestureDetector className={styles.close} label="关闭" onTap={onClose}>
            <img src="assets/images/gameGd/common/close.png" alt="" />
          </KtGestureDetector>
        )}
      </PopUp>
    </div>
  );
}
