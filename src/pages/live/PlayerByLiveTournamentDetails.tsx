/*
 * Lists those who signed up for a match, page by page, each with a coloured status. The game type
 * decides between two and three columns, and the grid template, the titles and the rows each
 * follow it. A row combines the sign-up entry with two outside facts: the user's own id, to mark
 * the own team, and whether the match asks for a sign-in, which changes what a plain sign-up
 * means.
 */
import type { CSSProperties } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType, SignupStatus } from '../../common/enums.ts';
import { CheckInSuccessEvent } from '../../common/events.ts';
import type { MatchLivePlayerItemData } from '../../models/signup.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { TeamMembers } from '../shared/matches/TeamMembers.tsx';
import columns from '../shared/ranks/columns.module.css';
import { ListTitle } from '../shared/ranks/ListTitle.tsx';
import { MembersTitle } from '../shared/ranks/MembersTitle.tsx';
import styles from './tabs.module.css';

/** The fourth tab: who has signed up, and who is already there. */
export function PlayerByLiveTournamentDetails({ match }: { match: MatchDetailsProvider }) {
  const { matchId, gameType } = match;
  // The template, the title 队伍号 and the team cell in each row must agree on this. A multi game has
  // three columns, 1fr 2fr 1fr; any other drops the first and uses 2fr 1fr. Changing just one of
  // them would shift the cells against their titles.
  const isMulti = GameType.isMulti(gameType);
  return (
    <div className={styles.list} style={{ '--columns': isMulti ? '1fr 2fr 1fr' : '2fr 1fr' } as CSSProperties}>
      <KtListView
        follows={CheckInSuccessEvent}
        query={(page, pageSize) => KtWsApi.getMatchPlayerList(matchId, page, pageSize)}
        itemBuilder={(entry) => <ItemViewByPlayerDataList match={match} entry={entry} />}
        pageNo={0}
        outerTop={
          <div className={columns.titles}>
            {isMulti && <ListTitle>队伍号</ListTitle>}
            <MembersTitle hasRooms={match.isFourPersonTeamMatch}>{isMulti ? '队友' : '参赛者'}</MembersTitle>
            <ListTitle>状态</ListTitle>
          </div>
        }
        hideOuterTopWhenDataNull
      />
    </div>
  );
}

type ItemOptions = { match: MatchDetailsProvider; entry: MatchLivePlayerItemData };

function ItemViewByPlayerDataList({ match, entry }: ItemOptions) {
  const { gameType, isNeedSignIn, isFourPersonTeamMatch } = match;
  const { userId } = read(UserInfoProvider);
  // The null check matters when the user's own id is null too: without it, a member without a uid
  // would equal it, and a stranger's row would be marked as the own one.
  const isSelf = entry.team_members?.some(({ uid }) => uid !== null && uid === userId);
  const isOut = entry.status === SignupStatus.withdrawn || entry.status === SignupStatus.eliminated;
  // While it isn't known whether a sign-in is needed, the match is treated as one without it, so a
  // signed-up entry reads 已报名 in green.
  const { text, isIn } = statusOf(entry.status, isNeedSignIn ?? false);
  return (
    <div className={`${columns.row} ${isSelf ? styles.own : ''} ${isOut ? styles.out : ''}`}>
      {GameType.isMulti(gameType) && (
        <KtText color="var(--text-dim)" fontSize="small" fontWeight={500}>
          {entry.team_id ?? '--'}队
        </KtText>
      )}
      <TeamMembers members={entry.team_members} hasRooms={isFourPersonTeamMatch} />
      <KtText color={isIn ? '#299b5e' : '#cbcbcb'} fontSize="small">
        {text}
      </KtText>
    </div>
  );
}

/** As in `signup_status`. */
function statusOf(status: number | null, isNeedSignIn: boolean): { text: string; isIn?: boolean } {
  if (status === SignupStatus.withdrawn) return { text: '已退赛' };
  if (status === SignupStatus.eliminated) return { text: '已淘汰' };
  if (status === SignupStatus.signedIn) return { text: '已签到', isIn: true };
  // Catches every remaining state, null included, so that past this line only signedUp is left.
  if (status !== SignupStatus.signedUp) return { text: '未报名' };
  // The same status gives two results: where a sign-in is needed it reads 未签到 in grey, since the
  // player is still expected; elsewhere signing up is all there is to do, and it reads 已报名 in
  // green.
  return isNeedSignIn ? { text: '未签到' } : { text: '已报名', isIn: true };
}
