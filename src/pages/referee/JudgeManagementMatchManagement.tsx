/*
 * Shows the match's tables under tabs, the first for the round in play and one more for each
 * round. The tabs and the pages share one controller and are built from the same list of rounds,
 * so their order must stay the same. For team matches of four, a switch above the pages selects
 * the room, and that choice holds for every tab. A button for abnormal events floats over the
 * whole page.
 */
import { useState } from 'react';
import { roundNumber } from '../../common/format.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFloatingDraggableWidget } from '../../ui/display/KtFloatingDraggableWidget.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTabs } from '../../ui/display/KtTabs.tsx';
import { KtTabView } from '../../ui/display/KtTabView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import { useMatch } from '../shared/matches/useMatch.ts';
import { AbnormalEventFloatingButton } from './AbnormalEventFloatingButton.tsx';
import { BattleListPage } from './BattleListPage.tsx';
import styles from './referee.module.css';
import { roundInPlay } from './table_actions.tsx';
import { useScoreBoard } from './useScoreBoard.ts';

/** The tables of the match: those that play now, and each round by itself. */
export default function JudgeManagementMatchManagement({ extra: matchId }: { extra: number }) {
  const match = useMatch(matchId);
  useScoreBoard(matchId);
  const tabs = useTabController();
  // Until the number of rounds is known it counts as 0, and only the tab of the current round
  // stands there. The others follow when the value arrives.
  const totalRound = useHolderValue(match, ({ totalRound }) => totalRound ?? 0);
  // Kept here rather than in the pages, so that changing tabs does not change the room.
  const [isOpenRoom, setIsOpenRoom] = useState(true);
  // Null means that there are no rooms to choose between: it hides the switch and goes to the
  // pages as it is.
  const isOpen = match.isFourPersonTeamMatch ? isOpenRoom : null;
  // Indexes from 0, as the pages expect them; the titles add 1. Three rounds give 0, 1, 2 and,
  // with the current round in front, four tabs and four pages.
  const rounds = Array.from({ length: totalRound }, (_, index) => index);
  return (
    <KtFloatingDraggableWidget
      floating={<AbnormalEventFloatingButton match={match} />}
      width={110}
      height={50}
      startBottom={130}
    >
      <KtScaffold appBar={<KtAppBar title="比赛管理" />}>
        <div className={styles.page}>
          <KtTabs
            controller={tabs}
            tabs={[{ title: '本轮' }, ...rounds.map((index) => ({ title: `第${roundNumber(index + 1)}轮` }))]}
            itemPaddingLeft={14}
            itemPaddingRight={14}
            height={44}
          />
          {isOpen !== null && <RoomSwitch isOpen={isOpen} onChanged={setIsOpenRoom} />}
          <KtTabView controller={tabs}>
            {[roundInPlay, ...rounds].map((roundIndex) => (
              // The other room has tables, and a place in them, of its own.
              <BattleListPage key={`${roundIndex} ${isOpen}`} {...{ match, roundIndex, isOpen }} />
            ))}
          </KtTabView>
        </div>
      </KtScaffold>
    </KtFloatingDraggableWidget>
  );
}

/**
 * Holds no state: it marks the room it is given and reports the tapped one. True is the open room,
 * false the closed one.
 */
const RoomSwitch = ({ isOpen, onChanged }: { isOpen: boolean; onChanged: (isOpen: boolean) => void }) => (
  <div className={styles.rooms}>
    {[true, false].map((room) => (
      <KtGestureDetector
        key={String(room)}
        className={`${styles.room} ${room === isOpen ? styles.chosen : ''}`}
        aria-pressed={room === isOpen}
        onTap={() => onChanged(room)}
      >
        <KtText fontSize="text" color={room === isOpen ? 'var(--gold)' : 'var(--text-dim)'}>
          {room ? '开室' : '闭室'}
        </KtText>
      </KtGestureDetector>
    ))}
  </div>
);
