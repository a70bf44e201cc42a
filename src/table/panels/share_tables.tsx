/*
 * Lays out the score tables of a shared poster: a row for each round of a match, or a row for each
 * competitor with a column per deal. Both exported components turn their data into titles and rows
 * of cells; the table they share works out column widths and font size and draws the title row
 * like the others. Titles and cells are matched by position alone, so a column that is added or
 * left out must change in both lists under the same condition.
 */
import { type CSSProperties, type ReactNode, useState } from 'react';
import { colorOf, figuresOf, textOf, titles } from '../../models/formats.ts';
import type { PBLiveMatchRound, PBMatchLiveTeamResult } from '../../net/generated/messages.ts';
import type { GameModel } from '../model/game_model.ts';
import { CompetitionPlayer } from './CompetitionPlayer.tsx';
import { competitionOf } from './competition.ts';
import { roundOf } from './figures.tsx';
import styles from './share_tables.module.css';

/** What each round has brought a team. */
export function RoundTable({ model, rounds }: { model: GameModel; rounds: PBLiveMatchRound[] }) {
  // One list makes both the titles and the cells, so they keep the same order whatever figures the
  // match calls for.
  const figures = figuresOf(model.match, 'round', 'poster');
  return (
    <Table
      titles={['轮数', ...figures.map((figure) => titles[figure])]}
      rows={rounds.map((round, i) => [
        `第${model.convertToChineseNumbers(i + 1)}轮`,
        ...figures.map((figure) => (
          <span
            key={figure}
            style={{ color: colorOf(figure, roundOf(round)) ?? (figure === 'result' ? '#cddefd' : undefined) }}
          >
            {textOf(model, figure, roundOf(round))}
          </span>
        )),
      ])}
    />
  );
}

/** Four people, or two pairs, and what each deal has brought them. */
export function CompetitionTable({ model, data }: { model: GameModel; data: PBMatchLiveTeamResult }) {
  // Worked out once, when the component mounts: data that changes later leaves these values as
  // they are until it mounts anew.
  const [{ deals, competitors, hasPairs, hasLevel, write }] = useState(() => competitionOf(model, data));
  // From five deals on, the first columns get fixed widths and leave the rest to the deals; up to
  // four, all columns are equally wide.
  const isNarrow = deals.length > 4;
  return (
    <Table
      isWide
      widths={isNarrow ? [106, 44, ...(hasLevel ? [52] : [])] : []}
      titles={[
        '姓名',
        hasPairs ? '升级数' : '积分',
        ...(hasLevel ? ['最终级数'] : []),
        ...deals.map((_, i) => `${i + 1}副`),
      ]}
      ownRow={competitors.findIndex(({ uids }) => model.isSelf(uids[0]))}
      rows={competitors.map(({ uids, values, total }) => [
        <div key="players" className={styles.players}>
          {uids.map((uid) => (
            <CompetitionPlayer key={uid} {...{ model, uid }} isOneLine />
          ))}
        </div>,
        <b key="total" style={{ color: total < 0 ? '#38e4ff' : '#e9c13f' }}>
          {write(total)}
        </b>,
        ...(hasLevel
          ? [
              <span key="level" style={{ color: total < 0 ? '#cfddf6' : 'var(--gold)' }}>
                {model.levelStr(total)}
              </span>,
            ]
          : []),
        ...values.map(write),
      ])}
    />
  );
}

type TableOptions = {
  titles: string[];
  rows: ReactNode[][];
  /** Of the first columns. The others share the room. */
  widths?: number[];
  /**
   * An index into the rows. The -1 of a failed findIndex equals no index, so no row is lit.
   */
  ownRow?: number;
  isWide?: boolean;
};

/** All rows are seen at once, however many there are. */
function Table({ titles, rows, widths = [], ownRow, isWide }: TableOptions) {
  // A missing or zero width gives a flexible column, whose minimum of 0 lets it shrink below its
  // content. Widths [106, 44] with four titles give 106px, 44px and two equal shares.
  const columns = titles.map((_, i) => (widths[i] ? `${widths[i]}px` : 'minmax(0, 1fr)')).join(' ');
  // The tightest limit wins: 20 rows with 3 titles give 130 / 20 = 6.5, ten rows still 13. Without
  // rows the division yields Infinity, and the other limits decide.
  const fontSize = Math.min(13, 130 / rows.length, 500 / titles.length);
  return (
    <div
      className={`${styles.table} ${isWide ? styles.wide : ''}`}
      style={{ '--columns': columns, fontSize } as CSSProperties}
    >
      <Row isTitle cells={titles} />
      {rows.map((cells, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: nothing moves on a poster
        <Row key={i} isOwn={i === ownRow} cells={cells} />
      ))}
    </div>
  );
}

type RowOptions = { cells: ReactNode[]; isTitle?: boolean; isOwn?: boolean };

const Row = ({ cells, isTitle, isOwn }: RowOptions) => (
  <div className={`${styles.row} ${isTitle ? styles.titles : ''}`}>
    {isOwn && <i className={styles.light} />}
    {cells.map((cell, i) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: columns keep their places
      <div key={i}>{cell}</div>
    ))}
  </div>
);
