import { SignupStatus } from '../../common/enums.ts';
import { KtLocalStorage } from '../../common/store.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtText } from '../../ui/display/KtText.tsx';

let last = Promise.resolve();

/**
 * A team that lost too many players was withdrawn, and its members are told once. Whoever signs up again would be told
 * again. Beneath another page it would seem to be about what is shown there, so it waits. Answers may come at the same time,
 * and each waits for what the one before has noted.
 */
export function tellWithdrawal(view: StackView, matchId: number, signupStatus: number | null): Promise<void> {
  last = last.then(async () => {
    const isKnown = await KtLocalStorage.hasWithdrawnMatchId(matchId);
    if (isKnown && (signupStatus === SignupStatus.signedUp || signupStatus === SignupStatus.signedIn))
      await KtLocalStorage.removeWithdrawnMatchId(matchId);
    if (isKnown || signupStatus !== SignupStatus.withdrawn || !view.isOnTop) return;
    // What can't be noted would be told every five seconds.
    if (await KtLocalStorage.addWithdrawnMatchId(matchId)) showNotice();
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
