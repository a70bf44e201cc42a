import type { Entry } from '../../navigation/stack.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { ErrorIcon } from '../../ui/display/icons.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './AbstainConfirmDialog.module.css';

/** Asks before a team is out. The dialog stays until its caller closes it: what was confirmed may fail. */
export const AbstainConfirmDialog = {
  show: (message: string, onConfirm: () => void): Entry =>
    KtCustomDialog.show({
      title: '提示',
      content: (
        <div className={styles.question}>
          <ErrorIcon size={20} color="var(--alert)" />
          <KtText fontSize="text" color="var(--text-soft)" maxLines={8}>
            {message}
          </KtText>
        </div>
      ),
      cancelText: '取消',
      confirmText: '确定',
      showCancelButton: true,
      showConfirmButton: true,
      confirmAutoClose: false,
      onConfirm,
    }),
};
