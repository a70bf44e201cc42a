import { once } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { SignupStatus } from '../../common/enums.ts';
import { KtEvent, ManageSelfMatchPlayerEvent } from '../../common/events.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { openQuestion } from '../../ui/dialogs/openQuestion.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { keepPlaces } from '../shared/keep_places.ts';
import { AbstainConfirmDialog } from './AbstainConfirmDialog.tsx';
import { CreateNewTeamDialog } from './CreateNewTeamDialog.tsx';
import { fullName, hasLeft, type Team, type TeamAction, teamState } from './team_actions.ts';
import { useScoreBoard } from './useScoreBoard.ts';

const { signedUp, signedIn, withdrawn, eliminated } = SignupStatus;

/** Who has come to a match, and what its referees can do about it. The score board's holder says until when. */
export function useDoor(matchId: number, gameType: number) {
  const scoreboard = useScoreBoard(matchId);
  const getTeams = () => HttpApi.getLiveSignUpList(matchId, [signedUp, signedIn, withdrawn, eliminated]);
  const list: ReturnType<typeof usePolled<Team[]>> = usePolled(async () =>
    keepCancelled(list.data ?? [], await getTeams(), () => true),
  );
  const reload = () => Promise.all([list.load(), scoreboard.load()]);
  const view = useView();
  const request = useUserRequest();
  /** For what concerns them all, as they are now. Without a line nothing is known of them, and the referee hears that. */
  const withTeams = (run: (teams: Team[]) => void) =>
    request(async () => {
      const teams = await getTeams();
      if (view.isOnTop) run(teams);
    });
  /** One at a time for each team, dialog or ticket. Also after a failure things may stand otherwise than shown. */
  const act = (about: unknown, run: () => Promise<unknown>, overlay = true) =>
    request(run, { about, overlay }).finally(reload);

  /** Several teams may come at once, each with a tap: nothing covers the others meanwhile. */
  const change = (teamIds: number[], send: typeof HttpApi.matchSignInByReferee, done: string) => {
    const run = async () => {
      await send(matchId, teamIds);
      KtToast.showToast(done);
    };
    return act(String(teamIds), run, teamIds.length > 1);
  };
  const signIn = (teamIds: number[]) => change(teamIds, HttpApi.matchSignInByReferee, '签到成功');
  const cancelSignIn = (teamIds: number[]) => change(teamIds, HttpApi.matchCancelSignInByReferee, '取消签到成功');

  /** Asks before a team is out. By then it may be out already, or have come after all: another referee stands there, too. */
  const takeOut = (team: Team, question: string, done: string, send: () => Promise<unknown>) => {
    const getTeam = async (): Promise<Team> =>
      (await getTeams()).find(({ team_id }) => team_id === team.team_id) ?? { ...team, isCancelled: true };
    const news = async () => {
      const { text } = teamState(await getTeam());
      return text === teamState(team).text ? undefined : `第${team.team_id}队${text}`;
    };
    const find = async () => {
      const now = await getTeam();
      return now.isCancelled || (hasLeft(now) && !hasLeft(team)) || undefined; // who has withdrawn may still be signed up, and taken out
    };
    const confirm = async () => {
      await once(`team ${team.team_id} out of ${matchId}`, () => send().then(() => true), find);
      KtToast.showToast(done);
    };
    openQuestion(news, (answer) => AbstainConfirmDialog.show(question, () => void act(answer, () => answer(confirm))));
  };
  const actions: Record<TeamAction, (team: Team) => unknown> = {
    signIn: ({ team_id }) => signIn([team_id ?? 0]),
    cancelSignIn: ({ team_id }) => cancelSignIn([team_id ?? 0]),
    abstain: (team) =>
      takeOut(team, `确定要让${fullName(team)}弃权吗？`, '弃权成功', () =>
        HttpApi.giveUpByByReferee(matchId, team.team_id ?? 0),
      ),
    cancelRegister: (team) =>
      takeOut(team, `确定要取消${fullName(team)}的报名吗？`, '取消报名成功', async () => {
        await KtWsApi.matchCancelSignup(matchId, team.team_leader ?? 0);
        notifyStatusIfIncludeSelf(team.team_members);
      }),
  };

  const scan = async (): Promise<void> => {
    const code = await KtRouter.goQrcodeScannerPage();
    if (!code) return;
    void act(code, async () => {
      const { match_detail, signup_record } = await HttpApi.staffCheckMatchTicket(code);
      const isOther = match_detail?.id != null && match_detail.id !== matchId;
      // Whoever runs several matches lets the player in to the one on the ticket.
      KtToast.showToast(isOther ? `验票成功，该票属于赛事“${match_detail.title ?? '--'}”` : '验票成功');
      notifyStatusIfIncludeSelf(signup_record?.team_members);
    });
  };
  const addTeam = () => {
    const signUp = async (userIds: number[]) => {
      await HttpApi.matchSignUpByReferee(matchId, userIds);
      KtToast.showToast('添加成功');
      notifyStatusIfIncludeSelf(userIds.map((uid) => ({ uid })));
      dialog.close();
    };
    const onConfirm = (userIds: number[]) => void act(dialog, () => signUp(userIds));
    const dialog = CreateNewTeamDialog.show({ matchId, gameType, onConfirm });
  };

  return {
    list,
    withTeams,
    reload,
    signIn,
    cancelSignIn,
    actions,
    scan,
    addTeam,
  };
}

const keepCancelled = keepPlaces<Team>({
  isWaiting: ({ isCancelled }) => !isCancelled,
  settle: (team) => ({ ...team, isCancelled: true }),
});

/** Whoever plays in the match can't run it: the console has to know. */
function notifyStatusIfIncludeSelf(players: { uid: number | null }[] | null | undefined): void {
  const { userId } = read(UserInfoProvider);
  if (userId && players?.some(({ uid }) => uid === userId)) KtEvent.fire(new ManageSelfMatchPlayerEvent());
}
