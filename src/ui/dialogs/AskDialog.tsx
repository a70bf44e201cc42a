import type { ReactNode } from 'react';
import type { View } from '../../common/view.ts';
import { type StackView, useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { KtText } from '../display/KtText.tsx';
import { useUserRequest } from '../feedback/request.ts';
import styles from './AskDialog.module.css';
import { CustomDialog } from './KtCustomDialog.tsx';

type Options = {
  title: string;
  question: ReactNode;
  warning?: string;
  confirmText?: string;
  /** Does it, and then closes the dialog. After a failure the dialog is still there for another try. */
  onConfirm: (dialog: StackView) => Promise<void>;
};

/** Asks before something that can't be taken back, and stays until it is done. */
export const AskDialog = {
  show(asker: View, options: Options): void {
    stack.push({ kind: 'dialog', content: <Ask asker={asker} {...options} /> });
  },
};

function Ask({ asker, title, question, warning, confirmText = '确认', onConfirm }: Options & { asker: View }) {
  const view = useView();
  const request = useUserRequest();
  return (
    <CustomDialog
      title={title}
      cancelText="取消"
      confirmText={confirmText}
      onConfirm={() => void request(() => onConfirm(view), { asker })}
    >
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
