/*
 * Tells the user that an action needs verification and offers the way there. The dialog takes its
 * title and frame from the custom dialog and adds only the sentence and the button.
 */
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtButton } from '../display/KtButton.tsx';
import { KtText } from '../display/KtText.tsx';
import { KtCustomDialog } from './KtCustomDialog.tsx';
import styles from './RealNameAuthenticationDialog.module.css';

/** What the user wanted to do is for verified users only; from here it goes to the verification. */
export const RealNameAuthenticationDialog = {
  // The wish opens the sentence: '创建赛事' gives '创建赛事需要实名认证，请认证后重试！'.
  show(wish = '此操作'): void {
    KtCustomDialog.show({
      title: '实名认证提示',
      content: <Content wish={wish} />,
    });
  },
};

function Content({ wish }: { wish: string }) {
  const view = useView();
  const verify = () => {
    // Closed before the page opens, so that the dialog doesn't remain beneath it.
    view.entry.close();
    KtRouter.goRealNamePage();
  };
  return (
    <div className={styles.content}>
      <KtText fontSize="text" maxLines={20} textAlign="center">
        {wish}需要实名认证，请认证后重试！
      </KtText>
      <KtButton text="去认证" textSize={15.33} width={126.67} height={33.33} onTap={verify} />
    </div>
  );
}
