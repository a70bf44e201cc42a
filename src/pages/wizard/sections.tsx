import type { ReactNode } from 'react';
import { GameType, isOn, MatchLevel, PerRoundMode, PlayerMatchType } from '../../common/enums.ts';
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
import { useSetting } from './settings.ts';

const { fourPersonIndividual, singlePlayerPoints, doubleTeams } = GameType;

export function BaseSettings() {
  const isIndividual = useSetting('gameType') === fourPersonIndividual;
  return (
    <Section title="基础设置">
      <BuildMatchName />
      <BuildMatchAddress />
      {/* The individual competition begins as soon as all are there. */}
      {!isIndividual && (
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
}

export function MatchSettings() {
  const gameType = useSetting('gameType');
  return (
    <Section title="赛事设置">
      {gameType === fourPersonIndividual ? <IndividualRules /> : <RoundRules />}
      <BuildReward />
    </Section>
  );
}

function IndividualRules() {
  const isFixed = useSetting('playerMatchType') === PlayerMatchType.fixedTeammates;
  return (
    <>
      <PlayMatchTypeWidget />
      <AreaWrapper>
        <BuildPerRoundMode />
        <ModeRules />
      </AreaWrapper>
      {isFixed && <BuildPayTributeSwitch />}
      <BuildOutCardTime />
    </>
  );
}

function RoundRules() {
  const gameType = useSetting('gameType');
  const eliminates = isOn(useSetting('eliminateSwitch'));
  return (
    <>
      <BuildCardPlayingMode />
      <BuildTotalRound />
      {gameType === singlePlayerPoints || gameType === doubleTeams ? (
        <>
          <BuildPerRoundMode />
          <AreaWrapper>
            <ModeRules />
          </AreaWrapper>
          <BuildPayTributeSwitch />
        </>
      ) : (
        // Where all play the same cards, a round is always a number of deals.
        <>
          <BuildPerRoundCount />
          <LevelCardTypeWidget />
        </>
      )}
      <BuildOutCardTime />
      {gameType === singlePlayerPoints && (
        <>
          <BuildEliminateSwitch />
          {eliminates && <BuildEliminate />}
        </>
      )}
      <BuildPerRoundReadyTime />
    </>
  );
}

/** What the way of playing a round leaves open. */
function ModeRules() {
  const isIndividual = useSetting('gameType') === fourPersonIndividual;
  const perRoundMode = useSetting('perRoundMode');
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
          {isIndividual && <BuildOverGraded />}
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
    default:
      return null;
  }
}

export function OtherSettings() {
  const gameType = useSetting('gameType');
  const isPersonal = useSetting('matchLevel') === MatchLevel.personal;
  return (
    <Section title="其他设置">
      <BuildOrganizer />
      <BuildIcon />
      <BuildRealAuthSwitch />
      <BuildShowRealNameSwitch />
      {(gameType === singlePlayerPoints || gameType === doubleTeams) && (
        <>
          <BuildStraightFlushTipsSwitch />
          <BuildPlayCardTipsSwitch />
          <BuildSortCardSwitch />
        </>
      )}
      {!(isPersonal && gameType === fourPersonIndividual) && <BuildPublicSwitch />}
      <BuildHiddenNickSwitch />
    </Section>
  );
}

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className={styles.section}>
    <KtText color="var(--text-dim)" fontSize="text">
      {title}
    </KtText>
    <div className={styles.card}>{children}</div>
  </div>
);
