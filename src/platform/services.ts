/**
 * What the app asks of the phone. Each service has a side for the browser (`browser.ts`) and one for the Android host
 * (`capacitor.ts`); whoever needs a service takes it from `platform`.
 */
export type Services = {
  app: {
    /** In the foreground or not. Loss of focus alone doesn't count. */
    readonly resumed: boolean;
    onResumedChange(run: (resumed: boolean) => void): Stop;
    /** The phone's back key, the browser's back and Escape. */
    onBack(run: () => void): Stop;
    exit(): Promise<void>;
    restart(): Promise<void>;
  };
  /** Small values that survive a restart. "token" lies in the device's protected store. */
  preferences: {
    get(key: string): Promise<string | null>;
    set(key: string, value: string): Promise<void>;
    remove(key: string): Promise<void>;
    keys(): Promise<string[]>;
  };
  device: {
    info(): Promise<DeviceInfo>;
    /** The system's own id of this installation, if it has one. */
    androidId(): Promise<string | null>;
    /** The text size chosen in the system's settings, as a factor. */
    textScale(): Promise<number>;
  };
  /** The app as it is installed, and newer packages of it. */
  package: {
    info(): Promise<{ name: string; version: string; build: string }>;
    /**
     * Writes one straight to the disk, and answers its path. A lost line, a full disk (`code` "diskFull") and `signal` end
     * it with an error; nothing of it stays then.
     */
    download(download: Download): Promise<string>;
    /** The host installs only a whole package of this very app, signed by the same key. In a browser nothing is installed. */
    install: ((path: string) => Promise<unknown>) | null;
  };
  /** Newer code for the installed package. Nothing where there is no such service, or no key to check it with. */
  patches: Patches | null;
  network: {
    /** For example ["wifi"]; no connection is ["none"]. */
    status(): Promise<string[]>;
    onChange(run: (status: string[]) => void): Stop;
  };
  /**
   * Sends what changes something. Where no answer has come in time it fails, and is over: the server then gets no more of it.
   * Null where the page's own requests can be taken back.
   */
  post: ((request: Post) => Promise<Reply>) | null;
  vibration: { available(): Promise<boolean>; vibrate(milliseconds: number): Promise<void> };
  /** What the system refuses here stays as it is, and nothing fails. */
  screen: {
    /** Answers whether the system agreed. Where it didn't, the app root is turned by CSS. */
    orientation(orientation: Orientation): Promise<boolean>;
    /** Which of the system's bars stand over the app. */
    systemBars(bars: 'status' | 'edgeToEdge' | 'none'): Promise<void>;
    keepAwake(awake: boolean): Promise<void>;
  };
  keyboard: {
    /** How much of the app's height the soft keyboard covers; 0 when it is gone. */
    onHeight(run: (height: number) => void): Stop;
    /** Raises it for the focused field. Android's WebView doesn't where a script moved the focus. */
    show(): void;
  };
  camera: {
    permission(): Promise<CameraPermission>;
    requestPermission(): Promise<CameraPermission>;
    /** The camera at the back. It fails with a `CameraError`. */
    open(): Promise<Camera>;
  };
  location: {
    /** Whether the phone looks for its position at all. */
    isEnabled(): Promise<boolean>;
    permission(): Promise<LocationPermission>;
    requestPermission(): Promise<LocationPermission>;
    /**
     * Asks for the permission where that is still open, and tells the positions from then on, in degrees of WGS 84; null is
     * one that couldn't be found. Once it has failed, nothing more comes.
     */
    watch(run: (position: Position | null) => void, onFailure: (cause: unknown) => void): Stop;
    openSettings(): Promise<void>;
  };
  /** The app's own page in the system's settings, where what was refused for good can be allowed. */
  openSettings(): Promise<void>;
  album: {
    /** Answers false where the user doesn't allow it. */
    savePng(bytes: Bytes, fileName: string): Promise<boolean>;
    /** The picture that the user picks, if any. */
    pickPicture(): Promise<File | null>;
  };
  /** Opens the system's own share sheet, and answers whether the user has sent it to somebody. */
  share(content: { text: string } | { png: Bytes; fileName: string }): Promise<boolean>;
  weChat: {
    /** Makes the app known to WeChat, which takes nothing from others. */
    register(appId: string): Promise<boolean>;
    isInstalled(): Promise<boolean>;
    /** Answers whether WeChat has taken it. */
    share(message: WeChatMessage): Promise<boolean>;
  };
  /** Puts it on the clipboard, or fails. */
  copyText(text: string): Promise<void>;
  /** The cloud service that compares a face with an identity document, in screens of its own. */
  face: {
    init(): Promise<void>;
    /** What its server wants to know of the phone, if the service can run here. */
    getMetaInfos(): Promise<string | null>;
    /** Ends when its screens close. Whether the face passed, the service tells the server. */
    verify(check: { certifyId: string }): Promise<string | null>;
  };
  /** The phone's own view for web pages inside the app. Where there is none, a frame shows them. */
  openWebPage: ((url: string, reactions: WebPageReactions) => WebPage) | null;
  /** Forgets what web pages inside the app have stored for later, and nothing of the app itself. */
  clearWebCache(): Promise<void>;
};

export type Bytes = Uint8Array<ArrayBuffer>;

/** For a friend's chat, the moments that all friends see, or the user's own favourites. */
export type WeChatScene = 'chat' | 'moments' | 'favourites';
export type WeChatMessage = { scene: WeChatScene } & (
  | { text: string }
  | { image: Bytes }
  | { url: string; title: string; description: string; thumbnail: Bytes | null }
);

/** What is "denied" can still be asked for. */
export type CameraPermission = 'granted' | 'denied' | 'permanentlyDenied' | 'restricted';
export type Camera = {
  picture: MediaStream;
  hasLight: boolean;
  turnLight(on: boolean): Promise<void>;
  close(): void;
};

export type Download = {
  url: string;
  /** Without folders. */
  fileName: string;
  /** For this server alone, and for none that it refers to. */
  headers: Record<string, string>;
  signal: AbortSignal;
  /** A total below 1 isn't known. */
  onProgress(received: number, total: number): void;
};

export type Post = {
  url: string;
  headers: Record<string, string>;
  body: Bytes | null;
  /** For all of it, in milliseconds. */
  timeout: number;
};
export type Reply = { status: number; text: string };

export type Patches = {
  /**
   * By number: the one that runs, the one that the next start begins with, and those that this phone refuses. Where it mends
   * a broken app, none is refused for a day.
   */
  state(isMend?: boolean): Promise<{ running: number | null; next: number | null; failed: number[] }>;
  /**
   * Makes it the one of the next start. Where the signature isn't valid for all three, it fails and changes nothing. What
   * the phone can't keep, it refuses for a day.
   */
  load(patch: { number: number; url: string; signature: string }): Promise<void>;
  /**
   * What runs has reached its servers. Where nobody says so of a new patch, the phone soon goes back to the package's own
   * code, and in the end it refuses that patch.
   */
  confirm(): Promise<void>;
};

type WebPageReactions = {
  /** Its server has answered: there is something to see. */
  onBegun(): void;
  /** It wants to see or hear. The phone may then ask, too. */
  onWish(wishes: ('camera' | 'microphone')[], host: string): Promise<boolean>;
};
export type WebPage = {
  /** Where it lies over the app, in the app's pixels. Null hides it: nothing of the app is ever above it. */
  place(box: { x: number; y: number; width: number; height: number } | null): void;
  close(): void;
};

export type LocationPermission = 'denied' | 'deniedForever' | 'whileInUse' | 'always';
export type Position = { latitude: number; longitude: number };

export type Stop = () => void;
export type Orientation = 'portrait' | 'landscape';
export type DeviceInfo = {
  displayName: string | null;
  product: string | null;
  brand: string | null;
  model: string;
  osVersion: string;
  sdkVersion: number;
  isPhysical: boolean;
};
