/*
 * Boolean flags are kept as JSON text in the shared preferences, each with the moment it lapses.
 * Reading a lapsed flag removes it on the spot, while a sweep over the keys with the common prefix
 * clears those that nobody asks for again. Both use the same parser and clock comparison.
 */
import { logger } from './logger.ts';
import { KtSharedPreferences } from './preferences.ts';

const prefix = '_expiry_cache_';

type CacheItem = { value: boolean; expireTime: number };

/**
 * A missing record is parsed as JSON null and fails the integer check like a damaged one. `value`
 * isn't checked here: `getBool` does that, so the sweep keeps a record with a wrong value until it
 * lapses.
 */
function parse(stored: string | null): CacheItem {
  const item = JSON.parse(stored ?? 'null');
  if (!Number.isInteger(item?.expireTime)) throw new TypeError('no expireTime');
  return item;
}

const isExpired = (expireTime: number) => expireTime < Date.now();

/** Flags that stop counting after a set time. */
export const SharedPreferencesWithExpiry = {
  setBool(key: string, milliseconds: number): Promise<boolean> {
    // Rounded down because `parse` refuses a fraction.
    const item: CacheItem = { value: true, expireTime: Math.floor(Date.now() + milliseconds) };
    return KtSharedPreferences.setString(prefix + key, JSON.stringify(item));
  },

  async getBool(key: string): Promise<boolean | null> {
    const stored = await KtSharedPreferences.getString(prefix + key);
    if (stored === null) return null;
    try {
      const { value, expireTime } = parse(stored);
      if (typeof value !== 'boolean') throw new TypeError('no truth value');
      if (!isExpired(expireTime)) return value;
      await KtSharedPreferences.remove(prefix + key);
    } catch (e) {
      logger.error('[SharedPreferencesWithExpiry] getBool e: ', e);
    }
    return null;
  },

  /** Runs at every start. A record that nobody can read goes too. */
  async clearExpired(): Promise<number> {
    let count = 0;
    try {
      for (const key of await KtSharedPreferences.keys()) {
        if (!key.startsWith(prefix)) continue;
        try {
          if (!isExpired(parse(await KtSharedPreferences.getString(key)).expireTime)) continue;
        } catch {
          // unreadable: removed below
        }
        await KtSharedPreferences.remove(key);
        count++;
      }
      logger.info(`SharedPreferencesWithExpiry清除了${count}个过期缓存`);
      return count;
    } catch (e) {
      logger.error('[SharedPreferencesWithExpiry] clearExpired e: ', e);
      return 0;
    }
  },
};
