import type { CommunityDetailsProvider, UnionDetailsProvider } from '../../../state/circles.ts';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import { KtToast } from '../../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../../ui/feedback/request.ts';
import { useDebounceUtil } from '../../../ui/useDebounceUtil.ts';
import styles from './SetTopLink.module.css';

type Options = {
  circle: CommunityDetailsProvider | UnionDetailsProvider;
  kind: '赛馆' | '赛区';
  setTop: (id: number, isPinned: boolean) => Promise<unknown>;
};

/** Puts a venue or a zone at the top of the user's own list, or no longer. Quick taps count once. */
export function SetTopLink({ circle, kind, setTop }: Options) {
  const request = useUserRequest();
  const { run } = useDebounceUtil();
  const isPinned = () => (circle.topPriority ?? 0) > 0;
  const toggle = () =>
    void request(
      async () => {
        const pins = !isPinned();
        await setTop(circle.id, pins);
        KtToast.showToast(pins ? `该${kind}已置顶！` : `该${kind}已取消置顶！`);
      },
      { onError: () => true }, // it stays as it was, and can be tapped again
    );
  return (
    <KtGestureDetector className={styles.link} onTap={() => run(toggle)}>
      <img src={`assets/images/main/union/icon_${isPinned() ? 'cancel' : 'on'}_set_top.png`} alt="" width={13} />
      <KtText fontSize="small" color={isPinned() ? 'var(--text-soft)' : '#00bfff'} decoration="underline">
        {isPinned() ? '取消置顶' : `置顶${kind}`}
      </KtText>
    </KtGestureDetector>
  );
}
