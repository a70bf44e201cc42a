import './first.ts';
import './begun.ts';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { App } from './app/App.tsx';
import { initData } from './app/background.ts';
import { pages } from './app/pages.ts';
import { repair } from './app/repair.ts';
import { crashReports } from './common/crash_reports.ts';
import { screenOrientation } from './common/orientation.ts';
import { ScreenAdapter } from './common/screen_adapter.ts';
import { preload, providePages } from './navigation/page_loader.ts';
import { reopenPages } from './navigation/reopening.ts';
import { stack } from './navigation/stack.ts';
import { platform } from './platform/index.ts';
import { loadPlatform } from './platform/load.ts';
import './ui/theme.css';

/** Awaited at the top of this file, the phone's part would never come: built, it shares this file and waits for its end. */
async function start(): Promise<void> {
  await loadPlatform();
  crashReports.start();
  repair.watchLaunch();
  ScreenAdapter.init();

  void platform.screen.systemBars('status');
  void screenOrientation.turn('portrait');

  providePages(pages);
  await preload('/');
  stack.push({ kind: 'page', path: '/' });
  reopenPages();
  const root = document.getElementById('root') as HTMLElement;
  createRoot(root, { onCaughtError: repair.onBroken }).render(
    <StrictMode>
      <App />
    </StrictMode>,
  );
  // Safari doesn't tell when it has time.
  (window.requestIdleCallback ?? setTimeout)(() => void initData());
  if (import.meta.env.DEV) void import('./app/development.ts');
}

start().catch(reportError);
