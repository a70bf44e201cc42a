/*
 * Tests the dialogs and sheets in a running app, mostly by the number of entries on the navigation
 * stack: one is the main page alone, two mean that something lies on it. Some taps are sent as raw
 * mouse input and others as direct clicks, depending on whether place or timing matters. Several
 * tests wait for a fixed time first, because the dialogs ignore taps that come too soon.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { screenOrientation } from '../../common/orientation.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { browser } from '../../platform/browser.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { button, chrome, openApp, settled, toasted } from '../open_app.tsx';
import { AskDialog } from './AskDialog.tsx';
import { CompleteProfileDialog } from './CompleteProfileDialog.tsx';
import { ErrorCodeUtil } from './error_codes.ts';
import { KtCityPickerModal } from './KtCityPickerModal.tsx';
import { KtCustomDialog } from './KtCustomDialog.tsx';
import { KtNoTitleDialog } from './KtNoTitleDialog.tsx';
import { KtSheet } from './KtSheet.tsx';
import { KtSignatureDialog } from './KtSignatureDialog.tsx';

openApp({ phone: { keyboard: browser.keyboard } });

test('who cancels and then taps on confirm has cancelled', async () => {
  const onConfirm = vi.fn();
  KtNoTitleDialog.show('确定要删除吗？', onConfirm);
  const [cancel, confirm] = ['取消', '确认'].map(button);
  await expect.element(confirm).toBeVisible();
  // A direct click on the element goes out at once, whereas the locator's own click would first
  // wait for the button to be ready.
  (cancel.element() as HTMLElement).click();
  // 50 milliseconds later the dialog is still on its way out and its button can still be hit.
  setTimeout(() => (confirm.element() as HTMLElement).click(), 50);
  // Long enough for a late confirmation to show itself before the check that there was none.
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect(stack.entries).toHaveLength(1);
  expect(onConfirm).not.toHaveBeenCalled();
});

test('the second of two slow taps does nothing to a page that the first has covered', async () => {
  const onConfirm = vi.fn();
  KtNoTitleDialog.show('确定要报名吗？', onConfirm);
  const confirm = page.getByRole('button', { name: '确认' });
  await expect.element(confirm).toBeVisible();
  (confirm.element() as HTMLElement).click();
  // Pushed in the same task as the click, so the question is already covered when the tap would
  // take effect.
  stack.push({ kind: 'dialog', content: null });
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect(onConfirm).not.toHaveBeenCalled();
});

test('a question stays after a failure, until what it asks about is gone', async () => {
  // The two failures are used up in order: the first code leaves the question open, and -1030 on
  // the second tap closes it.
  const remove = vi.fn().mockRejectedValueOnce(new ApiError(-1, '赛事正在进行，不能删除'));
  remove.mockRejectedValueOnce(new ApiError(-1030, '赛事不存在'));
  AskDialog.show({ title: '删除赛事', question: '确认删除吗？', onConfirm: remove });
  await button('确认').click();
  await toasted('赛事正在进行，不能删除');
  // This tap also proves that the button works again after the failure.
  await button('确认').click();
  await toasted('赛事不存在');
  await vi.waitFor(() => expect(stack.entries).toHaveLength(1));
});

test('only a user who has been logged out gets past the sheet for the nickname', async () => {
  CompleteProfileDialog.show();
  await expect.element(page.getByText('完善个人资料')).toBeVisible();
  stack.back();
  // The way back was refused, so the sheet still lies on the main page.
  expect(stack.entries).toHaveLength(2);
  // Without a login the same step back is let through.
  read(UserAuthInfo).clear();
  stack.back();
  expect(stack.entries).toHaveLength(1);
});

/**
 * Aims 5 pixels inside the given corner, so a box can be passed as it is and the point is sure to
 * lie within it.
 */
const mouse = (type: string, { left, top }: { left: number; top: number }) =>
  chrome.send('Input.dispatchMouseEvent', { type, x: left + 5, y: top + 5, button: 'left', clickCount: 1 });
/** Sooner, a tap beside it is taken for a hasty second one. */
const hasStoodForAMoment = () => new Promise((resolve) => setTimeout(resolve, 450));

test('a dialog makes room for the keyboard, and closes when tapped beside but not at the end of a drag', async () => {
  KtCustomDialog.text('退出后不能再加入', '提示');
  const dialog = page.getByRole('dialog', { name: '提示' });
  await expect.element(dialog).toBeVisible();
  const box = () => dialog.element().getBoundingClientRect();
  const { top } = box();
  window.postMessage({ phone: 'keyboard', value: 300 });
  // The dialog is centred in the room left over, so a keyboard of 300 lifts it by half of that,
  // 150.
  await vi.waitFor(() => expect(box().top).toBe(top - 150));
  window.postMessage({ phone: 'keyboard', value: 0 });
  await vi.waitFor(() => expect(box().top).toBe(top));

  await hasStoodForAMoment();
  const beside = { left: 0, top: 0 };
  // Pressed inside and released outside, as when a drag ends beside the dialog. That must not
  // count as a tap on the backdrop.
  await mouse('mousePressed', box());
  await mouse('mouseReleased', beside);
  expect(stack.entries).toHaveLength(2);
  await mouse('mousePressed', beside);
  await mouse('mouseReleased', beside);
  await vi.waitFor(() => expect(stack.entries).toHaveLength(1));
});

test('whoever has opened a dialog closes that one, and nothing once it is gone', () => {
  // Both are opened without waiting, and the entries returned are what the closing below goes by.
  const [first, second] = ['提示', '投屏'].map((title) => KtCustomDialog.text('确定吗？', title));
  first.close();
  // The first lies beneath the second, so closing it must take out that entry and not the top one.
  expect(stack.entries.slice(1)).toEqual([second]);
  // A repeated close finds its entry gone and must leave the other alone.
  first.close();
  expect(stack.entries.slice(1)).toEqual([second]);
});

test('a second tap on what has opened a dialog does nothing to it', async () => {
  const beside = { left: 0, top: 0 };
  const tap = async () => {
    await mouse('mousePressed', beside);
    await mouse('mouseReleased', beside);
  };
  // Only setTimeout is held back, so rendering goes on while the entrance can't finish.
  vi.useFakeTimers({ toFake: ['setTimeout'] }); // it is still on its way
  KtCustomDialog.text('退出后不能再加入', '提示');
  await expect.element(page.getByRole('dialog')).toBeInTheDocument();
  await tap();
  expect(stack.entries).toHaveLength(2);
  vi.runAllTimers();
  // Real timers have to return before the waits below, which would otherwise never end.
  vi.useRealTimers();
  // The entrance must be over and the short pause after it as well, before a tap beside is taken
  // seriously.
  await vi.waitFor(() => expect(document.querySelector('[class*=entering]')).toBeNull());
  await hasStoodForAMoment();
  await tap();
  expect(stack.entries).toHaveLength(1);
});

test.each([
  ['', false, { clientX: 0, clientY: 200 }],
  [', which is leftwards where the app lies on its side', true, { clientX: -200, clientY: 0 }],
])('a sheet is drawn down at its title%s', (_, isLandscape, end) => {
  const capture = vi.spyOn(Element.prototype, 'setPointerCapture').mockReturnValue(); // no finger is there
  screenOrientation.isLandscape = isLandscape;
  // Rendered at once, so that the title can be found in the next line without waiting.
  flushSync(() => stack.push({ kind: 'sheet', content: <KtSheet title="分享至">一个好友</KtSheet> }));
  const title = page.getByText('分享至').last().element(); // the one before may still be going
  // The events start at the text and have to bubble to reach the handlers on the header around it.
  const finger = (type: string, at: object) => title.dispatchEvent(new PointerEvent(type, { ...at, bubbles: true }));
  finger('pointerdown', { clientX: 0, clientY: 0 });
  // The release follows the press almost immediately, so no moves are needed in between.
  finger('pointerup', end);
  // Put back before the check, so that a failure doesn't leave the later tests with a turned
  // screen.
  screenOrientation.isLandscape = false;
  capture.mockRestore();
  expect(stack.entries).toHaveLength(1);
});

test('a signature is what was drawn since the last fresh start, in three times its size; whoever leaves has not signed', async () => {
  const signed = vi.fn<(signature: ImageBitmap) => void>();
  const draw = async () => {
    // The stroke is 40 pixels long and begins 50 inside the pad, well away from its edge.
    const { left, top } = page.getByLabelText('签名区').element().getBoundingClientRect();
    await mouse('mousePressed', { left: left + 50, top: top + 50 });
    await mouse('mouseMoved', { left: left + 90, top: top + 50 });
    await mouse('mouseReleased', { left: left + 90, top: top + 50 });
  };
  const open = async () => {
    KtSignatureDialog.show(signed);
    await settled();
    await draw();
  };
  await open();
  (button('确定签署').element() as HTMLElement).click(); // on a busy machine `click()` ends after the dialog has gone
  await vi.waitFor(() => expect(stack.entries).toHaveLength(1));
  expect(document.elementFromPoint(180, 400)?.closest('[class*=page]')).toBeNull(); // another tap on it goes nowhere
  await open();
  // Wipes the stroke, so what is confirmed next is an empty picture. It is still handed over.
  await button('重签').click();
  await button('确定签署').click();
  await vi.waitFor(() => expect(stack.entries).toHaveLength(1));
  await open();
  // A tap in the window's corner lies beside the sheet and leaves it without signing.
  await mouse('mousePressed', { left: 0, top: 0 });
  await mouse('mouseReleased', { left: 0, top: 0 });
  await vi.waitFor(() => expect(stack.entries).toHaveLength(1));

  // Each bitmap is drawn on a canvas to get at its pixels. One byte other than 0 is enough to show
  // that something was drawn.
  const painted = signed.mock.calls.map(([signature]) => {
    const context = new OffscreenCanvas(signature.width, signature.height).getContext('2d')!;
    context.drawImage(signature, 0, 0);
    return [signature.width, context.getImageData(0, 0, signature.width, signature.height).data.some(Boolean)];
  });
  // Two results for three openings: the one that was left has added none. The pad is 336 wide, so
  // the pictures have 1008 pixels across.
  expect(painted).toEqual([
    [3 * 336, true],
    [3 * 336, false],
  ]);
});

test.each([
  ['with the button that has opened it', '选择', '选择'],
  ['but not with a field, which would bring up the keyboard', '备注', '报名'],
])('a dialog has the focus while it is there, and then people go on %s', async (_, from, to) => {
  // The question has a callback that does nothing, as only the focus matters here.
  const ask = () => KtNoTitleDialog.show('确定吗？', () => {});
  stack.push({
    kind: 'sheet',
    content: (
      <KtSheet title="报名">
        <button type="button" aria-label="选择" onClick={ask}>
          选择
        </button>
        <input aria-label="备注" onClick={ask} />
      </KtSheet>
    ),
  });
  await settled();
  // The focused element is known by its label, which the sheet and the question take from their
  // title and text.
  const hasFocus = (name: string) =>
    vi.waitFor(() => expect(document.activeElement?.getAttribute('aria-label')).toBe(name));
  await hasFocus('报名');
  await page.getByLabelText(from).click();
  await hasFocus('确定吗？');
  // Closing gives the focus back to the button, but to the sheet itself if a field had it before.
  stack.back();
  await hasFocus(to);
  expect(document.activeElement?.matches(':focus-visible')).toBe(false); // nobody who uses a finger sees a ring
});

test('no ring stands around a dialog that comes while somebody types', async () => {
  stack.push({ kind: 'sheet', content: <input aria-label="备注" /> });
  await settled();
  await page.getByLabelText('备注').click();
  // A key press makes the browser treat the focus as led by the keyboard, which is when it would
  // draw a ring.
  await userEvent.keyboard('x');
  KtNoTitleDialog.show('放弃此次编辑？', () => {});
  await vi.waitFor(() => expect(document.activeElement?.role).toBe('dialog'));
  expect(getComputedStyle(document.activeElement!).outlineStyle).toBe('none');
});

// The level's name is only the picture's alternative text, so nothing stands between '为' and the
// comma. In the second row the data lacks creator_limit, the field that -1027 looks for, and 0 is
// shown.
test.each([
  [new ApiError(-1026, '', { creator_count: 3 }), '您当前等级为，只能加入3个赛馆！'],
  [new ApiError(-1027, '', { creator_count: 3 }), '您当前等级为，只能添加0个赛馆管理员！'],
  [new ApiError(-1028, ''), '您当前等级为，不可创建当前赛事类型！'],
  [new ApiError(-1029, ''), '此操作需要实名认证，请认证后重试！'],
  [new ApiError(-1029, ''), '创建赛事需要实名认证，请认证后重试！', '创建赛事'],
  [new ApiError(-1030, '未查到任何信息'), null],
])('a refusal that leads on is explained by a dialog: %o, %s', async ({ code, data }, text, wish?: string) => {
  // The return value says whether a dialog has taken over. For null there is none, and the test
  // ends here.
  expect(ErrorCodeUtil.handleErrorWithDialog(new ApiError(code, '', data), wish)).toBe(text !== null);
  if (text === null) return;
  const dialog = page.getByRole('dialog');
  await expect.element(dialog).toHaveTextContent(text);
  stack.back();
  // Waits until it has gone, so that the next row finds just one dialog.
  await expect.element(dialog).not.toBeInTheDocument();
});

test('a place is the province, its first city and district, unless one turns further', async () => {
  const chosen = vi.fn();
  const choose = async (...turns: string[]) => {
    // Joins the names with spaces, so each choice can be compared as one string.
    KtCityPickerModal.show((...regions) => chosen(regions.map(({ name }) => name).join(' ')));
    await expect.element(page.getByRole('option', { name: '天津市' })).toBeVisible();
    for (const name of turns) {
      const option = page.getByRole('option', { name });
      (option.element() as HTMLElement).click();
      // The next column depends on this choice, so the following name may not exist until it is
      // selected.
      await expect.element(option).toHaveAttribute('aria-selected', 'true');
    }
    await button('确认').click();
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  };
  await choose();
  await choose('江苏省', '苏州市');
  // Turning the province last throws away the city and district chosen before, and the first ones
  // of the new province take their place.
  await choose('江苏省', '南京市', '鼓楼区', '浙江省');
  expect(chosen.mock.calls.flat()).toEqual(['北京市 北京市 东城区', '江苏省 苏州市 虎丘区', '浙江省 杭州市 上城区']);
});
