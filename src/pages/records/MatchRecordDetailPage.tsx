/*
 * Shows the rounds of one match for a team or a single player, and the deals of each round that is
 * open. Which match and whose record it is comes from the shared `MatchRecordProvider`, which must
 * be filled before this page opens. The page itself keeps only which rounds are open; the list
 * fetches the rounds, and each round sorts and draws its own deals. In the four person individual
 * format the round header is dropped and the deals stand alone.
 */
import { useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType } from '../../common/enums.ts';
import { roundNumber } from '../../common/format.ts';
import { roundPointsOf, SorterUtil } from '../../models/deals.ts';
import { colorOf, figuresOf, textOf, titles } from '../../models/formats.ts';
import type { Game, MatchHandRecordsV2Data } from '../../models/hands.ts';
import { read } from '../../state/holder.ts';
import { MatchRecordProvider } from '../../state/records.ts';
import { FoldIcon, UnfoldIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { keyOf } from '../../ui/keys.ts';
import { CollectionButton } from './CollectionButton.tsx';
import { CommonPlayerInfoWidget } from './CommonPlayerInfoWidget.tsx';
import styles from './MatchRecordDetailPage.module.css';
import { RoomBadge } from './RoomBadge.tsx';

/** What a team, or somebody alone, has played in a match: round by round, and in each its deals. */
export default function MatchRecordDetailPage() {
  /** By round. The first is shown open, until somebody says otherwise. */
  const [choices, setChoices] = useState<ReadonlyMap<number, boolean>>(new Map());
  // The provider is read when the query runs and not at render, so a renewal on return asks with
  // the values of that moment. Ids that aren't set are sent as 0, while `closeRoomUid` is passed
  // on as it is.
  const fetchRounds = () => {
    const { matchId, startTime, uid, teamId, closeRoomUid } = read(MatchRecordProvider);
    return KtWsApi.getMatchHandRecordsV2({
      matchId: matchId ?? 0,
      startTime: startTime ?? 0,
      uid: uid ?? 0,
      teamId: teamId ?? 0,
      closeRoomUid,
    });
  };
  return (
    <KtScaffold appBar={<KtAppBar title="战绩详情" />}>
      <div className={styles.page}>
        <KtListView
          query={fetchRounds}
          autoPageLoad={false}
          renewsOnReturn
          innerPaddingTop={10}
          itemBuilder={(round, index) => {
            // Choices go by position, so they survive a renewal of the list. `??` keeps a stored
            // false, which lets the first round stay closed.
            const isExpanded = choices.get(index) ?? index === 0;
            // A new map is needed for React to see the change; the choices for the other rounds
            // are copied along.
            const toggle = () => setChoices(new Map(choices).set(index, !isExpanded));
            return <ItemViewByRecordDetail {...{ round, isExpanded }} number={index + 1} onToggle={toggle} />;
          }}
        />
      </div>
    </KtScaffold>
  );
}

/**
 * `number` counts from 1 and is only for display, while the choices count from 0.
 */
type Round = { round: MatchHandRecordsV2Data; isExpanded: boolean; number: number; onToggle: () => void };

function ItemViewByRecordDetail({ round, isExpanded, number, onToggle }: Round) {
  // Sorting and building the deals is skipped for closed rounds. Where the format has no header
  // there is nothing to tap, so its deals are visible only because the first round starts open.
  const deals = isExpanded
    ? SorterUtil.sortGames(round.games ?? []).map((deal) => (
        <ItemViewByRecordDetailDeck key={keyOf(deal)} deal={deal} />
      ))
    : null;
  // There the whole match is one round.
  if (read(MatchRecordProvider).gameType === GameType.fourPersonIndividual)
    return <div className={styles.cards}>{deals}</div>;

  // A round without deals, whether the list is empty or missing, is a bye: it gets the mark 轮空, no
  // arrow and no tap, as there is nothing to open.
  const isBye = !round.games?.length;
  const Arrow = isExpanded ? FoldIcon : UnfoldIcon;
  return (
    <div className={styles.round}>
      <KtGestureDetector className={styles.header} onTap={isBye ? undefined : onToggle} aria-expanded={isExpanded}>
        <span className={styles.name}>
          <KtText fontSize="text">第{roundNumber(number)}轮</KtText>
          {isBye && (
            <KtText color="var(--text-off)" fontSize="tiny">
              轮空
            </KtText>
          )}
        </span>
        <Figures round={round} />
        <span className={styles.arrow}>{!isBye && <Arrow size={16} />}</span>
      </KtGestureDetector>
      {deals}
    </div>
  );
}

/**
 * The figures between a round's name and its arrow, each a value above its title.
 */
function Figures({ round }: { round: MatchHandRecordsV2Data }) {
  const match = read(MatchRecordProvider);
  // Which figures appear, and in what order, depends on the match. A colour from `colorOf` wins;
  // without one, the result is blue and the rest take the soft text colour.
  return figuresOf(match, 'round', 'records').map((figure) => (
    <span key={figure} className={styles.figure}>
      <KtText
        color={colorOf(figure, round) ?? (figure === 'result' ? '#9bb3fa' : 'var(--text-soft)')}
        fontSize="text"
        isFitting
      >
        {textOf(match, figure, round)}
      </KtText>
      <KtText color="var(--text-off)" fontSize="tiny" isFitting>
        {titles[figure]}
      </KtText>
    </span>
  ));
}

/**
 * One deal with its number, room, points and collection button above the players. Points appear
 * only in matches that count them.
 */
function ItemViewByRecordDetailDeck({ deal }: { deal: Game }) {
  // Every deal on this page belongs to the same match, so the shared provider can be read here and
  // handed down.
  const match = read(MatchRecordProvider);
  return (
    <div className={styles.deal}>
      <div className={styles.line}>
        <KtText color="var(--text-soft)" fontSize="text">
          第{deal.table_info?.games ?? 0}副
        </KtText>
        <RoomBadge deal={deal} match={match} />
        {match.countsPoints && (
          <KtText color="var(--gold)" fontSize="small">
            积分：{roundPointsOf(deal, match.teamId)}
          </KtText>
        )}
        <span className={styles.collect}>
          <CollectionButton deal={deal} />
        </span>
      </div>
      <CommonPlayerInfoWidget deal={deal} match={match} />
    </div>
  );
}
