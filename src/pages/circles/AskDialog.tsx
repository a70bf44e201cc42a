import type { View } from '../../common/view.ts';
import { type StackView, useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import styles from './AskDialog.module.css';

type Options = {
  title: string;
  question: string;
  warning?: string;
  /** Does it, and then closes the dialog. After a failure the dialog is still there for another try. */
  onConfirm: (dialog: StackView) => Promise<void>;
};

/** Asks before something that can't be taken back, and stays until it is done. */
export const AskDialog = {
  show: (view: View, { title, ...options }: Options) =>
    KtCustomDialog.show(view, {
      title,
      content: <Content {...options} />,
      showCancelButton: false,
      showConfirmButton: false,
      confirmAutoClose: false,
    }),
};

function Content({ question, warning, onConfirm }: Omit<Options, 'title'>) {
  const view = useView();
  const request = useUserRequest();
  return (
    <div className={styles.content}>
      <KtText fontSize="text" color="var(--text-soft)" maxLines={5} textAlign="center">
        {question}
      </KtText>
      {warning && (
        <KtText fontSize="small" color="var(--alert)" maxLines={2} textAlign="center">
          {warning}
        </KtText>
      )}
      <div className={styles.buttons}>
        <KtButton text="取消" onTap={() => KtRouter.pop(view)} />
        <KtButton text="确认" onTap={() => void request(() => onConfirm(view))} />
      </div>
    </div>
  );
}
