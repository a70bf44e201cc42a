/*
 * Runs scanned codes through the real handler in a browser and checks which page, toast or dialog
 * comes of them. The server calls are spied on, and each test queues the answers it needs before
 * it scans. Links and malformed codes are settled at once, so those tests look at the stack and
 * the toast right after the scan; tickets and devices need waiting.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError, LostAnswerError } from '../../net/api_error.ts';
import { button, openApp, toast, toasted } from '../../ui/open_app.tsx';
import { KtParameterActionUtil } from './scan_action.tsx';

openApp();
/**
 * Read after openApp, as there has to be a page on the stack. Both flags stay true, so the checks
 * that follow each request let the result through.
 */
const view = { mounted: true, isOnTop: true, entry: stack.topPage! };

const checkTicket = vi.spyOn(HttpApi, 'staffCheckMatchTicket');
const bindDevice = vi.spyOn(HttpApi, 'scanQRCodeBindMatchDevice');
const checkSeat = vi.spyOn(KtWsApi, 'userCheckDevice');
const sitDown = vi.spyOn(KtWsApi, 'userLoginDevice');
beforeEach(() => {
  // Forgets earlier calls, so that expecting exactly one call counts within a single test.
  vi.clearAllMocks();
});

const scan = (code: string) => KtParameterActionUtil.handleScanResult(view, code);

// The host plays no part, and an eid that isn't a whole number, such as 12abc, leaves the user on
// the main page without a toast. So does an empty code.
test.each([
  ['https://any.example/x/y?a=1&etype=9&eid=123456', '/community-detail-page', 123456],
  ['http://pemvo.test/dist/download.html?etype=8&eid=4321', '/union-detail-page', { unionId: 4321 }],
  ['https://pemvo.test/dist/download.html?etype=7&eid=6001', '/live-tournament-details-page', { matchId: 6001 }],
  ['https://pemvo.test/?etype=7&eid=12abc', '/main', undefined],
  ['', '/main', undefined],
])('the code %s opens %s', (code, path, extra) => {
  scan(code);
  expect(stack.topPage).toMatchObject({ path, extra });
  expect(toast).not.toHaveBeenCalled();
});

// Among the reasons: a link without eid, an etype that no page belongs to, an etype that is a
// number instead of text, a seat code without d, a u in quotes, and the prefix 3, which is neither
// a ticket nor a binding.
test.each([
  'https://pemvo.test/?etype=7',
  'https://pemvo.test/?etype=6&eid=1',
  'https://',
  '{"etype":6}',
  '{"etype":"6","u":1,"m":2,"s":3}',
  '{"etype":"6","u":"1","m":2,"d":"x","s":3}',
  '123',
  'hello',
  '3_abc',
])('nothing can be done with the code %s', (code) => {
  scan(code);
  expect(toast).toHaveBeenCalledExactlyOnceWith('二维码数据有误');
  expect(stack.entries).toHaveLength(1);
});

test('a ticket is sent whole, and what the server says to it is shown', async () => {
  // Nulls are enough for an answer, as the handler looks at nothing but whether the request
  // succeeds.
  checkTicket.mockResolvedValueOnce({ match_detail: null, signup_record: null });
  scan('1_2_3');
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('验票成功'));
  expect(checkTicket).toHaveBeenCalledWith('1_2_3');
  checkTicket.mockRejectedValueOnce(new ApiError(-1, '该门票已验过'));
  scan('1_2_3');
  await toasted('该门票已验过');
});

test('a device that was bound shows its number', async () => {
  bindDevice.mockResolvedValueOnce({ id: 12, device_id: 'A1' } as never);
  scan('5_x');
  await expect.element(page.getByText('设备编号：12')).toBeVisible();
  await expect.element(page.getByText('设备ID：A1')).toBeVisible();
  await button('确认').click();
  await vi.waitFor(() => expect(stack.entries).toHaveLength(1));
});

/**
 * JSON.stringify drops undefined values but keeps null: seatCode({ t: undefined }) has no t at
 * all, while seatCode({ t: null }) has one that is null.
 */
const seatCode = (values = {}) => JSON.stringify({ u: 9, m: 2, d: 'A1', s: 10012, t: 7, etype: '6', ...values });

// After a lost answer nobody knows whether the user was seated, so the words depend on whom the
// device is then said to play for.
test.each([
  ['already plays for the user', 7, '入座成功'],
  ['plays for nobody', null, '请求失败'],
])('a device that %s tells so when the answer to the scan got lost', async (_, device_user_id, words) => {
  checkSeat.mockResolvedValueOnce({ matchid: 2, title: '公开赛', sid_real: 10012 });
  sitDown.mockRejectedValueOnce(new LostAnswerError('请求失败'));
  vi.spyOn(KtWsApi, 'getUserByDevice').mockResolvedValueOnce({ matchid: 2, device_user_id });
  scan(seatCode());
  await button('确定入座').click();
  await toasted(words);
});

// The same seat 10012 reads as table 12, east, for type 7 and for null, but in another wording for
// type 3.
test.each([
  [7, '12号桌-东位'],
  [null, '12号桌-东位'],
  [3, '东区12号位'],
])('at the own seat of game type %s the user sits down, after a failure too', async (t, seat) => {
  checkSeat.mockResolvedValueOnce({ matchid: 2, title: '公开赛', sid_real: 10012 });
  scan(seatCode({ t }));
  await expect.element(page.getByText(seat)).toBeVisible();
  const confirm = button('确定入座');
  // The same button is pressed again after each failure, so the dialog has to stay open. An empty
  // message falls back to 请求失败.
  for (const message of ['该座位已有人入座', '']) {
    sitDown.mockRejectedValueOnce(new ApiError(-1, message));
    await confirm.click();
    await toasted(message || '请求失败');
  }
  sitDown.mockResolvedValueOnce({} as never);
  await confirm.click();
  await toasted('入座成功');
  // Two failures and one success make three calls, each with u, m and d of the code.
  expect(sitDown.mock.calls).toEqual(Array(3).fill([9, 2, 'A1']));
  await vi.waitFor(() => expect(stack.entries).toHaveLength(1));
});

test('on the way to a table only the whole code of a seat device counts', () => {
  // The first two aren't JSON. The third is, but takeSeat insists on t, which an ordinary scan may
  // lack.
  for (const code of ['https://pemvo.test/?etype=7&eid=6001', '1_2', seatCode({ t: undefined })])
    KtParameterActionUtil.takeSeat(view, code);
  expect(toast.mock.calls).toEqual(Array(3).fill(['二维码数据有误']));
  expect(checkSeat).not.toHaveBeenCalled();
});

test('at another seat the user learns the own one, and nothing is sent', async () => {
  // The seat 30001 differs from the 10012 in the code, so there is nothing to confirm.
  checkSeat.mockResolvedValueOnce({ matchid: 2, title: null, sid_real: 30001 });
  scan(seatCode());
  await expect.element(page.getByText('您当前轮的座位为')).toBeVisible();
  await expect.element(page.getByText('1号桌-西位')).toBeVisible();
  await button('好的').click();
  await vi.waitFor(() => expect(stack.entries).toHaveLength(1));
  expect(sitDown).not.toHaveBeenCalled();
});
