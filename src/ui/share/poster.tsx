import { type MouseEvent, type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react';
import { downloadPage } from '../../common/qrcode.ts';
import { servers } from '../../common/servers.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import { KtAnimationLoading } from '../media/KtAnimationLoading.tsx';
import { KtQRCode } from '../media/KtQRCode.tsx';
import { useIsSettled } from '../useIsSettled.ts';
import styles from './poster.module.css';
import { usePicture } from './usePicture.ts';

export const KtShareDialog = {
  show(poster: ReactNode): void {
    stack.push({ kind: 'dialog', content: poster });
  },
};

/** The dimmed screen behind a poster. */
export const PosterLayer = ({ children }: { children: ReactNode }) => (
  <div className={styles.layer} onClick={useTapToLeave()}>
    {children}
  </div>
);

/** Wherever no button is, a tap leaves. */
function useTapToLeave() {
  const view = useView();
  const isSettled = useIsSettled();
  return ({ target }: MouseEvent) => {
    if (!(target as Element).closest('button') && isSettled()) KtRouter.pop(view);
  };
}

type FrameOptions = {
  /** What the card shows is still on its way. */
  isLoading?: boolean;
  /** Smaller corners, and no line around the card. */
  isPlain?: boolean;
  /** The card: what is shared and kept. */
  children: ReactNode;
};

/** A poster on the dimmed screen, and below it what can be done with it. It is made for 360 x 800, and grows with the screen. */
export function PosterFrame({ isLoading, isPlain, children }: FrameOptions) {
  const view = useView();
  const card = useRef<HTMLDivElement>(null);
  const poster = useRef<HTMLElement>(null);
  // The host gives the focus only to what is there from the start.
  useLayoutEffect(() => {
    if (!isLoading && view.isOnTop) poster.current!.focus({ preventScroll: true });
  }, [isLoading, view]);
  return (
    <PosterLayer>
      {isLoading ? (
        <KtAnimationLoading width={105} height={30} />
      ) : (
        <section
          ref={poster}
          tabIndex={-1}
          role="dialog"
          aria-modal="true"
          aria-label="分享"
          className={styles.poster}
          style={{ transform: `scale(${Math.min(innerHeight / 800, innerWidth / 350)})` }}
        >
          <div className={styles.top}>
            <KtGestureDetector className={styles.close} label="关闭" onTap={() => KtRouter.pop(view)}>
              <img src="assets/images/main/live_tournament/icon_close_transparent.png" alt="" width={24} height={24} />
            </KtGestureDetector>
          </div>
          <div className={`${styles.frame} ${isPlain ? styles.plain : ''}`}>
            <div ref={card}>{children}</div>
          </div>
          <BottomShareIcon card={card} />
        </section>
      )}
    </PosterLayer>
  );
}

/** Sends a card as a picture, or keeps it. */
export function BottomShareIcon({
  card,
  topPadding = 18,
}: {
  card: RefObject<HTMLElement | null>;
  topPadding?: number;
}) {
  const leave = useTapToLeave();
  const { share, save } = usePicture(card);
  const item = (icon: string, label: string, onTap: () => void) => (
    <KtGestureDetector className={styles.item} onTap={onTap}>
      <img src={`assets/images/common/share/${icon}.png`} alt="" width={36.67} height={36.67} />
      <KtText fontSize="small" color="var(--text-soft)">
        {label}
      </KtText>
    </KtGestureDetector>
  );
  return (
    <div className={styles.bar} style={{ paddingTop: topPadding }} onClick={leave}>
      {item('icon_wechat', '微信', share)}
      {item('icon_local_download', '保存到本地', save)}
    </div>
  );
}

/** The foot of a card. A card without a code of its own has one here, which leads to the app. */
export const BottomAppInfo = ({ hasCode = false }) => (
  <footer className={`${styles.app} ${hasCode ? '' : styles.shaded}`}>
    {hasCode ? (
      <KtQRCode text={downloadPage()} size={35} padding={3} borderRadius={4} />
    ) : (
      <img src="assets/icons/logo.png" alt="" width={40} height={40} />
    )}
    <div>
      <KtText fontSize="small">扫描二维码立即下载APP</KtText>
      <KtText fontSize="tiny" color="var(--text-dim)">
        {servers.webHost}
      </KtText>
    </div>
    <img src="assets/images/common/share/logo_grey.png" alt="Pemvo" width={56} height={20} />
  </footer>
);

/** What lets people into a match, in large letters. Only codes of six are made for it. */
export function BuildSharePassword({ password, height = 55 }: { password: string; height?: number }) {
  const letters = [...password];
  if (letters.length !== 6) return null;
  return (
    <p className={styles.password} style={{ fontSize: (height * 40) / 55 }}>
      {letters.map((letter, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a letter is its place
        <span key={i}>{letter}</span>
      ))}
    </p>
  );
}
