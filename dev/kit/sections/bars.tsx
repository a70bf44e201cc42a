/*
 * Shows the app bar in four states, one below the other. The tap handlers do nothing, and the
 * overlong title stands beside a right-hand text, so that both compete for the same width.
 */
import { pick } from '../../../src/common/language.ts';
import { KtAppBar } from '../../../src/ui/display/KtAppBar.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

export default function Bars() {
  return (
    <Case name="KtAppBar: plain, with a text to tap, too long, without a way back">
      <KtAppBar title={pick('设置', '設置', 'Settings')} />
      <KtAppBar title={pick('创建赛馆', '創建賽館', 'New venue')} rightText="提交审核" onTapByRight={() => {}} />
      <KtAppBar title={long()} rightText={pick('保存', '保存', 'Save')} onTapByRight={() => {}} />
      <KtAppBar title={pick('首页', '首頁', 'Home')} autoBack={false} />
    </Case>
  );
}
