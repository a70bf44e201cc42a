import { SubCommunityListEvent } from '../../../common/events.ts';
import { useKtEvent } from '../../../navigation/hooks.ts';
import { KtButton } from '../../../ui/display/KtButton.tsx';
import { usePolled } from '../../../ui/useLoaded.ts';

/**
 * In place of the buttons of a request that needs no answer any more. Where it isn't known who has decided, and how, `isIn`
 * asks whether the applicant belongs there now: they may have asked once more, and been let in.
 */
export function SettledButton({ isIn }: { isIn?: () => Promise<boolean> }) {
  const { data, load } = usePolled(async () => isIn?.(), { isCalm: true });
  useKtEvent(SubCommunityListEvent, () => void load());
  const outcome = data === undefined ? '' : data ? '，已加入' : '，未加入';
  return <KtButton text={`已处理${outcome}`} textColor="var(--text-dim)" bgColor="var(--raised)" disabled />;
}
