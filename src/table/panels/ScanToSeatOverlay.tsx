/*
 * Fills the screen of a seat device between rounds. The scoreboard tells who belongs at the seat
 * of this device, and from that follow the name, the code to scan and the advice. Above them
 * stands the countdown to the start or to the end of the round; beside them, whoever sat here
 * before is sent to their next seat. A player whose team has no opponent gets no code, only word
 * of the bye.
 */
import type { ReactNode } from 'react';
import { type Code, DirectionType, GameType, MatchStatus, RoundStatus } from '../../common/enums.ts';
import { KtEvent, MatchScoreBoardDetailsEvent } from '../../common/events.ts';
import { day } from '../../common/time.ts';
import type { PlayerInfo } from '../../models/scoreboard.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { ProLoginInfoProvider, UserLoginDeviceProvider, UserLoginDeviceStateProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { IdIcon } from '../../ui/display/icons.tsx';
import { KtCountDown } from '../../ui/display/KtCountDown.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { SeatName } from '../../ui/display/SeatName.tsx';
import { KtQRCode } from '../../ui/media/KtQRCode.tsx';
import { timeTiles } from './MatchCountDown.tsx';
import styles from './ScanToSeatOverlay.module.css';

type Options = { match: MatchDetailsProvider };

/** What a seat device shows while nobody plays at it: whose seat this is, and the code with which they take it. */
export function ScanToSeatOverlay({ match }: Options) {
  const { playerAt, isTeamAlone } = useHolder(match.scoreboard);
  // The seat comes from the device's own login, not from the match.
  const player = playerAt(read(ProLoginInfoProvider).seatId);
  // Both are needed: a lone team without a player for this seat is no bye here, and the code
  // stays.
  const hasBye = player !== undefined && isTeamAlone;
  return (
    <div className={styles.screen}>
      <MatchInfo match={match} />
      <div className={styles.blocks}>
        <PreviousRound match={match} />
        <CurrentRound match={match} player={player} hasBye={hasBye} />
      </div>
      {!hasBye && (
        <KtText fontSize={14} color="#808080">
          注意：请打开PemvoAPP，登陆您的账号，进行扫码！
        </KtText>
      )}
    </div>
  );
}

/** How far the match is, and how long that lasts. */
function MatchInfo({ match }: Options) {
  const { isGone, goneText, matchStatus, startLefttime } = useHolder(match);
  const { roundStatus, currentRound, roundLefttime } = useHolder(match.scoreboard);
  // The order matters: a match that is gone shows its own text, even if its status says it is
  // over.
  if (isGone) return <Title>{goneText}</Title>;
  if (matchStatus === MatchStatus.over) return <Title>比赛已结束</Title>;

  const isSeated = roundStatus === RoundStatus.seated;
  // Seated players wait as well, but for the round after the current one, which is why the two are
  // kept apart below.
  const isWaiting = isSeated || roundStatus === RoundStatus.waiting;
  // With round 2 behind them, seated players read `第 3 轮`. Before the first round null counts as
  // 0: seated gives 1, and merely waiting gives 0, which leaves the number out.
  const round = (currentRound ?? 0) + Number(isSeated);
  const number = round > 0 ? `第 ${round} 轮` : '';
  // Before anybody is seated the time to the start of the match counts. Seated players and a
  // running round both use the time of the round. A missing value becomes 0.
  const seconds = (isWaiting && !isSeated ? startLefttime : roundLefttime) ?? 0;
  // Tested only for a running round; a start more than a day away is still counted down.
  if (!isWaiting && seconds > day) return null; // the round has no limit
  return (
    <div className={styles.match}>
      <Title>{isWaiting ? `等待 ${number && `${number} `}开赛` : `${number || '本轮'}倒计时`}</Title>
      <KtCountDown
        seconds={match.secondsLeft(seconds)}
        isPause={roundStatus === RoundStatus.paused || matchStatus === MatchStatus.paused}
        onChange={timeTiles(33.33, 26, { hours: true })}
        // A match that is late may stay at zero for long, and a hall has hundreds of these screens.
        onFinish={() => seconds > 0 && KtEvent.fire(new MatchScoreBoardDetailsEvent(match.matchId))}
      />
    </div>
  );
}

const Title = ({ children }: { children: ReactNode }) => (
  <KtText fontSize={30} color="var(--gold)">
    {children}
  </KtText>
);

/** Who sat here in the round before, and where they go now. Whoever stays needs no word. */
function PreviousRound({ match }: Options) {
  // The game type decides whether the team is shown, and how the seat is named.
  const { gameType } = useHolder(match);
  const { previous } = useHolder(UserLoginDeviceProvider);
  const { seatId } = read(ProLoginInfoProvider);
  const { sidReal, uid, name } = previous;
  // Taken off `DirectionType` and called bare, so neither may use `this`. They also run before the
  // null checks below, and so have to accept a missing seat.
  const { getSeatSide, getSeatNum } = DirectionType;
  // Side and number are compared one by one, so seat codes that differ in something else still
  // count as the same place.
  const isStaying = getSeatSide(sidReal) === getSeatSide(seatId) && getSeatNum(sidReal) === getSeatNum(seatId);
  // Nothing is drawn unless id, name and new seat are all known. Past this line `sidReal` is a
  // real seat.
  if (uid === null || name === null || sidReal === null || isStaying) return null;
  return (
    <div className={`${styles.block} ${styles.previous}`}>
      <Player gameType={gameType} {...previous} />
      <Seat seat={sidReal} gameType={gameType} advice="请前往对应方位!" />
    </div>
  );
}

/** The seat with its code, and whoever is to sit here. */
function CurrentRound({ match, player, hasBye }: Options & { player?: PlayerInfo; hasBye: boolean }) {
  const { matchId, gameType } = useHolder(match);
  // Read without a subscription of its own: `ScanToSeatOverlay` listens to the scoreboard and
  // draws this block again.
  const { teamId, teamName } = match.scoreboard;
  // Decides the advice only after the bye: a bye comes first, then a login under way, then the
  // call to scan.
  const { loginState } = useHolder(UserLoginDeviceStateProvider);
  const { seatId, deviceId } = read(ProLoginInfoProvider);
  // This object becomes the text of the QR code as JSON, so the short keys are part of what a
  // scanner reads. User, device and seat have fallbacks, as the code is drawn even while one of
  // them is missing; `matchId` and `gameType` go in as they are.
  const code = {
    u: read(UserInfoProvider).userId ?? 0,
    m: matchId,
    d: deviceId ?? '',
    s: seatId ?? 0,
    t: gameType,
    etype: '6',
  };
  // The team follows the spread of `player` and so wins over whatever team the player's own data
  // names. The previous player, in contrast, keeps the team stored with them.
  return (
    <div className={styles.block}>
      {player && <Player gameType={gameType} {...player} teamId={teamId} teamName={teamName} />}
      <Seat seat={seatId} gameType={gameType} advice={hasBye ? '本轮轮空' : loginState ? '登录中...' : '请扫码入座!'}>
        {!hasBye && <KtQRCode text={JSON.stringify(code)} size={128} padding={8.67} borderRadius={6.67} />}
      </Seat>
    </div>
  );
}

/**
 * All may be null, since `previous` is spread in as it is stored.
 */
type PlayerOptions = {
  gameType: number | null;
  teamId: number | null;
  teamName: string | null;
  uid: string | null;
  icon: string | null;
  name: string | null;
};

/**
 * The team is shown only for the game types that `isMulti` accepts. There a missing number reads
 * `0 队` and a missing name `--`.
 */
function Player({ gameType, teamId, teamName, uid, icon, name }: PlayerOptions) {
  return (
    <div className={styles.half}>
      {GameType.isMulti(gameType) && (
        <div className={styles.team}>
          <KtText fontSize={18}>{teamId ?? 0} 队</KtText>
          <KtText fontSize={11.33} color="var(--text-dim)">
            {teamName ?? '--'}
          </KtText>
        </div>
      )}
      <KtImage src={icon} avatarMode width={60} height={60} borderWidth={1} borderColor="var(--text-off)" />
      <KtText fontSize={14} color="var(--text)" className={styles.name}>
        {name}
      </KtText>
      <KtText fontSize={12.67} color="var(--text-dim)" className={styles.id}>
        <IdIcon size={14} color="var(--text-off)" />
        {uid}
      </KtText>
    </div>
  );
}

/**
 * The children, here the QR code, stand between the name of the seat and the advice.
 */
type SeatOptions = { seat: Code; gameType: Code; advice: string; children?: ReactNode };

const Seat = ({ seat, gameType, advice, children }: SeatOptions) => (
  <div className={styles.half}>
    <KtText fontSize={12.67} color="var(--text-soft)">
      您当前的座位为
    </KtText>
    <KtText fontSize={15.33} fontWeight={500} color="#000" className={styles.seat}>
      <SeatName seat={seat} gameType={gameType} />
    </KtText>
    {children}
    <KtText fontSize={18.67} color="#2e985f">
      {advice}
    </KtText>
  </div>
);
