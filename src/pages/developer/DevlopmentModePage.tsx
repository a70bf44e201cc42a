/*
 * Loads the device id and offers it in two ways: copied to the clipboard, or shown in a dialog as
 * text with a QR code of the same text.
 */
import { KtDeviceUtil } from '../../common/device.ts';
import { ClipboardUtil } from '../../ui/clipboard.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtQRCode } from '../../ui/media/KtQRCode.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { CellGroup, SettingCell } from '../shared/SettingCell.tsx';
import styles from './developer.module.css';

/** Tells which device this is to the servers. */
export default function DevlopmentModePage() {
  // The default keeps the id a string while nothing has loaded, which the copy and the QR code
  // both take.
  const { data: deviceId = '' } = useLoaded(KtDeviceUtil.getDeviceId);
  // The content is built at the tap, with the id of that render. An id that loads later does not
  // change a dialog that is already open.
  const showDeviceId = () => {
    const content = (
      <div className={styles.deviceId}>
        <KtText fontSize="text" color="var(--text-soft)" maxLines={10} textAlign="center">
          {deviceId}
        </KtText>
        <KtQRCode text={deviceId} size={140} padding={10} borderRadius={6} label="设备ID" />
      </div>
    );
    KtCustomDialog.show({ title: '设备ID', content, showConfirmButton: true, confirmAutoClose: true });
  };
  return (
    <KtScaffold appBar={<KtAppBar title="开发者模式" />}>
      <CellGroup>
        <SettingCell title="复制设备ID" onTap={() => void ClipboardUtil.copyText(deviceId)} />
        <SettingCell title="展示设备ID" onTap={showDeviceId} />
      </CellGroup>
    </KtScaffold>
  );
}
