import { VerificationCodeType } from '../../common/enums.ts';
import { pick } from '../../common/language.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './ChangePhoneNumberPage.module.css';
import { useCodePage } from './useCodePage.ts';

/** The number that belongs to the account. A new one takes its place once both have received a code. */
export default function ChangePhoneNumberPage() {
  const openCodePage = useCodePage();
  const user = useHolder(UserInfoProvider);
  const [areaCode, phoneNum] = [user.areaCode ?? '', user.tel ?? ''];
  return (
    <KtScaffold appBar={<KtAppBar title={pick('手机号码', '手機號碼', 'Phone Number')} />}>
      <div className={styles.number}>
        <img src="assets/images/main/person_center/change_phone_number.png" alt="" width={120} height={120} />
        <KtText color="var(--text-dim)" fontSize="text" marginTop={28}>
          {pick('已绑定手机号', '已綁定手機號', 'Bound mobile number')}
        </KtText>
        <KtText fontSize={24} fontWeight={600} marginTop={8}>
          {`+${areaCode} ${phoneNum}`}
        </KtText>
      </div>
      <KtFootButton
        text={pick('更换手机号', '更換手機號', 'Change Phone Number')}
        marginTop={56}
        onTap={() => openCodePage({ source: VerificationCodeType.verifyOldPhoneNumber, areaCode, phoneNum })}
      />
    </KtScaffold>
  );
}
