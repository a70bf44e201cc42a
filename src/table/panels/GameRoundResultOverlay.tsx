/*
 * Reports how the own team did in its latest round and what comes next. The figures and the rank
 * come from the server's result, while the model tells whether other tables are still playing or
 * the next round is seated. That state switches the title, the count-down, the tags of the seats
 * and the hint at the end together. A team that is out of the match gets a title saying so, and
 * neither the deals nor a hint.
 */
import type { ReactNode } from 'react';
import { DirectionType, noLimit } from '../../common/enums.ts';
import { formatReal } from '../../common/format.ts';
import { PBLiveMatchRound, type PBMatchLiveTeamResult } from '../../net/generated/messages.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import { SeatName } from '../../ui/display/SeatName.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { MatchState } from '../model/table_messages.ts';
import { levelsOf, roundFigures } from './figures.tsx';
import styles from './GameRoundResultOverlay.module.css';
import { MatchCountDown, timeTiles } from './MatchCountDown.tsx';
import { RankLink } from './RankLink.tsx';
import { SeatTag } from './SeatTag.tsx';
import { TableFrame } from './TableFrame.tsx';
import { TeamCard } from './TeamCard.tsx';

type Options = { game: GdGame; data: PBMatchLiveTeamResult };

/** How the own team did in a round, and how the match goes on: the other tables finish, then the next seat waits. */
export function GameRoundResultOverlay({ game, data }: Options) {
  const { gameModel } = game;
  // number is the round that this result is about. With number 1 and 3 unfinished tables the rank
  // is a dash, whatever the round says; from round 2 on its own rank is shown, and a dash only if
  // that is 0.
  const { team, round: number } = data;
  // The last entry is the round just played. An empty message takes its place if the list has
  // none, so the code below can read the fields without further checks.
  const round = team.rounds.at(-1) ?? new PBLiveMatchRound();
  // The titles count from the model's round and not from number: with latest 2 they say that round
  // 2 is still running or, once the next is seated, that round 3 is being prepared.
  const { state, round: latest, out } = gameModel.known;
  // out is undefined as long as the team is in the match.
  const hasGivenUp = out !== undefined;
  // From this moment the panel looks ahead: the tags of the seats go, and the count-down comes.
  const isNextSeated = state === MatchState.seated;
  // Of the first round there is no ranking before all have played it.
  const rank = (data.unfinishedTableNum && number === 1 ? 0 : round.rank) || ' -';
  const { mTotalRound, mPerRound, convertToChineseNumbers: chinese } = gameModel;

  return (
    <TableFrame game={game} title={gameModel.mMatchName}>
      <TeamCard
        model={gameModel}
        team={team}
        tagOf={({ uid, sidReal }) =>
          !isNextSeated &&
          !gameModel.isSingleMatch() &&
          sidReal !== 0 && (
            <SeatTag
              model={gameModel}
              side={DirectionType.getSeatSide(sidReal)}
              sidReal={sidReal}
              isOwn={gameModel.isSelf(uid)}
              fontSize={8.3}
              isInRoom
            />
          )
        }
      />
      <div className={styles.result}>
        <div className={styles.title}>
          {hasGivenUp ? (
            <Title>您已弃权，比赛结束！</Title>
          ) : isNextSeated ? (
            <>
              <Title>第 {chinese(latest + 1)} 轮开赛准备</Title>
              <MatchCountDown game={game} seconds={gameModel.secondsLeft} onChange={timeTiles(28, 20)} />
            </>
          ) : (
            <Title>
              {data.giveupTeamid ? '对手已弃权，' : ''}等待 第{chinese(latest)}轮 结束
            </Title>
          )}
        </div>
        <KtText fontSize={13.3} fontWeight={300}>
          共 {chinese(mTotalRound)} 轮{mPerRound === noLimit ? '' : ` ${mPerRound} 副`}
        </KtText>
        <div className={styles.standing}>
          <KtText fontSize={13.3} fontWeight={300} color="var(--text-soft)">
            第 {chinese(number)} 轮成绩,当前排名: <b>{rank}</b>
          </KtText>
          <RankLink game={game} />
        </div>
        <RoundFigures {...{ game, round }} hasDeals={Boolean(round.vsTeamid && !hasGivenUp && !data.giveupTeamid)} />
        {!hasGivenUp && <NextStep {...{ game, data, rank }} />}
      </div>
    </TableFrame>
  );
}

/**
 * The large golden type of the headline.
 */
const Title = ({ children }: { children: ReactNode }) => (
  <KtText fontSize={27} fontWeight={700} color="var(--gold)">
    {children}
  </KtText>
);

/** The figures of the round, and beside them the levels won in each deal. */
function RoundFigures({ game, round, hasDeals }: { game: GdGame; round: PBLiveMatchRound; hasDeals: boolean }) {
  // A figure whose text is empty is left out instead of leaving a gap. A round without vsTeamid is
  // a bye and gets a figure that says so. The deals need an opponent and a match that neither side
  // has given up, which the caller has worked out in hasDeals.
  const { gameModel } = game;
  // Two rooms mean two levels a deal, so a first column names them.
  const isFour = gameModel.isFourTeamMatch();
  return (
    <div className={styles.box}>
      {roundFigures(gameModel, formatReal)
        .filter(({ of }) => of(round))
        .map(({ title, of }) => (
          <Figure key={title} title={title}>
            <KtText fontSize={13.3} color="#d9d9d9">
              {of(round)}
            </KtText>
          </Figure>
        ))}
      {!round.vsTeamid && (
        <Figure title="状态">
          <KtText fontSize={13.33} fontWeight={300} className={styles.bye}>
            轮空
          </KtText>
        </Figure>
      )}
      {hasDeals && (
        <div className={styles.deals}>
          <KtText fontSize={10} fontWeight={300} color="#b2b2b2">
            副次升级
          </KtText>
          <div className={styles.strip}>
            {isFour && (
              <Deal title="开闭室" levels={['开室', '闭室']} color="var(--text-off)" className={styles.rooms} />
            )}
            {round.games.map((deal, i) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: deals have no other name than their number
              <Deal key={i} title={`${i + 1}副`} levels={levelsOf(deal, gameModel)} />
            ))}
          </div>
        </div>
      )}
    </div>
  );
}

/**
 * A title above its value; the value brings its own type, as the bye looks different from a
 * number.
 */
const Figure = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className={styles.figure}>
    <KtText fontSize={12.67} fontWeight={300} color="#b3b3b3">
      {title}
    </KtText>
    {children}
  </div>
);

/**
 * levels runs from top to bottom: for two rooms the open one comes first, otherwise there is a
 * single entry.
 */
type DealOptions = { title: string; levels: (string | number)[]; color?: string; className?: string };

/**
 * The column with the names of the rooms is drawn by this too, so that each name stands level with
 * the figures of its room.
 */
const Deal = ({ title, levels, color = '#d9d9d9', className = '' }: DealOptions) => (
  <div className={`${styles.deal} ${className}`}>
    <KtText fontSize={10} fontWeight={300} color="var(--text-off)">
      {title}
    </KtText>
    <div>
      {levels.map((level, room) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the open room stands above the closed one
        <KtText key={room} fontSize={13.3} color={color}>
          {level}
        </KtText>
      ))}
    </div>
  </div>
);

/**
 * Returns the first hint that fits, so the cases go from the special to the general. rank is
 * handed in ready for display, which keeps the dash the same here as in the line above.
 */
function NextStep({ game, data, rank }: Options & { rank: string | number }) {
  const { gameModel } = game;
  const { state, seat, hasBye, tables } = gameModel.known;
  const isEliminating = gameModel.match.eliminatesPlayers;
  const isNextSeated = state === MatchState.seated;
  // This must come before the cases that speak of a seat or a start, since a bye has no table to
  // go to.
  if (isNextSeated && hasBye) return <Line>下一轮轮空,请等待</Line>;
  // A single player reads the rank here and is not told a seat. Where the match eliminates
  // players, being seated again means having advanced.
  if (isNextSeated && gameModel.isSingleMatch()) {
    return (
      <Line>
        {isEliminating ? '已晋级，' : ''}当前排名第 <b className={styles.goal}>{rank}</b> 名，下一轮即将开赛
      </Line>
    );
  }
  // Without this check the next case would send the user to seat 0.
  if (isNextSeated && !seat) return null; // it comes a moment later
  if (isNextSeated) {
    return (
      <Line>
        已编排好桌次，请移位到{' '}
        <b className={styles.goal}>
          <SeatName seat={seat} gameType={gameModel.mMatchType}>
            {gameModel.getDirectionTableStr(seat)}
          </SeatName>
        </b>{' '}
        参加下一轮比赛
      </Line>
    );
  }
  // From here on the next round is not seated yet. The numbers tell how many took part and how
  // many go on, for instance 16 and 8.
  if (isEliminating) {
    return (
      <Line>
        本轮 <b>{data.currentRoundPlayerNum}</b> 人参加比赛，<b>{data.nextRoundPlayerNum}</b>人晋级，还有{' '}
        <b>{tables}</b> 桌未结束
        <br />
        请等待进行新一轮的桌次编排
      </Line>
    );
  }
  // Nobody is eliminated in such a match, so the open tables are all there is to report.
  return (
    <Line>
      还有 <b>{tables}</b> 桌未结束，请等待进行新一轮的桌次编排
    </Line>
  );
}

/**
 * Two lines have to fit, because the text about advancing has a break in it.
 */
const Line = ({ children }: { children: ReactNode }) => (
  <KtText fontSize={12.6} fontWeight={300} color="#808080" maxLines={2} className={styles.next}>
    {children}
  </KtText>
);
