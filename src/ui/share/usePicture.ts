import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { logger } from '../../common/logger.ts';
import { allShown, KtPictureUtil } from '../../common/picture_util.ts';
import { pixelRatio } from '../../common/screen_adapter.ts';
import { useView } from '../../navigation/hooks.ts';
import type { Bytes } from '../../platform/index.ts';
import { KtToast } from '../feedback/KtToast.tsx';
import { useUserRequest } from '../feedback/request.ts';
import { KtShareUtil, type ShowSheet } from './KtShareUtil.tsx';

/**
 * Sends what an element shows, or keeps it in the album. To draw it takes a second or two, so that begins before anybody
 * asks; meanwhile further taps do nothing. `show` says where the share sheet comes up.
 */
export function usePicture(element: RefObject<HTMLElement | null>, show?: ShowSheet) {
  const view = useView();
  const request = useUserRequest();
  const drawn = useRef<{ look: string; png: Promise<Bytes | null> }>(null);

  /** What has been drawn is good for as long as the element looks the same. */
  const draw = async () => {
    const card = element.current!;
    if (!(await allShown(card))) return null;
    const look = card.outerHTML;
    if (drawn.current?.look !== look) drawn.current = { look, png: KtPictureUtil.captureToImage(card, pixelRatio()) };
    const png = await drawn.current.png;
    if (!png) drawn.current = null;
    return png;
  };
  const drawAhead = useEffectEvent(() => void draw());
  useEffect(() => {
    // Once it has come to rest, so that its entrance doesn't falter.
    const timer = setTimeout(() => element.current && drawAhead(), 600);
    return () => clearTimeout(timer);
  }, [element]);

  const share = async () => {
    let png: Bytes | null = null;
    const isDrawn = await request(async () => {
      png = await draw();
    });
    if (!isDrawn) return;
    if (png) return void KtShareUtil.shareImageUniversal(view, png, show);
    logger.error('share err: ', { msg: 'pngBytes is null' });
    KtToast.showToast('分享失败');
  };
  const save = () =>
    request(async () => {
      const png = await draw();
      if (!png) return KtToast.showToast('无法获取图片，请稍后再试');
      const isSaved = await KtPictureUtil.savePictureFromUint8List(png);
      KtToast.showToast(
        isSaved ? '图片已成功保存到相册' : '图片保存失败，可能是没有存储权限或空间不足，请检查设置后重试',
      );
    });
  return { share: () => void share(), save: () => void save() };
}
