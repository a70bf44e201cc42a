/*
 * Puts together the user's tab: the membership card, a row of shortcuts and a list of settings. A
 * calm poll asks for fresh account data by firing an event, unless its callback is told that there
 * is news already. The settings list loads the version text and the search for updates separately,
 * so a slow search does not hold back the version. What is not open yet answers with a toast.
 */
import { checkPatchUpdate, patchReadyToInstall } from '../../api/patches.ts';
import { checkVersionUpdate } from '../../api/updates.ts';
import { KtPackageUtil } from '../../common/device.ts';
import { KtEvent, RefreshUserInfoEvent } from '../../common/events.ts';
import { pick } from '../../common/language.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { openAgreement } from '../../ui/dialogs/AgreementText.tsx';
import { ManageIcon, PrivacyIcon, ShareIcon, VersionIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtShareUtil } from '../../ui/share/KtShareUtil.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { usePolling } from '../../ui/usePolling.ts';
import { KtAppBarByMainPage } from '../shared/KtAppBarByMainPage.tsx';
import { CellGroup, SettingCell } from '../shared/SettingCell.tsx';
import { versionUpdate } from '../shared/version_update.ts';
import styles from './PersonCenter.module.css';
import { VipInfo } from './VipInfo.tsx';

/** The user's own tab: who one is here, and the way to all that is one's own. */
export function PersonCenter() {
  // Experience runs out by itself, and nobody is sure to hear of it.
  usePolling((_, isNews) => isNews || KtEvent.fire(new RefreshUserInfoEvent()), { isCalm: true });
  return (
    <KtScaffold safeAreaBottom={false} appBar={<KtAppBarByMainPage section="mine" />}>
      <div className={styles.panels}>
        <VipInfo />
        <CommonUseFunction />
        <SettingsPanel />
      </div>
    </KtScaffold>
  );
}

/**
 * Shared by the sign-in button and the favourites, so both give the same answer.
 */
const notOpen = () => KtToast.showToast('暂未开放，敬请期待');
/**
 * The callers give just the middle of the file name: 'card' becomes icon_card.png in the folder of
 * the shortcuts.
 */
const icon = (name: string) => `assets/images/main/person_center/common_use_function/icon_${name}.png`;

function CommonUseFunction() {
  // One entry makes one tile. The name is the React key as well as the caption, so it has to be
  // unique in the list.
  const functions = [
    { name: '卡包', picture: 'card', open: () => void KtRouter.goCardBagPage() },
    { name: '牌局记录', picture: 'record', open: () => void KtRouter.goMatchRecordPage() },
    { name: '收藏', picture: 'collect', open: notOpen },
    { name: '客服', picture: 'service', open: () => void KtRouter.goCustomerServicePage() },
  ];
  return (
    <section className={styles.functions}>
      <KtTitle
        title="常用功能"
        marginLeft={20}
        rightSlot={
          <KtGestureDetector className={styles.sign} onTap={notOpen}>
            <img src={icon('sign')} alt="" width={16} height={16} />
            <KtText fontSize="small">签到</KtText>
          </KtGestureDetector>
        }
      />
      <div className={styles.row}>
        {functions.map(({ name, picture, open }) => (
          <KtGestureDetector key={name} className={styles.function} onTap={open}>
            <span className={styles.tile}>
              <img src={icon(picture)} alt="" width={30.33} height={30.33} />
            </span>
            <KtText color="var(--text-soft)" fontSize="small">
              {name}
            </KtText>
          </KtGestureDetector>
        ))}
      </div>
    </section>
  );
}

/**
 * The version row is the one that depends on loaded data. It can be tapped only when an update was
 * found, and the same flag shows the "new" mark; while the search runs or after it found nothing,
 * the row has no tap handler.
 */
function SettingsPanel() {
  const view = useView();
  // Empty until loaded, so the row first shows a bare "v".
  const { data: version = '' } = useLoaded(versionText);
  // Undefined until the search has answered, which counts as no update.
  const { data: hasUpdate } = useLoaded(checkNewVersion);
  const request = useUserRequest();
  return (
    <CellGroup>
      <SettingCell iconSlot={<ManageIcon size={17} />} title="设置" onTap={() => KtRouter.goSettingPage()} />
      <SettingCell
        iconSlot={<ShareIcon size={17} />}
        title="分享APP"
        onTap={() => void KtShareUtil.shareTextUniversal(view)}
      />
      <SettingCell iconSlot={<PrivacyIcon size={17} />} title="隐私协议" onTap={() => openAgreement('《隐私政策》')} />
      <SettingCell
        iconSlot={<VersionIcon size={17} />}
        title={pick('当前版本', '當前版本', 'Current Version')}
        valueSlot={
          <>
            <KtText color="var(--text-dim)" fontSize={13.33}>{`v ${version}`}</KtText>
            {hasUpdate && <span className={styles.new}>new</span>}
          </>
        }
        isLink={false}
        onTap={hasUpdate ? () => void request(() => versionUpdate(view)) : undefined}
      />
    </CellGroup>
  );
}

/** With the number of its patch, if it has one. */
async function versionText(): Promise<string> {
  // Version and patch number are asked for one after the other, and the text is returned when both
  // are known.
  const version = await KtPackageUtil.getVersion();
  const patch = await KtPackageUtil.getPatchNumber();
  // Compared with null and not tested for truth, so a patch numbered 0 would still be shown:
  // version 1.2.0 with patch 3 gives "1.2.0-3", with patch 0 "1.2.0-0", and without a patch
  // "1.2.0".
  return patch === null ? version : `${version}-${patch}`;
}

/**
 * Asks in turn and stops at the first yes: a new version makes both patch questions needless, and
 * a patch that is ready to install spares the search for another. The order therefore decides
 * which calls are made, while the result is the same flag for all three.
 */
const checkNewVersion = async () =>
  (await checkVersionUpdate()) !== null || (await patchReadyToInstall()) || (await checkPatchUpdate());
