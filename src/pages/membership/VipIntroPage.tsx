/*
 * Ties three views of the levels to one tab controller: the arc above, the cards to swipe, and the
 * rights of the level in view. Swiping changes the controller, and the arc and the rights follow.
 * The page moves to the user's own level at the first frame and again when the user's data
 * changes.
 */
import { useEffect } from 'react';
import { RefreshVipExperienceEvent } from '../../common/events.ts';
import { useFirstFrame, useKtEvent } from '../../navigation/hooks.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTabView } from '../../ui/display/KtTabView.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import { useVipInfo } from './useVipInfo.ts';
import { VipAllPrerogative } from './VipAllPrerogative.tsx';
import { VipIndicate } from './VipIndicate.tsx';
import styles from './VipIntroPage.module.css';
import { VipIntroVipLayout } from './VipIntroVipLayout.tsx';

/**
 * A level is also the index of its tab: `showOwnLevel` passes a level to `animateTo`, and
 * `tabs.index` is passed on as a level. So the list has to start at 0 and go up without gaps.
 */
const levels = [0, 1, 2, 3];

/** The four levels of membership side by side. It opens at the user's own. */
export default function VipIntroPage() {
  const tabs = useTabController();
  const { load } = useVipInfo();
  // Experience gained elsewhere is announced by this event, and the membership data is loaded
  // again.
  useKtEvent(RefreshVipExperienceEvent, () => void load());

  // Reads the level at the time of the call, so a listener moves to the newest one. A user without
  // a level lands on tab 0.
  const showOwnLevel = () => tabs.animateTo(read(UserInfoProvider).vipLevel ?? 0);
  useFirstFrame(showOwnLevel);
  // Whatever has become new about the user, this is where they stand.
  useEffect(() => read(UserInfoProvider).listen(showOwnLevel));

  return (
    <KtScaffold
      appBar={<KtAppBar title="会员" bgColor="transparent" />}
      bgImage="assets/images/main/person_center/vip_intro/bg/dark.png"
    >
      <div className={styles.page}>
        <VipIndicate controller={tabs} levels={levels} />
        <div className={styles.cards}>
          <KtTabView controller={tabs} keepsAll>
            {levels.map((level) => (
              <VipIntroVipLayout key={level} level={level} />
            ))}
          </KtTabView>
        </div>
        <VipAllPrerogative level={tabs.index} showAll most={6} />
      </div>
    </KtScaffold>
  );
}
