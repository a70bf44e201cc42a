import type { StackView } from '../../../navigation/hooks.ts';
import { AskDialog } from '../../../ui/dialogs/AskDialog.tsx';
import styles from './DeleteMatchDialog.module.css';

/** Asks before a match is deleted. What it runs closes it. */
export const DeleteMatchDialog = {
  show(title: string | null, onConfirm: (dialog: StackView) => Promise<void>): void {
    const question = (
      <>
        删除赛事后<em className={styles.warning}>无法恢复</em>，确认删除“{title ?? '--'}”吗？
      </>
    );
    AskDialog.show({ title: '删除赛事', question, onConfirm });
  },
};
