/*
 * Collects a new phone number and passes it, with the code already given for the old one, to the
 * page where the next code is typed. `useCodePage` first has a code sent to the new number and
 * opens that page only after the sending succeeds.
 */
import { useRef } from 'react';
import { VerificationCodeType } from '../../common/enums.ts';
import { pick } from '../../common/language.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtTextFieldWithPhoneNum } from '../../ui/forms/account_fields.tsx';
import { AccountFrame, HintLayout } from './frame.tsx';
import styles from './SetNewPasswd.module.css';
import { useCodePage } from './useCodePage.ts';

/** Where the account moves to. The code that proved the old number goes along until the new one is proved, too. */
export default function SetNewPhoneNumPage({ extra: oldSmsCode }: { extra: Extra<'/set-new-phone-num-page'> }) {
  const openCodePage = useCodePage();
  // Refs suffice because nothing drawn here depends on them; `next` reads them when tapped. '86'
  // is what goes out if the field reports no other calling code.
  const areaCode = useRef('86');
  const phoneNum = useRef('');
  // `source` tells both the server call and the next page what the code is for.
  const next = () =>
    openCodePage({
      source: VerificationCodeType.verifyNewPhoneNumber,
      areaCode: areaCode.current,
      phoneNum: phoneNum.current,
      oldSmsCode,
    });
  return (
    <AccountFrame>
      <HintLayout
        title={pick('设置新手机号', '設置新手機號', 'Set up a new phone number')}
        description={pick(
          '请输入您要设置的新手机号码',
          '請輸入您要設置的新手機號碼',
          'Please enter the new mobile phone number',
        )}
      />
      <div className={styles.field}>
        <KtTextFieldWithPhoneNum
          onAreaCodeChange={(code) => {
            areaCode.current = code;
          }}
          onTextChange={(text) => {
            phoneNum.current = text;
          }}
        />
      </div>
      <KtFootButton text={pick('下一步', '下一步', 'Next')} marginTop={64} onTap={next} />
    </AccountFrame>
  );
}
