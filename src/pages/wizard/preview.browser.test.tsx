/*
 * Renders the match preview into the page of a browser and compares the text of its cards with
 * what given settings should show. The component is mounted once, and all tests share that root
 * and the one draft in `CreateMatchProvider`. Each case therefore begins the draft anew through
 * `preview`, which fills in defaults, lays the case's settings over them and returns the text of
 * each card.
 */
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import { noLimit } from '../../common/enums.ts';
import { fakePlatform } from '../../platform/fake.ts';
import { defaultsOf } from '../../state/create_match/defaults.ts';
import { CreateMatchProvider, type MatchSettings } from '../../state/create_match/draft.ts';
import { read } from '../../state/holder.ts';
import { MatchPreview } from './MatchPreview.tsx';
import '../../ui/theme.css';

// Comes before the first render, so that whatever the preview asks of the platform meets the fake.
fakePlatform();
const root = document.body.appendChild(document.createElement('div'));
// `flushSync` makes React write to the page before the next statement; a plain `render` may do so
// later.
flushSync(() => createRoot(root).render(<MatchPreview />));

type Basics = { gameType: number; matchType?: number; matchLevel?: number };

/**
 * Takes out all whitespace, so the spaces in the expected texts only help reading: 总轮数 2 轮 is
 * compared as 总轮数2轮.
 */
const tight = (text: string) => text.replace(/\s/g, '');

/** What the three cards say. */
function preview({ gameType, matchType = 2, matchLevel = 3 }: Basics, settings: Partial<MatchSettings> = {}): string[] {
  const basics = { gameType, matchType, matchLevel, creatorId: 1 };
  const start = defaultsOf(basics, { name: '金陵', address: '南京' });
  // The case's settings are spread last and win over the defaults. The flush lets the cards be
  // read on the next line without waiting.
  flushSync(() => read(CreateMatchProvider).begin(basics, { ...start, ...settings }));
  return [...root.querySelectorAll('section')].map((card) => tight(card.textContent));
}

const always = '出牌时间 15 秒';
const ready = '每轮开赛倒计时 第 2 轮开赛前，准备时间 120 秒';
const readyTimes = { totalRound: 2, perRoundReadyTime: [{ round: 1, seconds: 120 }] };
/**
 * The expected texts show this time as 50 分钟, not 51, and the count without a limit as 不限副数.
 */
const over = { perRoundMode: 2, perOverOption: 'J', perRoundCount: noLimit, perRoundTime: 3059 };

// Each case gives a name, the basics, the settings that differ from the defaults, and the complete
// text of the rules card.
test.each<[string, Basics, Partial<MatchSettings>, string]>([
  ['Swiss', { gameType: 1 }, {}, `打牌模式 电子打牌 总轮数 2 轮 每轮计副数 4 副 级牌 随机级牌 ${always} ${ready}`],
  [
    'single points by deals',
    { gameType: 7 },
    {},
    `打牌模式 电子打牌 总轮数 2 轮 玩法模式 每轮计副数 副数 4 副 级牌 随机级牌 进贡 关 ${always} 淘汰 关 ${ready}`,
  ],
  [
    'single points up to a level, with people who leave',
    { gameType: 7 },
    { ...over, eliminateSwitch: 2, eliminate: [{ round: 1, percent: 30 }] },
    `打牌模式 电子打牌 总轮数 2 轮 玩法模式 过级 过几 过J 限打副数 不限副数 限每轮时间 50 分钟 进贡 关 ${always} 淘汰 开 每轮淘汰比例 第 1 轮淘汰比例 30 % ${ready}`,
  ],
  [
    'teams over the ace',
    { gameType: 8 },
    { perRoundMode: 3, perRoundTime: noLimit },
    `打牌模式 电子打牌 玩法模式 超A赛 总轮数 2 轮 副数 7 副 限每轮时间 不限时间 进贡 关 ${always} ${ready}`,
  ],
  [
    'four who change partners',
    { gameType: 6 },
    {},
    `匹配规则 顺时针轮转 玩法模式 计副数 副数 6 副 级牌 随机级牌 ${always}`,
  ],
  [
    'four with fixed partners, up to a level',
    { gameType: 6 },
    { ...over, playerMatchType: 3, payTributeSwitch: 2 },
    `匹配规则 固定队友 玩法模式 过级 过几 过J 过级分 1 限打副数 不限副数 限时 50 分钟 进贡 开 ${always}`,
  ],
])('the rules of a match: %s', (_, basics, settings, rules) => {
  // Format 6 gets no break between rounds, and its expected texts have no countdown. For the
  // others the case's own settings come last, so they could replace the shared ones.
  const own = basics.gameType === 6 ? settings : { ...readyTimes, ...settings };
  // The second card is compared as a whole, heading included, so a row that is missing, added or
  // out of order fails the test.
  expect(preview(basics, own)[1]).toBe(tight(`赛事设置 ${rules}`));
});

test.each([
  [1, '16队'],
  [7, '16人'],
])('a limit counts whoever enters a match of format %i: %s', (gameType, limit) => {
  expect(preview({ gameType }, { maxEntryLimit: 16 })[0]).toContain(`参赛人数上限${limit}`);
});

test('each moment of a match is shown as that moment', () => {
  // Five different short texts, so that two moments swapped in the preview can't go unnoticed.
  const moments = { entryTime: '08', signStartTime: '09', entryDeadline: '10', signEndTime: '11', startTime: '12' };
  const [basics] = preview({ gameType: 7 }, { signSwitch: 2, ...moments });
  // The order matters as well: the start of the match comes before the times for signing up.
  expect(basics).toContain('开赛时间12报名时间08报名截止时间10报名条件');
  expect(basics).toContain('签到时间09签到截止时间11');
});

test('what was only half entered is not published, and not shown', () => {
  // The blank organizer lies between two names, which must come out joined as 甲、乙 without a gap.
  // The break without seconds must vanish with its label.
  const [, rules, others] = preview(
    { gameType: 7 },
    { organizer: ['甲', '', '乙'], perRoundReadyTime: [{ round: 1, seconds: null }] },
  );
  expect(rules).not.toContain('准备时间');
  expect(others).toContain('主办单位甲、乙宣传海报');
});

test('a match that was given one of the built-in pictures keeps it', () => {
  // The picture shows only with `openIcon` set. The short key 3 has to end up as a path to a file.
  preview({ gameType: 7 }, { openIcon: true, icon: '3' });
  expect(root.querySelector('img')?.getAttribute('src')).toMatch(/icon\/3\.png$/);
});

test('four friends hold a match nowhere, and let in whom they like', () => {
  // The cards are joined so that one pattern covers them all.
  const cards = preview({ gameType: 6, matchLevel: 4 }, { publicSwitch: 1 });
  expect(cards.join()).not.toMatch(/地址|主办|密码/);
});
