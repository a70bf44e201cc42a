/*
 * Checks how the list of live tables deals with late, partial, empty and failed answers. The
 * socket's `send` is replaced by one that stores each question in `asked`, and a test answers by
 * index in the order it likes. After each answer it waits for `settled` before reading the list.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { KtWsManager } from '../../api/ws_manager.ts';
import { ApiError } from '../../net/api_error.ts';
import { LiveTables } from './live_tables.ts';

type Params = { tableid_list?: number[]; tab_filter?: number | null; roundid?: number | null };
/** What was asked, to be answered in any order. */
let asked: { params: Params; answer: (ids: number[], state?: number) => void; fail: () => void }[] = [];
vi.spyOn(KtWsManager, 'send').mockImplementation(
  (_cmd, params) =>
    new Promise((resolve, reject) => {
      asked.push({
        params: params as Params,
        // `timeout_diff` differs from one answer to the next. That alone must not count as news,
        // or the record could not stay the same below.
        answer: (ids, state = 4) =>
          resolve({ data: { tdata: ids.map((tableid) => ({ tableid, timeout_diff: asked.length, state })) } }),
        fail: () => reject(new ApiError(-1, '')),
      });
    }),
);
const view = { mounted: true };
let tables: LiveTables;
beforeEach(() => {
  asked = [];
  view.mounted = true;
  tables = new LiveTables(view, { matchId: 1, round: 1, isOpen: false });
});

/**
 * A timer runs after the promise callbacks that are already waiting, so the answer has reached the
 * list by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));
const states = () => tables.list?.map(({ tableid, state }) => [tableid, state]);
/**
 * The question is taken out of `asked`, so a test that starts with this counts its own from 0.
 */
const listed = async (...ids: number[]) => {
  void tables.loadAll();
  asked.pop()?.answer(ids);
  await settled();
};

test('all tables are asked for once, then only those in view, and those that it knows no more are skipped', async () => {
  void tables.refresh(); // nothing is there yet
  void tables.refresh();
  expect(asked).toHaveLength(1);
  expect(asked[0].params).toMatchObject({ roundid: 1, tab_filter: 2, page_no: 1, page_size: 999 });
  asked[0].answer([0, 5001, 5002]);
  await settled();
  // Place 7 lies beyond the three tables and is skipped, while the id 0 is a valid one.
  tables.inView = [0, 1, 7];
  void tables.refresh();
  expect(asked[1].params).toMatchObject({ roundid: 1, tab_filter: 2, tableid_list: [0, 5001] });
  asked[1].answer([5001, 5009], 8);
  await settled();
  expect(states()).toEqual([
    [0, 4],
    [5001, 8],
    [5002, 4],
  ]);
  void tables.refresh();
  asked[2].answer([]); // they have gone
  await settled();
  expect(asked[3].params.tableid_list).toBeFalsy();
});

test('an answer that was overtaken changes nothing, nor one for a page that has gone', async () => {
  await listed(1, 2);
  tables.inView = [0];
  void tables.loadAll();
  void tables.refresh();
  void tables.refresh();
  asked[2].answer([1], 9);
  await settled();
  asked[1].answer([1], 8);
  await settled();
  expect(states()).toEqual([
    [1, 9],
    [2, 4],
  ]);
  // The first load was question 1, so these are 2, 3 and 4. Table 1 was last told of by 4 and
  // keeps state 9; table 2 was last told of by 1, so question 2 still brings it state 8.
  asked[0].answer([1, 2], 8);
  await settled();
  expect(states()).toEqual([
    [1, 9],
    [2, 8],
  ]);

  void tables.loadAll();
  view.mounted = false;
  asked[3].answer([3]);
  await settled();
  expect(states()).toHaveLength(2);
});

test('a table of which there is no news keeps its record, so that its card is not drawn again', async () => {
  await listed(1, 2);
  const [first, second] = tables.list ?? [];
  tables.inView = [0, 1];
  for (const state of [4, 8]) {
    void tables.refresh();
    asked.at(-1)?.answer([1], state);
    await settled();
    expect(tables.list?.[0] === first).toBe(state === 4);
    expect(tables.list?.[1]).toBe(second);
  }
});

test('after a failure the list is empty, or as it was', async () => {
  void tables.loadAll();
  asked[0].fail();
  await settled();
  // An empty list, not undefined, ends the waiting after a first failure.
  expect(states()).toEqual([]);
  await listed(1);
  void tables.loadAll();
  asked[1].fail();
  await settled();
  expect(states()).toEqual([[1, 4]]);
});
