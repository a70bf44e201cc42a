import { GameType, isOff, isOn, MatchType, QualificationType, Switch } from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchForm } from '../../models/match_form.ts';
import type { MatchAwardData, PerRoundReadyTime } from '../../models/match_rules.ts';
import type { MatchDraft, MatchSettings } from './draft.ts';
import type { Moment } from './rules.ts';

/** What the server has in another form than the draft: `requestOf` and `settingsOf` know each of these. */
type Reshaped =
  | 'address'
  | 'eliminate'
  | 'icon'
  | 'joinPassword'
  | 'matchId'
  | 'openIcon'
  | 'openReward'
  | 'organizer'
  | 'perRoundReadyTime'
  | 'qualificationId'
  | 'qualificationNum'
  | 'qualificationOption'
  | 'qualificationTitle'
  | 'qualificationType'
  | 'reward'
  | 'signSwitch'
  | Moment;

type Kept = Exclude<keyof MatchSettings, Reshaped>;
/** The fields of the request that take such a value. */
type FieldFor<Value> = { [Key in keyof MatchForm]-?: [Value] extends [MatchForm[Key]] ? Key : never }[keyof MatchForm];

type Formats = (gameType: number | null) => boolean;
const everyFormat: Formats = () => true;
const isIndividual: Formats = (gameType) => gameType === GameType.fourPersonIndividual;
const isScheduled: Formats = (gameType) => !isIndividual(gameType);
const isSinglePoints: Formats = (gameType) => gameType === GameType.singlePlayerPoints;
const hasAids: Formats = (gameType) => isSinglePoints(gameType) || gameType === GameType.doubleTeams;
const hasModes: Formats = (gameType) => isIndividual(gameType) || hasAids(gameType);

/** All other settings: the server's name for each, and the formats that have it. */
const kept = {
  title: ['title', everyFormat],
  entryMode: ['entry_mode', everyFormat],
  maxEntryLimit: ['max_entry_limit', everyFormat],
  vipFreeLevel: ['vip_free_level', isScheduled],

  cardPlayingMode: ['card_playing_mode', everyFormat],
  totalRound: ['total_round', everyFormat],
  playerMatchType: ['player_match_type', isIndividual],
  perRoundMode: ['per_round_mode', hasModes],
  perOverOption: ['per_over_option', hasModes],
  overGraded: ['over_graded', isIndividual],
  perRoundCount: ['per_round_count', everyFormat],
  perRoundTime: ['per_round_time', hasModes],
  levelCardType: ['level_card_type', everyFormat],
  payTributeSwitch: ['pay_tribute_switch', hasModes],
  outCardTime: ['out_card_time', everyFormat],
  eliminateSwitch: ['eliminate_switch', isSinglePoints],
  matchMode: ['match_mode', isIndividual],
  randomAssignSeatSwitch: ['random_assign_seat_switch', everyFormat],
  ruleExplain: ['rule_explain', isScheduled],
  scoreRule: ['score_rule', everyFormat],

  realAuthSwitch: ['real_auth_switch', everyFormat],
  showRealnameSwitch: ['show_realname_switch', everyFormat],
  straightFlushTipsSwitch: ['straight_flush_tips_switch', hasAids],
  playCardTipsSwitch: ['play_card_tips_switch', hasAids],
  sortCardSwitch: ['sort_card_switch', hasAids],
  publicSwitch: ['public_switch', everyFormat],
  hiddenNickSwitch: ['hidden_nick_switch', everyFormat],
  dragCardSwitch: ['drag_card_switch', isIndividual],
  spectatorShowHandSwitch: ['spectator_show_hand_switch', isIndividual],
} as const satisfies { [Name in Kept]: [FieldFor<MatchSettings[Name]>, Formats] };

export type KeptField = (typeof kept)[Kept][0];

/** Under which names the server keeps the settings of a format as they are. */
export const keptIn = (gameType: number | null): [name: Kept, field: KeptField][] =>
  (Object.keys(kept) as Kept[]).filter((name) => kept[name][1](gameType)).map((name) => [name, kept[name][0]]);

/** What the server is told about a match or a template. What is null isn't sent. */
export function requestOf(draft: MatchDraft): MatchForm {
  const isOffline = draft.matchType === MatchType.offline;
  return {
    match_type: draft.matchType,
    game_type: draft.gameType,
    match_level: draft.matchLevel,
    creator_id: draft.creatorId,
    ...Object.fromEntries(keptIn(draft.gameType).map(([name, field]) => [field, draft[name]])),
    address: isOffline ? draft.address : null,
    icon_type: 2,
    icon: (draft.openIcon && draft.icon) || '',
    organizer: listText(filterOrganizer(draft)),
    reward: listText((draft.reward ?? []).map(rewardOf)),
    join_password: isOff(draft.publicSwitch) ? draft.joinPassword : null,
    ...(draft.gameType !== GameType.fourPersonIndividual && schedule(draft, isOffline)),
    ...(draft.gameType === GameType.singlePlayerPoints && {
      eliminate: listText((draft.eliminate ?? []).map(({ round, percent }) => ({ round, percent: percent ?? 0 }))),
    }),
  };
}

function schedule(draft: MatchDraft, isOffline: boolean): MatchForm {
  const { qualificationId: id, qualificationNum: num, qualificationTitle: title } = draft;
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

const sendable = (moment: string | null) => moment && KtTimeUtil.toBeijing(moment);

/** Without the rows that nothing was typed into. */
export const filterOrganizer = ({ organizer }: MatchDraft): string[] =>
  organizer?.map((name) => name.trim()).filter(Boolean) ?? [];

/** Without the rounds that begin at once. */
export const filterPerRoundReadyTime = ({ perRoundReadyTime }: MatchDraft): PerRoundReadyTime[] =>
  perRoundReadyTime?.filter(({ seconds }) => (seconds ?? 0) > 0) ?? [];

const rewardOf = ({ rank_from, rank_to, point_factor, memo, reward_data }: MatchAwardData) => ({
  rank_from: rank_from ?? '',
  rank_to: rank_to ?? '',
  point_factor: point_factor ?? '',
  memo: memo ?? '',
  reward_data: reward_data ?? [],
});

const listText = (list: unknown[]) => (list.length ? JSON.stringify(list) : null);
