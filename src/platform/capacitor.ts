import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { App } from '@capacitor/app';
import { Camera, CameraErrorCode, type CameraPermissionState } from '@capacitor/camera';
import { Clipboard } from '@capacitor/clipboard';
import { type PluginListenerHandle, registerPlugin, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core';
import { Device } from '@capacitor/device';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { Geolocation, type PermissionStatus } from '@capacitor/geolocation';
import { Haptics } from '@capacitor/haptics';
import { Keyboard } from '@capacitor/keyboard';
import { Network } from '@capacitor/network';
import { Preferences } from '@capacitor/preferences';
import { ScreenOrientation } from '@capacitor/screen-orientation';
import { Share } from '@capacitor/share';
import { TextZoom } from '@capacitor/text-zoom';
import { KeepAwake } from '@capacitor-community/keep-awake';
import { LiveUpdate } from '@capawesome/capacitor-live-update';
import { CapacitorWechat } from '@capgo/capacitor-wechat';
import { AndroidSettings, NativeSettings } from 'capacitor-native-settings';
import { openCamera } from './camera.ts';
import type {
  Bytes,
  CameraPermission,
  LocationPermission,
  Patches,
  Services,
  Stop,
  WeChatMessage,
} from './services.ts';

/** The app's own part of the Android host. */
const host = registerPlugin<{
  restartApp(): Promise<void>;
  exitApp(): Promise<void>;
  /** One at a time. It fails with the code "diskFull" where there is no room. */
  downloadApk(options: { url: string; fileName: string; headers: Record<string, string> }): Promise<{ path: string }>;
  cancelDownload(): Promise<void>;
  addListener(
    event: 'downloadProgress',
    run: (progress: { received: number; total: number }) => void,
  ): Promise<PluginListenerHandle>;
  installApk(options: { path: string }): Promise<unknown>;
  getBuild(): Promise<{ display: string; product: string; brand: string }>;
  /** How much of the keyboard's height doesn't lie over the app. */
  getKeyboardMargin(): Promise<{ height: number }>;
  savePicture(options: { fileName: string; data: string }): Promise<{ saved: boolean }>;
}>('pemvo_func_channel');

/** Its other two parts: the service that checks faces, and the view of web pages. */
const face = registerPlugin<{
  init(): Promise<void>;
  getMetaInfos(): Promise<{ value?: string }>;
  verify(check: { certifyId: string }): Promise<{ value?: string }>;
}>('face_verification');
const webView = registerPlugin<{
  /** Answers with the page's id. The page lives until it is closed. */
  open(options: { url: string }, run: (news: WebPageNews | null) => void): Promise<string>;
  /** In the screen's own pixels. Without a width the page is hidden. */
  place(options: { id: string; x: number; y: number; width: number; height: number }): Promise<void>;
  answerWish(options: { id: string; granted: boolean }): Promise<void>;
  close(options: { id: string }): Promise<void>;
  clearCache(): Promise<void>;
}>('web_view');
type WebPageNews = { begun?: true; wishes?: ('camera' | 'microphone')[]; host: string };

/** Plugins answer later than the caller may want to stop. */
const stopper =
  (handle: Promise<{ remove(): Promise<void> }>): Stop =>
  () =>
    void handle.then((listener) => listener.remove());

let resumed = true;
const resumedListeners = new Set<(resumed: boolean) => void>();
// Not "pause": that comes with each question of the system, too.
void App.addListener('appStateChange', ({ isActive }) => {
  if (isActive === resumed) return;
  resumed = isActive;
  for (const run of [...resumedListeners]) run(isActive);
});

/** As the bridge to the host wants it. A call takes only so many arguments. */
function base64(bytes: Bytes): string {
  let text = '';
  for (let i = 0; i < bytes.length; i += 0x8000) text += String.fromCharCode(...bytes.subarray(i, i + 0x8000));
  return btoa(text);
}
const picture = (bytes: Bytes) => `data:image/jpeg;base64,${base64(bytes)}`;

/** The numbers are WeChat's own. */
const scenes = { chat: 0, moments: 1, favourites: 2 };

function weChatOptions(message: WeChatMessage): Parameters<typeof CapacitorWechat.share>[0] {
  const scene = scenes[message.scene];
  if ('text' in message) return { scene, type: 'text', text: message.text };
  if ('image' in message) return { scene, type: 'image', imageUrl: picture(message.image) };
  const { url, title, description, thumbnail } = message;
  return { scene, type: 'link', link: url, title, description, thumbUrl: thumbnail ? picture(thumbnail) : undefined };
}

/** Kept in the Keystore and not with the other settings. */
const isSecret = (key: string) => key === 'token';
const connection = (status: { connected: boolean; connectionType: string }) => [
  status.connected ? status.connectionType : 'none',
];

/** What stays as it is for the whole run: each request to the servers tells it, and the bridge is slow. */
const once = <T>(ask: () => Promise<T>) => {
  let answer: Promise<T> | undefined;
  return () => {
    answer ??= ask();
    return answer;
  };
};
const deviceInfo = once(() => Promise.all([Device.getInfo(), host.getBuild()]));
const packageInfo = once(() => App.getInfo());

/** On large screens a pixel of the app is more than one of the system's. */
const appScale = () => window.visualViewport?.scale ?? 1;

// All listeners hear of the keyboard at once: the host is asked for its margin in between.
const keyboardListeners = new Set<(height: number) => void>();
let isKeyboardShown = false;
const tellKeyboard = (height: number) => {
  for (const run of [...keyboardListeners]) run(height);
};
void Keyboard.addListener('keyboardWillShow', async ({ keyboardHeight }) => {
  isKeyboardShown = true;
  const margin = await host.getKeyboardMargin();
  if (isKeyboardShown) tellKeyboard(Math.max(0, keyboardHeight - margin.height) / appScale());
});
void Keyboard.addListener('keyboardWillHide', () => {
  isKeyboardShown = false;
  tellKeyboard(0);
});

const permissions: Record<CameraPermissionState, CameraPermission> = {
  granted: 'granted',
  prompt: 'denied',
  'prompt-with-rationale': 'denied',
  denied: 'permanentlyDenied',
  limited: 'restricted',
};

/** The plugin checks a patch only where the build has named the key. */
const patches: Patches | null = import.meta.env.VITE_PATCH_PUBLIC_KEY
  ? {
      async state() {
        const number = (bundleId: string | null) => (bundleId === null ? null : Number(bundleId));
        return {
          running: number((await LiveUpdate.getCurrentBundle()).bundleId),
          next: number((await LiveUpdate.getNextBundle()).bundleId),
          failed: (await LiveUpdate.getBlockedBundles()).bundleIds.map(Number),
        };
      },
      async load({ number, url, signature }) {
        const bundleId = String(number);
        const { bundleIds } = await LiveUpdate.getDownloadedBundles();
        if (!bundleIds.includes(bundleId)) await LiveUpdate.downloadBundle({ bundleId, url, signature });
        await LiveUpdate.setNextBundle({ bundleId });
      },
      confirm: async () => void (await LiveUpdate.ready()),
    }
  : null;

const locationPermission = ({ location, coarseLocation }: PermissionStatus): LocationPermission =>
  [location, coarseLocation].includes('granted')
    ? 'whileInUse'
    : location === 'denied' && coarseLocation === 'denied'
      ? 'deniedForever'
      : 'denied';

/** The plugin's only error that doesn't end a search. */
const notFound = 'OS-PLUG-GLOC-0002';

export const capacitor: Services = {
  app: {
    get resumed() {
      return resumed;
    },
    onResumedChange(run) {
      resumedListeners.add(run);
      return () => void resumedListeners.delete(run);
    },
    onBack: (run) => stopper(App.addListener('backButton', run)),
    exit: () => host.exitApp(),
    restart: () => host.restartApp(),
  },
  preferences: {
    async get(key) {
      return isSecret(key) ? await SecureStorage.getItem(key) : (await Preferences.get({ key })).value;
    },
    set: (key, value) => (isSecret(key) ? SecureStorage.setItem(key, value) : Preferences.set({ key, value })),
    remove: (key) => (isSecret(key) ? SecureStorage.removeItem(key) : Preferences.remove({ key })),
    keys: async () => (await Preferences.keys()).keys,
  },
  device: {
    async info() {
      const [info, { display, product, brand }] = await deviceInfo();
      return {
        displayName: display,
        product,
        brand,
        model: info.model,
        osVersion: info.osVersion,
        sdkVersion: info.androidSDKVersion ?? 0,
        isPhysical: !info.isVirtual,
      };
    },
    androidId: async () => (await Device.getId()).identifier,
    textScale: async () => (await TextZoom.getPreferred()).value,
  },
  package: {
    info: packageInfo,
    async download({ url, fileName, headers, signal, onProgress }) {
      const progress = await host.addListener('downloadProgress', ({ received, total }) => onProgress(received, total));
      const cancel = () => void host.cancelDownload();
      signal.addEventListener('abort', cancel);
      try {
        signal.throwIfAborted();
        return (await host.downloadApk({ url, fileName, headers })).path;
      } finally {
        signal.removeEventListener('abort', cancel);
        void progress.remove();
      }
    },
    install: (path) => host.installApk({ path }),
  },
  patches,
  network: {
    status: async () => connection(await Network.getStatus()),
    onChange: (run) => stopper(Network.addListener('networkStatusChange', (status) => run(connection(status)))),
  },
  vibration: {
    available: async () => true,
    vibrate: (duration) => Haptics.vibrate({ duration }),
  },
  screen: {
    orientation: (orientation) =>
      ScreenOrientation.lock({ orientation }).then(
        () => true,
        () => false,
      ),
    async systemBars(bars) {
      await Promise.allSettled([
        SystemBars.setStyle({ style: SystemBarsStyle.Dark }),
        SystemBars[bars === 'none' ? 'hide' : 'show']({ bar: SystemBarType.StatusBar }),
        SystemBars[bars === 'edgeToEdge' ? 'show' : 'hide']({ bar: SystemBarType.NavigationBar }),
      ]);
    },
    keepAwake: (awake) => (awake ? KeepAwake.keepAwake() : KeepAwake.allowSleep()).catch(() => {}),
  },
  keyboard: {
    onHeight(run) {
      keyboardListeners.add(run);
      return () => void keyboardListeners.delete(run);
    },
    show: () => void Keyboard.show(),
  },
  camera: {
    permission: async () => permissions[(await Camera.checkPermissions()).camera],
    requestPermission: async () => permissions[(await Camera.requestPermissions({ permissions: ['camera'] })).camera],
    open: openCamera,
  },
  location: {
    // The plugin refuses to tell the permission while the phone looks for no position.
    isEnabled: () =>
      Geolocation.checkPermissions().then(
        () => true,
        () => false,
      ),
    permission: async () => locationPermission(await Geolocation.checkPermissions()),
    requestPermission: async () => locationPermission(await Geolocation.requestPermissions()),
    watch(run, onFailure) {
      const id = Geolocation.watchPosition(
        // Whoever asks knows how long to wait. The plugin would fall silent when its own time is over.
        { enableHighAccuracy: true, interval: 3000, minimumUpdateInterval: 3000, timeout: 2 ** 31 - 1 },
        (position, error) => {
          if (position) run(position.coords);
          else if (error?.code === notFound) run(null);
          else onFailure(error);
        },
      );
      return () => void id.then((id) => Geolocation.clearWatch({ id })).catch(() => {});
    },
    openSettings: async () => void (await NativeSettings.openAndroid({ option: AndroidSettings.Location })),
  },
  openSettings: async () => {
    await NativeSettings.openAndroid({ option: AndroidSettings.ApplicationDetails });
  },
  album: {
    savePng: async (bytes, fileName) => (await host.savePicture({ fileName, data: base64(bytes) })).saved,
    async pickPicture() {
      const chosen = await Camera.chooseFromGallery({}).catch((e) => {
        if (e.code === CameraErrorCode.ChooseMediaCancelled) return null;
        throw e;
      });
      const path = chosen?.results[0]?.webPath;
      if (!path) return null;
      // The bridge would send a Chinese name as rubbish, and the form with it.
      return new File([await (await fetch(path)).blob()], encodeURIComponent(path.split('/').at(-1)!));
    },
  },
  async share(content) {
    let files: string[] | undefined;
    if ('png' in content) {
      const { png, fileName } = content;
      files = [(await Filesystem.writeFile({ path: fileName, data: base64(png), directory: Directory.Cache })).uri];
    }
    try {
      await Share.share('text' in content ? { text: content.text } : { files });
      return true;
    } catch (e) {
      if ((e as Error).message === 'Share canceled') return false;
      throw e;
    }
  },
  weChat: {
    register: (appId) => CapacitorWechat.initialize({ appId }).then(() => true),
    isInstalled: async () => (await CapacitorWechat.isInstalled()).installed,
    async share(message) {
      // Who stays in WeChat sends no answer. It has taken the message once it stands before the app.
      const taken = new Promise<void>((resolve) => {
        const stop = capacitor.app.onResumedChange((resumed) => {
          if (resumed) return;
          stop();
          resolve();
        });
      });
      await Promise.race([taken, CapacitorWechat.share(weChatOptions(message))]);
      return true;
    },
  },
  copyText: (text) => Clipboard.write({ string: text }),
  face: {
    init: () => face.init(),
    getMetaInfos: async () => (await face.getMetaInfos()).value ?? null,
    verify: async (check) => (await face.verify(check)).value ?? null,
  },
  openWebPage(url, { onBegun, onWish }) {
    const opened = webView.open({ url }, async (news) => {
      if (news?.begun) onBegun();
      if (news?.wishes) {
        const granted = await onWish(news.wishes, news.host);
        await webView.answerWish({ id: await opened, granted });
      }
    });
    return {
      async place(box) {
        const scale = devicePixelRatio * appScale();
        const { x, y, width, height } = box ?? { x: 0, y: 0, width: 0, height: 0 };
        const [left, top, right, bottom] = [x, y, x + width, y + height].map((edge) => Math.round(edge * scale));
        await webView.place({ id: await opened, x: left, y: top, width: right - left, height: bottom - top });
      },
      close: async () => webView.close({ id: await opened }),
    };
  },
  clearWebCache: () => webView.clearCache(),
};
