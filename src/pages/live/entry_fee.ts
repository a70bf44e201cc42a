import { nothingIn } from '../../api/call.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import type { StackView } from '../../navigation/hooks.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { entryFee, freeEntry } from './format_facts.ts';

/** Pages hear of a new fee, though not all at once. Nobody waits for it for long, and no failure stops anybody. */
export const renewFee = (match: MatchDetailsProvider): Promise<unknown> =>
  Promise.race([KtWsApi.getMatchDetail(match.matchId), nothingIn(1000)]).catch(() => {});

/**
 * Until somebody is in, whoever holds a match may change its fee, also while others name their teams. They are told, and
 * only those who agree go on. `fee` is what they have read so far.
 */
export async function agreesToFee(view: StackView, match: MatchDetailsProvider, fee: { current: string | null }) {
  for (;;) {
    const now = entryFee(match);
    if (now === freeEntry || (fee.current !== null && covers(fee.current, now))) return true;
    if (!view.isOnTop) {
      KtToast.showToast('报名费已变化，请重新报名');
      return false;
    }
    let agrees = false;
    const onConfirm = () => {
      agrees = true;
    };
    await KtCustomDialog.text(`报名费：${now}`, '报名费已变化', { confirmText: '继续报名', onConfirm }).result;
    if (!agrees) return false;
    fee.current = now;
    await renewFee(match);
  }
}

/** Whoever has read of three cards also gives two of them. */
function covers(read: string, now: string): boolean {
  const cards = /\d+(?= \/ VIP\d+$|$)/;
  const [before, after] = [read, now].map((fee) => Number(cards.exec(fee)));
  return read.replace(cards, '') === now.replace(cards, '') && after <= before;
}
