import { useRef, useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { KtDeviceUtil } from '../../common/device.ts';
import { KtLocalizations, pick } from '../../common/language.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { UserDeviceData } from '../../models/replies.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { DeviceIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import styles from './AllDevicesPage.module.css';

/** Where the account is open. A device that is removed needs an SMS code to come back. */
export default function AllDevicesPage() {
  const list = useRef<KtListViewState<UserDeviceData>>(null);
  const [current, setCurrent] = useState<UserDeviceData>();

  const query = async (_page: number, _size: number, isWanted: () => boolean) => {
    const devices = await HttpApi.getUserDeviceInfoList();
    const ownId = await KtDeviceUtil.getDeviceId();
    if (isWanted()) setCurrent(devices.find(({ device_id }) => device_id === ownId));
    return devices.filter(({ device_id }) => device_id !== ownId);
  };
  return (
    <KtScaffold appBar={<KtAppBar title={pick('设备验证', '設備驗證', 'Verify')} />}>
      <KtListView
        ref={list}
        query={query}
        autoPageLoad={false}
        follows
        innerTop={
          <>
            {current && (
              <>
                <Caption>{pick('当前设备', '當前設備', 'Current Devices')}</Caption>
                <ItemViewByDeviceList item={current} />
              </>
            )}
            <Caption>{pick('登录设备管理', '登錄設備管理', 'Device Management')}</Caption>
          </>
        }
        itemBuilder={(device) => <ItemViewByDeviceList item={device} refresh={() => void list.current?.renew()} />}
      />
    </KtScaffold>
  );
}

const Caption = ({ children }: { children: string }) => (
  <KtText color="var(--text-dim)" fontSize="small" margin="16px 20px 8px">
    {children}
  </KtText>
);

/** With `refresh` the device can be removed. */
function ItemViewByDeviceList({ item, refresh }: { item: UserDeviceData; refresh?: () => void }) {
  const { login_time } = item;
  return (
    <div className={styles.device}>
      <span className={styles.icon}>
        <DeviceIcon size={22} color="#fff" />
      </span>
      <div className={styles.facts}>
        <KtText fontSize={15} fontWeight={700}>
          {nameOf(item)}
        </KtText>
        {login_time !== null && (
          <KtText color="var(--text-dim)" fontSize="small" marginTop={4}>
            {KtTimeUtil.timeFormat(login_time)}
          </KtText>
        )}
      </div>
      {refresh && <RemoveButton device={item} refresh={refresh} />}
    </div>
  );
}

const nameOf = ({ os_name, browser_name, device_brand, device_model }: UserDeviceData) =>
  os_name?.toLowerCase() === 'web' ? browser_name : `${device_brand ?? ''} ${device_model ?? ''}`.trim();

function RemoveButton({ device, refresh }: { device: UserDeviceData; refresh: () => void }) {
  const request = useUserRequest();
  const { device_id: deviceId } = device;
  const remove = () => {
    if (!deviceId) return KtToast.showToast(KtLocalizations.of().incorrect_data);
    const name = nameOf(device);
    const question = name
      ? pick(`确定要移除“${name}”？`, `確定要移除“${name}”？`, `Sure to remove “${name}”?`)
      : pick('确定要移除此设备？', '確定要移除此設備？', 'Sure to remove this device?');
    KtNoTitleDialog.show(
      question,
      // Whatever comes of it: what the server may have done without an answer is seen, too.
      () => void request(() => HttpApi.deleteUserDeviceInfo(deviceId).finally(refresh)),
    );
  };
  return (
    <KtGestureDetector className={styles.remove} onTap={remove}>
      <KtText color="var(--alert)" fontSize="text">
        {pick('移除', '移除', 'Remove')}
      </KtText>
    </KtGestureDetector>
  );
}
