/*
 * Shows lists in a real browser, because what is tested depends on layout: which rows are drawn,
 * what stays in place while others come and go, and what lies under a finger. A test opens a list
 * in a dialog, scrolls it or changes the data behind it, and then looks at the rows that are
 * drawn. Many of these exist only near the part in sight, so a row is looked up anew each time and
 * may be missing for a moment. Fixed waits give the list time to do something it should not do, or
 * to come to rest.
 */
import { createRef, useRef, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { KtEvent, MatchListEvent } from '../../common/events.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { KtSwitch } from '../forms/KtSwitch.tsx';
import { chrome, openApp, toast, toasted } from '../open_app.tsx';
import { KtButton } from './KtButton.tsx';
import { KtListView } from './KtListView.tsx';
import { KtPaging } from './KtPaging.tsx';
import type { KtListViewState } from './list_view_state.ts';

openApp();

/** Shows a list as a page would have it, 360 x 800, and finds what scrolls. */
async function show(content: React.ReactNode): Promise<HTMLElement> {
  stack.push({ kind: 'dialog', content: <div style={{ height: 800 }}>{content}</div> });
  // Matches a part of the class name, as the rest of it is made by the build.
  const scroller = () => document.querySelector<HTMLElement>('[class*=scroller]');
  await vi.waitFor(() => expect(scroller()).not.toBeNull());
  return scroller()!;
}

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
const row = (item: number) => <p style={{ height: 100 }}>{`row ${item}`}</p>;

test('the next page is asked for near the end and not before, and few rows are held', async () => {
  const query = vi.fn(async (page: number, size: number) =>
    Array.from({ length: size }, (_, i) => (page - 1) * size + i),
  );
  const scroller = await show(
    <KtListView query={query} itemBuilder={row} innerTop={<div style={{ height: 300 }} />} />,
  );
  await vi.waitFor(() => expect(scroller.textContent).toContain('row 3'));
  await wait(300);
  // The answer is in and drawn by now, so a list that asks too early would have asked for its
  // second page.
  expect(query).toHaveBeenCalledTimes(1);
  for (let page = 2; page <= 5; page++) {
    scroller.scrollTo(0, scroller.scrollHeight);
    await vi.waitFor(() => expect(query).toHaveBeenCalledTimes(page));
    await wait(200);
  }
  expect(query.mock.calls.map(([page]) => page)).toEqual([1, 2, 3, 4, 5]);
  // Eight rows of 100 fill the height of 800. Five pages have come, but only the rows around those
  // in sight may be in the document.
  expect(scroller.querySelectorAll('p').length).toBeLessThan(20);
});

/**
 * Does nothing until `Growing` is drawn, which puts its own setter here so that a test can change
 * the height from outside.
 */
let grow = (_height: number) => {};

function Growing() {
  const [height, setHeight] = useState(0);
  grow = setHeight;
  return (
    <KtListView
      query={async () => Array.from({ length: 20 }, (_, i) => i)}
      itemBuilder={row}
      innerTop={
        <>
          <div style={{ height }} />
          <p style={{ height: 500 }}>section</p>
        </>
      }
    />
  );
}

test.each([
  ['a row', 'row 9', 1000],
  ['what stands above the rows', 'section', 100],
])('who has scrolled on to %s still looks at it when something comes above it', async (_, text, scrollTop) => {
  const scroller = await show(<Growing />);
  await vi.waitFor(() => expect(scroller.textContent).toContain('row 3'));
  // At 1000, row 9 stands about 500 + 9 * 100 - 1000 = 400 below the upper edge. At 100, the
  // section begins above that edge but is still in sight.
  scroller.scrollTo(0, scrollTop);
  const top = () =>
    [...scroller.querySelectorAll('p')].find((p) => p.textContent === text)?.getBoundingClientRect().top;
  await vi.waitFor(() => expect(top()).toBeDefined());
  await wait(100);
  const before = top();
  // Higher, gone and higher again: the list has to scroll by the same amount each time, in both
  // directions, to keep the place.
  for (const height of [250, 0, 700]) {
    grow(height);
    await wait(100);
    await vi.waitFor(() => expect(top()).toBeDefined()); // a busy machine draws the rows late
    expect(top()).toBe(before);
  }
});

/** A list that others change: rows of different heights, each with a button. */
async function showFollowed(count: number) {
  // The test changes this in place. The query hands out copies, so the list learns of a change
  // only by asking again.
  const server = { rows: Array.from({ length: count }, (_, i) => ({ id: i + 1, name: '' })) };
  const list = createRef<KtListViewState<{ id: number; name: string }>>();
  const tap = vi.fn();
  const scroller = await show(
    <KtListView
      ref={list}
      follows={MatchListEvent}
      query={async (page, size) => server.rows.slice((page - 1) * size, page * size).map((row) => ({ ...row }))}
      itemBuilder={({ id, name }) => (
        <div style={{ height: 60 + (id % 3) * 40 }}>
          <KtButton text={`row ${id}${name}`} onTap={() => tap(id)} />
        </div>
      )}
    />,
  );
  // Reads the number alone, so a row is still found once its name has changed: `row 2 has changed`
  // gives 2.
  const find = (id: number) =>
    [...scroller.querySelectorAll('button')].find(({ textContent }) => parseInt(textContent!.slice(4), 10) === id);
  await vi.waitFor(() => expect(find(1)).toBeDefined());
  return { server, scroller, tap, find, renew: () => list.current!.renew() };
}

test('who has scrolled on to a row still looks at it when others come and go above it, and can tap it', async () => {
  const { server, scroller, tap, find, renew } = await showFollowed(45);
  // Brings all 45 rows first. Otherwise the renewals below would find a list that is still
  // growing.
  for (let page = 0; page < 3; page++) {
    scroller.scrollTo(0, scroller.scrollHeight);
    await wait(300);
  }
  // Three rows in a row are 100 + 140 + 60 = 300 high, so row 30 begins near 2940, about 440 below
  // the upper edge.
  scroller.scrollTo(0, 2500);
  await vi.waitFor(() => expect(find(30)).toBeDefined());
  await wait(300);
  const top = () => Math.round(find(30)!.getBoundingClientRect().top);
  const before = top();
  // Rows 3 to 6 take 360 of height away, the two newcomers add 100 + 140, and the last change
  // removes row 13, which is 100 high. All of it lies above row 30.
  const changes = [
    () => server.rows.splice(2, 4),
    () => server.rows.unshift({ id: 100, name: '' }, { id: 101, name: '' }),
    () => server.rows.splice(10, 1),
  ];
  for (const change of changes) {
    change();
    await renew();
    await vi.waitFor(() => expect(top()).toBe(before)); // a busy machine measures the rows late
    const { left, top: y } = find(30)!.getBoundingClientRect();
    // The right position is not enough: what the browser finds at that place must be the button
    // itself, with no other row lying over it.
    expect(document.elementFromPoint(left + 9, y + 9)?.closest('button')).toBe(find(30));
  }
  find(30)!.click();
  await vi.waitFor(() => expect(tap).toHaveBeenCalledExactlyOnceWith(30));
});

test('after an event, rows that were out of sight come anew as soon as somebody scrolls to them', async () => {
  const { server, scroller, find } = await showFollowed(45);
  for (let page = 0; page < 3; page++) {
    scroller.scrollTo(0, scroller.scrollHeight);
    await wait(300);
  }
  // This is row 2, far above the part in sight. The event makes the list compare the rows in sight
  // only, so the change shows up after scrolling back.
  server.rows[1].name = ' has changed';
  KtEvent.fire(new MatchListEvent());
  await wait(300);
  scroller.scrollTo(0, 0);
  await vi.waitFor(() => expect(find(2)?.textContent).toBe('row 2 has changed'), { timeout: 3000 });
});

test('a tap under way outlives the renewal of its row, and nothing moves from under a finger', async () => {
  const { server, tap, find, renew } = await showFollowed(5);
  find(3)!.click();
  // Changed right after the click, so the row is replaced while its button may still be busy with
  // the tap.
  server.rows[2].name = ' has changed';
  await renew();
  await vi.waitFor(() => expect(tap).toHaveBeenCalledExactlyOnceWith(3));

  const { left, top } = find(4)!.getBoundingClientRect();
  const touchPoints = [{ x: left + 50, y: top + 9 }];
  await chrome.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
  // Row 1 is as high as row 4. If the rows moved now, row 5 would lie under the finger and get the
  // tap.
  server.rows.splice(0, 1);
  // Not awaited here, as it cannot end before the finger is lifted: the rows wait for that.
  const renewal = renew();
  await wait(100);
  await chrome.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await renewal;
  await vi.waitFor(() => expect(tap).toHaveBeenLastCalledWith(4));
  expect(find(1)).toBeUndefined();
});

const query = vi.fn(async (word: string) => [word]);
let search = (_word: string) => {};

function Search() {
  const [word, setWord] = useState('old');
  const list = useRef<KtListViewState<string>>(null);
  search = (word) => {
    // The order matters little to the list: `refresh` puts off its request to a microtask, by
    // which time this word has been drawn and the list has the new query.
    setWord(word);
    list.current?.refresh();
  };
  return <KtListView ref={list} query={() => query(word)} itemBuilder={(found) => <p>{found}</p>} />;
}

test('a page that changes what it asks for and refreshes its list gets the new answer', async () => {
  const scroller = await show(<Search />);
  await vi.waitFor(() => expect(scroller.textContent).toBe('old'));
  search('new');
  await vi.waitFor(() => expect(scroller.textContent).toBe('new'));
  expect(query.mock.calls).toEqual([['old'], ['new']]);
});

test('a list that comes anew by itself keeps its rows and a failure to itself', async () => {
  const list = createRef<KtListViewState<number>>();
  const query = vi.fn(async () => [7]);
  const scroller = await show(<KtListView ref={list} query={query} itemBuilder={row} />);
  await vi.waitFor(() => expect(scroller.textContent).toBe('row 7'));
  query.mockRejectedValue(new ApiError(-1, '断线'));
  // Resolves although the query fails. The rows stay and no toast appears, because the user has
  // not asked for anything.
  await list.current!.renew();
  expect([scroller.textContent, toast.mock.calls]).toEqual(['row 7', []]);
  // The same failure is shown this time, since a refresh drops the rows and loads as if for the
  // first time.
  list.current!.refresh();
  await toasted('断线');
});

test('a page can change the items of its list in place', async () => {
  const list = createRef<KtListViewState<{ name: string }>>();
  const query = async () => [{ name: '东风' }, { name: '南风' }];
  const scroller = await show(<KtListView ref={list} query={query} itemBuilder={({ name }) => <p>{name}</p>} />);
  await vi.waitFor(() => expect(scroller.textContent).toBe('东风南风'));
  const items = list.current!.itemList!;
  items[1].name = '北风';
  // The very same array with the very same rows. Setting it must be enough to draw them again, as
  // a comparison by reference would find no change.
  list.current!.itemList = items;
  await vi.waitFor(() => expect(scroller.textContent).toBe('东风北风'));
});

test('a row that is taken out leaves the switches of the others as they are', async () => {
  const list = createRef<KtListViewState<{ name: string }>>();
  const query = async () => [{ name: '东风' }, { name: '南风' }, { name: '西风' }];
  const scroller = await show(
    <KtListView
      ref={list}
      query={query}
      itemBuilder={({ name }) => <KtSwitch label={name} value={false} height={20} onChanged={() => {}} />}
    />,
  );
  const switches = () => [...scroller.querySelectorAll<HTMLElement>('[role=switch]')];
  await vi.waitFor(() => expect(switches()).toHaveLength(3));
  // `value` stays false and `onChanged` does nothing, so it is the switch alone that remembers
  // being on.
  switches()[0].click();
  switches()[2].click();
  list.current!.itemList = list.current!.itemList!.slice(1);
  await vi.waitFor(() => expect(switches()).toHaveLength(2));
  // Were the rows told apart by their position, the first switch would hand its state on and the
  // result would be the reverse: 南风 on and 西风 off.
  expect(switches().map((row) => [row.ariaLabel, row.ariaChecked])).toEqual([
    ['南风', 'false'],
    ['西风', 'true'],
  ]);
});

test('a list tells which of its rows are seen once it has been still for a while', async () => {
  const seen = vi.fn();
  const rows = Array.from({ length: 60 }, (_, i) => i);
  const scroller = await show(
    <KtPaging
      dataList={rows}
      itemBuilder={row}
      onRefresh={() => {}}
      onVisibleIndexesChanged={seen}
      debounceMilliseconds={300}
    />,
  );
  await vi.waitFor(() => expect(seen).toHaveBeenCalledExactlyOnceWith([0, 1, 2, 3, 4, 5, 6, 7]));
  // The steps are 100 ms apart and the list waits for 300 ms of rest, so none of the places in
  // between is reported.
  for (const top of [500, 900, 1250]) {
    scroller.scrollTo(0, top);
    await wait(100);
  }
  expect(seen).toHaveBeenCalledTimes(1);
  await vi.waitFor(() => expect(seen).toHaveBeenCalledTimes(2));
  // From 1250 to 2050, rows 12 and 20 are seen by half, and they count.
  expect(seen).toHaveBeenLastCalledWith([12, 13, 14, 15, 16, 17, 18, 19, 20]);
});
