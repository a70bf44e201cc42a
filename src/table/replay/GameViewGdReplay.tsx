import type { Extra } from '../../navigation/routes.ts';
import { KtPreventSwipeExit } from '../../ui/feedback/KtPreventSwipeExit.tsx';
import { OverlayLayer } from '../panels/OverlayManager.tsx';
import styles from '../TableRoom.module.css';
import { TableRoom } from '../TableRoom.tsx';
import { GdGameReplay } from './gd_game_replay.tsx';

type Options = {
  extra: Extra<'/game-view-gd-replay'>;
  /** Shown in a dialog, which drives it. */
  isPreview?: boolean;
  onOpened?: () => void;
};

/** The table of a recorded deal. On the whole screen its controls lie above it, and nothing else leads back. */
export default function GameViewGdReplay({ extra, isPreview = false, onOpened }: Options) {
  const { data, isShowRealName } = extra;
  const room = (
    <TableRoom
      open={(view, host) => new GdGameReplay(view, host, data, { isPreview, isShowRealName })}
      onOpened={onOpened}
      className={isPreview ? styles.preview : undefined}
    />
  );
  if (isPreview) return room;
  return (
    <KtPreventSwipeExit enabled={false}>
      {room}
      <OverlayLayer />
    </KtPreventSwipeExit>
  );
}
