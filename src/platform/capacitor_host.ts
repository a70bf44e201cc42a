import { type PluginListenerHandle, registerPlugin } from '@capacitor/core';
import type { Bytes, Post, Reply } from './services.ts';

/** The app's own part of the Android host. */
export const host = registerPlugin<{
  restartApp(): Promise<void>;
  exitApp(): Promise<void>;
  /** The bridge's own requests can't be taken back, and some reach the server twice. */
  post(options: Omit<Post, 'body'> & { data: string }): Promise<Reply>;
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
  sendPictureToWeChat(options: { appId: string; scene: number; data: string }): Promise<void>;
}>('pemvo_func_channel');

/** Its other two parts: the service that checks faces, and the view of web pages. */
export const face = registerPlugin<{
  init(): Promise<void>;
  getMetaInfos(): Promise<{ value?: string }>;
  verify(check: { certifyId: string }): Promise<{ value?: string }>;
}>('face_verification');
export const webView = registerPlugin<{
  /** Answers with the page's id. The page lives until it is closed. */
  open(options: { url: string }, run: (news: WebPageNews | null) => void): Promise<string>;
  /** In the screen's own pixels. Without a width the page is hidden. */
  place(options: { id: string; x: number; y: number; width: number; height: number }): Promise<void>;
  answerWish(options: { id: string; granted: boolean }): Promise<void>;
  close(options: { id: string }): Promise<void>;
  clearCache(): Promise<void>;
}>('web_view');
type WebPageNews = { begun?: true; wishes?: ('camera' | 'microphone')[]; host: string };

/** What stays as it is for the whole run: each request to the servers tells it, and the bridge is slow. */
export const once = <T>(ask: () => Promise<T>) => {
  let answer: Promise<T> | undefined;
  return () => {
    answer ??= ask();
    return answer;
  };
};

/** As the bridge to the host wants it. A call takes only so many arguments. */
export function base64(bytes: Bytes): string {
  let text = '';
  for (let i = 0; i < bytes.length; i += 0x8000) text += String.fromCharCode(...bytes.subarray(i, i + 0x8000));
  return btoa(text);
}
