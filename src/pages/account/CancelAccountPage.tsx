import { VerificationCodeType } from '../../common/enums.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './CancelAccountPage.module.css';
import { useCodePage } from './useCodePage.ts';

const warnings = [
  '删除账号是不可恢复的操作，操作之前，请确认帐号相关的所有服务均已进行妥善处理。',
  '请谨记：删除帐号,您将无法再使用本帐号或找回添加或绑定的任何内容或信息（即使您使用相同的手机号码再次注册并使用本产品），包括但不限于：您将无法登录、使用帐号；帐号的个人资料和历史信息（包含用户名、头像、奖励记录、消费记录、酒店订单等）都将无法找回。',
  '在帐号删除期间，如果您的帐号被他人投诉、被国家机关调查或者正处于诉讼、仲裁程序中,我们有权自行终止帐号的删除而无需另行得到您的同意。',
  '请注意，删除帐号并不代表本帐号删除前的帐号行为和相关责任得到豁免或减轻。',
];

/** What giving up the account means. It is gone only once a code has been typed on the next page. */
export default function CancelAccountPage() {
  const openCodePage = useCodePage();
  const sendCode = () => {
    const { areaCode, tel } = read(UserInfoProvider);
    openCodePage({ source: VerificationCodeType.cancelAccount, areaCode: areaCode ?? '', phoneNum: tel ?? '' });
  };
  return (
    <KtScaffold
      appBar={<KtAppBar title="注销账号" />}
      bottomNavigationBar={
        <KtFootButton text="确认" onTap={() => KtNoTitleDialog.show('确定要注销账号吗？', sendCode)} />
      }
    >
      <div className={styles.warnings}>
        {warnings.map((text) => (
          <KtText key={text} color="var(--text-soft)" fontSize="text" lineHeight={1.8} maxLines={100}>
            {text}
          </KtText>
        ))}
      </div>
    </KtScaffold>
  );
}
