/*
 * Holds a logged-in user at a sheet until a nickname is saved. The save checks the form, sends the
 * name, marks the account and closes the sheet, strictly in that order, so a rejected call leaves
 * the sheet open with what was typed. The form keeps its own values, and the save fetches them
 * through a ref when the button is tapped.
 */
import { useRef } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { useBackGuard, useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { UserAuthInfo, UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtButton } from '../display/KtButton.tsx';
import { KtLine } from '../display/KtLine.tsx';
import { KtText } from '../display/KtText.tsx';
import { useUserRequest } from '../feedback/request.ts';
import { KtForm, type KtFormState } from '../forms/KtForm.tsx';
import { KtFormItem, KtFormItemTheme } from '../forms/KtFormItem.tsx';
import { KtFormTextField } from '../forms/KtFormTextField.tsx';
import { nicknameField } from '../forms/nickname.ts';
import { useKeyboardHeight } from '../keyboard.ts';
import styles from './CompleteProfileDialog.module.css';

/** A new user chooses a nickname before anything else: only saving one closes the sheet. */
export const CompleteProfileDialog = {
  show(): void {
    stack.push({ kind: 'sheet', content: <CompleteProfile /> });
  },
};

function CompleteProfile() {
  const view = useView();
  const request = useUserRequest();
  // Null until the form is mounted, which is why the save reaches it with `?.`.
  const form = useRef<KtFormState>(null);
  const keyboard = useKeyboardHeight();
  // One account object serves twice: its id fills the locked field, 0 standing in for a missing
  // one, and the save marks it afterwards.
  const user = read(UserInfoProvider);
  // Whose login has ended meanwhile can't save anything.
  useBackGuard(() => !read(UserAuthInfo).isNotLogin);

  // A form that isn't there yet counts as invalid, because `!undefined` is true. The nickname is
  // read before the request starts, so typing during the call doesn't change what is sent.
  const save = () => {
    if (!form.current?.validate()) return;
    const nickname = form.current.value('nick_name');
    void request(async () => {
      await HttpApi.changeNickname(nickname);
      // Reached only when the server has taken the name. Marking the account earlier would leave
      // it marked after a failed call.
      user.setIsSetPassword(1);
      view.entry.close();
    });
  };
  return (
    <section
      role="dialog"
      aria-modal="true"
      aria-label="完善个人资料"
      className={styles.sheet}
      style={{ paddingBottom: keyboard }}
    >
      <KtText fontSize="title" fontWeight={600} textAlign="center" className={styles.title}>
        完善个人资料
      </KtText>
      <KtForm ref={form} initialValue={{ user_id: String(user.userId ?? 0), nick_name: '' }}>
        <KtFormItemTheme labelColor="var(--text-soft)" labelWeight={400} padding="10px 14px">
          <KtFormItem label="用户ID">
            <KtFormTextField name="user_id" disabled valueColor="var(--text-dim)" valueSize={15} />
          </KtFormItem>
          <KtLine color="#2c343b" />
          <KtFormItem label="用户名" required>
            <KtFormTextField {...nicknameField()} hint="请输入用户名" bgColor="var(--bar)" valueSize={15} />
          </KtFormItem>
        </KtFormItemTheme>
      </KtForm>
      <KtText color="var(--text-dim)" fontSize="small" margin="0 14px">
        2～16个字，支持中英文、数字
      </KtText>
      <KtButton text="保存" margin="auto 32px 20px" onTap={save} />
    </section>
  );
}
