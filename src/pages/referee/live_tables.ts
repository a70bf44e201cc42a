import { KtWsApi } from '../../api/ws_api.ts';
import { RoomStatus } from '../../common/enums.ts';
import { logger } from '../../common/logger.ts';
import type { View } from '../../common/view.ts';
import type { MatchLiveTableData } from '../../models/live_tables.ts';
import { Holder } from '../../state/holder.ts';

type Round = {
  matchId: number;
  /** From 0; null is the one that is played. */
  round: number | null;
  /** Null where there is only one room. */
  isOpen: boolean | null;
};

/**
 * The tables of a round in one room. There may be hundreds, and the phone has to last the whole day: so all of them are
 * asked for once, and from then on only those that are seen.
 */
export class LiveTables extends Holder<LiveTables> {
  /** Undefined until they are there. */
  list: MatchLiveTableData[] | undefined;
  /** The places in the list that are on the screen. */
  inView: number[] = [];
  private asked = 0;
  /** For each table, the latest question whose answer told of it. What was asked before it comes too late. */
  private readonly told = new Map<number | null, number>();
  private loading?: Promise<void>;

  constructor(
    private readonly view: View,
    private readonly round: Round,
  ) {
    super();
  }

  /** A list that is on its way already is waited for: on a slow line each would only hold up the others. */
  loadAll = (): Promise<void> => {
    this.loading ??= this.ask({ pageNo: 1, pageSize: 999 }).then((list) => {
      this.loading = undefined;
      // After a failure the next tick tries again.
      if (list || (this.view.mounted && !this.list)) this.set({ list: list ?? [] });
    });
    return this.loading;
  };

  refresh = async (): Promise<void> => {
    const { list = [] } = this;
    // The list may have become shorter than it was when they were seen.
    const tableIdList = this.inView.filter((place) => place < list.length).map((place) => list[place].tableid ?? 0);
    if (tableIdList.length === 0) return this.loadAll();
    const tables = await this.ask({ tableIdList });
    if (tables?.length === 0) return this.loadAll();
    const fresh = new Map(tables?.map((table) => [table.tableid, table]));
    if (tables) this.set({ list: this.list?.map((table) => fresh.get(table.tableid) ?? table) });
  };

  /** Undefined for a failure, which only the log learns of. */
  private async ask(wanted: object): Promise<MatchLiveTableData[] | undefined> {
    const { matchId, round, isOpen } = this.round;
    const tabFilter = isOpen === null ? null : isOpen ? RoomStatus.open : RoomStatus.close;
    const number = ++this.asked;
    try {
      const tables = await KtWsApi.getMatchLiveTableList(matchId, round, { tabFilter, ...wanted });
      if (!this.view.mounted) return undefined;
      const known = new Map(this.list?.map((table) => [table.tableid, table]));
      return tables.map((table) => {
        const before = known.get(table.tableid);
        const isLate = number < (this.told.get(table.tableid) ?? 0);
        if (!isLate) this.told.set(table.tableid, number);
        return before && (isLate || !isNews(before, table)) ? before : table;
      });
    } catch (e) {
      logger.error('getMatchLiveTableList e: ', e);
      return undefined;
    }
  }
}

/** Otherwise the record stays the same, and its card isn't drawn again. How late a score is, this list doesn't tell. */
const isNews = (known: MatchLiveTableData, answer: MatchLiveTableData) =>
  JSON.stringify(known) !== JSON.stringify({ ...answer, timeout_diff: known.timeout_diff });
