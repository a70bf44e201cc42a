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
    /** The host installs only a package of this very app, signed by the same key. */
    installApk(path: string): Promise<unknown>;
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
  package: { info(): Promise<{ name: string; version: string; build: string }> };
  network: {
    /** For example ["wifi"]; no connection is ["none"]. */
    status(): Promise<string[]>;
    onChange(run: (status: string[]) => void): Stop;
  };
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
  /** The app's own page in the system's settings, where what was refused for good can be allowed. */
  openSettings(): Promise<void>;
  album: {
    /** Answers false where the user doesn't allow it. */
    savePng(bytes: Uint8Array<ArrayBuffer>, fileName: string): Promise<boolean>;
    /** The picture that the user picks, if any. */
    pickPicture(): Promise<File | null>;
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
  /** Forgets what web pages inside the app have stored for later, and nothing of the app itself. */
  clearWebCache(): Promise<void>;
  /** Opens an address of another app, for example "tel:". */
  openExternal(url: string): Promise<boolean>;
};

/** What is "denied" can still be asked for. */
export type CameraPermission = 'granted' | 'denied' | 'permanentlyDenied' | 'restricted';
export type Camera = {
  picture: MediaStream;
  hasLight: boolean;
  turnLight(on: boolean): Promise<void>;
  close(): void;
};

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
