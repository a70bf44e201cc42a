import { useBackGuard, useView } from '../../navigation/hooks.ts';
import { type Entry, stack } from '../../navigation/stack.ts';
import { KtText } from '../display/KtText.tsx';
import { KtDialog } from './KtDialog.tsx';

type Options = {
  showCancelButton?: boolean;
  cancelText?: string;
  confirmText?: string;
  /** Runs in place of closing: the dialog then stays until this closes it. */
  onCancel?: () => void;
  /** Whether the dialog closes after `onConfirm`. */
  confirmAutoClose?: boolean;
  /** What the back key does in place of closing. */
  onBack?: () => void;
};

/** A question or a notice. Only its buttons and the back key close it. */
export const KtNoTitleDialog = {
  show(message: string, onConfirm: () => void, options: Options = {}): Entry {
    return stack.push({ kind: 'dialog', content: <NoTitleDialog {...{ message, onConfirm, ...options }} /> });
  },
};

type Props = Options & { message: string; onConfirm: () => void };

function NoTitleDialog({ message, onConfirm, onCancel, confirmAutoClose = true, onBack, ...options }: Props) {
  const { entry } = useView();
  useBackGuard(() => {
    onBack?.();
    return onBack !== undefined;
  });
  return (
    <KtDialog
      {...options}
      label={message}
      closeOnClickOverlay={false}
      onCancel={onCancel ?? (() => entry.close())}
      onConfirm={() => {
        onConfirm();
        if (confirmAutoClose) entry.close();
      }}
    >
      <KtText fontSize="text" fontWeight={500} maxLines={999} margin="12px 0 5px" textAlign="center">
        {message}
      </KtText>
    </KtDialog>
  );
}
