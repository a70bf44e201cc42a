/*
 * Keeps a number in the page's state that a slider changes and a button writes to local storage.
 * It starts at 1 and is replaced after the first frame if a number was stored before.
 */
import { useState } from 'react';
import { KtLocalStorage } from '../../common/store.ts';
import { useFirstFrame, useView } from '../../navigation/hooks.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { KtSlider } from '../../ui/forms/KtSlider.tsx';
import styles from './developer.module.css';

/** A factor for the screen that testers note down. The choice is only kept: no size in the app hangs on it. */
export default function ScreenAdapterTestPage() {
  const view = useView();
  const [factor, setFactor] = useState(1);
  useFirstFrame(async () => {
    const stored = await KtLocalStorage.getScreenAdapterScale();
    // A stored 0 counts as nothing stored, so the factor stays at 1. The page may have been left
    // while the store was read.
    if (stored && view.mounted) setFactor(stored);
  });
  // Writes the factor as the slider gave it, while the page shows one decimal: 1.26 would be shown
  // as 1.3 and stored as 1.26.
  const save = () => {
    void KtLocalStorage.setScreenAdapterScale(factor);
    KtToast.showToast('保存成功');
  };
  return (
    <KtScaffold appBar={<KtAppBar title="屏幕适配" />}>
      <div className={styles.scale}>
        <KtText textAlign="center">
          当前值：<span className={styles.value}>{factor.toFixed(1)}</span>
        </KtText>
        <KtSlider value={factor} label="屏幕适配" onChanged={setFactor} />
        <KtButton text="保存" onTap={save} />
      </div>
    </KtScaffold>
  );
}
