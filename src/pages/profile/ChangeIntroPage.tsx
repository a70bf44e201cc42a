/*
 * Sets up `OneFieldPage` for the introduction: the current text, its limits and the request that
 * saves it.
 */
import { HttpApi } from '../../api/http_api.ts';
import { textLimits } from '../../common/text_limits.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { OneFieldPage } from './OneFieldPage.tsx';

/** A few words about oneself. They can be changed, but not taken back. */
export default function ChangeIntroPage() {
  return (
    <OneFieldPage
      title="个人简介"
      field={{
        name: 'intro',
        value: read(UserInfoProvider).intro ?? '',
        hint: '请输入个人简介',
        maxLines: 3,
        maxLength: textLimits.intro,
        showCounter: true,
        clearable: false,
        // Returns the message for an empty text and `false` otherwise. A single space already
        // counts as text here.
        validator: (intro) => !intro && '请输入个人简介',
      }}
      save={HttpApi.changeIntro}
    />
  );
}
