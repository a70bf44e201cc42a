import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';

type Person = { tel: string | null; mname: string | null; mnick: string | null; micon: string | null };

/** Somebody as a member of a team, by the name that the match shows. */
export const toTeammate = (
  match: MatchDetailsProvider,
  uid: number | null,
  { tel, mname, mnick, micon }: Person,
): SingUpTeammateInfo => ({
  uid: uid ?? 0,
  phone: tel ?? '--',
  name: (match.isShowRealName ? mname : mnick) ?? '--',
  icon: micon,
  isCaptain: false,
});

/** The user, who signs a team up or enters alone. */
export function toCaptain(match: MatchDetailsProvider): SingUpTeammateInfo {
  const user = read(UserInfoProvider);
  return { ...toTeammate(match, user.userId, user), isCaptain: true };
}

export const notVerified = '该比赛需实名参赛，该用户未实名';
