import { logger } from '../common/logger.ts';
import { platform } from '../platform/index.ts';
import { KtToast } from './feedback/KtToast.tsx';

export const ClipboardUtil = {
  /** Says so when the text can be pasted, and answers whether it can. */
  async copyText(text: string): Promise<boolean> {
    try {
      await platform.copyText(text);
      KtToast.showToast('已复制到剪贴板');
      return true;
    } catch (cause) {
      logger.error('ClipboardUtil.copyText: ', cause);
      return false;
    }
  },
};
