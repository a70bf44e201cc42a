import { type ComponentProps, type CSSProperties, useRef } from 'react';
import { MatchPauseEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import type { KtCountDownState } from '../../ui/display/count_down_state.ts';
import { KtCountDown } from '../../ui/display/KtCountDown.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { BaseGame } from '../game/base_game.ts';
import styles from './MatchCountDown.module.css';

/** Until something happens in the match. While the match is paused, it stands still. */
export function MatchCountDown({ game, ...options }: ComponentProps<typeof KtCountDown> & { game: BaseGame }) {
  const clock = useRef<KtCountDownState>(null);
  useKtEvent(MatchPauseEvent, ({ state }) => clock.current?.update(clock.current.seconds, state === 1));
  return <KtCountDown {...options} ref={clock} isPause={game.gameModel.mMatchIsPause} />;
}

/** Draws a count-down in minutes and seconds, each digit in a tile of that width. */
export const timeTiles = (fontSize: number, width: number) => (_: string, seconds: number) => (
  <KtText fontSize={fontSize} fontWeight={700} className={styles.time}>
    {/* The hours have no tiles: a rest of an hour and a half takes 90 minutes. */}
    {[...twoDigits(Math.trunc(seconds / 60)), ':', ...twoDigits(seconds % 60)].map((character, i) =>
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

const twoDigits = (value: number) => String(value).padStart(2, '0');
