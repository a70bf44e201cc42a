/*
 * Draws the message icon that leads to the message centre; the count in its badge comes from the
 * caller, and nothing is fetched here.
 */
import { KtRouter } from '../../navigation/router.ts';
import { KtBadge } from '../../ui/display/KtBadge.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import styles from './KtAppBarByMainPage.module.css';

/** The way to the message centre, with what waits there. */
export function UnreadInformationWidget({ unreadCount }: { unreadCount: number }) {
  // From 10 on the badge holds a second digit, so it is moved out 13 pixels instead of 7.
  return (
    <KtGestureDetector className={styles.messages} label="消息" onTap={() => void KtRouter.goMessageCentralPagePage()}>
      <img src="assets/images/common/icon_information.png" alt="" width={23.67} height={25.67} />
      <span className={styles.count} style={{ right: unreadCount > 9 ? -13 : -7 }}>
        <KtBadge value={unreadCount} />
      </span>
    </KtGestureDetector>
  );
}
