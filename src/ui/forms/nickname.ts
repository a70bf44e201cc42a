import { pick } from '../../common/language.ts';
import { ValidatePatterns, ValidateUtil } from '../../common/validation.ts';

/** The field for the name that others know the user by. */
export const nicknameField = () => {
  const hint = pick('请输入用户名', '請輸入用戶名', 'Please enter nickname');
  return {
    name: 'nick_name',
    hint,
    validator: (name: string) =>
      ValidateUtil.check([ValidatePatterns.isNotEmpty(name, hint), ValidatePatterns.isValidNickName(name)]),
  } as const;
};
