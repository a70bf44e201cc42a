/*
 * Shows the teams of a match with their sign-in state and lets a referee sign them in or out, one
 * by one or all together. The list, its reloading and the requests belong to the door from
 * useDoor; the page adds the questions, the counts and the layout. The match's scoreboard decides
 * which phase the page is in, and that phase goes down to each row. Actions on all teams go
 * through door.withTeams, which hands the teams to the function that asks.
 */
import type { CSSProperties, ReactNode } from 'react';
import { GameType } from '../../common/enums.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { AddPersonIcon, PeopleIcon, ScanIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton, KtFootButton, KtFootButtons } from '../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useMatch } from '../shared/matches/useMatch.ts';
import columns from '../shared/ranks/columns.module.css';
import { ListTitle } from '../shared/ranks/ListTitle.tsx';
import { MembersTitle } from '../shared/ranks/MembersTitle.tsx';
import { ItemViewByJudgeManagementSignIn } from './ItemViewByJudgeManagementSignIn.tsx';
import styles from './JudgeManagementTeamManagement.module.css';
import { PrintSignDialog } from './PrintSignDialog.tsx';
import { hasSignedIn, hasStarted, isEntryOpen, type Team } from './team_actions.ts';
import { useDoor } from './useDoor.ts';

/** The door of a match: who is there, who is late, and who doesn't play after all. */
export default function JudgeManagementTeamManagement({ extra: matchId }: { extra: number }) {
  const match = useMatch(matchId);
  // An unknown game type counts as 0 from here on, for the phase, the door and the print dialog
  // alike.
  const gameType = match.gameType ?? 0;
  // Both flags come from the same scoreboard, and the page and its rows share this one object, so
  // the foot buttons and the rows can't disagree about the phase.
  const phase = {
    gameType,
    hasStarted: useHolderValue(match.scoreboard, hasStarted),
    isEntryOpen: useHolderValue(match.scoreboard, (scores) => isEntryOpen(gameType, scores)),
  };
  const door = useDoor(matchId, gameType);
  const { data, rows } = door.list;
  // Cancelled teams count neither as signed in nor as missing. Before the list has come this is
  // undefined rather than empty, which lets the counts tell "not known yet" from zero.
  const teams = data?.filter(({ isCancelled }) => !isCancelled);

  // A team without an id is sent as 0, so the result has as many entries as there are teams.
  const idsOf = (teams: Team[]) => teams.map(({ team_id }) => team_id ?? 0);
  // Nothing is asked when each team has signed in already. An empty list gets the same toast,
  // since every is true for it. Otherwise the ids of all given teams are sent, also of those
  // already signed in: with two of five present, five ids go out.
  const askSignInAll = (teams: Team[]) => {
    if (teams.every(hasSignedIn)) KtToast.showToast('已经全部签到');
    else KtNoTitleDialog.show('确定要一键签到吗？', () => door.signIn(idsOf(teams)));
  };
  // Unlike signing in, this asks whatever the state of the teams is. The request starts from the
  // dialog's callback, not from the tap on the foot button.
  const askCancelAll = (teams: Team[]) =>
    KtNoTitleDialog.show('确定要一键取消签到吗？', () => door.cancelSignIn(idsOf(teams)));

  // Changes just the icon and the text of the second top button. Both variants call door.addTeam.
  const isMulti = GameType.isMulti(gameType);
  return (
    <KtScaffold
      appBar={<KtAppBar title="队伍管理" />}
      bottomNavigationBar={
        !phase.hasStarted && (
          <KtFootButtons isBar>
            <KtFootButton text="一键签到" onTap={() => door.withTeams(askSignInAll)} />
            <KtFootButton
              text="一键取消签到"
              textColor="var(--text-soft)"
              bgColor="transparent"
              borderColor="var(--text-off)"
              borderWidth={0.67}
              onTap={() => door.withTeams(askCancelAll)}
            />
          </KtFootButtons>
        )
      }
    >
      <div className={styles.page} style={{ '--columns': '3fr 7fr 4fr 5fr' } as CSSProperties}>
        <div className={styles.buttons}>
          <TopButton icon={<ScanIcon size={20} />} text="扫码签到" onTap={door.scan} />
          <TopButton
            icon={isMulti ? <PeopleIcon size={20} /> : <AddPersonIcon size={20} />}
            text={isMulti ? '新建队伍' : '加入选手'}
            onTap={door.addTeam}
          />
        </div>
        <div className={styles.counts}>
          <Count title="已签到:" count={teams?.filter(hasSignedIn).length} color="#20d473" />
          <KtGestureDetector
            onTap={() => door.withTeams((teams) => PrintSignDialog.show({ matchId, teams, gameType }))}
          >
            <KtText fontSize="small" color="var(--gold)" decoration="underline">
              补打签到
            </KtText>
          </KtGestureDetector>
          <i className={styles.gap} />
          <Count title="未签到:" count={teams?.filter((team) => !hasSignedIn(team)).length} color="#ff9f43" />
        </div>
        <div className={columns.titles}>
          <ListTitle>队号</ListTitle>
          <MembersTitle>队员</MembersTitle>
          <ListTitle>签到</ListTitle>
        </div>
        <div className={styles.list}>
          <KtPaging
            dataList={rows}
            itemBuilder={(team, index) => (
              <ItemViewByJudgeManagementSignIn key={team.team_id} {...{ team, index, phase }} actions={door.actions} />
            )}
            onRefresh={door.reload}
          />
        </div>
      </div>
    </KtScaffold>
  );
}

/**
 * The width isn't set here, so it is left to KtButton and the row of buttons around it.
 */
const TopButton = ({ icon, text, onTap }: { icon: ReactNode; text: string; onTap: () => void }) => (
  <KtButton height={48} borderRadius={8} bgColor="var(--card)" onTap={onTap}>
    <span className={styles.button}>
      {icon}
      <KtText fontSize="text" color="var(--gold)">
        {text}
      </KtText>
    </span>
  </KtButton>
);

/**
 * The default applies to undefined alone: before the list has come the text reads "-- 队", while a
 * real count of none reads "0 队".
 */
const Count = ({ title, count = '--', color }: { title: string; count?: number | string; color: string }) => (
  <KtText fontSize="small" color="var(--text-dim)">
    {title} <b style={{ color }}>{count} 队</b>
  </KtText>
);
