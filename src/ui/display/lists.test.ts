/*
 * Tests the paged list and the refresh strip without drawing anything. `makeList` leaves each
 * request open until the test answers it by its number, which fixes the order in which answers and
 * user actions meet. `listFrom` answers by itself from rows that the test changes, to check that
 * the list ends up like its server. Requests are numbered from 0 over the whole life of a list,
 * across refreshes. The strip is followed on fake timers, with the time of each step.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { fakePlatform } from '../../platform/fake.ts';
import { KtListViewState, type Listing } from './list_view_state.ts';
import { KtRefreshIndicatorState } from './refresh_state.ts';

type Answer = { resolve: (count: number) => void; reject: (error: Error) => void };

/** A list of numbers whose pages arrive when the test says so. */
function makeList(options: Partial<Listing<number>> = {}) {
  // Stands for the page that shows the list. A test sets it to false to have the page go away.
  const view = { mounted: true };
  const asked: [page: number, size: number][] = [];
  const answers: Answer[] = [];
  const onError = vi.fn();
  const query = (page: number, size: number) =>
    new Promise<number[]>((resolve, reject) => {
      asked.push([page, size]);
      // Numbers run on from page to page, whatever the first page is called: with 20 to a page,
      // the second one begins with 20.
      const first = (page - (options.pageNo ?? 1)) * size;
      answers.push({ resolve: (count) => resolve(Array.from({ length: count }, (_, i) => first + i)), reject });
    });
  const all = { query, pageNo: 1, pageSize: 20, autoPageLoad: true, onError, ...options };
  const list = new KtListViewState<number>(view, () => all);
  // A timeout runs after all pending promise steps, so the list has then done everything it can
  // without another answer.
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  return {
    list,
    view,
    asked,
    onError,
    async answer(request: number, outcome: number | Error) {
      // A refresh asks only in a microtask. Without this wait the request to be answered might not
      // exist yet.
      await settle();
      if (typeof outcome === 'number') answers[request].resolve(outcome);
      else answers[request].reject(outcome);
      await settle();
    },
  };
}

test.each([
  ['a short page is the last', {}, [19], 1],
  ['after a full page comes another, which may be empty', {}, [20, 0], 2],
  ['a first page numbered 0 is followed by 1', { pageNo: 0 }, [20, 5], 2],
  ['without further pages even a long one is the last', { autoPageLoad: false }, [70], 1],
])('%s', async (_, options, pages, requests) => {
  const { list, asked, answer } = makeList(options);
  for (const [i, count] of pages.entries()) {
    // Several rows near the end ask at once.
    void list.loadNextPage();
    void list.loadNextPage();
    // Checked without waiting: the first call asks at once, and the second finds a page on its way
    // and only notes that it is wanted.
    expect(asked).toHaveLength(i + 1);
    await answer(i, count);
  }
  void list.loadNextPage();
  const first = (options as { pageNo?: number }).pageNo ?? 1;
  expect(asked).toEqual(Array.from({ length: requests }, (_, i) => [first + i, 20]));
  expect(list.hasMore).toBe(false);
  expect(list.itemList).toEqual([...Array(pages.reduce((a, b) => a + b)).keys()]);
});

test('items that are left out count for whether a page is the last', async () => {
  const { list, asked, answer } = makeList({ filter: (item) => item > 41 });
  void list.loadNextPage();
  // One call asks for all three: nothing of 0 to 19 or 20 to 39 is shown, so the list goes on
  // until 42 to 59 give it 18 rows.
  for (const [request, count] of [20, 20, 20].entries()) await answer(request, count);
  expect(list.itemList).toHaveLength(18);
  // The last page had 20 rows before the filter, and that number decides, not the 18 that are
  // shown.
  expect(list.hasMore).toBe(true);
  void list.loadNextPage();
  await answer(3, 1);
  expect(list.itemList).toHaveLength(19);
  expect(list.hasMore).toBe(false);
  expect(asked).toHaveLength(4);
});

test('an error in the middle keeps the rows and ends the listing until the next refresh', async () => {
  const { list, asked, answer, onError } = makeList();
  void list.loadNextPage();
  await answer(0, 20);
  void list.loadNextPage();
  await answer(1, new Error('offline'));
  expect(onError).toHaveBeenCalledOnce();
  expect(list.itemList).toHaveLength(20);
  void list.loadNextPage();
  // A failure counts as the end, or a view near the end would ask again and again.
  expect(asked).toHaveLength(2);
  list.refresh();
  expect(list.itemList).toBeNull();
  await answer(2, 20);
  expect([list.itemList?.length, list.hasMore]).toEqual([20, true]);
});

test('what arrives for an older listing, or after the page has gone, changes nothing', async () => {
  const { list, view, answer, onError } = makeList();
  void list.loadNextPage();
  await answer(0, 20);
  void list.loadNextPage();
  // Request 1 is still open here. This refresh makes request 2 and the next one request 3, so the
  // answers to 1 and 2 both come too late.
  list.refresh();
  await answer(1, 20);
  expect(list.itemList).toBeNull();
  list.refresh();
  await answer(2, new Error('late'));
  await answer(3, 7);
  expect(list.itemList).toHaveLength(7);
  list.refresh();
  view.mounted = false;
  await answer(4, new Error('nobody there'));
  expect(list.itemList).toBeNull();
  expect(onError).not.toHaveBeenCalled();
});

test('renewed rows come all at once, and a failure keeps the old ones', async () => {
  const { list, asked, answer } = makeList();
  for (const i of [0, 1]) {
    void list.loadNextPage();
    await answer(i, 20);
  }
  const old = list.itemList;
  void list.renew();
  await answer(2, 20);
  void list.loadNextPage(); // the user scrolls to the end meanwhile
  // The very same array: half of the new rows is in, but the list would shrink from 40 rows to 20
  // if they were shown already.
  expect(list.itemList).toBe(old);
  await answer(3, 7);
  // The scroll asked for a third page, but the second came back with 7 rows and so was the last.
  expect(asked.slice(2)).toEqual([
    [1, 20],
    [2, 20],
  ]);
  expect([list.itemList?.length, list.hasMore]).toEqual([27, false]);
  void list.renew();
  await answer(4, new Error('offline'));
  expect(list.itemList).toHaveLength(27);
});

test('a look asks for the first page alone, unless that has changed; then what somebody scrolls for meanwhile comes, too', async () => {
  const { list, asked, answer } = makeList();
  void list.loadNextPage();
  await answer(0, 20);
  void list.loadNextPage();
  await answer(1, 20);
  const shown = list.itemList;
  void list.look();
  await answer(2, 20);
  expect([asked.length, list.itemList]).toEqual([3, shown]);
  void list.look();
  await answer(3, 19); // somebody has left
  void list.loadNextPage();
  for (const [i, count] of [20, 20, 7].entries()) await answer(4 + i, count);
  // The first 1 is the look, the second begins the renewal. Two pages had been wanted, and the
  // scroll has made it three.
  expect(asked.slice(3).map(([page]) => page)).toEqual([1, 1, 2, 3]);
  expect(list.itemList).toHaveLength(47);
});

test('what failed without a line comes once there is one, and nothing else is asked for again', async () => {
  const { list, asked, answer } = makeList();
  void list.loadNextPage();
  await answer(0, new Error('offline'));
  expect(list.itemList).toEqual([]);
  // The failed load has left an empty list and not null, so this is a renewal: it asks for the
  // first page again and clears the count of failures.
  list.recover();
  await answer(1, 7);
  expect(list.itemList).toHaveLength(7);
  list.recover();
  expect(asked).toHaveLength(2);
});

test('a page that takes a row out goes on with the same next page', async () => {
  const { list, asked, answer } = makeList();
  void list.loadNextPage();
  await answer(0, 20);
  list.itemList = list.itemList!.filter((item) => item !== 3);
  void list.loadNextPage();
  // The next page follows from the pages that came, not from the 19 rows that are left.
  expect(asked.at(-1)).toEqual([2, 20]);
  await answer(1, 1);
  expect(list.itemList).toHaveLength(20);
});

/** A list of what a server holds at the time of each answer. Pages that are refused can be asked for again. */
function listFrom(count: number, options: Partial<Listing<Row>> = {}) {
  const rows = Array.from({ length: count }, (_, i) => ({ id: i + 1, name: '' }));
  // `refused` is the number of a page, and as pages begin with 1, 0 refuses none. `time` is how
  // long an answer takes in milliseconds.
  const server = { rows, refused: 0, asked: 0, time: 0 };
  const onError = vi.fn();
  const query = async (page: number, size: number) => {
    server.asked++;
    if (server.time) await new Promise((resolve) => setTimeout(resolve, server.time));
    if (page === server.refused) throw new Error('refused');
    // Copies, as a test renames rows in place and the list must not see that before it asks again.
    return server.rows.slice((page - 1) * size, page * size).map((row) => ({ ...row }));
  };
  const all = { query, pageNo: 1, pageSize: 20, autoPageLoad: true, onError, isFollowed: true, ...options };
  const list = new KtListViewState<Row>({ mounted: true }, () => all);
  const takeOut = (...ids: number[]) => {
    server.rows = server.rows.filter(({ id }) => !ids.includes(id));
  };
  return { list, server, takeOut, onError, ids: () => list.itemList!.map(({ id }) => id) };
}
type Row = { id: number; name: string };

test.each([19, 20, 21, 45])(
  'of %d rows none is missing or doubled, whoever comes and goes between two pages',
  async (count) => {
    const { list, server, takeOut, ids } = listFrom(count);
    await list.loadNextPage();
    for (let i = 0; i < 3; i++) {
      takeOut(2 * i + 1);
      await list.loadNextPage();
      server.rows.unshift({ id: 100 + i, name: '' });
      await list.loadNextPage();
    }
    expect(new Set(ids()).size).toBe(ids().length);
    // The first three have come in at the top and need not be known yet. Rows that have left may
    // still be there, so only the missing ones count.
    expect(ids()).toEqual(expect.arrayContaining(server.rows.slice(3).map(({ id }) => id)));
    await list.look(); // at the first rows
    expect(ids()).toEqual(server.rows.map(({ id }) => id));
  },
);

test('a match that was held again stands in the list each time, also on another page', async () => {
  // The last of the 25 has id 1 again, with the start time 976 instead of 1000, and falls on the
  // second page. By its id alone it would be taken for a row that has slipped and be dropped.
  const played = Array.from({ length: 25 }, (_, i) => ({ id: 1 + (i % 24), start_time: 1000 - i }));
  const query = async (page: number, size: number) => played.slice((page - 1) * size, page * size);
  const options = { query, pageNo: 1, pageSize: 20, autoPageLoad: true, onError: vi.fn() };
  const list = new KtListViewState<(typeof played)[0]>({ mounted: true }, () => options);
  for (let i = 0; i < 2; i++) await list.loadNextPage();
  expect(list.itemList).toEqual(played);
});

test('a list whose first page was refused is there at the next look; a last page that comes again ends it', async () => {
  const { list, server, ids } = listFrom(45);
  server.refused = 1;
  await list.loadNextPage();
  expect(list.itemList).toEqual([]);
  server.refused = 0;
  await list.look();
  expect(ids()).toHaveLength(20);

  // Gives the same full page whatever is asked for. The second answer equals the first, which ends
  // the list and adds no rows.
  const query = vi.fn(async () => server.rows.slice(0, 20));
  const { list: repeating } = listFrom(0, { query });
  for (let i = 0; i < 3; i++) await repeating.loadNextPage();
  expect([repeating.itemList?.length, repeating.hasMore]).toEqual([20, false]);
});

test('a change further down is noticed by whoever looks at that part', async () => {
  const { list, server, ids } = listFrom(45);
  for (let i = 0; i < 3; i++) await list.loadNextPage();
  server.rows[30].name = '夜赛';
  // Row 30 is on the second page, and this look compares only the first.
  await list.look(0, 5);
  expect(list.itemList![30].name).toBe('');
  await list.look(28, 33);
  expect(list.itemList![30].name).toBe('夜赛');
  server.rows.push({ id: 46, name: '' });
  // A look takes in one row more on both sides, here 39 to 45, so it compares the second and the
  // third page. The latter now has 6 rows instead of 5.
  await list.look(40, 44);
  expect(ids()).toHaveLength(46);
});

test.each(['', ', also while somebody scrolls on'])(
  'news that could not be had come at the second try%s',
  async (also) => {
    const { list, server } = listFrom(45);
    await list.loadNextPage();
    await list.loadNextPage();
    server.rows[0].name = '夜赛';
    server.refused = 1;
    // The comparison fails, which leaves the rows alone but marks the list as behind. `recover`
    // does nothing without that mark.
    await list.hear(0, 5);
    server.refused = 0;
    // Puts the third page on its way, so `recover` cannot renew at once: the renewal follows as
    // soon as that page is in.
    if (also) void list.loadNextPage();
    list.recover();
    await vi.waitFor(() => expect(list.itemList![0].name).toBe('夜赛'));
  },
);

test('what the user changes outlives an answer that was on its way', async () => {
  let name = '未读';
  const query = async () => {
    // Made before the wait, so the renewal under way carries the name from before the change.
    const rows = [{ id: 1, name }];
    await new Promise((resolve) => setTimeout(resolve, 10));
    return rows;
  };
  const { list } = listFrom(0, { query });
  await list.loadNextPage();
  const renewal = list.renew();
  name = '已读';
  list.itemList = [{ id: 1, name }];
  const names: string[] = [];
  // Listens from here on, to catch the old name even if it were shown only for a moment. The list
  // sees that it was edited meanwhile, drops the answer and asks again.
  const stop = list.listen(() => void names.push(list.itemList![0].name));
  await renewal;
  stop();
  expect(names).not.toContain('未读');
});

test('a refused renewal changes nothing, is tried again, and what was scrolled for meanwhile still comes', async () => {
  const { list, server, takeOut, onError, ids } = listFrom(45);
  await list.loadNextPage();
  await list.loadNextPage();
  const before = ids();
  takeOut(1);
  server.refused = 2;
  const renewal = list.renew();
  void list.loadNextPage();
  await renewal;
  // With 1 gone, 41 has moved up to the second page, which was refused, so the third one begins
  // with 42. The gap stays until the renewal below.
  expect([ids(), list.isBehind, onError.mock.calls]).toEqual([[...before, 42, 43, 44, 45], true, []]);
  server.refused = 0;
  await list.look(30, 33);
  expect([ids(), list.isBehind]).toEqual([server.rows.map(({ id }) => id), false]);
});

test.each([
  ['the last one', 1500],
  ['one in the middle of a page', 1491],
  ['the first one of a page', 1481],
  ['the last one of a page', 1480],
])('far down among 1500 members, %s that is removed goes at once, however many messages come', async (_, removed) => {
  vi.useFakeTimers();
  const { list, server, takeOut, ids } = listFrom(1500);
  while (!list.itemList || list.hasMore) await list.loadNextPage();
  // The first of eight rows in sight, counted from 0. For 1500 it is 1492, so that the last row in
  // sight is the last of the list.
  const top = Math.min(removed, 1493) - 1;
  // From here on an answer takes 100 ms, so renewing all 75 pages takes about 7.5 s, while a
  // message comes every 2 s.
  Object.assign(server, { asked: 0, time: 100 });
  for (let message = 0; message < 15; message++) {
    if (message === 2) takeOut(removed);
    void list.hear(top, top + 7);
    await vi.advanceTimersByTimeAsync(500);
    // Only half a second after the message: the row goes once the pages in sight were compared,
    // long before the renewal is through.
    if (message === 2) expect(ids()).toEqual(server.rows.map(({ id }) => id));
    await vi.advanceTimersByTimeAsync(1500);
  }
  await vi.advanceTimersByTimeAsync(20_000);
  // One renewal may overlap many messages. If each of the 15 began its own, there would be far
  // more than two runs through the list.
  expect(server.asked).toBeLessThanOrEqual(2 * 75);
  vi.useRealTimers();
});

test.each([
  ['of a whole list, whoever is left out is gone', 19, [5, 19], 0, [5, 19]],
  ['of a page, whoever stood before somebody that came again', 45, [5], 0, [5]],
  ['but not whom others pushed off its end', 45, [5], 3, [5]],
])('%s', async (_, count, left, newcomers, expected) => {
  const gone: number[] = [];
  const merge = (shown: Row[], renewed: Row[], isGone: (row: Row) => boolean) => {
    gone.push(...shown.filter(isGone).map(({ id }) => id));
    return renewed;
  };
  const { list, server, takeOut } = listFrom(count, { merge, autoPageLoad: false });
  await list.loadNextPage();
  takeOut(...left);
  // Three newcomers push 19 and 20 off the page of 20. The last row that came again is 18, so only
  // what stood before it, here 5, is known to be gone.
  for (let i = 0; i < newcomers; i++) server.rows.unshift({ id: 100 + i, name: '' });
  await list.look();
  expect(gone).toEqual(expected);
});

let vibrations = 0;
beforeEach(() => {
  vibrations = 0;
  const vibrate = async () => void vibrations++;
  fakePlatform({ vibration: { available: async () => true, vibrate } });
});

/** What the strip does from now on: each step with the time at which it begins. */
async function follow(state: KtRefreshIndicatorState, time: number): Promise<string[]> {
  // The times are read from the clock, so it has to stand at 0 when this is called.
  const steps = [`0 ${state.step}`];
  const stop = state.listen(() => {
    // The strip also tells of changes within a step, and those are left out.
    if (!steps.at(-1)?.endsWith(state.step)) steps.push(`${Date.now()} ${state.step}`);
  });
  await vi.advanceTimersByTimeAsync(time);
  stop();
  return steps;
}

test('the strip opens and closes in time, and refreshes only when drawn far enough', async () => {
  vi.useFakeTimers({ now: 0 });
  const refresh = vi.fn(() => Promise.resolve());
  const state = new KtRefreshIndicatorState(refresh);

  // Released at 0.8 of the way to the line at 64, it closes again without a refresh.
  state.pull(0.8 * 64);
  void state.release();
  expect(await follow(state, 5000)).toEqual(['0 canceling', '240 idle']);
  expect(refresh).not.toHaveBeenCalled();

  // Across the line twice, and far beyond the end.
  for (const distance of [70, 40, 300]) state.pull(distance);
  // 300 / 64 would be more than 4, but the strip opens no further than one and a half times the
  // line.
  expect(state.progress).toBe(1.5);
  // The first part has moved the clock on by 5000. Set back, the times below count from the
  // release.
  vi.setSystemTime(0);
  void state.release();
  // A second refresh has to wait for the first.
  void state.refresh();
  expect(await follow(state, 5000)).toEqual([
    '0 settling',
    '150 loading',
    '150 complete',
    '950 finalizing',
    '1050 idle',
  ]);
  // Of the three distances, 70 and 300 lie beyond the line and 40 does not, so it was crossed
  // outwards twice, with one vibration each time.
  expect([refresh.mock.calls.length, vibrations]).toEqual([1, 2]);

  refresh.mockRejectedValueOnce(new Error('offline'));
  vi.setSystemTime(0);
  // Caught right away, since the refresh fails while the timers below are still being advanced,
  // and nobody would be waiting for it then.
  const failure = state.refresh().catch((error) => error.message);
  expect((await follow(state, 5000)).at(-1)).toBe('1350 idle');
  expect(await failure).toBe('offline');
  vi.useRealTimers();
});
