/*
 * Lays out the end of a real-name submission: a picture, a sentence and a button that leaves the
 * page. The callers choose picture and words. The picture is given as a bare file name, so
 * "img_upload_success" is completed here with the folder and ".png".
 */
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './real_name.module.css';

/** Took the place of the form: from here one is back where the name was asked for. */
export function RealNameResult({ picture, text }: { picture: string; text: string }) {
  // Passed to the router when the button is tapped, so that the pop is asked for on behalf of this
  // page.
  const view = useView();
  return (
    <KtScaffold appBar={<KtAppBar title="实名认证" />}>
      <div className={styles.result}>
        <img
          src={`assets/images/main/person_center/facial_recognition_verify/${picture}.png`}
          alt=""
          width={120}
          height={120}
        />
        <KtText fontSize="title" textAlign="center" maxLines={3}>
          {text}
        </KtText>
      </div>
      <KtFootButton text="完成" marginTop={56} onTap={() => KtRouter.pop(view)} />
    </KtScaffold>
  );
}
