/*
 * Shows the state of the real-name check and the personal data kept with it, read from the account
 * holder. The state decides what else appears: a refusal adds the reviewer's remark and the button
 * that leads to the form. That form replaces this page in the stack, so going back from it does
 * not lead to an outdated record. Passport holders also see their picture.
 */
import { CertificateType, RealAuth } from '../../common/enums.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtFormItem } from '../../ui/forms/KtFormItem.tsx';
import { RealNameRows } from './RealNameRows.tsx';
import styles from './real_name.module.css';
import { realNameState } from './real_name.ts';

/** What has become of the proof of the name. Only one that was refused can be sent again. */
export default function FacialRecognitionVerifyPage() {
  const { realAuth, realAuthMemo, mname, idType, idCard, idPhoto } = useHolder(UserInfoProvider);
  // Governs both the remark and the button, so the two appear together. A missing idType further
  // down is shown as the mainland document, the same fallback the form starts with.
  const isRefused = realAuth === RealAuth.refused;
  return (
    <KtScaffold
      appBar={<KtAppBar title="实名信息" />}
      bottomNavigationBar={
        isRefused && (
          <KtFootButton
            text="重新提交"
            onTap={() => void KtRouter.goInputFacialRecognitionVerifyPage({ replace: true })}
          />
        )
      }
    >
      <RealNameRows title="认证信息">
        <Fact label="认证状态" value={realNameState(realAuth)} />
        {isRefused && <Fact label="审核备注" value={realAuthMemo} />}
      </RealNameRows>
      <RealNameRows title="基本信息">
        <Fact label="真实姓名" value={mname} />
        <Fact label="证件类型" value={CertificateType.getText(idType ?? CertificateType.mainland)} />
        <Fact label="证件号码" value={idCard} />
        {idType === CertificateType.passport && (
          <KtFormItem label="护照信息" labelOnTop>
            <KtImage
              src={idPhoto}
              width={300}
              height={189}
              borderRadius={10}
              fit="contain"
              alt="护照信息"
              className={styles.passport}
            />
          </KtFormItem>
        )}
      </RealNameRows>
    </KtScaffold>
  );
}

/**
 * One labelled line of text. A null value leaves the label standing with nothing beside it; up to
 * ten lines leave room for a long remark.
 */
const Fact = ({ label, value }: { label: string; value: string | null }) => (
  <KtFormItem label={label}>
    <KtText color="var(--text-soft)" fontSize="text" maxLines={10}>
      {value}
    </KtText>
  </KtFormItem>
);
