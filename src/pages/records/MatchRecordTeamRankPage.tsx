/*
 * Draws the ranking of one match as a list that loads by pages, with the user's own team below it
 * unless the match is a four-person individual one. Both come from a single request: the teams go
 * back to the list, the own team goes into the page's state. Titles, column widths and the cells
 * of each row are built from the same list of figures, which follows from the match in
 * MatchRecordProvider, so the three stay in line. A tap on a row hands its team to the detail
 * page.
 */
import { type CSSProperties, useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType } from '../../common/enums.ts';
import { figuresOf, textOf, titles, totalOf } from '../../models/formats.ts';
import type { MatchLogRankData } from '../../models/rankings.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { MatchRecordProvider } from '../../state/records.ts';
import { useHolder } from '../../state/useHolder.ts';
import { ForwardIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { PlayerName } from '../shared/matches/PlayerName.tsx';
import columnStyles from '../shared/ranks/columns.module.css';
import { RankNumber } from '../shared/ranks/rank_parts.tsx';
import styles from './MatchRecordTeamRankPage.module.css';

/** How a match ended, with the user's own team below all others. */
export default function MatchRecordTeamRankPage() {
  const { matchId, title, startTime, gameType } = useHolder(MatchRecordProvider);
  // Undefined until the first answer has come, and until then there is no row below the list.
  const [own, setOwn] = useState<MatchLogRankData>();

  // Each answer is a pair, the own team and the teams of the page that was asked for. The list
  // only gets the teams, as its rows, and knows nothing of the other half.
  const fetchMatchLogRankData = async (page: number, pageSize: number, isWanted: () => boolean) => {
    const [own, teams] = await KtWsApi.getMatchlogRank(matchId ?? 0, startTime ?? 0, page, pageSize);
    // Asked after the await, as an answer may have become unwanted while it was on its way.
    // Without the check a late one could overwrite the own team of a newer request.
    if (isWanted()) setOwn(own);
    return teams;
  };
  return (
    <KtScaffold appBar={<KtAppBar name={title ?? ''} />}>
      <div className={styles.page} style={{ '--columns': columns() } as CSSProperties}>
        <div className={styles.list}>
          <KtListView
            query={fetchMatchLogRankData}
            pageNo={0}
            renewsOnReturn
            itemBuilder={(team) => <ItemViewByMatchRecordTeamRank team={team} type="normal" />}
            outerTop={<TitleLayoutByMatchRecordTeamRank />}
            hideOuterTopWhenDataNull
          />
        </div>
        {own && gameType !== GameType.fourPersonIndividual && <ItemViewByMatchRecordTeamRank team={own} type="self" />}
      </div>
    </KtScaffold>
  );
}

/** The place, the players, what counts in this match, and the arrow. */
function columns(): string {
  // With team numbers and two figures, the second of them avg_points, this gives "50px minmax(0,
  // 3fr) minmax(0, 1fr) minmax(0, 2fr) 12px". The zero minimum lets a column become narrower than
  // its content, so a long name can't push the figures aside. The last 12px are the width of the
  // arrow.
  const widths = figures().map((figure) => `minmax(0, ${figure === 'avg_points' ? 2 : 1}fr)`);
  return [`${hasTeamNumbers() ? 50 : 36}px`, 'minmax(0, 3fr)', ...widths, '12px'].join(' ');
}

/**
 * A function and not a constant, so that each render goes by the match held at that time. The
 * order of the result is the order of the columns.
 */
const figures = () => figuresOf(read(MatchRecordProvider), 'total', 'records');

/**
 * Widens the first column from 36 to 50 pixels and adds the team number to its title and to each
 * row. These must change together.
 */
const hasTeamNumbers = () => GameType.isMulti(read(MatchRecordProvider).gameType);

function TitleLayoutByMatchRecordTeamRank() {
  const { gameType, isFourPersonTeamMatch } = read(MatchRecordProvider);
  const hasTeammates = gameType !== GameType.singlePlayerPoints && !isFourPersonTeamMatch;
  return (
    <div className={`${styles.row} ${styles.titles}`}>
      <span className={styles.figure}>
        <Title isFitting>{hasTeamNumbers() ? '名次/队号' : '名次'}</Title>
      </span>
      <Title className={columnStyles.besidePictures}>{hasTeammates ? '队友' : '选手'}</Title>
      {figures().map((figure) => (
        <span key={figure} className={styles.figure}>
          <Title isFitting>{titles[figure]}</Title>
        </span>
      ))}
    </div>
  );
}

type Caption = { className?: string; isFitting?: boolean; children: string };

const Title = (caption: Caption) => <KtText color="var(--text-off)" fontSize="tiny" {...caption} />;

type Row = { team: MatchLogRankData; type: 'normal' | 'self' };

/** A team, or who played alone. A tap opens its rounds. */
function ItemViewByMatchRecordTeamRank({ team, type }: Row) {
  const { userId } = useHolder(UserInfoProvider);
  const { rank, teamid, groups } = team;
  // The row below the list always marks the user. In the list it happens only in the four-person
  // individual match, where that row is left out and the user would otherwise not stand out
  // anywhere.
  const marksUser = type === 'self' || read(MatchRecordProvider).gameType === GameType.fourPersonIndividual;
  return (
    <KtGestureDetector className={`${styles.row} ${styles[type]}`} onTap={() => KtRouter.goMatchRecordDetailPage(team)}>
      <span>
        <RankNumber rank={rank} state={null} />
        {hasTeamNumbers() && (
          <KtText color="var(--text-dim)" fontSize="tiny">
            {teamid ?? '--'}队
          </KtText>
        )}
      </span>
      <span className={styles.members}>
        {groups?.map(({ uid, icon, name }) => (
          <PlayerName
            key={uid}
            isInRow
            icon={icon}
            name={name}
            color={marksUser && uid === userId ? 'var(--gold)' : undefined}
          />
        ))}
      </span>
      {figures().map((figure) => (
        <span key={figure} className={styles.figure}>
          <KtText color="var(--text-soft)" fontSize="small" isFitting>
            {textOf(read(MatchRecordProvider), figure, totalOf(team))}
          </KtText>
        </span>
      ))}
      <ForwardIcon size={12} color="var(--text-off)" />
    </KtGestureDetector>
  );
}
