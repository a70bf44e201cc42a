import { KtEvent, ReplaceCommunityFragmentEvent } from '../../common/events.ts';
import type { View } from '../../common/view.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';

/** Where the tasks that bring experience are done. */
export const VipPointsType = {
  /** Tasks of this type aren't listed. */
  hidden: 3,

  routerHookCallback(type: number | null, view: View): void {
    actions[type ?? 0]?.(view);
  },
};

const actions: Record<number, ((view: View) => void) | undefined> = {
  2: (view) => KtRouter.goRealNamePage(view),
  4: () => KtToast.showToast('暂未开放，敬请期待'),
  5: (view) => void KtRouter.goLiveTournamentPage(view),
  6(view) {
    KtRouter.backToMainPage(view);
    KtEvent.fire(new ReplaceCommunityFragmentEvent());
  },
};
