/*
 * Drives the rows of the match form in a real browser page and checks what lands in the shared
 * draft. Each test calls show, which starts the draft anew and opens the rows on a sheet inside a
 * form, then works the fields by their accessible names. The two list requests are spied on, so a
 * test decides whether they answer, fail or stay pending. As the draft and the spies are shared by
 * all tests, the reset before each test and the call of show have to come first.
 */
import type { ReactNode } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { EntryMode } from '../../common/enums.ts';
import { decode } from '../../models/fields.ts';
import { MatchWalletInfo, PropListItemData } from '../../models/vip.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { defaultsOf } from '../../state/create_match/defaults.ts';
import { CreateMatchProvider, type MatchSettings } from '../../state/create_match/draft.ts';
import { read } from '../../state/holder.ts';
import { KtForm, type KtFormState } from '../../ui/forms/KtForm.tsx';
import { button, held, openApp, settled, toasted } from '../../ui/open_app.tsx';
import { BuildEntryDeadline, BuildMaxEntryLimit } from './basic_settings.tsx';
import { BuildPerRoundReadyTime, BuildReward, BuildTotalRound } from './match_settings.tsx';
import { BuildOrganizer } from './other_settings.tsx';
import { QualificationTypeWidget } from './QualificationTypeWidget.tsx';

openApp();

/**
 * The very object that the widgets write to, so the tests can read results from it directly.
 */
const draft = read(CreateMatchProvider);
const cards = vi.spyOn(HttpApi, 'getPropList');
const wallet = vi.spyOn(HttpApi, 'getMatchWalletInfo');
// The reset also drops answers queued with mockRejectedValueOnce, which would otherwise leak into
// the next test. By default both lists are empty.
beforeEach(() => {
  cards.mockReset().mockResolvedValue([]);
  wallet.mockReset().mockResolvedValue([]);
});

let form: KtFormState | null;
/**
 * The ref puts the state of the mounted form into form, for tests that call validate themselves.
 */
function show(rows: ReactNode, settings: Partial<MatchSettings> = {}) {
  const basics = { gameType: 7, matchLevel: 3, matchType: 2, creatorId: 100001 };
  // The settings of a test are spread last, so they win over the defaults.
  draft.begin(basics, { ...defaultsOf(basics, { name: '金陵掼蛋馆', address: '南京' }), ...settings });
  const setForm = (state: KtFormState | null) => {
    form = state;
  };
  stack.push({ kind: 'sheet', content: <KtForm ref={setForm}>{rows}</KtForm> });
}

/**
 * Reads the values of all fields with this label in page order, which shows whether the right row
 * of a list has gone.
 */
const texts = (label: string) =>
  page
    .getByLabelText(label, { exact: true })
    .elements()
    .map((field) => (field as HTMLInputElement).value);

// The middle of the state is checked twice, in the draft and in the fields, since a row with the
// wrong key could keep the text of the one removed.
test('the organiser whose row is tapped goes, and nobody else', async () => {
  show(<BuildOrganizer />, { organizer: ['甲', '乙', '丙'] });
  await button('删除甲').click();
  expect(draft.organizer).toEqual(['乙', '丙']);
  expect(texts('主办单位')).toEqual(['乙', '丙']);
  await button('添加主办单位').click();
  await page.getByLabelText('主办单位', { exact: true }).last().fill('丁');
  expect(draft.organizer).toEqual(['乙', '丙', '丁']);
});

// The field for round 3 belongs to the entry with round 2. Emptied it holds null rather than 0,
// and 9x0 loses its letter and gives 90.
test('the time before a round may be empty while it is typed; each round but the first has one', async () => {
  show(
    <>
      <BuildTotalRound />
      <BuildPerRoundReadyTime />
    </>,
  );
  const third = page.getByLabelText('第 3 轮开赛前，准备时间');
  await third.fill('');
  expect(draft.perRoundReadyTime).toContainEqual({ round: 2, seconds: null });
  await third.fill('9x0');
  expect(draft.perRoundReadyTime).toContainEqual({ round: 2, seconds: 90 });
  await button('总轮数 4 轮').click();
  await page.getByRole('radio', { name: '6 轮' }).click();
  // Six rounds need five entries. The 90 typed before stays in second place, and the added rounds
  // get 120.
  expect(draft.perRoundReadyTime?.map(({ seconds }) => seconds)).toEqual([120, 90, 120, 120, 120]);
  await expect.element(page.getByLabelText('第 6 轮开赛前，准备时间')).toHaveValue('120');
});

// The draft starts with 12 rounds, which must be among the choices and checked, and opening the
// list must not change it.
test('what a saved match has stays, though it is offered no more', async () => {
  show(<BuildTotalRound />, { totalRound: 12 });
  await button('总轮数 12 轮').click();
  await expect.element(page.getByRole('radio', { name: '12 轮' })).toBeChecked();
  expect(draft.totalRound).toBe(12);
});

// The sign and the letter are dropped, so -12人 gives 12, and an empty field gives 0. A change of
// the entry mode alone must renew the unit.
test('a limit is a whole number, or none', async () => {
  show(<BuildMaxEntryLimit />);
  const field = page.getByLabelText('参赛人数上限');
  await field.fill('-12人');
  expect(draft.maxEntryLimit).toBe(12);
  await field.fill('');
  expect(draft.maxEntryLimit).toBe(0);
  await expect.element(page.getByText('人', { exact: true })).toBeVisible();
  draft.change({ entryMode: EntryMode.team });
  await expect.element(page.getByText('队', { exact: true })).toBeVisible();
});

// The match starts at 10:00 and entry closes at 09:30. Moving the close to 10:01 is refused and
// leaves 09:30 in the draft; 10:00, the start itself, is taken.
test('a time that breaks the order of a match is told and not taken', async () => {
  const times = {
    startTime: '2030-05-01 10:00:00',
    entryTime: '2030-04-01 10:00:00',
    entryDeadline: '2030-05-01 09:30:00',
  };
  show(<BuildEntryDeadline />, times);
  // The button is found by the deadline in the draft, so the second call also proves that the
  // refused time isn't shown.
  const choose = async (minute: string) => {
    await button(`报名截止 ${draft.entryDeadline}`).click();
    await settled(); // a click on what still slides in would turn the wheels
    await page.getByRole('listbox', { name: '时' }).getByRole('option', { name: '10' }).click();
    await page.getByRole('listbox', { name: '分' }).getByRole('option', { name: minute }).click();
    const wheel = page.getByRole('listbox', { name: '分' });
    // The wheel must have come to rest on the minute before the choice is confirmed, or an older
    // one could be taken.
    await expect.element(wheel.getByRole('option', { name: minute })).toHaveAttribute('aria-selected', 'true');
    await button('确认').click();
  };
  await choose('01');
  await toasted('报名截止时间需小于开赛时间');
  expect(draft.entryDeadline).toBe(times.entryDeadline);
  await choose('00');
  await vi.waitFor(() => expect(draft.entryDeadline).toBe(times.startTime));
});

// Covers a whole run: a prize without a name is refused, a finished award is stored when the next
// is begun, a wrong range is refused, and one award is deleted.
test('awards are put together one after the other, and only whole ones count', async () => {
  const card = { id: 7, title: '参赛卡', type: 2, image: '' };
  wallet.mockResolvedValue([decode(MatchWalletInfo, card)]);
  show(<BuildReward />);
  await button('增加奖项').click();
  await button('保存').click();
  await toasted('奖品名称不能为空');
  expect(draft.reward).toEqual([]);

  // The second prize is renamed after the first was taken away.
  await button('添加奖品').click();
  await page.getByLabelText('奖品名称').last().fill('奖杯');
  await button('移除奖品').first().click();
  expect(texts('奖品名称')).toEqual(['奖杯']);
  await page.getByLabelText('最后一个名次').fill('3');
  await button('添加下一个奖项').click();
  // A prize typed by hand has the id -1 and the number 1.
  expect(draft.reward).toMatchObject([{ rank_from: 1, rank_to: 3, reward_data: [{ id: -1, name: '奖杯', num: 1 }] }]);

  // The first award ends at place 3, so the next one is offered from 4.
  expect(texts('第一个名次')).toEqual(['4']);
  // A gap after place 3 is allowed: 5 is refused only until the last place is set to 8.
  await page.getByLabelText('第一个名次').fill('5');
  await button('保存').click();
  await toasted('请输入正确的名次范围');
  await page.getByLabelText('最后一个名次').fill('8');
  await button('奖品类型 自定义').click();
  await page.getByRole('option', { name: '参赛卡' }).click();
  await button('增加').click();
  await button('保存').click();
  await vi.waitFor(() => expect(draft.reward).toHaveLength(2));
  // The number is 2 because 增加 was tapped once, starting from 1.
  expect(draft.reward![1]).toMatchObject({ rank_from: 5, reward_data: [{ id: 7, type: 2, name: '参赛卡', num: 2 }] });

  // Deleting the first award doesn't move the other up; it still begins at place 5.
  await button('删除奖项').first().click();
  await button('确认').click();
  await vi.waitFor(() => expect(draft.reward).toMatchObject([{ rank_from: 5 }]));
});

// The list is held back, so the name on the button can come only from the saved prize. After the
// list arrives, saving must give the same award unchanged.
test('a card that is to be won is still there when the form comes back, before the list of cards is', async () => {
  const list = held<MatchWalletInfo[]>();
  wallet.mockReturnValue(list.promise);
  const prize = { id: 7, type: 2, name: '参赛卡', num: 2, image: '' };
  const openReward = { rank_from: 1, rank_to: 3, point_factor: 0, memo: '', reward_data: [prize] };
  show(<BuildReward />, { openReward });
  await expect.element(button('奖品类型 参赛卡')).toBeVisible();
  await settled();
  list.resolve([decode(MatchWalletInfo, { id: 7, title: '参赛卡', type: 2, image: '' })]);
  await button('保存').click();
  await vi.waitFor(() => expect(draft.reward).toEqual([openReward]));
});

const card = (_id: number, title: string | null) => decode(PropListItemData, { _id, title });
/**
 * Gathers the four settings that make up the entry condition, so that a test sees at once when a
 * choice leaves one of them behind.
 */
const condition = () => {
  const { qualificationType: type, vipFreeLevel: level, qualificationId: id, qualificationTitle: title } = draft;
  return { type, level, id, title };
};

// Goes through the choices in one form: members, then a card, then free entry again.
test('entry is free, for members from a level on, or for a card', async () => {
  cards.mockResolvedValue([card(3, '省赛卡'), card(4, null)]);
  show(<QualificationTypeWidget />);
  await page.getByRole('radio', { name: '会员或资格卡' }).click();
  // Choosing the option alone asks for nothing yet: there is neither a level nor a card.
  expect(condition()).toEqual({ type: 0, level: 0, id: null, title: null });

  const member = page.getByRole('switch', { name: '会 员' });
  await member.click();
  expect(draft.vipFreeLevel).toBe(1);
  // Off and on again must bring back level 3, not the 1 that it began with.
  await page.getByRole('radio', { name: 'VIP3' }).click();
  await member.click();
  await member.click();
  expect(draft.vipFreeLevel).toBe(3);

  await page.getByRole('switch', { name: '资格卡' }).click();
  expect(condition()).toEqual({ type: 3, level: 3, id: 3, title: '省赛卡' });
  // The card is chosen but its number is still missing, and this alone makes the form invalid.
  expect(form!.validate()).toBe(false);
  await expect.element(page.getByRole('alert')).toHaveTextContent('请填写资格卡数量');
  await page.getByLabelText('资格卡数量').fill('2');
  expect([form!.validate(), draft.qualificationNum]).toEqual([true, 2]);
  await button('资格卡 省赛卡').click();
  await page.getByRole('option', { name: '--' }).click();
  // A card without a title is listed as -- and is stored under that name.
  expect(condition()).toEqual({ type: 3, level: 3, id: 4, title: '--' });

  await page.getByRole('radio', { name: '免费' }).click();
  // Free entry clears the level and the card together.
  expect(condition()).toEqual({ type: 1, level: 0, id: null, title: null });
});

// The match asks for card 3 while card 4 is the only one offered. Turning the switch off and on
// must bring back card 3 and its number instead of taking the first offer.
test('a match keeps the card that it asks for, also when that is offered no more', async () => {
  cards.mockResolvedValue([card(4, '市赛卡')]);
  const asked = { qualificationType: 3, qualificationId: 3, qualificationTitle: '省赛卡', qualificationNum: 2 };
  show(<QualificationTypeWidget />, { qualificationOption: 2, ...asked });
  await button('资格卡 省赛卡').click();
  await expect.element(page.getByRole('option', { name: '市赛卡' })).toBeVisible();
  await page.getByRole('option', { name: '省赛卡' }).click();
  const needsCard = page.getByRole('switch', { name: '资格卡' });
  await needsCard.click();
  await page.getByRole('radio', { name: '会员或资格卡' }).click();
  await needsCard.click();
  expect(draft).toMatchObject(asked);
  await expect.element(page.getByLabelText('资格卡数量')).toHaveValue('2');
});

test('cards and prizes that could not be had are asked for again when they are wanted', async () => {
  const lost = new ApiError(-1, '请求失败');
  // The first failure meets the load on opening, the second the first tap on the switch, and the
  // third request succeeds.
  cards
    .mockRejectedValueOnce(lost)
    .mockRejectedValueOnce(lost)
    .mockResolvedValue([card(4, '市赛卡')]);
  wallet.mockRejectedValueOnce(lost).mockResolvedValue([decode(MatchWalletInfo, { id: 7, title: '参赛卡', type: 2 })]);
  show(
    <>
      <QualificationTypeWidget />
      <BuildReward />
    </>,
    { qualificationOption: 2, qualificationType: 0 },
  );
  // Both first requests must have settled before the tap; otherwise it might join the one still
  // running instead of asking again.
  await vi.waitFor(() => expect([cards, wallet].map((ask) => ask.mock.settledResults.length)).toEqual([1, 1]));
  const needsCard = page.getByRole('switch', { name: '资格卡' });
  // The failed request leaves the switch off but usable, so the next tap can succeed.
  await needsCard.click();
  await toasted('请求失败');
  await expect.element(needsCard).not.toBeChecked();
  await needsCard.click();
  await expect.element(needsCard).toBeChecked();
  expect(draft.qualificationTitle).toBe('市赛卡');

  await button('增加奖项').click();
  await vi.waitFor(() => expect(wallet).toHaveBeenCalledTimes(2));
  await button('奖品类型 自定义').click();
  await expect.element(page.getByRole('option', { name: '参赛卡' })).toBeVisible();
});

// The organiser changes their mind in two ways while the list is pending: by the switch itself, or
// by choosing free entry.
test.each(['资格卡', '免费'])(
  'a card that is asked for, and then not, before the list has come: %s',
  async (change) => {
    const list = held<PropListItemData[]>();
    cards.mockReturnValue(list.promise);
    show(<QualificationTypeWidget />, { qualificationOption: 2, qualificationType: 0 });
    const needsCard = page.getByRole('switch', { name: '资格卡' });
    await needsCard.click();
    if (change === '资格卡') await needsCard.click();
    else await page.getByRole('radio', { name: change }).click();
    // Read after the change of mind and before the list comes, as this is the state that must
    // last.
    const { qualificationType } = draft;
    list.resolve([card(4, '市赛卡')]);
    // That nothing happens can't be waited for, so the late answer gets 100 ms in which it could
    // do harm.
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(draft).toMatchObject({ qualificationType, qualificationId: null });
  },
);

// The empty list from beforeEach applies here. The tap explains why there is nothing to choose and
// leaves the type at 0.
test('where there is no card, none can be asked for', async () => {
  show(<QualificationTypeWidget />, { qualificationOption: 2, qualificationType: 0 });
  await page.getByRole('switch', { name: '资格卡' }).click();
  await toasted('暂无可用资格卡');
  expect(draft.qualificationType).toBe(0);
});
