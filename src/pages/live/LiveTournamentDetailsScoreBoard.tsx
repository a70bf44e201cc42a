/*
 * Draws the score board of one tournament from a match holder and the score board nested in it. An
 * ordered chain of conditions hands over to a single view; the view for players then chooses again
 * between a round about to start, a round that others are still finishing, and a round in play.
 * The views take nothing but the match and read its fields while rendering. They set up no
 * subscription here themselves, so they depend on the two useHolder calls in the exported
 * component to be drawn again. The room switch is the one part that writes back, through a setter
 * of the score board.
 */
import type { ReactNode } from 'react';
import { MatchMode, MatchStatus, MatchType, RoundStatus, TeamState } from '../../common/enums.ts';
import { day, ScoreBoardConfig } from '../../common/time.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtFigures } from '../../ui/display/KtFigures.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { SeatName } from '../../ui/display/SeatName.tsx';
import { EntryCount } from '../shared/matches/EntryCount.tsx';
import styles from './LiveTournamentDetailsScoreBoard.module.css';
import { BigCountDown, PlayerInfoLayout, RoundCountDown, RoundInfo } from './score_board_parts.tsx';

type Options = { match: MatchDetailsProvider };

/** Where the match and the user's own team stand, at a glance. Its parts are drawn anew with it. */
export function LiveTournamentDetailsScoreBoard({ match }: Options) {
  useHolder(match);
  const { canEnterGame } = useHolder(match.scoreboard);
  // Only null counts as untold. With false the board is still drawn: such a user gets a headline,
  // a countdown or the elimination view, but neither the player's board nor the room switch.
  if (canEnterGame === null) return null; // nothing has been told yet
  return (
    <>
      <Status match={match} />
      <RoomSwitch match={match} />
    </>
  );
}

/** The first that holds decides. So a pause stops the clock of those who play, and only tells it to all others. */
function Status({ match }: Options) {
  const { matchStatus, matchMode } = match;
  const { rankState, roundStatus, canEnterGame, tableId } = match.scoreboard;
  const isPaused = matchStatus === MatchStatus.paused;
  // An unknown status counts as announced for this test alone. The comparisons with matchStatus
  // around it see the bare null and don't match, so a match without a status is handled as one
  // that hasn't begun.
  const isWaiting = MatchStatus.isWaiting(matchStatus ?? MatchStatus.announced);
  if (matchStatus === MatchStatus.over) return <Headline color="#cdcdcd">比赛结束</Headline>;
  if (rankState === TeamState.eliminated) return <EliminatedScoreBoard match={match} />;
  // Resting matters only while the match is playing. If it is paused during a rest, this line is
  // passed over, and a player with a table reaches the player's board below instead of the break
  // countdown.
  if (matchStatus === MatchStatus.playing && roundStatus === RoundStatus.resting)
    return <RoundRestScoreBoard match={match} />;
  // Stops every waiting match that doesn't start by time, also for those who could enter. From
  // here on a waiting match is one with a start time, which is what the countdown further down
  // relies on.
  if (isWaiting && matchMode !== MatchMode.startByTime) return <Headline>比赛暂未开始</Headline>;
  // During a pause only a player with a table keeps the board. For example canEnterGame true,
  // paused and no tableId falls through to the last line and reads 比赛暂停, while the same player in
  // a running match gets the board even without a table.
  if (canEnterGame && (tableId || !isPaused)) return <SignUpScoreBoard match={match} />;
  if (isWaiting) return <WaitingForStartScoreBoard match={match} />;
  return <Headline>{isPaused ? '比赛暂停' : '比赛进行中'}</Headline>;
}

const Headline = ({ color = 'var(--gold)', children }: { color?: string; children: ReactNode }) => (
  <KtText color={color} fontSize={33.33} fontWeight={600}>
    {children}
  </KtText>
);

function EliminatedScoreBoard({ match }: Options) {
  const { rank } = match.scoreboard;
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

function RoundRestScoreBoard({ match }: Options) {
  const { breakLefttime } = match.scoreboard;
  return (
    <>
      <Title>轮间休息</Title>
      <BigCountDown match={match} seconds={breakLefttime ?? 0} />
      <Line>休息中，请等待下一轮开赛</Line>
    </>
  );
}

function WaitingForStartScoreBoard({ match }: Options) {
  const { startLefttime } = match;
  // Above the configured limit only whole days are shown, cut and not rounded, so two and a half
  // days read as 2. At the limit or below it the clock takes over. An unknown time counts as 0.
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
        <BigCountDown match={match} seconds={seconds} />
      )}
      <EntryCount match={match} />
    </>
  );
}

/** What a player sees who has signed in. */
function SignUpScoreBoard({ match }: Options) {
  const { matchType } = match;
  const { roundStatus, tableId, ownSeat, hasBye } = match.scoreboard;
  // Has to be asked before the table. A team may have no tableId while its round is still waiting,
  // and with the two checks swapped it would be told to wait for other tables to finish.
  if (RoundStatus.isWaiting(roundStatus)) return <WaitForRoundToStartScoreBoard match={match} />;
  // A team that came after its beginning has no table in this round.
  if (roundStatus === RoundStatus.finished || !tableId) return <WaitForRoundToEndScoreBoard match={match} />;
  // Decides what takes the large place at the top. With a bye, or offline with a seat number above
  // 0, that is the seat, and the round's countdown moves below the players. Otherwise, as in an
  // online match without a bye or offline with ownSeat 0, the countdown itself stands on top and
  // isn't repeated below.
  const hasSeat = hasBye || (matchType === MatchType.offline && ownSeat > 0);
  return (
    <div className={styles.main}>
      {hasSeat ? <Seat match={match} /> : <RoundCountDown match={match} />}
      <PlayerInfoLayout match={match} />
      <div>
        {hasSeat && <RoundCountDown match={match} />}
        <RoundInfo match={match} />
      </div>
    </div>
  );
}

function WaitForRoundToEndScoreBoard({ match }: Options) {
  const { roundLefttime, unfinishedTableNum, hasBye } = match.scoreboard;
  const seconds = roundLefttime ?? 0;
  // Exactly one day left still shows the clock; one second more hides it together with its title,
  // though the title for a bye stays. A null time has become 0 by now, so it counts as having a
  // clock.
  const hasClock = seconds <= day; // a round without a limit only ends with its tables
  return (
    <>
      {(hasBye || hasClock) && <Title>{hasBye ? '本轮轮空,请等待' : '本轮倒计时'}</Title>}
      {hasClock && <BigCountDown match={match} seconds={seconds} />}
      <div className={styles.line}>
        <Line>等待剩余</Line>
        <Tag>{unfinishedTableNum ?? 0}</Tag>
        <Line>桌完成比赛后，进行桌次编排</Line>
      </div>
    </>
  );
}

function WaitForRoundToStartScoreBoard({ match }: Options) {
  const { matchType, startLefttime } = match;
  const { nextSeat, hasBye, roundStatus, roundLefttime } = match.scoreboard;
  // Once the round is seated its own remaining time counts; before that it is the time left until
  // the match starts. Whichever is chosen, null becomes 0.
  const seconds = (roundStatus === RoundStatus.seated ? roundLefttime : startLefttime) ?? 0;
  // With somewhere to go, the clock shrinks to 20 and moves beside the title, leaving the room to
  // the seat. Without a nextSeat even an offline player gets the large clock below, and the line
  // about the ranking is added for online matches only.
  if (nextSeat && (hasBye || matchType === MatchType.offline))
    return (
      <>
        <div className={styles.line}>
          <Title>开赛准备</Title>
          <BigCountDown match={match} seconds={seconds} fontSize={20} />
        </div>
        <Goal match={match} />
      </>
    );
  return (
    <>
      <Title>开赛准备</Title>
      <BigCountDown match={match} seconds={seconds} />
      {matchType === MatchType.online && <Prospect match={match} />}
    </>
  );
}

/** Where to go. A team without opponents needn't go anywhere. */
function Goal({ match }: Options) {
  const { hasBye } = match.scoreboard;
  return (
    <>
      {!hasBye && <Line>已编排桌次，请到</Line>}
      <Seat match={match} />
      <Line>{hasBye ? '请等待' : '入座'}</Line>
    </>
  );
}

/** The largest thing on the board: people read it as they pass, a step away. */
const Seat = ({ match: { gameType, scoreboard } }: Options) => (
  <div className={styles.seat}>
    {scoreboard.hasBye ? '本轮轮空' : <SeatName seat={scoreboard.ownSeat} gameType={gameType} />}
  </div>
);

function Prospect({ match }: Options) {
  const { rankState, rank, currentRound, roundStatus } = match.scoreboard;
  // Any other state, an unknown one included, leaves out the whole line, so a rank is named only
  // to a team still in play.
  if (rankState !== TeamState.playing) return null;
  const isFirst = currentRound === 1 && roundStatus === RoundStatus.waiting;
  return (
    <Line>
      当前排名第<b>{rank ?? 0}</b>名，{isFirst ? '比赛即将开始' : '下一轮即将开始'}
    </Line>
  );
}

/** In a match of two rooms, players may look at how the other one goes. */
function RoomSwitch({ match }: Options) {
  const { isFourPersonTeamMatch, matchStatus } = match;
  const { canEnterGame, isOpenRoom, setIsOpenRoom } = match.scoreboard;
  if (!isFourPersonTeamMatch || matchStatus !== MatchStatus.playing || !canEnterGame) return null;
  // Null means that no room has been chosen yet and counts as the open one. The first tap
  // therefore sets false, which is the closed room, and the next one true.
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
  <KtText className={styles.words} color="var(--text-soft)" fontSize="small">
    {children}
  </KtText>
);

const Tag = ({ isRound = false, children }: { isRound?: boolean; children: ReactNode }) => (
  <KtText className={styles.tag} fontSize="small" bgColor="#333b42" borderRadius={isRound ? 100 : 3}>
    {children}
  </KtText>
);
