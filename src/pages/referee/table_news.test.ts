/*
 * Each case gives a table as the referee saw it and as the server reports it now, and expects
 * either no words, so that the action may go on, or the words that tell why it is out of date. The
 * server's answer is mocked.
 */
import { expect, test, vi } from 'vitest';
import { KtWsApi } from '../../api/ws_api.ts';
import { TableState } from '../../common/enums.ts';
import type { MatchLiveTableData } from '../../models/live_tables.ts';
import { newsOfCall, newsOfDispute, newsOfPause } from './table_news.ts';

const { playing, paused, disputed } = TableState;
const calls = { is_call: true, state: playing };
/**
 * Differs from a call by its state alone, as both set is_call.
 */
const disputes = { is_call: true, state: disputed };
const changed = '该桌情况已变化，请重新确认';

/** What a referee has seen of table 5 in the second deal of the third round, and what is true by now. */
test.each<[string, typeof newsOfPause, Partial<MatchLiveTableData>, Partial<MatchLiveTableData> | null, string?]>([
  ['it still calls', newsOfCall, calls, calls],
  ['the call was answered', newsOfCall, calls, { is_call: false }, '该桌的呼叫已处理'],
  ['the call was answered, and then a score disputed', newsOfCall, calls, disputes, '该桌的呼叫已处理'],
  ['it calls in the next deal', newsOfCall, calls, { ...calls, hand: 3 }, changed],
  ['it calls in the next round', newsOfCall, calls, { ...calls, round: 4 }, changed],
  ['the table is gone', newsOfCall, calls, null, '该桌的呼叫已处理'],

  ['it is still paused', newsOfPause, { state: paused }, { state: paused }],
  ['it goes on', newsOfPause, { state: paused }, { state: playing }, '该桌比赛已恢复'],
  ['it went on, and was paused again', newsOfPause, { state: paused }, { state: paused, hand: 3 }, changed],

  ['it is still disputed', newsOfDispute, disputes, disputes],
  ['it is disputed, and all tables are paused', newsOfDispute, disputes, { ...disputes, state: paused }],
  ['it was settled', newsOfDispute, disputes, { is_call: false }, '第 2 副的异议已处理'],
  ['it was settled, and then the table calls', newsOfDispute, disputes, calls, '第 2 副的异议已处理'],
  ['the next deal is disputed', newsOfDispute, disputes, { ...disputes, hand: 3 }, '第 2 副的异议已处理'],
])('%s', async (_, newsOf, before, now, words) => {
  // Round 3 and deal 2 hold on both sides unless a case changes them, so only the named values
  // make a difference.
  const table = (values: object) => ({ tableid: 5, round: 3, hand: 2, ...values }) as MatchLiveTableData;
  // Null stands for a table that the server no longer lists: the answer is empty.
  const ask = vi.spyOn(KtWsApi, 'getMatchLiveTableList').mockResolvedValue(now ? [table(now)] : []);
  // The first call remembers the deal that was seen, and only the second asks the server. Without
  // an expected text, words is undefined, which means no news.
  expect(await newsOf(1, table(before))()).toBe(words);
  expect(ask).toHaveBeenCalledWith(1, null, { tableIdList: [5] });
});
