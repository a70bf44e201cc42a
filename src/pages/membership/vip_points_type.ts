import { KtEvent, ReplaceCommunityFragmentEvent } from '../../common/events.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';

/** Where the tasks that bring experience are done. */
export const VipPointsType = {
  /** Tasks of this type aren't listed. */
  hidden: 3,

  routerHookCallback(type: number | null): void {
    actions[type ?? 0]?.();
  },
};

/** The status of a task that is still to do. */
export const openTask = 0;

const actions: Record<number, (() => void) | undefined> = {
  2: () => KtRouter.goRealNamePage(),
  4: () => KtToast.showToast('暂未开放，敬请期待'),
  5: () => void KtRouter.goLiveTournamentPage(),
  6() {
    KtRouter.backToMainPage();
    KtEvent.fire(new ReplaceCommunityFragmentEvent());
  },
};
