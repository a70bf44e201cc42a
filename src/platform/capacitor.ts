import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { App } from '@capacitor/app';
import { AppLauncher } from '@capacitor/app-launcher';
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
}>('pemvo_func_channel');

/** The parts of the Android host that belong to others: the service that checks faces, and the view of web pages. */
const face = registerPlugin<{
  init(): Promise<void>;
  getMetaInfos(): Promise<{ value: string | null }>;
  verify(check: { certifyId: string }): Promise<{ value: string | null }>;
}>('face_verification');
const webView = registerPlugin<{ clearCache(): Promise<void> }>('web_view');

/** Plugins answer later than the caller may want to stop. */
const stopper =
  (handle: Promise<{ remove(): Promise<void> }>): Stop =>
  () =>
    void handle.then((listener) => listener.remove());

let resumed = true;
void App.addListener('resume', () => {
  resumed = true;
});
void App.addListener('pause', () => {
  resumed = false;
});

/** As the bridge to the host wants it. */
const base64 = (bytes: Bytes) => btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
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

/** The plugin's errors that don't end a search. */
const notFound = 'OS-PLUG-GLOC-0002';
const stillSearching = 'OS-PLUG-GLOC-0010';

export const capacitor: Services = {
  app: {
    get resumed() {
      return resumed;
    },
    onResumedChange(run) {
      const stops = [
        stopper(App.addListener('resume', () => run(true))),
        stopper(App.addListener('pause', () => run(false))),
      ];
      return () => {
        for (const stop of stops) stop();
      };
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
      const info = await Device.getInfo();
      return {
        displayName: info.name ?? null,
        product: null,
        brand: info.manufacturer,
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
    info: () => App.getInfo(),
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
      const stops = [
        stopper(Keyboard.addListener('keyboardWillShow', ({ keyboardHeight }) => run(keyboardHeight))),
        stopper(Keyboard.addListener('keyboardWillHide', () => run(0))),
      ];
      return () => {
        for (const stop of stops) stop();
      };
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
        { enableHighAccuracy: true, interval: 3000, minimumUpdateInterval: 3000 },
        (position, error) => {
          if (position) run(position.coords);
          else if (error?.code === notFound) run(null);
          else if (error?.code !== stillSearching) onFailure(error);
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
    async savePng(bytes, fileName) {
      if ((await Device.getInfo()).androidSDKVersion! < 29) {
        const { publicStorage } = await Filesystem.requestPermissions();
        if (publicStorage !== 'granted') return false;
      }
      await Filesystem.writeFile({
        path: `Pictures/${fileName}`,
        data: base64(bytes),
        directory: Directory.ExternalStorage,
      });
      return true;
    },
    async pickPicture() {
      const chosen = await Camera.chooseFromGallery({}).catch((e) => {
        if (e.code === CameraErrorCode.ChooseMediaCancelled) return null;
        throw e;
      });
      const path = chosen?.results[0]?.webPath;
      return path ? new File([await (await fetch(path)).blob()], path.split('/').at(-1)!) : null;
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
    getMetaInfos: async () => (await face.getMetaInfos()).value,
    verify: async (check) => (await face.verify(check)).value,
  },
  clearWebCache: () => webView.clearCache(),
  openExternal: async (url) => (await AppLauncher.openUrl({ url })).completed,
};
