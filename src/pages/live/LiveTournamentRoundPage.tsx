import { KtWsApi } from '../../api/ws_api.ts';
import { DirectionType, GameType, RoomStatus } from '../../common/enums.ts';
import type { MatchRoundListItemData, Team, VsTeam } from '../../models/rounds.ts';
import { type PlayerInfo, toPlayerInfo } from '../../models/scoreboard.ts';
import type { Extra } from '../../navigation/routes.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTabs } from '../../ui/display/KtTabs.tsx';
import { KtTabView } from '../../ui/display/KtTabView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import { useOpenedMatch } from '../shared/useOpenedMatch.ts';
import styles from './LiveTournamentRoundPage.module.css';
import { type RoundFigure, roundFigures } from './round_figures.ts';
import { Bye, PlayerPair, TableInfo } from './score_board_parts.tsx';

type Options = { matchId: number; teamId: number };

/** What a team has played so far, round by round; a team of four in each of its two rooms. */
export default function LiveTournamentRoundPage({ extra }: { extra: Extra<'/live-tournament-round-page'> }) {
  const { isFourPersonTeamMatch } = useOpenedMatch();
  const tabs = useTabController();
  return (
    <KtScaffold appBar={<KtAppBar title="对局轮次" />}>
      {isFourPersonTeamMatch ? (
        <div className={styles.rooms}>
          <KtTabs controller={tabs} tabs={[{ title: '开室' }, { title: '闭室' }]} isScrollable={false} bgColor="none" />
          <KtTabView controller={tabs}>
            <LiveTournamentRoundFragment {...extra} room={RoomStatus.open} />
            <LiveTournamentRoundFragment {...extra} room={RoomStatus.close} />
          </KtTabView>
        </div>
      ) : (
        <LiveTournamentRoundFragment {...extra} />
      )}
    </KtScaffold>
  );
}

const LiveTournamentRoundFragment = ({ matchId, teamId, room }: Options & { room?: RoomStatus }) => (
  <div className={styles.list}>
    <KtListView
      query={() => KtWsApi.getMatchRoundList(matchId, teamId, room)}
      itemBuilder={(round, i) => <ItemViewByLiveTournamentRound round={round} number={i + 1} />}
      autoPageLoad={false}
    />
  </div>
);

function ItemViewByLiveTournamentRound({ round, number }: { round: MatchRoundListItemData; number: number }) {
  const match = read(MatchDetailsProvider);
  const { team, vs_team } = round;
  const { figures, ...score } = roundFigures(match, round);
  return (
    <div className={styles.card}>
      <KtText className={styles.title} fontSize="text" fontWeight={300} textAlign="center">
        第{number}
        {match.gameType === GameType.fourPersonIndividual ? '副' : '轮'}
      </KtText>
      <div className={styles.teams}>
        <Side team={team} />
        <TableInfo {...score} table={DirectionType.getSeatNum(team?.round?.sid_real)} />
        {vs_team?.teamid == null ? <Bye /> : <Side team={vs_team} />}
      </div>
      <div className={styles.figures}>
        {figures.map((figure) => (
          <RoundBottomItem key={figure.title} {...figure} />
        ))}
      </div>
    </div>
  );
}

/** A team and the pair that played. Where partners change, the players alone count. */
function Side({ team }: { team: Team | VsTeam | null }) {
  const { gameType, countsPoints } = read(MatchDetailsProvider);
  const hasIdentity = gameType !== GameType.singlePlayerPoints && !countsPoints;
  const players = (team?.groups ?? []).filter(({ sid_real }) => sid_real !== null).map(toPlayerInfo);
  const orderOf = ({ side }: PlayerInfo) => DirectionType.getDirectionOrder(side);
  const [first, second] = players.toSorted((a, b) => orderOf(a) - orderOf(b));
  return (
    <div className={styles.side}>
      {hasIdentity && (
        <>
          <KtText fontSize="text" textAlign="center">
            {team?.teamid ?? '--'}队
          </KtText>
          <KtText color="#797979" fontSize="tiny" textAlign="center">
            {team?.team_name ?? '--'}
          </KtText>
        </>
      )}
      <PlayerPair players={[first, second]} />
    </div>
  );
}

const RoundBottomItem = ({ title, value, color = '#9bb3fa' }: RoundFigure) => (
  <div className={styles.figure}>
    <KtText color="#8c8c8c" fontSize="tiny">
      {title}
    </KtText>
    <KtText color={color} fontSize="text">
      {value}
    </KtText>
  </div>
);
