/*
 * Opens the page of table panels in a real browser and checks it in two ways. The first test
 * clicks a look by its name and compares the words of the panel; the second goes through every
 * look on a small screen and gathers buttons and figures that don't fit. The app is opened once,
 * when the module loads, so all tests share one page and find it as the test before left it. The
 * second test leaves its small size and large letters behind, so a test added after it would start
 * with them.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { button, openApp } from '../../../src/ui/open_app.tsx';
import TablePanels from './table_panels.tsx';

openApp({ pages: { '/main': TablePanels } });
// Only Date is replaced. Timeouts and animation frames stay real, so the page can still render and
// the waiting below can poll.
vi.useFakeTimers({ toFake: ['Date'] }); // the clocks stand still

// Each figure of a panel is another number in its sample, so that none can stand in the place of another.
test.each([
  ['no table yet, fours', '共 七 轮 6 副 等待 第三轮 第 1 副开始 本轮倒计时 80:20 当前座位号: 南区3号位'],
  [
    'no table yet, levels',
    '共七轮 40分钟/过A 则本轮结束 等待 第三轮 第 1 副开始 本轮倒计时 80:20 当前座位号: 127号桌-东位',
  ],
  ['going on soon', '将在 01:30 后 继续比赛'],
  ['real cards, check', '南北方确认成绩 第2轮第3幅 东 南风知意 西 秦淮河畔钓鱼的老陈爱掼蛋 南 阿杰 北 山城棒棒'],
  ['player, before the first deal', '阿杰 2 31 积分排名 6 冠军次数 14 奖圈次数 1205 积分 61% 总胜率 27% 头游率'],
  ['player, seen by an administrator', '阿杰 2 强制站起 31 积分排名'],
  ['player, seen by an administrator in a deal', '阿杰 2 31 积分排名'],
  [
    'settled, fours, lost',
    '12 队 金陵掼蛋俱乐部第一代表队 升级数: +0 南风知意 东区3号位 秦淮河畔钓鱼的老陈爱掼蛋 西 - VS - 108 队 飞龙队 升级数: +2 阿杰 南 山城棒棒 北 等待剩余 19 桌完成比赛后开始下一副牌 第 二 轮第 3 副',
  ],
  [
    'settled, points',
    '积分: +2 南风知意 秦淮河畔钓鱼的老陈爱掼蛋 - VS - 积分: -2 阿杰 山城棒棒 下一副牌即将开始 第 3 副',
  ],
  [
    'round, pairs',
    '- 12队 - 金陵掼蛋俱乐部第一代表队 东区3号位 南风知意 西 秦淮河畔钓鱼的老陈爱掼蛋 等待 第二轮 结束 共 七 轮 6 副 第 二 轮成绩,当前排名: 4 查看排名 场分 11.5 平均得分率 58.33% 胜负 胜 升级数 8 副次升级 1副 0 2副 1 3副 2 4副 3 5副 0 还有 5 桌未结束',
  ],
  [
    'round, fours',
    '- 12队 - 金陵掼蛋俱乐部第一代表队 南风知意 秦淮河畔钓鱼的老陈爱掼蛋 老陈 欧阳修远 第 三 轮开赛准备 03:05 共 七 轮 6 副 第 二 轮成绩,当前排名: 4 查看排名 级差分 4.25 胜负 胜 升级数 8 副次升级 开闭室 开室 闭室 1副 0 1 2副 1 2 3副 2 3 4副 3 0 5副 0 1 已编排好桌次，请移位到 南区7号位 参加下一轮比赛',
  ],
  [
    'round, knockout',
    '南风知意 等待 第二轮 结束 共 七 轮 6 副 第 二 轮成绩,当前排名: 4 查看排名 积分 2.0 级差分 4.25 胜负 胜 升级数 8 副次升级 1副 0 2副 1 3副 2 4副 3 5副 0 本轮 64 人参加比赛，32人晋级，还有 5 桌未结束',
  ],
  [
    'match, pairs',
    '- 12队 - 金陵掼蛋俱乐部第一代表队 南风知意 秦淮河畔钓鱼的老陈爱掼蛋 比赛结束，共 七 轮 6 副 总轮成绩单，当前排名：3 查看排名 总场分: 24 总平均得分率: 58.33% 总胜轮数: 2 总升级数: 15 轮数 方位 场分 平均得分率 胜负 升级数 1副 2副 3副 4副 5副 6副 第一轮 东西 12.5 58.33% 胜 7 0 1 2 3 0 1 第二轮 南北 11.5 58.33% 胜 8 0 1 2 3 0 -',
  ],
  [
    'match, levels',
    '- 12队 - 金陵掼蛋俱乐部第一代表队 南风知意 秦淮河畔钓鱼的老陈爱掼蛋 比赛结束，共 七 轮 总轮成绩单，当前排名：3 查看排名 总积分: 4 总级差分: 8.5 总胜轮数: 2 总升级数: 15 轮数 积分 级差分 胜负 最终级数 升级数 1副 2副 3副 4副 5副 6副 第一轮 2 4.25 胜 9 7 0 1 2 3 0 1',
  ],
  [
    'competition, 4 deals',
    '比赛结束，共 4 副 选手 积分 第 1 副 第 2 副 第 3 副 第 4 副 南风知意 +7 +1 +2 +3 +1 山城棒棒 -1 -1 -2 +3 -1',
  ],
  [
    'competition, pairs',
    '比赛结束，共 5 副 选手 升级数 最终级数 第 1 副 第 2 副 第 3 副 第 4 副 第 5 副 南风知意 秦淮河畔钓鱼的老陈爱掼蛋 6 8 1 0 3 0 2',
  ],
  [
    'ranking, pairs',
    '当前比赛排名 名次 队员 总场分 平均得分率 总胜轮数 总平轮数 总升级数 1 阿杰 秦淮河畔钓鱼的老陈爱掼蛋 24.0 58.33% 2 1 15',
  ],
  [
    'ranking, fours',
    '当前比赛排名 名次 队伍号 队名 总级差分 总胜轮数 总平轮数 总升级数 总对手分 1 9队 飞龙队 8.5 2 1 15 5.5',
  ],
  [
    'board, levels',
    '2026 全国大众掼蛋公开赛华东赛区城市选拔赛 赛事排名 第二轮 第3副 赛制 复式双人瑞士移位赛 比赛总轮次 共七轮 00:30:34 (40分钟 / 不限副数 / 过A则本轮结束) 参赛人数 128 人 / 64 队 下次休息 未设休息 完成比赛：11 桌 | 比赛中：20 桌 | 轮空：1 队',
  ],
  [
    'board, pairs',
    '2026 全国大众掼蛋公开赛华东赛区城市选拔赛 赛事排名 第二轮 赛制 复式双人瑞士移位赛 比赛总轮次 共七轮，6副牌/轮 第 3 副 参赛人数 128 人 / 64 队 下次休息 01:02:05',
  ],
])('each figure stands in its place: %s', async (look, words) => {
  // The name has to equal a key of the looks table exactly, since those keys are the texts of the
  // buttons.
  await button(look).click();
  // A function, so that each try looks the panel up afresh. If there is none yet, reading
  // innerText throws and waitFor tries again. Runs of white space, line breaks between cells
  // included, shrink to one blank before the comparison, and toContain lets a row state just a
  // part of the panel.
  const panel = () => document.querySelector<HTMLElement>('[data-panel]')!;
  // biome-ignore lint/performance/useDomNodeTextContent: it would run the words of neighbours together
  await vi.waitFor(() => expect(panel().innerText.replace(/\s+/g, ' ')).toContain(words));
});

/** Outside of the screen, or of a box that cuts it off, where nothing scrolls: no finger gets there. */
const isOutOfReach = (button: Element, screen: Element) => {
  // The area that must be visible: at first the button itself, later perhaps a box that scrolls
  // it. All rectangles are relative to the viewport, so they compare directly.
  let seen = button.getBoundingClientRect();
  // Climbs from the parent up to and including the screen, as contains is also true for the
  // element itself.
  for (let box = button.parentElement!; screen.contains(box); box = box.parentElement!) {
    const { overflow } = getComputedStyle(box);
    // A box that lets its content overflow cuts nothing off, wherever the button lies.
    if (overflow === 'visible') continue;
    const { left, top, right, bottom } = box.getBoundingClientRect();
    // A scrolling box can bring the button into view, so from here on the box has to be in reach
    // instead. A button at 400 in a scrolling box from 0 to 300 passes on a screen 320 high; in a
    // box that hides its overflow it fails. The test also matches two-part values such as "hidden
    // auto".
    if (/auto|scroll/.test(overflow)) seen = box.getBoundingClientRect();
    else if (seen.left < left || seen.top < top || seen.right > right || seen.bottom > bottom) return true;
  }
  return false;
};
/**
 * Counts only texts made wholly of digits and signs, such as "58.33%" or "03:05"; names may be
 * shortened, but a shortened number would read as another number.
 */
const isCutFigure = ({ textContent, scrollWidth, clientWidth }: Element) =>
  /^[\d:.+%-]+$/.test(textContent) && scrollWidth > clientWidth;

test('on a small phone with large letters, all buttons of a panel are in reach, and all figures whole', () => {
  // CSS modules add to the class name, so it is matched by the part that stays.
  const screen = document.querySelector<HTMLElement>('[class*=_table_]')!;
  Object.assign(screen.style, { width: '568px', height: '320px' });
  document.documentElement.style.setProperty('--text-scale', '1.3');
  const looks = [...document.querySelectorAll<HTMLElement>('nav button')];
  // Collects the misfits of all looks before anything is asserted, so one run names them all.
  const lost = looks.flatMap((look) => {
    // Makes React commit the new panel before the next line; otherwise the old one could be
    // measured.
    flushSync(() => look.click());
    // Jumps to the end of each transition, so that final positions are measured. An endless
    // animation would make finish() throw.
    for (const animation of document.getAnimations()) animation.finish();
    const buttons = [...screen.querySelectorAll('button')].filter((button) => isOutOfReach(button, screen));
    const figures = [...screen.querySelectorAll('span')].filter(isCutFigure);
    return [...buttons, ...figures].map((one) => `${look.textContent}: ${one.ariaLabel ?? one.textContent}`);
  });
  // Without looks the list of misfits would be empty too and the test would pass for nothing.
  expect(looks.length).toBeGreaterThan(50);
  expect(lost).toEqual([]);
});
