import { downloadUpdatePatch } from '../api/patches.ts';
import { crashReports } from '../common/crash_reports.ts';
import { KtLocalStorage } from '../common/store.ts';
import { stack } from '../navigation/stack.ts';

/**
 * Newer code is offered by the main page. An app that breaks there, or never gets there, loads it without a word: its next
 * start begins with it.
 */
export const repair = {
  /** Most launches are over in four seconds. */
  watchLaunch(): void {
    setTimeout(async () => {
      const isLaunching = (stack.pages[0]?.path ?? '/') === '/';
      // Whoever still reads the terms hasn't allowed any request.
      if (isLaunching && !(await KtLocalStorage.androidPrivacyStateIsReject())) mend();
    }, 6000);
  },

  /** A page has failed. It may be the one that asks for the consent, and the web site hears nothing of the user. */
  onBroken(error: unknown): void {
    void crashReports.record(error);
    mend();
  },
};

let hasTried = false;

/** What found no room earlier today is tried again once in each run: a broken app has nothing else to wait for. */
function mend(): void {
  void downloadUpdatePatch(!hasTried);
  hasTried = true;
}
