import type { ReactNode } from 'react';
import { DirectionType, MatchMode, MatchStatus, RoundStatus, seatName, TeamState } from '../../common/enums.ts';
import { day } from '../../common/time.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider, MatchScoreboardProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtFigures } from '../../ui/display/KtFigures.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { EntryCount } from '../shared/EntryCount.tsx';
import { ScoreBoardConfig } from '../shared/MatchTime.tsx';
import styles from './LiveTournamentDetailsScoreBoard.module.css';
import { BigCountDown, PlayerInfoLayout, RoundCountDown, RoundInfo } from './score_board_parts.tsx';

/** Where the match and the user's own team stand, at a glance. */
export function LiveTournamentDetailsScoreBoard() {
  const { canEnterGame } = useHolder(MatchScoreboardProvider);
  if (canEnterGame === null) return null; // nothing has been told yet
  return (
    <>
      <Status />
      <RoomSwitch />
    </>
  );
}

/** The first that holds decides. So a pause stops the clock of those who play, and only tells it to all others. */
function Status() {
  const { matchStatus, matchMode } = useHolder(MatchDetailsProvider);
  const { rankState, roundStatus, canEnterGame } = useHolder(MatchScoreboardProvider);
  const isWaiting = MatchStatus.isWaiting(matchStatus ?? MatchStatus.announced);
  if (matchStatus === MatchStatus.over) return <Headline color="#cdcdcd">比赛结束</Headline>;
  if (rankState === TeamState.eliminated) return <EliminatedScoreBoard />;
  if (matchStatus === MatchStatus.playing && roundStatus === RoundStatus.resting) return <RoundRestScoreBoard />;
  if (isWaiting && matchMode !== MatchMode.startByTime) return <Headline>比赛暂未开始</Headline>;
  if (canEnterGame) return <SignUpScoreBoard />;
  if (isWaiting) return <WaitingForStartScoreBoard />;
  return <Headline>{matchStatus === MatchStatus.paused ? '比赛暂停' : '比赛进行中'}</Headline>;
}

const Headline = ({ color = 'var(--gold)', children }: { color?: string; children: ReactNode }) => (
  <KtText color={color} fontSize={33.33} fontWeight={600}>
    {children}
  </KtText>
);

function EliminatedScoreBoard() {
  const { rank } = useHolder(MatchScoreboardProvider);
  return (
    <>
      <Title>当前排名</Title>
      <div className={styles.rank}>
        <Line>第</Line>
        <KtFigures>{rank ?? 0}</KtFigures>
        <Line>名</Line>
      </div>
      <Line>很遗憾，您已被淘汰!</Line>
    </>
  );
}

function RoundRestScoreBoard() {
  const { breakLefttime } = useHolder(MatchScoreboardProvider);
  return (
    <>
      <Title>轮间休息</Title>
      <BigCountDown seconds={breakLefttime ?? 0} />
      <Line>休息中，请等待下一轮开赛</Line>
    </>
  );
}

function WaitingForStartScoreBoard() {
  const { startLefttime } = useHolder(MatchDetailsProvider);
  const seconds = startLefttime ?? 0;
  return (
    <>
      <Title>开赛倒计时</Title>
      {seconds > ScoreBoardConfig.countdownByDays ? (
        <div className={styles.days}>
          <KtFigures fontWeight={800}>{Math.trunc(seconds / day)}</KtFigures>
          <Line>天</Line>
        </div>
      ) : (
        <BigCountDown seconds={seconds} />
      )}
      <EntryCount />
    </>
  );
}

/** What a player sees who has signed in. */
function SignUpScoreBoard() {
  const { roundStatus } = useHolder(MatchScoreboardProvider);
  if (roundStatus === RoundStatus.finished) return <WaitForRoundToEndScoreBoard />;
  if (roundStatus === RoundStatus.waiting || roundStatus === RoundStatus.seated)
    return <WaitForRoundToStartScoreBoard />;
  return (
    <div className={styles.main}>
      <RoundCountDown />
      <PlayerInfoLayout />
      <RoundInfo />
    </div>
  );
}

function WaitForRoundToEndScoreBoard() {
  const { roundLefttime, unfinishedTableNum } = useHolder(MatchScoreboardProvider);
  const seconds = roundLefttime ?? 0;
  return (
    <>
      {seconds <= day && ( // a round without a limit only ends with its tables
        <>
          <Title>本轮倒计时</Title>
          <BigCountDown seconds={seconds} />
        </>
      )}
      <div className={styles.line}>
        <Line>等待剩余</Line>
        <Tag>{unfinishedTableNum ?? 0}</Tag>
        <Line>桌完成比赛后，进行桌次编排</Line>
      </div>
    </>
  );
}

function WaitForRoundToStartScoreBoard() {
  const { startLefttime } = useHolder(MatchDetailsProvider);
  const { roundStatus, roundLefttime } = useHolder(MatchScoreboardProvider);
  return (
    <>
      <Title>开赛准备</Title>
      <BigCountDown seconds={(roundStatus === RoundStatus.seated ? roundLefttime : startLefttime) ?? 0} />
      <NextRoundHint />
    </>
  );
}

/** Offline, people are told where to go; online, how they stand. */
function NextRoundHint() {
  const { matchType, gameType, randomAssignSeatSwitch, signLefttime } = useHolder(MatchDetailsProvider);
  const { teammates, rankState, rank, currentRound, roundStatus } = useHolder(MatchScoreboardProvider);
  const { userId } = read(UserInfoProvider);
  const own = teammates?.findLast(({ uid }) => userId !== null && Number(uid) === userId);
  const isAssigned = randomAssignSeatSwitch !== 2 || (signLefttime ?? 0) <= 0;
  if (matchType === 2 && own && own.seatNum > 0 && isAssigned)
    return (
      <div className={styles.line}>
        <Line>已编排桌次，请到</Line>
        <Tag isRound>{seatName(DirectionType.getText(own.side), own.seatNum, gameType)}</Tag>
        <Line>入座</Line>
      </div>
    );
  if (matchType !== 1 || rankState !== TeamState.playing) return null;
  const isFirst = currentRound === 1 && roundStatus === RoundStatus.waiting;
  return (
    <Line>
      当前排名第<b>{rank ?? 0}</b>名，{isFirst ? '比赛即将开始' : '下一轮即将开始'}
    </Line>
  );
}

/** In a match of two rooms, players may look at how the other one goes. */
function RoomSwitch() {
  const { isFourPersonTeamMatch, matchStatus } = useHolder(MatchDetailsProvider);
  const { canEnterGame, isOpenRoom, setIsOpenRoom } = useHolder(MatchScoreboardProvider);
  if (!isFourPersonTeamMatch || matchStatus !== MatchStatus.playing || !canEnterGame) return null;
  const isOpen = isOpenRoom ?? true;
  return (
    <KtGestureDetector className={styles.room} label={isOpen ? '开室' : '闭室'} onTap={() => setIsOpenRoom(!isOpen)}>
      <img src={`assets/images/common/${isOpen ? 'open' : 'close'}_room.png`} alt="" width={34} height={16.67} />
    </KtGestureDetector>
  );
}

// What the views are made of

const Title = ({ children }: { children: ReactNode }) => (
  <KtText color="var(--gold)" fontSize="title" fontWeight={500}>
    {children}
  </KtText>
);

const Line = ({ children }: { children: ReactNode }) => (
  <KtText className={styles.words} color="var(--text-dim)" fontSize="small">
    {children}
  </KtText>
);

const Tag = ({ isRound = false, children }: { isRound?: boolean; children: ReactNode }) => (
  <KtText className={styles.tag} fontSize="small" bgColor="#333b42" borderRadius={isRound ? 100 : 3}>
    {children}
  </KtText>
);
