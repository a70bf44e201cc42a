/*
 * Shows a panel with two sides, the state of the match and its ranking, and lets the player turn
 * from one to the other. The first side is built once from the server's message and is merely
 * hidden behind the other, so it stays mounted; the ranking is mounted only while it shows. Its
 * pages live in the useRanking hook of the overlay, which therefore keeps them across turns. The
 * type of the game decides which facts and which columns appear.
 */
import { type ReactNode, useState } from 'react';
import { GameType, PerRoundMode, PlayerMatchType } from '../../common/enums.ts';
import { useFirstFrame } from '../../navigation/hooks.ts';
import { PBLiveMatchTeamData, type PBMatchLiveServer2Client } from '../../net/generated/messages.ts';
import { KtFigures } from '../../ui/display/KtFigures.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtName, KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import styles from './BoardInfoOverlay.module.css';
import { rankFigures, rounded } from './figures.tsx';
import { MatchCountDown } from './MatchCountDown.tsx';
import { OverlayManager } from './OverlayManager.tsx';
import { PopUp } from './PopUp.tsx';
import {
  type Column,
  figureColumn,
  hasMember,
  playersColumn,
  RankTable,
  rankColumn,
  stateColumn,
  TeamName,
  Value,
} from './RankTable.tsx';
import { useRanking } from './ranking.ts';
import { boardTexts } from './rule_texts.ts';

type Options = { game: GdGame; data: PBMatchLiveServer2Client };

/** How the whole match stands, and on its other side who leads. */
export function BoardInfoOverlay({ game, data }: Options) {
  const { gameModel } = game;
  // Tab 2 opens the ranking at once. The value is read only when the panel mounts; later only
  // `turn` changes the side.
  const [isRanking, setIsRanking] = useState(gameModel.boardInfoTab === 2);
  // It tells how the match stood when it was opened. Its clocks run on from there, also behind the ranking.
  const [information] = useState(<Information game={game} data={data} />);
  const ranking = useRanking(game);
  // If the panel opens on the ranking, nobody has turned to it yet, so its first page is requested
  // here. Otherwise `turn` does that.
  useFirstFrame(() => {
    if (isRanking) ranking.askForNext();
  });
  const turn = () => {
    setIsRanking(!isRanking);
    ranking.askForNext();
  };
  const close = () => OverlayManager.removeOverlay('boardInfoOverlay');
  return (
    <PopUp label={isRanking ? '赛事排名' : '赛事信息'} onClose={close} dim={0.6} className={styles.panel}>
      <div className={styles.board}>
        <img src="assets/images/gameGd/share/logo.png" alt="Pemvo" className={styles.logo} />
        <KtName fontSize={12.67} color="var(--text-dim)" textAlign="center" isOneLine className={styles.match}>
          {gameModel.mMatchName}
        </KtName>
        <KtGestureDetector className={styles.turn} onTap={turn}>
          <KtText fontSize={11.33} color="var(--gold)">
            {isRanking ? '赛事信息' : '赛事排名'}
          </KtText>
          <img src={`assets/images/gameGd/board/${isRanking ? 'details' : 'rank'}.png`} alt="" />
        </KtGestureDetector>
        <div hidden={isRanking}>{information}</div>
        {isRanking && <Ranking game={game} {...ranking} />}
      </div>
      <KtGestureDetector className={styles.close} label="关闭" onTap={close}>
        <img src="assets/images/gameGd/board/close.png" alt="" />
      </KtGestureDetector>
    </PopUp>
  );
}

/**
 * Reads the message it was given and never asks for a newer one. The element is kept in the state
 * of the overlay, so turning the panel doesn't render it again with other props.
 */
function Information({ game, data }: Options) {
  const { gameModel } = game;
  const { match } = gameModel;
  // `hasClock` chooses what stands large in the middle: a count-down from roundLeftTime, or else
  // the text of the deal.
  const { now, hasClock, deal, rule, total, entrants } = boardTexts(data, match, gameModel.convertToChineseNumbers);
  // For this type the rule of pairing takes the place of the next rest, and the line that counts
  // tables and byes is left out.
  const isOneRound = gameModel.mMatchType === GameType.fourPersonIndividual;
  // A rest is counted down only if its time is above zero and rounds go by the number of deals.
  // With a nextRestTime of 0, or in another mode, 未设休息 is shown.
  const hasRests = data.nextRestTime > 0 && match.perRoundMode === PerRoundMode.perRoundCount;
  return (
    <>
      <KtText fontSize={12.67} className={styles.now}>
        {now}
      </KtText>
      <div className={styles.left}>
        <Fact title="赛制">{data.gameTypeName}</Fact>
        <Fact title="比赛总轮次">{total}</Fact>
      </div>
      <div className={styles.middle}>
        {hasClock ? <MatchCountDown game={game} seconds={data.roundLeftTime} onChange={large} /> : large(deal)}
        {rule && (
          <KtText
            fontSize={10}
            fontWeight={500}
            lineHeight={1.2}
            color="var(--text-soft)"
            textAlign="center"
            maxLines={2}
          >
            {rule}
          </KtText>
        )}
      </div>
      <div className={styles.right}>
        <Fact title="参赛人数">{entrants}</Fact>
        {isOneRound ? (
          <Fact title="匹配规则">{data.pipeiRule}</Fact>
        ) : (
          <Fact title="下次休息">
            {hasRests ? <MatchCountDown game={game} seconds={data.nextRestTime} onChange={small} /> : '未设休息'}
          </Fact>
        )}
      </div>
      {!isOneRound && (
        <KtText fontSize={13.33} color="var(--text-soft)" className={styles.tables}>
          完成比赛：<b>{data.finishedTableNum}</b> 桌<i> | </i>比赛中：<b>{data.unfinishedTableNum}</b> 桌<i> | </i>
          轮空：<b>{data.byesTeamNum}</b> 队
        </KtText>
      )}
    </>
  );
}

/**
 * Serves both as the formatter of the count-down and as a plain call for the deal, so that the
 * middle looks the same either way.
 */
const large = (text: string) => (
  <KtFigures fontSize={30} fontWeight={700}>
    {text}
  </KtFigures>
);
const small = (text: string) => (
  <KtFigures fontSize={13.33} fontWeight={700} color="var(--text)">
    {text}
  </KtFigures>
);

/**
 * Only plain text is fitted to the room; an element such as a count-down brings its own figures
 * with their own size.
 */
const Fact = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className={styles.fact}>
    <KtText fontSize={12} color="var(--text-dim)">
      {title}
    </KtText>
    <KtText fontSize={13.33} fontWeight={700} color="var(--text)" isFitting={typeof children === 'string'}>
      {children}
    </KtText>
    <img src="assets/images/gameGd/board/line.png" alt="" />
  </div>
);

/**
 * Requesting the first page stays with the overlay, which knows when the side turns; the table
 * gets the pages and the scroll handler.
 */
type RankingOptions = Omit<ReturnType<typeof useRanking>, 'askForNext'> & { game: GdGame };

/**
 * Chooses between two sets of columns. In the general set `onBoard` is spread last, so its widths
 * and title win over those of figureColumn. It is looked up by the title of the figure, so a title
 * changed elsewhere silently loses its override here.
 */
function Ranking({ game: { gameModel }, pages, onScroll }: RankingOptions) {
  const isIndividual = gameModel.mMatchType === GameType.fourPersonIndividual;
  const isFour = gameModel.isFourTeamMatch();
  // Without four teams no row is marked as the own one. The same function colours the team's name
  // and is handed to the table, so both agree.
  const isOwn = isFour ? hasMember(gameModel) : () => false;
  const { match } = gameModel;
  // Only then are the rows merged by toPairs, and level-ups shown in place of points.
  const hasPairs = isIndividual && match.playerMatchType === PlayerMatchType.fixedTeammates;
  return (
    <>
      <KtText fontSize={16} fontWeight={700} color="var(--text)" className={styles.title}>
        当前排名
      </KtText>
      <RankTable
        columns={
          isIndividual
            ? individualColumns(hasPairs)
            : [
                { ...rankColumn, width: 40 },
                { ...(isFour ? teamColumn(isOwn) : playersColumn), width: 110 },
                ...rankFigures(gameModel).map((figure) => ({ ...figureColumn(figure), ...onBoard[figure.title] })),
                ...(match.eliminatesPlayers ? [stateColumn] : []),
              ]
        }
        pages={hasPairs ? pages.map(toPairs) : pages}
        rowHeight={40}
        isOwn={isOwn}
        onScroll={onScroll}
      />
    </>
  );
}

/** There is less room than in the panel of its own, and one figure has its full name. */
const onBoard: Record<string, Partial<Column>> = {
  总场分: { width: 43 },
  总积分: { width: 43 },
  平均得分率: { title: '总平均得分率', width: 75 },
};

const teamColumn = (isOwn: (team: PBLiveMatchTeamData) => boolean): Column => ({
  title: '队伍名',
  // Undefined leaves the colour to TeamName.
  cell: (team) => <TeamName color={isOwn(team) ? 'var(--gold)' : undefined}>{team.teamName}</TeamName>,
});

/** Four people have their places by order; two of a fixed pair share one. */
const individualColumns = (hasPairs: boolean): Column[] => [
  { title: '名次', width: 40, cell: (_, place) => <Value>{place}</Value> },
  playersColumn,
  {
    title: hasPairs ? '升级数' : '积分',
    width: 66,
    // Only single players can get the pale colour, and only below zero: -12 is pale, 0 is gold.
    // Level-ups are gold whatever the score.
    cell: ({ totalLvups, totalScore }) => (
      <Value color={!hasPairs && totalScore < 0 ? '#cddefd' : 'var(--gold)'}>
        {hasPairs ? totalLvups : rounded(totalScore)}
      </Value>
    ),
  },
];

/** The server names the two of a pair one after the other. */
function toPairs(page: PBLiveMatchTeamData[]): PBLiveMatchTeamData[] {
  // Any page that doesn't hold exactly four rows passes unchanged. Pages are merged one by one, so
  // a pair has to lie within one page.
  if (page.length !== 4) return page;
  // The merged row takes its totals and all other fields from the first of the two, and only the
  // first group of the second is added. `slice` adds nothing if the second has no groups, where an
  // index would put undefined into the list. Both source rows keep their own lists, as the spread
  // builds a new one.
  const pair = (first: PBLiveMatchTeamData, second: PBLiveMatchTeamData) =>
    new PBLiveMatchTeamData({ ...first, groups: [...first.groups, ...second.groups.slice(0, 1)] });
  // Rows A, B, C, D become AB and CD, so the order of the server must not be changed before this
  // point.
  return [pair(page[0], page[1]), pair(page[2], page[3])];
}
