/*
 * Asks for consent in a dialog and hands control back through `onConfirm`, which runs only on the
 * agreeing button. Refusing just closes the dialog, and the caller hears nothing.
 */
import { KtLocalStorage } from '../../common/store.ts';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { AgreementStatusProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { AgreementText, consentRequest } from './AgreementText.tsx';
import { KtDialog } from './KtDialog.tsx';

/** Stands between a form and its request until the user has agreed. Agreeing goes on with the request. */
export const KtAgreeViewDialog = {
  show(onConfirm: () => void): void {
    stack.push({ kind: 'dialog', content: <AgreeViewDialog onConfirm={onConfirm} /> });
  },
};

function AgreeViewDialog({ onConfirm }: { onConfirm: () => void }) {
  const view = useView();
  return (
    <KtDialog
      titleText="运动员声明和隐私政策"
      titleSize={16}
      cancelText="暂不同意"
      confirmText="同意并接受"
      onCancel={() => view.entry.close()}
      onConfirm={() => {
        // Set before `onConfirm`, so that whatever it starts already finds the consent given.
        read(AgreementStatusProvider).setAgreed(true);
        // Not awaited: the request goes on without waiting for the stored copy.
        void KtLocalStorage.setAgreementViewState(true);
        onConfirm();
        // Closes this dialog's own entry, even if `onConfirm` has put another view above it.
        view.entry.close();
      }}
    >
      <AgreementText
        before={consentRequest('“', '”')}
        after="了解详细信息。如果你同意，请点击下面按钮开始接受我们的服务。"
      />
    </KtDialog>
  );
}
