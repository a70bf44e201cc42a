/*
 * Draws one table as a card: a team on each side, the state and score between them, and the
 * referee's buttons below. The card first works out what its parts have in common, such as the
 * game type, the room and whether play has ended, and passes it on as one Table object, so all
 * parts judge the table alike. In a list of abnormal events it also shows the room and what is
 * wrong.
 */
import { memo } from 'react';
import { DirectionType, GameType, seatName, TableState } from '../../common/enums.ts';
import { roundNumber } from '../../common/format.ts';
import { KtTimeUtil } from '../../common/time.ts';
import { hasEnded, type MatchLiveTableData } from '../../models/live_tables.ts';
import { toPlayerInfo } from '../../models/scoreboard.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtFigures } from '../../ui/display/KtFigures.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtName, KtText } from '../../ui/display/KtText.tsx';
import { SeatBadge } from '../shared/matches/SeatBadge.tsx';
import { AbnormalEvent } from './abnormal_events.ts';
import styles from './BattleListItem.module.css';
import { roundInPlay, type Table, TableButtons, TableMarker } from './table_actions.tsx';

type Options = Pick<Table, 'item' | 'roundIndex' | 'match' | 'fromType'> & {
  /** The room of the list; without one, the table's id tells. */
  isOpen?: boolean | null;
};

/** A table as it stands, and what a referee can do there. */
export const BattleListItem = memo(function BattleListItem(options: Options) {
  const { item, roundIndex, match, fromType, isOpen = null } = options;
  // Picks out the game type alone, so other changes of the match don't draw every card of a long
  // list again. The memo around the component serves the same end for its props.
  const gameType = useHolderValue(match, (known) => known.gameType);
  const tableId = item.tableid ?? 0;
  const hasRooms = isOpen !== null || GameType.isTeamOfFour(gameType);
  // The room ends up as true, false, or null where there are no rooms. A false from the list is
  // kept, as ?? passes over null and undefined only; without a word from the list, a team-of-four
  // table is judged by its id.
  const table: Table = {
    ...{ item, roundIndex, match, fromType, tableId, gameType },
    isOpen: hasRooms ? (isOpen ?? DirectionType.isOpenRoom(tableId)) : null,
    isFinished: hasEnded(item, gameType),
  };
  const isOverdue = fromType === AbnormalEvent.timeOut;
  // Made once and placed in one of two spots: beside the time for an overdue table, beside the
  // marker for other events. Outside the event lists there is no tag.
  const tag = fromType && table.isOpen !== null && <RoomTag isOpen={table.isOpen} />;
  return (
    <article className={styles.card}>
      {isOverdue && (
        <div className={styles.overdue}>
          <KtText fontSize="small" color="var(--text-dim)">
            距上次提交成绩：<em>{KtTimeUtil.formatDuration(item.timeout_diff ?? 0)}</em>
          </KtText>
          {tag}
        </div>
      )}
      <div className={styles.main}>
        <TeamInfo table={table} team={item.team} />
        <TableInfo {...table} />
        <TeamInfo table={table} team={item.vs_team} />
      </div>
      {fromType && !isOverdue && (
        <div className={styles.event}>
          {tag}
          <TableMarker {...table} />
        </div>
      )}
      <TableButtons {...table} />
    </article>
  );
});

function TeamInfo({ table: { isOpen, gameType }, team }: { table: Table; team: MatchLiveTableData['team'] }) {
  const players = (team?.groups ?? []).map(toPlayerInfo);
  // Compared with false on purpose: null means no rooms and takes the first two players, just as
  // the open room does. The closed room takes players[2] and players[3].
  const first = isOpen === false ? 2 : 0; // the other two of a team of four play in the other room
  // Two places are drawn even if the team is missing or has fewer players; the ones without a
  // player stay empty.
  return (
    <div className={styles.team}>
      <KtName fontSize="small" color="var(--text-dim)" textAlign="center">
        {team?.team_name}
      </KtName>
      <div className={styles.players}>
        {[players[first], players[first + 1]].map((player, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two places, and whoever sits there
          <div key={place} className={styles.player}>
            {player && (
              <>
                <KtImage src={player.icon} avatarMode width={38} height={38} borderWidth={0.67} borderColor="#63758c" />
                <SeatBadge side={player.side} isFitting className={styles.seat}>
                  {seatName(DirectionType.getText(player.side), player.seatNum, gameType)}
                </SeatBadge>
                <KtName fontSize={11} color="var(--text-soft)" textAlign="center">
                  {player.name}
                </KtName>
              </>
            )}
          </div>
        ))}
      </div>
    </div>
  );
}

function TableInfo({ item, roundIndex, tableId, gameType, isFinished }: Table) {
  const { team, vs_team, round, hand } = item;
  const scores = [team?.lvups ?? 0, vs_team?.lvups ?? 0];
  const isBye = !team || !vs_team;
  // The order decides: paused goes before ended, and ended before a bye. A bye that has ended thus
  // reads 已结束, while its score stays "-- : --", because that depends on the missing team alone.
  const [state, color] =
    item.state === TableState.paused
      ? ['暂停中', '#cc6733']
      : isFinished
        ? ['已结束', 'var(--text-off)']
        : isBye
          ? ['轮空', 'var(--text-off)']
          : ['比赛中', '#2e985f'];
  // From three digits on the score is set smaller: 98 : 99 is drawn at 26, 98 : 104 at 20. Round
  // and deal appear only where roundIndex equals roundInPlay, and the four-person individual match
  // shows the deal without a round.
  return (
    <div className={styles.table}>
      <KtText fontSize="small" color={color}>
        {state}
      </KtText>
      <KtFigures color="#fff" fontSize={Math.max(...scores) >= 100 ? 20 : 26} fontWeight={700}>
        {isBye ? '-- : --' : scores.join(' : ')}
      </KtFigures>
      <KtText fontSize="small" color="var(--text-dim)">
        {DirectionType.getSeatNum(tableId)}号桌
      </KtText>
      {roundIndex === roundInPlay && (
        <KtText fontSize="tiny" color="var(--text-dim)" className={styles.deal}>
          {gameType !== GameType.fourPersonIndividual && (
            <>
              第<b>{roundNumber(round ?? 0)}</b>轮{' '}
            </>
          )}
          第<b>{hand ?? 0}</b>副
        </KtText>
      )}
    </div>
  );
}

/**
 * Takes a plain boolean; the caller has already sorted out tables without rooms.
 */
const RoomTag = ({ isOpen }: { isOpen: boolean }) => (
  <KtText className={isOpen ? styles.openRoom : styles.closedRoom} fontSize="small" fontWeight={500}>
    {isOpen ? '开室' : '闭室'}
  </KtText>
);
