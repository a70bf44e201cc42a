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
import { errorMessage, useUserRequest } from '../../ui/feedback/request.ts';

/**
 * The way to a match, in the order in which a player can do something about it: the verified name, what the server says,
 * the signed declaration. Then a single player is in, and a captain names the team.
 */
export function useSignUp(): () => Promise<void> {
  const view = useView();
  const request = useUserRequest();
  return async () => {
    const { matchId, entryMode } = read(MatchDetailsProvider);
    const id = matchId ?? 0;
    if (!mayEnter(view)) return;
    const check = async () => void (await KtWsApi.matchSignupCheck(id));
    if (!(await request(check, { onError: (error) => tellRefusal(view, error) })) || !view.mounted) return;

    await request(async () => {
      const { signature_status } = await HttpApi.getSignatureStatus(id);
      if (!view.mounted) return;
      if (signature_status === 0) void KtRouter.goSignDeclarationPage(view);
      else if (entryMode !== 1) void KtRouter.goLiveTournamentSignUpPage(view);
      else {
        const player = singlePlayer();
        // Also after a failure: perhaps only the answer was lost.
        const showStatus = () => KtEvent.fire(new MatchScoreBoardDetailsEvent());
        await KtWsApi.matchSignup(id, [player]).finally(showStatus);
        KtEvent.fire(new MatchListEvent());
        if (view.mounted) void KtRouter.goSignUpSuccessPage(view, [player]);
      }
    });
  };
}

function singlePlayer(): SingUpTeammateInfo {
  const { userId, tel, mnick, mname, micon } = read(UserInfoProvider);
  const name = read(MatchDetailsProvider).isShowRealName ? mname : mnick;
  return { uid: userId ?? 0, phone: tel ?? '--', name: name ?? '--', icon: micon, isCaptain: true };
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
