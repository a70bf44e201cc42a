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
  await vi.advanceTimersByTimeAsync(30_000);
  expect(shown.isGone ? shown.goneText : null).toBe(goneText);
  leave();
});
