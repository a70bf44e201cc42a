import { type ReactNode, useRef } from 'react';
import { useBackGuard } from '../../navigation/hooks.ts';
import { KtToast } from './KtToast.tsx';

const openFor = 1500;

/**
 * For pages with nothing to go back to. Enabled, the first back press only warns and a second one soon after leaves the
 * app; disabled, back does nothing at all.
 */
export function KtPreventSwipeExit({ children, enabled }: { children: ReactNode; enabled: boolean }) {
  const openUntil = useRef(0);
  useBackGuard(() => {
    if (!enabled) return true;
    if (performance.now() < openUntil.current) return false;
    KtToast.showToast('再操作一次退出', 'bottom');
    openUntil.current = performance.now() + openFor;
    return true;
  });
  return children;
}
