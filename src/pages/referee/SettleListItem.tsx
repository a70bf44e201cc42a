/*
 * Shows one finished deal with its teams, their players and the places they took, and offers the
 * corrections that apply to it. The teams are worked out once from the game and passed to the
 * actions, so both work from the same result. For a disputed deal a referee can confirm the order
 * or change it, and both ways run through settle, which ties the question to the news of that
 * dispute. Where points count, the rate can be corrected without a dispute. After a successful
 * correction an event is announced, on which the list can load again.
 */
import { placeNames } from '../../cards/places.ts';
import { DirectionType, GameType } from '../../common/enums.ts';
import { ChangePointRateEvent, ModifyGradesEvent } from '../../common/events.ts';
import { roundNumber } from '../../common/format.ts';
import type { TableGame } from '../../models/live_tables.ts';
import type { SettlementParam } from '../../navigation/routes.ts';
import type { Entry } from '../../navigation/stack.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { openQuestion } from '../../ui/dialogs/openQuestion.ts';
import { ErrorIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtName, KtText } from '../../ui/display/KtText.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { SeatBadge } from '../shared/matches/SeatBadge.tsx';
import { announce } from './announce.ts';
import { ChangePointRateDialog } from './ChangePointRateDialog.tsx';
import { correctRate, settleDispute } from './corrections.ts';
import { ModifyGradesDialog } from './ModifyGradesDialog.tsx';
import styles from './SettleListItem.module.css';
import {
  type CombinedSettlePlayerInfo,
  finishOf,
  pointRateText,
  settledTeams,
  sideOf,
  type Table,
} from './settlement.ts';
import { newsOfDispute } from './table_news.ts';

type Options = SettlementParam &
  Table & {
    game: TableGame;
    /** From 0, like the round. */
    index: number;
    /** If it is disputed: its number as the hall knows it. */
    dispute?: number;
  };

/** A deal that is over: who went out when, and what a referee can correct. */
export function SettleListItem(deal: Options) {
  const { game, round, index, gameType, dispute } = deal;
  const teams = settledTeams(game, deal);
  // A deal without settled teams takes no place in the list. The teams that remain each need at
  // least one player, since the code below reads players[0].
  if (teams.length === 0) return null;
  const countsPoints = GameType.isDuplicatePair(gameType);
  return (
    <section className={styles.card}>
      <header className={styles.top}>
        <KtText className={styles.title} fontSize="small" color="var(--text-soft)">
          第 {roundNumber(round + 1)} 轮 第 {index + 1} 副
        </KtText>
        <Actions {...{ deal, teams, countsPoints }} />
      </header>
      {dispute !== undefined && (
        <div className={styles.objection}>
          <ErrorIcon size={18} color="var(--alert)" />
          <KtText fontSize="text">成绩有异议</KtText>
        </div>
      )}
      <div>
        {teams.map((players) => (
          <div key={players[0].teamId} className={styles.team}>
            {players[0].teamId > 0 && (
              <div className={styles.name}>
                <KtText fontSize="text" fontWeight={500}>
                  {players[0].teamId}队
                </KtText>
                {countsPoints && (
                  <KtText fontSize="small" color="var(--gold)">
                    {pointRateText(game, players[0].teamId)}
                  </KtText>
                )}
              </div>
            )}
            <div className={styles.players}>
              {players.map((player) => (
                <PlayerInfoItem key={player.finishOrder} {...{ deal, ...player }} />
              ))}
            </div>
          </div>
        ))}
      </div>
    </section>
  );
}

/**
 * finishOrder counts from 1 and placeNames from 0, so a player with finishOrder 1 gets
 * placeNames[0].
 */
const PlayerInfoItem = ({ deal, player, finishOrder }: CombinedSettlePlayerInfo & { deal: Options }) => (
  <div className={styles.player}>
    <SeatBadge side={sideOf(deal.game, deal.isOpen, player.uid)} className={styles.side} />
    <KtImage src={player.icon} avatarMode width={26} height={26} borderWidth={0.5} borderColor="var(--text-off)" />
    <KtName className={styles.playerName} fontSize="text" color="var(--text-soft)">
      {player.name}
    </KtName>
    <KtText fontSize="text">{placeNames[finishOrder - 1]}</KtText>
  </div>
);

type ActionOptions = {
  deal: Options;
  teams: CombinedSettlePlayerInfo[][];
  countsPoints: boolean;
};

function Actions({ deal, teams, countsPoints }: ActionOptions) {
  const request = useUserRequest();
  const { game, matchId, tableId, round, index, isOpen, dispute } = deal;
  // Compares with undefined because 0 is a possible number of a dispute and would be lost in a
  // plain truth test.
  const isObjected = dispute !== undefined;
  // Goes from teams to finishing order: teams with the places 1, 3 and 2, 4 become 1, 2, 3, 4.
  // flat makes a new array, so sorting it leaves teams as it was.
  const players = teams.flat().sort((a, b) => a.finishOrder - b.finishOrder);
  // One id for each team, taken from its first player. Ids of 0 or less stand for no real team
  // here, just as they get no heading on the card.
  const teamIds = teams.map(([{ teamId }]) => teamId).filter((teamId) => teamId > 0);

  /** Asks in which order the players went out: what is answered counts for the last dispute of their table. */
  const settle = (ask: (onConfirm: (finishUid: string) => void) => Entry) => {
    // The round is counted from 0 in this page but from 1 in the news, so round 0 goes out as 1.
    const news = newsOfDispute(matchId, { tableid: tableId, round: round + 1, hand: dispute ?? 0 });
    // ask has to return the entry of the dialog it opens, which openQuestion takes over together
    // with the news. The work is handed to answer instead of being run directly, so it stays bound
    // to this question.
    openQuestion(news, (answer) =>
      ask((finishUid) => {
        const send = async () => {
          await settleDispute(deal, finishUid, news);
          // Comes after the await, so listeners load again only once the dispute has been settled.
          // If that fails, nothing is announced.
          announce(new ModifyGradesEvent(round + 1));
        };
        void request(() => answer(send));
      }),
    );
  };
  // Sends the order as it stands through the same path as a change. If finishOf gives no ids there
  // is nothing to confirm, and no question opens.
  const confirm = () => {
    const finishUid = finishOf(game, isOpen);
    const question = `确定${DirectionType.getSeatNum(tableId)}号桌第 ${index + 1} 副无异议吗？`;
    if (finishUid.length) settle((onConfirm) => KtNoTitleDialog.show(question, () => onConfirm(finishUid.join(','))));
  };
  const changeOrder = () => {
    // Already sorted by finishing order, which is what the dialog needs to check the right place
    // for each player at the start.
    const order = players.map(({ player }) => player);
    settle((onConfirm) => ModifyGradesDialog.show({ round, game: index, players: order, onConfirm }));
  };
  const changeRate = () => {
    // The callback uses dialog, which is assigned only when show returns. That works because it
    // runs later, on the referee's input, and must not be called during show.
    const dialog = ChangePointRateDialog.show({ round, game: index, teamIds }, (teamId, rate) => {
      void request(async () => {
        await correctRate(deal, teamId, rate);
        // Closes only after the rate has been corrected, so after a failure the dialog is still
        // there for another try.
        dialog.close();
        announce(new ChangePointRateEvent());
      });
    });
  };
  // The order can be changed only with all four players present, as the dialog hands back a
  // complete order. The rate needs exactly two real teams, but no dispute.
  return (
    <>
      {isObjected && <Action text="无异议" color="#20d473" onTap={confirm} />}
      {isObjected && players.length === 4 && <Action text="改游次" onTap={changeOrder} />}
      {countsPoints && teamIds.length === 2 && <Action text="改得分率" onTap={changeRate} />}
    </>
  );
}

const Action = ({ text, color = 'var(--gold)', onTap }: { text: string; color?: string; onTap: () => void }) => (
  <KtGestureDetector className={styles.action} onTap={onTap}>
    <KtText fontSize="small" color={color}>
      {text}
    </KtText>
  </KtGestureDetector>
);
