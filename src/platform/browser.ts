import { version } from '../../package.json';
import { type CameraError, openCamera } from './camera.ts';
import { listeners } from './listeners.ts';
import { onPhoneMessage } from './phone_messages.ts';
import type { CameraPermission, LocationPermission, Orientation, Services } from './services.ts';

/** In development: which of several phones side by side this is, its text size, whether it starts `offline`, or refuses to turn. */
const options = new URLSearchParams(location.search);
const phone = options.get('phone') ?? '';
const prefix = phone && `${phone}:`;

const news = {
  back: listeners<void>(),
  resumed: listeners<boolean>(),
  network: listeners<string[]>(),
  keyboard: listeners<number>(),
};

/** What the back key does while a screen that isn't the app's lies above it. */
let leaveOther: (() => void) | undefined;
const untilLeft = <T>({ result, breakOff }: { result: Promise<T>; breakOff(): void }) => {
  leaveOther = breakOff;
  return result.finally(() => {
    leaveOther = undefined;
  });
};
const pressBack = () => (leaveOther ? leaveOther() : news.back.tell());

let resumed = !document.hidden;
let isAlbumOpen = true;
let textScale = Number(options.get('text') ?? 1);
/** In development it is there, and how it answers, or it isn't. */
let weChat: 'missing' | 'accepts' | 'refuses' | 'fails' = 'missing';
let network = navigator.onLine && !options.has('offline') ? ['wifi'] : ['none'];

function setResumed(value: boolean) {
  if (value === resumed) return;
  resumed = value;
  news.resumed.tell(value);
}

function setNetwork(value: string[]) {
  network = value;
  news.network.tell(value);
}

/** Listens to the browser, and in development to the phone's frame and to journeys. */
function connect() {
  document.addEventListener('visibilitychange', () => setResumed(!document.hidden));
  window.addEventListener('online', () => setNetwork(['wifi']));
  window.addEventListener('offline', () => setNetwork(['none']));
  window.addEventListener('keydown', (event) => {
    if (event.key === 'Escape' && !event.isComposing) pressBack();
  });
  // One entry is ahead of the first, so that the browser's back comes here and doesn't leave the page. Browsers pass over
  // what a page adds by itself, so the first tap adds it, and whoever has left it is sent there again. It outlives a reload.
  if (history.state !== 'app')
    document.addEventListener('click', () => history.pushState('app', ''), { capture: true, once: true });
  window.addEventListener('popstate', ({ state }) => {
    if (state === 'app') return;
    history.forward();
    pressBack();
  });
  // A mouse drags no pictures. Firefox has no style that says so.
  document.addEventListener('dragstart', (event) => event.target instanceof HTMLImageElement && event.preventDefault());
  // The soft keyboard shrinks only what is seen, not the page.
  const seen = window.visualViewport;
  seen?.addEventListener('resize', () => news.keyboard.tell(Math.max(0, Math.round(innerHeight - seen.height))));

  if (!import.meta.env.DEV) return;
  if (options.get('camera')) void import('./stand_in_camera.ts');
  if (options.get('location')) void import('./stand_in_location.ts');
  onPhoneMessage(({ phone: change, value }) => {
    if (change === 'back') pressBack();
    if (change === 'resumed') setResumed(Boolean(value));
    if (change === 'network') setNetwork(value ? ['wifi'] : ['none']);
    if (change === 'text') textScale = Number(value);
    if (change === 'album') isAlbumOpen = Boolean(value);
    if (change === 'weChat') weChat = value;
    if (change === 'keyboard') news.keyboard.tell(Number(value));
  });
}
connect();

/** The frame around the app in development turns, darkens or closes as a phone would. */
const tellFrame = (phone: string, value?: unknown) => {
  if (window.parent !== window) window.parent.postMessage({ phone, value }, location.origin);
};

async function orientation(wanted: Orientation): Promise<boolean> {
  tellFrame('orientation', wanted);
  if (window.parent !== window) return !options.has('norotate');
  try {
    await (screen.orientation as ScreenOrientation & { lock(to: string): Promise<void> }).lock(wanted);
    return true;
  } catch {
    return false; // most browsers lock only in full screen
  }
}

const permissions: Record<PermissionState, CameraPermission> = {
  granted: 'granted',
  prompt: 'denied',
  denied: 'permanentlyDenied',
};
const locationPermissions: Record<PermissionState, LocationPermission> = {
  granted: 'whileInUse',
  prompt: 'denied',
  denied: 'deniedForever',
};

let wakeLock: Promise<WakeLockSentinel | undefined> | undefined;

async function keepAwake(awake: boolean): Promise<void> {
  void wakeLock?.then((lock) => lock?.release());
  wakeLock = awake ? navigator.wakeLock?.request('screen').catch(() => undefined) : undefined;
}
// A browser lets go whenever its page is hidden.
news.resumed.listen((resumed) => void (resumed && wakeLock && keepAwake(true)));

export const browser: Services = {
  app: {
    get resumed() {
      return resumed;
    },
    onResumedChange: news.resumed.listen,
    onBack: news.back.listen,
    async exit() {
      tellFrame('exit');
      document.body.replaceChildren();
      document.documentElement.style.background = '#000';
    },
    restart: async () => location.reload(),
  },
  preferences: {
    get: async (key) => localStorage.getItem(prefix + key),
    set: async (key, value) => localStorage.setItem(prefix + key, value),
    remove: async (key) => localStorage.removeItem(prefix + key),
    keys: async () =>
      Object.keys(localStorage)
        .filter((key) => key.startsWith(prefix))
        .map((key) => key.slice(prefix.length)),
  },
  device: {
    info: async () => ({
      displayName: phone || null,
      product: null,
      brand: 'browser',
      model: 'browser',
      osVersion: '14',
      sdkVersion: 34,
      isPhysical: true,
    }),
    androidId: async () => null,
    textScale: async () => textScale,
  },
  // Nothing is installed here. In development a stand-in takes the place of these two.
  package: {
    info: async () => ({ name: 'Pemvo', version, build: '1' }),
    download: async () => Promise.reject(new Error('no packages in a browser')),
    install: null,
  },
  patches: null,
  network: { status: async () => network, onChange: news.network.listen },
  post: null,
  vibration: {
    available: async () => 'vibrate' in navigator,
    vibrate: async (milliseconds) => void navigator.vibrate?.(milliseconds),
  },
  screen: {
    orientation,
    systemBars: async (bars) => tellFrame('systemBars', bars),
    keepAwake,
  },
  keyboard: { onHeight: news.keyboard.listen, show: () => {} },
  camera: {
    permission: async () => permissions[(await navigator.permissions.query({ name: 'camera' })).state],
    async requestPermission() {
      try {
        (await openCamera()).close();
      } catch (cause) {
        if ((cause as CameraError).reason === 'permissionDenied') return 'denied';
      }
      return 'granted';
    },
    open: openCamera,
  },
  location: {
    isEnabled: async () => Boolean(navigator.geolocation),
    permission: async () => locationPermissions[(await navigator.permissions.query({ name: 'geolocation' })).state],
    async requestPermission() {
      await new Promise<unknown>((resolve) => navigator.geolocation.getCurrentPosition(resolve, resolve));
      return browser.location.permission();
    },
    watch(run, onFailure) {
      const { geolocation } = navigator;
      if (!geolocation) {
        const timer = setTimeout(() => onFailure(new Error('this page may not ask')));
        return () => clearTimeout(timer);
      }
      const id = geolocation.watchPosition(
        ({ coords }) => run(coords),
        (error) => (error.code === error.PERMISSION_DENIED ? onFailure(error) : run(null)),
        { enableHighAccuracy: true },
      );
      return () => geolocation.clearWatch(id);
    },
    openSettings: async () => tellFrame('settings'),
  },
  openSettings: async () => tellFrame('settings'),
  album: {
    async savePng(bytes, fileName) {
      if (!isAlbumOpen) return false;
      const url = URL.createObjectURL(new Blob([bytes], { type: 'image/png' }));
      Object.assign(document.createElement('a'), { href: url, download: fileName }).click();
      setTimeout(() => URL.revokeObjectURL(url), 10_000);
      tellFrame('sent', { to: 'album', image: bytes });
      return true;
    },
    pickPicture: () =>
      new Promise((resolve) => {
        const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*' });
        input.onchange = () => resolve(input.files?.[0] ?? null);
        input.oncancel = () => resolve(null);
        input.click();
      }),
  },
  async share(content) {
    if (import.meta.env.DEV) {
      const isSent = await untilLeft((await import('./stand_in_share.ts')).chooseReceiver(content));
      if (isSent) tellFrame('sent', { to: 'somebody', ...('png' in content ? { image: content.png } : content) });
      return isSent;
    }
    try {
      await navigator.share(
        'png' in content ? { files: [new File([content.png], content.fileName, { type: 'image/png' })] } : content,
      );
      return true;
    } catch (e) {
      if ((e as Error).name === 'AbortError') return false;
      throw e;
    }
  },
  weChat: {
    register: async () => false,
    isInstalled: async () => weChat !== 'missing',
    async share({ scene, ...message }) {
      if (weChat === 'fails') throw new Error('WeChat has ended');
      if (weChat === 'accepts') tellFrame('sent', { to: `WeChat: ${scene}`, ...message });
      return weChat === 'accepts';
    },
  },
  copyText: (text) => navigator.clipboard.writeText(text),
  // No such service runs in a browser. In development a small screen stands for it.
  face: {
    init: async () => {},
    getMetaInfos: async () => (import.meta.env.DEV ? navigator.userAgent : null),
    verify: async ({ certifyId }) =>
      import.meta.env.DEV ? untilLeft((await import('./stand_in_face.ts')).checkFace(certifyId)) : null,
  },
  openWebPage: null,
  async clearWebCache() {
    // Only secure pages have such a store.
    const store = globalThis.caches as CacheStorage | undefined;
    for (const name of (await store?.keys()) ?? []) await store?.delete(name);
  },
};
