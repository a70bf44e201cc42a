/*
 * Shows the user's avatar, name, id and introduction, and leads to where they are changed. All
 * values come from `UserInfoProvider` and no copy is kept, so there is nothing to save here. The
 * avatar opens a dialog, while name and introduction each have a page of their own. The id is
 * display only: it has no tap handler and is not marked as a link.
 */
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtChangeAvatarDialog } from '../../ui/dialogs/KtChangeAvatarDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { CellGroup, SettingCell } from '../shared/SettingCell.tsx';

/** What others see of the user. */
export default function BasicInfoPage() {
  // Each of these may be missing. Name and introduction then show as empty text and the id as 0.
  const { micon, mnick, userId, intro } = useHolder(UserInfoProvider);
  return (
    <KtScaffold appBar={<KtAppBar title="基本信息" />}>
      <CellGroup>
        <SettingCell
          title="头像"
          valueSlot={<KtImage src={micon} avatarMode width={44} height={44} alt="" />}
          paddingBlock={10}
          onTap={() => KtChangeAvatarDialog.show()}
        />
        <SettingCell title="用户名" value={mnick ?? ''} onTap={() => void KtRouter.goChangeNicknamePage()} />
        <SettingCell title="ID" value={String(userId ?? 0)} isLink={false} />
        <SettingCell title="简介" value={intro ?? ''} onTap={() => void KtRouter.goChangeIntroPage()} />
      </CellGroup>
    </KtScaffold>
  );
}
