/*
 * Tries the form fields in a real browser, with real focus, keys and layout. What an input method
 * does goes in as debugging commands through `chrome`, because composed text reaches a field in
 * other events than plain keys. Each test draws its content with `show`, may change it with
 * `redraw`, and has it unmounted afterwards; `root` is the state that these three share.
 */
import { createRef, type ReactNode, StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { loadPlatform } from '../../platform/load.ts';
import { chrome } from '../open_app.tsx';
import { KtCode } from './KtCode.tsx';
import { KtCodeInput } from './KtCodeInput.tsx';
import { KtForm, type KtFormState } from './KtForm.tsx';
import { KtFormItem } from './KtFormItem.tsx';
import { KtFormTextField } from './KtFormTextField.tsx';
import { KtSearch } from './KtSearch.tsx';
import { KtTextField } from './KtTextField.tsx';
import { nicknameField } from './nickname.ts';
import { KtTextController } from './text.ts';
import '../theme.css';

await loadPlatform();

let root: ReturnType<typeof createRoot>;
/**
 * Empties the body first, so that labels and roles find nothing that an earlier test drew.
 */
function show(content: ReactNode) {
  document.body.innerHTML = '<div></div>';
  root = createRoot(document.body.firstElementChild as Element);
  redraw(content);
}
/**
 * Renders into the same root, so components that stay keep their state. StrictMode runs effects
 * twice in development, which a field has to survive.
 */
const redraw = (content: ReactNode) => root.render(<StrictMode>{content}</StrictMode>);
afterEach(() => root.unmount());

// A Chinese character counts two bytes, so the four fill the limit of 8. While "xin" is being
// composed, the text may exceed it. Once 新 is inserted there are 10 bytes, and 四 goes at the end,
// not what was just typed; the caret stays behind 新, at 2.
test('an input method composes undisturbed, and what is too long goes at the end', async () => {
  const onTextChange = vi.fn();
  show(<KtTextField label="队名" maxByteLength={8} value="一二三四" onTextChange={onTextChange} />);
  const field = page.getByLabelText('队名');
  await field.click();
  const input = field.element() as HTMLInputElement;
  // In the middle, as only there a cut at the end differs from a cut at the caret.
  input.setSelectionRange(1, 1);
  await chrome.send('Input.imeSetComposition', { text: 'xin', selectionStart: 3, selectionEnd: 3 });
  expect(input.value).toBe('一xin二三四');
  await chrome.send('Input.insertText', { text: '新' });
  expect([input.value, input.selectionStart]).toEqual(['一新二三', 2]);
  expect(onTextChange).toHaveBeenLastCalledWith('一新二三');
  await page.getByRole('button', { name: '清空' }).click();
  expect([input.value, onTextChange.mock.lastCall]).toEqual(['', ['']]);
});

test('a search begins when it is sent, and ends when the box is emptied', async () => {
  const onSearch = vi.fn();
  show(<KtSearch hint="请输入成员用户名或ID" onSearch={onSearch} />);
  const field = page.getByLabelText('请输入成员用户名或ID');
  await field.fill('张三');
  expect(onSearch).not.toHaveBeenCalled();
  await userEvent.keyboard('{Enter}');
  await page.getByRole('button', { name: '清空' }).click();
  expect(onSearch.mock.calls).toEqual([['张三'], ['']]);
});

/**
 * Sets the underlined text with the caret at its end. `options` can name a range of the existing
 * text that it takes over.
 */
const compose = (text: string, options = {}) =>
  chrome.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length, ...options });
/**
 * Commits: the text takes the place of what is being composed, or goes in at the caret.
 */
const insert = (text: string) => chrome.send('Input.insertText', { text });

test('the search key takes a word that is still underlined; an Enter of the input method only ends it', async () => {
  const onSearch = vi.fn();
  show(<KtSearch hint="请输入成员用户名或ID" onSearch={onSearch} />);
  await page.getByLabelText('请输入成员用户名或ID').click();
  // Browsers report key code 229 for a key that the input method handles itself, and 13 for a
  // plain Enter. Only the second may search, and the blank after "Tom" is dropped then.
  const enter = (windowsVirtualKeyCode: number) =>
    chrome.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode });
  await compose('Tom ');
  await enter(229);
  expect(onSearch).not.toHaveBeenCalled();
  await enter(13);
  expect(onSearch.mock.calls).toEqual([['Tom']]);
});

// The limit is 4, but six characters already stand there, so 6 is what counts.
test('a text that was longer before there was a limit loses nothing to it, and gets no longer', async () => {
  const controller = new KtTextController();
  show(<KtTextField textEditingController={controller} label="简介" value="一二三四五六" maxLength={4} />);
  const field = page.getByLabelText('简介');
  await expect.element(field).toHaveValue('一二三四五六');
  await field.click();
  // A finger touches a word, and the keyboard underlines it.
  await compose('二三', { replacementStart: 1, replacementEnd: 3 });
  // Puts back the same two characters, which must not count as an addition.
  await insert('二三');
  expect(controller.text).toBe('一二三四五六');
  // The caret stands behind 三. With 新 there would be seven characters; the three behind the caret
  // leave room for three before it, so 新 is dropped.
  await compose('xin');
  await insert('新');
  expect(controller.text).toBe('一二三四五六');
  // Deleting still works above the limit: 三 goes and five characters remain.
  await userEvent.keyboard('{Backspace}');
  expect(controller.text).toBe('一二四五六');
});

test('a field that only shows a long text shows all of it', async () => {
  show(<KtTextField disabled maxLines={3} value={'第一条\n第二条\n第三条\n第四条'} />);
  const text = page.getByText('第一条');
  await expect.element(text).toBeVisible();
  // More than 53 pixels, although `maxLines` is 3: the fourth line takes up room, too.
  expect(text.element().getBoundingClientRect().height).toBeGreaterThan(4 * 13.33);
});

test('code boxes take a pasted code whole, in place of a wrong one', async () => {
  const onFinish = vi.fn();
  show(<KtCodeInput onFinish={onFinish} />);
  const field = page.getByLabelText('验证码');
  await expect.element(field).toHaveFocus();
  // The x is left out, and `onFinish` is called once, at the sixth digit.
  await userEvent.keyboard('12x3456');
  expect(onFinish.mock.calls).toEqual([['123456']]);
  const clipboardData = new DataTransfer();
  clipboardData.setData('text', '您的验证码：654 321');
  // A paste event made by a script inserts nothing by itself, so the new value can only come from
  // the field's own handling of it.
  field.element().dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  await expect.element(field).toHaveValue('654321');
  // Leaves 65432 and completes it again with 0, which has to be reported as a new code.
  await userEvent.keyboard('{Backspace}0');
  expect(onFinish.mock.calls.slice(1)).toEqual([['654321'], ['654320']]);
});

test.each([
  ['49', 'inserted'],
  ['654321', 'inserted'],
  ['49', 'composed'],
  ['654321', 'composed'],
])('a code that the keyboard offers replaces %s, also when it is %s', async (typed, way) => {
  const onFinish = vi.fn();
  show(
    <>
      <KtTextField label="登录" codeLength={6} />
      <KtCodeInput onFinish={onFinish} />
    </>,
  );
  // Both kinds of field have to replace what was typed, be it a part of a code or a whole wrong
  // one, instead of adding to it.
  for (const name of ['登录', '验证码']) {
    const field = page.getByLabelText(name);
    await field.click();
    await userEvent.keyboard(typed);
    if (way === 'composed') await compose('492544');
    await insert('492544');
    await expect.element(field).toHaveValue('492544');
  }
  expect(onFinish).toHaveBeenLastCalledWith('492544');
});

test('a code is asked for once at a time, and the next after a minute of the clock', async () => {
  // Only the clock and intervals are faked; `setTimeout` stays real.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  // Holds the `resolve` of the latest request, so that the test decides when it ends and how.
  let answer = (_sent: boolean) => {};
  const onGetCode = vi.fn(
    () =>
      new Promise<boolean>((resolve) => {
        answer = resolve;
      }),
  );
  show(<KtCode onGetCode={onGetCode} />);
  const button = page.getByRole('button', { name: '获取验证码' });
  // A request that fails must free the button, or the next click would ask for nothing.
  onGetCode.mockRejectedValueOnce(new Error('no number'));
  await button.click();
  onGetCode.mockClear();
  await button.click();
  // Swallowed, as the first request is still waiting.
  await button.click();
  expect(onGetCode).toHaveBeenCalledOnce();
  answer(false);
  // The button is free only after the answer has got through, so the click is repeated until it
  // counts.
  await vi.waitFor(async () => {
    await button.click();
    expect(onGetCode).toHaveBeenCalledTimes(2);
  });
  answer(true);
  await expect.element(page.getByText('59秒重新获取')).toBeVisible();
  vi.setSystemTime(Date.now() + 50_000); // the phone slept, and its timers with it
  // A single tick after the leap: 51 of the 60 seconds are over, so 9 remain. Counting ticks would
  // show far more.
  vi.advanceTimersByTime(1000);
  // Without `exact`, "59秒重新获取" would match as well, since it contains this text.
  await expect.element(page.getByText('9秒重新获取', { exact: true })).toBeVisible();
  vi.advanceTimersByTime(9000);
  await expect.element(button).toBeVisible();
  vi.useRealTimers();
});

test('a clock that is set back keeps nobody from the next code', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  show(<KtCode autoStart />);
  await expect.element(page.getByText('59秒重新获取')).toBeVisible();
  vi.setSystemTime(Date.now() - 3_600_000);
  // The clock now lies an hour back, so a wait for a fixed time of day would last an hour longer.
  // A minute of ticks has to be enough.
  vi.advanceTimersByTime(60_000);
  await expect.element(page.getByRole('button', { name: '获取验证码' })).toBeVisible();
  vi.useRealTimers();
});

// Enter skips the checkbox and goes to the next text field; in the last one it takes the focus
// away, which leaves the body active.
test('"next" on the keyboard leads through a form', async () => {
  show(
    <KtForm>
      <KtTextField label="名称" textInputAction="next" />
      <input type="checkbox" />
      <KtTextField label="地址" textInputAction="next" />
    </KtForm>,
  );
  await page.getByLabelText('名称').click();
  await userEvent.keyboard('{Enter}');
  expect(document.activeElement).toBe(page.getByLabelText('地址').element());
  await userEvent.keyboard('{Enter}');
  expect(document.activeElement).toBe(document.body);
});

test('a form tells each mistake under its field, and keeps how a field began', async () => {
  let form: KtFormState | null = null;
  const onChanged = vi.fn();
  // Called without a nick it leaves that field out, which lets the test remove it and bring it
  // back.
  const content = (nick?: string) => (
    <KtForm
      ref={(state) => {
        form = state;
      }}
      initialValue={{ nick_name: '东风' }}
      onChanged={onChanged}
    >
      {nick && (
        <KtFormItem label="用户名">
          <KtFormTextField name="nick_name" value={nick} validator={(nick) => nick.length < 2 && '太短'} />
        </KtFormItem>
      )}
      <KtFormTextField name="phone_num" hint="手机" validator={(number) => !number && '请输入手机'} />
    </KtForm>
  );
  // The field's own `value` goes before the form's `initialValue`, 东风.
  show(content('南风'));
  const nick = page.getByLabelText('用户名');
  await expect.element(nick).toHaveValue('南风');
  await nick.fill('南');
  expect(onChanged).toHaveBeenCalledOnce();
  const errors = () =>
    page
      .getByRole('alert')
      .all()
      .map((alert) => alert.element().textContent);
  expect(form!.validate()).toBe(false);
  await vi.waitFor(() => expect(errors()).toEqual(['太短', '请输入手机']));
  await nick.fill('南风知意');
  expect(errors()).toHaveLength(2); // until it is asked again
  // Asking one field again clears only its own message.
  expect(form!.fields.get('nick_name')!.validate()).toBe(true);
  await vi.waitFor(() => expect(errors()).toEqual(['请输入手机']));

  // A field that is gone must leave the form's `fields`, or its mistakes would still block the
  // form.
  redraw(content());
  await vi.waitFor(() => expect(form!.fields.has('nick_name')).toBe(false));
  redraw(content('北风'));
  // Neither the new 北风 nor the typed 南风知意: the field comes back with what it first began with.
  await expect.element(nick).toHaveValue('南风');
  await page.getByLabelText('手机').fill('13800000001');
  expect([form!.validate(), form!.value('nick_name'), form!.value('phone_num')]).toEqual([true, '南风', '13800000001']);
  form!.fields.get('phone_num')!.reset();
  await expect.element(page.getByLabelText('手机')).toHaveValue('');
});

test('the blank that a keyboard puts after a word is no part of a name, but stays in other texts', async () => {
  const form = createRef<KtFormState>();
  show(
    <KtForm ref={form}>
      <KtFormTextField label="用户名" {...nicknameField()} />
      <KtFormTextField label="队名" name="team_name" />
    </KtForm>,
  );
  for (const name of ['用户名', '队名']) await page.getByLabelText(name).fill('Tom ');
  // The box itself keeps the blank; only the value read from the form is without it.
  await expect.element(page.getByLabelText('用户名')).toHaveValue('Tom '); // "Smith" may follow
  expect([form.current!.validate(), form.current!.value('nick_name')]).toEqual([true, 'Tom']);
  expect(form.current!.value('team_name')).toBe('Tom ');
});
