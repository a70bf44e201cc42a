/*
 * Shows one match and the final ranking of its teams. The match itself comes with the route, so
 * the header is there at once, while the list fetches the teams in pages by `matchid`. Whether the
 * game is played in teams decides on one more column, and list, titles and rows are all told so by
 * the same flag.
 */
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType } from '../../common/enums.ts';
import { LocalIconUtil } from '../../common/pictures.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchUserRankData } from '../../models/rankings.ts';
import type { Extra } from '../../navigation/routes.ts';
import { ClockIcon, PeopleIcon, PlaceIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { GameTypeBuilder } from '../shared/matches/GameTypeBuilder.tsx';
import { MatchLevelText } from '../shared/matches/MatchLevelText.tsx';
import { PlayerName } from '../shared/matches/PlayerName.tsx';
import { ListTitle } from '../shared/ranks/ListTitle.tsx';
import { MembersTitle } from '../shared/ranks/MembersTitle.tsx';
import { Fact } from './Fact.tsx';
import styles from './MatchRankPage.module.css';

/**
 * Whatever the header shows is taken from here and not asked for again. Several fields may be
 * null, hence the fallbacks where they are used.
 */
type Match = Extra<'/match_rank_page'>;

/** The final ranking of a match that is in somebody's career. */
export default function MatchRankPage({ extra: match }: { extra: Match }) {
  // Worked out once for the class of the list, the titles and the rows. If these disagreed, the
  // cells would no longer stand below their titles.
  const isMulti = GameType.isMulti(match.game_type);
  return (
    <KtScaffold appBar={<KtAppBar title={match.title ?? '--'} />}>
      <div className={styles.page}>
        <MatchInfoHeader match={match} />
        <div className={`${styles.list} ${isMulti ? styles.multi : ''}`}>
          <KtListView
            query={(page, pageSize) => KtWsApi.matchUserRank(match.matchid ?? 0, page, pageSize)}
            pageNo={0}
            itemBuilder={(team, index) => <ItemViewByMatchRank {...{ team, index, isMulti }} />}
            outerTop={<TitleLayoutByMatchRank isMulti={isMulti} />}
          />
        </div>
      </div>
    </KtScaffold>
  );
}

/**
 * Missing values fall back one by one: no title gives two dashes, no entry count gives 0. The
 * address has no placeholder; its fact is left out altogether.
 */
const MatchInfoHeader = ({ match }: { match: Match }) => (
  <div className={styles.header}>
    <KtImage src={LocalIconUtil.getMatchIcon(match.icon)} width={70} height={70} borderRadius={6.67} />
    <div className={styles.words}>
      <KtText color="var(--text)" maxLines={5}>
        {match.title ?? '--'}
      </KtText>
      <div className={styles.tags}>
        <MatchLevelText level={match.match_level} isFramed />
        <GameTypeBuilder gameType={match.game_type} />
      </div>
      <div className={styles.facts}>
        <Fact icon={<ClockIcon size={13} />}>{KtTimeUtil.timeFormat(match.starttime ?? 0, 'yyyy-MM-dd')}</Fact>
        <Fact icon={<PeopleIcon size={13} />}>{match.entry_count ?? 0}队</Fact>
        {match.address && <Fact icon={<PlaceIcon size={13} />}>{match.address}</Fact>}
      </div>
    </div>
  </div>
);

/**
 * The order must be that of the cells in `ItemViewByMatchRank`: place, team number if there are
 * teams, members, points. Whoever adds or moves a column has to change both.
 */
const TitleLayoutByMatchRank = ({ isMulti }: { isMulti: boolean }) => (
  <div className={`${styles.row} ${styles.titles}`}>
    <ListTitle>名次</ListTitle>
    {isMulti && <ListTitle>队伍号</ListTitle>}
    <MembersTitle>姓名</MembersTitle>
    <ListTitle>积分</ListTitle>
  </div>
);

/**
 * In order of place, and also the file names of the medal pictures.
 */
const medals = ['first', 'second', 'third'];

/**
 * `index` is the position in the list and serves the alternating shade alone. The place shown is
 * the team's `rank`, so teams with equal ranks would still alternate.
 */
type Row = { team: MatchUserRankData; index: number; isMulti: boolean };

function ItemViewByMatchRank({ team: { rank, teamid, groups, points }, index, isMulti }: Row) {
  // Rank 1 gives index 0 and the first medal, rank 3 the third. Rank 4 gives index 3, where there
  // is none, so the number is drawn. A null rank gives index -1, likewise without a medal, and
  // shows as 0.
  const medal = medals[(rank ?? 0) - 1];
  // A team without groups keeps its row, with no names in it. The `single` class follows the
  // number of members, not `isMulti`.
  const members = groups ?? [];
  return (
    <div
      className={`${styles.row} ${index % 2 ? styles.dark : styles.light} ${members.length === 1 ? styles.single : ''}`}
    >
      {medal ? (
        <img className={styles.medal} src={`assets/images/main/scene_module/rank/${medal}.png`} alt={`${rank}`} />
      ) : (
        <KtText color="var(--text-soft)" fontSize="text">
          {rank ?? 0}
        </KtText>
      )}
      {isMulti && (
        <KtText color="var(--text-dim)" fontSize="small">
          {teamid ?? '--'}队
        </KtText>
      )}
      <div className={styles.members}>
        {members.map(({ uid, icon, name }) => (
          <PlayerName key={uid} icon={icon} name={name} />
        ))}
      </div>
      <KtText color="var(--gold)" fontSize="text" fontWeight={500}>
        {points ?? 0}
      </KtText>
    </div>
  );
}
