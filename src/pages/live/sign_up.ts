import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { KtEvent, MatchListEvent, MatchScoreBoardDetailsEvent } from '../../common/events.ts';
import type { View } from '../../common/view.ts';
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { ApiError } from '../../net/api_error.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { errorMessage, useUserRequest } from '../../ui/feedback/request.ts';
import { toCaptain } from './teammates.ts';

/**
 * The way to a match, in the order in which a player can do something about it: the verified name, what the server says,
 * the signed declaration. Then a single player is in, and a captain names the team.
 */
export function useSignUp(): () => Promise<void> {
  const view = useView();
  const request = useUserRequest();
  return async () => {
    const match = read(MatchDetailsProvider);
    const id = match.matchId ?? 0;
    if (!mayEnter(view)) return;
    const check = async () => void (await KtWsApi.matchSignupCheck(id));
    if (!(await request(check, { onError: (error) => tellRefusal(view, error) })) || !view.mounted) return;

    await request(async () => {
      const { signature_status } = await HttpApi.getSignatureStatus(id);
      if (!view.mounted) return;
      if (signature_status === 0) void KtRouter.goSignDeclarationPage(view);
      else if (match.entryMode !== 1) void KtRouter.goLiveTournamentSignUpPage(view);
      else {
        const player = toCaptain(match);
        if ((await signUp(id, [player])) && view.mounted) void KtRouter.goSignUpSuccessPage(view, [player]);
      }
    });
  };
}

/** False: the user is in already. The answer to an earlier attempt got lost then, or a teammate was quicker. */
export async function signUp(matchId: number, members: SingUpTeammateInfo[], teamName?: string): Promise<boolean> {
  const isNew = await KtWsApi.matchSignup(matchId, members, teamName).then(
    () => true,
    async (refusal) => {
      const hasSignedUp = await HttpApi.getHasSignup(matchId).catch(() => 0);
      if (hasSignedUp !== 1) throw refusal;
      KtToast.showToast('您已报名');
      return false;
    },
  );
  KtEvent.fire(new MatchListEvent());
  KtEvent.fire(new MatchScoreBoardDetailsEvent());
  return isNew;
}

/** Leads users whose real name isn't verified to where they are, if the match asks for it. */
export function mayEnter(view: View): boolean {
  const { realAuth } = read(UserInfoProvider);
  if (!read(MatchDetailsProvider).needRealAuth || realAuth === 4) return true;
  KtNoTitleDialog.show(
    view,
    '当前比赛要求参与者必须完成实名认证才能报名。系统检测到您尚未进行实名认证，是否需要前往完成认证以便参与比赛？',
    () => {
      if (realAuth === 1) void KtRouter.goInputFacialRecognitionVerifyPage(view);
      else void KtRouter.goFacialRecognitionVerifyPage(view);
    },
  );
  return false;
}

function tellRefusal(view: View, error: ApiError): true {
  KtCustomDialog.show(view, {
    ...KtCustomDialog.text(errorMessage(error), '提示', { confirmText: '知道了' }),
    showCancelButton: false,
  });
  return true;
}
