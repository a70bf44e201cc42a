/*
 * Presents the end of a match between single players or two fixed pairs as a sheet with one row
 * per competitor and one column per deal. competitionOf turns the server's result into
 * competitors, totals and a way to write them, so the sheet itself doesn't need to know the
 * scoring. Those without a result to see get the second panel, which holds a single line about the
 * progress of the match.
 */
import type { PBMatchLiveTeamResult } from '../../net/generated/messages.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import type { GameModel } from '../model/game_model.ts';
import { MatchState } from '../model/table_messages.ts';
import { CompetitionPlayer } from './CompetitionPlayer.tsx';
import { competitionOf } from './competition.ts';
import styles from './GameResultGachaOverlay.module.css';
import { ScoreSheet, SheetRow } from './ScoreSheet.tsx';
import { ShareResultButton } from './ShareResultInGame.tsx';
import { TableFrame } from './TableFrame.tsx';

/**
 * The same data feeds the sheet and the share button, so both speak of one result.
 */
type Options = { game: GdGame; data: PBMatchLiveTeamResult };

/** The end of a match in which four people play for themselves, or two fixed pairs against each other. */
export function GameResultGachaOverlay({ game, data }: Options) {
  const { gameModel } = game;
  // The order of competitors counts: the one at index 0 wears the crown. Each needs at least one
  // uid, because the first serves as the key of its row. write is used for the total as well as
  // for the single deals, which keeps their form alike.
  const { deals, competitors, hasPairs, hasLevel, write } = competitionOf(gameModel, data);
  // The heading and the rows share this width, so their columns line up. The column for the final
  // level takes the extra 66. The sheet grows by 66 a deal up to 714: 4 deals without levels give
  // 186 + 264 = 450, while 10 deals would give 846 and are held at 714.
  const row = { fixedWidth: hasLevel ? 252 : 186 };
  return (
    <TableFrame game={game} title={gameModel.mMatchName}>
      <div className={styles.result}>
        <KtText fontSize={21.33}>比赛结束，共 {deals.length} 副</KtText>
        <div className={styles.sheet} style={{ width: Math.min(714, row.fixedWidth + 66 * deals.length) }}>
          <ScoreSheet dealWidth={66}>
            <SheetRow
              {...row}
              height={30}
              fixed={
                <>
                  <div className={styles.players}>
                    <Title>选手</Title>
                  </div>
                  <Title>{hasPairs ? '升级数' : '积分'}</Title>
                  {hasLevel && <Title>最终级数</Title>}
                </>
              }
              // biome-ignore lint/suspicious/noArrayIndexKey: deals have no other name than their number
              deals={deals.map((_, i) => <Title key={i}>第 {i + 1} 副</Title>)}
            />
            {competitors.map(({ uids, values, total }, place) => (
              <SheetRow
                {...row}
                key={uids[0]}
                height={hasPairs ? 90 : 60}
                isOwn={gameModel.isSelf(uids[0])}
                fixed={
                  <>
                    <div className={styles.players}>
                      {uids.map((uid) => (
                        <CompetitionPlayer key={uid} model={gameModel} uid={uid} isLeader={place === 0} />
                      ))}
                    </div>
                    <KtText fontSize={18} color={total < 0 ? '#cfddf6' : 'var(--gold)'}>
                      {write(total)}
                    </KtText>
                    {hasLevel && (
                      <KtText fontSize={18} color="var(--gold)">
                        {gameModel.levelStr(total)}
                      </KtText>
                    )}
                  </>
                }
                deals={values.map((value, i) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: deals have no other name than their number
                  <KtText key={i} fontSize={14}>
                    {write(value)}
                  </KtText>
                ))}
              />
            ))}
          </ScoreSheet>
        </div>
      </div>
      <ShareResultButton {...{ game, data }} />
    </TableFrame>
  );
}

/** Whoever looks on, or has missed the own result, is told no more than how far the match is. */
export const GameResultGachaLookOverlay = ({ game }: { game: GdGame }) => (
  <TableFrame game={game} title={game.gameModel.mMatchName}>
    <KtText fontSize={21.33}>{progressOf(game.gameModel)}</KtText>
  </TableFrame>
);

/**
 * The order of the checks matters. The end of the match comes first, so even somebody who was
 * eliminated earlier then reads that it is over.
 */
function progressOf({ known: { state, round, out }, convertToChineseNumbers: chinese }: GameModel): string {
  if (state === MatchState.over) return '比赛结束';
  // A team that has signed up but didn't come is out after the first round.
  if (out) return out === 'eliminated' ? '很遗憾，您已被淘汰!' : '您已弃权，比赛结束！';
  // While a round is played, round is its own number; otherwise it is the last one, and the next
  // is awaited. With round 2 that is the end of round 2 or the start of round 3.
  return state === MatchState.playing ? `等待 第${chinese(round)}轮 结束` : `等待 第${chinese(round + 1)}轮 开赛`;
}

/**
 * The small grey type of the column headings.
 */
const Title = ({ children }: { children: React.ReactNode }) => (
  <KtText fontSize={12.67} color="#b3b3b3">
    {children}
  </KtText>
);
