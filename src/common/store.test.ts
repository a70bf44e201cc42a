/*
 * Runs the stored values of the app against a fake phone, from plain typed keys to flags that
 * expire and the device id. Reads are answered from a memory that belongs to the module, so each
 * test begins with a new phone and an emptied memory. Emptying it in mid-test stands for a
 * restart, as the next read must then go to the phone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fakePlatform } from '../platform/fake.ts';
import { KtDeviceUtil } from './device.ts';
import { SharedPreferencesWithExpiry } from './expiring.ts';
import { forgetMemory, KtSharedPreferences } from './preferences.ts';
import { KtLocalStorage } from './store.ts';

let phone: ReturnType<typeof fakePlatform>;
beforeEach(() => {
  phone = fakePlatform();
  forgetMemory();
});
// Restores the clock even when a test fails before its end.
afterEach(() => vi.useRealTimers());

test('values come back as what they were written, after a restart too', async () => {
  await KtLocalStorage.setScreenAdapterScale(1);
  await KtLocalStorage.setUserId(1);
  forgetMemory();
  expect(await KtLocalStorage.getScreenAdapterScale()).toBe(1);
  // The 1 was stored as "real:1", and a read for "int" refuses that prefix and gives null.
  expect(await KtSharedPreferences.getInt('screen_adapter_scale')).toBeNull();
  expect(await KtSharedPreferences.getString('user_id')).toBeNull();
});

test('a value can be read while the phone is still writing it', async () => {
  // Not awaited on purpose: the write fills the memory before it first waits for the phone.
  void KtLocalStorage.setToken('new');
  expect(await KtLocalStorage.getToken()).toBe('new');
});

test('a store that fails answers as if it were empty', async () => {
  const broken = () => Promise.reject(new Error('full'));
  fakePlatform({ preferences: { get: broken, set: broken, remove: broken, keys: broken } });
  // This has to come before the write below, which leaves true in memory although the phone
  // refuses it.
  expect(await KtLocalStorage.androidPrivacyStateIsReject()).toBe(true);
  expect(await KtLocalStorage.acceptAndroidPrivacy()).toBe(false);
  expect(await SharedPreferencesWithExpiry.clearExpired()).toBe(0);
});

test('a match password counts for half an hour, and for its user only', async () => {
  vi.useFakeTimers({ now: 1_000_000 });
  // Without a user id there is no key, so nothing is stored.
  expect(await KtLocalStorage.setMatchPasswordEntered(5)).toBe(false);
  await KtLocalStorage.setUserId(12);
  await KtLocalStorage.setMatchPasswordEntered(5);
  expect(phone.stored.has('_expiry_cache_match_password_12_5')).toBe(true);
  // Exactly 1800 seconds later the flag still counts; one millisecond more, below, ends it, and
  // that read also removes the entry.
  vi.setSystemTime(1_000_000 + 1_800_000);
  expect(await KtLocalStorage.hasMatchPasswordEntered(5)).toBe(true);
  await KtLocalStorage.setUserId(13);
  expect(await KtLocalStorage.hasMatchPasswordEntered(5)).toBe(false);
  await KtLocalStorage.setUserId(12);
  vi.setSystemTime(1_000_000 + 1_800_001);
  expect(await KtLocalStorage.hasMatchPasswordEntered(5)).toBe(false);
  expect(phone.stored.has('_expiry_cache_match_password_12_5')).toBe(false);
});

test('the purge takes what has run out or cannot be read, and leaves the rest', async () => {
  await KtSharedPreferences.setString('_expiry_cache_old', JSON.stringify({ value: true, expireTime: 1 }));
  await KtSharedPreferences.setString('_expiry_cache_broken', 'no JSON');
  // An expiry time that isn't a whole number counts as unreadable, however far ahead it lies.
  await KtSharedPreferences.setString('_expiry_cache_real', '{"value":true,"expireTime":9999999999999.5}');
  await KtSharedPreferences.setInt('_expiry_cache_number', 7);
  await SharedPreferencesWithExpiry.setBool('valid', 60_000);
  await KtLocalStorage.setPhoneNumber('13800138000');
  // The four are the expired one, the broken text, the fractional time and the number. The phone
  // number stays because its key lacks the prefix.
  expect(await SharedPreferencesWithExpiry.clearExpired()).toBe(4);
  expect([...phone.stored.keys()].sort()).toEqual(['_expiry_cache_valid', 'phone_number']);
});

test('first requests that start together name the same device', async () => {
  // Both calls start before either has an id to find in the store.
  const [first, second] = await Promise.all([KtDeviceUtil.getDeviceId(), KtDeviceUtil.getDeviceId()]);
  expect(first).toBe(second);
  expect(await KtLocalStorage.getDeviceId()).toBe(first);
});
