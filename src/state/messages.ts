/*
 * Keeps the unread counts of the latest answer for whoever listens to the holder; null means that
 * none are known, unlike a count of zero.
 */
import type { UnreadMsgCountData } from '../models/messages.ts';
import { Holder } from './holder.ts';

/** How many messages wait to be read, for the badges. */
export class UnreadMsgCountProvider extends Holder<UnreadMsgCountProvider> {
  messageGroup1: number | null = null;
  messageGroup2: number | null = null;
  messageGroup3: number | null = null;
  total: number | null = null;

  /**
   * The total is taken from the answer, not added up from the groups.
   */
  initData(counts: UnreadMsgCountData): void {
    this.set({
      messageGroup1: counts.message_group_1,
      messageGroup2: counts.message_group_2,
      messageGroup3: counts.message_group_3,
      total: counts.total,
    });
  }

  clear(): void {
    this.set({ messageGroup1: null, messageGroup2: null, messageGroup3: null, total: null });
  }
}
