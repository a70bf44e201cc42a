/*
 * Builds the tab with the user's zones, venues and practice matches as one scrolling list. The
 * matches are the list's own items, while zones and venues load separately and are drawn on top of
 * them. Sections appear strictly from top to bottom, and the matches are held back until the
 * venues are in place, so late answers don't shift what is already on screen. Reloads travel as
 * events, and a new user is led through the sections once zones and venues have settled.
 */
import {
  type ComponentProps,
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { GameType, MatchLevel } from '../../common/enums.ts';
import {
  CommunityListEvent,
  KtEvent,
  MatchListEvent,
  RemoveGuideEvent,
  UACMainPageEvent,
  UnionListEvent,
} from '../../common/events.ts';
import { KtLocalStorage } from '../../common/store.ts';
import { getMatchFromOtherMatch, type UnionListMatch } from '../../models/listed_matches.ts';
import { useKtEvent, useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtJoinRoomDialog } from '../../ui/dialogs/KtJoinRoomDialog.tsx';
import { GradientDividedButton } from '../../ui/display/DividedButton.tsx';
import { EnterIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtRichText, KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { KtShowCase, type ShowCaseStep } from '../../ui/feedback/KtShowCase.tsx';
import { usePolled } from '../../ui/useLoaded.ts';
import { useMoment } from '../../ui/useMoment.ts';
import { KtAppBarByMainPage } from '../shared/KtAppBarByMainPage.tsx';
import lists from '../shared/lists.module.css';
import { CommunityList, getVenues } from './CommunityList.tsx';
import { MatchItemViewByMainPage } from './MatchItemViewByMainPage.tsx';
import styles from './UnionAndCommunity.module.css';
import { UnionList } from './UnionList.tsx';

/** The second tab: the user's zones and venues, with what is played there, and matches for practice. */
export const UnionAndCommunity = () => (
  <KtScaffold safeAreaBottom={false} appBar={<KtAppBarByMainPage section="union" />}>
    <div className={lists.content}>
      <TrainingMatchList />
    </div>
  </KtScaffold>
);

/**
 * Combines three loads in one list view: zones and venues go into `top`, and the training matches
 * come from the list's `query`.
 */
function TrainingMatchList() {
  const view = useView();
  const list = useRef<KtListViewState<UnionListMatch>>(null);
  const zones = usePolled(KtWsApi.getUnionList, { memory: 'zones', isCalm: true });
  // One page of 999 stands in for paging, because the folded list cuts its five from the whole
  // list and needs the full length for its toggle.
  const venues = usePolled(() => getVenues(0, 999), { memory: 'venues', isCalm: true });
  useKtEvent(UnionListEvent, () => void zones.load());
  useKtEvent(CommunityListEvent, () => void venues.load());

  // Goes through events instead of calling `load` twice, so other listeners hear of it too. The
  // two handlers above turn them into loads.
  const renewCircles = () => {
    KtEvent.fire(new UnionListEvent());
    KtEvent.fire(new CommunityListEvent());
  };
  // The matches are renewed by the ref, and the rest by events. Firing `MatchListEvent` isn't
  // needed for that.
  const renew = () => {
    void list.current?.renew();
    renewCircles();
  };
  useKtEvent(UACMainPageEvent, renew);
  // Changed matches also show up in the cards of zones and venues. The training list isn't renewed
  // here, since it follows this event by itself.
  useKtEvent(MatchListEvent, renewCircles);

  // Whether there is a section for zones is known once: it doesn't push away later what the user is looking at.
  const [hasZones, setHasZones] = useState<boolean>();
  // Setting state while rendering is allowed in React for a component's own state, and the
  // `undefined` check keeps it from looping. A failed load decides nothing, so zones that are
  // refused first and arrive later still get their section. An empty answer settles it as false
  // for as long as the tab is mounted.
  if (zones.isSettled && !zones.hasFailed && hasZones === undefined) setHasZones(Boolean(zones.data?.length));

  // Each section waits for what stands above it, and nothing is pushed away from a finger.
  const areZonesThere = !zones.isComing;
  // Venues that are answered before the zones still wait for them, or the zones would push them
  // down on arrival.
  const areVenuesThere = areZonesThere && !venues.isComing;
  // Gives the query below something to await, as it can't watch a value that changes between
  // renders.
  const whenVenuesAreThere = useMoment(areVenuesThere);
  // Stricter than the two above, which only ask that nothing is still coming. The guide and the
  // empty table wait until both loads have settled.
  const isKnown = zones.isSettled && venues.isSettled;
  const steps = useGuide(isKnown);

  /** Four friends at a table need no more than the defaults. */
  const startQuickly = () => {
    const userId = read(UserInfoProvider).userId ?? 0;
    void KtRouter.goCreateMatchFirstPage(view, userId, GameType.fourPersonIndividual, MatchLevel.personal, 2);
  };
  const joinRoom = () =>
    KtJoinRoomDialog.show({ matchLevel: MatchLevel.personal, creatorId: read(UserInfoProvider).userId ?? 0 });
  // An undecided `hasZones` lets zones through as soon as there is data; just a firm false hides
  // them. The venues' buttons need the zones alone, so they stand there while the venues
  // themselves are still loading.
  const top = (
    <>
      {hasZones !== false && Boolean(zones.data?.length) && (
        <Section of={sections.union} step={steps[0]}>
          <UnionList zones={zones.data!} />
        </Section>
      )}
      {areZonesThere && (
        <Section of={sections.community} step={steps[1]}>
          <Buttons
            left={{
              text: '创建赛馆',
              image: 'assets/images/main/union/icon_create_community.png',
              onTap: () => void KtRouter.goCreateCommunityPage(),
            }}
            right={{ ...grey, text: '加入赛馆', icon: EnterIcon, onTap: () => void KtRouter.goJoinCommunityPage() }}
          />
        </Section>
      )}
      {areVenuesThere && (
        <>
          <CommunityList venues={venues.data ?? []} />
          <Section of={sections.training} step={steps[2]}>
            <Buttons
              left={{
                text: '快速开赛',
                image: 'assets/images/main/union/icon_game_handle_yellow.png',
                onTap: startQuickly,
              }}
              right={{
                ...grey,
                text: '加入房间',
                image: 'assets/images/main/union/icon_join_room_grey.png',
                onTap: joinRoom,
              }}
            />
          </Section>
        </>
      )}
    </>
  );
  return (
    <KtListView
      ref={list}
      follows={MatchListEvent}
      query={async () => {
        // Asked before the wait, so the request runs alongside the venues' and costs no extra time
        // afterwards.
        const matches = await KtWsApi.getTrainingList();
        // The matches stand below the venues. Returning them earlier would draw them first and
        // then push them down.
        await whenVenuesAreThere;
        return matches.map(getMatchFromOtherMatch);
      }}
      pageNo={0}
      pageSize={999}
      autoPageLoad={false}
      onRefresh={renewCircles}
      innerTop={top}
      shrinkWrapFirstPageIndicators={areZonesThere}
      noItemsFoundWidget={isKnown && <Desk onTap={startQuickly} />}
      itemBuilder={(match, index, isLast) => (
        <div className={`${styles.match} ${index === 0 ? styles.first : ''} ${isLast ? styles.last : ''}`}>
          <MatchItemViewByMainPage match={match} isLast={isLast} />
        </div>
      )}
    />
  );
}

/** Where no match is on yet, the whole table invites to begin one. */
const Desk = ({ onTap }: { onTap: () => void }) => (
  <KtGestureDetector className={styles.desk} onTap={onTap}>
    <img src="assets/images/main/union/bg_desk.png" alt="" />
    <span className={styles.begin}>
      <img src="assets/images/main/union/icon_game_handle_black.png" alt="" height={16} />
      <KtText color="#000" fontSize={14} fontWeight={500}>
        快速开赛
      </KtText>
    </span>
  </KtGestureDetector>
);

/**
 * Keeps the same spacing around the pair of buttons in both sections that have one.
 */
const Buttons = (buttons: ComponentProps<typeof GradientDividedButton>) => (
  <div className={styles.buttons}>
    <GradientDividedButton {...buttons} />
  </div>
);
/**
 * Spread into the right-hand buttons, so that they look quieter than the ones on the left.
 */
const grey = { textColor: 'var(--text-soft)', iconColor: 'var(--text-soft)' };

/**
 * `tips` is the explanation at the title and `guide` the text of the step in the guided tour.
 * `offsetY` is handed to that step and differs by section.
 */
const sections = {
  union: {
    name: '赛区',
    tips: '大型地区掼蛋赛事联盟，需以赛馆管理员身份加入，可参与地区性赛事竞技。',
    guide: '赛区是我们一个大的掼蛋联盟,创建赛馆后以管理员身份或者成为某赛馆管理员可以加入赛区!',
    offsetY: -42,
  },
  community: {
    name: '赛馆',
    tips: '小型掼蛋爱好者群体，可创建或加入，加入后能参与各类赛事。',
    guide: '创建和加入您想要的赛馆!',
    offsetY: -15,
  },
  training: {
    name: '训练区',
    tips: '供爱好者快速加入或组建四人掼蛋赛事，方便练习切磋、提升牌技。',
    guide: '快速加入和开启四人竞技赛!',
    offsetY: -28,
  },
};

/**
 * The type is read off the `union` entry, so the other entries need the same fields to be
 * accepted.
 */
type SectionOptions = { of: (typeof sections)['union']; step: RefObject<ShowCaseStep | null>; children: ReactNode };

/**
 * Wraps title and content together in the showcase, so a step of the tour covers the whole
 * section.
 */
const Section = ({ of: { name, tips, guide, offsetY }, step, children }: SectionOptions) => (
  <KtShowCase showcaseKey={step} description={guide} offsetY={offsetY}>
    <div className={styles.title}>
      <KtTitle
        title={name}
        titleTips={
          <div className={styles.tips}>
            <KtRichText fontSize="small" spans={[{ text: `${name}: ` }, { text: tips, color: 'var(--text-dim)' }]} />
          </div>
        }
      />
    </div>
    {children}
  </KtShowCase>
);

/** Leads a new user through the sections, once they are in their places. */
function useGuide(isKnown: boolean) {
  // The order matters: the places stand for zones, venues and training, and the sections pick
  // theirs by index. A section that isn't drawn never gets its ref filled. The number of `useRef`
  // calls is fixed, as hooks require.
  const steps = [useRef<ShowCaseStep>(null), useRef<ShowCaseStep>(null), useRef<ShowCaseStep>(null)];
  // An effect event may be called from the effect without being one of its dependencies. The array
  // of steps is new on each render and would otherwise restart the timer every time.
  const start = useEffectEvent(async () => {
    // The store is asked first, so the tour isn't even started for someone who has had it. If
    // `start` reports no success, the flag stays and the tour is still due.
    if (!(await KtLocalStorage.needGuide()) || !(await KtShowCase.start(steps))) return;
    KtEvent.fire(new RemoveGuideEvent());
    void KtLocalStorage.removeGuide();
  });
  useEffect(() => {
    if (!isKnown) return;
    // Leaves the sections a moment to take their places. The cleanup cancels the start if the tab
    // goes away within these 350 ms.
    const timer = setTimeout(start, 350);
    return () => clearTimeout(timer);
  }, [isKnown]);
  return steps;
}
