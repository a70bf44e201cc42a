import { KtWsApi } from '../../../api/ws_api.ts';

/** Why a match stays as it is, or an empty text: people have signed up for what it said. */
export async function whyNotChanged(matchId: number): Promise<string> {
  const entries = await KtWsApi.getMatchPlayerList(matchId, 0, 5);
  return entries.length ? '该赛事已经有人报名，不能做该操作' : '';
}
