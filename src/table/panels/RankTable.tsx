/*
 * Builds a ranking table out of column descriptions, and offers the columns that panels choose
 * from. A column knows its title, its width and how to draw a cell for a team; the table makes one
 * grid template of the widths and gives it to the titles and to each row, so that they line up.
 * Rows come in pages, and a page is drawn again only when its array of teams is another one.
 */
import { type CSSProperties, memo, type ReactNode, type UIEvent } from 'react';
import { TeamState } from '../../common/enums.ts';
import type { PBLiveMatchTeamData } from '../../net/generated/messages.ts';
import { KtName, KtText } from '../../ui/display/KtText.tsx';
import type { GameModel } from '../model/game_model.ts';
import type { RankFigure } from './figures.tsx';
import { HeadPicture } from './HeadPicture.tsx';
import styles from './RankTable.module.css';

type Team = PBLiveMatchTeamData;
/** Without a width a column takes its share of the room. */
export type Column = {
  /**
   * Also the React key of the column, so no two columns of a table may share a title.
   */
  title: string;
  width?: number;
  /**
   * Concerns the title alone; the cells are not given this class.
   */
  isLeft?: boolean;
  cell: (team: Team, place: number) => ReactNode;
};

type Options = {
  columns: Column[];
  /**
   * A page that has changed must come as a new array. Teams altered inside the old one would not
   * be drawn.
   */
  pages: Team[][];
  /** Large letters take more. */
  rowHeight: number;
  isOwn: (team: Team) => boolean;
  onScroll: (event: UIEvent) => void;
};

/** The titles stay above the rows. */
export function RankTable({ columns, pages, rowHeight, isOwn, onScroll }: Options) {
  // Widths 73, 170 and none give `73px 170px minmax(0, 1fr)`. The 0 lets the open column become
  // narrower than its content; with a plain `1fr`, a long name could push the row out of line with
  // the titles.
  const gridTemplateColumns = columns.map(({ width }) => (width ? `${width}px` : 'minmax(0, 1fr)')).join(' ');
  return (
    <>
      <div className={styles.titles} style={{ gridTemplateColumns }}>
        {columns.map(({ title, isLeft }) => (
          <div key={title} className={isLeft ? styles.left : ''}>
            <KtText fontSize={11.33} fontWeight={300} color="var(--text-dim)" isFitting>
              {title}
            </KtText>
          </div>
        ))}
      </div>
      <ol className={styles.rows} onScroll={onScroll}>
        {pages.map((teams, number) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: pages are only added
          <Page key={number} {...{ teams, columns, isOwn }} row={{ gridTemplateColumns, minHeight: rowHeight }} />
        ))}
      </ol>
    </>
  );
}

/**
 * Only `teams` is compared between renders. New columns, another `isOwn` or another row height
 * alone leave the pages already drawn as they were, which also lets callers build their columns
 * anew each time.
 */
type PageOptions = Pick<Options, 'columns' | 'isOwn'> & { teams: Team[]; row: CSSProperties };

/** What has been read once stays as it is when the next page comes. */
const Page = memo(
  ({ teams, columns, isOwn, row }: PageOptions) =>
    teams.map((team, i) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a team may have moved here from another page
      <li key={i} className={`${styles.row} ${isOwn(team) ? styles.own : ''}`} style={row}>
        {columns.map(({ title, cell }) => (
          <div key={title}>{cell(team, i + 1)}</div>
        ))}
      </li>
    )),
  (before, now) => before.teams === now.teams,
);

/** Whether the user plays in a team. */
export const hasMember = (model: GameModel) => (team: Team) => team.groups.some(({ uid }) => model.isSelf(uid));

// What the columns hold

export const Value = ({ children, color = 'var(--text)' }: { children: ReactNode; color?: string }) => (
  <KtText fontSize={14} fontWeight={700} color={color}>
    {children}
  </KtText>
);

/**
 * Takes a plain string, unlike `Value`, and draws it with `KtName`.
 */
export const TeamName = ({ children, color = 'var(--text)' }: { children: string; color?: string }) => (
  <KtName fontSize={14} fontWeight={700} color={color}>
    {children}
  </KtName>
);

export const rankColumn: Column = {
  title: '名次',
  // A team that gave up shows its badge in place of a rank.
  cell: (team) => (team.state === TeamState.gaveUp ? <StateBadge {...team} /> : <Value>{team.rank}</Value>),
};

/**
 * Has no width of its own; a panel that wants a fixed one copies the column and adds it.
 */
export const playersColumn: Column = {
  title: '队员',
  isLeft: true,
  cell: ({ groups }) =>
    groups.map(({ uid, name, icon }) => (
      <div key={uid} className={styles.player}>
        <HeadPicture icon={icon} size={14} />
        <KtName fontSize={11} fontWeight={300} color="#c2c2c2" isOneLine>
          {name}
        </KtName>
      </div>
    )),
};

export const numberColumn: Column = { title: '队伍号', width: 53, cell: ({ teamid }) => <Value>{teamid}队</Value> };
export const nameColumn: Column = { title: '队名', cell: ({ teamName }) => <TeamName>{teamName}</TeamName> };
export const stateColumn: Column = { title: '状态', cell: (team) => <StateBadge {...team} /> };

/**
 * For a figure that isn't gold the colour is undefined, not null, so that the default of `Value`
 * applies.
 */
export const figureColumn = ({ title, of, isGold }: RankFigure): Column => ({
  title,
  cell: (team) => <Value color={isGold ? 'var(--gold)' : undefined}>{of(team)}</Value>,
});

/**
 * The states with a badge of their own, as text and colour. `StateBadge` shows any other state as
 * `晋级` in green, so a new state that means something else needs an entry here.
 */
const states: Record<number, [string, string]> = {
  [TeamState.eliminated]: ['淘汰', 'var(--lost)'],
  [TeamState.gaveUp]: ['弃权', '#8a98a9'],
};

function StateBadge({ state }: Team) {
  const [text, color] = states[state] ?? ['晋级', '#2e985f'];
  return (
    <KtText
      fontSize={11.33}
      fontWeight={300}
      color={color}
      borderColor={color}
      borderWidth={0.7}
      className={styles.state}
    >
      {text}
    </KtText>
  );
}
