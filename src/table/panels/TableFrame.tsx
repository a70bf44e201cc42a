import type { ReactNode } from 'react';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { BaseGame } from '../stage/base_game.ts';
import styles from './TableFrame.module.css';

type Options = { game: BaseGame; title: string; children: ReactNode };

/** A panel over the whole table: what lies on the felt steps back, and the way out stays open. */
export const TableFrame = ({ game, title, children }: Options) => (
  <div className={styles.dim}>
    {children}
    <BackControl game={game} title={title} />
  </div>
);

/** Leaves the table. On a seat device there is no way out. */
export const BackControl = ({ game, title }: Omit<Options, 'children'>) => (
  <KtGestureDetector className={styles.back} label="返回" onTap={() => game.backHall()}>
    <img src="assets/images/gameGd/common/Back_btn.png" alt="" />
    <KtText fontSize={14}>{title}</KtText>
  </KtGestureDetector>
);
