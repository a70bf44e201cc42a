import type { ReactNode } from 'react';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { type Entry, stack } from '../../navigation/stack.ts';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import styles from './KtCustomDialog.module.css';
import { KtDialog } from './KtDialog.tsx';

type Options = {
  title: string;
  content: ReactNode;
  /** Without these two the content has buttons of its own. */
  showCancelButton?: boolean;
  showConfirmButton?: boolean;
  confirmAutoClose?: boolean;
  cancelText?: string;
  confirmText?: string;
  onConfirm?: () => void;
  /** Runs when the left button closes the dialog. */
  onCancel?: () => void;
  /** Runs when the mark in the title's corner closes the dialog. */
  onClose?: () => void;
};

/** A dialog with a title bar that can be closed there, around any content. */
export const KtCustomDialog = {
  /** Answers the dialog: whoever leaves it open while a request runs closes it, and nothing else, with `close()`. */
  show({ content, showCancelButton = false, showConfirmButton = false, ...options }: Options): Entry {
    const dialog = <CustomDialog {...{ showCancelButton, showConfirmButton, ...options }}>{content}</CustomDialog>;
    return stack.push({ kind: 'dialog', content: dialog });
  },

  /** The same with a message in the middle. */
  text(
    message: string,
    title: string,
    {
      confirmAutoClose = true,
      cancelText = '取消',
      confirmText = '确定',
      onConfirm,
      onCancel,
      showCancelButton = true,
    }: Partial<Options> = {},
  ): Entry {
    const content = (
      <div className={styles.message}>
        <KtText fontSize="text" color="var(--text-soft)" fontWeight={300} maxLines={20} textAlign="center">
          {message}
        </KtText>
      </div>
    );
    const buttons = { cancelText, confirmText, showConfirmButton: true, showCancelButton };
    return KtCustomDialog.show({ title, content, ...buttons, confirmAutoClose, onConfirm, onCancel });
  },
};

type Frame = Pick<Options, 'title'> & Partial<Omit<Options, 'content'>> & { children: ReactNode };

/** The dialog itself, for content that has a say in what its buttons do. */
export function CustomDialog({
  title,
  children,
  onConfirm,
  onCancel,
  onClose,
  confirmAutoClose = false,
  ...options
}: Frame) {
  const view = useView();
  const close = () => KtRouter.pop(view);
  return (
    <KtDialog
      {...options}
      titleText={title}
      backgroundColor="var(--card)"
      padding={0}
      borderRadius={10}
      onCancel={() => {
        onCancel?.();
        close();
      }}
      onConfirm={() => {
        onConfirm?.();
        if (confirmAutoClose && view.mounted) close();
      }}
      titleSlot={
        <TitleBar
          title={title}
          onClose={() => {
            onClose?.();
            close();
          }}
        />
      }
    >
      {children}
    </KtDialog>
  );
}

/** For the `titleSlot` of a dialog without padding. */
export const TitleBar = ({ title, onClose }: { title: string; onClose: () => void }) => (
  <div className={styles.title}>
    <KtText fontSize={14.67} color="var(--text-soft)" isFitting>
      {title}
    </KtText>
    <KtGestureDetector className={styles.close} label="关闭" onTap={onClose}>
      <img src="assets/images/common/icon_close_by_dialog.png" alt="" />
    </KtGestureDetector>
  </div>
);
