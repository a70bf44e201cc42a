import { pick } from '../../common/language.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './NoNetwork.module.css';

const Heading = ({ children }: { children: string }) => (
  <KtText color="#fffc" fontWeight={500} maxLines={3} padding="3.33px 0">
    {children}
  </KtText>
);

const Step = ({ children }: { children: string }) => (
  <KtText color="#ffffff80" fontSize="small" maxLines={9} marginTop={3.33} padding="3.33px 0">
    {children}
  </KtText>
);

/** How to get online. */
export default function NoNetwork() {
  return (
    <KtScaffold appBar={<KtAppBar title={pick('无网络连接', '無網絡連接', 'No Internet Connection')} />}>
      <section className={styles.way}>
        <Heading>{pick('请设置你的网络', '請設置你的網絡', 'Please set your network')}</Heading>
        <Step>
          {pick(
            '1.打开设备的 系统设置 > 无线和网络 > 移动网络。',
            '1.打開設備的 系統設置 > 無線和網絡 > 移動網絡。',
            "1. Open your device's System Settings > Wifi& Networks > Mobile Networks",
          )}
        </Step>
        <Step>
          {pick(
            '2.打开设备的 系统设置 > WLAN,启动WLAN 后从中选择一个可用的热点连接。',
            '2.打開設備的 系統設置 > WLAN,啓動WLAN 後從中選擇一個可用的熱點連接。',
            "2. Open the device's System Settings > WLAN, enable WLAN and select an available hotspot to connect",
          )}
        </Step>
      </section>
      <section className={styles.way}>
        <Heading>
          {pick(
            '如果你已经连接Wi-Fi网络',
            '如果你已經連接Wi-Fi網絡',
            'If you are already connected to a Wi-Fi network',
          )}
        </Heading>
        <Step>
          {pick(
            '1.请确认你所接入的Wi-Fi网络已经连入互联网，或者确认你的设备是否被允许访问该热点。',
            '1.請確認你所接入的Wi-Fi網絡已經連入互聯網，或者確認你的設備是否被允許訪問該熱點。',
            '1. Please make sure that the Wi-Fi network is connected, or confirm whether your device is allowed to access the hotspot',
          )}
        </Step>
      </section>
    </KtScaffold>
  );
}
