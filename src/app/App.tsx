import { useEffect } from 'react';
import { isOffline, KtPlatformUtil } from '../common/device.ts';
import { KtEvent, OnlineEvent } from '../common/events.ts';
import { screenOrientation } from '../common/orientation.ts';
import { useAppLifecycle, useFirstFrame } from '../navigation/hooks.ts';
import { StackHost } from '../navigation/host.tsx';
import { stack } from '../navigation/stack.ts';
import { platform } from '../platform/index.ts';
import { updateLanguageProvider } from '../state/language.ts';
import { useHolderValue } from '../state/useHolder.ts';
import { LoadingLayer } from '../ui/feedback/KtLoading.tsx';
import { ToastLayer } from '../ui/feedback/KtToast.tsx';
import styles from './App.module.css';

/** The root of everything that is seen: the stack of pages and dialogs, the loading overlay, then the toasts. */
export function App() {
  useFirstFrame(() => {
    void updateLanguageProvider();
    void fitTextSize();
  });
  useAppLifecycle({
    onResumed: () => {
      void fitTextSize(); // the user may come from the phone's settings
      void hall().then((line) => line.reconnect());
    },
    onPaused: () => void hall().then((line) => line.dispose()),
  });
  useEffect(
    () => platform.network.onChange((status) => void (isOffline(status) || KtEvent.fire(new OnlineEvent()))),
    [],
  );
  useEffect(() => platform.app.onBack(() => stack.back() || void KtPlatformUtil.exitApp()), []);
  const isLandscape = useHolderValue(screenOrientation, ({ isLandscape }) => isLandscape);
  return (
    <div className={`${styles.root} ${isLandscape ? styles.landscape : ''}`}>
      <StackHost />
      <LoadingLayer />
      <ToastLayer />
    </div>
  );
}

async function fitTextSize(): Promise<void> {
  const scale = await platform.device.textScale();
  const { documentElement } = document;
  documentElement.style.setProperty('--text-scale', String(Math.max(1, scale)));
  documentElement.toggleAttribute('data-large-text', scale > 1.15);
}

/** The first page can be used before the code that talks to the servers is there. */
const hall = async () => (await import('../api/ws_manager.ts')).KtWsManager;
