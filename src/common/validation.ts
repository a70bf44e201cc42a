/** Whether an input keeps a rule, and what to tell the user if not. */
export type Rule = readonly [isValid: boolean, message: string];

const symbols = '_!@#$%^&*(),\\-.?:;+={}|[\\]"';
// one kind of character alone is refused
const password = new RegExp(`^(?![a-zA-Z]+$)(?!\\d+$)(?![${symbols}]+$)[a-zA-Z\\d${symbols}]{6,12}$`);

export const ValidatePatterns = {
  isValidNickName: (text: string): Rule => [
    /^[\u4e00-\u9fa5a-zA-Z0-9]{2,16}$/.test(text),
    '用户名长度为2～16个字，支持中英文、数字',
  ],
  isValidPassword: (text: string): Rule => [password.test(text), '至少包含字母、数字、特殊符号中的2种，长度为6-12位'],
  /** For texts and lists; anything else counts as empty. */
  isNotEmpty: (value: unknown, message: string): Rule => [
    (typeof value === 'string' || Array.isArray(value)) && value.length > 0,
    message,
  ],
};

export const ValidateUtil = {
  /** The message of the first rule that isn't kept, or an empty text. */
  check: (rules: readonly Rule[]) => rules.find(([isValid]) => !isValid)?.[1] ?? '',
};
