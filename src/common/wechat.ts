/*
 * Sends text, links and pictures to WeChat through the platform layer. Each kind ends in `share`,
 * whose answer is passed on; links first get a title, a description and a thumbnail, and pictures
 * are compressed.
 */
import { type Bytes, platform, type WeChatMessage, type WeChatScene } from '../platform/index.ts';
import { KtConfig } from './config.ts';
import { logger } from './logger.ts';
import { KtPictureUtil } from './picture_util.ts';

type WebPage = { url: string; scene: WeChatScene; title?: string; description?: string; image?: string };

/** WeChat, where most people share things. What it doesn't take, or can't, is false. */
export const KtWxUtil = {
  async init(): Promise<boolean> {
    if (KtConfig.weChatId) return platform.weChat.register(KtConfig.weChatId);
    logger.info('KtWxUtil init: this build has no WeChat id');
    return false;
  },
  isWxInstalled: () => platform.weChat.isInstalled(),

  share: (message: WeChatMessage) => platform.weChat.share(message),

  // Only the beginning counts: a text with a link further in goes out as plain text.
  shareText: (text: string, scene: WeChatScene) =>
    text.startsWith('http') ? KtWxUtil.shareWebPage({ url: text, scene }) : KtWxUtil.share({ text, scene }),

  // `||` rather than `??`, so that an empty title or description gets the default too.
  async shareWebPage({ url, scene, title, description, image }: WebPage): Promise<boolean> {
    return KtWxUtil.share({
      url,
      scene,
      title: title || 'Pemvo',
      description: description || '全能掼蛋竞技平台：免费组局·全玩法适配·线下大赛门票免费拿!',
      thumbnail: await thumbnail(image),
    });
  },

  // Null from the compression means that nothing is shared.
  async shareImage(png: Bytes, scene: WeChatScene): Promise<boolean> {
    const image = await KtPictureUtil.compressWithList(png, { quality: 80 });
    return image !== null && KtWxUtil.share({ image, scene });
  },
};

/**
 * No image, or a path that begins with neither `http` nor `assets`, gives the logo.
 */
async function thumbnail(image = '') {
  const bytes = image.startsWith('http')
    ? await KtPictureUtil.networkToUint8List(image)
    : await KtPictureUtil.assetToUint8List(image.startsWith('assets') ? image : 'assets/images/logo.png');
  return bytes && KtPictureUtil.compressWithList(bytes, { minWidth: 80, minHeight: 80 });
}
