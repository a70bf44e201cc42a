/*
 * Shows a pair of buttons, refuse and agree, that hand false or true to the caller's `review`.
 * Both go through the same `request`, and the caller names only the second button.
 */
import { KtRowButton } from '../../../ui/display/KtButton.tsx';
import { useUserRequest } from '../../../ui/feedback/request.ts';
import styles from './ReviewButtons.module.css';

type Options = { agreeText: string; review: (isAdmitted: boolean) => Promise<unknown> };

/** Lets somebody in, or not. One tap decides. */
export function ReviewButtons({ agreeText, review }: Options) {
  const request = useUserRequest();
  const button = (text: string, color: string, borderColor: string, isAdmitted: boolean) => (
    <KtRowButton
      {...{ text, borderColor }}
      textColor={color}
      bgColor="transparent"
      borderWidth={1}
      onTap={() => request(() => review(isAdmitted), { overlay: false })}
    />
  );
  return (
    <div className={styles.buttons}>
      {button('拒绝', 'var(--text-soft)', 'var(--text-off)', false)}
      {button(agreeText, 'var(--gold)', 'var(--gold)', true)}
    </div>
  );
}
