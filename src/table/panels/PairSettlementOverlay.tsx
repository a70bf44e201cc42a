/*
 * Shows the result of a deal as two sides facing each other, and below them what follows.
 * `sidesOf` turns the final message into the user's own side and the other one, and both are drawn
 * by the same block with the same places and label. If the message ends the match, the reason
 * stands above the sides; otherwise a line about the next deal stands below them.
 */
import { useMemo } from 'react';
import { GameType, PlayerMatchType } from '../../common/enums.ts';
import type { PBFinalGame } from '../../net/generated/messages.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import type { GameModel } from '../model/game_model.ts';
import { FinishType, RoundEnd } from '../model/table_messages.ts';
import { HeadPicture } from './HeadPicture.tsx';
import styles from './PairSettlementOverlay.module.css';
import { PlaceBadge } from './PlaceBadge.tsx';
import { SeatTag } from './SeatTag.tsx';
import { type Side, sidesOf } from './settlement.ts';
import { TableFrame } from './TableFrame.tsx';

/** How a deal has ended, and what comes next. */
export function PairSettlementOverlay({ game, data }: { game: GdGame; data: PBFinalGame }) {
  const { gameModel } = game;
  // `convertToChineseNumbers` is called here without its model, so it must not depend on `this`.
  const { mMatchType, mNowPer, mNowRound, convertToChineseNumbers } = gameModel;
  const isIndividual = mMatchType === GameType.fourPersonIndividual;
  // Points count only in an individual match whose teammates are not fixed. An individual match
  // with fixed teammates shows levels, like the other types.
  const countsPoints = isIndividual && gameModel.match.playerMatchType !== PlayerMatchType.fixedTeammates;
  // Worked out anew only for another model object, another message or another way of counting. A
  // change inside the same model doesn't reach the sides.
  const [own, others] = useMemo(() => sidesOf(gameModel, data, countsPoints), [gameModel, data, countsPoints]);
  // An individual match has no round in its title: deal 5 reads `第 5 副`. Elsewhere the round goes
  // in between, as in `第 … 轮第 5 副`.
  const round = isIndividual ? '' : `${convertToChineseNumbers(mNowRound)} 轮第 `;
  const isOver = data.finishType === FinishType.match;
  // What both blocks share. `data.uids` must be in the order of finishing, since the index of a
  // player in it becomes the place.
  const side = { game, places: data.uids, label: countsPoints ? '积分:' : '升级数:' };
  return (
    <TableFrame game={game} title={`第 ${round}${mNowPer} 副`}>
      <div className={styles.result}>
        {isOver && (
          <KtText fontSize={20} fontWeight={300} className={styles.end}>
            {whyOver(data.finishId, gameModel)}
          </KtText>
        )}
        <div className={styles.sides}>
          <SideBlock {...side} {...own} className={styles.own} />
          <KtText fontSize={14} className={styles.versus}>
            <i>-</i> VS <i>-</i>
          </KtText>
          <SideBlock {...side} {...others} className={styles.others} />
        </div>
        {!isOver && <Next isSoon={!GameType.isDuplicate(mMatchType)} tables={gameModel.mLeftTableNum} />}
      </div>
    </TableFrame>
  );
}

/**
 * The whole table of texts is built on each call, so `match` has to be there whatever the id. An
 * id without a text gives undefined, and the line stays empty.
 */
const whyOver = (id: number, { match }: GameModel) =>
  ({
    [RoundEnd.level]: `已经打到过${match.perOverOption}，本场比赛结束！`,
    [RoundEnd.time]: '本场比赛时间已到，比赛结束！',
    [RoundEnd.deals]: '已打完本场比赛的副数，比赛结束！',
  })[id];

/** Where all tables play the same deals, they wait for each other. */
const Next = ({ isSoon, tables }: { isSoon: boolean; tables: number }) =>
  isSoon ? (
    <KtText fontSize={16} fontWeight={300} color="#d9d9d9" className={styles.next}>
      下一副牌即将开始
    </KtText>
  ) : (
    <KtText fontSize={12.67} fontWeight={300} color="#808080" className={styles.next}>
      等待剩余 <b>{tables}</b> 桌完成比赛后开始下一副牌
    </KtText>
  );

type SideOptions = Side & { game: GdGame; places: number[]; label: string; className: string };

/**
 * A score of 3 reads `+3` and 0 reads `+0`, both in gold; -2 brings its own sign and turns pale
 * blue. A player who is not in `places` gets index -1, for which `PlaceBadge` draws nothing.
 */
function SideBlock({ game: { gameModel }, seats, teamid, teamName, score, places, label, className }: SideOptions) {
  const hasDirections = gameModel.isHasTeamName();
  return (
    <div className={`${styles.side} ${className}`}>
      <header>
        {gameModel.isHasTeamName() && (
          <>
            <KtText fontSize={23.3} fontWeight={700}>
              {teamid ?? 0}
            </KtText>
            <KtText fontSize={14} fontWeight={300} color="#ababab">
              队
            </KtText>
            <KtText fontSize={12} fontWeight={300} color="#ababab" className={styles.team}>
              {teamName}
            </KtText>
          </>
        )}
        <KtText fontSize={12.67} fontWeight={300} className={styles.label}>
          {label}
        </KtText>
        <KtText fontSize={21.33} fontWeight={700} color={score < 0 ? '#cddefd' : 'var(--gold)'}>
          {score < 0 ? score : `+${score}`}
        </KtText>
      </header>
      {seats.map(({ sid, player, sidReal }) => (
        <div key={sid} className={styles.player}>
          <HeadPicture icon={player.icon} size={38} />
          <KtText fontSize={12.67} color="#c2c2c2" className={styles.name}>
            {gameModel.nameOf(player)}
          </KtText>
          {hasDirections && (
            <SeatTag model={gameModel} side={sid} sidReal={sidReal} isOwn={sid === gameModel.mSelfSeatIdx} />
          )}
          <PlaceBadge place={places.indexOf(player.uid)} className={styles.place} />
        </div>
      ))}
    </div>
  );
}
