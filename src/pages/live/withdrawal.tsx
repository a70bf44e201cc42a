import { SignupStatus } from '../../common/enums.ts';
import { KtLocalStorage } from '../../common/store.ts';
import type { View } from '../../common/view.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtText } from '../../ui/display/KtText.tsx';

let last = Promise.resolve();

/**
 * A team that lost too many players was withdrawn, and its members are told once. Whoever signs up again would be told
 * again. Answers may come at the same time, so each waits for what the one before has noted.
 */
export function tellWithdrawal(view: View, matchId: number, signupStatus: number | null): Promise<void> {
  last = last.then(async () => {
    const isKnown = await KtLocalStorage.hasWithdrawnMatchId(matchId);
    if (isKnown && (signupStatus === SignupStatus.signedUp || signupStatus === SignupStatus.signedIn))
      await KtLocalStorage.removeWithdrawnMatchId(matchId);
    if (isKnown || signupStatus !== SignupStatus.withdrawn) return;
    // What can't be noted would be told every five seconds.
    if ((await KtLocalStorage.addWithdrawnMatchId(matchId)) && view.mounted) showNotice();
  });
  return last;
}

const showNotice = () =>
  KtCustomDialog.show({
    title: '提示',
    content: (
      <KtText fontSize="text" fontWeight={300} maxLines={3} textAlign="center" padding="24px 24px 0">
        很遗憾！当前队伍人数未满足参赛要求，您已被退出比赛。
      </KtText>
    ),
    showConfirmButton: true,
    confirmAutoClose: true,
  });
