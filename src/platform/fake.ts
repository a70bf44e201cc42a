/*
 * Builds a set of services that lives in memory, makes it the global `platform` and hands back the
 * means to drive it. The services read variables that this one call owns; `setResumed` and
 * `setNetwork` change them first and tell the listeners afterwards, so a listener that asks again
 * already gets the new value. Another call starts with fresh state and takes the place of the
 * former platform.
 */
import { CameraError } from './camera.ts';
import { setPlatform } from './index.ts';
import { listeners } from './listeners.ts';
import type { Services } from './services.ts';

/**
 * A service given here replaces the built-in one whole, so `network` needs both `status` and
 * `onChange`. Only `package` is merged member by member: `{ package: { install: null } }` keeps
 * `info` and `download`.
 */
type Parts = Partial<Omit<Services, 'package'>> & { package?: Partial<Services['package']> };

/**
 * A phone for tests: it keeps everything in memory. `stored` is what its store holds; `setResumed` and `setNetwork` do
 * what its user and the world do to it.
 */
export function fakePlatform(parts: Parts = {}) {
  const stored = new Map<string, string>();
  const [resumedNews, networkNews] = [listeners<boolean>(), listeners<string[]>()];
  let resumed = true;
  let network = ['wifi'];
  const services: Services = {
    app: {
      // A getter, since a plain property would keep the value from when the object was built.
      get resumed() {
        return resumed;
      },
      onResumedChange: resumedNews.listen,
      onBack: () => () => {},
      exit: async () => {},
      restart: async () => {},
    },
    preferences: {
      // A Map answers undefined for a missing key, where the contract wants null. A stored empty
      // string stays as it is.
      get: async (key) => stored.get(key) ?? null,
      set: async (key, value) => void stored.set(key, value),
      remove: async (key) => void stored.delete(key),
      keys: async () => [...stored.keys()],
    },
    device: {
      info: async () => ({
        displayName: 'Test phone',
        product: null,
        brand: null,
        model: 'T1',
        osVersion: '14',
        sdkVersion: 34,
        isPhysical: true,
      }),
      androidId: async () => null,
      textScale: async () => 1,
    },
    patches: null,
    network: { status: async () => network, onChange: networkNews.listen },
    post: null,
    vibration: { available: async () => false, vibrate: async () => {} },
    screen: { orientation: async () => true, systemBars: async () => {}, keepAwake: async () => {} },
    keyboard: { onHeight: () => () => {}, show: () => {} },
    camera: {
      permission: async () => 'granted',
      requestPermission: async () => 'granted',
      open: async () => {
        throw new CameraError('unsupported');
      },
    },
    location: {
      isEnabled: async () => true,
      permission: async () => 'whileInUse',
      requestPermission: async () => 'whileInUse',
      watch: () => () => {},
      openSettings: async () => {},
    },
    openSettings: async () => {},
    album: { savePng: async () => true, pickPicture: async () => null },
    share: async () => true,
    weChat: { register: async () => true, isInstalled: async () => false, share: async () => true },
    copyText: async () => {},
    face: { init: async () => {}, getMetaInfos: async () => 'Test phone', verify: async () => null },
    openWebPage: null,
    clearWebCache: async () => {},
    ...parts,
    package: {
      // Has to stand after the spread of `parts`, which would otherwise put an incomplete
      // `package` in place of this one.
      info: async () => ({ name: 'Pemvo', version: '1.0.0', build: '1' }),
      download: async ({ fileName }) => fileName,
      install: async () => {},
      ...parts.package,
    },
  };
  setPlatform(services);
  return {
    stored,
    // Reaches only the built-in `app`; one that came in `parts` notices nothing.
    setResumed(value: boolean) {
      resumed = value;
      resumedNews.tell(value);
    },
    setNetwork(value: string[]) {
      network = value;
      networkNews.tell(value);
    },
  };
}
