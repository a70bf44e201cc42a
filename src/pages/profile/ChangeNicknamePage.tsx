/*
 * Feeds the shared one-field form with the present nickname and sends the confirmed text to the
 * server. Value and length limit are set after the spread, so they win over whatever
 * nicknameField() brings; a missing nickname starts as empty text.
 */
import { HttpApi } from '../../api/http_api.ts';
import { pick } from '../../common/language.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import { nicknameField } from '../../ui/forms/nickname.ts';
import { OneFieldPage } from './OneFieldPage.tsx';

export default function ChangeNicknamePage() {
  return (
    <OneFieldPage
      title={pick('修改用户名', '修改用戶名', 'Change Nickname')}
      field={{ ...nicknameField(), value: read(UserInfoProvider).mnick ?? '', maxLength: 16 }}
      save={(nickname) => HttpApi.changeNickname(nickname)}
    >
      <KtText color="var(--text-dim)" fontSize="small" margin="10px 12px 0" maxLines={2}>
        2～16个字，支持中英文、数字
      </KtText>
    </OneFieldPage>
  );
}
