import { once } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { EntryMode, isYes, MatchLevel, RealAuth } from '../../common/enums.ts';
import { KtEvent, MatchListEvent, MatchScoreBoardDetailsEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import type { View } from '../../common/view.ts';
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { ApiError } from '../../net/api_error.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { errorMessage, useUserRequest } from '../../ui/feedback/request.ts';
import { toCaptain } from './teammates.ts';

/** The user hasn't signed the declaration of the match yet. */
const unsigned = 0;

/**
 * The way to a match, in the order in which a player can do something about it: the place in its venue or zone, the
 * verified name, what the server says, the signed declaration. Then a single player is in, and a captain names the team.
 */
export function useSignUp(match: MatchDetailsProvider): () => Promise<void> {
  const view = useView();
  const request = useUserRequest();
  const mayEnter = useMayEnter(match);
  return async () => {
    const id = match.matchId;
    if (!(await mayEnter())) return;
    const check = async () => void (await KtWsApi.matchSignupCheck(id));
    if (!(await request(check, { onError: (error) => tellRefusal(error) })) || !view.mounted) return;

    await request(async () => {
      const { signature_status } = await HttpApi.getSignatureStatus(id);
      if (!view.mounted) return;
      if (signature_status === unsigned) void KtRouter.goSignDeclarationPage(id);
      else if (match.entryMode !== EntryMode.alone) void KtRouter.goLiveTournamentSignUpPage(id);
      else {
        const player = toCaptain(match);
        if ((await signUp(id, [player])) && view.mounted) void KtRouter.goSignUpSuccessPage(id, [player]);
      }
    });
  };
}

/** False: the user is in, though the answer got lost. Perhaps a teammate was quicker, and has signed up another team. */
export async function signUp(matchId: number, members: SingUpTeammateInfo[], teamName?: string): Promise<boolean> {
  const isNew = await once(
    `sign-up to ${matchId}`,
    () => KtWsApi.matchSignup(matchId, members, teamName).then(() => true),
    async () => (isYes(await HttpApi.getHasSignup(matchId)) ? false : undefined),
  );
  if (!isNew) KtToast.showToast('您已报名');
  KtEvent.fire(new MatchListEvent());
  KtEvent.fire(new MatchScoreBoardDetailsEvent(matchId));
  return isNew;
}

/** Asks whether the match is open to the user. Whoever must do something about it first is led there. */
export function useMayEnter(match: MatchDetailsProvider): () => Promise<boolean> {
  const view = useView();
  const request = useUserRequest();
  return async () => {
    let mayEnter = false;
    await request(async () => {
      mayEnter = (await isMember(view, match)) && view.mounted && (await hasRealName(view, match));
    });
    return mayEnter;
  };
}

/** Matches of a zone or a venue are for those who belong to it. */
async function isMember(view: View, match: MatchDetailsProvider): Promise<boolean> {
  const circle = circleOf(match);
  if (!circle) return true;
  try {
    if ((await circle.ask()).role) return true;
  } catch (e) {
    logger.error('isMember e: ', e);
    KtToast.showToast(errorMessage(undefined));
  }
  const { title, message, open } = circle;
  const options = { confirmText: '去加入', onConfirm: open };
  if (view.mounted) KtCustomDialog.text(message, title, options);
  return false;
}

function circleOf({ matchLevel, unionId, communityId }: MatchDetailsProvider) {
  if (matchLevel === MatchLevel.union)
    return {
      ask: () => HttpApi.getUnionDetail(unionId ?? 0),
      title: '请加入赛区',
      message: '您还未加入该赛区，请以赛馆管理员加入后报名参赛！',
      open: () => KtRouter.goUnionDetailPage(unionId ?? 0),
    };
  if (matchLevel === MatchLevel.community)
    return {
      ask: () => HttpApi.getCommunityDetail(communityId ?? 0),
      title: '请加入赛馆',
      message: '您还未加入该赛馆，请加入后报名参赛！',
      open: () => KtRouter.goCommunityDetailPage(communityId ?? 0),
    };
}

async function hasRealName(view: View, match: MatchDetailsProvider): Promise<boolean> {
  const isProved = () => read(UserInfoProvider).realAuth === RealAuth.proved;
  if (!match.needRealAuth || isProved()) return true;
  // A passport may have been accepted without a word to this phone.
  await HttpApi.getUserInfo(view).catch((e) => logger.error('hasRealName e: ', e));
  if (isProved() || !view.mounted) return isProved();
  KtNoTitleDialog.show(
    '当前比赛要求参与者必须完成实名认证才能报名。系统检测到您尚未进行实名认证，是否需要前往完成认证以便参与比赛？',
    () => KtRouter.goRealNamePage(),
  );
  return false;
}

function tellRefusal(error: ApiError): true {
  KtCustomDialog.text(errorMessage(error), '提示', { confirmText: '知道了', showCancelButton: false });
  return true;
}
