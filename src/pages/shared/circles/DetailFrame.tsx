import type { ReactNode } from 'react';
import { ScreenAdapter } from '../../../common/screen_adapter.ts';
import { UnreadMsgCountProvider } from '../../../state/messages.ts';
import { useHolder } from '../../../state/useHolder.ts';
import { KtAppBar } from '../../../ui/display/KtAppBar.tsx';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtScaffold } from '../../../ui/display/KtScaffold.tsx';
import { KtShareDialog } from '../../../ui/share/poster.tsx';
import { ShareIconWidget } from '../../../ui/share/ShareIconWidget.tsx';
import { UnreadInformationWidget } from '../UnreadInformationWidget.tsx';
import styles from './DetailFrame.module.css';

/** What stands above the page's list. It stays there, but on a low screen, where it would leave the list no room. */
export const above = (top: ReactNode): { innerTop?: ReactNode; outerTop?: ReactNode } =>
  innerHeight < 640 ? { innerTop: top } : { outerTop: top };

type Options = {
  title: string;
  background: string | null;
  /** What people send to others to show them the way here. */
  poster?: ReactNode;
  bottom?: ReactNode;
  children: ReactNode;
};

/** The page of a venue or a zone, below its picture. What comes last on it fills the height. */
export function DetailFrame({ title, background, poster, bottom, children }: Options) {
  const { total } = useHolder(UnreadMsgCountProvider);
  return (
    <KtScaffold bottomNavigationBar={bottom}>
      <div className={styles.page}>
        <div className={styles.backdrop}>
          {background && (
            <KtImage
              src={background}
              width={ScreenAdapter.screenWidth / ScreenAdapter.scale}
              height={233}
              showLoading={false}
            />
          )}
        </div>
        <KtAppBar
          title={title}
          bgColor="transparent"
          right={
            <div className={styles.tools}>
              <UnreadInformationWidget unreadCount={total ?? 0} />
              {poster && <ShareIconWidget onTap={() => KtShareDialog.show(poster)} />}
            </div>
          }
        />
        {children}
      </div>
    </KtScaffold>
  );
}
