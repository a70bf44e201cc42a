import type { ReactNode } from 'react';
import { type StackView, useView } from '../../navigation/hooks.ts';
import { type Entry, stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { KtText } from '../display/KtText.tsx';
import { useUserRequest } from '../feedback/request.ts';
import styles from './AskDialog.module.css';
import { CustomDialog } from './KtCustomDialog.tsx';

type Options = {
  title: string;
  question: ReactNode;
  warning?: string;
  confirmText?: string;
  /**
   * Does it, and then closes the dialog. After a failure the dialog is still there for another try, unless what it asks
   * about is gone: somebody else was faster.
   */
  onConfirm: (dialog: StackView) => Promise<void>;
};

/** Asks before something that can't be taken back, and stays until it is done. */
export const AskDialog = {
  show: (options: Options): Entry => stack.push({ kind: 'dialog', content: <Ask {...options} /> }),
};

function Ask({ title, question, warning, confirmText = '确认', onConfirm }: Options) {
  const view = useView();
  const request = useUserRequest();
  const confirm = () =>
    onConfirm(view).catch((failure) => {
      if (failure instanceof ApiError && failure.isNotFound) view.entry.close();
      throw failure;
    });
  return (
    <CustomDialog title={title} cancelText="取消" confirmText={confirmText} onConfirm={() => void request(confirm)}>
      <div className={styles.content}>
        <KtText fontSize="text" color="var(--text-soft)" maxLines={5} textAlign="center">
          {question}
        </KtText>
        {warning && (
          <KtText fontSize="small" color="var(--alert)" maxLines={2} textAlign="center">
            {warning}
          </KtText>
        )}
      </div>
    </CustomDialog>
  );
}
