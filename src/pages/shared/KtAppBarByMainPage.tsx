/*
 * Draws the bar above a main tab. The section decides what stands on the left and which tools
 * stand on the right, and the login state hides those that need an account. The unread total is
 * read from shared state, while the number of cards is polled by its own button and asked for
 * again on each MatchListEvent. The code behind sharing and scanning is imported only on a tap, so
 * both handlers are asynchronous and work on the view they were rendered in.
 */
import { HttpApi } from '../../api/http_api.ts';
import { MatchListEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import { useKtEvent, useView } from '../../navigation/hooks.ts';
import { codeOfTap } from '../../navigation/reopening.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { UnreadMsgCountProvider } from '../../state/messages.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { ShareIconWidget } from '../../ui/share/ShareIconWidget.tsx';
import { usePolled } from '../../ui/useLoaded.ts';
import styles from './KtAppBarByMainPage.module.css';
import { UnreadInformationWidget } from './UnreadInformationWidget.tsx';

export type MainSection = 'home' | 'union' | 'live' | 'online' | 'mine';

/**
 * Home shows the logo instead, and 'mine' has no entry, so its left side stays an empty text.
 */
const titles: Partial<Record<MainSection, string>> = { union: '赛区赛馆', live: '现场大赛', online: '在线选拔' };

/** The app bar of the five tabs: the brand or the section's name, and what a user has at hand. */
export function KtAppBarByMainPage({ section }: { section: MainSection }) {
  // Below, isNotLogin || (...) gives either true, which React draws as nothing, or the tools for a
  // user with an account.
  const { isNotLogin } = useHolder(UserAuthInfo);
  const { total } = useHolder(UnreadMsgCountProvider);
  return (
    <KtAppBar
      autoBack={false}
      leftLayoutWidth={100}
      rightLayoutWidth={300}
      bgColor={section === 'mine' ? 'transparent' : 'var(--page)'}
      left={
        section === 'home' ? (
          <img src="assets/images/common/pemvo_logo.png" alt="Pemvo" height={20} />
        ) : (
          <KtText fontWeight={700}>{titles[section]}</KtText>
        )
      }
      right={
        <div className={styles.tools}>
          {isNotLogin || (
            <>
              {section === 'online' ? <OnlineCoupons /> : <ScanButton />}
              <UnreadInformationWidget unreadCount={total ?? 0} />
            </>
          )}
          {section === 'home' && <ShareButton />}
        </div>
      }
    />
  );
}

/** Tells others where the app can be had. */
function ShareButton() {
  const view = useView();
  const request = useUserRequest();
  const share = async () => {
    // The import runs on the tap and not with the page, so the first tap may have to wait for it;
    // later ones get the module that is already loaded.
    const { KtShareUtil } = await codeOfTap(import('../../ui/share/KtShareUtil.tsx'));
    void KtShareUtil.shareTextUniversal(view);
  };
  return <ShareIconWidget onTap={() => void request(share, { overlay: false })} />;
}

/** Reads a code, and does what it is for. */
function ScanButton() {
  const view = useView();
  const scan = async () => {
    try {
      // The scanner opens before anything is awaited, so the code that handles the result loads
      // while the user is still scanning. Awaiting the import first would delay the scanner by
      // that time.
      const scanning = KtRouter.goQrcodeScannerPage();
      const [{ KtParameterActionUtil }, code] = await Promise.all([codeOfTap(import('./scan_action.tsx')), scanning]);
      // Both the import and the scan take time. If another view has come on top meanwhile, the
      // code is dropped without a word instead of acting from a page out of sight.
      if (view.isOnTop) KtParameterActionUtil.handleScanResult(view, code);
    } catch (e) {
      // A failed import, a scanner that rejects and a throw from the handler all end here, with
      // the same toast for the user; the log tells them apart.
      logger.error('KtAppBarByMainPage scan qrcode e: ', e);
      KtToast.showToast('二维码数据有误');
    }
  };
  return (
    <KtGestureDetector label="扫描二维码" onTap={scan}>
      <img src="assets/images/common/icon_scan.png" alt="" width={23.67} height={23.67} />
    </KtGestureDetector>
  );
}

/** How many cards the user holds for online qualifications. */
function OnlineCoupons() {
  // Until the first answer the button shows 0.
  const { data: count = 0, load } = usePolled(HttpApi.getOnlineQualificationCardCount, {
    memory: 'online cards',
    isCalm: true,
  });
  useKtEvent(MatchListEvent, () => void load()); // a sign-up may have cost some
  return (
    <KtGestureDetector
      className={styles.coupons}
      label={`资格卡 ${count}`}
      onTap={() => void KtRouter.goCardBagPage({ selectIndex: 1 })}
    >
      <img src="assets/images/common/icon_online_coupon.png" alt="" width={21} height={15} />
      <KtText fontSize="small" fontWeight={300} color="var(--text-dim)">
        x
      </KtText>
      <KtText fontSize="text" fontWeight={700} color="var(--gold)">
        {count}
      </KtText>
    </KtGestureDetector>
  );
}
