/*
 * Shows the form controls in their states, from single text fields to a whole form that is checked
 * on a tap. Most controls get a fixed value and a handler that does nothing, so what they are
 * given never changes. Two parts are live: the radios, which share one choice, and `KtForm`, whose
 * fields are tied to it by name and which the save button reaches through a ref.
 */
import { useRef, useState } from 'react';
import { VerificationCodeType } from '../../../src/common/enums.ts';
import { pick } from '../../../src/common/language.ts';
import { KtButton } from '../../../src/ui/display/KtButton.tsx';
import { KtText } from '../../../src/ui/display/KtText.tsx';
import {
  KtTextFieldWithPasswd,
  KtTextFieldWithPhoneNum,
  KtTextFieldWithSmsCode,
} from '../../../src/ui/forms/account_fields.tsx';
import { KtCheckBox } from '../../../src/ui/forms/KtCheckBox.tsx';
import { KtCodeInput } from '../../../src/ui/forms/KtCodeInput.tsx';
import { KtForm, type KtFormState } from '../../../src/ui/forms/KtForm.tsx';
import { KtFormItem } from '../../../src/ui/forms/KtFormItem.tsx';
import { KtFormTextField } from '../../../src/ui/forms/KtFormTextField.tsx';
import { KtRadio } from '../../../src/ui/forms/KtRadio.tsx';
import { KtSlider } from '../../../src/ui/forms/KtSlider.tsx';
import { KtSwitch } from '../../../src/ui/forms/KtSwitch.tsx';
import { CommonTextFieldClearIcon, KtTextField, ThinTextFieldClearIcon } from '../../../src/ui/forms/KtTextField.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

export default function Forms() {
  // Filled when `KtForm` mounts, hence the `?.` in the save button. A validator returns null for a
  // good value and the message otherwise; the nickname's message is the overlong one, to show how
  // an error wraps.
  const form = useRef<KtFormState>(null);
  // Both radios get this as `groupValue` and are told apart by their own `value`, so choosing 2
  // sets it to 2 and the first one no longer matches.
  const [choice, setChoice] = useState(1);
  // Spread before the other props, so a field can still override the colour or the margin by
  // naming it afterwards.
  const card = { bgColor: 'var(--card)', margin: '0 0 8px' };
  // Mind the numbers when changing a sample. The limit of 20 counts bytes, the limits of 10 and
  // 120 characters; `long()` has 33 characters in Chinese and 109 in English, so it fits the field
  // of 120 while still needing several lines. In the form, `initialValue` is keyed by field name:
  // `user_id` starts as 10086, the other two have no entry. A checkbox is shown disabled by
  // leaving out `onChanged`, a switch by its `disabled` prop, with a tip to explain why.
  return (
    <>
      <Case name="KtTextField: empty, filled, too long, disabled">
        <KtTextField {...card} />
        <KtTextField {...card} value="掼蛋" clearIcon={<CommonTextFieldClearIcon />} />
        <KtTextField {...card} value={long()} enableBorderColorOnFocus clearIcon={<ThinTextFieldClearIcon />} />
        <KtTextField {...card} value={long()} disabled disabledBgColor="var(--bar)" />
        <KtTextField {...card} hint="得分率" keyboardType="decimal" suffix={<KtText fontSize={13}>%</KtText>} />
      </Case>
      <Case name="KtTextField: 20 bytes, 10 characters with a counter, several lines">
        <KtTextField {...card} maxByteLength={20} hint="20" />
        <KtTextField {...card} maxLength={10} showCounter value="Pemvo" />
        <KtTextField {...card} maxLength={120} showCounter maxLines={3} value={long()} />
      </Case>
      <Case name="Phone number, password, SMS code">
        <KtTextFieldWithPhoneNum onAreaCodeChange={() => {}} />
        <br />
        <KtTextFieldWithPasswd showIcon />
        <br />
        <KtTextFieldWithSmsCode
          showIcon
          getParams={() => ['13800138000', '86', VerificationCodeType.verificationCodeLogin]}
        />
      </Case>
      <Case name="KtCodeInput: SMS code, join code">
        <KtCodeInput margin={0} onGetCode={async () => true} />
        <br />
        <KtCodeInput margin={0} mode="safeCode" maxlength={4} autoCancelFocusWhenFinish />
      </Case>
      <Case name="KtForm">
        <KtForm ref={form} initialValue={{ user_id: '10086' }}>
          <KtFormItem label={pick('用户ID', '用戶ID', 'User ID')}>
            <KtFormTextField name="user_id" disabled />
          </KtFormItem>
          <KtFormItem label={pick('手机号', '手機號', 'Phone number')} required>
            <KtFormTextField name="phone_num" validator={(value) => (value ? null : '请输入手机号码')} />
          </KtFormItem>
          <KtFormItem label={pick('昵称', '暱稱', 'Nickname')} labelOnTop>
            <KtFormTextField name="nick_name" validator={(value) => (value ? null : long())} />
          </KtFormItem>
        </KtForm>
        <KtButton marginTop={12} text={pick('保存', '保存', 'Save')} onTap={() => form.current?.validate()} />
      </Case>
      <Case name="KtCheckBox, KtSwitch: off, on, disabled">
        <div style={{ display: 'flex', gap: 24, alignItems: 'center' }}>
          <KtCheckBox value={false} onChanged={() => {}} />
          <KtCheckBox value onChanged={() => {}} />
          <KtCheckBox value />
          <KtSwitch value={false} height={20} onChanged={() => {}} />
          <KtSwitch value height={20} onChanged={() => {}} />
          <KtSwitch value height={20} disabled disabledTip="比赛已开始" onChanged={() => {}} />
        </div>
      </Case>
      <Case name="KtRadio, KtSlider">
        <KtRadio groupValue={choice} value={1} onChanged={setChoice} />
        <KtRadio groupValue={choice} value={2} onChanged={setChoice} />
        <KtSlider value={1} onChanged={() => {}} />
      </Case>
    </>
  );
}
