/*
 * Turns the draft of a match into the form that the server takes. One table tells for each setting
 * which formats have it and, where the value goes out unchanged, under which field. `keptIn`
 * narrows the table to the draft's format, and `requestOf` copies what remains, then adds the
 * fields that need converting, defaults or a condition. `schedule` contributes the times,
 * qualification and sign-in of every format but the individual one. The draft itself is only read.
 */
import { GameType, isOff, isOn, MatchType, QualificationType, Switch } from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchForm } from '../../models/match_form.ts';
import type { MatchAwardData, PerRoundReadyTime } from '../../models/match_rules.ts';
import type { MatchDraft, MatchSettings } from './draft.ts';

/**
 * The table must have a row for each of these: through its `satisfies` clause, a setting added to
 * `MatchSettings` fails to compile until its formats are stated here.
 */
type Name = keyof MatchSettings;
/** The fields of the request that take such a value. */
type FieldFor<Value> = { [Key in keyof MatchForm]-?: [Value] extends [MatchForm[Key]] ? Key : never }[keyof MatchForm];

type Formats = (gameType: number | null) => boolean;
const everyFormat: Formats = () => true;
const isIndividual: Formats = (gameType) => gameType === GameType.fourPersonIndividual;
/**
 * Defined as the opposite of individual, so a draft whose format is still null counts as
 * scheduled, while the checks for particular formats all say no to it.
 */
const isScheduled: Formats = (gameType) => !isIndividual(gameType);
const isSinglePoints: Formats = (gameType) => gameType === GameType.singlePlayerPoints;
const hasAids: Formats = (gameType) => isSinglePoints(gameType) || gameType === GameType.doubleTeams;
/**
 * Three formats in all: individual, single points and double teams. For others the round mode and
 * what hangs on it stay out of the request, even if the draft holds values.
 */
const hasModes: Formats = (gameType) => isIndividual(gameType) || hasAids(gameType);

/**
 * The formats that have a setting, and the server's name for it. Where there is none, the server has it in another form:
 * `requestOf` and `settingsOf` know each of these.
 */
const settings = {
  matchId: [everyFormat],
  title: [everyFormat, 'title'],
  address: [everyFormat],
  startTime: [isScheduled],
  entryTime: [isScheduled],
  entryDeadline: [isScheduled],
  entryMode: [everyFormat, 'entry_mode'],
  maxEntryLimit: [everyFormat, 'max_entry_limit'],
  qualificationOption: [isScheduled],
  qualificationType: [isScheduled],
  qualificationId: [isScheduled],
  qualificationTitle: [isScheduled],
  qualificationNum: [isScheduled],
  vipFreeLevel: [isScheduled, 'vip_free_level'],
  signSwitch: [isScheduled],
  signStartTime: [isScheduled],
  signEndTime: [isScheduled],

  cardPlayingMode: [everyFormat, 'card_playing_mode'],
  totalRound: [everyFormat, 'total_round'],
  playerMatchType: [isIndividual, 'player_match_type'],
  perRoundMode: [hasModes, 'per_round_mode'],
  perOverOption: [hasModes, 'per_over_option'],
  overGraded: [isIndividual, 'over_graded'],
  perRoundCount: [everyFormat, 'per_round_count'],
  perRoundTime: [hasModes, 'per_round_time'],
  levelCardType: [everyFormat, 'level_card_type'],
  payTributeSwitch: [hasModes, 'pay_tribute_switch'],
  outCardTime: [everyFormat, 'out_card_time'],
  eliminateSwitch: [isSinglePoints, 'eliminate_switch'],
  eliminate: [isSinglePoints],
  perRoundReadyTime: [isScheduled],
  reward: [everyFormat],
  openReward: [everyFormat],
  matchMode: [isIndividual, 'match_mode'],
  randomAssignSeatSwitch: [everyFormat, 'random_assign_seat_switch'],
  ruleExplain: [isScheduled, 'rule_explain'],
  scoreRule: [everyFormat, 'score_rule'],

  organizer: [everyFormat],
  openIcon: [everyFormat],
  icon: [everyFormat],
  realAuthSwitch: [everyFormat, 'real_auth_switch'],
  showRealnameSwitch: [everyFormat, 'show_realname_switch'],
  straightFlushTipsSwitch: [hasAids, 'straight_flush_tips_switch'],
  playCardTipsSwitch: [hasAids, 'play_card_tips_switch'],
  sortCardSwitch: [hasAids, 'sort_card_switch'],
  publicSwitch: [everyFormat, 'public_switch'],
  joinPassword: [everyFormat],
  hiddenNickSwitch: [everyFormat, 'hidden_nick_switch'],
  dragCardSwitch: [isIndividual, 'drag_card_switch'],
  spectatorShowHandSwitch: [isIndividual, 'spectator_show_hand_switch'],
} as const satisfies { [N in Name]: [Formats, FieldFor<MatchSettings[N]>?] };

/** Whether matches of that format have this setting: whatever begins, shows or sends one asks here. */
export const hasSetting = ({ gameType }: WithFormat, name: Name): boolean => settings[name][0](gameType);
type WithFormat = Pick<MatchDraft, 'gameType'>;

/**
 * Rows with a field name match the two-part tuple; rows without one become `never` and drop out of
 * the union. This needs the table's `as const`. The cast in `keptIn` relies on the same
 * distinction, which its filter makes at run time.
 */
type Kept = { [N in Name]: (typeof settings)[N] extends readonly [Formats, string] ? N : never }[Name];
export type KeptField = (typeof settings)[Kept][1];

/** Under which names the server keeps the settings of a format as they are. */
export const keptIn = (match: WithFormat): [name: Kept, field: KeptField][] =>
  (Object.keys(settings) as Kept[])
    .filter((name) => settings[name][1] && hasSetting(match, name))
    .map((name) => [name, settings[name][1]]);

/** What the server is told about a match or a template. What is null isn't sent. */
export function requestOf(draft: MatchDraft): MatchForm {
  // A match type that is still null counts as not offline, so the address goes out as null and the
  // sign-in fields are left out.
  const isOffline = draft.matchType === MatchType.offline;
  return {
    match_type: draft.matchType,
    game_type: draft.gameType,
    match_level: draft.matchLevel,
    creator_id: draft.creatorId,
    ...Object.fromEntries(keptIn(draft).map(([name, field]) => [field, draft[name]])),
    address: isOffline ? draft.address : null,
    icon_type: 2,
    icon: (draft.openIcon && draft.icon) || '',
    organizer: listText(filterOrganizer(draft)),
    reward: listText((draft.reward ?? []).map(rewardOf)),
    join_password: isOff(draft.publicSwitch) ? draft.joinPassword : null,
    ...(hasSetting(draft, 'startTime') && schedule(draft, isOffline)),
    ...(hasSetting(draft, 'eliminate') && {
      eliminate: listText((draft.eliminate ?? []).map(({ round, percent }) => ({ round, percent: percent ?? 0 }))),
    }),
  };
}

/**
 * Spread into the request only for formats that have a start time. Sign-in depends on two
 * conditions: an online match sends none of its fields, an offline one with the switch off sends
 * just the switch, and one with it on sends both times as well.
 */
function schedule(draft: MatchDraft, isOffline: boolean): MatchForm {
  // The short names become the keys of the JSON text below, so renaming them changes what the
  // server receives.
  const { qualificationId: id, qualificationNum: num, qualificationTitle: title } = draft;
  // Only a missing value becomes free. The 0 that `follow.qualificationOption` sets for the other
  // options passes through.
  const qualificationType = draft.qualificationType ?? QualificationType.free;
  const signSwitch = draft.signSwitch ?? Switch.off;
  return {
    start_time: sendable(draft.startTime),
    entry_time: sendable(draft.entryTime),
    entry_deadline: sendable(draft.entryDeadline),
    qualification_type: qualificationType,
    qualification: qualificationType === QualificationType.card ? JSON.stringify({ id, num, title }) : '',
    per_round_ready_time: listText(filterPerRoundReadyTime(draft)),
    ...(isOffline && { sign_switch: signSwitch }),
    ...(isOffline &&
      isOn(signSwitch) && {
        sign_start_time: sendable(draft.signStartTime),
        sign_end_time: sendable(draft.signEndTime),
      }),
  };
}

/**
 * Null is returned before any conversion, so a moment not yet chosen stays null.
 */
const sendable = (moment: string | null) => moment && KtTimeUtil.toBeijing(moment);

/** Without the rows that nothing was typed into. */
export const filterOrganizer = ({ organizer }: MatchDraft): string[] =>
  organizer?.map((name) => name.trim()).filter(Boolean) ?? [];

/** Without the rounds that begin at once. */
export const filterPerRoundReadyTime = ({ perRoundReadyTime }: MatchDraft): PerRoundReadyTime[] =>
  perRoundReadyTime?.filter(({ seconds }) => (seconds ?? 0) > 0) ?? [];

/**
 * Gaps are filled because the entry ends up inside JSON text, where an undefined key would vanish.
 * An award with only `rank_from` 1 becomes rank_from 1, three empty texts and an empty
 * `reward_data`. A 0 is kept.
 */
const rewardOf = ({ rank_from, rank_to, point_factor, memo, reward_data }: MatchAwardData) => ({
  rank_from: rank_from ?? '',
  rank_to: rank_to ?? '',
  point_factor: point_factor ?? '',
  memo: memo ?? '',
  reward_data: reward_data ?? [],
});

/**
 * An empty list gives null, not the text of an empty array, and so isn't sent. Organisers of one
 * blank row and "A " are trimmed to one name and sent as ["A"]; a blank row alone gives null.
 */
const listText = (list: unknown[]) => (list.length ? JSON.stringify(list) : null);
