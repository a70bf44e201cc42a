import { useRef } from 'react';
import { once } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { EntryMode, isYes, MatchLevel, RealAuth } from '../../common/enums.ts';
import { KtEvent, MatchListEvent, MatchScoreBoardDetailsEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { type StackView, useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { errorMessage, userRequest, useUserRequest } from '../../ui/feedback/request.ts';
import { agreesToFee, renewFee } from './entry_fee.ts';
import { toCaptain } from './teammates.ts';

/** The user hasn't signed the declaration of the match yet. */
const unsigned = 0;

/**
 * The way to a match, in the order in which a player can do something about it: the place in its venue or zone, the
 * verified name, what the server says, the signed declaration. Then a single player is in, and a captain names the team.
 */
export function useSignUp(match: MatchDetailsProvider): () => void {
  const id = match.matchId;
  /** Whoever comes back from the declaration goes on, and doesn't read the page anew. */
  const readBefore = useRef<string | null>(null);
  /** Behind the checks that a tap begins, the page may change. */
  const readAtTap = useRef<string | null>(null);
  const enter = useEntered(match, async (view) => {
    const fee = { current: readBefore.current ?? readAtTap.current };
    const renewed = renewFee(match); // beside the checks
    if (!(await isAccepted(view, id)) || !view.isOnTop) return;
    const [{ signature_status }] = await Promise.all([HttpApi.getSignatureStatus(id), renewed]);
    if (!view.isOnTop) return;
    if (signature_status === unsigned) {
      readBefore.current = fee.current;
      void KtRouter.goSignDeclarationPage(id);
      return;
    }
    if (!(await agreesToFee(view, match, fee)) || !view.isOnTop) return;
    readBefore.current = null;
    match.readFee = fee.current;
    if (match.entryMode !== EntryMode.alone) void KtRouter.goLiveTournamentSignUpPage(id);
    else {
      const player = toCaptain(match);
      if ((await signUp(id, [player])) && view.isOnTop) void KtRouter.goSignUpSuccessPage(id, [player]);
    }
  });
  return () => {
    readAtTap.current = match.readFee;
    enter();
  };
}

/** False: the user is in already. The answer got lost, or a teammate was quicker and has signed up another team. */
export async function signUp(matchId: number, members: SingUpTeammateInfo[], teamName?: string): Promise<boolean> {
  const findEntry = async () => (isYes(await HttpApi.getHasSignup(matchId)) ? false : undefined);
  try {
    const isNew = await once(
      `sign-up to ${matchId}`,
      () => KtWsApi.matchSignup(matchId, members, teamName).then(() => true),
      findEntry,
    ).catch(async (failure) => {
      if ((await findEntry().catch(() => undefined)) === undefined) throw failure;
      return false;
    });
    if (!isNew) KtToast.showToast(`您已报名${members.length > 1 ? await partnersIn(matchId).catch(() => '') : ''}`);
    return isNew;
  } finally {
    // After a refusal, too: the match or the user's place in it isn't as it was shown.
    KtEvent.fire(new MatchListEvent());
    KtEvent.fire(new MatchScoreBoardDetailsEvent(matchId));
  }
}

/** With whom the user is in. The form may hold others by now. */
async function partnersIn(matchId: number): Promise<string> {
  const { team_data } = await KtWsApi.getMatchScoreboard(matchId);
  const own = String(read(UserInfoProvider).userId);
  const partners = (team_data?.groups ?? []).filter(({ uid, name }) => uid !== own && name);
  return partners.length ? `，队友：${partners.map(({ name }) => name).join('、')}` : '';
}

/**
 * Goes on with `next` if the match is open to the user. Whoever must do something about it first is led there. It is one
 * request from the tap to the end, so that a second tap begins nothing anew.
 */
export function useEntered(match: MatchDetailsProvider, next: (view: StackView) => unknown): () => void {
  const view = useView();
  const request = useUserRequest();
  return () =>
    void request(async () => {
      if ((await isMember(view, match)) && view.isOnTop && (await hasRealName(view, match)) && view.isOnTop)
        await next(view);
    });
}

/** What the server says before a sign-up. Its refusal is to be read in peace. */
const isAccepted = (view: StackView, matchId: number): Promise<boolean> =>
  userRequest(view, () => KtWsApi.matchSignupCheck(matchId), {
    overlay: false,
    onError(error) {
      const { isOnTop } = view;
      if (isOnTop) KtCustomDialog.text(errorMessage(error), '提示', { confirmText: '知道了', showCancelButton: false });
      return isOnTop;
    },
  });

/** Matches of a zone or a venue are for those who belong to it. */
async function isMember(view: StackView, match: MatchDetailsProvider): Promise<boolean> {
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
  if (view.isOnTop) KtCustomDialog.text(message, title, options);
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

async function hasRealName(view: StackView, match: MatchDetailsProvider): Promise<boolean> {
  const isProved = () => read(UserInfoProvider).realAuth === RealAuth.proved;
  if (!match.needRealAuth || isProved()) return true;
  // A passport may have been accepted without a word to this phone.
  await HttpApi.getUserInfo(view).catch((e) => logger.error('hasRealName e: ', e));
  if (isProved() || !view.isOnTop) return isProved();
  KtNoTitleDialog.show(
    '当前比赛要求参与者必须完成实名认证才能报名。系统检测到您尚未进行实名认证，是否需要前往完成认证以便参与比赛？',
    () => KtRouter.goRealNamePage(),
  );
  return false;
}
