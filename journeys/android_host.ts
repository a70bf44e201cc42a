/*
 * Answers the page's native calls in place of a device and passes its requests on to servers.
 * install() puts the bridge script and the plugin headers into the page; from then on a message
 * goes to answer(), which checks it against the plugins' sources, records it in calls and takes a
 * reply from the given answers or the usual ones. Events travel the other way: tell() looks up the
 * listeners in calls, and reply() hands them the data. Headers and checks both rest on
 * readPlugins().
 */
import { once } from 'node:events';
import { readdirSync, readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';

type Options = Record<string, unknown>;
type Call = { callbackId: string; pluginId: string; methodName: string; options: Options };
/**
 * Keyed by "plugin.method". A result may be a promise, and a throw or rejection becomes a failed
 * call in the page.
 */
export type Answers = Record<string, (options: Options, call: Call) => unknown>;

/** Options that plugins send everywhere and read only there. */
const forIphones = ['sync', 'access'];

const folder = 'node_modules/@capacitor/android/capacitor/src/main';

/**
 * Stands for the native half of the Android host: the page gets the bridge's own script and the plugins as their sources
 * declare them, and what it calls is answered here.
 */
export class AndroidHost {
  /**
   * In order of arrival, with the calls that get no answer as well; tell() finds its listeners
   * here, so entries must stay.
   */
  readonly calls: Call[] = [];
  /** What the app called, and no plugin has or takes. */
  readonly mistakes: string[] = [];
  /**
   * Shared by Preferences and SecureStorage, which are told apart by their keys alone.
   */
  readonly stored = new Map<string, unknown>();
  /** The picture that its owner picks, as a file of ours. */
  album = '';
  /** What the next request of a name waits for before it finds a line. */
  readonly held = new Map<string, Promise<unknown>>();
  /** Servers that send on from http to https. */
  readonly redirecting = new Set<string>();
  private connected = true;
  private readonly plugins = readPlugins();

  /**
   * An entry in answers replaces the usual one of the same name; the default find leaves addresses
   * as they are.
   */
  constructor(
    private readonly page: Page,
    private readonly answers: Answers = {},
    /** Where a server stands that the app asks for something. */
    private readonly find = (url: string) => url,
  ) {}

  async install(): Promise<void> {
    const headers = [...this.plugins].map(([name, { methods }]) => ({ name, methods }));
    await this.page.exposeFunction('nativeHalf', (message: string) => this.answer(JSON.parse(message)));
    // Runs before the page's own scripts, and in frames too, hence the check for the top window.
    // androidBridge has to exist before the bridge script, which gives it the onmessage that
    // replies arrive at. An empty reply is not passed on.
    await this.page.addInitScript(`
      if (window === top) {
        window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {} };
        window.WEBVIEW_SERVER_URL = location.origin;
        window.CapacitorHttpAndroidInterface = { isEnabled: () => true };
        window.androidBridge = {
          postMessage: async (message) => {
            const reply = await nativeHalf(message);
            if (reply) androidBridge.onmessage({ data: reply });
          },
        };
        ${readFileSync(`${folder}/assets/native-bridge.js`, 'utf8')}
        window.Capacitor.PluginHeaders = ${JSON.stringify(headers)};
      }
    `);
    // What follows the marker is a path relative to the working directory, such as
    // "journeys/photo.heic".
    await this.page.route('**/_capacitor_file_/**', (route) =>
      route.fulfill({ path: decodeURIComponent(route.request().url().split('/_capacitor_file_/')[1]) }),
    );
    // What the page asks of other servers goes through the host, which knows nothing of origins.
    await this.page.route('**/_capacitor_http_interceptor_?*', async (route) => {
      const url = new URL(route.request().url()).searchParams.get('u')!;
      // It doesn't follow from http to https.
      const response = this.redirecting.has(new URL(url).origin)
        ? null
        : await route.fetch({ url: this.find(url) }).catch(() => null);
      // A redirecting server and a failed fetch both end as null, which the page sees as a network
      // error and not as a status.
      await (response ? route.fulfill({ response }) : route.abort());
    });
  }

  async connect(connected: boolean): Promise<void> {
    // Set before the event goes out, so that a page which asks for the status in response gets the
    // new one.
    this.connected = connected;
    await this.tell('Network', 'networkStatusChange', this.connection());
  }
  private readonly connection = () => ({ connected: this.connected, connectionType: this.connected ? 'wifi' : 'none' });

  /** Something happens to the phone that a plugin tells the page. */
  async tell(pluginId: string, eventName: string, data: unknown = null): Promise<void> {
    // Registrations are ordinary calls of addListener, so the record tells who listens; with no
    // listener, nothing is sent.
    const listeners = this.calls.filter(
      (call) => call.methodName === 'addListener' && call.pluginId === pluginId && call.options.eventName === eventName,
    );
    for (const { callbackId } of listeners) await this.reply(callbackId, data);
  }

  /** News for a call that stays open. */
  async reply(callbackId: string, data: unknown): Promise<void> {
    // save keeps the callback alive in the page for further replies.
    const message = JSON.stringify({ callbackId, success: true, save: true, data });
    // The second stringify turns the JSON text into a string literal that can stand in the
    // evaluated script.
    await this.page.evaluate(`androidBridge.onmessage({ data: ${JSON.stringify(message)} })`);
  }

  private async post({ url, headers, data, timeout }: Post): Promise<{ status: number; text: string }> {
    // The clock starts before the wait for a held line, so that wait counts towards the timeout.
    const signal = AbortSignal.timeout(timeout);
    const request = url.split('/').at(-1)!;
    const line = this.held.get(request);
    // Taken out at once, so one entry holds back one request, and the next of the same name goes
    // straight through.
    this.held.delete(request);
    // With nothing held, line is undefined and the race is over at once. If the timeout wins, the
    // fetch below rejects on the aborted signal, and the page gets a failed call.
    await Promise.race([line, once(signal, 'abort')]);
    const reply = await fetch(this.find(url), { method: 'POST', headers, body: Buffer.from(data, 'base64'), signal });
    return { status: reply.status, text: await reply.text() };
  }

  private async answer(call: Call): Promise<string | undefined> {
    const { callbackId, pluginId, methodName, options } = call;
    const name = `${pluginId}.${methodName}`;
    const plugin = this.plugins.get(pluginId);
    const method = plugin?.methods.find((method) => method.name === methodName);
    if (!plugin || !method) this.mistakes.push(name);
    // An option counts as known if its name stands in double quotes somewhere in the plugin's
    // sources. Without a plugin there is nothing to compare, and the name noted above is enough.
    const unknown = Object.keys(options).filter(
      (key) => plugin && !forIphones.includes(key) && !plugin.source.includes(`"${key}"`),
    );
    this.mistakes.push(...unknown.map((key) => `${name}: ${key}`));
    // Recorded before the answer is awaited, so a test can see a call that is still pending.
    this.calls.push(call);
    // Methods that return nothing or use a callback get no answer here; the latter are served
    // through reply().
    if (method?.rtype !== 'promise') return;
    try {
      // With no answer under this name, or one that gives nothing, the call succeeds with an empty
      // object.
      const data = await (this.answers[name] ?? this.usual[name])?.(options, call);
      return JSON.stringify({ callbackId, success: true, data: data ?? {} });
    } catch (error) {
      return JSON.stringify({ callbackId, success: false, error: { message: (error as Error).message } });
    }
  }

  /** A phone in good order. */
  private readonly usual: Answers = {
    'App.getInfo': () => ({ name: 'Pemvo', id: 'com.pemvo.app', version: '1.0.0', build: '10000' }),
    'Camera.checkPermissions': () => ({ camera: 'granted', photos: 'granted' }),
    'Camera.chooseFromGallery': () => ({
      results: [{ webPath: `${new URL(this.page.url()).origin}/_capacitor_file_/${this.album}` }],
    }),
    'CapacitorHttp.request': ({ url }) => {
      const isRedirecting = this.redirecting.has(new URL(url as string).origin);
      if (!isRedirecting) throw new Error('No answer');
      return { status: 301, headers: { Location: (url as string).replace('http:', 'https:') } };
    },
    'Device.getId': () => ({ identifier: 'a1b2c3d4e5f60718' }),
    'Device.getInfo': () => ({
      name: 'Anna’s phone',
      model: 'P1',
      osVersion: '14',
      androidSDKVersion: 34,
      isVirtual: false,
    }),
    'LiveUpdate.getCurrentBundle': () => ({ bundleId: null }),
    'LiveUpdate.getNextBundle': () => ({ bundleId: null }),
    'Network.getStatus': () => this.connection(),
    'Preferences.get': ({ key }) => ({ value: this.stored.get(key as string) ?? null }),
    'Preferences.set': ({ key, value }) => void this.stored.set(key as string, value),
    'Preferences.remove': ({ key }) => void this.stored.delete(key as string),
    'Preferences.keys': () => ({ keys: [...this.stored.keys()] }),
    'SecureStorage.internalGetItem': ({ prefixedKey }) => ({ data: this.stored.get(prefixedKey as string) ?? null }),
    'SecureStorage.internalSetItem': ({ prefixedKey, data }) => void this.stored.set(prefixedKey as string, data),
    'SecureStorage.internalRemoveItem': ({ prefixedKey }) => ({ success: this.stored.delete(prefixedKey as string) }),
    'TextZoom.getPreferred': () => ({ value: 1 }),
    'pemvo_func_channel.getBuild': () => ({ display: 'UP1A.231005', product: 'p1', brand: 'Phone' }),
    'pemvo_func_channel.getKeyboardMargin': () => ({ height: 24 }),
    'pemvo_func_channel.post': (options) => this.post(options as Post),
    'pemvo_func_channel.savePicture': () => ({ saved: true }),
  };
}

/**
 * data is the body in base64, and timeout is in milliseconds.
 */
type Post = { url: string; headers: Record<string, string>; data: string; timeout: number };

/**
 * rtype is absent for a method that returns nothing; source is the text in which option names are
 * looked up.
 */
type Plugin = { methods: { name: string; rtype?: string }[]; source: string };

/** All plugins that would be in the package, with their methods, as the sources declare them. */
export function readPlugins(): Map<string, Plugin> {
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8'));
  const folders = Object.keys(dependencies)
    .filter((name) => JSON.parse(readFileSync(`node_modules/${name}/package.json`, 'utf8')).capacitor?.android)
    .map((name) => `node_modules/${name}/android/src/main`);
  // Plugins inherit the methods of this class, so its text and methods are added to those of each
  // one.
  const base = readFileSync(`${folder}/java/com/getcapacitor/Plugin.java`, 'utf8');
  const plugins = new Map<string, Plugin>();
  // A later folder wins if two plugins have the same name, and the app's own sources come last.
  for (const root of [...folders, `${folder}/java/com/getcapacitor/plugin`, 'android/app/src/main/java']) {
    const files = readdirSync(root, { recursive: true, encoding: 'utf8' }).filter((name) => /\.(java|kt)$/.test(name));
    const sources = files.map((file) => readFileSync(`${root}/${file}`, 'utf8'));
    for (const source of sources) {
      // Files without the annotation give an empty array, so className is undefined and they are
      // skipped.
      const [, settings, className] = /^@CapacitorPlugin(\([\s\S]*?\))?\s+(?:public )?class (\w+)/m.exec(source) ?? [];
      if (!className) continue;
      // A name in the annotation goes before the class name: name = "Network" on NetworkPlugin
      // gives "Network".
      const name = /name = "(\w+)"/.exec(settings ?? '')?.[1] ?? className;
      // A method may leave its options to another class of the same plugin.
      plugins.set(name, { methods: [...methodsIn(base), ...methodsIn(source)], source: base + sources.join('') });
    }
  }
  return plugins;
}

const methodsIn = (source: string) =>
  [
    ...source.matchAll(
      /@PluginMethod(?:\(returnType = PluginMethod\.RETURN_(\w+)\))?\s+(?:@\w+\s+)*(?:public void|fun) (\w+)/g,
    ),
  ].map(([, returned = 'PROMISE', name]) => ({ name, ...(returned !== 'NONE' && { rtype: returned.toLowerCase() }) }));
