import type { MatchLiveTableCountData, MatchLiveTableData } from '../models/live_tables.ts';
import { Holder } from './holder.ts';

/** How many tables of a match need a referee, and why. */
export class AbnormalEventProvider extends Holder<AbnormalEventProvider> {
  refereeCount: number | null = null;
  timeoutCount: number | null = null;
  objectedCount: number | null = null;

  get total(): number {
    return (this.refereeCount ?? 0) + (this.timeoutCount ?? 0) + (this.objectedCount ?? 0);
  }

  initData({ referee_count, timeout_count, objected_count }: MatchLiveTableCountData): void {
    this.set({ refereeCount: referee_count, timeoutCount: timeout_count, objectedCount: objected_count });
  }

  clear(): void {
    this.set({ refereeCount: null, timeoutCount: null, objectedCount: null });
  }
}

/** The tables of a match whose last score is disputed. */
export class JudgeTableProvider extends Holder<JudgeTableProvider> {
  objectedTables: MatchLiveTableData[] | null = null;
  setObjectedTables = (objectedTables: MatchLiveTableData[]) => this.set({ objectedTables });
}
