/*
 * Plays a hall that answers, refuses or can't be reached, and checks when a shown match counts as
 * gone. Only `KtWsManager.send` is mocked, so a refusal runs through `askAbout`, which starts
 * `lookAgain` without waiting for it; faked timers then carry that through its pauses.
 */
import { expect, test, vi } from 'vitest';
import { ApiError, LostAnswerError } from '../net/api_error.ts';
import { read } from '../state/holder.ts';
import { MatchDetailsProvider } from '../state/match.ts';
import { KtWsApi } from './ws_api.ts';
import { KtWsManager } from './ws_manager.ts';

vi.useFakeTimers();

const busy = new ApiError(-7, '系统繁忙');
const gone = new ApiError(-4404, '比赛已撤销');
const lost = new LostAnswerError('网络异常');
const match = { match: {}, detail: {} };

// The scoreboard takes the first entry, `lookAgain` at most the next two. In busy, lost, busy the
// lost answer is no refusal and ends the loop, so the third entry is not used.
test.each<[string, what: (Error | object)[], goneText: string | null]>([
  ['refuses three times', [gone, gone, gone], '比赛已撤销'],
  ['is busy for a moment', [busy, busy, match], null],
  ['is busy, and then out of reach', [busy, lost, busy], null],
  ['answers, and refuses again', [busy, match, busy, busy], null],
  ['says with the code for it that the match is gone', [new ApiError(-1030, '')], '该赛事不存在或已取消'],
  ['is out of reach', [lost, lost, lost, lost], null],
])('a hall that %s', async (_, answers, goneText) => {
  const details = [...answers];
  vi.spyOn(KtWsManager, 'send').mockImplementation(async () => {
    const answer = details.shift() ?? match;
    if (answer instanceof Error) throw answer;
    return answer as never;
  });
  const shown = read(MatchDetailsProvider, 5);
  const leave = shown.listen(() => {});
  await KtWsApi.getMatchScoreboard(5).catch(() => {});
  // Each pause is at most 10 s times 1.2, so both are over within 24 s.
  await vi.advanceTimersByTimeAsync(30_000);
  expect(shown.isGone ? shown.goneText : null).toBe(goneText);
  leave();
});

test('a hall that still tells the score has not called the match off, however often it refuses the details', async () => {
  vi.spyOn(KtWsManager, 'send').mockImplementation(async (cmd) => {
    if (cmd === 'get_match_detail') throw busy;
    return { scoreboard: {} } as never;
  });
  const shown = read(MatchDetailsProvider, 6);
  const leave = shown.listen(() => {});
  // Each score that arrives deletes the doubt raised by the refusal just before it. `lookAgain`
  // wakes after 8 to 12 s, finds another symbol or none, and stops without asking.
  for (let second = 0; second < 60; second += 5) {
    await KtWsApi.getMatchDetail(6).catch(() => {});
    await KtWsApi.getMatchScoreboard(6);
    await vi.advanceTimersByTimeAsync(5000);
    expect(shown.isGone).toBe(false);
  }
  leave();
});
