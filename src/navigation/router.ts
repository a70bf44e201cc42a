import { DetailPageSourceType, InformationType, RealAuth } from '../common/enums.ts';
import { screenOrientation } from '../common/orientation.ts';
import { KtLocalStorage } from '../common/store.ts';
import type { View } from '../common/view.ts';
import type { ShareWebPageData } from '../models/content.ts';
import type { Game } from '../models/hands.ts';
import type { MatchLiveListItemData } from '../models/match.ts';
import type { HandRecordDataV2 } from '../models/match_log.ts';
import type { MatchLogRankData } from '../models/rankings.ts';
import type { CountryInfo } from '../models/region.ts';
import type { SingUpTeammateInfo } from '../models/signup.ts';
import type { HonorList, UserMatchRecordData } from '../models/users.ts';
import { platform } from '../platform/index.ts';
import { UserAuthInfo, UserInfoProvider } from '../state/account.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../state/circles.ts';
import type { SavedMatch } from '../state/create_match/prefill.ts';
import { read } from '../state/holder.ts';
import { MatchRecordProvider } from '../state/records.ts';
import type { VipPrerogativeItemData } from '../state/vip.ts';
import type { StackView } from './hooks.ts';
import {
  type Extra,
  type InputVcodeParam,
  type Path,
  type PictureCropperInfo,
  routes,
  type SetNewPasswdParam,
} from './routes.ts';
import { stack } from './stack.ts';

/** Opens a page, or the login where one is needed; what it answers is the page's result. */
function open(path: Path, extra?: unknown, { replace = false } = {}): Promise<unknown> {
  const page =
    routes[path].authRedirect && read(UserAuthInfo).isNotLogin
      ? ({ kind: 'page', path: '/login' } as const)
      : ({ kind: 'page', path, extra } as const);
  return (replace ? stack.replaceTopPage(page) : stack.push(page)).result;
}

type Rest<P extends Path> = undefined extends Extra<P> ? [extra?: Extra<P>] : [extra: Extra<P>];
type PlainPath = { [P in Path]: undefined extends Extra<P> ? P : never }[Path];

const push = <P extends Path>(_view: View, path: P, ...[extra]: Rest<P>) => open(path, extra);
const pushReplacement = <P extends Path>(_view: View, path: P, ...[extra]: Rest<P>) =>
  open(path, extra, { replace: true });

/** A page that is opened without telling it anything. */
const page = (path: PlainPath) => (_view: View) => open(path);
/** A page about one match, venue, zone or message. */
const about =
  <P extends Path>(path: P) =>
  (_view: View, subject: Extra<P>) =>
    open(path, subject);
/** Opened without being told anything, above the others or in the place of the top one. */
const pushOrReplace =
  (path: PlainPath) =>
  (_view: View, { replace = false } = {}) =>
    open(path, undefined, { replace });

const contains = (path: Path) => stack.pages.some((entry) => entry.path === path);
const isTopPage = (path: Path) => stack.topPage?.path === path;

/** Closes pages until the path is on top, or only one is left. */
function backTo(path: Path): void {
  while (!isTopPage(path) && stack.popPage());
}

function backToRoot(): void {
  while (stack.pop());
  dropFocus();
}

/** Hides the soft keyboard. */
function dropFocus(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}

/**
 * Every way of moving between pages. Each takes the view that asks for it, which may be gone by then or on the way; what
 * opens a page answers its result.
 */
export const KtRouter = {
  push,
  pushReplacement,

  /** From a dialog: closes that dialog. From a page: closes what lies on top, and never the last page. */
  pop(view: StackView, result?: unknown): void {
    if (view.entry.kind === 'page') stack.pop(result);
    else view.entry.close(result);
    dropFocus();
  },
  canPop: () => stack.pages.length > 1,
  containsCommunityDetailPage: () => contains('/community-detail-page'),
  containsUnionDetailPage: () => contains('/union-detail-page'),

  // Pages that are simply opened
  goNoNetworkPage: page('/no-network-page'),
  goLiveTournamentPage: page('/live-tournament-page'),
  goJoinCommunityPage: page('/join-community-page'),
  goCreateCommunityPage: page('/create-community-page'),
  goForgetPasswdPage: page('/forget-passwd'),
  goRegisterPage: page('/register-page'),
  goFacialRecognitionVerifyPage: page('/facial-recognition-verify-page'),
  goVideoTeachPage: page('/video-teach-page'),
  goHighlightReviewsPage: page('/highlight_reviews_page'),
  goAllRankListPage: page('/all-rank-list-page'),
  goRankExplainPage: page('/rank_explain_page'),
  goMatchWonderfulFreezeListPage: page('/match-wonderful-freeze-list-page'),
  goAllDevicesPage: page('/all-devices-page'),
  goChangePasswordPage: page('/change-password-page'),
  goChangePhoneNumberPage: page('/change-phone-number-page'),
  goChangeNicknamePage: page('/change-nickname-page'),
  goChangeIntroPage: page('/change-intro-page'),
  goMatchRecordCollectPage: page('/match-record-collection-page'),
  goDevlopmentModePage: page('/devlopment-mode-page'),
  goCancelAccountPage: page('/cancel-account-page'),
  goTeammateManagementPage: page('/teammate-management-page'),
  goAddTeammatePage: page('/add-teammate-page'),
  goVipGainExperiencePointsPage: page('/vip-gain-experience-points-page'),
  goVipMyExperiencePointsPage: page('/vipmy-experience-points-page'),
  goVipIntroPage: page('/vip-intro-page'),
  goBasicInfoPage: page('/basic-info-page'),
  goCreateMatchPreviewPage: page('/create-match-preview-page'),
  goCreateCommunityAgreementPage: page('/create-community-agreement-page'),
  goCustomerServicePage: page('/customer-service-page'),
  goMatchRecordPage: page('/match-record-page'),
  goMessageCentralPagePage: page('/message-central-page'),

  // Pages that are told something, or answer something
  goCountryCodePage: (_view: View) => open('/country-code-page') as Promise<CountryInfo | undefined>,
  /** Answers the text of the code. */
  goQrcodeScannerPage: (_view: View) => open('/qrcode-scanner-page') as Promise<string | undefined>,
  /** Answers what was cut out, as a JPEG. */
  goPictureCropperPage: (view: View, info: PictureCropperInfo) =>
    push(view, '/picture-cropper', info) as Promise<PictureCropperInfo['bytes'] | undefined>,
  goInputVcodePage: (view: View, param: InputVcodeParam) => push(view, '/input-vcode', param),
  goMessageGroupPage: (view: View, group: number) => push(view, '/message-group-page', group),
  goSetNewPhoneNumPage: (view: View, code: string) => push(view, '/set-new-phone-num-page', code),
  goSetNewPasswordPage: (view: View, code: string) => push(view, '/set_new_password_page', code),
  goWebPage: (view: View, url: string, { shareWebPageData = null as ShareWebPageData | null } = {}) =>
    push(view, '/web-page', { url, shareWebPageData }),
  goCardBagPage: (view: View, { selectIndex = 0 } = {}) => push(view, '/card-bag-page', selectIndex),
  goInformationListPage: (view: View) => push(view, '/information-list-page', InformationType.hotInfomation),
  goInformationTagListPage: (view: View, tag: string) =>
    push(view, '/information-tag-list-page', { type: InformationType.hotInfomation, tag }),
  goPersonRankDetailPage: (view: View, userId: number, { priorityShowRealName = false } = {}) =>
    push(view, '/person-rank-detail-page', { userId, priorityShowRealName }),
  goGdGameReplayPage: (view: View, data: Game, isShowRealName: boolean) =>
    push(view, '/game-view-gd-replay', { data, isShowRealName }),
  goHonorWallPage: (view: View, honorList: HonorList[], userName: string) =>
    push(view, '/honor-wall-page', { honorList, userName }),
  goMatchRankPage: (view: View, match: UserMatchRecordData) => push(view, '/match_rank_page', match),
  goOnlineVipLevelMatchPage: (view: View, level?: number) => push(view, '/online-vip-level-match-page', level),
  goVipAllPrerogativePage: (view: View, level: number) => push(view, '/vip-all-prerogative-page', level),
  goVipPrerogativeDetailPage: (view: View, prerogative: VipPrerogativeItemData) =>
    push(view, '/vip-prerogative-detail-page', prerogative),
  goMatchRecordMoreListPage: (view: View, ids: number[]) => push(view, '/match-record-more-list-page', ids),
  goMatchCardBagPage: (view: View, matchLevel: number, targetId: number) =>
    push(view, '/match-card-bag-page', { targetId, matchLevel }),
  goCommunityMatchInvitationPage: (view: View, communityId: number, matchId: number) =>
    push(view, '/community-match-invitation-page', { communityId, matchId }),
  goUnionMatchInvitationPage: (view: View, matchId: number, unionId: number) =>
    push(view, '/union-match-invitation-page', { unionId, matchId }),
  goMatchManageDetailPage: (view: View, creatorId: number, creatorType: number, matchType: number) =>
    push(view, '/match-manage-detail-page', { creatorType, creatorId, matchType }),
  goMatchCreatePage: (view: View, creatorId: number, matchLevel: number, { isTest = false } = {}) =>
    push(view, '/match-create-page', { creatorId, matchLevel, isTest }),

  // Pages of one match
  goLiveTournamentSignUpPage: about('/live-tournament-sign-up-page'),
  goSignDeclarationPage: about('/sign-declaration-page'),
  goLiveTournamentSignInPage: (view: View, matchId: number, { userId }: { userId?: number } = {}) =>
    push(view, '/live-tournament-sign-in-page', { matchId, userId }),
  goLiveTournamentRoundPage: (view: View, matchId: number, teamId: number) =>
    push(view, '/live-tournament-round-page', { matchId, teamId }),
  goJudgeManagementPage: about('/judge-management-page'),
  goJudgeSignInPage: about('/judge-team-management-page'),
  goJudgeMatchManagementPage: about('/judge-match-management-page'),
  goJudgeSettlementPage: about('/judge-settlement-page'),
  goJudgeAbnormalEventPage: about('/judge-abnormal-event-page'),
  goJudgeRankingPage: about('/judge-ranking-page'),
  goJudgeBroadCastMessagePage: about('/judge-broadcast-message-page'),
  goJudgeScreenCastingPage: about('/judge-screen-casting-page'),
  goJudgeAddRefereePage: about('/judge-add-referee-page'),
  goJudgeNewRefereePage: about('/judge-new-judge-page'),

  // Pages of one venue
  goCommunityManagePage: about('/community-manage-page'),
  goCommunityManageMemberPage: about('/community-manage-member-page'),
  goCommunityAddManagePage: about('/community-add-manage-page'),
  goCommunityBusinessCardPage: about('/community-business-card-page'),
  goSubmitCreateCommunityPage: about('/submit-edit-community-page'),
  /** Looks for a zone that the venue could join. */
  goJoinUnionPage: about('/join-union-page'),
  goCommunityMemberAuditPage: (view: View, communityId: number, { replace = false } = {}) =>
    (replace ? pushReplacement : push)(view, '/community-mumber-audit-page', communityId),

  // Pages of one zone
  goUnionManagePage: about('/union-manage-page'),
  goUnionManageManagerPage: about('/union-manage-manager-page'),
  goUnionBusinessCardPage: about('/union-business-card-page'),
  goEditUnionPage: about('/edit-union-page'),
  goSubCommunityPage: about('/sub-community-page'),
  goCommunityAssetsManagePage: (view: View, unionId: number, { isFromMessageCenter = false, replace = false } = {}) =>
    (replace ? pushReplacement : push)(view, '/community-assets-manage-page', { unionId, isFromMessageCenter }),

  // Pages of one message
  goMessageDetailPage: about('/message-detail-page'),
  goJoinVerificationCommunityPage: about('/join-verification-community-page'),
  goJoinVerificationUnionPage: about('/join-verification-union-page'),
  goMatchInvitationMessagePage: about('/match-invitation-message-page'),
  goInvitationToUnionAdminPage: about('/invitation-to-union-admin-page'),
  goMatchRewardDistributionPage: about('/match-reward-distribution-page'),

  // Pages that may take the place of the top one
  goSetNewPasswdPage: (view: View, param: SetNewPasswdParam) => pushReplacement(view, '/set-new-passwd', param),
  goFacialRecognitionVerifySuccessPage: (view: View) =>
    pushReplacement(view, '/facial-recognition-verify-success-page'),
  goWaitForReviewPage: (view: View) => pushReplacement(view, '/wait-for-review-page'),
  goLoginPage: (view: View, { replace = true } = {}) => pushOrReplace('/login')(view, { replace }),
  goGdGamePage: (view: View, matchId: number, { replace = false } = {}) =>
    (replace ? pushReplacement : push)(view, '/game-view-gd', matchId),
  goInputFacialRecognitionVerifyPage: pushOrReplace('/input-facial-recognition-verify-page'),
  goSignUpSuccessPage: (view: View, matchId: number, members: SingUpTeammateInfo[], { replace = false } = {}) =>
    (replace ? pushReplacement : push)(view, '/sign-up-success-page', { matchId, members }),
  goVideoDetailPage: (view: View, videoId: number) =>
    (isTopPage('/video-detail-page') ? pushReplacement : push)(view, '/video-detail-page', videoId),

  // Back to a page that is open
  backToLaunchPage: (_view: View) => backTo('/'),
  backToMainPage: (_view: View) => backTo('/main'),
  backToChangePhoneNumberPage: (_view: View) => backTo('/change-phone-number-page'),
  backToMatchManagePage: (_view: View) => backTo('/match-manage-page'),
  goMainPage(view: View): void {
    backToRoot();
    if (!isTopPage('/main')) void pushReplacement(view, '/main');
  },
  /** Wherever a proved name is asked for: to the form, or to what has become of the last attempt. */
  goRealNamePage(view: View): void {
    const isNew = (read(UserInfoProvider).realAuth ?? RealAuth.none) === RealAuth.none;
    void (isNew ? KtRouter.goInputFacialRecognitionVerifyPage(view) : KtRouter.goFacialRecognitionVerifyPage(view));
  },
  goSettingPage(view: View): void {
    if (contains('/setting-page')) backTo('/setting-page');
    else void push(view, '/setting-page');
  },
  goCommunityDetailPage(_view: View, communityId: number): void {
    openOnce('/community-detail-page', communityId, () => read(CommunityDetailsProvider, communityId).clearAll());
  },
  /** On behalf of a venue, where it could join the zone. */
  goUnionDetailPage(_view: View, unionId: number, { communityId }: { communityId?: number } = {}): void {
    const clear = () => read(UnionDetailsProvider, unionId).clearAll(communityId);
    openOnce('/union-detail-page', { unionId, communityId }, clear);
  },
  goLiveTournamentDetailsPage: (
    view: View,
    matchId: number,
    { detailPageSourceType }: { detailPageSourceType?: DetailPageSourceType } = {},
  ) => push(view, '/live-tournament-details-page', { matchId, source: detailPageSourceType }),
  /** How a match of the user's log ended. */
  goMatchRecordTeamRankPage(view: View, match: HandRecordDataV2): void {
    read(MatchRecordProvider).initHandRecordDataV2(match);
    void push(view, '/match-record-team-rank-page');
  },
  /** What a team of that match has played. */
  goMatchRecordDetailPage(view: View, team: MatchLogRankData): void {
    read(MatchRecordProvider).initMatchLogRankData(team);
    void push(view, '/match-record-detail-page');
  },
  /** Opens the form for a new match, for one that is to be changed, or for one after a template. */
  async goCreateMatchFirstPage(
    view: View,
    creatorId: number,
    gameType: number,
    matchLevel: number,
    matchType: number,
    from: { edit?: SavedMatch; template?: SavedMatch } = {},
  ): Promise<void> {
    const { openDraft } = await import('../state/create_match/opening.ts');
    const isReady = await openDraft({ matchLevel, creatorId, matchType, gameType }, from);
    if (isReady && view.mounted) void push(view, '/create-match-index-page');
  },
  goCreateMatchSuccessPage(view: View, match: MatchLiveListItemData): void {
    backToFirstOf(
      '/match-manage-detail-page',
      '/match-manage-page',
      '/community-manage-page',
      '/union-manage-page',
      '/community-detail-page',
      '/union-detail-page',
      '/main',
    );
    const detailPageSourceType = DetailPageSourceType.createOrModified;
    void KtRouter.goLiveTournamentDetailsPage(view, match.id ?? 0, { detailPageSourceType });
  },
  goMatchTemplateListPage(view: View, creatorId: number, matchLevel: number): void {
    if (contains('/match-template-page')) {
      backTo('/match-template-page');
      return;
    }
    backToFirstOf('/community-detail-page', '/union-detail-page');
    void push(view, '/match-template-page', { creatorId, matchLevel });
  },
  goMatchManagePage(view: View, creatorId: number, creatorType: number): void {
    backToFirstOf(
      '/match-manage-page',
      '/community-manage-page',
      '/union-manage-page',
      '/community-detail-page',
      '/union-detail-page',
    );
    void push(view, '/match-manage-page', { creatorType, creatorId });
  },

  /** Brings a user who was logged out to the login page, in the way of logging in that was used last. */
  async logOut(view: View): Promise<void> {
    const mode = await KtLocalStorage.getLastLoginMode();
    void screenOrientation.turn('portrait');
    void platform.screen.systemBars('edgeToEdge');
    backTo('/main');
    void push(view, '/login', mode ?? undefined);
  },
};

/** Such a page is open once at most: it is gone back to, and gives way to a new one if it is about something else. */
function openOnce<P extends Path>(path: P, extra: Extra<P>, clear: () => void): void {
  const isOpen = contains(path);
  if (isOpen) backTo(path);
  if (isOpen && JSON.stringify(stack.topPage?.extra) === JSON.stringify(extra)) return;
  clear();
  void open(path, extra, { replace: isOpen });
}

function backToFirstOf(...paths: Path[]): void {
  const found = paths.find(contains);
  if (found) backTo(found);
}
