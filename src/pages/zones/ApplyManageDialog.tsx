import { HttpApi } from '../../api/http_api.ts';
import type { UserInfoByApplyManager } from '../../models/zones.ts';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { CustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { userRequest, useUserRequest } from '../../ui/feedback/request.ts';
import { KtTextField, ThinTextFieldClearIcon } from '../../ui/forms/KtTextField.tsx';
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
  const { entry } = useView();
  const request = useUserRequest();
  const { text, found, type } = useLookUp(unionId);
  const confirm = () => {
    if (!found) {
      KtToast.showToast(text ? '请输入正确的成员手机号' : prompt);
      return;
    }
    void request(async () => {
      await HttpApi.addUnionAdmin(unionId, found.tel, found.mnick ?? '');
      KtToast.showToast('已提交申请');
      entry.close();
    });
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
          maxLength={11}
          bgColor="var(--bar)"
          prefix={<Phone marginRight={8} />}
          clearIcon={<ThinTextFieldClearIcon />}
          onTextChange={type}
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

/** Whoever the number in the field belongs to. */
function useLookUp(unionId: number) {
  const view = useView();
  const lookUp = async (typed: string, isWanted: () => boolean) => {
    let found: (UserInfoByApplyManager & { tel: string }) | undefined;
    const ask = async () => {
      const user = await HttpApi.getUserInfoByApplyManager(unionId, typed);
      found = { ...user, tel: user.tel || typed };
    };
    await userRequest(view, ask, { onError: () => !view.mounted || !isWanted() });
    return found;
  };
  return useTypedSearch(lookUp, { isComplete: (text) => /^1[3-9]\d{9}$/.test(text) });
}

const Phone = ({ marginRight }: { marginRight?: number }) => (
  <img
    src="assets/images/main/scene_module/icon_phone_grey.png"
    alt=""
    width={14}
    height={14}
    style={{ flex: 'none', marginRight }}
  />
);
