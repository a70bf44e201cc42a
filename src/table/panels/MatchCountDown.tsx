import { type ComponentProps, type CSSProperties, memo, useRef } from 'react';
import { MatchPauseEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import type { KtCountDownState } from '../../ui/display/count_down_state.ts';
import { KtCountDown } from '../../ui/display/KtCountDown.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { BaseGame } from '../stage/base_game.ts';
import styles from './MatchCountDown.module.css';

type Options = Pick<ComponentProps<typeof KtCountDown>, 'seconds' | 'onChange'> & { game: BaseGame };

/**
 * Until something happens in the match. While the match is paused, it stands still. Its panel is drawn anew for many
 * reasons, and may still hold the time that the server named long ago: only another one counts.
 */
export const MatchCountDown = memo(
  ({ game, ...options }: Options) => {
    const clock = useRef<KtCountDownState>(null);
    useKtEvent(MatchPauseEvent, ({ state }) => clock.current?.update(clock.current.seconds, state === 1));
    return <KtCountDown {...options} ref={clock} isPause={game.gameModel.mMatchIsPause} />;
  },
  (before, now) => before.seconds === now.seconds,
);

/** Draws a count-down, each digit in a tile of that width. Without tiles for the hours, 80 minutes are 80:00. */
export const timeTiles =
  (fontSize: number, width: number, { hours = false } = {}) =>
  (_: string, seconds: number) => {
    const minutes = Math.trunc(seconds / 60);
    const parts = hours ? [Math.trunc(minutes / 60), minutes % 60, seconds % 60] : [minutes, seconds % 60];
    return (
      <KtText fontSize={fontSize} fontWeight={700} className={styles.time}>
        {[...parts.map(twoDigits).join(':')].map((character, i) =>
          character === ':' ? (
            character
          ) : (
            // biome-ignore lint/suspicious/noArrayIndexKey: a tile keeps its place, and its digit changes
            <i key={i} style={{ '--width': width / fontSize } as CSSProperties}>
              {character}
            </i>
          ),
        )}
      </KtText>
    );
  };

const twoDigits = (value: number) => String(value).padStart(2, '0');
