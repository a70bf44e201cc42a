/*
 * Lists the official offline tournaments under day headings, with the number of the user's cards
 * in the app bar. The loaded matches are sorted and flattened into one list in which a bare number
 * is a heading and an object is a match; the item builder tells them apart by that type alone. A
 * MatchListEvent loads both the list and the card count anew, while a refresh of the list leaves
 * the count as it is.
 */
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchMode, MatchType } from '../../common/enums.ts';
import { MatchListEvent } from '../../common/events.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { keyOf } from '../../ui/keys.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { useDayNames } from '../../ui/usePolling.ts';
import { MatchItemView } from '../shared/matches/MatchItemView.tsx';
import styles from './LiveTournamentPage.module.css';

/** The platform's tournaments in the halls, by the day on which they begin. */
export default function LiveTournamentPage() {
  // The grouping is part of the loading, so rows.data already holds headings and matches mixed,
  // and drawing the page again doesn't sort anew.
  const rows = usePolled(async () => byDay(await KtWsApi.getOfficialMatchesList(MatchType.offline)), {
    isCalm: true,
    overlay: true,
  });
  const cards = usePolled(HttpApi.getOfflineQualificationCardCount, { isCalm: true });
  const reload = () => rows.load();
  useKtEvent(MatchListEvent, () => {
    void reload();
    void cards.load(); // a sign-up may have cost some
  });
  useDayNames();
  return (
    <KtScaffold
      appBar={
        <KtAppBar
          title="现场大赛列表"
          leftLayoutWidth={100}
          rightLayoutWidth={100}
          right={<CardCount count={cards.data ?? 0} />}
          onTapByRight={() => void KtRouter.goCardBagPage()}
        />
      }
    >
      <KtPaging
        dataList={rows.data}
        onRefresh={reload}
        itemBuilder={(row) =>
          typeof row === 'number' ? <DayTitle time={row} /> : <MatchItemView key={keyOf(row)} match={row} />
        }
      />
    </KtScaffold>
  );
}

/** How many tournaments the user's cards would still open. */
const CardCount = ({ count }: { count: number }) => (
  <span className={styles.cards}>
    <img src="assets/images/common/icon_scene_coupon.png" alt="现场赛资格卡" width={20.73} height={14.67} />
    <KtText fontSize="text" fontWeight={700} color="var(--gold)">
      x{count}
    </KtText>
  </span>
);

/**
 * A time of 0 stands for an unknown hour and takes the name of the startByTime mode as its title.
 * Otherwise a start tomorrow, on 05-12, reads 明日赛事 with the date at its right; a day without such
 * a name reads 05-12日赛事, and the slot stays empty because the date is already in the title.
 */
function DayTitle({ time }: { time: number }) {
  const date = KtTimeUtil.timeFormat(time, 'MM-dd');
  const name = nameOfDay(time);
  return (
    <div className={styles.day}>
      <KtTitle
        title={time ? `${name ?? `${date}日`}赛事` : MatchMode.getName(MatchMode.startByTime)}
        titleRightSlot={
          name && (
            <KtText fontSize={11.33} fontWeight={300} color="var(--text-dim)">
              （ {date} ）
            </KtText>
          )
        }
      />
    </div>
  );
}

/**
 * The answer depends on the current date as well as on the argument, so the same heading changes
 * its name from one day to the next although the rows stay the same.
 */
function nameOfDay(time: number): string | undefined {
  if (KtTimeUtil.isToday(time)) return '今日';
  if (KtTimeUtil.isTomorrow(time)) return '明日';
  return KtTimeUtil.isOvermorrow(time) ? '后日' : undefined;
}

/** The nearest first, and before the matches of a day the time of its first one. Those whose hour isn't known come last, under 0. */
function byDay(matches: MatchLiveListItemData[]): (number | MatchLiveListItemData)[] {
  // An unknown start becomes 0 here, as it does in the heading. All such matches thus share one
  // day and get a single heading.
  const dayOf = ({ start_time }: MatchLiveListItemData) => KtTimeUtil.timeFormat(start_time ?? 0, 'yyyy-MM-dd');
  // Both null and 0 sort as Infinity, hence last. Two of them give Infinity - Infinity, which is
  // NaN, and the closing || 0 turns that into a tie that keeps their order. Each match is then
  // compared only with the one before it, which works because the list is sorted. Starts of 0,
  // Tuesday 20:00 and Tuesday 14:00 become: heading 14:00, the 14:00 match, the 20:00 match,
  // heading 0, the unknown match.
  return matches
    .toSorted((a, b) => (a.start_time || Infinity) - (b.start_time || Infinity) || 0)
    .flatMap((match, i, sorted) =>
      i > 0 && dayOf(sorted[i - 1]) === dayOf(match) ? match : [match.start_time ?? 0, match],
    );
}
