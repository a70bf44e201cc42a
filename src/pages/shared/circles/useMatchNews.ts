import { useRef } from 'react';
import { KtEvent, MatchListEvent } from '../../../common/events.ts';
import type { MatchLiveListItemData } from '../../../models/match.ts';
import { usePolling } from '../../../ui/usePolling.ts';

/**
 * No phone is told who signs up for a match, or how it goes on. So a page that lists some asks for them every few seconds,
 * and has all lists reload once there is news.
 */
export function useMatchNews(ask: () => Promise<MatchLiveListItemData[]>): void {
  const last = useRef<string>(undefined);
  usePolling(async () => {
    const matches = await ask().catch(() => null);
    if (!matches) return;
    const seen = last.current;
    last.current = JSON.stringify(matches, withoutClocks);
    if (seen !== undefined && seen !== last.current) KtEvent.fire(new MatchListEvent());
  });
}

/** What is left of a time is another with each answer. */
const withoutClocks = (key: string, value: unknown) => (/left?time$/.test(key) ? undefined : value);
