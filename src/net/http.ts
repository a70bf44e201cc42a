import { KtDeviceUtil, KtPackageUtil } from '../common/device.ts';
import { AccountExceptionEvent, AskAgainEvent, KtEvent } from '../common/events.ts';
import { KtLocalizations } from '../common/language.ts';
import { logger } from '../common/logger.ts';
import { servers } from '../common/servers.ts';
import { KtLocalStorage } from '../common/store.ts';
import { type Bytes, platform, type Reply } from '../platform/index.ts';
import { ApiError, LostAnswerError, toApiError } from './api_error.ts';
import { type Form, formOf } from './form.ts';
import { Retries } from './retries.ts';

export type Params = Record<string, string | number | boolean | Blob | null | undefined>;

const idleTimeout = 10_000;
const tokenExpiredCodes = [-1005, -99];

/** The platform's HTTP JSON API: who asks goes into the headers, what fails comes out as an `ApiError`. */
export const httpManager = {
  get: (path: string, params: Params = {}, options: Options = {}) => request('GET', path, params, options),

  post: (path: string, params: Params = {}, options: Options = {}) => request('POST', path, params, options),

  /**
   * Writes a package straight to the phone's disk, and answers its path. Its server learns who asks only when it is the
   * API's own.
   */
  async download(url: string, { signal, onReceiveProgress }: Transfer): Promise<string> {
    if (!servers.isSecure(url)) throw new Error('not a secure address');
    const ownServer = new URL(url).origin === new URL(servers.apiBaseUrl()).origin;
    const headers = ownServer ? await identityHeaders() : {};
    return platform.package.download({
      url,
      fileName: fileNameOf(url),
      headers,
      signal,
      onProgress: onReceiveProgress,
    });
  },
};

type Transfer = { signal: AbortSignal; onReceiveProgress: (received: number, total: number) => void };

export type Headers = Record<string, string>;
type Options = {
  /** Without it an expired login is an error like any other: log-out doesn't mind it. */
  checkToken?: boolean;
  /** Who asks, where that isn't the login of now. */
  identity?: Headers;
};

/** The last part of the address, as a name in one folder: behind its codes may stand the way out of there. */
function fileNameOf(url: string): string {
  try {
    const name = decodeURIComponent(new URL(url).pathname.split('/').at(-1) as string);
    if (/^[^./\\\0][^/\\\0]*$/.test(name)) return name;
  } catch {} // a "%" that is no code
  return 'update.apk';
}

async function request(
  method: 'GET' | 'POST',
  path: string,
  params: Params,
  { checkToken = true, identity }: Options = {},
): Promise<unknown> {
  try {
    const given = Object.entries(params).filter(([, value]) => value != null) as [string, string | Blob][];
    let url = servers.apiBaseUrl() + path;
    let form: Form | null = null;
    if (given.length && method === 'GET') {
      url += `?${new URLSearchParams(given.map(([key, value]) => [key, String(value)]))}`;
    } else if (given.length) {
      form = await formOf(given);
    }
    const headers = identity ?? (await identityHeaders());
    const reply = await send(method, url, headers, form);
    return await openEnvelope(reply, checkToken && (await isLoginOfNow(headers)));
  } catch (cause) {
    if (!(cause instanceof ApiError)) logger.error(`[HttpManager] ${path} e: `, cause);
    const error = await toApiError(cause);
    if (error instanceof LostAnswerError && !(cause instanceof BadRequest)) askAgainSoon();
    throw error;
  }
}

/** The server is there, and the same request would fail again. */
class BadRequest extends Error {}
/** 408 and 429 ask for another try. */
const isBadRequest = (status: number) => status >= 400 && status < 500 && status !== 408 && status !== 429;

/** What gets lost so long after the last time is another trouble. */
const calmTime = 30_000;
/** Somebody may look at an empty page. */
const longestPause = 5000;
let retries = new Retries(longestPause);
let askedAgainAt = 0;
let nextTry: ReturnType<typeof setTimeout> | undefined;
let stopResting: (() => void) | undefined;

/**
 * Neither a network that loses some answers nor a server in trouble says when it is good again. What gets lost meanwhile puts
 * nothing off. Nobody waits for anything while the app is in the background.
 */
function askAgainSoon(): void {
  if (nextTry) return;
  if (performance.now() - askedAgainAt > calmTime) retries = new Retries(longestPause);
  nextTry = setTimeout(() => {
    nextTry = undefined;
    askedAgainAt = performance.now();
    if (platform.app.resumed) KtEvent.fire(new AskAgainEvent());
    else stopResting ??= platform.app.onResumedChange(endRest);
  }, retries.nextPause());
}

/** What comes into sight asks by itself, so that the rest may follow. */
function endRest(): void {
  stopResting?.();
  stopResting = undefined;
  retries = new Retries(longestPause);
  askAgainSoon();
}

/** Every reply is `{ code, message, data, errorData }`; code 0 means that `data` is the answer. */
async function openEnvelope(reply: string, checkToken: boolean): Promise<unknown> {
  if (!reply) throw new LostAnswerError((await KtLocalizations.getLocalizations()).incorrect_data);
  const envelope = parse(reply);
  if (typeof envelope !== 'object' || envelope === null || Array.isArray(envelope)) throw new TypeError('no envelope');
  const { code = null, message, data = null, errorData = null } = envelope;
  if (code !== null && !Number.isInteger(code)) throw new TypeError('no code');
  if (code === 0) return data;
  if (checkToken && tokenExpiredCodes.includes(code)) {
    logger.error(`PHP token过期: ${message}`);
    KtEvent.fire(new AccountExceptionEvent((await KtLocalizations.getLocalizations()).tokenExpired_hint));
  }
  throw new ApiError(code, typeof message === 'string' ? message : '', errorData);
}

/** The engine's own error would quote the text, and that may hold a token. */
function parse(json: string) {
  try {
    return JSON.parse(json);
  } catch {
    throw new TypeError('no JSON');
  }
}

/** Whether the phone still has the login that a request took along. What the server says about another is no news. */
async function isLoginOfNow({ 'user-token': own }: Headers): Promise<boolean> {
  return Boolean(own) && own === (await KtLocalStorage.getToken());
}

/** A phone that can't tell who it is still asks: the server then decides. */
export async function identityHeaders(): Promise<Headers> {
  const headers: Headers = {};
  try {
    const token = await KtLocalStorage.getToken();
    const userId = await KtLocalStorage.getUserId();
    if (token) headers['user-token'] = token;
    if (userId !== null) headers['user-id'] = String(userId);
    headers['client-device-info'] = encodeURIComponent(JSON.stringify(await collectDeviceInfo()));
  } catch (e) {
    logger.error('RequestInterceptor onRequest e: ', e);
  }
  return headers;
}

const collectDeviceInfo = async () => ({
  deviceName: await KtDeviceUtil.getDeviceName(),
  deviceId: await KtDeviceUtil.getDeviceId(),
  deviceModel: await KtDeviceUtil.getDeviceModel(),
  osName: await KtDeviceUtil.getOsName(),
  osVersion: await KtDeviceUtil.getOsVersion(),
  language: await KtLocalizations.getLanguageCode(),
  appVersion: await KtPackageUtil.getVersion(),
  appBuildNumber: await KtPackageUtil.getBuildNumber(),
  appName: await KtPackageUtil.getAppName(),
  isSimulator: await KtDeviceUtil.isSimulator(),
  browserName: await KtDeviceUtil.getBrowserName(),
  selectLanguageType: await KtLocalizations.getLanguageType(),
  pushClientId: await KtLocalStorage.getPushClientId(),
});

async function send(method: 'GET' | 'POST', url: string, identity: Headers, form: Form | null): Promise<string> {
  const headers = form ? { ...identity, 'Content-Type': form.type } : identity;
  const body = form?.bytes ?? null;
  const { status, text } =
    method === 'POST' && platform.post
      ? await platform.post({ url, headers, body, timeout: idleTimeout + silentSendTime(body) })
      : await sendFromPage(method, url, headers, body);
  const failure = `Request failed with status code ${status}`;
  if (isBadRequest(status)) throw new BadRequest(failure);
  if (status < 200 || status > 299) throw new Error(failure);
  return text;
}

/**
 * It fails when nothing arrives for ten seconds, however long the whole takes; sending may take its time. XMLHttpRequest,
 * since fetch doesn't tell how an upload gets on.
 */
function sendFromPage(method: string, url: string, headers: Headers, body: Bytes | null): Promise<Reply> {
  return new Promise((resolve, reject) => {
    const xhr = new XMLHttpRequest();
    let idle: ReturnType<typeof setTimeout>;
    const wait = () => {
      clearTimeout(idle);
      idle = setTimeout(() => xhr.abort(), idleTimeout);
    };
    xhr.open(method, url);
    for (const [name, value] of Object.entries(headers)) xhr.setRequestHeader(name, value);
    xhr.upload.onprogress = wait;
    xhr.onreadystatechange = wait;
    xhr.onprogress = wait;
    xhr.onload = () => resolve({ status: xhr.status, text: xhr.response });
    xhr.onerror = () => reject(new Error('Request failed'));
    xhr.onabort = () => reject(new Error('Request timed out'));
    xhr.onloadend = () => clearTimeout(idle);
    wait();
    xhr.send(body);
  });
}

/** Android's host sends without a word on how it gets on: this is how long a slow line takes, at 4 KB a second. */
const silentSendTime = (body: Bytes | null): number => Math.ceil((body?.length ?? 0) / 4);
