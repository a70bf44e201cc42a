/*
 * Offers two taps, one asking whether WeChat is installed and one sharing a fixed text to a chat,
 * and logs what each call resolves to.
 */
import { logger } from '../../common/logger.ts';
import { KtWxUtil } from '../../common/wechat.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { CellGroup, SettingCell } from '../shared/SettingCell.tsx';

/** Tries out WeChat. Its answers go to the log. */
export default function WxShareTestPage() {
  // The await sits inside the template, so the line is written only once the answer is there.
  const check = async () => logger.debug(`检查是否安装微信 isInstalled: ${await KtWxUtil.isWxInstalled()}`);
  const share = async () => {
    const flag = await KtWxUtil.share({ text: '这是一段测试微信分享功能的文本', scene: 'chat' });
    logger.debug(`分享文本 flag: ${flag}`);
  };
  return (
    <KtScaffold appBar={<KtAppBar title="微信分享测试" />}>
      <CellGroup>
        <SettingCell title="检查是否安装微信" onTap={() => void check()} />
        <SettingCell title="分享文本" onTap={() => void share()} />
      </CellGroup>
    </KtScaffold>
  );
}
