import { DetailPageSourceType, InformationType, RealAuth } from '../common/enums.ts';
import { screenOrientation } from '../common/orientation.ts';
import { KtLocalStorage } from '../common/store.ts';
import type { ShareWebPageData } from '../models/content.ts';
import type { Game } from '../models/hands.ts';
import type { MatchLiveListItemData } from '../models/match.ts';
import type { HandRecordDataV2 } from '../models/match_log.ts';
import type { MatchLogRankData } from '../models/rankings.ts';
import type { CountryInfo } from '../models/region.ts';
import type { SingUpTeammateInfo } from '../models/signup.ts';
import type { HonorList } from '../models/users.ts';
import { platform } from '../platform/index.ts';
import { UserAuthInfo, UserInfoProvider } from '../state/account.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../state/circles.ts';
import type { SavedMatch } from '../state/create_match/prefill.ts';
import { read } from '../state/holder.ts';
import { MatchRecordProvider } from '../state/records.ts';
import type { StackView } from './hooks.ts';
import { codeOfTap } from './reopening.ts';
import { type Extra, type Path, type PictureCropperInfo, routes, type SetNewPasswdParam } from './routes.ts';
import { type Entry, stack } from './stack.ts';

/** Opens a page, or the login where one is needed; what it answers is the page's result. */
function open<P extends Path>(path: P, extra: Extra<P>, { replace = false } = {}): Promise<unknown> {
  const page =
    routes[path].authRedirect && read(UserAuthInfo).isNotLogin
      ? ({ kind: 'page', path: '/login' } as const)
      : ({ kind: 'page', path, extra } as const);
  return (replace ? stack.replaceTopPage(page) : stack.push(page)).result;
}

type PlainPath = { [P in Path]: undefined extends Extra<P> ? P : never }[Path];

/** A page that is told nothing. It may take the place of the top one. */
const page =
  (path: PlainPath, { replace: isReplacing = false } = {}) =>
  ({ replace = isReplacing } = {}) =>
    open(path, undefined, { replace });
/** A page that is told one thing, as the id of what it is about. */
const about =
  <P extends Path>(path: P) =>
  (subject: Extra<P>) =>
    open(path, subject);

const contains = (path: Path) => stack.pages.some((entry) => entry.path === path);
const isTopPage = (path: Path) => stack.topPage?.path === path;

/** Closes pages until the path is on top, or only one is left. */
function backTo(path: Path): void {
  while (!isTopPage(path) && stack.popPage());
}

/** Ends once no such page is open any more, and the last one out of sight. */
async function left(isMeant: (page: Entry) => boolean): Promise<void> {
  for (;;) {
    const page = stack.pages.findLast(isMeant);
    if (!page) return;
    await page.result;
    await new Promise((resolve) => setTimeout(resolve, page.duration));
  }
}

/** Closes all that lies on the first page, its dialogs, too. */
function backToRoot(): void {
  while (stack.pop());
}

/** Hides the soft keyboard. */
function dropFocus(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}

/** Every way of moving between pages. What opens a page answers its result. */
export const KtRouter = {
  /** From a dialog: closes that dialog. From a page: closes what lies on top, and never the last page. */
  pop(view: StackView, result?: unknown): void {
    if (view.entry.kind === 'page') stack.pop(result);
    else view.entry.close(result);
    dropFocus();
  },
  canPop: () => stack.pages.length > 1,
  // For what can wait until nobody sits at a card table, logs in, or is anywhere but on the main page
  leftTable: () => left(({ path }) => path === '/game-view-gd'),
  leftLogin: () => left(({ path }) => path === '/login'),
  backOnMainPage: () => left(({ path }) => path !== '/main'),
  /** Runs whenever somebody comes to log in. Returns how to stop that. */
  onLogin(run: () => void): () => void {
    let isOpen = contains('/login');
    return stack.listen(() => {
      const wasOpen = isOpen;
      isOpen = contains('/login');
      if (isOpen && !wasOpen) run();
    });
  },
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
  goCountryCodePage: () => open('/country-code-page', undefined) as Promise<CountryInfo | undefined>,
  /** Answers the text of the code. */
  goQrcodeScannerPage: () => open('/qrcode-scanner-page', undefined) as Promise<string | undefined>,
  /** Answers what was cut out, as a JPEG. */
  goPictureCropperPage: (info: PictureCropperInfo) =>
    open('/picture-cropper', info) as Promise<PictureCropperInfo['bytes'] | undefined>,
  goInputVcodePage: about('/input-vcode'),
  goMessageGroupPage: about('/message-group-page'),
  goSetNewPhoneNumPage: about('/set-new-phone-num-page'),
  goSetNewPasswordPage: about('/set_new_password_page'),
  goWebPage: (url: string, { shareWebPageData = null as ShareWebPageData | null } = {}) =>
    open('/web-page', { url, shareWebPageData }),
  goCardBagPage: ({ selectIndex = 0 } = {}) => open('/card-bag-page', selectIndex),
  goInformationListPage: () => open('/information-list-page', InformationType.hotInfomation),
  goInformationTagListPage: (tag: string) =>
    open('/information-tag-list-page', { type: InformationType.hotInfomation, tag }),
  goPersonRankDetailPage: (userId: number, { priorityShowRealName = false } = {}) =>
    open('/person-rank-detail-page', { userId, priorityShowRealName }),
  goGdGameReplayPage: (data: Game, isShowRealName: boolean) => open('/game-view-gd-replay', { data, isShowRealName }),
  goHonorWallPage: (honorList: HonorList[], userName: string) => open('/honor-wall-page', { honorList, userName }),
  goMatchRankPage: about('/match_rank_page'),
  goOnlineVipLevelMatchPage: (level?: number) => open('/online-vip-level-match-page', level),
  goVipAllPrerogativePage: about('/vip-all-prerogative-page'),
  goVipPrerogativeDetailPage: about('/vip-prerogative-detail-page'),
  goMatchRecordMoreListPage: about('/match-record-more-list-page'),
  goMatchCardBagPage: (matchLevel: number, targetId: number) => open('/match-card-bag-page', { targetId, matchLevel }),
  goCommunityMatchInvitationPage: (communityId: number, matchId: number) =>
    open('/community-match-invitation-page', { communityId, matchId }),
  goUnionMatchInvitationPage: (matchId: number, unionId: number) =>
    open('/union-match-invitation-page', { unionId, matchId }),
  goMatchManageDetailPage: (creatorId: number, creatorType: number, matchType: number) =>
    open('/match-manage-detail-page', { creatorType, creatorId, matchType }),
  goMatchCreatePage: (creatorId: number, matchLevel: number, { isTest = false } = {}) =>
    open('/match-create-page', { creatorId, matchLevel, isTest }),

  // Pages of one match
  goLiveTournamentSignUpPage: about('/live-tournament-sign-up-page'),
  goSignDeclarationPage: about('/sign-declaration-page'),
  goLiveTournamentSignInPage: (matchId: number, { userId }: { userId?: number } = {}) =>
    open('/live-tournament-sign-in-page', { matchId, userId }),
  goLiveTournamentRoundPage: (matchId: number, teamId: number) =>
    open('/live-tournament-round-page', { matchId, teamId }),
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
  goCommunityMemberAuditPage: (communityId: number, { replace = false } = {}) =>
    open('/community-mumber-audit-page', communityId, { replace }),

  // Pages of one zone
  goUnionManagePage: about('/union-manage-page'),
  goUnionManageManagerPage: about('/union-manage-manager-page'),
  goUnionBusinessCardPage: about('/union-business-card-page'),
  goEditUnionPage: about('/edit-union-page'),
  goSubCommunityPage: about('/sub-community-page'),
  goCommunityAssetsManagePage: (unionId: number, { isFromMessageCenter = false, replace = false } = {}) =>
    open('/community-assets-manage-page', { unionId, isFromMessageCenter }, { replace }),

  // Pages of one message
  goMessageDetailPage: about('/message-detail-page'),
  goJoinVerificationCommunityPage: about('/join-verification-community-page'),
  goJoinVerificationUnionPage: about('/join-verification-union-page'),
  goMatchInvitationMessagePage: about('/match-invitation-message-page'),
  goInvitationToUnionAdminPage: about('/invitation-to-union-admin-page'),
  goMatchRewardDistributionPage: about('/match-reward-distribution-page'),

  // Pages that may take the place of the top one
  goSetNewPasswdPage: (param: SetNewPasswdParam) => open('/set-new-passwd', param, { replace: true }),
  goFacialRecognitionVerifySuccessPage: page('/facial-recognition-verify-success-page', { replace: true }),
  goWaitForReviewPage: page('/wait-for-review-page', { replace: true }),
  goLoginPage: page('/login', { replace: true }),
  goGdGamePage: (matchId: number, { replace = false } = {}) => open('/game-view-gd', matchId, { replace }),
  goInputFacialRecognitionVerifyPage: page('/input-facial-recognition-verify-page'),
  goSignUpSuccessPage: (matchId: number, members: SingUpTeammateInfo[], { replace = false } = {}) =>
    open('/sign-up-success-page', { matchId, members }, { replace }),
  goVideoDetailPage: (videoId: number) =>
    open('/video-detail-page', videoId, { replace: isTopPage('/video-detail-page') }),

  // Back to a page that is open
  backToLaunchPage: () => backTo('/'),
  backToMainPage: () => backTo('/main'),
  backToChangePhoneNumberPage: () => backTo('/change-phone-number-page'),
  backToMatchManagePage: () => backTo('/match-manage-page'),
  goMainPage(): void {
    backToRoot();
    dropFocus();
    if (!isTopPage('/main')) void open('/main', undefined, { replace: true });
  },
  /** Wherever a proved name is asked for: to the form, or to what has become of the last attempt. */
  goRealNamePage(): void {
    const isNew = (read(UserInfoProvider).realAuth ?? RealAuth.none) === RealAuth.none;
    void (isNew ? KtRouter.goInputFacialRecognitionVerifyPage() : KtRouter.goFacialRecognitionVerifyPage());
  },
  goSettingPage(): void {
    if (contains('/setting-page')) backTo('/setting-page');
    else void open('/setting-page', undefined);
  },
  goCommunityDetailPage(communityId: number): void {
    openOnce('/community-detail-page', communityId, () => read(CommunityDetailsProvider, communityId).clearAll());
  },
  /** On behalf of a venue, where it could join the zone. */
  goUnionDetailPage(unionId: number, { communityId }: { communityId?: number } = {}): void {
    const clear = () => read(UnionDetailsProvider, unionId).clearAll(communityId);
    openOnce('/union-detail-page', { unionId, communityId }, clear);
  },
  goLiveTournamentDetailsPage: (
    matchId: number,
    { detailPageSourceType }: { detailPageSourceType?: DetailPageSourceType } = {},
  ) => open('/live-tournament-details-page', { matchId, source: detailPageSourceType }),
  /** How a match of the user's log ended. */
  goMatchRecordTeamRankPage(match: HandRecordDataV2): void {
    read(MatchRecordProvider).initHandRecordDataV2(match);
    void open('/match-record-team-rank-page', undefined);
  },
  /** What a team of that match has played. */
  goMatchRecordDetailPage(team: MatchLogRankData): void {
    read(MatchRecordProvider).initMatchLogRankData(team);
    void open('/match-record-detail-page', undefined);
  },
  /** Opens the form for a new match, for one that is to be changed, or for one after a template. */
  async goCreateMatchFirstPage(
    view: StackView,
    creatorId: number,
    gameType: number,
    matchLevel: number,
    matchType: number,
    from: { edit?: SavedMatch; template?: SavedMatch } = {},
  ): Promise<void> {
    const { openDraft } = await codeOfTap(import('../state/create_match/opening.ts'));
    const isReady = await openDraft({ matchLevel, creatorId, matchType, gameType }, from);
    if (isReady && view.isOnTop) void open('/create-match-index-page', undefined);
  },
  /** After a login or a start: back to the form in which the user was when the last one ended. */
  async returnToMatchForm(): Promise<void> {
    const { restoreDraft } = await import('../state/create_match/keeping.ts');
    if (await restoreDraft()) void open('/create-match-index-page', undefined);
  },
  goCreateMatchSuccessPage(match: Pick<MatchLiveListItemData, 'id'>): void {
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
    void KtRouter.goLiveTournamentDetailsPage(match.id ?? 0, { detailPageSourceType });
  },
  goMatchTemplateListPage(creatorId: number, matchLevel: number): void {
    if (contains('/match-template-page')) {
      backTo('/match-template-page');
      return;
    }
    backToFirstOf('/community-detail-page', '/union-detail-page', '/main');
    void open('/match-template-page', { creatorId, matchLevel });
  },
  goMatchManagePage(creatorId: number, creatorType: number): void {
    backToFirstOf(
      '/match-manage-page',
      '/community-manage-page',
      '/union-manage-page',
      '/community-detail-page',
      '/union-detail-page',
    );
    void open('/match-manage-page', { creatorType, creatorId });
  },

  /** Brings a user who was logged out to the login page, in the way of logging in that was used last. */
  async logOut(): Promise<void> {
    const mode = await KtLocalStorage.getLastLoginMode();
    void screenOrientation.turn('portrait');
    void platform.screen.systemBars('edgeToEdge');
    backToRoot();
    void open('/login', mode ?? undefined);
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
