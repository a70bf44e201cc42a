/*
 * Lists a button for each dialog, toast and loading sign, and opens it on a tap. The table in
 * `Dialogs` pairs a label with a function, so nothing is shown, and no sample text is made, before
 * the tap.
 */
import { useView } from '../../../src/navigation/hooks.ts';
import { CompleteProfileDialog } from '../../../src/ui/dialogs/CompleteProfileDialog.tsx';
import { KtAgreeViewDialog } from '../../../src/ui/dialogs/KtAgreeViewDialog.tsx';
import { KtChangeAvatarDialog } from '../../../src/ui/dialogs/KtChangeAvatarDialog.tsx';
import { KtCustomDialog } from '../../../src/ui/dialogs/KtCustomDialog.tsx';
import { KtNoTitleDialog } from '../../../src/ui/dialogs/KtNoTitleDialog.tsx';
import { KtSignatureDialog } from '../../../src/ui/dialogs/KtSignatureDialog.tsx';
import { KtUpgradeDialog } from '../../../src/ui/dialogs/KtUpgradeDialog.tsx';
import { KtVipDeadlineDialog } from '../../../src/ui/dialogs/KtVipDeadlineDialog.tsx';
import { RealNameAuthenticationDialog } from '../../../src/ui/dialogs/RealNameAuthenticationDialog.tsx';
import { VipLimitDialog } from '../../../src/ui/dialogs/VipLimitDialog.tsx';
import { KtButton } from '../../../src/ui/display/KtButton.tsx';
import { KtLoading } from '../../../src/ui/feedback/KtLoading.tsx';
import { KtToast } from '../../../src/ui/feedback/KtToast.tsx';
import { long } from '../samples.ts';

export default function Dialogs() {
  // Taken here because a hook may not be called from a tap handler; the upgrade dialog is given it
  // when opened.
  const view = useView();
  // The key is both the button's text and its React key, and the order here is the order on the
  // page.
  const dialogs = {
    KtNoTitleDialog: () => KtNoTitleDialog.show(long(), () => {}),
    KtCustomDialog: () => KtCustomDialog.text(long(), '提示'),
    KtAgreeViewDialog: () => KtAgreeViewDialog.show(() => {}),
    KtChangeAvatarDialog: () => KtChangeAvatarDialog.show(),
    CompleteProfileDialog: () => CompleteProfileDialog.show(),
    // The toast reports the size of the picture handed back, which proves that the callback was
    // reached.
    KtSignatureDialog: () => KtSignatureDialog.show(({ width, height }) => KtToast.showToast(`${width} x ${height}`)),
    RealNameAuthenticationDialog: () => RealNameAuthenticationDialog.show(),
    KtUpgradeDialog: () =>
      KtUpgradeDialog.show(view, {
        title: long(),
        content: long(),
        packageUrl: `${location.origin}/pemvo.apk`,
        isForced: false,
      }),
    KtVipDeadlineDialog: () => KtVipDeadlineDialog.show(),
    // Shaped like a failed answer, with a code and its data, so the dialog can be seen without
    // reaching a real limit.
    VipLimitDialog: () => VipLimitDialog.show({ code: -1027, errorData: { creator_limit: 12 } }),
    KtToast: () => KtToast.showToast(long()),
    // Shown without delay, and taken away by the timer after a second and a half, since no request
    // is running here whose end could do it.
    KtLoading: () => {
      KtLoading.show({ delayTime: 0 });
      setTimeout(() => KtLoading.hide(), 1500);
    },
  };
  return Object.entries(dialogs).map(([name, open]) => (
    <KtButton key={name} text={name} marginTop={8} bgColor="var(--raised)" textColor="var(--text-soft)" onTap={open} />
  ));
}
