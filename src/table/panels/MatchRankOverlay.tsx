/*
 * Lays the current ranking of a match over the table in a pop-up. The teams pass through
 * `useRanking`, which hands back pages and a scroll handler for `RankTable`. The columns are put
 * together from the game model in three steps: who is ranked, the figures, and a state column
 * where the match eliminates players.
 */
import { GameType } from '../../common/enums.ts';
import type { PBLiveMatchTeamData } from '../../net/generated/messages.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { rankFigures } from './figures.tsx';
import styles from './MatchRankOverlay.module.css';
import { CloseMark } from './NoticeFrame.tsx';
import { OverlayManager } from './OverlayManager.tsx';
import { PopUp } from './PopUp.tsx';
import {
  figureColumn,
  hasMember,
  nameColumn,
  numberColumn,
  playersColumn,
  RankTable,
  rankColumn,
  stateColumn,
} from './RankTable.tsx';
import { useRanking } from './ranking.ts';

/** How the match stands now. The panel grows with its rows until they have to scroll. */
export function MatchRankOverlay({ game, teams }: { game: GdGame; teams: PBLiveMatchTeamData[] }) {
  const { gameModel } = game;
  const { pages, onScroll } = useRanking(game, teams);
  // Two-person teams get rows 53 high instead of 40, and an extra class on the panel.
  const hasPairs = GameType.isTeamOfTwo(gameModel.mMatchType);
  const close = () => OverlayManager.removeOverlay('matchRankOverlay');
  // The shared columns are copied before they get a width, so other tables keep theirs. Four-team
  // matches use 53 + 53 + 146 = 252 pixels here, the others 73 + 170 = 243.
  const whose = gameModel.isFourTeamMatch()
    ? [{ ...rankColumn, width: 53 }, numberColumn, { ...nameColumn, width: 146 }]
    : [
        { ...rankColumn, width: 73 },
        { ...playersColumn, width: 170 },
      ];
  return (
    <PopUp
      label="当前比赛排名"
      onClose={close}
      dim={0.6}
      className={`${styles.panel} ${hasPairs ? styles.ofPairs : ''}`}
    >
      <header>
        <KtText fontSize={21.33} fontWeight={700} color="#b3b3b3">
          当前比赛排名
        </KtText>
        <CloseMark onTap={close} />
      </header>
      <RankTable
        columns={[
          ...whose,
          ...rankFigures(gameModel).map(figureColumn),
          ...(gameModel.match.eliminatesPlayers ? [stateColumn] : []),
        ]}
        pages={pages}
        rowHeight={hasPairs ? 53 : 40}
        isOwn={hasMember(gameModel)}
        onScroll={onScroll}
      />
    </PopUp>
  );
}
