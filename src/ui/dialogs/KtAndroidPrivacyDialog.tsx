/*
 * Shows one dialog with two sets of texts. Refusing the first set swaps in the second, and
 * refusing that one exits the app; agreeing to either closes the dialog and runs `onConfirm`.
 */
import { useState } from 'react';
import { KtPlatformUtil } from '../../common/device.ts';
import { screenOrientation } from '../../common/orientation.ts';
import { type StackView, useBackGuard, useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { AgreementText, consentRequest } from './AgreementText.tsx';
import { KtDialog } from './KtDialog.tsx';

/**
 * Also serves as the mark of the first step: the cancel button compares the state with this very
 * object, so a copy of it would count as the second step.
 */
const first = {
  title: '运动员声明和隐私政策',
  before: consentRequest('"', '"'),
  after: '了解详细信息。如果你同意，请点击下面按钮开始接受我们的服务。',
  cancel: '暂不同意',
  confirm: '同意并接受',
};
const second = {
  title: '确认提示',
  before: '　　进入应用前，你需先同意',
  after: '，否则将退出应用。',
  cancel: '退出应用',
  confirm: '同意并继续',
};

/** Asked before the first start does anything else. It is left through its buttons only. */
export const KtAndroidPrivacyDialog = {
  async show(view: StackView, onConfirm: () => void): Promise<void> {
    await screenOrientation.turn('portrait');
    // The turn to portrait takes time, and the view that asked may be gone by then.
    if (view.mounted) stack.push({ kind: 'dialog', content: <PrivacyDialog onConfirm={onConfirm} /> });
  },
};

function PrivacyDialog({ onConfirm }: { onConfirm: () => void }) {
  const view = useView();
  const [texts, setTexts] = useState(first);
  // Answering true keeps the back key from closing the dialog.
  useBackGuard(() => true);
  return (
    <KtDialog
      titleText={texts.title}
      titleSize={16}
      cancelText={texts.cancel}
      confirmText={texts.confirm}
      closeOnClickOverlay={false}
      onCancel={() => (texts === first ? setTexts(second) : void KtPlatformUtil.exitApp())}
      onConfirm={() => {
        // Closed first, so that `onConfirm` goes on without this dialog on the stack.
        view.entry.close();
        onConfirm();
      }}
    >
      <AgreementText before={texts.before} after={texts.after} />
    </KtDialog>
  );
}
