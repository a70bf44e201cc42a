/*
 * Draws the parts of a match's score board: the count-downs, the line about round and deal, and
 * the two teams with their table between them. The parts get the `MatchDetailsProvider` handed
 * down and read `match.scoreboard` while rendering, so they keep no state of their own. A
 * count-down that ends fires an event through `reload`, which asks for fresh details of this
 * match. `TableInfo`, `Bye` and `PlayerPair` take plain values instead of the score board, so that
 * the round history can use them with its own data.
 */
import { DirectionType, GameType, MatchStatus, MatchType, RoundStatus } from '../../common/enums.ts';
import { KtEvent, MatchScoreBoardDetailsEvent } from '../../common/events.ts';
import { day } from '../../common/time.ts';
import type { PlayerInfo } from '../../models/scoreboard.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtCountDown } from '../../ui/display/KtCountDown.tsx';
import { KtFigures } from '../../ui/display/KtFigures.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtName, KtText } from '../../ui/display/KtText.tsx';
import { SeatBadge } from '../shared/matches/SeatBadge.tsx';
import styles from './score_board_parts.module.css';

type Options = { match: MatchDetailsProvider };

// Count-downs

/** Something has begun or ended: what comes next shouldn't wait for the next poll. */
export const reload = ({ matchId }: MatchDetailsProvider) => KtEvent.fire(new MatchScoreBoardDetailsEvent(matchId));

/**
 * `match.secondsLeft` converts the given seconds before the count-down gets them, and a paused
 * match halts it. The text is drawn through `onChange`, so the caller chooses no more than the
 * size of the figures.
 */
export const BigCountDown = ({
  match,
  seconds,
  fontSize = 36.67,
}: Options & { seconds: number; fontSize?: number }) => (
  <KtCountDown
    seconds={match.secondsLeft(seconds)}
    isPause={match.matchStatus === MatchStatus.paused}
    format="HH : mm : ss"
    onChange={(text) => (
      <div className={styles.time}>
        <KtFigures fontSize={fontSize}>{text}</KtFigures>
      </div>
    )}
    onFinish={() => reload(match)}
  />
);

// The full board: the round's time, both teams at their table, the deal that is played

export function RoundCountDown({ match }: Options) {
  const { matchStatus } = match;
  const { roundLefttime } = match.scoreboard;
  const seconds = roundLefttime ?? 0;
  // Exactly one day still counts down; just a longer time is taken as no limit. A missing time has
  // become 0 above and therefore doesn't end here.
  if (seconds > day) return <i />; // the round has no limit
  return (
    <div className={styles.centred}>
      <KtText fontSize="small">本轮倒计时:</KtText>
      <KtCountDown
        seconds={match.secondsLeft(seconds)}
        isPause={matchStatus === MatchStatus.paused}
        onChange={smallFigures}
        onFinish={() => reload(match)}
      />
    </div>
  );
}

/**
 * Being defined outside the component, it stays the same function from one rendering to the next.
 */
const smallFigures = (text: string) => <KtFigures fontSize={20}>{text}</KtFigures>;

export function RoundInfo({ match }: Options) {
  const { gameType, matchStatus } = match;
  const { currentRound, currentGame, roundStatus } = match.scoreboard;
  // A match of four individuals leaves the round out. Elsewhere the line reads, for round 2 and
  // deal 5, "第 2 轮 第 5 副牌", and missing numbers show as 0.
  const round = gameType === GameType.fourPersonIndividual ? '' : `第 ${currentRound ?? 0} 轮 `;
  // Either the round or the whole match can be paused, and a pause wins over "进行中...". In any
  // other state than playing the second line stays empty.
  const isPaused = roundStatus === RoundStatus.paused || matchStatus === MatchStatus.paused;
  return (
    <div className={styles.centred}>
      <KtText color="var(--text-soft)" fontSize="small">{`${round}第 ${currentGame ?? 0} 副牌`}</KtText>
      <KtText fontSize="small">{isPaused ? '暂停' : roundStatus === RoundStatus.playing && '进行中...'}</KtText>
    </div>
  );
}

export const PlayerInfoLayout = ({ match }: Options) => (
  <div className={styles.players}>
    <LeftTeamInfoLayout match={match} />
    <TableInfoLayout match={match} />
    <RightTeamInfoLayout match={match} />
  </div>
);

function LeftTeamInfoLayout({ match }: Options) {
  const { teamId, teamName, teammates } = match.scoreboard;
  return <TeamInfo match={match} id={teamId} name={teamName} players={teammates} badge="bg_left_team" />;
}

function RightTeamInfoLayout({ match }: Options) {
  const { isEmptyTable, hasBye, vsTeamId, vsTeamName, vsTeammates } = match.scoreboard;
  // As long as it isn't known whether the table is empty, it counts as empty, so no opponent with
  // blank names flashes up. The sign for a bye needs `hasBye` as well; without it the place is
  // kept but empty.
  if (isEmptyTable ?? true) return <div className={styles.team}>{hasBye && <Bye />}</div>;
  return <TeamInfo match={match} id={vsTeamId} name={vsTeamName} players={vsTeammates} badge="bg_right_team" />;
}

/**
 * `badge` is the bare name of an image, to which `TeamId` adds the folder and the ending.
 */
type Team = Options & { id: number | null; name: string | null; players: PlayerInfo[] | null; badge: string };

/** Of a team of four, the pair in the room that is looked at. */
function TeamInfo({ match, id, name, players, badge }: Team) {
  const { gameType, isFourPersonTeamMatch } = match;
  const { isOpenRoom } = match.scoreboard;
  // Players 0 and 1 sit in the open room, 2 and 3 in the closed one. Just an explicit false
  // selects the second pair: an unknown room counts as open, as it does for the score in
  // `TableInfoLayout`. The two must agree, or the players of one room would stand beside the score
  // of the other.
  const first = isFourPersonTeamMatch && isOpenRoom === false ? 2 : 0;
  // Without `isMulti` the players stand alone, and neither the number nor the name of a team is
  // drawn.
  const isMulti = GameType.isMulti(gameType);
  return (
    <div className={`${styles.team} ${isMulti ? '' : styles.nameless}`}>
      <PlayerPair match={match} players={[players?.[first], players?.[first + 1]]} />
      {isMulti && (
        <>
          <TeamId id={id} background={badge} />
          <TeamName name={name} />
        </>
      )}
    </div>
  );
}

function TableInfoLayout({ match }: Options) {
  const { matchType, gameType, isFourPersonTeamMatch } = match;
  const scores = match.scoreboard;
  const { isOpenRoom, roundStatus, tableId } = scores;
  // In these cases no score is shown: "VS" moves from the small title into the large place of the
  // score.
  const isOnlyVs =
    matchType === MatchType.online || roundStatus === RoundStatus.seated || gameType === GameType.fourPersonIndividual;
  // A team of four has level-ups for each room, and both numbers must come from the same one.
  // Other teams have a single pair. Missing numbers become 0 below, so the score reads "0 : 0"
  // before anything is known.
  const [own, vs] = !isFourPersonTeamMatch
    ? [scores.lvups, scores.vsLvups]
    : (isOpenRoom ?? true)
      ? [scores.openRoomLvups, scores.vsOpenRoomLvups]
      : [scores.closeRoomLvups, scores.vsCloseRoomLvups];
  return (
    <TableInfo
      title={isOnlyVs ? undefined : 'VS'}
      score={isOnlyVs ? 'VS' : `${own ?? 0} : ${vs ?? 0}`}
      table={tableId}
    />
  );
}

// What the round history shows, too

type Table = { title?: string; score: string; table: number | null };

/** What stands between two teams. */
export const TableInfo = ({ title, score, table }: Table) => (
  <div className={styles.table}>
    {title && (
      <KtText color="var(--text-soft)" fontSize="tiny">
        {title}
      </KtText>
    )}
    <KtFigures color="#fff" fontSize={25} fontWeight={700}>
      {score}
    </KtFigures>
    <KtText color="var(--text-soft)" fontSize="small">
      {table ?? 0}号桌
    </KtText>
  </div>
);

/** A team without an opponent. */
export const Bye = () => (
  <div className={styles.bye}>
    <KtImage src="assets/images/main/live_tournament/img_empty.png" width={46.67} height={46.67} />
    <KtText color="var(--text-dim)" fontSize="small">
      轮空
    </KtText>
  </div>
);

/**
 * Each place gets its own element even if nobody sits there, so that a lone second player doesn't
 * slide into the first place.
 */
export const PlayerPair = ({ match, players }: Options & { players: (PlayerInfo | undefined)[] }) => (
  <div className={styles.pair}>
    {players.map((player, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: two places, and whoever sits there
      <div key={place}>{player && <PlayerAvatar match={match} {...player} />}</div>
    ))}
  </div>
);

/** Offline, everybody's side at the table is shown, and for the user the whole seat. */
function PlayerAvatar({ match: { matchType, gameType }, uid, icon, name, side, sidReal }: Options & PlayerInfo) {
  // The fallbacks differ on purpose: with neither id known, -1 is compared with 0, and a stranger
  // isn't taken for the user. `Number` is needed because the strict comparison would fail for an
  // id that comes as a string.
  const isSelf = Number(uid ?? -1) === (read(UserInfoProvider).userId ?? 0);
  // Among four individuals the user, too, sees just the side. The white colour of the badge still
  // marks the user there.
  const isWholeSeat = isSelf && gameType !== GameType.fourPersonIndividual;
  return (
    <div className={styles.player}>
      <div className={matchType === MatchType.offline ? styles.seated : undefined}>
        <KtImage src={icon} avatarMode width={46.67} height={46.67} borderWidth={0.67} borderColor="#ffef69" />
        {matchType === MatchType.offline && (
          <SeatBadge side={side} isFitting className={styles.side} color={isSelf ? '#fff' : undefined}>
            {isWholeSeat ? DirectionType.getSeatName(sidReal, gameType) : DirectionType.getText(side)}
          </SeatBadge>
        )}
      </div>
      <KtName fontSize={11} fontWeight={300} textAlign="center">
        {name}
      </KtName>
    </div>
  );
}

const TeamId = ({ id, background }: { id: number | null; background: string }) => (
  <KtText
    className={styles.id}
    color="var(--text)"
    fontSize="small"
    fontWeight={500}
    textAlign="center"
    bgColor={`url(assets/images/main/live_tournament/details/${background}.png) center / 100% 100%`}
  >
    {id ?? 0}队
  </KtText>
);

const TeamName = ({ name }: { name: string | null }) => (
  <div className={styles.teamName}>
    <KtName color="var(--text-dim)" fontSize="tiny" textAlign="center">
      {name}
    </KtName>
  </div>
);
