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
  /** Of each kind of question, the latest that was answered. What was asked before it comes too late. */
  private answered = { all: 0, inView: 0 };
  private asked = 0;

  constructor(
    private readonly view: View,
    private readonly round: Round,
  ) {
    super();
  }

  loadAll = async (): Promise<void> => {
    const list = await this.ask('all', { pageNo: 1, pageSize: 999 });
    if (list) this.set({ list });
    // The next tick tries again.
    else if (this.view.mounted && !this.list) this.set({ list: [] });
  };

  refresh = async (): Promise<void> => {
    const { list = [] } = this;
    // The list may have become shorter than it was when they were seen.
    const tableIdList = this.inView.filter((place) => place < list.length).map((place) => list[place].tableid ?? 0);
    if (tableIdList.length === 0) return this.loadAll();
    const tables = await this.ask('inView', { tableIdList });
    if (tables?.length === 0) return this.loadAll();
    if (!tables) return;
    const fresh = new Map(tables.map((table) => [table.tableid, table]));
    const renewed = (table: MatchLiveTableData) => {
      const answer = fresh.get(table.tableid);
      return answer && isNews(table, answer) ? answer : table;
    };
    this.set({ list: this.list?.map(renewed) });
  };

  /** Undefined for a failure, which only the log learns of, and for an answer that comes too late. */
  private async ask(kind: 'all' | 'inView', wanted: object): Promise<MatchLiveTableData[] | undefined> {
    const { matchId, round, isOpen } = this.round;
    const tabFilter = isOpen === null ? null : isOpen ? RoomStatus.open : RoomStatus.close;
    const number = ++this.asked;
    try {
      const tables = await KtWsApi.getMatchLiveTableList(matchId, round, { tabFilter, ...wanted });
      if (!this.view.mounted || number < this.answered[kind]) return undefined;
      this.answered[kind] = number;
      return tables;
    } catch (e) {
      logger.error('getMatchLiveTableList e: ', e);
      return undefined;
    }
  }
}

/** Otherwise the record stays the same, and its card isn't drawn again. How late a score is, this list doesn't tell. */
const isNews = (known: MatchLiveTableData, answer: MatchLiveTableData) =>
  JSON.stringify(known) !== JSON.stringify({ ...answer, timeout_diff: known.timeout_diff });
