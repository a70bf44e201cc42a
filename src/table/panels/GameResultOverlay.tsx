/*
 * Shows the results of the own team over the whole match: a headline for the present state, the
 * totals, and a table with a row for each round. The server's result supplies team and rounds,
 * while the state, the open tables and whether the team is out come from the game model. These two
 * sources together choose the headline and the closing line. The column definitions are shared by
 * the heading and the rows of the table.
 */
import type { ReactNode } from 'react';
import { DirectionType, GameType, noLimit } from '../../common/enums.ts';
import { formatSmartTruncatedDecimal as smart } from '../../common/format.ts';
import type { PBLiveMatchRound, PBLiveMatchTeamData, PBMatchLiveTeamResult } from '../../net/generated/messages.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import type { GameModel } from '../model/game_model.ts';
import { MatchState } from '../model/table_messages.ts';
import { levelsOf, roundFigures, totalFigures } from './figures.tsx';
import styles from './GameResultOverlay.module.css';
import { MatchCountDown, timeTiles } from './MatchCountDown.tsx';
import { RankLink } from './RankLink.tsx';
import { ScoreSheet, SheetRow } from './ScoreSheet.tsx';
import { ShareResultButton } from './ShareResultInGame.tsx';
import { TableFrame } from './TableFrame.tsx';
import { TeamCard } from './TeamCard.tsx';

/**
 * Headline takes the same options, and reads the rank from data and the state from game.
 */
type Options = { game: GdGame; data: PBMatchLiveTeamResult };

/** All rounds of the own team: at the end of the match, and in a long rest. */
export function GameResultOverlay({ game, data }: Options) {
  const { gameModel } = game;
  const { team } = data;
  // tables counts those still playing. From 1 on, the closing line asks for patience because the
  // final ranking is open; below that it points to the details of the match.
  const { state, tables, out } = gameModel.known;
  // Only elimination hides the current rank and the line about the next round. In a single match
  // the headline gives the rank instead.
  const isOut = out === 'eliminated';
  const isResting = state === MatchState.resting;
  return (
    <TableFrame game={game} title={gameModel.mMatchName}>
      <TeamCard model={gameModel} team={team} />
      <div className={styles.result}>
        <Headline game={game} data={data} />
        <div className={styles.title}>
          <KtText fontSize={13.3} color="var(--text-soft)">
            总轮成绩单
            {!isOut && (
              <>
                ，当前排名：<b>{team.rank || '-'}</b>
              </>
            )}
          </KtText>
          <RankLink game={game} />
        </div>
        <div className={styles.totals}>
          {totalFigures(gameModel, 'table', team).map(({ title, text }) => (
            <KtText key={title} fontSize={11.67} color="#b3b3b3">
              {title}: <b>{text}</b>
            </KtText>
          ))}
        </div>
        <RoundTable model={gameModel} team={team} />
        {isResting && !isOut && <Line>休息中，请等待下一轮开赛</Line>}
        {!isResting && !gameModel.isSingleMatch() && (
          <Line>
            {tables < 1 ? (
              '详细成绩排名可前往赛事详情查看'
            ) : (
              <>
                还有 <b>{tables}</b> 桌未结束，请等待完成后，进行最终排名
              </>
            )}
          </Line>
        )}
      </div>
      <ShareResultButton {...{ game, data }} />
    </TableFrame>
  );
}

/**
 * Picks one headline, or none. Elimination is tested before the state, so a team that is out sees
 * no clock during a rest.
 */
function Headline({ game, data: { team } }: Options) {
  const { gameModel } = game;
  const { known, mTotalRound, mPerRound, convertToChineseNumbers } = gameModel;
  // For teams there is no headline in this case; a single player is told the final place. A rank
  // of 0 appears as a dash.
  if (known.out === 'eliminated') {
    if (!gameModel.isSingleMatch()) return null;
    return (
      <Title>
        当前排名第 <b>{team.rank || '-'}</b> 名，您已被淘汰！
      </Title>
    );
  }
  // The clock takes its time from the model, as the result itself carries none that is used here.
  if (known.state === MatchState.resting) {
    return (
      <div className={styles.rest}>
        <Title>
          <b>休息中</b>
        </Title>
        <MatchCountDown game={game} seconds={gameModel.secondsLeft} onChange={timeTiles(23.3, 18)} />
      </div>
    );
  }
  // In all states but resting and over there is nothing to announce, and the panel starts with the
  // score sheet's title.
  if (known.state !== MatchState.over) return null;
  // Without a fixed number of deals the headline names only the rounds.
  const deals = mPerRound === noLimit ? '' : `${mPerRound} 副`;
  return (
    <Title>
      比赛结束，共 {convertToChineseNumbers(mTotalRound)} 轮 {deals}
    </Title>
  );
}

const Title = ({ children }: { children: ReactNode }) => (
  <KtText fontSize={21.33} color="var(--text)">
    {children}
  </KtText>
);

/**
 * The faint closing remark below the table.
 */
const Line = ({ children }: { children: ReactNode }) => (
  <KtText fontSize={12.67} fontWeight={300} color="#808080">
    {children}
  </KtText>
);

/** A row for each round: its figures, and the levels of every deal. */
function RoundTable({ model, team: { rounds } }: { model: GameModel; team: PBLiveMatchTeamData }) {
  // Teams of four play each deal in two rooms, so their cells hold two levels, one above the
  // other, and need a column that names the rooms.
  const isFour = model.isFourTeamMatch();
  // The longest round decides the number of columns: rounds of 4 and 6 deals give the indexes 0 to
  // 5. A shorter round then hands levelsOf undefined for the deals that it lacks. Without rounds
  // the list is empty.
  const deals = Array.from({ length: Math.max(0, ...rounds.map(({ games }) => games.length)) }, (_, i) => i);
  const number = {
    title: '轮数',
    // The number is the position in the list, found by identity. It has to be an object out of
    // rounds itself; a copy would give -1 + 1 and be called round 0.
    of: (round: PBLiveMatchRound) => `第${model.convertToChineseNumbers(rounds.indexOf(round) + 1)}轮`,
  };
  // Whatever is not east is written as north and south.
  const sides = { title: '方位', of: ({ side }: PBLiveMatchRound) => (side === DirectionType.east ? '东西' : '南北') };
  const isPair = GameType.isDuplicatePair(model.mMatchType);
  // Heading and rows both run through this list, which keeps them in the same order. The titles
  // serve as keys and so must differ from each other.
  const columns = [number, ...(isPair ? [sides] : []), ...roundFigures(model, smart)];
  // The room column takes the extra 40. The caption below is indented by the same width, so that
  // it begins where the deals do.
  const fixedWidth = isFour ? 390 : 350;
  return (
    <div className={styles.rounds}>
      <ScoreSheet dealWidth={30}>
        <SheetRow
          height={37}
          fixedWidth={fixedWidth}
          fixed={[
            ...columns.map(({ title }) => (
              <Figure key={title} title={title} fontSize={11}>
                {title}
              </Figure>
            )),
            isFour && <Room key="room">开闭室</Room>,
          ]}
          deals={deals.map((deal) => (
            <KtText key={deal} fontSize={10} color="var(--text-off)" className={styles.deal}>
              {deal + 1}副
            </KtText>
          ))}
        />
        {rounds.map((round, i) => (
          <SheetRow
            // biome-ignore lint/suspicious/noArrayIndexKey: rounds have no other name than their number
            key={i}
            height={40}
            fixedWidth={fixedWidth}
            fixed={[
              ...columns.map(({ title, of }) => (
                <Figure key={title} title={title}>
                  {of(round)}
                </Figure>
              )),
              isFour && (
                <Room key="room">
                  开室
                  <br />
                  闭室
                </Room>
              ),
            ]}
            deals={deals.map((deal) => (
              <KtText key={deal} fontSize={13.3} color="#d9d9d9">
                {levelsOf(round.games[deal], model).flatMap((level, room) => [room > 0 && <br key="below" />, level])}
              </KtText>
            ))}
          />
        ))}
      </ScoreSheet>
      <KtText fontSize={12} color="#b3b3b3" marginLeft={fixedWidth} className={styles.caption}>
        副次升级
      </KtText>
    </div>
  );
}

/**
 * title is needed in the rows too, although only the heading prints it: it sets the width there. A
 * title of 2 characters grows by 3, one of 5 by 5, so equal titles give equal shares.
 */
type FigureOptions = { title: string; fontSize?: number; children: ReactNode };

/** Its column is wider where the title is long. */
const Figure = ({ title, fontSize = 13.3, children }: FigureOptions) => (
  <div style={{ flexGrow: Math.max(3, title.length) }}>
    <KtText fontSize={fontSize} color="#d9d9d9">
      {children}
    </KtText>
  </div>
);

/**
 * Holds the names of the two rooms in the order of the levels beside it, the open one above.
 */
const Room = ({ children }: { children: ReactNode }) => (
  <KtText fontSize={11} color="var(--text-off)" className={styles.room}>
    {children}
  </KtText>
);
