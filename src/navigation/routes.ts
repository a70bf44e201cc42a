import type { DetailPageSourceType, VerificationCodeType } from '../common/enums.ts';
import type { ShareWebPageData } from '../models/content.ts';
import type { Game } from '../models/hands.ts';
import type { CombinedGroupMember } from '../models/live_tables.ts';
import type { SystemMessageData } from '../models/messages.ts';
import type { SingUpTeammateInfo } from '../models/signup.ts';
import type { HonorList, UserMatchRecordData } from '../models/users.ts';
import type { VipPrerogativeItemData } from '../state/vip.ts';

/** A code was sent to this number; what it is for decides what happens once it is typed. */
export type InputVcodeParam = {
  source: VerificationCodeType;
  areaCode: string;
  phoneNum: string;
  /** The code that proved the old number, where this one proves the new. */
  oldSmsCode?: string;
};

/** What the code page hands to the page that sets a new password. */
export type SetNewPasswdParam = {
  areaCode: string;
  phoneNum: string;
  smsCode: string;
};

/** The picture to cut, as it came out of the album. */
export type PictureCropperInfo = { bytes: Uint8Array<ArrayBuffer> };

/** The deals of a table in one round. */
export type SettlementParam = {
  matchId: number;
  /** The first is 0. */
  round: number;
  tableId: number;
  members: CombinedGroupMember[];
  /** Whether the page is opened to settle a dispute. */
  isFromObjectedList: boolean;
  /** Null where there is only one room. */
  isOpen: boolean | null;
};

type Route<Extra> = { authRedirect: boolean; extra?: Extra };
const open = <Extra = undefined>(): Route<Extra> => ({ authRedirect: false });
/** Whoever isn't logged in gets the login page instead. */
const guarded = <Extra = undefined>(): Route<Extra> => ({ authRedirect: true });

/** Every page of the app by its path, with what it is given when it opens. The paths are fixed, misspelt ones too. */
export const routes = {
  // Start, account entry and shared tools
  '/': open(),
  '/main': open(),
  '/login': open<number | undefined>(),
  '/register-page': open(),
  '/forget-passwd': open(),
  '/input-vcode': open<InputVcodeParam>(),
  '/set-new-passwd': open<SetNewPasswdParam>(),
  '/web-page': open<{ url: string; shareWebPageData: ShareWebPageData | null }>(),
  '/country-code-page': open(),
  '/no-network-page': open(),
  '/picture-cropper': guarded<PictureCropperInfo>(),
  '/qrcode-scanner-page': guarded(),

  // Home content
  '/video-detail-page': open<number>(),
  '/video-teach-page': open(),
  '/highlight_reviews_page': open(),
  '/information-list-page': open<number>(),
  '/information-tag-list-page': open<{ type: number; tag: string }>(),
  '/match-wonderful-freeze-list-page': open(),
  '/live-stream-list-page': guarded(),

  // Card table
  '/game-view-gd': guarded<number>(),
  '/game-view-gd-replay': guarded<{ data: Game; isShowRealName: boolean }>(),

  // Live tournaments. Their pages are told the id of theirs.
  '/live-tournament-page': guarded(),
  '/live-tournament-details-page': guarded<{ matchId: number; source?: DetailPageSourceType }>(),
  '/live-tournament-sign-up-page': guarded<number>(),
  '/sign-declaration-page': guarded<number>(),
  '/live-tournament-round-page': guarded<{ matchId: number; teamId: number }>(),
  '/sign-up-success-page': guarded<{ matchId: number; members: SingUpTeammateInfo[] }>(),
  /** The own ticket, or that of another user. */
  '/live-tournament-sign-in-page': guarded<{ matchId: number; userId?: number }>(),

  // Referee console
  '/judge-management-page': guarded<number>(),
  '/judge-team-management-page': guarded<number>(),
  '/judge-match-management-page': guarded<number>(),
  '/judge-settlement-page': guarded<SettlementParam>(),
  '/judge-abnormal-event-page': guarded<number>(),
  '/judge-ranking-page': guarded<number>(),
  '/judge-broadcast-message-page': guarded<number>(),
  '/judge-screen-casting-page': guarded<number>(),
  '/judge-add-referee-page': guarded<number>(),
  '/judge-new-judge-page': guarded<number>(),

  // Venues
  '/create-community-page': guarded(),
  '/create-community-agreement-page': guarded(),
  '/join-community-page': guarded(),
  '/total-community-list-page': guarded(),
  // These are told the id of their venue.
  '/submit-edit-community-page': guarded<number>(),
  '/community-detail-page': guarded<number>(),
  '/community-manage-member-page': guarded<number>(),
  '/community-manage-page': guarded<number>(),
  '/community-business-card-page': guarded<number>(),
  '/community-mumber-audit-page': guarded<number>(),
  '/community-add-manage-page': guarded<number>(),

  // Zones, told the id of theirs. A zone may be opened, and is always joined, on behalf of a venue.
  '/union-detail-page': guarded<{ unionId: number; communityId?: number }>(),
  '/join-union-page': guarded<number>(),
  '/union-manage-page': guarded<number>(),
  '/union-manage-manager-page': guarded<number>(),
  '/sub-community-page': guarded<number>(),
  '/edit-union-page': guarded<number>(),
  '/community-assets-manage-page': guarded<{ unionId: number; isFromMessageCenter: boolean }>(),
  '/union-business-card-page': guarded<number>(),

  // Match management and creation
  '/match-template-page': guarded<{ creatorId: number; matchLevel: number }>(),
  '/match-create-page': guarded<{ creatorId: number; matchLevel: number; isTest: boolean }>(),
  '/create-match-index-page': guarded(),
  '/create-match-preview-page': guarded(),
  '/match-manage-page': guarded<{ creatorType: number; creatorId: number }>(),
  '/match-manage-detail-page': guarded<{ creatorType: number; creatorId: number; matchType: number }>(),
  '/community-match-invitation-page': guarded<{ communityId: number; matchId: number }>(),
  '/union-match-invitation-page': guarded<{ unionId: number; matchId: number }>(),
  '/match-card-bag-page': guarded<{ targetId: number; matchLevel: number }>(),

  // Online matches and rankings
  '/card-bag-page': guarded<number | undefined>(),
  '/online-vip-level-match-page': guarded<number | undefined>(),
  '/all-rank-list-page': guarded(),
  '/person-rank-detail-page': guarded<{ userId: number; priorityShowRealName: boolean }>(),
  '/honor-wall-page': guarded<{ honorList: HonorList[]; userName: string }>(),
  '/rank_explain_page': guarded(),
  '/match_rank_page': guarded<UserMatchRecordData>(),

  // Messages
  '/message-central-page': guarded(),
  '/message-group-page': guarded<number>(),
  '/message-detail-page': guarded<SystemMessageData>(),
  '/match-invitation-message-page': guarded<SystemMessageData>(),
  '/invitation-to-union-admin-page': guarded<SystemMessageData>(),
  '/match-reward-distribution-page': guarded<SystemMessageData>(),
  '/join-verification-union-page': guarded<SystemMessageData>(),
  '/join-verification-community-page': guarded<SystemMessageData>(),

  // Records and teammates
  '/match-record-page': guarded(),
  '/match-record-more-list-page': guarded<number[]>(),
  '/match-record-detail-page': guarded(),
  '/match-record-collection-page': guarded(),
  '/match-record-team-rank-page': guarded(),
  '/reference-record-page': guarded(),
  '/teammate-management-page': guarded(),
  '/add-teammate-page': guarded(),
  '/play-notes-page': guarded(),

  // Account and settings
  '/setting-page': guarded(),
  '/customer-service-page': guarded(),
  '/account-safe-page': guarded(),
  '/change-nickname-page': guarded(),
  '/change-phone-number-page': guarded(),
  '/set-new-phone-num-page': guarded<string>(),
  '/change-password-page': guarded(),
  '/set_new_password_page': guarded<string>(),
  '/all-devices-page': guarded(),
  '/choose-language-page': guarded(),
  '/cancel-account-page': guarded(),
  '/basic-info-page': guarded(),
  '/change-intro-page': guarded(),
  '/facial-recognition-verify-page': guarded(),
  '/input-facial-recognition-verify-page': guarded(),
  '/wait-for-review-page': guarded(),
  '/facial-recognition-verify-success-page': guarded(),

  // Membership levels
  '/vip-intro-page': guarded(),
  '/vip-all-prerogative-page': guarded<number>(),
  '/vip-prerogative-detail-page': guarded<VipPrerogativeItemData>(),
  '/vip-gain-experience-points-page': guarded(),
  '/vipmy-experience-points-page': guarded(),

  // Developer and test pages
  '/devlopment-mode-page': guarded(),
  '/screen-adapter-test-page': guarded(),
  '/packet-capture-page': guarded(),
  '/playback-record-test-page': guarded(),
  '/gps-position-test-page': guarded(),
  '/wx_share_test_page': guarded(),
  '/params-test-page': guarded(),
  '/audio-test-page': guarded(),
};

export type Path = keyof typeof routes;
export type Extra<P extends Path> =
  Exclude<(typeof routes)[P]['extra'], undefined> extends never
    ? undefined
    : (typeof routes)[P] extends Route<infer E>
      ? E
      : never;
