import { logger } from './logger.ts';

export const KtImageUrlUtil = {
  /** Asks the picture host for a copy in the size in which the picture is shown. An infinite size counts as none. */
  resizeImageUrl(
    address: string,
    width: number | null | undefined,
    devicePixelRatio: number,
    extraScale: number,
    { height }: { height?: number | null } = {},
  ): string {
    const sizes = [
      ['w', width],
      ['h', height],
    ].flatMap(([side, size]) =>
      Number.isFinite(size) ? `${side}_${Math.ceil((size as number) * devicePixelRatio * extraScale)}` : [],
    );
    if (!sizes.length) {
      logger.info(`！！！！！imageSrc:${address} 未能拼接OSS处理参数！！！！！`);
      return address;
    }
    const [, path, query, fragment] = /^([^?#]*)\??([^#]*)(.*)$/s.exec(address)!;
    const parameters = new URLSearchParams(query);
    parameters.set('x-oss-process', ['image/resize', ...sizes].join(','));
    return `${path}?${parameters}${fragment}`;
  },
};

/** Avatars and match icons are either an address or the number of a picture that comes with the app. */
export const LocalIconUtil = {
  getAvatarIcon: (text: string | null | undefined) => numbered(text, 20, 'assets/images/gameGd/head'),
  getMatchIcon: (text: string | null | undefined) =>
    text && /^(http|assets)/.test(text) ? text : numbered(text, 9, 'assets/images/main/scene_module/icon'),
};

function numbered(text: string | null | undefined, count: number, folder: string): string | null {
  const number = /^\d+$/.test(text ?? '') ? Number(text) : 0;
  return number >= 1 && number <= count ? `${folder}/${number}.png` : null;
}
