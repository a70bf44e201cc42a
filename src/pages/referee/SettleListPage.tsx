import { useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { DirectionType } from '../../common/enums.ts';
import { ChangePointRateEvent, ModifyGradesEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import type { Extra } from '../../navigation/routes.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useLoaded, usePolled } from '../../ui/useLoaded.ts';
import { usePolling } from '../../ui/usePolling.ts';
import { useMatch } from '../shared/matches/useMatch.ts';
import { SettleListItem } from './SettleListItem.tsx';
import styles from './SettleListPage.module.css';

const manner = { overlay: true, toast: 'plain' } as const;

/** What has been played at a table in one round, deal by deal. */
export default function SettleListPage({ extra }: { extra: Extra<'/judge-settlement-page'> }) {
  const { matchId, round, tableId, isOpen, isFromObjectedList } = extra;
  const match = useMatch(matchId);
  useDisputes(match, isFromObjectedList);
  // Which deal is disputed, by the hall's number. Once that is settled, the next one may be.
  const dispute = useHolderValue(match.judgeTables, ({ objectedTables }) => {
    const table = objectedTables?.find((one) => one.tableid === tableId && (one.round ?? 0) === round + 1);
    return isFromObjectedList && table ? (table.hand ?? 0) : undefined;
  });
  // With another dispute the results may be others, too, also if another referee has settled it.
  const ask = async () => ({ dispute, ...(await KtWsApi.getMatchTableGameList(matchId, round, tableId)) });
  const deals = useLoaded(ask, { ...manner, key: dispute, onlyNews: true });
  const reload = () => void deals.load(manner);
  useKtEvent(ModifyGradesEvent, reload);
  useKtEvent(ChangePointRateEvent, reload);
  // The table plays on, and other referees correct it, too.
  usePolling(() => void (deals.isSettled && deals.load()));
  const { groups, data } = deals.data ?? {};
  return (
    <KtScaffold
      appBar={
        <KtAppBar
          leftLayoutWidth={56}
          rightLayoutWidth={56}
          center={
            <KtText fontSize="title" fontWeight={600} color="var(--text)">
              结算（{DirectionType.getSeatNum(tableId)}号桌）
              {isOpen !== null && <span className={styles.room}>{isOpen ? '开室' : '闭室'}</span>}
            </KtText>
          }
        />
      }
    >
      <div className={styles.list}>
        {data?.map((game, index) => (
          <SettleListItem
            // biome-ignore lint/suspicious/noArrayIndexKey: a deal is its number
            key={index}
            {...extra}
            game={game}
            index={index}
            // Only the last deal of a table can be disputed, and only the one for which this list has come.
            dispute={dispute === deals.data?.dispute && index === data.length - 1 ? dispute : undefined}
            groups={groups ?? []}
            gameType={match.gameType ?? 0}
          />
        ))}
      </div>
    </KtScaffold>
  );
}

/** The list from which this page was opened knows them. After a new start it may show something else. */
function useDisputes({ matchId, judgeTables }: MatchDetailsProvider, isNeeded: boolean): void {
  const [isAlone] = useState(() => isNeeded && !judgeTables.objectedTables);
  usePolled(async () => {
    if (!isAlone) return;
    const filter = { isObjected: true, pageNo: 1, pageSize: 999 };
    judgeTables.setObjectedTables(await KtWsApi.getMatchLiveTableList(matchId, null, filter));
  });
}
