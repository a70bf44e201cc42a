/*
 * Carries out the app's platform services on Android by passing calls on to Capacitor plugins, to
 * the app's own host plugins or to the browser. Answers are cut down to the shapes that the rest
 * of the app expects, and binary data crosses the bridge as base64. The resumed flag and the
 * keyboard's state are shared by the whole module: their listeners are registered once on loading
 * and pass the news on to the subscribers.
 */
import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { App } from '@capacitor/app';
import { Camera, CameraErrorCode, type CameraPermissionState } from '@capacitor/camera';
import { Clipboard } from '@capacitor/clipboard';
import { SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core';
import { Device } from '@capacitor/device';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { Haptics } from '@capacitor/haptics';
import { Keyboard } from '@capacitor/keyboard';
import { type ConnectionStatus, Network } from '@capacitor/network';
import { Preferences } from '@capacitor/preferences';
import { ScreenOrientation } from '@capacitor/screen-orientation';
import { Share } from '@capacitor/share';
import { TextZoom } from '@capacitor/text-zoom';
import { KeepAwake } from '@capacitor-community/keep-awake';
import { AndroidSettings, NativeSettings } from 'capacitor-native-settings';
import { browser } from './browser.ts';
import { openCamera } from './camera.ts';
import { base64, face, host, once, webView } from './capacitor_host.ts';
import { installer, ready } from './capacitor_installer.ts';
import './capacitor_requests.ts';
import { weChat } from './capacitor_wechat.ts';
import { listeners } from './listeners.ts';
import type { CameraPermission, Services, Stop } from './services.ts';

/** Plugins answer later than the caller may want to stop. */
const stopper =
  (handle: Promise<{ remove(): Promise<void> }>): Stop =>
  () =>
    void handle.then((listener) => listener.remove());

let resumed = true;
const resumedNews = listeners<boolean>();
// Not "pause": that comes with each question of the system, too.
void App.addListener('appStateChange', ({ isActive }) => {
  // An event that repeats the known state ends here, so subscribers hear of changes only. The flag
  // is set before they are told, so one that reads `resumed` in its callback finds the new value.
  if (isActive === resumed) return;
  resumed = isActive;
  resumedNews.tell(isActive);
});

/** Kept in the Keystore and not with the other settings. */
const isSecret = (key: string) => key === 'token';
/** Not `connected`: Android says so only once it has reached servers of Google's, and some never do. */
const connection = (status: ConnectionStatus) => [status.connectionType];

/**
 * Both questions go out at the same time. The promise itself is kept, so callers that come while
 * it is pending share the one request.
 */
const deviceInfo = once(() => Promise.all([Device.getInfo(), host.getBuild()]));

/** On large screens a pixel of the app is more than one of the system's. */
const appScale = () => window.visualViewport?.scale ?? 1;

// All listeners hear of the keyboard at once: the host is asked for its margin in between.
const keyboardNews = listeners<number>();
let isKeyboardShown = false;
void Keyboard.addListener('keyboardWillShow', async ({ keyboardHeight }) => {
  isKeyboardShown = true;
  const margin = await host.getKeyboardMargin();
  // The keyboard may have gone while the host was asked. Without this check the late height would
  // follow the 0 of the hide event and leave a gap on the screen. With a height of 300, a margin
  // of 48 and a scale of 1.2, listeners get 252 / 1.2 = 210.
  if (isKeyboardShown) keyboardNews.tell(Math.max(0, keyboardHeight - margin.height) / appScale());
});
void Keyboard.addListener('keyboardWillHide', () => {
  isKeyboardShown = false;
  keyboardNews.tell(0);
});

/**
 * In both prompt states the system may still show its question, so they count as a plain denial
 * that can be asked about again. Only "denied" becomes the permanent one.
 */
const permissions: Record<CameraPermissionState, CameraPermission> = {
  granted: 'granted',
  prompt: 'denied',
  'prompt-with-rationale': 'denied',
  denied: 'permanentlyDenied',
  limited: 'restricted',
};

/** Many phones save their photos as HEIC, which no web view draws. With each photo, the picker sends a smaller JPEG. */
function isDrawable(photo: Blob): Promise<boolean> {
  const image = new Image();
  image.src = URL.createObjectURL(photo);
  // The handlers may be set after `src`, because load and error events arrive in a later task.
  // Either outcome settles the promise, and only then is the object URL released.
  return new Promise<boolean>((resolve) => {
    image.onload = () => resolve(true);
    image.onerror = () => resolve(false);
  }).finally(() => URL.revokeObjectURL(image.src));
}

export const capacitor: Services = {
  app: {
    // A getter, so that each read gives the present state and not the one from when this object
    // was built.
    get resumed() {
      return resumed;
    },
    onResumedChange: resumedNews.listen,
    onBack: (run) => stopper(App.addListener('backButton', run)),
    // The process outlives the app. Its clock would go on, and take a new patch back from whoever soon returns.
    exit: () => ready().finally(() => host.exitApp()),
    restart: () => host.restartApp(),
  },
  preferences: {
    async get(key) {
      return isSecret(key) ? await SecureStorage.getItem(key) : (await Preferences.get({ key })).value;
    },
    set: (key, value) => (isSecret(key) ? SecureStorage.setItem(key, value) : Preferences.set({ key, value })),
    remove: (key) => (isSecret(key) ? SecureStorage.removeItem(key) : Preferences.remove({ key })),
    // Lists the ordinary settings only. The secret key is written to the other store and doesn't
    // show up here.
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
  ...installer,
  network: {
    status: async () => connection(await Network.getStatus()),
    onChange(run) {
      let former = '';
      // The phone also tells each change of the signal's strength.
      const tell = (status: ConnectionStatus) => {
        const news = JSON.stringify(status);
        // The first event always passes, as no JSON text equals the empty start value. The whole
        // status is compared, so a change of `connected` alone passes too and `run` hears the same
        // type again.
        if (news !== former) run(connection(status));
        former = news;
      };
      return stopper(Network.addListener('networkStatusChange', tell));
    },
  },
  post({ url, headers, body, timeout }) {
    const data = body ? base64(body) : '';
    // The language comes after the caller's headers and so replaces an entry of the same spelling.
    return host.post({ url, headers: { ...headers, 'Accept-Language': navigator.language }, data, timeout });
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
      // The three calls are independent: one that fails neither stops the others nor rejects the
      // whole. "none" hides both bars, "edgeToEdge" shows both, and any other value shows the
      // status bar alone.
      await Promise.allSettled([
        SystemBars.setStyle({ style: SystemBarsStyle.Dark }),
        SystemBars[bars === 'none' ? 'hide' : 'show']({ bar: SystemBarType.StatusBar }),
        SystemBars[bars === 'edgeToEdge' ? 'show' : 'hide']({ bar: SystemBarType.NavigationBar }),
      ]);
    },
    keepAwake: (awake) => (awake ? KeepAwake.keepAwake() : KeepAwake.allowSleep()).catch(() => {}),
  },
  keyboard: {
    onHeight: keyboardNews.listen,
    show: () => void Keyboard.show(),
  },
  camera: {
    permission: async () => permissions[(await Camera.checkPermissions()).camera],
    requestPermission: async () => permissions[(await Camera.requestPermissions({ permissions: ['camera'] })).camera],
    open: openCamera,
  },
  // No release opens a page that asks for it, so the package has neither a plugin nor a permission for it.
  location: browser.location,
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
      // The defaults cover a cancelled choice as well as an empty list of results; both end as
      // null below.
      const [{ webPath: path, thumbnail } = {}] = chosen?.results ?? [];
      if (!path) return null;
      const name = path.split('/').at(-1)!;
      const photo = await (await fetch(path)).blob();
      // Without a thumbnail there is nothing to fall back on, so the original is returned
      // untested.
      if (!thumbnail || (await isDrawable(photo))) return new File([photo], name);
      const jpeg = Uint8Array.from(atob(thumbnail), (letter) => letter.charCodeAt(0));
      // Only the last extension is replaced, as the bytes are now a JPEG: "a.b.heic" becomes
      // "a.b.jpg".
      return new File([jpeg], name.replace(/\.\w+$/, '.jpg'));
    },
  },
  async share(content) {
    let files: string[] | undefined;
    if ('png' in content) {
      const { png, fileName } = content;
      // The share sheet takes files by their address, so the picture has to be written out first.
      files = [(await Filesystem.writeFile({ path: fileName, data: base64(png), directory: Directory.Cache })).uri];
    }
    try {
      await Share.share('text' in content ? { text: content.text } : { files });
      return true;
    } catch (e) {
      // Closing the share sheet rejects like a real failure and is told apart by this exact text
      // alone. Check it whenever the plugin is updated.
      if ((e as Error).message === 'Share canceled') return false;
      throw e;
    }
  },
  weChat,
  copyText: (text) => Clipboard.write({ string: text }),
  face: {
    init: () => face.init(),
    getMetaInfos: async () => (await face.getMetaInfos()).value ?? null,
    verify: async (check) => (await face.verify(check)).value ?? null,
  },
  openWebPage(url, { onBegun, onWish }) {
    // The promise of the id is kept without waiting, so the caller gets its controls at once.
    // Whatever needs the id awaits it, including the answer to a wish that comes before the page's
    // id is known.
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
        // The edges are rounded and not the size, so boxes that touch in the layout also touch on
        // the screen. At scale 1.5, x 10.3 and width 20.3 give the edges 15 and 46, hence a width
        // of 31; rounding the width by itself would give 30 and leave a gap. A null box ends with
        // width 0, which hides the page.
        const [left, top, right, bottom] = [x, y, x + width, y + height].map((edge) => Math.round(edge * scale));
        await webView.place({ id: await opened, x: left, y: top, width: right - left, height: bottom - top });
      },
      close: async () => webView.close({ id: await opened }),
    };
  },
  clearWebCache: () => webView.clearCache(),
};
