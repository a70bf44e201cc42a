/*
 * Lists the players of one deal team by team, with the gain of each team, and starts the replay
 * when tapped. The facts about the match come from the `match` that the caller passes, not from
 * shared state, so the widget also works on a page that mixes matches. With `isPokerCard` set,
 * everything about the replay is dropped together: preparation, tap and icon.
 */
import { useRef } from 'react';
import { GameType } from '../../common/enums.ts';
import { gainOf, placeOf, playersByTeam } from '../../models/deals.ts';
import type { Game, Player } from '../../models/hands.ts';
import { useFirstFrame } from '../../navigation/hooks.ts';
import { UserInfoProvider } from '../../state/account.ts';
import type { MatchRecordProvider } from '../../state/records.ts';
import { useHolder } from '../../state/useHolder.ts';
import { GdPreviewReplay } from '../../table/replay/GdPreviewReplay.tsx';
import { ReplayIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { PlayerName } from '../shared/matches/PlayerName.tsx';
import styles from './CommonPlayerInfoWidget.module.css';

type Options = { deal: Game; match: MatchRecordProvider };

/** Who played a deal, in which places they went out, and what it brought each team. A tap plays it again. */
export function CommonPlayerInfoWidget({ deal, match }: Options) {
  // Kept to measure where the deal stands on the screen when it is tapped.
  const element = useRef<HTMLElement>(null);
  const { isPokerCard, isShowRealName, countsPoints, gameType } = match;
  // Preparing the replay early spares the first tap the wait; deals that can't be replayed skip
  // it.
  useFirstFrame(() => void (isPokerCard || GdPreviewReplay.prepare()));
  // The position is read at the tap and not at render, because scrolling moves the deal in
  // between. The element is surely there, since it is what was tapped.
  const replay = () =>
    GdPreviewReplay.show({
      data: deal,
      isShowRealName,
      dealNumber: deal.table_info?.games ?? 0,
      top: element.current!.getBoundingClientRect().top,
    });
  // Team keys arrive from the map and are turned into numbers for `gainOf`. The team number is
  // shown only where several teams take part.
  return (
    <KtGestureDetector ref={element} className={styles.deal} onTap={isPokerCard ? undefined : replay}>
      <span className={styles.teams}>
        {[...playersByTeam(deal)].map(([team, players]) => (
          <span key={team} className={styles.team}>
            {GameType.isMulti(gameType) && (
              <KtText className={styles.number} color="var(--text-dim)" fontSize="small">
                {team}队
              </KtText>
            )}
            <span className={styles.players}>
              {players.map((player) => (
                <PlayerInfo key={player.uid} {...{ deal, player, isShowRealName }} />
              ))}
            </span>
            <KtText className={styles.gain} fontSize="text" fontWeight={700} textAlign="center">
              {gainOf(deal, Number(team), countsPoints)}
            </KtText>
          </span>
        ))}
      </span>
      {!isPokerCard && (
        <span className={styles.replay}>
          <ReplayIcon size={16} />
          <KtText color="var(--text-soft)" fontSize="tiny">
            回放
          </KtText>
        </span>
      )}
    </KtGestureDetector>
  );
}

/**
 * One player with the place in which they went out. The name follows the match's choice between
 * real name and nickname.
 */
function PlayerInfo({ deal, player, isShowRealName }: { deal: Game; player: Player; isShowRealName: boolean }) {
  // Needed only to mark the user's own name in gold. The `uid` is converted first, as a strict
  // comparison of a string with a number would never match.
  const { userId } = useHolder(UserInfoProvider);
  const { uid, icon, name, nick } = player;
  return (
    <span className={styles.player}>
      <PlayerName
        isInRow
        icon={icon}
        name={isShowRealName ? name : nick}
        color={Number(uid) === userId ? 'var(--gold)' : undefined}
      />
      <KtText color="var(--text-dim)" fontSize="tiny">
        {placeOf(deal, player)}
      </KtText>
    </span>
  );
}
