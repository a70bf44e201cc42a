/*
 * Turns the state of a match into one button at the foot of the page, with an optional hint above
 * and a countdown below. useNextStep goes through the states in a fixed order and yields a Step,
 * which Bar draws; no Step means no bar. The steps for signing up and for taking a seat are worked
 * out by hooks of their own. A countdown that runs out reloads the match, which leads to the next
 * step.
 */
import { GameType, isOn, MatchMode, MatchStatus, SignupStatus, TeamState } from '../../common/enums.ts';
import { day } from '../../common/time.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtCountDown } from '../../ui/display/KtCountDown.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useIsPlayer } from '../shared/matches/useIsPlayer.ts';
import { KtParameterActionUtil } from '../shared/scan_action.tsx';
import styles from './LiveTournamentDetailsBottomLayout.module.css';
import { reload } from './score_board_parts.tsx';
import { useEntered, useSignUp } from './sign_up.ts';

type Options = { match: MatchDetailsProvider };

/**
 * Describes the bar as plain data, so the functions that decide need not know how it is drawn. A
 * step marked isState may still have an onTap, for instance to explain in a toast why nothing
 * happens yet.
 */
type Step = {
  text: string;
  /** Above the button. */
  hint?: string;
  /** The time of the next change, shown on the day before it. */
  until?: { label: string; seconds: number | null };
  onTap?: () => void;
  /** There is nothing to do: the button only tells how things are. */
  isState?: boolean;
};

/** What there is to do next for whoever looks at the match. Its creator finds the console at the edge of the page. */
export function LiveTournamentDetailsBottomLayout({ match }: Options) {
  useHolder(match);
  // The scoreboard is followed separately because useNextStep reads its rankState; a player
  // knocked out there has to see the bar change.
  useHolder(match.scoreboard);
  const next = useNextStep(match);
  // A judge who also created the match skips this branch and gets the ordinary step. The step is
  // worked out beforehand, as hooks must run in the same order at each render.
  if (match.isJudge && !match.isCreator) return <RefereeBar match={match} next={next} />;
  return next && <Bar match={match} {...next} />;
}

/** Whoever plays as well has to get to the table. */
function RefereeBar({ match, next }: Options & { next?: Step }) {
  const { isPlayer } = useIsPlayer(match);
  // A playing referee sees the ordinary step, or no bar when there is none, instead of the way to
  // the referee's console.
  if (isPlayer) return next && <Bar match={match} {...next} />;
  return <Bar match={match} text="进入裁判管理" onTap={() => void KtRouter.goJudgeManagementPage(match.matchId)} />;
}

function Bar({ match, hint, until, isState, ...button }: Options & Step) {
  // A missing time counts as 0, which lies below a day, so the countdown is drawn then too.
  const seconds = until?.seconds ?? 0;
  // The keys follow the text and the label: when the step changes, React builds the button and the
  // countdown anew instead of carrying over what they held for the last step.
  return (
    <div className={styles.bar}>
      {hint && (
        <KtText color="var(--gold)" fontSize="small" textAlign="center">
          {hint}
        </KtText>
      )}
      <KtButton
        key={button.text}
        {...button}
        height={40}
        textSize={15.33}
        bgColor={isState ? '#242424' : 'var(--gold)'}
        textColor={isState ? 'var(--text-dim)' : '#000'}
      />
      {until && seconds < day && (
        <div className={styles.time}>
          <Grey>{until.label}</Grey>
          <KtCountDown
            key={until.label}
            seconds={match.secondsLeft(seconds)}
            onChange={greyTime}
            onFinish={() => reload(match)}
          />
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
/**
 * Stands outside the component so that the countdown is handed the same function at every render.
 */
const greyTime = (text: string) => <Grey>{text}</Grey>;

/** The first that holds decides. */
function useNextStep(match: MatchDetailsProvider): Step | undefined {
  // Both hooks run each time, although at most one result is returned. Calling them inside the
  // branches would break the order of hooks when the state changes.
  const takeSeat = useSeat(match);
  const signUp = useEntry(match);
  const { matchId, matchStatus, signupStatus, gameType, signLefttime } = match;
  const deadline = { label: '截止：', seconds: signLefttime };
  // The end of the match comes before everything else: somebody eliminated from a finished match
  // reads "已结束", not "已淘汰".
  if (matchStatus === MatchStatus.over || signupStatus === SignupStatus.over) return { text: '已结束', isState: true };
  if (match.scoreboard.rankState === TeamState.eliminated || signupStatus === SignupStatus.eliminated)
    return { text: '已淘汰', isState: true };
  if (signupStatus === SignupStatus.withdrawn) return { text: '已退赛', isState: true };
  // A match of four individuals needs no entry, so it goes to the seat whatever the remaining
  // sign-up states say. This has to stand before the test for an open entry, which would otherwise
  // offer to sign up.
  if (signupStatus === SignupStatus.signedIn || gameType === GameType.fourPersonIndividual) return takeSeat;
  if (signupStatus === SignupStatus.open) return signUp;
  if (signupStatus === SignupStatus.signedUp)
    return { text: '已报名待签到', until: deadline, isState: true, onTap: () => KtToast.showToast('未到签到时间') };
  if (signupStatus === SignupStatus.signingIn)
    return { text: '签到', until: deadline, onTap: () => void KtRouter.goLiveTournamentSignInPage(matchId) };
  if (signupStatus === SignupStatus.entryClosed) return { text: '报名已截止', isState: true };
  // A state that matches none of these lines gives undefined, and the bar stays away.
  if (signupStatus === SignupStatus.signInClosed) return { text: '签到已截止', isState: true };
}

/** Whoever is in goes to a seat: to a device in the hall, or to a table of the app. */
function useSeat(match: MatchDetailsProvider): Step {
  const view = useView();
  const { matchId, randomAssignSeatSwitch, signLefttime, deviceCount, gameType } = match;
  const enter = () => void KtRouter.goGdGamePage(matchId);
  const checkAndEnter = useEntered(match, enter);
  // Seats are still being drawn while the switch is on and time is left: with signLefttime 90 the
  // user is told to wait, with 0 or null the code goes on to the way in.
  if (isOn(randomAssignSeatSwitch) && (signLefttime ?? 0) > 0)
    return {
      hint: '等待分配座位',
      text: '已签到',
      until: { label: '签到截止：', seconds: signLefttime },
      onTap: () => KtToast.showToast('比赛即将开始 等待分配座位'),
    };
  const scan = async () => {
    const code = await KtRouter.goQrcodeScannerPage();
    // Scanning may end without a code, and the user may have gone elsewhere meanwhile; a seat is
    // taken only with a code and while this page is on top.
    if (code && view.isOnTop) KtParameterActionUtil.takeSeat(view, code);
  };
  // One device is enough to ask for a scan. With deviceCount 0 or null the match is played at a
  // table in the app.
  if ((deviceCount ?? 0) >= 1) return { text: '扫码入座', onTap: scan };
  // Who needn't sign up hasn't been checked yet.
  return { text: '进入游戏', onTap: gameType === GameType.fourPersonIndividual ? checkAndEnter : enter };
}

function useEntry(match: MatchDetailsProvider): Step {
  const checkOnly = useEntered(match, () => KtToast.showToast('未到报名时间'));
  const signUp = useSignUp(match);
  const { matchMode, entryStartLefttime, entryLefttime } = match;
  // A match that does not start by time has no period for entries, so there is nothing to count
  // down to.
  if (matchMode !== MatchMode.startByTime) return { text: '报名', onTap: signUp };
  // A start that is missing or less than 1 second away counts as reached: 0 offers "报名" with the
  // time until entries close, while 3600 falls through to the step below, which counts down to the
  // opening.
  if ((entryStartLefttime ?? 0) < 1)
    return { text: '报名', until: { label: '截止：', seconds: entryLefttime }, onTap: signUp };
  return {
    text: '报名未开始',
    until: { label: '报名开始：', seconds: entryStartLefttime },
    isState: true,
    onTap: checkOnly,
  };
}
