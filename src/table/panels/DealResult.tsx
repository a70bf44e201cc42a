import { type ReactNode, useState } from 'react';
import { MatchPauseEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtName, KtText } from '../../ui/display/KtText.tsx';
import { type GameModel, seatDirection } from '../model/game_model.ts';
import styles from './DealResult.module.css';
import { HeadPicture } from './HeadPicture.tsx';

type Options = {
  model: GameModel;
  title: string;
  deal: string;
  width: number;
  /** What stands at the end of somebody's row. */
  placeOf: (uid: number) => ReactNode;
  /** What can be done about the result. */
  children: ReactNode;
};

/** Partners stand together. */
export const seatsInRows = [1, 3, 2, 4];

/** Who went out when, as the players of a deal with real cards tell each other. */
export const DealResult = ({ model, title, deal, width, placeOf, children }: Options) => (
  <div className={styles.box} style={{ width }} role="dialog" aria-label={title}>
    <KtText fontSize={15.33} textAlign="center">
      {title}
    </KtText>
    <div className={styles.deal}>
      <KtText color="var(--text)" fontSize={14}>
        {deal}
      </KtText>
      <Pause model={model} />
    </div>
    <div>
      {seatsInRows.map((sid) => {
        const seat = model.mSeatMap.get(sid);
        if (!seat) return null; // in a competition a place can be free
        const { player, sidReal } = seat;
        const direction = seatDirection(sidReal);
        const name = model.nameOf(player);
        return (
          // biome-ignore lint/a11y/useSemanticElements: a fieldset lays out its parts in its own way
          <div key={sid} className={styles.row} role="group" aria-label={`${direction} ${name}`}>
            <KtText fontSize={12} className={styles.direction} bgColor={colors[direction]}>
              {direction}
            </KtText>
            <HeadPicture icon={player.icon} size={28} />
            <KtName fontSize={11.33} className={styles.name}>
              {name}
            </KtName>
            {placeOf(player.uid)}
          </div>
        );
      })}
    </div>
    <footer>{children}</footer>
  </div>
);

/** This panel lies over the one that tells it. Not every table takes a result then. */
function Pause({ model }: Pick<Options, 'model'>) {
  const [isPaused, setPaused] = useState(model.mMatchIsPause);
  useKtEvent(MatchPauseEvent, ({ state }) => setPaused(state === 1));
  return isPaused && <KtText color="var(--gold)">比赛暂停中</KtText>;
}

const colors: Record<string, string> = { 东: '#1a54ab', 西: '#1a54ab', 南: '#992e22', 北: '#992e22' };
