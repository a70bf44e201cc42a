/*
 * Provides the form rows for how a match is played, for its rounds and for its prizes. Most of
 * them pass the name of a setting and its options to a shared row component. Rows that depend on
 * other settings read these with `useSetting`, and the editors of lists and prizes write back
 * through `change`. The settings are thus the state that the rows share: the format of the match,
 * for example, decides the options of one row and the title of another.
 */
import { GameType, isOn, MatchWalletType, PerRoundMode, PlayerMatchType } from '../../common/enums.ts';
import {
  ConfigData,
  getLevelCardTypeList,
  getPerRoundCountList,
  getPerRoundModeList,
} from '../../state/create_match/options.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import { AwardSettings } from './AwardSettings.tsx';
import { CreateMatchEliminate, CreateMatchPerRoundReadyTime } from './list_editors.tsx';
import { AreaWrapper, HorizontalItemWrapper, SettingChoice, SettingGrid, SettingSwitch, Tips } from './rows.tsx';
import { change, useSetting } from './settings.ts';

// How it is played

export const BuildCardPlayingMode = () => (
  <SettingChoice
    name="cardPlayingMode"
    title="打牌模式"
    options={ConfigData.cardPlayingModeList}
    tips={
      <Tips
        lines={[
          ['电子打牌', '使用Pemvo平台进行全流程竞技比赛。'],
          ['手抓牌', '线下纸牌对战，在Pemvo平台实时记分上报。'],
        ]}
      />
    }
  />
);

export const PlayMatchTypeWidget = () => (
  <SettingChoice
    name="playerMatchType"
    title="匹配规则"
    options={ConfigData.playerMatchTypeList}
    tips={
      <Tips
        lines={[
          ['顺时针轮换', '每副结束后，玩家按顺时针方向轮换队友。'],
          ['随机匹配', '每副结束后，系统随机匹配队友。'],
          ['固定队友', '固定队友参赛'],
        ]}
      />
    }
  />
);

/** Players who change partners all the time can't choose: they play a number of deals. */
export function BuildPerRoundMode() {
  // All three settings are read before the early return below, because React needs the same hooks
  // in the same order on each render.
  const gameType = useSetting('gameType');
  const perRoundMode = useSetting('perRoundMode');
  const playerMatchType = useSetting('playerMatchType');
  // Any format but the individual one for four may choose, whatever its matching rule. That one
  // may choose only with fixed teammates: with random matching both comparisons are false and the
  // mode becomes plain text.
  const canChoose = gameType !== GameType.fourPersonIndividual || playerMatchType === PlayerMatchType.fixedTeammates;
  if (canChoose) return <SettingChoice name="perRoundMode" title="玩法模式" options={getPerRoundModeList(gameType)} />;
  // Shows the stored mode without a way to change it. Nothing here resets the mode, so the text is
  // whatever `perRoundMode` holds, named for the current format.
  return (
    <HorizontalItemWrapper title="玩法模式">
      <KtText color="var(--text-dim)" fontSize="text" bgColor="var(--card)" borderRadius={6.67} padding="13px 16.67px">
        {PerRoundMode.getName(perRoundMode, gameType)}
      </KtText>
    </HorizontalItemWrapper>
  );
}

export const BuildPerOverOption = () => (
  <SettingGrid name="perOverOption" title="过几" isSubRow options={ConfigData.perOverOptionList} />
);

export const BuildOverGraded = () => (
  <SettingGrid
    name="overGraded"
    title="过级分"
    isSubRow
    options={ConfigData.overGradedList}
    tips={<Tips lines={[['过级分', '过A可获额外倍数得分']]} />}
  />
);

/**
 * Edits the same `perRoundCount` as `BuildPerRoundCount`, but as an upper limit and with another
 * list of options. The two rows share one value, so a number picked in one is also the number of
 * the other.
 */
export const BuildPerRoundCountLimit = () => (
  <SettingGrid name="perRoundCount" title="限打副数" isSubRow options={ConfigData.perRoundCountLimitList} />
);

export function BuildPerRoundTimeLimit() {
  // The format changes only the title here; the setting and its options are the same in both
  // cases.
  const isIndividual = useSetting('gameType') === GameType.fourPersonIndividual;
  const title = isIndividual ? '限时' : '限每轮时间';
  return <SettingGrid name="perRoundTime" title={title} isSubRow options={ConfigData.perRoundTimeLimitList} />;
}

export function BuildPerRoundCount({ isSubRow = false }) {
  const gameType = useSetting('gameType');
  const perRoundMode = useSetting('perRoundMode');
  // The choice of counts depends on the format and on the mode, so both are read even though this
  // row changes neither.
  const options = getPerRoundCountList({ gameType, perRoundMode });
  return <SettingGrid name="perRoundCount" title="副数" isSubRow={isSubRow} options={options} />;
}

export function LevelCardTypeWidget() {
  const gameType = useSetting('gameType');
  const playerMatchType = useSetting('playerMatchType');
  const options = getLevelCardTypeList({ gameType, playerMatchType });
  // Formats above 4 get the look of a sub row: 4 does not, 5 does. A format that isn't set counts
  // as 0 and gets a row of its own.
  return <SettingChoice name="levelCardType" title="级牌" isSubRow={(gameType ?? 0) > 4} options={options} />;
}

export const BuildPayTributeSwitch = () => <SettingSwitch name="payTributeSwitch" title="进贡" />;

export const BuildOutCardTime = () => (
  <SettingChoice name="outCardTime" title="出牌时间" options={ConfigData.outCardTimeList} />
);

// The rounds

export const BuildTotalRound = () => (
  <SettingGrid name="totalRound" title="总轮数" options={ConfigData.totalRoundList} />
);

export const BuildEliminateSwitch = () => <SettingSwitch name="eliminateSwitch" title="淘汰" />;

export function BuildEliminate() {
  // A list that isn't set is treated as an empty one, so the length below can be read.
  const value = useSetting('eliminate') ?? [];
  // Switching this off only hides the editor. The percentages stay in the settings and are there
  // again when it is switched on.
  const eliminates = isOn(useSetting('eliminateSwitch'));
  // The length is compared with 0 rather than used as the condition itself, since React would
  // print a bare 0 on the page but renders nothing for false.
  return (
    eliminates &&
    value.length > 0 && (
      <AreaWrapper>
        <CreateMatchEliminate value={value} onChange={(eliminate) => change({ eliminate })} />
      </AreaWrapper>
    )
  );
}

export function BuildPerRoundReadyTime() {
  const value = useSetting('perRoundReadyTime') ?? [];
  // No switch governs this list: it shows as soon as it has an entry. The heading is inside the
  // same condition, so it can't stand above an empty box.
  return (
    value.length > 0 && (
      <>
        <KtText color="var(--text-soft)" fontSize="text" margin="14px 0">
          每轮开赛倒计时
        </KtText>
        <AreaWrapper>
          <CreateMatchPerRoundReadyTime value={value} onChange={(perRoundReadyTime) => change({ perRoundReadyTime })} />
        </AreaWrapper>
      </>
    )
  );
}

// The prizes

export const BuildReward = () => (
  <AwardSettings
    targetId={useSetting('creatorId') ?? 0}
    walletType={MatchWalletType.fromMatchLevel(useSetting('matchLevel'))}
    value={useSetting('reward') ?? []}
    onChange={(reward) => change({ reward })}
    begun={useSetting('openReward')}
    onBegun={(openReward) => change({ openReward })}
  />
);
