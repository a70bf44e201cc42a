import { type CSSProperties, useRef } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType } from '../../common/enums.ts';
import type { MatchRankData } from '../../models/rankings.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { InfoIcon } from '../../ui/display/icons.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtPopup } from '../../ui/feedback/KtPopup.tsx';
import { ListTitle, MembersTitle } from './ListTitle.tsx';
import styles from './RankByLiveTournamentDetails.module.css';
import { rankFigures } from './rank_figures.ts';
import { TeamMembers } from './TeamMembers.tsx';
import tabs from './tabs.module.css';
import { useFreshList } from './useFreshList.ts';

/** The fifth tab: how everybody stands. */
export function RankByLiveTournamentDetails() {
  const list = useFreshList<MatchRankData>();
  const match = read(MatchDetailsProvider);
  const isMulti = GameType.isMulti(match.gameType);
  const columns = `36px ${isMulti ? '3fr' : ''} 8fr 5fr 48px`;
  return (
    <div className={tabs.list} style={{ '--columns': columns } as CSSProperties}>
      <KtListView
        ref={list}
        query={() => KtWsApi.getMatchRank(match.matchId ?? 0)}
        itemBuilder={(team) => <ItemViewByRankDataList team={team} />}
        autoPageLoad={false}
        outerTop={
          <div className={tabs.titles}>
            <ListTitle>名次</ListTitle>
            {isMulti && <ListTitle>队伍号</ListTitle>}
            <MembersTitle>参赛者</MembersTitle>
            <ListTitle>{rankFigures(match)[0].title}</ListTitle>
          </div>
        }
        hideOuterTopWhenDataNull
      />
    </div>
  );
}

function ItemViewByRankDataList({ team }: { team: MatchRankData }) {
  const view = useView();
  const { matchId, gameType } = read(MatchDetailsProvider);
  const { rank, teamid, groups, state } = team;
  return (
    <div className={tabs.row}>
      {state === 4 ? (
        <Mark color="#63758c">弃权</Mark>
      ) : (
        <KtText fontSize="text" fontWeight={500}>
          {rank !== null && rank >= 1 ? rank : '--'}
        </KtText>
      )}
      {GameType.isMulti(gameType) && (
        <KtText color="var(--text-dim)" fontSize="small" fontWeight={500}>
          {teamid ?? '--'}队
        </KtText>
      )}
      <div className={styles.members}>
        <TeamMembers members={groups} />
        {state === 2 && <Mark color="#a33a3a">淘汰</Mark>}
      </div>
      <Score team={team} />
      <KtButton
        text="详情"
        textColor="var(--text-soft)"
        textSize={11}
        bgColor="transparent"
        borderColor="var(--line)"
        borderWidth={0.7}
        width={42}
        height={22}
        onTap={() => void KtRouter.goLiveTournamentRoundPage(view, matchId ?? 0, teamid ?? 0)}
      />
    </div>
  );
}

const Mark = ({ color, children }: { color: string; children: string }) => (
  <KtText className={styles.mark} color={color} fontSize="tiny" borderWidth={0.7} borderRadius={3}>
    {children}
  </KtText>
);

/** The main score. A tap on it shows what else counts. */
function Score({ team }: { team: MatchRankData }) {
  const icon = useRef<HTMLSpanElement>(null);
  const [main, ...others] = rankFigures(read(MatchDetailsProvider));
  const value = (
    <KtText color="var(--gold)" fontSize="title" fontWeight={500}>
      {main.of(team)}
    </KtText>
  );
  if (others.length === 0) return value;
  const content = (
    <div className={styles.figures}>
      {others.map(({ title, of }) => (
        <div key={title}>
          <KtText color="var(--text-dim)" fontSize="tiny">
            {title}
          </KtText>
          <KtText color="var(--text-soft)" fontSize="small">
            {of(team)}
          </KtText>
        </div>
      ))}
    </div>
  );
  return (
    <KtPopup anchor={icon} content={content}>
      <span className={styles.score}>
        {value}
        <span ref={icon} className={styles.icon}>
          <InfoIcon size={12} />
        </span>
      </span>
    </KtPopup>
  );
}
