/*
 * Shows a dialog that finds a user by phone number and invites that user to help run a zone. Typed
 * text goes to useTypedSearch, which looks the number up once it is complete, and the person found
 * appears below the field. Confirming waits for that search to settle, then sends the invitation
 * and closes the dialog.
 */
import { useEffect } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { CustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { toastFailure, underOverlay, useUserRequest } from '../../ui/feedback/request.ts';
import { KtTextField, ThinTextFieldClearIcon } from '../../ui/forms/KtTextField.tsx';
import { phoneDigits } from '../../ui/forms/text.ts';
import { useTypedSearch } from '../../ui/forms/useTypedSearch.ts';
import styles from './ApplyManageDialog.module.css';

/** Invites somebody to run a zone, by phone number. */
export const ApplyManageDialog = {
  show(unionId: number): void {
    stack.push({ kind: 'dialog', content: <ApplyManage unionId={unionId} /> });
  },
};

const prompt = '请输入成员的手机号';

function ApplyManage({ unionId }: { unionId: number }) {
  const view = useView();
  const request = useUserRequest();
  // A number is complete with 11 digits: a 1, then 3 to 9, then nine more. One that starts with 12
  // is therefore not looked up.
  const person = useTypedSearch(
    (typed) =>
      underOverlay(view, async () => {
        const user = await HttpApi.getUserInfoByApplyManager(unionId, typed);
        // Where the answer has no number, or an empty one, the typed number stands in, since
        // invite sends found.tel.
        return { ...user, tel: user.tel || typed };
      }),
    { isComplete: (text) => /^1[3-9]\d{9}$/.test(text) },
  );
  const { found, failure } = person;
  // Tied to the failure, so that it is told once when it arrives and not again on each redraw.
  useEffect(() => {
    if (failure) toastFailure(failure);
  }, [failure]);

  const invite = async () => {
    await person.settle();
    // During the wait the dialog may have been closed or the search started anew. Going on then
    // could invite somebody other than the person shown.
    if (!view.mounted || !person.isSettled) return;
    // Read from person after the wait, because the found above belongs to the draw in which the
    // button was tapped.
    if (!person.found) {
      KtToast.showToast('请输入正确的成员手机号');
      return;
    }
    // If this throws, the lines below are skipped: there is no success message, and the dialog
    // stays open for another try.
    await HttpApi.addUnionAdmin(unionId, person.found.tel, person.found.mnick ?? '');
    KtToast.showToast('已提交申请');
    view.entry.close();
  };
  // Empty text gets the prompt without a request. Errors are compared by identity, so a failure of
  // addUnionAdmin isn't mistaken for the one of the search.
  const confirm = () => {
    if (!person.text) KtToast.showToast(prompt);
    // Why nobody could be found has been told already.
    else void request(invite, { onError: (error) => error === person.failure });
  };
  return (
    <CustomDialog title="添加管理员" cancelText="取消" confirmText="确认" onConfirm={confirm}>
      <div className={styles.content}>
        <KtText fontSize="text" color="var(--text-soft)">
          {prompt}
        </KtText>
        <KtTextField
          label={prompt}
          keyboardType="numeric"
          inputFormatters={[phoneDigits]}
          maxLength={11}
          bgColor="var(--bar)"
          prefix={<Phone marginRight={8} />}
          clearIcon={<ThinTextFieldClearIcon />}
          onTextChange={person.type}
        />
        {found && (
          <div className={styles.person}>
            <KtImage src={found.micon} avatarMode width={36} height={36} />
            <KtText className={styles.name} fontSize="text">
              {found.mnick}
            </KtText>
            <span className={styles.tel}>
              <Phone />
              <KtText fontSize="small" color="var(--text-soft)">
                {found.tel}
              </KtText>
            </span>
          </div>
        )}
      </div>
    </CustomDialog>
  );
}

/**
 * The fixed flex keeps the icon from shrinking beside a long text.
 */
const Phone = ({ marginRight }: { marginRight?: number }) => (
  <img
    src="assets/images/main/scene_module/icon_phone_grey.png"
    alt=""
    width={14}
    height={14}
    style={{ flex: 'none', marginRight }}
  />
);
