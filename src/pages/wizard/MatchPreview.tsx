/*
 * Renders the match draft as rows of labels and values in three titled groups. MatchPreview takes
 * the draft from its holder and hands the same object to the section components, which read it and
 * change nothing. Which rows appear depends on hasSetting, on the game type and on the values
 * themselves, so a row that makes no sense for a format is left out instead of being shown empty.
 * Nested values, such as sign-in times or prizes, stand in a sub-container below the row they
 * belong to.
 */
import {
  CardPlayingMode,
  EntryMode,
  GameType,
  isOff,
  isOn,
  LevelCardType,
  MatchLevel,
  MatchType,
  noLimit,
  PerRoundMode,
  PlayerMatchType,
  QualificationType,
  VipLevel,
} from '../../common/enums.ts';
import { LocalIconUtil } from '../../common/pictures.ts';
import { CreateMatchProvider, type MatchDraft } from '../../state/create_match/draft.ts';
import { QualificationOption } from '../../state/create_match/options.ts';
import { filterOrganizer, filterPerRoundReadyTime, hasSetting } from '../../state/create_match/request.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { AwardRow } from './AwardRow.tsx';
import { RoundText } from './list_editors.tsx';
import styles from './MatchPreview.module.css';
import { ContentItem, SubContentContainer, SubContentItem, TextContent, TitleContainer } from './preview_parts.tsx';

/**
 * The sections share these props, so a new one needs just the draft and derives its conditions
 * itself.
 */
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
/**
 * Needs both the game type and the personal level. Such a match shows no address, no organisers
 * and no password rows, whereas the same game type at another level does.
 */
const isOfFour = (draft: MatchDraft) => isIndividual(draft) && draft.matchLevel === MatchLevel.personal;

/**
 * Within this component isOn is the boolean prop and hides the imported function of the same name.
 * Callers therefore turn the stored value into a boolean with isOn or isOff first.
 */
const Switch = ({ label, isOn }: { label: string; isOn: boolean }) => (
  <ContentItem label={label} value={isOn ? '开' : '关'} />
);

/**
 * The setting startTime stands for the whole block: without it the times, the entry condition, the
 * limit and the sign-in rows all go. A limit of 0 or none reads 无限, while 16 is followed by the
 * unit of the entry mode. Sign-in times need an offline match and the switch turned on.
 */
function BasicSettings({ draft }: Options) {
  const isOffline = draft.matchType !== MatchType.online;
  return (
    <>
      <ContentItem label="赛事名称" value={draft.title} />
      {isOffline && !isOfFour(draft) && <ContentItem label="赛事地址" value={draft.address} />}
      {hasSetting(draft, 'startTime') && (
        <>
          <ContentItem label="开赛时间" value={draft.startTime} />
          <ContentItem label="报名时间" value={draft.entryTime} />
          <ContentItem label="报名截止时间" value={draft.entryDeadline} />
          <EntryCondition draft={draft} />
          <ContentItem
            label="参赛人数上限"
            value={draft.maxEntryLimit ? `${draft.maxEntryLimit}${EntryMode.getUnit(draft.entryMode)}` : '无限'}
          />
          {isOffline && <Switch label="签到" isOn={isOn(draft.signSwitch)} />}
          {isOffline && isOn(draft.signSwitch) && (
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

/**
 * A missing option is named as option 1 and shows no details. Under vipOrCard the level and the
 * card are tested separately, so either or both can appear; level 0 means that no membership is
 * asked for and hides its row.
 */
function EntryCondition({ draft }: Options) {
  const { qualificationOption, vipFreeLevel: level, qualificationType } = draft;
  return (
    <>
      <ContentItem label="报名条件" value={QualificationOption.getName(qualificationOption ?? 1)} />
      {qualificationOption === QualificationOption.vipOrCard && (
        <SubContentContainer>
          {Boolean(level) && <SubContentItem label="会员等级" value={`VIP ${level} ${VipLevel.getVipName(level)}`} />}
          {qualificationType === QualificationType.card && (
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

/**
 * The order of the rows depends on the format: the total of rounds comes before the play mode, but
 * after it for doubleTeams, and an individual match has none.
 */
function MatchRules({ draft }: Options) {
  const { perRoundMode, perRoundCount, perRoundTime, eliminate } = draft;
  const hasModes = hasSetting(draft, 'perRoundMode');
  const isDoubleTeams = draft.gameType === GameType.doubleTeams;
  const endsAtLevel = perRoundMode === PerRoundMode.perRoundOver;
  // Play that ends at a level has a time limit in any format, play by overA just for doubleTeams.
  // The time is divided by 60 and cut to whole minutes below, so 5400 gives 90 分钟 and a missing
  // value 0 分钟.
  const hasTimeLimit = endsAtLevel || (isDoubleTeams && perRoundMode === PerRoundMode.overA);
  // The level card is shown for formats without play modes and, where there are modes, for the one
  // that counts deals.
  const hasLevelCard = !hasModes || perRoundMode === PerRoundMode.perRoundCount;
  // noLimit is a marker and must be tested before the number is printed. The time per round below
  // is treated the same way.
  const deals = perRoundCount === noLimit ? '不限副数' : `${perRoundCount} 副`;
  // The round of an entry is shown plus one: the entry with round 2 is the time before 第 3 轮. The
  // elimination rows above print their round unchanged, so the two lists must not share one
  // formula.
  const readyTimes = filterPerRoundReadyTime(draft);
  // Built once and placed at one of two spots below, whose conditions exclude each other, so it
  // cannot appear twice.
  const totalRound = <ContentItem label="总轮数" value={`${draft.totalRound} 轮`} />;
  return (
    <>
      {isIndividual(draft) ? (
        <ContentItem label="匹配规则" value={PlayerMatchType.getName(draft.playerMatchType)} />
      ) : (
        <ContentItem label="打牌模式" value={CardPlayingMode.getName(draft.cardPlayingMode)} />
      )}
      {!isIndividual(draft) && !isDoubleTeams && totalRound}
      {hasModes && <ContentItem label="玩法模式" value={PerRoundMode.getName(perRoundMode, draft.gameType)} />}
      {endsAtLevel && <ContentItem label="过几" value={`过${draft.perOverOption}`} />}
      {isDoubleTeams && totalRound}
      {endsAtLevel && hasSetting(draft, 'overGraded') && <ContentItem label="过级分" value={draft.overGraded} />}
      <ContentItem label={endsAtLevel ? '限打副数' : hasModes ? '副数' : '每轮计副数'} value={deals} />
      {hasTimeLimit && (
        <ContentItem
          label={isIndividual(draft) ? '限时' : '限每轮时间'}
          value={perRoundTime === noLimit ? '不限时间' : `${Math.trunc((perRoundTime ?? 0) / 60)} 分钟`}
        />
      )}
      {hasLevelCard && <ContentItem label="级牌" value={LevelCardType.getName(draft.levelCardType)} />}
      {hasSetting(draft, 'payTributeSwitch') &&
        (!isIndividual(draft) || draft.playerMatchType === PlayerMatchType.fixedTeammates) && (
          <Switch label="进贡" isOn={isOn(draft.payTributeSwitch)} />
        )}
      <ContentItem label="出牌时间" value={`${draft.outCardTime} 秒`} />
      {hasSetting(draft, 'eliminateSwitch') && <Switch label="淘汰" isOn={isOn(draft.eliminateSwitch)} />}
      {isOn(draft.eliminateSwitch) && (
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
      {hasSetting(draft, 'perRoundReadyTime') && <ContentItem label="每轮开赛倒计时" />}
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

/**
 * With no list or an empty one the whole block goes, heading included.
 */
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

/**
 * 密码房 is the reverse of publicSwitch: it reads 开 when that is off, and then the password follows.
 * The poster needs both openIcon and a chosen icon. Whether the real name is shown matters only
 * with authentication on, so that row depends on it. The three playing aids appear together for
 * online matches, with sortCardSwitch deciding for all of them.
 */
function OtherSettings({ draft }: Options) {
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
      <Switch label="实名认证" isOn={isOn(draft.realAuthSwitch)} />
      {isOn(draft.realAuthSwitch) && <Switch label="是否显示实名" isOn={isOn(draft.showRealnameSwitch)} />}
      {draft.matchType === MatchType.online && hasSetting(draft, 'sortCardSwitch') && (
        <>
          <Switch label="同花顺提示" isOn={isOn(draft.straightFlushTipsSwitch)} />
          <Switch label="出牌提示" isOn={isOn(draft.playCardTipsSwitch)} />
          <Switch label="一键理牌" isOn={isOn(draft.sortCardSwitch)} />
        </>
      )}
      {!isOfFour(draft) && <Switch label="密码房" isOn={isOff(draft.publicSwitch)} />}
      {!isOfFour(draft) && isOff(draft.publicSwitch) && (
        <SubContentContainer>
          <SubContentItem label="密码" value={draft.joinPassword} />
        </SubContentContainer>
      )}
      <Switch label="隐藏选手名称" isOn={isOn(draft.hiddenNickSwitch)} />
    </>
  );
}
