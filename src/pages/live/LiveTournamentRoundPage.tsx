/*
 * Shows the rounds of one team as a list of cards. A match of four-person teams gets two tabs,
 * each with a list of its own queried for that room; any other match gets one list queried without
 * a room. Every card sets the two sides around the table and its score, with a row of figures
 * beneath, and both score and figures come from one call of roundFigures.
 */
import { KtWsApi } from '../../api/ws_api.ts';
import { DirectionType, GameType, RoomStatus } from '../../common/enums.ts';
import type { MatchRoundListItemData, Team, VsTeam } from '../../models/rounds.ts';
import { type PlayerInfo, toPlayerInfo } from '../../models/scoreboard.ts';
import type { Extra } from '../../navigation/routes.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTabs } from '../../ui/display/KtTabs.tsx';
import { KtTabView } from '../../ui/display/KtTabView.tsx';
import { KtName, KtText } from '../../ui/display/KtText.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import { useMatch } from '../shared/matches/useMatch.ts';
import styles from './LiveTournamentRoundPage.module.css';
import { roundFigures } from './match_figures.ts';
import { Bye, PlayerPair, TableInfo } from './score_board_parts.tsx';

type Options = { match: MatchDetailsProvider; teamId: number };

/** What a team has played so far, round by round; a team of four in each of its two rooms. */
export default function LiveTournamentRoundPage({ extra }: { extra: Extra<'/live-tournament-round-page'> }) {
  const match = useMatch(extra.matchId);
  const team = { match, teamId: extra.teamId };
  // Called for every match although only the layout with two rooms uses it. Hooks must run in the
  // same order at each drawing, and isFourPersonTeamMatch may change once the match is known, so
  // this can't move into the branch.
  const tabs = useTabController();
  return (
    <KtScaffold appBar={<KtAppBar title="对局轮次" />}>
      {match.isFourPersonTeamMatch ? (
        <div className={styles.rooms}>
          <KtTabs controller={tabs} tabs={[{ title: '开室' }, { title: '闭室' }]} isScrollable={false} bgColor="none" />
          <KtTabView controller={tabs}>
            <LiveTournamentRoundFragment {...team} room={RoomStatus.open} />
            <LiveTournamentRoundFragment {...team} room={RoomStatus.close} />
          </KtTabView>
        </div>
      ) : (
        <LiveTournamentRoundFragment {...team} />
      )}
    </KtScaffold>
  );
}

/**
 * The query takes no page, so one answer is the whole list and loading of further pages is off.
 * The number of a round is its place in that answer, counted from 1, and isn't read from the round
 * itself; the order of the answer therefore decides what the cards are called.
 */
const LiveTournamentRoundFragment = ({ match, teamId, room }: Options & { room?: RoomStatus }) => (
  <div className={styles.list}>
    <KtListView
      query={() => KtWsApi.getMatchRoundList(match.matchId, teamId, room)}
      itemBuilder={(round, i) => <ItemViewByLiveTournamentRound match={match} round={round} number={i + 1} />}
      autoPageLoad={false}
      follows
    />
  </div>
);

type RoundOptions = { match: MatchDetailsProvider; round: MatchRoundListItemData; number: number };

function ItemViewByLiveTournamentRound({ match, round, number }: RoundOptions) {
  // The opponent may be null as a whole or come without a teamid, and both are drawn as a bye. The
  // loose == null further down covers null and undefined, while a teamid of 0 would still count as
  // an opponent.
  const { team, vs_team } = round;
  // Whatever roundFigures returns besides figures is passed on to TableInfo as props. A key added
  // there arrives in TableInfo too, unless it is taken out here like figures.
  const { figures, ...score } = roundFigures(match, round);
  return (
    <div className={styles.card}>
      <KtText className={styles.title} fontSize="text" fontWeight={300} textAlign="center">
        第{number}
        {match.gameType === GameType.fourPersonIndividual ? '副' : '轮'}
      </KtText>
      <div className={styles.teams}>
        <Side match={match} team={team} />
        <TableInfo {...score} table={DirectionType.getSeatNum(team?.round?.sid_real)} />
        {vs_team?.teamid == null ? <Bye /> : <Side match={match} team={vs_team} />}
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
function Side({ match, team }: { match: MatchDetailsProvider; team: Team | VsTeam | null }) {
  const { gameType, countsPoints } = match;
  // Either condition alone is enough to hide the team's number and name; the pair below is drawn
  // in any case.
  const hasIdentity = gameType !== GameType.singlePlayerPoints && !countsPoints;
  // Members whose sid_real is null are left out before the sorting, so they can't take one of the
  // two places. A missing team gives an empty list and not an error.
  const players = (team?.groups ?? []).filter(({ sid_real }) => sid_real !== null).map(toPlayerInfo);
  const orderOf = ({ side }: PlayerInfo) => DirectionType.getDirectionOrder(side);
  // Sorted by direction so that the same side comes first whatever the order of the answer: a
  // player of order 3 listed before one of order 1 ends up second. Only two are taken; with fewer
  // players the rest is undefined and goes to PlayerPair like that.
  const [first, second] = players.toSorted((a, b) => orderOf(a) - orderOf(b));
  return (
    <div className={styles.side}>
      {hasIdentity && (
        <>
          <KtText fontSize="text" textAlign="center">
            {team?.teamid ?? '--'}队
          </KtText>
          <KtName color="var(--text-dim)" fontSize="small" textAlign="center">
            {team?.team_name}
          </KtName>
        </>
      )}
      <PlayerPair match={match} players={[first, second]} />
    </div>
  );
}

/**
 * The title also serves as the React key within a card, so the titles of one round have to differ
 * from each other.
 */
type RoundFigure = { title: string; value: string; color?: string };

const RoundBottomItem = ({ title, value, color = '#9bb3fa' }: RoundFigure) => (
  <div className={styles.figure}>
    <KtText color="var(--text-off)" fontSize="tiny">
      {title}
    </KtText>
    <KtText color={color} fontSize="text">
      {value}
    </KtText>
  </div>
);
