/*
 * Shows the user's current avatar above a grid of the built-in ones, and sends a tapped one to the
 * server. The large picture and the highlighted cell both follow the account's `micon`; the dialog
 * keeps no choice of its own. It has no buttons in the frame, so it brings its own closing mark.
 */
import { HttpApi } from '../../api/http_api.ts';
import { pick } from '../../common/language.ts';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { CloseIcon } from '../display/icons.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtImage } from '../display/KtImage.tsx';
import { KtText } from '../display/KtText.tsx';
import { KtToast } from '../feedback/KtToast.tsx';
import { useUserRequest } from '../feedback/request.ts';
import styles from './KtChangeAvatarDialog.module.css';
import { KtDialog } from './KtDialog.tsx';

/**
 * The names run from '1' to '20' and are strings, because they serve as picture source, label and
 * request value alike, and are compared with `micon` by `===`.
 */
const avatars = Array.from({ length: 20 }, (_, i) => String(i + 1));

/** The avatars that come with the app. Choosing one leaves the dialog open, to look at it. */
export const KtChangeAvatarDialog = {
  show(): void {
    stack.push({ kind: 'dialog', content: <ChangeAvatar /> });
  },
};

function ChangeAvatar() {
  const view = useView();
  const request = useUserRequest();
  // An account without an avatar counts as having '1', so that cell is then highlighted and can't
  // be tapped. A `micon` outside the list highlights no cell.
  const current = useHolder(UserInfoProvider).micon ?? '1';
  const choose = (avatar: string) =>
    void request(async () => {
      await HttpApi.changeAvatar(avatar);
      // The dialog can be closed while the request runs; the message is then left out. A rejected
      // call never gets here.
      if (view.mounted) KtToast.showToast('修改成功');
    });
  const title = pick('系统头像', '系統頭像', 'System Avatar');
  return (
    <KtDialog
      label={title}
      backgroundColor="none"
      borderRadius={10}
      padding={0}
      showCancelButton={false}
      showConfirmButton={false}
    >
      <div className={styles.top}>
        <KtImage src={current} avatarMode width={94} height={94} borderWidth={2} />
        <KtGestureDetector
          className={styles.close}
          label={pick('关闭', '關閉', 'Close')}
          onTap={() => view.entry.close()}
        >
          <CloseIcon size={16} />
        </KtGestureDetector>
      </div>
      <div className={styles.panel}>
        <KtText fontSize="text" margin="0 0 8px 12px">
          {title}
        </KtText>
        <div className={styles.avatars}>
          {avatars.map((avatar) => {
            // The current avatar gets no tap handler, so choosing it again sends nothing.
            const isCurrent = avatar === current;
            return (
              <KtGestureDetector
                key={avatar}
                className={styles.cell}
                label={avatar}
                aria-pressed={isCurrent}
                onTap={isCurrent ? undefined : () => choose(avatar)}
              >
                <KtImage
                  src={avatar}
                  avatarMode
                  className={styles.avatar}
                  borderWidth={isCurrent ? 1.5 : 0.5}
                  borderColor={isCurrent ? '#f5e642' : 'var(--line)'}
                />
              </KtGestureDetector>
            );
          })}
        </div>
      </div>
    </KtDialog>
  );
}
