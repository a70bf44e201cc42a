import { memo } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { DirectionType, GameType, seatName } from '../../common/enums.ts';
import {
  CallRefereeEvent,
  KtEvent,
  ModifyLevelUpsEvent,
  PauseMatchEvent,
  ResumeMatchEvent,
} from '../../common/events.ts';
import { roundNumber } from '../../common/format.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchLiveTableData } from '../../models/live_tables.ts';
import { toPlayerInfo } from '../../models/scoreboard.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { MatchDetailsProvider, MatchScoreboardProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtFigures } from '../../ui/display/KtFigures.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { SeatBadge } from '../shared/SeatBadge.tsx';
import { AbnormalEvent } from './abnormal_events.ts';
import { announce } from './announce.ts';
import styles from './BattleListItem.module.css';
import { ModifyLevelUpsDialog } from './ModifyLevelUpsDialog.tsx';

type Options = {
  item: MatchLiveTableData;
  /** From 0; -1 in the list of the round that is played. */
  roundIndex: number;
  matchId: number;
  /** Which list of events shows it, if one does. */
  fromType?: AbnormalEvent;
  /** The room of the list; without one, the table's id tells. */
  isOpen?: boolean | null;
};

/** A table as it stands, and what a referee can do there. */
export const BattleListItem = memo(function BattleListItem(options: Options) {
  const { item, roundIndex, matchId, fromType, isOpen = null } = options;
  const gameType = useHolderValue(MatchDetailsProvider, (match) => match.gameType);
  const tableId = item.tableid ?? 0;
  const hasRooms = isOpen !== null || GameType.isTeamOfFour(gameType);
  const table: Table = {
    ...{ item, roundIndex, matchId, fromType, tableId, gameType },
    room: hasRooms ? (isOpen ?? DirectionType.isOpenRoom(tableId)) : null,
    isFinished: isFinished(item, gameType),
  };
  const isOverdue = fromType === AbnormalEvent.timeOut;
  const tag = fromType && table.room !== null && <RoomTag isOpen={table.room} />;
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
        {!isOverdue && tag && <div className={styles.corner}>{tag}</div>}
        <Marker {...table} />
      </div>
      <Buttons {...table} />
    </article>
  );
});

type Table = Pick<Options, 'item' | 'roundIndex' | 'matchId' | 'fromType'> & {
  tableId: number;
  gameType: number | null;
  /** Whether it is the open one; null without rooms. */
  room: boolean | null;
  isFinished: boolean;
};

/** Where all tables play the same cards, a match of so few deals is over with its last one. */
const isFinished = ({ state, result }: MatchLiveTableData, gameType: number | null) =>
  state === null || state === 9 || (state === 7 && GameType.isDuplicate(gameType)) || Boolean(result);

function TeamInfo({ table: { room, gameType }, team }: { table: Table; team: MatchLiveTableData['team'] }) {
  const players = (team?.groups ?? []).map(toPlayerInfo);
  const first = room === false ? 2 : 0; // the other two of a team of four play in the other room
  return (
    <div className={styles.team}>
      <KtText fontSize="tiny" color="var(--text-dim)" textAlign="center">
        {team?.team_name ?? '--'}
      </KtText>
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
                <KtText fontSize="tiny" color="var(--text-dim)" textAlign="center">
                  {player.name}
                </KtText>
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
  const [state, color] =
    item.state === 8
      ? ['暂停中', '#cc6733']
      : isFinished
        ? ['已结束', '#4d4d4d']
        : isBye
          ? ['轮空', '#4d4d4d']
          : ['比赛中', '#2e985f'];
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
      {roundIndex === -1 && (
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

const RoomTag = ({ isOpen }: { isOpen: boolean }) => (
  <KtText className={isOpen ? styles.openRoom : styles.closedRoom} fontSize="small" fontWeight={500}>
    {isOpen ? '开室' : '闭室'}
  </KtText>
);

/** Lies over the table that somebody calls from, or whose score is disputed. */
function Marker(table: Table) {
  const settle = useSettlement(table);
  const { fromType, tableId, item } = table;
  if (!item.is_call) return null;
  if (fromType === AbnormalEvent.objection && item.state === 12)
    return (
      <KtGestureDetector className={styles.marker} onTap={settle}>
        <KtText fontSize="text" color="var(--gold)">
          成绩有异议
        </KtText>
      </KtGestureDetector>
    );
  if (fromType !== AbnormalEvent.refereeCall || item.state === 12) return null;
  return (
    <div className={styles.marker}>
      <KtText fontSize="text" color="var(--gold)">
        呼叫裁判中...
      </KtText>
      <KtGestureDetector
        className={styles.close}
        label="关闭"
        onTap={() => KtEvent.fire(new CallRefereeEvent(tableId))}
      >
        <img src="assets/images/common/icon_close.png" alt="" />
      </KtGestureDetector>
    </div>
  );
}

function Buttons(table: Table) {
  const { item, roundIndex, fromType, gameType, tableId, isFinished } = table;
  const settle = useSettlement(table);
  const correct = useCorrection(table);
  const isMatchOver = useHolderValue(MatchScoreboardProvider, ({ matchStatus }) => matchStatus === 6);
  const isOtherRound = useHolderValue(
    MatchScoreboardProvider,
    ({ currentRound }) => roundIndex !== -1 && roundIndex + 1 !== currentRound,
  );
  const mayCorrect = !GameType.isDuplicate(gameType) && (isMatchOver || isOtherRound || Boolean(item.result));
  const mayPause = roundIndex === -1 && !isFinished;

  const pause =
    item.state === 8 ? (
      <Action
        text="恢复比赛"
        textColor="#20d473"
        borderColor="#2e985f"
        onTap={() => KtEvent.fire(new ResumeMatchEvent(tableId))}
      />
    ) : (
      <Action text="暂停比赛" onTap={() => KtEvent.fire(new PauseMatchEvent(tableId))} />
    );
  if (fromType === AbnormalEvent.refereeCall) return !isFinished && <div className={styles.oneButton}>{pause}</div>;
  return (
    <div className={mayCorrect && mayPause ? styles.threeButtons : styles.buttons}>
      {mayCorrect && <Action text="修改成绩" onTap={correct} />}
      <Action text="结算" onTap={settle} />
      {mayPause && pause}
    </div>
  );
}

type ActionOptions = { text: string; textColor?: string; borderColor?: string; onTap: () => void };

const Action = ({ textColor = 'var(--gold)', ...options }: ActionOptions) => (
  <KtButton {...options} textColor={textColor} height={32} bgColor="transparent" borderWidth={0.67} />
);

/** Opens what was played at the table. */
function useSettlement({ item, roundIndex, matchId, fromType, tableId, room }: Table) {
  const view = useView();
  const members = [item.team, item.vs_team].flatMap((team) =>
    (team?.groups ?? []).map(({ uid }) => ({ teamId: team?.teamid ?? 0, uid: uid ?? '' })),
  );
  return () =>
    void KtRouter.goJudgeSettlementPage(view, {
      isFromObjectedList: fromType === AbnormalEvent.objection,
      isOpen: room,
      matchId,
      members,
      round: roundIndex === -1 ? (item.round ?? 0) - 1 : roundIndex,
      tableId,
    });
}

/** The levels that one side of the table has risen. */
function useCorrection({ item, roundIndex, matchId, tableId }: Table) {
  const view = useView();
  const request = useUserRequest();
  const round = roundIndex === -1 ? (item.round ?? 0) : roundIndex + 1;
  const teamOn = (side: DirectionType) =>
    [item.team, item.vs_team].find((team) =>
      team?.groups?.some(({ sid_real }) => DirectionType.getSeatSide(sid_real) === side),
    )?.teamid ?? 0;
  return () =>
    ModifyLevelUpsDialog.show(view, (position, levelUps) => {
      const teamId = teamOn(position === 1 ? DirectionType.east : DirectionType.north);
      void request(async () => {
        await HttpApi.changeLevelUpsByReferee({ matchId, teamId, tableId, round, position, levelUps });
        announce(new ModifyLevelUpsEvent(round));
      });
    });
}
