/*
 * Checks which buttons a grid of pictures offers, and that its expanded state outlives the grid.
 * Each test puts a grid into a dialog on the real navigation stack, then reads and taps its
 * buttons by their names. Pictures are named by their place in the list, counted from 1.
 */
import { expect, test, vi } from 'vitest';
import { stack } from '../../navigation/stack.ts';
import { KtPictureSwiperDialog } from '../../ui/media/KtPictureSwiperDialog.tsx';
import { openApp, settled } from '../../ui/open_app.tsx';
import { ItemViewByWonderfulFreeze } from './ItemViewByWonderfulFreeze.tsx';

openApp();

/** Shows a grid of pictures; its buttons, by what they say. */
async function show(imageList: string[], canExpand = true) {
  const grid = <ItemViewByWonderfulFreeze title="公开赛" imageList={imageList} width={340} canExpand={canExpand} />;
  stack.push({ kind: 'dialog', content: <main>{grid}</main> });
  // Looked up anew at each call, like the buttons below: expanding changes the set of buttons, and
  // a second grid comes with another main element.
  const main = () => document.querySelector('main');
  await vi.waitFor(() => expect(main()).not.toBeNull());
  const buttons = () => [...main()!.querySelectorAll('button')];
  return {
    names: () => buttons().map((button) => button.ariaLabel ?? button.textContent),
    tap: (name: string) =>
      buttons()
        .find((button) => (button.ariaLabel ?? button.textContent) === name)!
        .click(),
  };
}

/**
 * Makes a new array at each call. That matters to the grid, which remembers by array and not by
 * content.
 */
const pictures = (count: number) => Array.from({ length: count }, (_, i) => `assets/${i}.png`);
const [one, two, three, four, five] = [1, 2, 3, 4, 5].map((number) => `公开赛 ${number}`);

// An empty address takes a cell but gets no button, and still counts for the names: with one in
// front, two pictures are called 2 and 3. The button to expand needs both more than four entries
// and canExpand.
test.each([
  ['none', [], true, []],
  ['a single one', pictures(1), true, [one]],
  ['one without an address', ['', ...pictures(2)], true, [two, three]],
  ['four', pictures(4), true, [one, two, three, four]],
  ['five', pictures(5), true, [one, two, three, four, '展开']],
  ['five that stay as they are', pictures(5), false, [one, two, three, four]],
])('a grid of pictures: %s', async (_, imageList, canExpand, names) => {
  const grid = await show(imageList, canExpand);
  expect(grid.names()).toEqual(names);
});

// The empty entry shifts the two ways of counting. Picture 3 is the third entry of the list, but
// the second of those with an address, so the viewer must get index 1 and four pictures.
test('a long list that forgets its rows finds the grid as it was left; a tap opens all pictures at that one', async () => {
  const open = vi.spyOn(KtPictureSwiperDialog, 'show').mockReturnValue();
  // One array for both grids: an equal copy would be unknown to the memory, and the second grid
  // would start collapsed.
  const imageList = ['', ...pictures(4)];
  const grid = await show(imageList);
  grid.tap(three);
  expect(open).toHaveBeenCalledWith(1, pictures(4));
  grid.tap('展开');
  await vi.waitFor(() => expect(grid.names()).toEqual([two, three, four, five, '收起']));
  stack.pop();
  await settled();

  // The first grid must be gone by now, or the lookup of main could find the old one. The new grid
  // is expanded from its first render, and collapsing it also clears the memory for this array.
  const again = await show(imageList);
  expect(again.names()).toContain('收起');
  again.tap('收起');
  await vi.waitFor(() => expect(again.names()).toContain('展开'));
});
