/*
 * Turns a match draft into a list of rules, each a pair of whether it holds and the message for
 * when it doesn't. The checklist picks its rules by level, match type and format, and asks for a
 * schedule just where the draft has a start time to settle. For the order of the moments it relies
 * on whyNotThen, whose reasons become rules here. The clock is read while a list is being built,
 * so a list tells only about the moment of its making.
 */
import { GameType, isOff, isOn, MatchLevel, MatchType, PerRoundMode, QualificationType } from '../../common/enums.ts';
import { type LimitedText, whyTooLong } from '../../common/text_limits.ts';
import { KtTimeUtil } from '../../common/time.ts';
import { type Rule, ValidatePatterns } from '../../common/validation.ts';
import type { MatchDraft } from './draft.ts';
import { QualificationOption } from './options.ts';
import { filterOrganizer, hasSetting } from './request.ts';
import { type Moment, whyNotThen } from './rules.ts';

const { isNotEmpty } = ValidatePatterns;
/**
 * A reason without any text means that nothing is wrong, so the rule holds.
 */
const holds = (problem: string): Rule => [!problem, problem];
/** What is typed fits. A template may bring along what doesn't. */
const fits = (name: LimitedText, text: string | null) => holds(whyTooLong(name, text ?? ''));
/**
 * Null counts as 0, so a number that was never filled in fails like a typed 0.
 */
const isAtLeastOne = (value: number | null, message: string): Rule => [(value ?? 0) >= 1, message];

/** What must be settled before others see the match, in the order of the form. */
export function checklist(draft: MatchDraft): Rule[] {
  const isPersonal = draft.matchLevel === MatchLevel.personal;
  const isOffline = draft.matchType === MatchType.offline;
  const isIndividual = draft.gameType === GameType.fourPersonIndividual;
  return [
    isNotEmpty(draft.title, '请填写赛事名称'),
    fits('title', draft.title),
    ...(isOffline && !isPersonal ? [isNotEmpty(draft.address, '请填写比赛地址'), fits('address', draft.address)] : []),
    ...(hasSetting(draft, 'startTime') ? schedule(draft, isOffline) : []),
    ...(isIndividual && draft.perRoundMode === PerRoundMode.perRoundOver
      ? []
      : [isAtLeastOne(draft.perRoundCount, isIndividual ? '请填写副数' : '请填写每轮计副数')]),
    ...(isPersonal
      ? []
      : [
          isNotEmpty(filterOrganizer(draft), '请填写主办单位'),
          ...filterOrganizer(draft).map((name) => fits('organizer', name)),
        ]),
    [!isOff(draft.publicSwitch) || /^\d{6}$/.test(draft.joinPassword ?? ''), '请填写6位数字密码'],
  ];
}

/** For a new match: while its form stood open, the time in which people could enter it may have passed. */
export function canStillBeEntered(draft: MatchDraft): Rule[] {
  // A format without a start time has no hours that could run out.
  if (!hasSetting(draft, 'startTime')) return [];
  return [
    [!hasPassed(draft.startTime), startHasPassed],
    [!hasPassed(draft.entryDeadline), '报名截止时间已过，请重新选择'],
  ];
}

const startHasPassed = '开赛时间已过，请重新选择';
/**
 * Texts compare like times because they run from year to second. The present second counts as
 * passed, and so does a missing time, which sorts before everything.
 */
const hasPassed = (time: string | null) => (time ?? '') <= KtTimeUtil.timeFormatByMilliSecond(KtTimeUtil.getNow());

/** Each moment was right when it was chosen. Others may have changed since, and time goes on. */
function isInTime(draft: MatchDraft, moment: Moment): Rule {
  // A start that has passed is named instead of the moment's own problem, but only if there is
  // one: by itself it fails nothing here.
  const problem = whyNotThen(draft, moment, draft[moment] ?? '');
  return holds(problem && hasPassed(draft.startTime) ? startHasPassed : problem);
}

/**
 * The checks for missing times come before those of their order, so an empty field is first
 * reported as empty. With vipOrCard, a level of 0 and a type of 0 fail together; level 3 alone is
 * enough.
 */
const schedule = (draft: MatchDraft, isOffline: boolean): Rule[] => [
  isNotEmpty(draft.startTime, '请填写开赛时间'),
  isNotEmpty(draft.entryTime, '请填写报名开始时间'),
  isNotEmpty(draft.entryDeadline, '请填写报名截止时间'),
  [
    draft.qualificationOption !== QualificationOption.vipOrCard ||
      Boolean(draft.vipFreeLevel || draft.qualificationType),
    '请选择会员等级或资格卡',
  ],
  ...(draft.qualificationType === QualificationType.card
    ? [isAtLeastOne(draft.qualificationNum, '请填写资格卡数量')]
    : []),
  isInTime(draft, 'entryTime'),
  isInTime(draft, 'entryDeadline'),
  ...(isOffline && isOn(draft.signSwitch)
    ? [
        isNotEmpty(draft.signStartTime, '请填写签到开始时间'),
        isNotEmpty(draft.signEndTime, '请填写签到截止时间'),
        isInTime(draft, 'signStartTime'),
        isInTime(draft, 'signEndTime'),
      ]
    : []),
  isAtLeastOne(draft.totalRound, '请填写比赛总轮数'),
];
