/*
 * Shows the tables of a match that need a referee, with one tab for each kind of event. The badges
 * come from the counts held by the match, while each tab loads its own tables and reloads them on
 * events. The tables with objections are also handed on to the match's judgeTables, for others to
 * go by.
 */
import { useEffect } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { CardPlayingMode } from '../../common/enums.ts';
import { LiveTablesEvent, ModifyGradesEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTabs } from '../../ui/display/KtTabs.tsx';
import { KtTabView } from '../../ui/display/KtTabView.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import { useWatched } from '../../ui/useLoaded.ts';
import { useMatch } from '../shared/matches/useMatch.ts';
import { AbnormalEvent, abnormalEvents } from './abnormal_events.ts';
import { BattleListItem } from './BattleListItem.tsx';
import styles from './referee.module.css';
import { useScoreBoard } from './useScoreBoard.ts';

/** The tables that need a referee, by what for. */
export default function AbnormalEventPage({ extra: matchId }: { extra: number }) {
  const tabs = useTabController();
  const match = useMatch(matchId);
  useScoreBoard(matchId);
  const counts = useHolder(match.abnormalEvents);
  // The kinds depend on whether the match is played with poker cards. Tabs and lists are both
  // mapped from this array, so a badge and its list can't get out of step.
  const events = abnormalEvents(match.cardPlayingMode === CardPlayingMode.pokerCard);
  return (
    <KtScaffold appBar={<KtAppBar title="赛事异常" />}>
      <div className={styles.page}>
        <KtTabs
          controller={tabs}
          tabs={events.map(({ title, count }) => ({ title, badgeCount: count(counts), showBadge: true }))}
          isScrollable={events.length === 1}
          height={48}
          itemPaddingLeft={12}
          itemPaddingRight={12}
        />
        <KtTabView controller={tabs}>
          {events.map((event) => (
            <AbnormalEventListPage key={event.fromType} match={match} {...event} />
          ))}
        </KtTabView>
      </div>
    </KtScaffold>
  );
}

type Options = { match: MatchDetailsProvider } & Pick<ReturnType<typeof abnormalEvents>[number], 'fromType' | 'filter'>;

/** What is there stays, in its place, until the list has come anew. */
function AbnormalEventListPage({ match, fromType, filter }: Options) {
  // Asks for one page of up to 999 tables, so there is no loading of further pages. The page
  // settings come after the filter and would win over settings of the same name in it.
  const [tables, reload] = useWatched(() =>
    KtWsApi.getMatchLiveTableList(match.matchId, null, { ...filter, pageNo: 1, pageSize: 999 }),
  );
  const { data } = tables;
  const isObjection = fromType === AbnormalEvent.objection;
  useKtEvent(LiveTablesEvent, reload);
  // Changed grades matter to the list of objections only; the other lists ignore this event.
  useKtEvent(ModifyGradesEvent, () => isObjection && reload());
  // An effect, since it changes state outside this component. It waits until there is data, so
  // tables not loaded yet aren't taken for "no objections", and runs again with each new answer.
  useEffect(() => {
    // Open settlements go by it.
    if (isObjection && data) match.judgeTables.setObjectedTables(data);
  }, [match, isObjection, data]);
  // Rounds count from 1 and the index from 0: round 3 gives 2, and a table without a round gives
  // -1.
  return (
    <KtPaging
      dataList={tables.rows}
      itemBuilder={(table) => (
        <BattleListItem
          key={table.tableid}
          item={table}
          roundIndex={(table.round ?? 0) - 1}
          match={match}
          fromType={fromType}
        />
      )}
      onRefresh={() => tables.load()}
    />
  );
}
