import type { CSSProperties, ReactNode } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType } from '../../common/enums.ts';
import { KtEvent, ManageSelfMatchPlayerEvent } from '../../common/events.ts';
import type { LiveSignUpData } from '../../models/staff.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Entry } from '../../navigation/stack.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { MatchScoreboardProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { AddPersonIcon, PeopleIcon, ScanIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import columns from '../shared/columns.module.css';
import { ListTitle } from '../shared/ListTitle.tsx';
import { useOpenedMatch } from '../shared/useOpenedMatch.ts';
import { AbstainConfirmDialog } from './AbstainConfirmDialog.tsx';
import { CreateNewTeamDialog } from './CreateNewTeamDialog.tsx';
import { ItemViewByJudgeManagementSignIn } from './ItemViewByJudgeManagementSignIn.tsx';
import styles from './JudgeManagementTeamManagement.module.css';
import { PrintSignDialog } from './PrintSignDialog.tsx';
import { hasStarted, type TeamAction } from './team_actions.ts';

/** The door of a match: who is there, who is late, and who doesn't play after all. */
export default function JudgeManagementTeamManagement() {
  const view = useView();
  const match = useOpenedMatch();
  const [matchId, gameType] = [match.matchId ?? 0, match.gameType ?? 0];
  const scores = useHolder(MatchScoreboardProvider);
  const scoreboard = usePolled(() => KtWsApi.getMatchScoreboard(view, matchId));
  const { data: list, isSettled, load } = usePolled(() => HttpApi.getLiveSignUpList(matchId, [2, 3, 8, 9]));
  const teams = list ?? [];
  const reload = () => Promise.all([load(), scoreboard.load()]);
  const act = useTeamRequests(reload);

  const signIn = (teamIds: number[]) =>
    act('签到成功', () => HttpApi.matchSignInByReferee(matchId, teamIds), { about: String(teamIds) });
  const cancelSignIn = (teamIds: number[]) =>
    act('取消签到成功', () => HttpApi.matchCancelSignInByReferee(matchId, teamIds), { about: String(teamIds) });
  const actions: Record<TeamAction, (team: LiveSignUpData) => void> = {
    signIn: (team) => signIn([team.team_id ?? 0]),
    cancelSignIn: (team) => cancelSignIn([team.team_id ?? 0]),
    abstain(team) {
      const giveUp = () => HttpApi.giveUpByByReferee(matchId, team.team_id ?? 0);
      const dialog = AbstainConfirmDialog.show(view, '确定要弃权该队吗？', () => act('弃权成功', giveUp, { dialog }));
    },
    cancelRegister({ team_leader, team_members }) {
      const cancel = async () => {
        await KtWsApi.matchCancelSignup(matchId, team_leader ?? 0);
        notifyStatusIfIncludeSelf(team_members);
      };
      const confirm = () => act('取消报名成功', cancel, { dialog });
      const dialog = AbstainConfirmDialog.show(view, '确定要取消报名吗？', confirm);
    },
  };

  const scan = async () => {
    const code = await KtRouter.goQrcodeScannerPage(view);
    if (!code) return;
    const check = async () => {
      const { signup_record } = await HttpApi.staffCheckMatchTicket(code);
      notifyStatusIfIncludeSelf(signup_record?.team_members);
    };
    act('验票成功', check, { about: code });
  };
  const addTeam = () => {
    const onConfirm = (userIds: number[]) => {
      const signUp = async () => {
        await HttpApi.matchSignUpByReferee(matchId, userIds);
        notifyStatusIfIncludeSelf(userIds.map((uid) => ({ uid })));
      };
      act('添加成功', signUp, { dialog });
    };
    const dialog = CreateNewTeamDialog.show(view, { matchId, gameType, onConfirm });
  };

  const signCount = teams.filter(({ status }) => (status ?? 0) >= 3).length;
  const notSignCount = teams.length - signCount;
  const teamIds = teams.map(({ team_id }) => team_id ?? 0);
  const askSignInAll = () => {
    if (notSignCount === 0) KtToast.showToast('已经全部签到');
    else KtNoTitleDialog.show(view, '确定要一键签到吗？', () => signIn(teamIds));
  };
  const askCancelAll = () => KtNoTitleDialog.show(view, '确定要一键取消签到吗？', () => cancelSignIn(teamIds));

  const isMulti = GameType.isMulti(gameType);
  return (
    <KtScaffold
      appBar={<KtAppBar title="队伍管理" />}
      bottomNavigationBar={
        !hasStarted(scores) && (
          <footer className={styles.bottom}>
            <KtButton text="一键签到" height={40} onTap={askSignInAll} />
            <KtButton
              text="一键取消签到"
              height={40}
              textColor="var(--text-soft)"
              bgColor="transparent"
              borderColor="var(--text-off)"
              borderWidth={0.67}
              onTap={askCancelAll}
            />
          </footer>
        )
      }
    >
      <div className={styles.page} style={{ '--columns': '4fr 8fr 3fr 5fr' } as CSSProperties}>
        <div className={styles.buttons}>
          <TopButton icon={<ScanIcon size={20} />} text="扫码签到" onTap={() => void scan()} />
          <TopButton
            icon={isMulti ? <PeopleIcon size={20} /> : <AddPersonIcon size={20} />}
            text={isMulti ? '新建队伍' : '加入选手'}
            onTap={addTeam}
          />
        </div>
        <div className={styles.counts}>
          <Count title="已签到:" count={signCount} color="#20d473" />
          <KtGestureDetector onTap={() => PrintSignDialog.show(view, { matchId, teams, gameType })}>
            <KtText fontSize="small" color="var(--gold)" decoration="underline">
              补打签到
            </KtText>
          </KtGestureDetector>
          <i className={styles.gap} />
          <Count title="未签到:" count={notSignCount} color="#ff9f43" />
        </div>
        <div className={columns.titles}>
          <ListTitle>队号</ListTitle>
          <ListTitle>队员</ListTitle>
          <ListTitle>签到</ListTitle>
        </div>
        <div className={styles.list}>
          <KtPaging
            dataList={list ?? (isSettled ? [] : undefined)}
            itemBuilder={(team, index) => (
              <ItemViewByJudgeManagementSignIn {...{ team, index, gameType, scores, actions }} />
            )}
            onRefresh={reload}
          />
        </div>
      </div>
    </KtScaffold>
  );
}

/**
 * One request at a time for each team or dialog, which is closed once all went well. The teams are loaded anew also after a
 * failure: another referee may have been quicker.
 */
function useTeamRequests(reload: () => unknown) {
  const request = useUserRequest();
  return (done: string, run: () => Promise<unknown>, { dialog, about }: { dialog?: Entry; about?: string }): void => {
    const all = async () => {
      await run();
      dialog?.close();
      KtToast.showToast(done);
    };
    void request(all, { about: about ?? dialog }).finally(reload);
  };
}

/** Whoever plays in the match can't run it: the console has to know. */
function notifyStatusIfIncludeSelf(players: { uid: number | null }[] | null | undefined): void {
  const { userId } = read(UserInfoProvider);
  if (userId && players?.some(({ uid }) => uid === userId)) KtEvent.fire(new ManageSelfMatchPlayerEvent());
}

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

const Count = ({ title, count, color }: { title: string; count: number; color: string }) => (
  <KtText fontSize="small" color="var(--text-dim)">
    {title} <b style={{ color }}>{count} 队</b>
  </KtText>
);
