/*
 * Fills the middle of the table with the rules, a large golden title and whatever the caller adds
 * below, and keeps the way back to the hall on screen.
 */
import type { ReactNode } from 'react';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { BackControl } from './TableFrame.tsx';
import styles from './WaitingFrame.module.css';

/**
 * `title` is the large line in the box; the back control is labelled with the match name from the
 * model instead.
 */
type Options = { game: GdGame; rules: string; title: string; children?: ReactNode };

/** In the middle of an empty table: what its player is waiting for. */
export const WaitingFrame = ({ game, rules, title, children }: Options) => (
  <div className={styles.layer}>
    <div className={styles.box}>
      <KtText fontSize={16} color="var(--text-dim)">
        {rules}
      </KtText>
      <KtText fontSize={33} fontWeight={700} color="var(--gold)">
        {title}
      </KtText>
      {children}
    </div>
    <BackControl game={game} title={game.gameModel.mMatchName} />
  </div>
);
