import { platform } from '../platform/index.ts';
import { logger } from './logger.ts';

type Values = { text: string; int: number; real: number; flag: boolean; list: string[] };
type Kind = keyof Values;

/**
 * Written values are read from memory at once, whatever the phone's store still has to do or fails to do: the login writes
 * its token and the next request reads it.
 */
const memory = new Map<string, string | null>();

/** For tests that change phones. */
export const forgetMemory = () => memory.clear();

/** A stored value says of which kind it is, since 1 may be a whole number or a real one. */
async function read<K extends Kind>(kind: K, key: string): Promise<Values[K] | null> {
  try {
    if (!memory.has(key)) {
      const stored = await platform.preferences.get(key);
      if (!memory.has(key)) memory.set(key, stored);
    }
    const stored = memory.get(key);
    if (stored == null) return null;
    if (!stored.startsWith(`${kind}:`)) throw new TypeError(`"${key}" holds no ${kind}`);
    return JSON.parse(stored.slice(kind.length + 1));
  } catch (e) {
    logger.error(`[KtSharedPreferences] get ${key} e: `, e);
    return null;
  }
}

async function write<K extends Kind>(kind: K, key: string, value: Values[K]): Promise<boolean> {
  const stored = `${kind}:${JSON.stringify(value)}`;
  memory.set(key, stored);
  try {
    await platform.preferences.set(key, stored);
    return true;
  } catch (e) {
    logger.error(`[KtSharedPreferences] set ${key} e: `, e);
    return false;
  }
}

/** Typed values by key. A value that is missing, of another kind or unreadable is null; no operation fails. */
export const KtSharedPreferences = {
  getString: (key: string) => read('text', key),
  getInt: (key: string) => read('int', key),
  getDouble: (key: string) => read('real', key),
  getBool: (key: string) => read('flag', key),
  getStringList: (key: string) => read('list', key),
  setString: (key: string, value: string) => write('text', key, value),
  setInt: (key: string, value: number) => write('int', key, value),
  setDouble: (key: string, value: number) => write('real', key, value),
  setBool: (key: string, value: boolean) => write('flag', key, value),
  setStringList: (key: string, value: string[]) => write('list', key, value),

  async remove(key: string): Promise<boolean> {
    memory.set(key, null);
    try {
      await platform.preferences.remove(key);
      return true;
    } catch (e) {
      logger.error(`[KtSharedPreferences] remove ${key} e: `, e);
      return false;
    }
  },

  async keys(): Promise<string[]> {
    return platform.preferences.keys();
  },
};
