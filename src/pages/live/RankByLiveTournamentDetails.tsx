/*
 * Draws the ranking tab of a match as a list of standings under a row of titles.
 * KtWsApi.getMatchRank fills the list, and each team it yields becomes one row with place,
 * members, figures and a button to the team's rounds. Titles and rows are laid out apart but read
 * the same match, so the question of which columns exist has to be answered alike in both. The
 * figures of a row and the title above them both come from rankFigures.
 */
import type { CSSProperties } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType, TeamState } from '../../common/enums.ts';
import type { MatchRankData } from '../../models/rankings.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { TeamMembers } from '../shared/matches/TeamMembers.tsx';
import columns from '../shared/ranks/columns.module.css';
import { ListTitle } from '../shared/ranks/ListTitle.tsx';
import { MembersTitle } from '../shared/ranks/MembersTitle.tsx';
import { RankMark, RankNumber, RankScore } from '../shared/ranks/rank_parts.tsx';
import { useStandings } from '../shared/ranks/useStandings.ts';
import { rankFigures } from './match_figures.ts';
import styles from './RankByLiveTournamentDetails.module.css';
import tabs from './tabs.module.css';

/** The fifth tab: how everybody stands. */
export function RankByLiveTournamentDetails({ match }: { match: MatchDetailsProvider }) {
  const isMulti = GameType.isMulti(match.gameType);
  // Set as a custom property on the outer div, so titles and rows inside inherit one template. A
  // multi match gives "32px 3.4fr 8.5fr 4.5fr 44px"; otherwise the second track is missing and CSS
  // ignores the double space it leaves. The last track belongs to the 42px button of the rows and
  // has no title.
  const widths = `32px ${isMulti ? '3.4fr' : ''} 8.5fr 4.5fr 44px`;
  // Handing the ref to the hook lets it reach the list from outside. The browser tests expect the
  // ranking to be fetched anew after a round and not while one is being played.
  const list = useStandings<MatchRankData>(match);
  return (
    <div className={tabs.list} style={{ '--columns': widths, '--side': '8px' } as CSSProperties}>
      <KtListView
        ref={list}
        renewsOnReturn
        query={() => KtWsApi.getMatchRank(match.matchId)}
        itemBuilder={(team) => <ItemViewByRankDataList match={match} team={team} />}
        autoPageLoad={false}
        outerTop={
          <div className={columns.titles}>
            <ListTitle>名次</ListTitle>
            {isMulti && <ListTitle className={styles.teamTitle}>队伍号</ListTitle>}
            <MembersTitle hasRooms={match.isFourPersonTeamMatch}>参赛者</MembersTitle>
            <ListTitle>{rankFigures(match)[0]?.title}</ListTitle>
          </div>
        }
        hideOuterTopWhenDataNull
      />
    </div>
  );
}

/**
 * The team number cell hangs on the same isMulti test as its title. If the two conditions
 * differed, the cells after it would slide into the wrong tracks.
 */
function ItemViewByRankDataList({ match, team }: { match: MatchDetailsProvider; team: MatchRankData }) {
  // A team without an id is still listed: its number reads "--队", and its button passes 0 to the
  // round page.
  const { rank, teamid, groups, state } = team;
  // Pairs each title with the value that its `of` reads from this team. The heading names just the
  // first figure, while the row hands them all to RankScore, or leaves the cell out when there are
  // none.
  const figures = rankFigures(match).map(({ title, of }) => ({ title, value: of(team) }));
  return (
    <div className={columns.row}>
      <RankNumber rank={rank} state={state} />
      {GameType.isMulti(match.gameType) && (
        <KtText color="var(--text-dim)" fontSize="small" fontWeight={500}>
          {teamid ?? '--'}队
        </KtText>
      )}
      <div className={styles.members}>
        <TeamMembers members={groups} hasRooms={match.isFourPersonTeamMatch} />
        {state === TeamState.eliminated && <RankMark color="var(--lost)">淘汰</RankMark>}
      </div>
      {figures.length > 0 && <RankScore figures={figures} />}
      <KtButton
        text="详情"
        textColor="var(--text-soft)"
        textSize={11}
        bgColor="transparent"
        borderColor="var(--line)"
        borderWidth={0.7}
        width={42}
        height={22}
        onTap={() => void KtRouter.goLiveTournamentRoundPage(match.matchId, teamid ?? 0)}
      />
    </div>
  );
}
