import {
  CardPlayingMode,
  GameType,
  LevelCardType,
  MatchLevel,
  noLimit,
  PerRoundMode,
  PlayerMatchType,
  VipLevel,
} from '../../common/enums.ts';
import { LocalIconUtil } from '../../common/pictures.ts';
import { CreateMatchProvider, type MatchDraft } from '../../state/create_match/draft.ts';
import { QualificationOption } from '../../state/create_match/options.ts';
import { filterOrganizer, filterPerRoundReadyTime } from '../../state/create_match/request.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { AwardRow } from './AwardRow.tsx';
import { RoundText } from './list_editors.tsx';
import styles from './MatchPreview.module.css';
import { ContentItem, SubContentContainer, SubContentItem, TextContent, TitleContainer } from './preview_parts.tsx';

type Options = { draft: MatchDraft };

/** Everything that the match will be published with. */
export function MatchPreview() {
  const draft = useHolder(CreateMatchProvider);
  return (
    <>
      <TitleContainer title="基础设置">
        <BasicSettings draft={draft} />
      </TitleContainer>
      <TitleContainer title="赛事设置">
        <MatchRules draft={draft} />
        <Rewards draft={draft} />
      </TitleContainer>
      <TitleContainer title="其他设置">
        <OtherSettings draft={draft} />
      </TitleContainer>
    </>
  );
}

/** Four who play each other begin as soon as they are there, at their own table or at that of a venue. */
const isIndividual = ({ gameType }: MatchDraft) => gameType === GameType.fourPersonIndividual;
const isOfFour = (draft: MatchDraft) => isIndividual(draft) && draft.matchLevel === MatchLevel.personal;

const Switch = ({ label, isOn }: { label: string; isOn: boolean }) => (
  <ContentItem label={label} value={isOn ? '开' : '关'} />
);

function BasicSettings({ draft }: Options) {
  const isOffline = draft.matchType !== 1;
  return (
    <>
      <ContentItem label="赛事名称" value={draft.title} />
      {isOffline && !isOfFour(draft) && <ContentItem label="赛事地址" value={draft.address} />}
      {!isIndividual(draft) && (
        <>
          <ContentItem label="开赛时间" value={draft.startTime} />
          <ContentItem label="报名时间" value={draft.entryTime} />
          <ContentItem label="报名截止时间" value={draft.entryDeadline} />
          <EntryCondition draft={draft} />
          <ContentItem label="参赛人数上限" value={draft.maxEntryLimit ? `${draft.maxEntryLimit}人` : '无限'} />
          {isOffline && <Switch label="签到" isOn={draft.signSwitch === 2} />}
          {isOffline && draft.signSwitch === 2 && (
            <SubContentContainer>
              <SubContentItem label="签到时间" value={draft.signStartTime} />
              <SubContentItem label="签到截止时间" value={draft.signEndTime} />
            </SubContentContainer>
          )}
        </>
      )}
    </>
  );
}

function EntryCondition({ draft }: Options) {
  const { qualificationOption, vipFreeLevel: level, qualificationType } = draft;
  return (
    <>
      <ContentItem label="报名条件" value={QualificationOption.getName(qualificationOption ?? 1)} />
      {qualificationOption === QualificationOption.vipOrCard && (
        <SubContentContainer>
          {Boolean(level) && <SubContentItem label="会员等级" value={`VIP ${level} ${VipLevel.getVipName(level)}`} />}
          {qualificationType === 3 && (
            <>
              <SubContentItem label="资格卡" value={draft.qualificationTitle} />
              <SubContentItem label="资格卡数量" value={`${draft.qualificationNum} 张`} />
            </>
          )}
        </SubContentContainer>
      )}
    </>
  );
}

function MatchRules({ draft }: Options) {
  const { gameType, perRoundMode, perRoundCount, perRoundTime, eliminate } = draft;
  const isSwiss = gameType === 1 || gameType === 3;
  const isDoubleTeams = gameType === GameType.doubleTeams;
  const endsAtLevel = !isSwiss && perRoundMode === PerRoundMode.perRoundOver;
  const hasTimeLimit = endsAtLevel || (isDoubleTeams && perRoundMode === PerRoundMode.overA);
  const hasLevelCard = isSwiss || perRoundMode === PerRoundMode.perRoundCount;
  const readyTimes = filterPerRoundReadyTime(draft);
  const totalRound = <ContentItem label="总轮数" value={`${draft.totalRound} 轮`} />;
  return (
    <>
      {isIndividual(draft) ? (
        <ContentItem label="匹配规则" value={PlayerMatchType.getName(draft.playerMatchType)} />
      ) : (
        <ContentItem label="打牌模式" value={CardPlayingMode.getName(draft.cardPlayingMode)} />
      )}
      {!isIndividual(draft) && !isDoubleTeams && totalRound}
      {!isSwiss && <ContentItem label="玩法模式" value={PerRoundMode.getName(perRoundMode, gameType)} />}
      {endsAtLevel && <ContentItem label="过几" value={`过${draft.perOverOption}`} />}
      {isDoubleTeams && totalRound}
      {endsAtLevel && isIndividual(draft) && <ContentItem label="过级分" value={draft.overGraded} />}
      {endsAtLevel ? (
        <ContentItem label="限打副数" value={perRoundCount === noLimit ? '不限副数' : `${perRoundCount} 副`} />
      ) : (
        <ContentItem label={isSwiss ? '每轮计副数' : '副数'} value={`${perRoundCount} 副`} />
      )}
      {hasTimeLimit && (
        <ContentItem
          label={isIndividual(draft) ? '限时' : '限每轮时间'}
          value={perRoundTime === noLimit ? '不限时间' : `${Math.trunc((perRoundTime ?? 0) / 60)} 分钟`}
        />
      )}
      {hasLevelCard && <ContentItem label="级牌" value={LevelCardType.getName(draft.levelCardType)} />}
      {!isSwiss && (!isIndividual(draft) || draft.playerMatchType === PlayerMatchType.fixedTeammates) && (
        <Switch label="进贡" isOn={draft.payTributeSwitch === 2} />
      )}
      <ContentItem label="出牌时间" value={`${draft.outCardTime} 秒`} />
      {gameType === GameType.singlePlayerPoints && <Switch label="淘汰" isOn={draft.eliminateSwitch === 2} />}
      {gameType === GameType.singlePlayerPoints && draft.eliminateSwitch === 2 && (
        <>
          <ContentItem label="每轮淘汰比例" />
          <SubContentContainer>
            {eliminate?.map(({ round, percent }) => (
              <SubContentItem
                key={round}
                label={<RoundText round={round} text="轮淘汰比例" />}
                value={`${percent ?? 0} %`}
              />
            ))}
          </SubContentContainer>
        </>
      )}
      {!isIndividual(draft) && <ContentItem label="每轮开赛倒计时" />}
      {readyTimes.length > 0 && (
        <SubContentContainer>
          {readyTimes.map(({ round, seconds }) => (
            <SubContentItem
              key={round}
              label={<RoundText round={(round ?? 0) + 1} text="轮开赛前，准备时间" />}
              value={`${seconds} 秒`}
            />
          ))}
        </SubContentContainer>
      )}
    </>
  );
}

const Rewards = ({ draft: { reward } }: Options) =>
  reward &&
  reward.length > 0 && (
    <>
      <ContentItem label="奖励设置" />
      <SubContentContainer>
        {reward.map((award, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: nothing changes here
          <AwardRow key={place} award={award} />
        ))}
      </SubContentContainer>
    </>
  );

function OtherSettings({ draft }: Options) {
  const hasAids =
    draft.matchType === 1 &&
    (draft.gameType === GameType.singlePlayerPoints || draft.gameType === GameType.doubleTeams);
  return (
    <>
      {!isOfFour(draft) && (
        <>
          <ContentItem label="主办单位" />
          <TextContent>{filterOrganizer(draft).join('、')}</TextContent>
        </>
      )}
      <Switch label="宣传海报" isOn={draft.openIcon === true} />
      {draft.openIcon && draft.icon && (
        <div className={styles.poster}>
          <KtImage src={LocalIconUtil.getMatchIcon(draft.icon)} width={76.67} height={76.67} />
        </div>
      )}
      <Switch label="实名认证" isOn={draft.realAuthSwitch === 2} />
      {draft.realAuthSwitch === 2 && <Switch label="是否显示实名" isOn={draft.showRealnameSwitch === 2} />}
      {hasAids && (
        <>
          <Switch label="同花顺提示" isOn={draft.straightFlushTipsSwitch === 2} />
          <Switch label="出牌提示" isOn={draft.playCardTipsSwitch === 2} />
          <Switch label="一键理牌" isOn={draft.sortCardSwitch === 2} />
        </>
      )}
      {!isOfFour(draft) && <Switch label="密码房" isOn={draft.publicSwitch === 1} />}
      {!isOfFour(draft) && draft.publicSwitch === 1 && (
        <SubContentContainer>
          <SubContentItem label="密码" value={draft.joinPassword} />
        </SubContentContainer>
      )}
      <Switch label="隐藏选手名称" isOn={draft.hiddenNickSwitch === 2} />
    </>
  );
}
