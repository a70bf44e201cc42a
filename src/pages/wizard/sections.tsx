/*
 * Puts together the sections of the form that creates a match, and decides which rows stand in
 * them and in what order. The game type, team mode, way of playing a round and match level are
 * read from the draft by hooks, so a pick in one row can bring in or take away others at once.
 * MatchSettings leaves the rows about rounds to RoundRules, which passes on to ModeRules where the
 * format knows several ways of playing a round. Conditions that join two settings are kept here.
 */
import type { ReactNode } from 'react';
import { GameType, MatchLevel, PerRoundMode, PlayerMatchType } from '../../common/enums.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import {
  BuildEntryDeadline,
  BuildEntryTime,
  BuildMatchAddress,
  BuildMatchName,
  BuildMaxEntryLimit,
  BuildSignSwitch,
  BuildStartTime,
} from './basic_settings.tsx';
import {
  BuildCardPlayingMode,
  BuildEliminate,
  BuildEliminateSwitch,
  BuildOutCardTime,
  BuildOverGraded,
  BuildPayTributeSwitch,
  BuildPerOverOption,
  BuildPerRoundCount,
  BuildPerRoundCountLimit,
  BuildPerRoundMode,
  BuildPerRoundReadyTime,
  BuildPerRoundTimeLimit,
  BuildReward,
  BuildTotalRound,
  LevelCardTypeWidget,
  PlayMatchTypeWidget,
} from './match_settings.tsx';
import {
  BuildHiddenNickSwitch,
  BuildIcon,
  BuildOrganizer,
  BuildPlayCardTipsSwitch,
  BuildPublicSwitch,
  BuildRealAuthSwitch,
  BuildShowRealNameSwitch,
  BuildSortCardSwitch,
  BuildStraightFlushTipsSwitch,
} from './other_settings.tsx';
import { QualificationTypeWidget } from './QualificationTypeWidget.tsx';
import { AreaWrapper } from './rows.tsx';
import styles from './sections.module.css';
import { useHas, useSetting } from './settings.ts';

/**
 * useHas stands inside the markup but still runs on each draw, as a hook must, because nothing
 * returns before it. The one answer about startTime decides for the whole group.
 */
export const BaseSettings = () => (
  <Section title="基础设置">
    <BuildMatchName />
    <BuildMatchAddress />
    {/* Else it begins as soon as all are there. */}
    {useHas('startTime') && (
      <>
        <BuildStartTime />
        <BuildEntryTime />
        <BuildEntryDeadline />
        <QualificationTypeWidget />
        <BuildMaxEntryLimit />
        <BuildSignSwitch />
      </>
    )}
  </Section>
);

export function MatchSettings() {
  const isIndividual = useIsIndividual();
  // The hook has to stay on the left of ||. Behind !isIndividual it would be skipped in team
  // games, and the order of hooks would change with the game type. Individual games get the
  // tribute switch with fixed teammates alone, other games in any case.
  const canPayTribute = useSetting('playerMatchType') === PlayerMatchType.fixedTeammates || !isIndividual;
  return (
    <Section title="赛事设置">
      {!isIndividual && (
        <>
          <BuildCardPlayingMode />
          <BuildTotalRound />
        </>
      )}
      <PlayMatchTypeWidget />
      <RoundRules />
      {canPayTribute && <BuildPayTributeSwitch />}
      <BuildOutCardTime />
      <BuildEliminateSwitch />
      <BuildEliminate />
      <BuildPerRoundReadyTime />
      <BuildReward />
    </Section>
  );
}

function RoundRules() {
  // Read before the early return below, so that both hooks run on each draw whichever branch is
  // taken.
  const isIndividual = useIsIndividual();
  // Where all play the same cards, a round is always a number of deals.
  if (!useHas('perRoundMode'))
    return (
      <>
        <BuildPerRoundCount />
        <LevelCardTypeWidget />
      </>
    );
  // The picker of the mode stands above the box in team games and inside it in individual ones.
  // The rules that depend on the mode are in the box either way.
  return (
    <>
      {!isIndividual && <BuildPerRoundMode />}
      <AreaWrapper>
        {isIndividual && <BuildPerRoundMode />}
        <ModeRules />
      </AreaWrapper>
    </>
  );
}

/** What the way of playing a round leaves open. */
function ModeRules() {
  const perRoundMode = useSetting('perRoundMode');
  // The number of deals is a sub-row here because it hangs on the chosen mode. In RoundRules,
  // where there is no mode to choose, the same row stands by itself.
  switch (perRoundMode) {
    case PerRoundMode.perRoundCount:
      return (
        <>
          <BuildPerRoundCount isSubRow />
          <LevelCardTypeWidget />
        </>
      );
    case PerRoundMode.perRoundOver:
      return (
        <>
          <BuildPerOverOption />
          <BuildOverGraded />
          <BuildPerRoundCountLimit />
          <BuildPerRoundTimeLimit />
        </>
      );
    case PerRoundMode.overA:
      return (
        <>
          <BuildPerRoundCount isSubRow />
          <BuildPerRoundTimeLimit />
        </>
      );
    // Reached while no mode is set, or with a value that has no rows of its own.
    default:
      return null;
  }
}

export function OtherSettings() {
  const isIndividual = useIsIndividual();
  const isPersonal = useSetting('matchLevel') === MatchLevel.personal;
  // The public switch goes away when both conditions meet: a personal match for individuals lacks
  // it, while a personal team match keeps it.
  return (
    <Section title="其他设置">
      <BuildOrganizer />
      <BuildIcon />
      <BuildRealAuthSwitch />
      <BuildShowRealNameSwitch />
      <BuildStraightFlushTipsSwitch />
      <BuildPlayCardTipsSwitch />
      <BuildSortCardSwitch />
      {!(isPersonal && isIndividual) && <BuildPublicSwitch />}
      <BuildHiddenNickSwitch />
    </Section>
  );
}

/**
 * A hook itself, so it must be called unconditionally at the top of a component.
 */
const useIsIndividual = () => useSetting('gameType') === GameType.fourPersonIndividual;

/**
 * Being a const, it gets its value after the components above are defined. That works because they
 * look it up when drawn, not while the module loads.
 */
const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className={styles.section}>
    <KtText color="var(--text-dim)" fontSize="text">
      {title}
    </KtText>
    <div className={styles.card}>{children}</div>
  </div>
);
