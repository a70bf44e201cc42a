import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { GoldButton, NoticeFrame } from './NoticeFrame.tsx';
import { OverlayManager } from './OverlayManager.tsx';

/** The team has too few players left and is out of the match. Every way on leads back to the hall. */
export function OutTipsViewOverlay({ game, onConfirm }: { game: GdGame; onConfirm: () => void }) {
  const confirm = () => {
    OverlayManager.removeOverlay('outTipsViewOverlay');
    onConfirm();
  };
  return (
    <NoticeFrame
      title={<KtText fontSize={15.33}>提示</KtText>}
      width={333}
      height={226}
      bandHeight={41}
      onClose={() => game.backHall()}
      buttons={<GoldButton text="确定" width={200} height={33} onTap={confirm} />}
    >
      <KtText fontSize={14} color="var(--text-soft)" maxLines={2} textAlign="center">
        很遗憾！当前队伍人数未满足参赛要求，您已被退出比赛。
      </KtText>
    </NoticeFrame>
  );
}
