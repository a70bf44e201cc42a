import { type ReactNode, useState } from 'react';
import { session } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { giveWay, hasLogin, logOut } from '../../api/login.ts';
import { loadSections, UpToDate } from '../../api/up_to_date.ts';
import { isOn } from '../../common/enums.ts';
import {
  AccountExceptionEvent,
  AskAgainEvent,
  LoginRefusedEvent,
  LoginSuccessEvent,
  MsgCountEvent,
  RefreshUserInfoEvent,
  RemoveGuideEvent,
  ReplaceCommunityFragmentEvent,
  ReplaceOnlineFragmentEvent,
} from '../../common/events.ts';
import { afterFrame } from '../../common/frames.ts';
import { logger } from '../../common/logger.ts';
import { KtLocalStorage } from '../../common/store.ts';
import { type StackView, useAppLifecycle, useFirstFrame, useKtEvent, useView } from '../../navigation/hooks.ts';
import { later } from '../../navigation/later.tsx';
import { KtRouter } from '../../navigation/router.ts';
import { platform } from '../../platform/index.ts';
import { UserAuthInfo, UserInfoProvider } from '../../state/account.ts';
import { AppFuncSwitchProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtScaffoldWithTabbar } from '../../ui/display/KtScaffold.tsx';
import type { KtTabbarItemData } from '../../ui/display/KtTabbar.tsx';
import { KtPreventSwipeExit } from '../../ui/feedback/KtPreventSwipeExit.tsx';
import type { MainSection } from '../shared/KtAppBarByMainPage.tsx';
import { Guest } from './Guest.tsx';
import { Homepage } from './Homepage.tsx';
import styles from './MainPage.module.css';
import { NothingOpen } from './NothingOpen.tsx';

// The first tab comes with the page; the others don't hold it up.
const UnionAndCommunity = later(async () => (await import('../circles/UnionAndCommunity.tsx')).UnionAndCommunity);
const OfficialMatch = later(async () => (await import('./OfficialMatch.tsx')).OfficialMatch);
const OnlineMatch = later(async () => (await import('../online/OnlineMatch.tsx')).OnlineMatch);
const PersonCenter = later(async () => (await import('../profile/PersonCenter.tsx')).PersonCenter);

/** So that each tab opens at once. One that can't be had now is loaded when it is tapped. */
async function loadTabs(): Promise<void> {
  for (const tab of [UnionAndCommunity, OfficialMatch, OnlineMatch, PersonCenter]) await tab.preload().catch(() => {});
}

const offerUpdate = async (view: StackView) => (await import('../shared/version_update.ts')).versionUpdate(view);

type Section = { name: MainSection; tab: KtTabbarItemData; isOpen: boolean; page: ReactNode };

const tab = (title: string, icon: string): KtTabbarItemData => ({
  title,
  inactiveIcon: `assets/images/main/tabbar/${icon}_unactive.png`,
  activeIcon: `assets/images/main/tabbar/${icon}_active.png`,
});

/** The shell of the app: the tabs that the server has switched on, and the page of the chosen one. */
export default function MainPage() {
  const { needGuide, endGuide } = useAccount();
  const view = useView();
  const { isNotLogin } = useHolder(UserAuthInfo);
  const [selected, setSelected] = useState<MainSection>();
  const switches = useHolder(AppFuncSwitchProvider);
  useFirstFrame(() => {
    void platform.patches?.confirm(); // the launch has asked the servers for what is shown here
    offerUpdate(view).catch((e) => logger.error('versionUpdate e: ', e));
    // What the first tab shows comes before that.
    const timer = setTimeout(loadTabs, 1000);
    return () => clearTimeout(timer);
  });

  const sections: Section[] = [
    { name: 'home', tab: tab('首页', 'homepage'), isOpen: isOn(switches.homeSection), page: <Homepage /> },
    {
      name: 'union',
      tab: tab('赛区赛馆', 'community'),
      isOpen: isOn(switches.unionCommunitySection),
      page: isNotLogin ? <Guest isUnionAndCommunityPage /> : <UnionAndCommunity />,
    },
    {
      name: 'live',
      tab: tab('现场大赛', 'official'),
      isOpen: isOn(switches.liveMatchSection),
      page: <OfficialMatch />,
    },
    {
      name: 'online',
      tab: tab('在线选拔', 'online'),
      isOpen: isOn(switches.onlineSection),
      page: isNotLogin ? <Guest /> : <OnlineMatch />,
    },
    {
      name: 'mine',
      tab: tab('我的', 'mine'),
      isOpen: isOn(switches.mineSection),
      page: isNotLogin ? <Guest /> : <PersonCenter />,
    },
  ];
  const open = sections.filter((section) => section.isOpen);
  const shown = open.find((section) => section.name === selected) ?? open[0];
  const unionTab = open.findIndex((section) => section.name === 'union');

  const select = (name: MainSection) => open.some((section) => section.name === name) && setSelected(name);
  useKtEvent(ReplaceOnlineFragmentEvent, () => select('online'));
  useKtEvent(ReplaceCommunityFragmentEvent, () => select('union'));

  return (
    <KtPreventSwipeExit enabled>
      <KtScaffoldWithTabbar
        currentIndex={open.indexOf(shown)}
        items={open.map((section) => section.tab)}
        onTap={(index) => {
          setSelected(open[index].name);
          if (index === unionTab) endGuide();
        }}
        floatingActionButton={
          needGuide &&
          !isNotLogin &&
          unionTab >= 0 && (
            <img
              className={styles.guide}
              style={{ left: `${((unionTab + 0.5) / open.length) * 100}%` }}
              src="assets/images/main/tabbar/instant_play.png"
              alt=""
            />
          )
        }
      >
        {/* Another tab is another page: what the last one held is gone. */}
        {shown ? <div key={shown.name}>{shown.page}</div> : <NothingOpen load={loadSections} />}
      </KtScaffoldWithTabbar>
    </KtPreventSwipeExit>
  );
}

/**
 * What must happen to the user's account wherever in the app the user is: this page is always there. It also tells
 * whether a new user is still to be shown the venues.
 */
function useAccount() {
  const view = useView();
  const [needGuide, setNeedGuide] = useState(false);

  const isGuest = () => read(UserAuthInfo).isNotLogin;
  const [upToDate] = useState(
    () =>
      new UpToDate(async () => {
        await KtRouter.leftLogin(); // whoever is about to log in by hand may be somebody else
        await HttpApi.resumeLogin();
      }),
  );
  useFirstFrame(() =>
    // They may also come while it is tried: it then waits until they have gone.
    KtRouter.onLogin(() => {
      giveWay();
      upToDate.resumesLogin();
    }),
  );
  useKtEvent(RefreshUserInfoEvent, upToDate.reloadUser);
  useKtEvent(MsgCountEvent, upToDate.countMessages);
  useKtEvent(AskAgainEvent, upToDate.askAgain);
  useAppLifecycle({ onResumed: () => void afterFrame(upToDate.onReturn) });

  // Only new users need it.
  const completeProfile = async () => {
    const { CompleteProfileDialog } = await import('../../ui/dialogs/CompleteProfileDialog.tsx');
    if (view.mounted) CompleteProfileDialog.show();
  };
  const welcome = async () => {
    if (upToDate.resumesLogin()) return;
    upToDate.countMessages();
    void KtLocalStorage.needGuide().then(setNeedGuide);
    // What opens by itself doesn't lie over what somebody reads or types.
    const own = session;
    await KtRouter.backOnMainPage();
    if (session !== own) return;
    KtRouter.returnToMatchForm().catch((e) => logger.error('returnToMatchForm e: ', e));
    if (read(UserInfoProvider).isNew) completeProfile().catch((e) => logger.error('completeProfile e: ', e));
  };
  useFirstFrame(welcome);
  useKtEvent(LoginSuccessEvent, welcome);

  useKtEvent(AccountExceptionEvent, (event) => {
    // Several requests may be refused for the same reason.
    if (!hasLogin() && !(event instanceof LoginRefusedEvent)) return;
    const { message } = event;
    logger.error(`AccountExceptionEvent res: ${message}`);
    void logOut();
    const notice = KtNoTitleDialog.show(message, () => {}, { showCancelButton: false });
    // What lies below isn't true any more: whatever closes the notice, also a tap from before it came, leads away from there.
    void notice.result.then(() => void (isGuest() && KtRouter.logOut()));
  });

  const endGuide = () => setNeedGuide(false);
  useKtEvent(RemoveGuideEvent, endGuide);
  return { needGuide, endGuide };
}
