import { GameType, isOff, isOn, MatchType, QualificationType, Switch } from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchAwardData, PerRoundReadyTime } from '../../models/match_rules.ts';
import type { MatchDraft } from './draft.ts';

/** The settings that the server keeps as they are, by its own names for them. */
const ofEveryFormat = {
  entry_mode: 'entryMode',
  title: 'title',
  max_entry_limit: 'maxEntryLimit',
  card_playing_mode: 'cardPlayingMode',
  total_round: 'totalRound',
  per_round_count: 'perRoundCount',
  level_card_type: 'levelCardType',
  score_rule: 'scoreRule',
  hidden_nick_switch: 'hiddenNickSwitch',
  public_switch: 'publicSwitch',
  real_auth_switch: 'realAuthSwitch',
  random_assign_seat_switch: 'randomAssignSeatSwitch',
  show_realname_switch: 'showRealnameSwitch',
  out_card_time: 'outCardTime',
} as const;

const ofScheduled = { ...ofEveryFormat, rule_explain: 'ruleExplain', vip_free_level: 'vipFreeLevel' } as const;

const ofModes = {
  per_round_mode: 'perRoundMode',
  per_over_option: 'perOverOption',
  per_round_time: 'perRoundTime',
  pay_tribute_switch: 'payTributeSwitch',
} as const;

const ofIndividual = {
  ...ofEveryFormat,
  ...ofModes,
  match_mode: 'matchMode',
  player_match_type: 'playerMatchType',
  drag_card_switch: 'dragCardSwitch',
  spectator_show_hand_switch: 'spectatorShowHandSwitch',
  over_graded: 'overGraded',
} as const;

const ofDoubleTeams = {
  ...ofScheduled,
  ...ofModes,
  straight_flush_tips_switch: 'straightFlushTipsSwitch',
  play_card_tips_switch: 'playCardTipsSwitch',
  sort_card_switch: 'sortCardSwitch',
} as const;

const ofSinglePoints = { ...ofDoubleTeams, eliminate_switch: 'eliminateSwitch' } as const;

type Names = typeof ofSinglePoints & typeof ofIndividual;
export type SettingKey = keyof Names;

export const namesOf = (gameType: number | null): Partial<Names> =>
  ({ 6: ofIndividual, 7: ofSinglePoints, 8: ofDoubleTeams })[gameType ?? 0] ?? ofScheduled;

/** What the server is told about a match or a template. What is null isn't sent. */
export function requestOf(draft: MatchDraft) {
  const isOffline = draft.matchType === MatchType.offline;
  const settings = Object.entries(namesOf(draft.gameType)).map(([key, name]) => [key, draft[name]]);
  return {
    match_type: draft.matchType,
    game_type: draft.gameType,
    match_level: draft.matchLevel,
    creator_id: draft.creatorId,
    ...Object.fromEntries(settings),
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

function schedule(draft: MatchDraft, isOffline: boolean) {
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
