/*
 * Lists the teams or players of a match by rank, with one tab for the total and, in matches of
 * several rounds, one for each round. Every tab uses the same list component, and the absence of a
 * round number is what makes it show the total. That one distinction decides what is requested,
 * which place a row is sorted by and which figures it shows. The game type decides the columns,
 * and the rank format gives the title of the last one.
 */
import type { CSSProperties } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { GameType } from '../../common/enums.ts';
import { roundNumber } from '../../common/format.ts';
import type { RefereeMatchRankData } from '../../models/rankings.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTabs } from '../../ui/display/KtTabs.tsx';
import { KtTabView } from '../../ui/display/KtTabView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import { TeamMembers } from '../shared/matches/TeamMembers.tsx';
import { useMatch } from '../shared/matches/useMatch.ts';
import columns from '../shared/ranks/columns.module.css';
import { ListTitle } from '../shared/ranks/ListTitle.tsx';
import { MembersTitle } from '../shared/ranks/MembersTitle.tsx';
import { RankNumber, RankScore } from '../shared/ranks/rank_parts.tsx';
import { useStandings } from '../shared/ranks/useStandings.ts';
import styles from './JudgeManagementRanking.module.css';
import { getRankFormatByGameType, placeOf, shownFigures } from './rank_format.ts';
import { useScoreBoard } from './useScoreBoard.ts';

/** How everybody stands: in the whole match, and in each of its rounds where there are several. */
export default function JudgeManagementRanking({ extra: matchId }: { extra: number }) {
  const match = useMatch(matchId);
  useScoreBoard(matchId);
  const tabs = useTabController();
  const totalRound = match.totalRound ?? 0;
  // With a single round there are no further tabs, only the total. Three rounds give 1, 2, 3:
  // unlike an index, these numbers go to the server as they are.
  const rounds = totalRound > 1 ? Array.from({ length: totalRound }, (_, i) => i + 1) : [];
  return (
    <KtScaffold appBar={<KtAppBar title="成绩排名" />}>
      <div className={styles.page}>
        <KtTabs
          controller={tabs}
          tabs={[{ title: '总排名' }, ...rounds.map((round) => ({ title: `第${roundNumber(round)}轮` }))]}
          bgColor="none"
          height={40}
          itemPaddingLeft={14}
          itemPaddingRight={14}
        />
        <KtTabView controller={tabs}>
          <RankListPage match={match} />
          {rounds.map((round) => (
            <RankListPage key={round} match={match} round={round} />
          ))}
        </KtTabView>
      </div>
    </KtScaffold>
  );
}

/** The round counts from 1. Without one, the whole match counts. */
function RankListPage({ match, round }: { match: MatchDetailsProvider; round?: number }) {
  const { matchId, gameType } = match;
  // Goes to the list view below as its ref. As a hook it has to stay above the early return, or
  // the number of hooks would differ between renders.
  const list = useStandings<RefereeMatchRankData>(match);
  const [main] = getRankFormatByGameType(match);
  if (!main) return null; // what kind of match it is comes in a moment
  // Compares with undefined instead of testing for a falsy value, so only a missing round means
  // the total.
  const isTotal = round === undefined;
  const isMulti = GameType.isMulti(gameType);
  // In this game type the title has rooms from the start, but a row shows them only if its team
  // has exactly four members.
  const isSwiss = gameType === GameType.fourPersonSwiss;
  const query = async () => {
    // For the total, the round is undefined here, and the answer covers the whole match.
    const teams = await HttpApi.getMatchRankByRound(matchId, { roundId: round });
    // Teams without a place count as 9999 and so sink to the end: places 2, none, 1 come out as 1,
    // 2, none. Sorting is stable, so teams that share a place keep the order of the answer. The
    // sort makes a new array and leaves the answer untouched.
    return teams.toSorted((a, b) => (placeOf(a, isTotal) ?? 9999) - (placeOf(b, isTotal) ?? 9999));
  };
  // The widths must match the cells of both the title row and the team rows: four with the team
  // number, three without it. Whoever adds or drops a cell has to change all three together.
  return (
    <div className={styles.list} style={{ '--columns': isMulti ? '3fr 3fr 9fr 5fr' : '3fr 12fr 5fr' } as CSSProperties}>
      <KtListView
        ref={list}
        query={query}
        autoPageLoad={false}
        renewsOnReturn
        innerTop={
          <div className={columns.titles}>
            <ListTitle>名次</ListTitle>
            {isMulti && <ListTitle>队伍号</ListTitle>}
            <MembersTitle hasRooms={isSwiss}>{isMulti ? '队友' : '选手'}</MembersTitle>
            <ListTitle>{main.title}</ListTitle>
          </div>
        }
        itemBuilder={(team) => (
          <div className={columns.row}>
            <RankNumber rank={placeOf(team, isTotal)} state={team.state} />
            {isMulti && (
              <KtText color="var(--text-dim)" fontSize="small" fontWeight={500}>
                {team.teamid ?? '--'}队
              </KtText>
            )}
            <TeamMembers members={team.groups} hasRooms={isSwiss && team.groups?.length === 4} />
            <RankScore figures={shownFigures(match, team, isTotal)} />
          </div>
        )}
      />
    </div>
  );
}
