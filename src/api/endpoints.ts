/*
 * Describes the operations of the HTTP API as data, and derives from the same data the type of
 * what a caller must pass. An entry is built by `get` or `post` from a path, the kinds of its
 * fields and a decoder for the reply. `call` then takes the entry: `Input` checks the argument
 * while compiling, `method` picks the way to send it, and `reply` decodes what comes back. The
 * kinds are plain strings such as `'int?'`, so they can be read at run time as well as by the type
 * system. Groups of fields that recur are kept as constants and spread into the entries.
 */
import * as account from '../models/account.ts';
import * as content from '../models/content.ts';
import { any, entries, type Field, int, list, optional } from '../models/fields.ts';
import * as managed from '../models/managed_matches.ts';
import * as match from '../models/match.ts';
import { matchForm } from '../models/match_form.ts';
import * as messages from '../models/messages.ts';
import * as rankings from '../models/rankings.ts';
import * as replies from '../models/replies.ts';
import * as staff from '../models/staff.ts';
import * as users from '../models/users.ts';
import * as venues from '../models/venues.ts';
import * as vip from '../models/vip.ts';
import * as zones from '../models/zones.ts';

/** What a request carries: each field with its kind, "?" where it may be absent. Lists and records travel as JSON text. */
type Kinds = { int: number; real: number; text: string; json: string; flag: boolean; file: Blob };
/**
 * The template runs over the whole union, so six kinds give twelve texts, from `'int'` to
 * `'file?'`. A kind added to `Kinds` gets its "?" form by itself. Any other text, say `'number'`,
 * is refused where an entry is built.
 */
export type FieldKind = keyof Kinds | `${keyof Kinds}?`;
/**
 * Meant as a bound for `F`, not as the type of a finished entry. As a bound it lets the compiler
 * keep the exact names and texts, which `Optional` and `ValueOf` take apart. An object annotated
 * as `Fields` would lose both, and its input would no longer be checked by name.
 */
export type Fields = Record<string, FieldKind>;

/**
 * The names of the fields whose kind ends in "?". The mapped type gives such a field its own name
 * as value and the others `never`; indexing it with `keyof F` joins the values, and `never` drops
 * out of a union. So `{ match_id: 'int', table_id: 'int?' }` becomes `{ match_id: never; table_id:
 * 'table_id' }`, and then `'table_id'`. Without optional fields the result is `never`.
 */
type Optional<F extends Fields> = { [K in keyof F]: F[K] extends `${string}?` ? K : never }[keyof F];
/**
 * The form with "?" has to be tried first, as `'int?'` is no key of `Kinds` and would end as
 * `never` in the second test. There `Kind` is inferred as `'int'`, which gives `number | null`;
 * plain `'int'` doesn't match the pattern and gives `number`. The bound on `infer` is what allows
 * `Kinds[Kind]`. The last `never` isn't reached by a `FieldKind`.
 */
type ValueOf<K> = K extends `${infer Kind extends keyof Kinds}?` ? Kinds[Kind] | null : K extends keyof Kinds ? Kinds[K] : never;
/**
 * What a caller passes. It takes two mapped types, as the `?` modifier holds for a whole mapped
 * type and not for single names: this half has the required fields, the other the optional ones.
 * For `stopMatch` that makes `{ match_id: number } & { table_id?: number | null }`. Leaving out
 * `match_id` or giving it as null is a compile error. An operation without fields is called with
 * `{}`.
 */
export type Input<F extends Fields> = { [K in Exclude<keyof F, Optional<F>>]: ValueOf<F[K]> } & {
  /**
   * Such a field may be left out or be null, so a value that may be missing can be passed on
   * without building another object. With `'int?'` for `table_id`, both `{ match_id: 5 }` and `{
   * match_id: 5, table_id: null }` are accepted.
   */
  [K in Optional<F>]?: ValueOf<F[K]>;
};

/**
 * `F` and `T` tie the three sides together: from the endpoint alone `call` infers which input it
 * takes and what its promise holds, so callers name no types. `changeTo` and `changeOnce` take `T`
 * as `unknown`, since they don't use the answer. The defaults are for code that handles endpoints
 * in general.
 */
export type Endpoint<F extends Fields = Fields, T = unknown> = {
  /**
   * Decides between `httpManager.get` and `httpManager.post` in `call`, which hands on its
   * `identity` headers only with a POST. It doesn't tell whether something is changed:
   * `deleteMatch` and `joinUnion` are GETs, while `getMatchDetail` only reads and is a POST. So
   * don't conclude from it that a request may be repeated.
   */
  method: 'GET' | 'POST';
  /**
   * Need not end in the key of the entry: `getMatchWalletInfo` asks `match/getWalletInfo`, as the
   * key `getWalletInfo` is taken by `users/getWalletInfo`. `changeOnce` builds the name of a
   * change from this path and the JSON of its input, so two operations with the same path and
   * input would count as the same change.
   */
  path: string;
  /**
   * `call` doesn't read it at run time; there it works only through `F`, so a wrong kind here
   * shows up as a wrong type for the callers and not as an error while sending. A kind belongs to
   * the operation and not to the name: `teammate_user_id` is `'text'` for `addTeammate` but
   * `'int'` for `delTeammate`.
   */
  fields: F;
  /** What `data` of the reply holds. */
  reply: Field<T>;
  /** False: an expired login is no reason to log the user out. */
  checkToken: boolean;
};

/**
 * Two steps, so that method and `checkToken` can be fixed once while `F` and `T` stay open until
 * the second call, which infers them anew for each entry. `logout` is the one entry that calls it
 * directly, to pass false for `checkToken`; the others go through `get` and `post` and keep the
 * default of true.
 */
const endpoint =
  (method: 'GET' | 'POST', checkToken = true) =>
  <F extends Fields, T>(path: string, fields: F, reply: Field<T>): Endpoint<F, T> => ({
    method,
    path,
    fields,
    reply,
    checkToken,
  });
/**
 * Still generic: this call settles only the method and `checkToken`, and each entry brings its own
 * `F` and `T`. An entry that needs another `checkToken` can't use this and has to call `endpoint`
 * itself.
 */
const get = endpoint('GET');
/**
 * Also serves operations that only read, such as `getHasSignup` or `getMatchRefereeList`. Before
 * moving an entry from here to `get`, look at its callers: `call` would no longer pass on their
 * `identity`.
 */
const post = endpoint('POST');

/** One page of a longer list; the first page is 1. */
const page = { page: 'int', pageSize: 'int' } as const;
/**
 * `as const` is needed here, as in the groups below: without it the values widen to `string`,
 * which is no `FieldKind`, and the entries that spread them no longer compile. Both fields are
 * text, which keeps leading zeros. Five entries share this group; `changePhoneNumber` writes the
 * same two fields out, so a change here doesn't reach it.
 */
const phone = { phone_number: 'text', area_code: 'text' } as const;
/**
 * Used as it is where nothing else is sent, and spread where more fields follow. Its field is
 * required; `getUnionDetail` therefore writes `community_id: 'int?'` itself.
 */
const venue = { community_id: 'int' } as const;
/**
 * Has another field name than `venue`, so both can be spread into one entry, as `joinUnion` and
 * `quitUnion` do. The order of the two spreads makes no difference, since neither overwrites the
 * other.
 */
const zone = { union_id: 'int' } as const;
/**
 * Named like its field, and spread as `...match_id`. In `editMatch` it comes after `matchForm`, so
 * its required `'int'` holds whatever the form contains; that spread is also all that sets the
 * fields of editing apart from those of creating. Where the match may be left out, as in
 * `searchTeammate`, the entry has its own `match_id: 'int?'`.
 */
const match_id = { match_id: 'int' } as const;
/** The venue or zone whose matches are meant. */
const organiser = { creator_id: 'int', match_level: 'int' } as const;

/**
 * Every operation of the HTTP API. The app calls them through `HttpApi`; the development back end takes its routes and
 * the checks of what comes in from here.
 */
export const endpoints = {
  // What the platform tells everybody
  getFunctionInfo: get('information/getFunctionInfo', {}, list(replies.FunctionInfoItemData)),
  getAppLatestVersionInfo: get('information/getAppLatestVersionInfo', {}, replies.GetAppLatestVersionInfoData),
  getBannerList: get('information/getBannerList', { type: 'int' }, entries({ list: list(content.BannerData) })),
  getNewsList: get('information/getNewsList', { ...page, type: 'int', tag: 'text?' }, entries({ list: list(content.GetNewsListData) })),
  getNewListGroupByTag: get('information/getNewListGroupByTag', { type: 'int' }, list(content.GetNewsListData)),
  getVideoList: get('information/getVideoList', { ...page, type: 'int' }, entries({ list: list(content.VideoListItemData) })),
  getVideoDetail: get('information/getVideoDetail', { id: 'text' }, content.VideoDetailData),
  getLiveStreamList: get('information/getLiveStreamList', page, entries({ list: list(content.LiveStreamListItemData) })),
  /** Type 1 answers a list of pictures, type 2 pages of matches. */
  getWonderfulList: get('information/getWonderfulList', { ...page, type: 'int' }, any),
  getCustomerServiceInfo: get('customer_service/getCustomerServiceInfo', {}, entries({ customer_service: replies.CustomerServiceInfoData })),

  // Logging in and out
  preLogin: post('users/preLogin', { scene_type: 'int' }, account.PreLoginData),
  getUserInfo: get('users/getUserInfo', {}, account.UserInfo),
  passwdLogin: post('users/passwdLogin', { ...phone, passwd: 'text' }, account.UserInfo),
  smsCodeLogin: post('users/smsCodeLogin', { ...phone, sms_code: 'text' }, account.UserInfo),
  phoneNumberRegister: post('users/phoneNumberRegister', { ...phone, sms_code: 'text', passwd: 'text' }, account.UserInfo),
  logout: endpoint('POST', false)('users/logout', {}, any),

  // The own account
  getUserPreferences: get('users/getUserPreferences', {}, account.UserPreferencesData),
  updateUserPreferences: post('users/updateUserPreferences', { game_sound: 'int' }, any),
  updateUserLanguage: post('users/updateUserLanguage', { language: 'int' }, any),
  changeNickname: post('users/changeNickname', { nickname: 'text' }, account.UserInfo),
  changeAvatar: post('users/changeAvatar', { avatar: 'text' }, account.UserInfo),
  changeIntro: post('users/changeIntro', { intro: 'text' }, any),
  sendSmsCode: post('users/sendSmsCode', { ...phone, scene_id: 'text' }, any),
  forgotPasswd: get('users/forgotPasswd', { ...phone, sms_code: 'text', new_passwd: 'text' }, any),
  verifyOldPhoneNumber: post('users/verifyOldPhoneNumber', { old_sms_code: 'text' }, any),
  changePhoneNumber: post('users/changePhoneNumber', { area_code: 'text', phone_number: 'text', sms_code: 'text', old_sms_code: 'text' }, account.UserInfo),
  removeAccount: post('users/removeAccount', { sms_code: 'text' }, any),

  // Who the user really is
  getFacialRecognitionVerifyCertifyId: post('users/getFacialRecognitionVerifyCertifyId', { id_type: 'int', real_name: 'text', id_card: 'text', meta_info: 'text' }, replies.GetFacialRecognitionVerifyCertifyIdData),
  getFacialRecognitionVerifyResult: post('users/getFacialRecognitionVerifyResult', { id_type: 'int', real_name: 'text', id_card: 'text', certify_id: 'text', verify_key: 'text' }, account.UserInfo),
  submitPassportInfo: post('users/submitPassportInfo', { real_name: 'text', id_card: 'text', id_photo: 'text' }, any),

  // Devices, pictures and teammates
  getUserDeviceInfoList: get('users/getUserDeviceInfoList', {}, list(replies.UserDeviceData)),
  deleteUserDeviceInfo: post('users/deleteUserDeviceInfo', { device_id: 'text' }, any),
  uploadImage: post('users/uploadImage', { upload: 'file' }, replies.UploadImageData),
  addTeammate: post('users/addTeammate', { teammate_user_id: 'text' }, any),
  delTeammate: post('users/delTeammate', { teammate_user_id: 'int' }, any),
  getTeammateList: get('users/getTeammateList', page, entries({ list: list(users.TeammateListItemData) })),

  // Cards and membership
  getWalletInfo: get('users/getWalletInfo', { type: 'int' }, list(vip.CardBagItemData)),
  getOnlineQualificationCardCount: post('users/getOnlineQualificationCardCount', {}, entries({ balance: int })),
  getOfflineQualificationCardCount: post('users/getOfflineQualificationCardCount', {}, entries({ balance: int })),
  getVipInfo: get('users/getVipInfo', {}, vip.VipInfoData),
  getVipExpConfigList: get('users/getVipExpConfigList', {}, vip.VipExpConfigList),
  getVipExpRecordList: get('users/getVipExpRecordList', page, entries({ list: list(vip.VipExpRecordListItemData) })),

  // Messages
  getUnreadCount: get('message/getUnreadCount', {}, messages.UnreadMsgCountData),
  getSystemMessageGroupList: get('message/getSystemMessageGroupList', {}, list(messages.SystemMessageData)),
  getSystemMessageList: get('message/getSystemMessageList', { message_group: 'int', ...page }, entries({ list: list(messages.SystemMessageData) })),
  setSystemMessageRead: post('message/setSystemMessageRead', { record_id: 'text?', message_group: 'text?' }, any),
  setSystemMessageRecord: post('message/setSystemMessageRecord', { record_id: 'text', status: 'int' }, any),

  // Staff at a live match
  staffCheckMatchTicket: post('match/staffCheckMatchTicket', { qrcode_text: 'text' }, staff.StaffCheckMatchTicketData),
  scanQRCodeBindMatchDevice: post('match/scanQRCodeBindMatchDevice', { qrcode_text: 'text' }, staff.ScanQrCodeBindMatchDeviceData),

  // Referees. Several ids travel as one text.
  getMatchSignUpQRCodeTextByReferee: get('match/getMatchSignUpQRCodeTextByReferee', { ...match_id, user_id: 'int' }, staff.MatchQrCodeTextData),
  getLiveSignUpList: get('match/getLiveSignUpList', { ...match_id, status: 'text', ...page }, entries({ list: list(staff.LiveSignUpData) })),
  matchSignUpByReferee: post('match/matchSignUpByReferee', { ...match_id, user_ids: 'text', force_signup: 'int' }, any),
  matchSignInByReferee: post('match/matchSignInByReferee', { ...match_id, team_ids: 'text' }, any),
  matchCancelSignInByReferee: post('match/matchCancelSignInByReferee', { ...match_id, team_ids: 'text' }, any),
  giveUpByByReferee: post('match/giveUpByByReferee', { ...match_id, team_id: 'int' }, any),
  searchTeamUserByReferee: get('match/searchTeamUserByReferee', { ...match_id, keyword: 'text' }, entries({ userinfo: staff.SearchTeammateByRefereeData })),
  stopMatch: post('match/stopMatch', { ...match_id, table_id: 'int?' }, any),
  resumeMatch: post('match/resumeMatch', { ...match_id, table_id: 'int?' }, any),
  sendMatchCallRefereeFinish: post('match/sendMatchCallRefereeFinish', { ...match_id, table_id: 'int' }, any),
  changeLevelUpsByReferee: post('match/changeLvupsByReferee', { ...match_id, team_id: 'int', table_id: 'int', round_id: 'int', position: 'int', lvups: 'int' }, any),
  changeScoreByReferee: post('match/changeScoreByReferee', { ...match_id, finish_uid: 'text' }, any),
  setMatchStartTimeByReferee: post('match/setMatchStartTimeByReferee', { ...match_id, delay_time: 'int', round: 'int' }, any),
  getMatchRankByRound: post('match/getMatchRankByRound', { ...match_id, round_id: 'int?' }, entries({ rankings: list(rankings.RefereeMatchRankData) })),
  setBoardModeByReferee: post('match/setBoardModeByReferee', { ...match_id, board_mode: 'int' }, any),
  sendMatchBroadcastMessage: post('match/sendMatchBroadcastMessage', { ...match_id, msg_type: 'int', msg_content: 'text' }, any),
  getMatchRefereeList: post('match/getMatchRefereeList', { ...match_id, ...page }, entries({ list: list(staff.RefereeInfoData) })),
  addMatchReferee: post('match/addMatchReferee', { ...match_id, user_id: 'int' }, any),
  removeMatchReferee: post('match/removeMatchReferee', { ...match_id, id: 'text' }, any),

  // Finding and entering a match
  getOfficialMatchInfo: post('match/getOfficialMatchInfo', {}, match.OfficialMatchData),
  getMatchDetail: post('match/getMatchDetail', match_id, match.MatchDetailData),
  getHasSignup: post('match/getHasSignup', match_id, entries({ sign_up: int })),
  getMatchDetailByPassword: get('match/getMatchDetailByPassword', { match_level: 'int', creator_id: 'int', password: 'text', match_id: 'int?' }, match.MatchLiveListItemData),
  searchTeammate: get('match/searchTeammate', { keyword: 'text', match_id: 'int?' }, list(users.SearchTeammateData)),
  getMatchQRCodeText: get('match/getMatchQRCodeText', match_id, staff.MatchQrCodeTextData),

  // Matches of those who run a venue or zone, and their own
  createMatch: post('match/createMatch', matchForm, match.MatchLiveListItemData),
  editMatch: post('match/editMatch', { ...matchForm, ...match_id }, match.MatchLiveListItemData),
  createMatchTemplate: post('match/createMatchTemplate', matchForm, match.MatchLiveListItemData),
  editMatchTemplate: post('match/editMatchTemplate', { ...matchForm, ...match_id }, match.MatchLiveListItemData),
  /** GETs that change something: the server wants them so. */
  deleteMatch: get('match/deleteMatch', { ...match_id, match_level: 'int', creator_id: 'int' }, any),
  deleteMatchTemplate: get('match/deleteMatchTemplate', match_id, any),
  getMatchManagementList: get('match/getMatchManagementList', { match_type: 'int', match_level: 'int', creator_id: 'int', ...page }, entries({ list: list(managed.MatchManagementListItemData) })),
  getMatchTemplateList: get('match/getMatchTemplateList', organiser, entries({ list: list(managed.MatchTemplateListItemData) })),
  inviteUser: post('match/inviteUser', { ...match_id, target_ids: 'text' }, any),
  getPropList: get('match/getPropList', { match_type: 'int', creator_type: 'int', creator_id: 'int' }, list(vip.PropListItemData)),
  getMatchWalletInfo: get('match/getWalletInfo', { target_id: 'int', wallet_type: 'int' }, list(vip.MatchWalletInfo)),

  // Venues
  getCommunityDetail: get('community/getCommunityDetail', venue, venues.CommunityDetailData),
  getCommunityById: get('community/getCommunityById', venue, venues.GetCommunityByIdData),
  createCommunity: post('community/createCommunity', { title: 'text', memo: 'text', image: 'text', province_id: 'text', city_id: 'text', area_id: 'text', background_id: 'text', background: 'text', address: 'text' }, entries({ _id: int })),
  editCommunity: post('community/editCommunity', { ...venue, title: 'text?', memo: 'text?', image: 'text?', province_id: 'text?', city_id: 'text?', area_id: 'text?', address: 'text?', background_id: 'text?', background: 'text?' }, any),
  disbandCommunity: post('community/disbandCommunity', venue, any),
  getCommunityMemberList: get('community/getCommunityMemberList', { ...venue, keywords: 'text?', ...page }, entries({ list: list(venues.CommunityMemberData) })),
  joinCommunity: post('community/joinCommunity', venue, any),
  cancelCommunityApply: post('community/cancelCommunityApply', venue, any),
  quitCommunity: post('community/quitCommunity', venue, any),
  removeCommunityMember: post('community/removeCommunityMember', { ...venue, target_ids: 'text' }, any),
  getCommunityMemberJoinApplicationList: get('community/getCommunityMemberJoinApplicationList', { ...venue, ...page }, entries({ list: list(venues.CommunityMemberJoinApplicationListItemData) })),
  reviewCommunityMemberJoinApplication: post('community/reviewCommunityMemberJoinApplication', { id: 'text', review_status: 'text' }, any),
  getCommunityReviewCount: get('community/getCommunityReviewCount', venue, venues.CommunityReviewCountData),
  addCommunityAdmin: post('community/addCommunityAdmin', { ...venue, target_ids: 'text' }, any),
  cancelCommunityAdmin: post('community/cancelCommunityAdmin', { ...venue, target_ids: 'text' }, any),
  updateCommunityUserTop: post('community/updateCommunityUserTop', { ...venue, status: 'int' }, any),
  getCommunityBackgroundList: get('community/getCommunityBackgroundList', page, entries({ list: list(content.BackGroundData) })),
  getApplyCommunityListByUnion: get('community/getApplyCommunityListByUnion', zone, list(venues.ApplyCommunityListByUnionItemData)),

  // Zones
  getUnionDetail: get('union/getUnionDetail', { ...zone, community_id: 'int?' }, zones.UnionDetailData),
  getUnionById: get('union/getUnionById', zone, venues.GetUnionByIdData),
  editUnion: post('union/editUnion', { ...zone, title: 'text', memo: 'text', image: 'text', province_id: 'int', city_id: 'int', area_id: 'int', address: 'text', background_id: 'int', background: 'text' }, any),
  getUnionMemberList: get('union/getUnionMemberList', zone, list(venues.CommunityListItemData)),
  /** A GET that changes something: the server wants it so. */
  joinUnion: get('union/joinUnion', { ...zone, ...venue }, any),
  cancelUnionApply: post('union/cancelUnionApply', { ...venue, ...zone }, any),
  quitUnion: post('union/quitUnion', { ...zone, ...venue }, any),
  removeUnionMember: post('union/removeUnionMember', { ...zone, ...venue }, any),
  getUnionReviewCount: get('union/getUnionReviewCount', zone, venues.UnionReviewCountData),
  getUnionReviewList: get('union/getUnionReviewList', { ...zone, ...page }, entries({ list: optional(list(zones.UnionReviewListItemData)) })),
  reviewJoinUnionApply: post('union/reviewJoinUnionApply', { id: 'text', review_result: 'int' }, any),
  updateUnionUserTop: post('union/updateUnionUserTop', { ...zone, status: 'int' }, any),
  getUserInfoByApplyManager: get('union/getUserInfo', { ...zone, tel: 'text' }, zones.UserInfoByApplyManager),
  addUnionAdmin: post('union/addUnionAdmin', { ...zone, tel: 'text', nickname: 'text' }, any),
  getUnionAdminList: get('union/getUnionAdminList', { ...zone, ...page }, entries({ list: list(zones.UnionAdminItemData) })),
  cancelUnionAdmin: post('union/cancelUnionAdmin', { ...zone, target_id: 'text' }, any),
  reviewBecomeUnionAdmin: post('union/reviewBecomeUnionAdmin', { ...zone, status: 'int' }, any),

  // The athlete's declaration
  getSignatureStatus: get('common/getSignatureStatus', { source_id: 'int', type: 'int' }, replies.GetSignatureStatusData),
  uploadSignatureImage: post('common/uploadSignatureImage', { upload: 'file', source_id: 'int', type: 'int' }, replies.UploadImageData),
};
