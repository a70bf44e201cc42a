import { KtJoinRoomDialog } from '../../../ui/dialogs/KtJoinRoomDialog.tsx';
import { EnterIcon } from '../../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './JoinRoomButton.module.css';

/** The way into a private match of a venue or a zone, for whoever knows its password. */
export function JoinRoomButton({ matchLevel, creatorId }: { matchLevel: number; creatorId: number }) {
  return (
    <KtGestureDetector className={styles.pill} onTap={() => KtJoinRoomDialog.show({ matchLevel, creatorId })}>
      <EnterIcon size={14} color="var(--gold)" />
      <KtText color="var(--gold)" fontSize="small">
        加入赛事
      </KtText>
    </KtGestureDetector>
  );
}
