/*
 * Sends a picture, a text or a web page down one path: the universal senders wrap their argument
 * as a `Content` and hand it to `share`, which asks whether WeChat is installed. If it is, a sheet
 * of targets comes up and the tapped one decides how the content goes out; if not, the system's
 * sharing starts at once. On both ways a refusal and a thrown error end alike as `false`, which
 * one toast turns into words.
 */
import type { ReactNode } from 'react';
import { createUUID } from '../../common/device.ts';
import { logger } from '../../common/logger.ts';
import { downloadPage } from '../../common/qrcode.ts';
import { KtWxUtil } from '../../common/wechat.ts';
import type { ShareWebPageData } from '../../models/content.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { type Bytes, platform, type WeChatScene } from '../../platform/index.ts';
import { ClipboardUtil } from '../clipboard.ts';
import { KtSheet } from '../dialogs/KtSheet.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import { KtToast } from '../feedback/KtToast.tsx';
import { useUserRequest } from '../feedback/request.ts';
import styles from './KtShareUtil.module.css';

/**
 * The key that is present tells the shapes apart: both senders below test for it with `in`, so
 * another shape needs a branch in each of them.
 */
type Content = { png: Bytes } | { text: string } | { webPage: ShareWebPageData };

/** Where the sheet comes up: over the page, or among the panels of the card table. */
export type ShowSheet = (view: StackView, sheet: (close: () => void) => ReactNode) => void;

/**
 * `entry` is read only when the sheet closes. Calling `close` while `sheet` is still building the
 * content would throw, as `push` hasn't returned yet.
 */
const overPage: ShowSheet = (_view, sheet) => {
  const entry = stack.push({ kind: 'sheet', content: sheet(() => entry.close()) });
};

/** Sends things to other people: through WeChat where it is installed, and else through the system. */
export const KtShareUtil = {
  /** The address at which the app can be had. */
  shareTextUniversal: (view: StackView) => share(view, { text: downloadPage() }),
  shareImageUniversal: (view: StackView, png: Bytes, show?: ShowSheet) => share(view, { png }, show),
  shareWebPageUniversal: (view: StackView, webPage: ShareWebPageData) => share(view, { webPage }),

  /** The system's share sheet. These two answer whether the user has sent it to somebody. */
  shareText: (text: string) => orFalse('shareText', () => platform.share({ text })),
  shareImage: (png: Bytes) =>
    orFalse('shareImageByUint8List', () => platform.share({ png, fileName: `${createUUID()}.png` })),
};

/**
 * The `await` before returning matters: without it a rejected promise would slip past the `catch`
 * and reach the caller.
 */
async function orFalse(name: string, run: () => Promise<boolean>): Promise<boolean> {
  try {
    return await run();
  } catch (e) {
    logger.error(`${name} e: `, e);
    return false;
  }
}

const sayWhether = (isShared: boolean) => KtToast.showToast(isShared ? '分享成功' : '分享失败');

/** Until something covers the button that was tapped, a second tap may follow. */
let isOpening = false;

async function share(view: StackView, content: Content, show = overPage): Promise<void> {
  if (isOpening) return;
  isOpening = true;
  const hasWeChat = await orFalse('isWxInstalled', KtWxUtil.isWxInstalled);
  // Reached also when the check fails, since `orFalse` turns that into `false`; a flag left
  // standing would block all later sharing.
  isOpening = false;
  // During the wait the page may have been left or covered, and the sheet would come up over
  // something else.
  if (!view.isOnTop) return;
  if (hasWeChat) show(view, (close) => <KtCustomTypeShareDialog content={content} onClose={close} />);
  else sayWhether(await shareBySystem(content));
}

/**
 * Of a web page only the address goes out this way; whatever else it holds is dropped.
 */
function shareBySystem(content: Content): Promise<boolean> {
  if ('png' in content) return KtShareUtil.shareImage(content.png);
  return KtShareUtil.shareText('text' in content ? content.text : content.webPage.shareUrl);
}

function shareByWeChat(content: Content, scene: WeChatScene): Promise<boolean> {
  if ('png' in content) return KtWxUtil.shareImage(content.png, scene);
  if ('text' in content) return KtWxUtil.shareText(content.text, scene);
  const { shareUrl: url, ...about } = content.webPage;
  return KtWxUtil.shareWebPage({ url, scene, ...about });
}

/** Whom or what it goes to. It stays until the other side has taken it. */
function KtCustomTypeShareDialog({ content, onClose }: { content: Content; onClose: () => void }) {
  const request = useUserRequest();
  // `finally` closes the sheet after success and failure alike, and still passes a rejection on to
  // `request`.
  const target = (label: string, icon: string, send: () => Promise<unknown>) => (
    <KtGestureDetector
      className={styles.target}
      onTap={() => void request(() => send().finally(onClose), { overlay: false })}
    >
      <img src={`assets/images/common/share/icon/${icon}.png`} alt="" width={51} height={51} />
      <KtText fontSize="small" color="var(--text-soft)">
        {label}
      </KtText>
    </KtGestureDetector>
  );
  const weChat = (scene: WeChatScene) => async () =>
    sayWhether(await orFalse('KtCustomTypeShareDialog', () => shareByWeChat(content, scene)));
  return (
    <KtSheet title="分享至" className={styles.sheet} onClose={onClose}>
      <KtGestureDetector className={styles.close} label="关闭" onTap={onClose}>
        <img src="assets/images/common/share/icon/close.png" alt="" width={16} height={16} />
      </KtGestureDetector>
      <div className={styles.targets}>
        {target('微信好友', 'friend', weChat('chat'))}
        {target('朋友圈', 'circle', weChat('moments'))}
        {target('收藏', 'collect', weChat('favourites'))}
        {'text' in content && target('复制链接', 'copy', () => ClipboardUtil.copyText(content.text))}
        {target('更多', 'more', async () => sayWhether(await shareBySystem(content)))}
      </div>
    </KtSheet>
  );
}
