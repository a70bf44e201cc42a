/*
 * Plays the tap sound on a repeating 100 ms timer that starts with the page's first frame; a tap
 * is asked for without waiting for the one before.
 */
import { KtAudio } from '../../common/audio.ts';
import { useFirstFrame } from '../../navigation/hooks.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './developer.module.css';

/** Clicks ten times a second, to hear whether that stutters. */
export default function AudioTestPage() {
  useFirstFrame(() => {
    const timer = setInterval(() => void KtAudio.instance.tap(), 100);
    // An interval runs until it is cleared, so the hook is handed the way to end it.
    return () => clearInterval(timer);
  });
  return (
    <KtScaffold appBar={<KtAppBar title="音频测试" />}>
      <div className={styles.middle}>
        <KtText fontSize="text">测试音频频繁播放是否会卡顿</KtText>
      </div>
    </KtScaffold>
  );
}
