import { useEffect } from 'react';
import { useFirstFrame } from '../navigation/hooks.ts';
import { StackHost } from '../navigation/host.tsx';
import { stack } from '../navigation/stack.ts';
import { platform } from '../platform/index.ts';
import { updateLanguageProvider } from '../state/language.ts';
import { LoadingLayer } from '../ui/feedback/KtLoading.tsx';
import { ToastLayer } from '../ui/feedback/KtToast.tsx';
import styles from './App.module.css';

/** The root of everything that is seen: the stack of pages and dialogs, over it the loading overlay, then the toasts. */
export function App() {
  useFirstFrame(() => {
    void updateLanguageProvider();
    void platform.device.textScale().then((scale) => {
      document.documentElement.style.setProperty('--text-scale', String(Math.max(1, scale)));
    });
  });
  useEffect(() => platform.app.onBack(() => stack.back() || void platform.app.exit()), []);
  return (
    <div className={styles.root}>
      <StackHost />
      <LoadingLayer />
      <ToastLayer />
    </div>
  );
}
