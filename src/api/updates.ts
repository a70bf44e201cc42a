import { compareVersions, validateStrict } from 'compare-versions';
import { KtPackageUtil, orElse } from '../common/device.ts';
import { isOn } from '../common/enums.ts';
import { logger } from '../common/logger.ts';
import { servers } from '../common/servers.ts';
import { decode, entries, int, type Model, text } from '../models/fields.ts';
import { platform } from '../platform/index.ts';
import { HttpApi } from './http_api.ts';

export type VersionUpdateInfo = { title: string; content: string; packageUrl: string; isForced: boolean };

/** The newer package that the server offers to this one, if there is any. */
export async function checkVersionUpdate(): Promise<VersionUpdateInfo | null> {
  if (!platform.package.install) return null; // a browser has the newest app as it is
  try {
    const { native } = await HttpApi.getAppLatestVersionInfo();
    if (!native) return null;
    const own = await KtPackageUtil.getVersion();
    const { version, native_app_min_version: minimum } = native;
    if (!own || !version || compare(own, version) >= 0) {
      logger.info(`当前版本: ${own} 服务器最新版本: ${version}`);
      return null;
    }
    if (minimum && compare(own, minimum) < 0) {
      logger.info(`当前版本: ${own} 最小支持版本: ${minimum}`);
      return null;
    }
    const { update_title: title, update_content: content, download_link: packageUrl } = native;
    // A forced update that can't be had would lock everybody out.
    if (title && content && packageUrl && servers.isSecure(packageUrl))
      return { title, content, packageUrl, isForced: isOn(native.force_update_switch) };
    logger.info(`更新标题: ${title} 更新内容: ${content} 下载链接: ${packageUrl}`);
  } catch (e) {
    logger.error('_checkVersionUpdate e: ', e);
  }
  return null;
}

function compare(one: string, other: string): number {
  if (![one, other].every(validateStrict)) throw new TypeError(`no semantic version: ${one}, ${other}`);
  return compareVersions(one, other);
}

/** Newer code for one version of the package. */
const Patch = entries({ number: int, url: text, signature: text });

/** What the web site has for the installed package on the track "stable". */
async function newestPatch(): Promise<Model<typeof Patch> | null> {
  const version = await KtPackageUtil.getVersion();
  const address = servers.webPage(`/dist/updates/patches/${version}/stable.json`);
  const response = await fetch(address, { cache: 'no-cache', signal: AbortSignal.timeout(10_000) });
  return response.ok ? decode(Patch, await response.json()) : null;
}

/** The same if this phone should load it: nothing older than what it has, and nothing that it once took back. */
async function newerPatch(): Promise<Model<typeof Patch> | null> {
  const state = await platform.patches?.state();
  const patch = state && (await newestPatch());
  return patch && patch.number > (state.next ?? 0) && !state.failed.includes(patch.number) ? patch : null;
}

/** Whether there is a newer patch to load. */
export const checkPatchUpdate = () =>
  orElse('KtPackageUtil checkPatchUpdate', false, async () => (await newerPatch()) !== null);

/** Whether a loaded patch waits for a restart. */
export const patchReadyToInstall = () =>
  orElse('KtPackageUtil patchReadyToInstall', false, async () => {
    const state = await platform.patches?.state();
    return Boolean(state?.next && state.next !== state.running);
  });

let loading: Promise<void> | null = null;

/** Loads the newer patch for the next start. Whoever asks meanwhile waits for the same one. */
export function downloadUpdatePatch(): Promise<void> {
  loading ??= orElse('KtPackageUtil.downloadUpdatePatch', undefined, async () => {
    const patch = await newerPatch();
    if (patch) await platform.patches?.load(patch);
  }).finally(() => {
    loading = null;
  });
  return loading;
}

/** The number of the patch that runs. */
export const getPatchNumber = () =>
  orElse('KtPackageUtil getPatchNumber', null, async () => (await platform.patches?.state())?.running ?? null);
