/*
 * Lets a tester choose one of the listed proxies and stores its index, or -1 for none. On the
 * first frame the stored index is turned back into switch and selection. After that, the switch,
 * the radios and the clean button each write to the store and tell in a dialog that the app must
 * be restarted. A proxy picked while the switch is off stays in the page's state until the switch
 * stores it.
 */
import { useState } from 'react';
import { logger } from '../../common/logger.ts';
import { KtLocalStorage } from '../../common/store.ts';
import { useFirstFrame, useView } from '../../navigation/hooks.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { CleanIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtRadio } from '../../ui/forms/KtRadio.tsx';
import { KtSwitch } from '../../ui/forms/KtSwitch.tsx';
import { CellGroup, SettingCell } from '../shared/SettingCell.tsx';
import styles from './developer.module.css';

/** In the testers' own network. */
const proxies = [
  { address: '192.168.1.100:8888', label: 'office' },
  { address: '192.168.1.101:8888', label: 'test only' },
];
const title = '抓包调试';
/**
 * Must never be an index of the list: proxies[-1] is undefined, which is how the first frame
 * recognises it.
 */
const off = -1;

/** Through which proxy a tester wants to watch the traffic. The choice is only kept. */
export default function PacketCapture() {
  const view = useView();
  const [isOn, setOn] = useState(false);
  const [selected, select] = useState(0);
  /** The switch holds its own state: one that the page sets is a new one. */
  const [settings, setSettings] = useState(0);
  // For changes that do not come from the switch. The counter is its key, so going from 0 to 1
  // mounts a new switch that starts from the given value.
  const set = (on: boolean, index: number) => {
    setOn(on);
    select(index);
    setSettings(settings + 1);
  };
  useFirstFrame(async () => {
    const stored = (await KtLocalStorage.getPacketCaptureIpIndex()) ?? off;
    // Both -1 and an index past the end, such as 5, find no proxy and leave the page as it began:
    // off, with the first one selected. The page may also have gone during the wait.
    if (!proxies[stored] || !view.mounted) return;
    set(true, stored);
    logChoice('_initSwitch', stored);
  });

  const tell = (change: string) => {
    const message = `${change}\n\n请重新启动app生效`;
    KtCustomDialog.text(message, title, { showCancelButton: false });
  };
  // Stores the proxy that is selected at this moment. No new key is needed here, as the switch has
  // already moved by itself.
  const turn = (on: boolean) => {
    void KtLocalStorage.setPacketCaptureIpIndex(on ? selected : off);
    if (on) logChoice('_onChangeCache', selected);
    setOn(on);
    tell(on ? '抓包调试开启！' : '抓包调试关闭！');
  };
  // The radio moves at once, but while the switch is off nothing is stored. Picking index 1 and
  // then switching on stores 1.
  const choose = async (index: number) => {
    select(index);
    if (!isOn) return;
    await KtLocalStorage.setPacketCaptureIpIndex(index);
    logChoice('_onChangeRadio', index);
    if (view.mounted) tell('已切换抓包调试ip！');
  };
  // The page is reset only after the store has taken the -1, so a failed write leaves switch and
  // selection as they were.
  const clean = async () => {
    await KtLocalStorage.setPacketCaptureIpIndex(off);
    if (!view.mounted) return;
    set(false, 0);
    tell('已清除抓包调试缓存！');
  };
  const cleaner = (
    <KtGestureDetector label="清除" onTap={() => void clean()}>
      <CleanIcon size={20} />
    </KtGestureDetector>
  );
  return (
    <KtScaffold appBar={<KtAppBar title={title} right={cleaner} />}>
      <CellGroup>
        <SettingCell
          title="开启抓包调试"
          isLink={false}
          valueSlot={<KtSwitch key={settings} value={isOn} height={24} label="开启抓包调试" onChanged={turn} />}
        />
      </CellGroup>
      <KtText fontSize="text" color="var(--text-dim)" margin="20px 22px 10px">
        选择抓包ip
      </KtText>
      <CellGroup>
        {proxies.map(({ address, label }, i) => (
          <div key={address} className={styles.proxy}>
            <KtText fontSize="text" color={i === selected ? 'var(--gold)' : 'var(--text-dim)'} maxLines={2}>
              {`${address} (${label})`}
            </KtText>
            <KtRadio groupValue={selected} value={i} label={address} onChanged={choose} />
          </div>
        ))}
      </CellGroup>
    </KtScaffold>
  );
}

/**
 * The index must be in the list, since taking address and label from undefined would throw. The
 * callers pass a checked index or one that a radio or the initial state gave.
 */
const logChoice = (operation: string, index: number) => {
  const { address, label } = proxies[index];
  logger.debug(`PacketCapture.${operation}: 已开启抓包调试，ip: ${address}（${label}）`);
};
