import type { ShowSheet } from '../../ui/share/KtShareUtil.tsx';
import { OverlayManager } from './OverlayManager.tsx';
import styles from './share_panel.module.css';

/** The share sheet as a panel: the table beside it stays in reach. */
export const asPanel: ShowSheet = (view, sheet) => {
  const close = () => OverlayManager.removeOverlay('customTypeShareOverlay');
  OverlayManager.showOverlay(view, 'customTypeShareOverlay', <div className={styles.panel}>{sheet(close)}</div>);
};
