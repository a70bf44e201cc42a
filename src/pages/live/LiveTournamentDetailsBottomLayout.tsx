import { GameType, MatchMode, MatchStatus, TeamState } from '../../common/enums.ts';
import { day } from '../../common/time.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { MatchDetailsProvider, MatchScoreboardProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { MatchTime } from '../shared/MatchTime.tsx';
import { KtParameterActionUtil } from '../shared/scan_action.tsx';
import styles from './LiveTournamentDetailsBottomLayout.module.css';
import { reload } from './score_board_parts.tsx';
import { useMayEnter, useSignUp } from './sign_up.ts';

/** What there is to do next for whoever looks at the match. */
export function LiveTournamentDetailsBottomLayout() {
  const view = useView();
  const { isJudge, isCreator } = useHolder(MatchDetailsProvider);
  if (!isJudge || isCreator) return <PlayerBottomLayout />;
  return <Action text="进入裁判管理" onTap={() => void KtRouter.goJudgeManagementPage(view)} />;
}

/** The first that holds decides. */
function PlayerBottomLayout() {
  const view = useView();
  const { matchStatus, signupStatus, gameType, signLefttime } = useHolder(MatchDetailsProvider);
  const { rankState } = useHolder(MatchScoreboardProvider);
  const deadline = { label: '截止：', seconds: signLefttime };
  if (matchStatus === MatchStatus.over || signupStatus === 7) return <State text="已结束" />;
  if (rankState === TeamState.eliminated || signupStatus === 9) return <State text="已淘汰" />;
  if (signupStatus === 8) return <State text="已退赛" />;
  if (signupStatus === 3 || gameType === GameType.fourPersonIndividual) return <SeatChoice />;
  if (signupStatus === 1) return <SignUpChoice />;
  if (signupStatus === 2)
    return <State text="已报名待签到" until={deadline} onTap={() => KtToast.showToast('未到签到时间')} />;
  if (signupStatus === 4)
    return <Action text="签到" until={deadline} onTap={() => void KtRouter.goLiveTournamentSignInPage(view)} />;
  if (signupStatus === 5) return <State text="报名已截止" />;
  if (signupStatus === 6) return <State text="签到已截止" />;
  return null;
}

/** Whoever is in goes to a seat: to a device in the hall, or to a table of the app. */
function SeatChoice() {
  const view = useView();
  const mayEnter = useMayEnter();
  const { randomAssignSeatSwitch, signLefttime, deviceCount, gameType } = useHolder(MatchDetailsProvider);
  if (randomAssignSeatSwitch === 2 && (signLefttime ?? 0) > 0)
    return (
      <Action
        hint="等待分配座位"
        text="已签到"
        until={{ label: '签到截止：', seconds: signLefttime }}
        onTap={() => KtToast.showToast('比赛即将开始 等待分配座位')}
      />
    );
  if ((deviceCount ?? 0) >= 1)
    return (
      <Action
        text="扫码入座"
        onTap={async () => {
          const code = await KtRouter.goQrcodeScannerPage(view);
          if (code && view.mounted) KtParameterActionUtil.takeSeat(view, code);
        }}
      />
    );
  const enter = async () => {
    // Who needn't sign up hasn't been checked yet.
    if (gameType !== GameType.fourPersonIndividual || (await mayEnter())) void KtRouter.goGdGamePage(view);
  };
  return <Action text="进入游戏" onTap={enter} />;
}

function SignUpChoice() {
  const mayEnter = useMayEnter();
  const signUp = useSignUp();
  const { matchMode, entryStartLefttime, entryLefttime } = useHolder(MatchDetailsProvider);
  if (matchMode !== MatchMode.startByTime) return <Action text="报名" onTap={signUp} />;
  if ((entryStartLefttime ?? 0) < 1)
    return <Action text="报名" until={{ label: '截止：', seconds: entryLefttime }} onTap={signUp} />;
  return (
    <State
      text="报名未开始"
      until={{ label: '报名开始：', seconds: entryStartLefttime }}
      onTap={async () => (await mayEnter()) && KtToast.showToast('未到报名时间')}
    />
  );
}

type Options = {
  text: string;
  /** Above the button. */
  hint?: string;
  /** The time of the next change, shown on the day before it. */
  until?: { label: string; seconds: number | null };
  onTap?: () => void;
};

const Action = (options: Options) => <Bar {...options} bgColor="var(--gold)" textColor="#000" />;
const State = (options: Options) => <Bar {...options} bgColor="#242424" textColor="var(--text-dim)" />;

function Bar({ hint, until, ...button }: Options & { bgColor: string; textColor: string }) {
  const seconds = until?.seconds ?? 0;
  return (
    <div className={styles.bar}>
      {hint && (
        <KtText color="var(--gold)" fontSize="small" textAlign="center">
          {hint}
        </KtText>
      )}
      <KtButton {...button} height={40} textSize={15.33} />
      {until && seconds < day && (
        <div className={styles.time}>
          <Grey>{until.label}</Grey>
          <MatchTime key={until.label} seconds={seconds} onChange={greyTime} onFinish={reload} />
        </div>
      )}
    </div>
  );
}

const Grey = ({ children }: { children: string }) => (
  <KtText color="#a9a9a9" fontSize="small">
    {children}
  </KtText>
);
const greyTime = (text: string) => <Grey>{text}</Grey>;
