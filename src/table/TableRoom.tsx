import { type ReactNode, useRef, useState } from 'react';
import { logger } from '../common/logger.ts';
import { type StackView, useFirstFrame, useView } from '../navigation/hooks.ts';
import { KtGestureDetector } from '../ui/display/KtGestureDetector.tsx';
import { KtDots } from '../ui/feedback/KtDots.tsx';
import { KtToast } from '../ui/feedback/KtToast.tsx';
import { errorMessage } from '../ui/feedback/request.ts';
import type { BaseGame } from './stage/base_game.ts';
import styles from './TableRoom.module.css';

type Options = {
  /** Makes the game, which plays in this element until the room goes. */
  open: (view: StackView, host: HTMLElement) => BaseGame;
  /** The table stands: at first, and whenever it had to be made anew. */
  onOpened?: () => void;
  className?: string;
  /** People sit together in a hall. */
  isOffline?: boolean;
  /** What lies between the room and its table. */
  children?: ReactNode;
};

/** The room around a card table, live or replayed. */
export function TableRoom({ open, onOpened, className = '', isOffline, children }: Options) {
  const view = useView();
  const host = useRef<HTMLDivElement>(null);
  const [loading, setLoading] = useState<BaseGame>();

  useFirstFrame(() => {
    const game = open(view, host.current!);
    const follow = (loaded: Promise<boolean>) => {
      setLoading(game);
      loaded.then(
        (isOpen) => {
          setLoading(undefined);
          if (isOpen) onOpened?.();
        },
        (cause) => {
          if (!game.isActive) return; // nobody waits for it any more
          // Nothing on this page leads back without a table.
          logger.error('[TableRoom] ', cause);
          KtToast.showToast(errorMessage(cause));
          game.backHall();
        },
      );
    };
    game.onGraphicsLost = () => follow(game.reload());
    follow(game.load());
    return () => game.release();
  });

  return (
    <div className={`${styles.room} ${isOffline ? styles.offline : ''}`}>
      {children}
      <div ref={host} className={`${styles.game} ${className}`}>
        {loading && <Loading game={loading} />}
      </div>
    </div>
  );
}

/** A slow network takes its time: the way back is open from the start, where the table has it, too. */
const Loading = ({ game }: { game: BaseGame }) => (
  <div className={styles.loading}>
    <KtDots size={game.isPreview ? 24 : 42} />
    {!game.isDedicatedDevice && !game.isPreview && (
      <KtGestureDetector className={styles.back} label="返回" onTap={game.leave}>
        <img src="assets/images/gameGd/replay/replay_back.png" alt="" />
      </KtGestureDetector>
    )}
  </div>
);
