import { compareVersions, validateStrict } from 'compare-versions';
import { KtPackageUtil } from '../common/device.ts';
import { isOn } from '../common/enums.ts';
import { logger } from '../common/logger.ts';
import { servers } from '../common/servers.ts';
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
