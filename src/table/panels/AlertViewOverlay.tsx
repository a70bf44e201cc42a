/*
 * Shows a title and a text in a frame and closes itself on any answer, then lets the caller act on
 * it.
 */
import { KtText } from '../../ui/display/KtText.tsx';
import { GoldButton, NoticeFrame } from './NoticeFrame.tsx';
import { OverlayManager } from './OverlayManager.tsx';

type Options = {
  title: string;
  text: string;
  onConfirm: () => void;
  onCancel?: () => void;
  /**
   * Also decides whether the frame gets an onClose; without it, onCancel can't run.
   */
  showCancel?: boolean;
};

/** A question, or a notice that has to be confirmed. */
export function AlertViewOverlay({ title, text, onConfirm, onCancel, showCancel = false }: Options) {
  // Removal comes first, so an alert that the callback opens under the same name isn't the one
  // taken away. Without a callback it just closes.
  const answer = (run?: () => void) => () => {
    OverlayManager.removeOverlay('alertViewOverlay');
    run?.();
  };
  return (
    <NoticeFrame
      title={
        <KtText fontSize={14.64} color="var(--text-soft)">
          {title}
        </KtText>
      }
      width={300}
      height={246}
      bandHeight={39}
      onClose={showCancel ? answer(onCancel) : undefined}
      buttons={
        <>
          {showCancel && <GoldButton text="取消" width={113} height={37} onTap={answer(onCancel)} />}
          <GoldButton text="确定" width={113} height={37} onTap={answer(onConfirm)} />
        </>
      }
    >
      <KtText fontSize={13.33} maxLines={5} textAlign="center">
        {text}
      </KtText>
    </NoticeFrame>
  );
}
