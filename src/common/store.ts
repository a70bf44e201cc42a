/*
 * Gives each remembered value a fixed key and a fixed kind on top of the typed preferences. Plain
 * values go straight to those, while flags that run out pass through a key made of name, user and
 * subject and then to the store with expiry. The stored user id therefore decides which flags can
 * be seen, and it must be written before a flag is set.
 */
import { SharedPreferencesWithExpiry } from './expiring.ts';
import { logger } from './logger.ts';
import { KtSharedPreferences } from './preferences.ts';

/**
 * These can be taken off their object because none of them uses "this".
 */
const { getString, setString, getInt, setInt, getBool, setBool, getDouble, setDouble, getStringList, setStringList } =
  KtSharedPreferences;

/** What the app remembers on this phone, one operation a key. None of them ever fails. */
export const KtLocalStorage = {
  getToken: () => getString('token'),
  // False means that the phone didn't store the token; reads in this run still return the new one.
  setToken: (token: string) => setString('token', token),
  removeToken: () => KtSharedPreferences.remove('token'),

  getUserId: () => getInt('user_id'),
  // Changing the id hides the flags of the previous user without deleting them. They show again if
  // that user returns before they run out.
  setUserId: (userId: number) => setInt('user_id', userId),
  removeUserId: () => KtSharedPreferences.remove('user_id'),

  getAreaCode: () => getString('area_code'),
  setAreaCode: (code: string) => setString('area_code', code),
  getPhoneNumber: () => getString('phone_number'),
  setPhoneNumber: (number: string) => setString('phone_number', number),

  getDeviceId: () => getString('device_id'),
  setDeviceId: (id: string) => setString('device_id', id),
  getPushClientId: () => getString('push_client_id'),
  removePushClientId: () => KtSharedPreferences.remove('push_client_id'),

  getLanguageCode: () => getString('language_code'),
  setLanguageCode: (code: string) => setString('language_code', code),

  /** 0 password, 1 SMS code. */
  getLastLoginMode: () => getInt('last_login_mode'),
  setLastLoginMode: (mode: number) => setInt('last_login_mode', mode),

  // A missing value counts as true, so the guide is ended by storing false; removing the key would
  // bring it back.
  needGuide: async () => (await getBool('need_guide')) ?? true,
  removeGuide: () => setBool('need_guide', false),

  getAgreementViewState: () => getBool('agreement_view_state'),
  setAgreementViewState: (agreed: boolean) => setBool('agreement_view_state', agreed),

  acceptAndroidPrivacy: () => setBool('android_privacy_accept_state', true),
  /** Also true when nothing can be read. */
  androidPrivacyStateIsReject: async () => (await getBool('android_privacy_accept_state')) !== true,

  // Has to stay a real number on both sides: a scale of 1 written this way can't be read as a
  // whole number.
  getScreenAdapterScale: () => getDouble('screen_adapter_scale'),
  setScreenAdapterScale: (scale: number) => setDouble('screen_adapter_scale', scale),
  getPacketCaptureIpIndex: () => getInt('packet_capture_ip_index'),
  setPacketCaptureIpIndex: (index: number) => setInt('packet_capture_ip_index', index),

  /** Matches whose withdrawal the user has already been told. */
  hasWithdrawnMatchId: async (matchId: number) => (await withdrawnMatchIds()).includes(String(matchId)),
  // The ids are kept as texts. Adding 7 to ["3"] stores ["3", "7"]; adding it again writes nothing
  // and returns true.
  async addWithdrawnMatchId(matchId: number) {
    const ids = await withdrawnMatchIds();
    return ids.includes(String(matchId)) || setStringList('withdrawn_match_id', [...ids, String(matchId)]);
  },
  async removeWithdrawnMatchId(matchId: number) {
    const ids = await withdrawnMatchIds();
    return setStringList(
      'withdrawn_match_id',
      ids.filter((id) => id !== String(matchId)),
    );
  },

  /** The password of a match counts for half an hour. */
  setMatchPasswordEntered: (matchId: number) => setUserFlag('match_password', matchId, 1800),
  // The name must be the same as in the setter above, since it is part of the key.
  hasMatchPasswordEntered: (matchId: number) => hasUserFlag('match_password', matchId),
  /** A venue is new for half a minute after its user made it. */
  setCreateCommunityTag: (venueId: number) => setUserFlag('create_community_tag', venueId, 30),
  hasCreateCommunityTag: (venueId: number) => hasUserFlag('create_community_tag', venueId),
};

/**
 * No list yet, or one that can't be read, counts as empty. It may stand below its users because
 * they call it only after the module has loaded.
 */
const withdrawnMatchIds = async () => (await getStringList('withdrawn_match_id')) ?? [];

/** Flags belong to the user who is logged in: the next one on this phone doesn't inherit them. */
async function userFlagKey(name: string, id: number): Promise<string | null> {
  // The id is read anew for each call, so a flag follows a change of user at once. User 12 and
  // match 5 give "match_password_12_5"; a missing id or 0 gives no key.
  const userId = await getInt('user_id');
  if (userId && userId > 0) return `${name}_${userId}_${id}`;
  logger.warning(`[KtLocalStorage] ${name}: nobody is logged in`);
  return null;
}

async function setUserFlag(name: string, id: number, seconds: number): Promise<boolean> {
  const key = await userFlagKey(name, id);
  // The expiring store counts in milliseconds, so 1800 seconds become 1,800,000. Without a user
  // the result is false and nothing is written.
  return key !== null && SharedPreferencesWithExpiry.setBool(key, seconds * 1000);
}

async function hasUserFlag(name: string, id: number): Promise<boolean> {
  const key = await userFlagKey(name, id);
  // A flag that is missing or has run out isn't true, so callers get a plain false instead of
  // null.
  return key !== null && (await SharedPreferencesWithExpiry.getBool(key)) === true;
}
