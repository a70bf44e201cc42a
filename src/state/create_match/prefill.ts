/*
 * Turns a stored match or template into settings that a draft can begin with. settingsOf first
 * copies the fields that keptIn pairs with setting names, falling back on shown and then on null,
 * and lays the settings that need work over them; in that object a later entry wins over an
 * earlier one. Times, sign-in and qualification come along where the form has a start time, and
 * the percentages per round where it has that setting. openDraft hands the result to the draft's
 * begin.
 */
import {
  CardPlayingMode,
  EntryMode,
  GameType,
  LevelCardType,
  MatchLevel,
  MatchType,
  PerRoundMode,
  PlayerMatchType,
  QualificationType,
  Switch,
} from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { getMatchAwardDataFromReward } from '../../models/match_rules.ts';
import { nextHalfHour } from './defaults.ts';
import type { BasicParam, MatchSettings } from './draft.ts';
import { QualificationOption } from './options.ts';
import { hasSetting, type KeptField, keptIn } from './request.ts';
import { eachRound } from './rules.ts';

/** What a match and a template both tell. */
export type SavedMatch = Pick<
  MatchLiveListItemData,
  | KeptField
  | 'address'
  | 'eliminate'
  | 'entry_deadline'
  | 'entry_time'
  | 'icon'
  | 'id'
  | 'organizer'
  | 'per_round_ready_time'
  | 'qualification'
  | 'qualification_type'
  | 'reward'
  | 'sign_end_time'
  | 'sign_start_time'
  | 'sign_switch'
  | 'start_time'
>;

/**
 * Absent and null differ: a form without a start time gets no startTime key at all, while a match
 * that lacks the time gets null.
 */
type Settings = Partial<MatchSettings>;

/** What the form shows of rules that a server leaves out, as they are usual. They are sent like that, too. */
const shown: Settings = {
  vipFreeLevel: 0,
  cardPlayingMode: CardPlayingMode.devices,
  playerMatchType: PlayerMatchType.clockwise,
  perRoundMode: PerRoundMode.perRoundCount,
  levelCardType: LevelCardType.random,
  payTributeSwitch: Switch.off,
  outCardTime: 15,
  eliminateSwitch: Switch.off,
  realAuthSwitch: Switch.off,
  showRealnameSwitch: Switch.off,
  straightFlushTipsSwitch: Switch.off,
  playCardTipsSwitch: Switch.off,
  sortCardSwitch: Switch.off,
  publicSwitch: Switch.on,
  hiddenNickSwitch: Switch.off,
};

/** The settings of a match that is changed, or of a template: that one begins in half an hour, like any new match. */
export function settingsOf(match: SavedMatch, basics: BasicParam, { isTemplate = false } = {}): Settings {
  // Format, type and level come from the form that is opened, not from the match, and decide which
  // settings are filled.
  const { gameType, matchType, matchLevel } = basics;
  const isIndividual = gameType === GameType.fourPersonIndividual;
  // Individual play has an address only offline and outside the personal level; otherwise null
  // replaces whatever the match has. The other formats take the address over as it is.
  const hasAddress = !isIndividual || (matchType === MatchType.offline && matchLevel !== MatchLevel.personal);
  return {
    ...Object.fromEntries(keptIn(basics).map(([name, field]) => [name, match[field] ?? shown[name] ?? null])),
    // Who plays at a real table gets no help from it.
    ...(matchType !== MatchType.online && {
      straightFlushTipsSwitch: null,
      playCardTipsSwitch: null,
      sortCardSwitch: null,
    }),
    matchId: match.id,
    entryMode:
      match.entry_mode ?? (isIndividual || gameType === GameType.singlePlayerPoints ? EntryMode.alone : EntryMode.team),
    maxEntryLimit: match.max_entry_limit ?? (isIndividual ? 4 : 0),
    address: hasAddress ? match.address : null,
    organizer: match.organizer,
    reward: match.reward?.map(getMatchAwardDataFromReward) ?? null,
    openIcon: Boolean(match.icon),
    icon: match.icon,
    ...(hasSetting(basics, 'startTime') && { ...schedule(match), ...(isTemplate ? soon() : times(match)) }),
    ...(hasSetting(basics, 'eliminate') && {
      eliminate: eachRound(match.total_round, match.eliminate ?? [], (round) => ({ round, percent: null })),
    }),
  };
}

/**
 * Unpacks the nested qualification into flat settings, with id, title and number null if there is
 * none. Rounds that the match leaves out are filled in: with only round 3 stored, rounds 1 and 2
 * get null seconds.
 */
const schedule = (match: SavedMatch): Settings => ({
  qualificationOption:
    match.qualification_type === QualificationType.free ? QualificationOption.free : QualificationOption.vipOrCard,
  qualificationType: match.qualification_type ?? QualificationType.free,
  qualificationId: match.qualification?.id ?? null,
  qualificationTitle: match.qualification?.title ?? null,
  qualificationNum: match.qualification?.num ?? null,
  signSwitch: match.sign_switch ?? 1,
  // A round that isn't among them begins at once.
  perRoundReadyTime: eachRound(match.total_round, match.per_round_ready_time ?? [], (round) => ({
    round,
    seconds: null,
  })),
});

/**
 * Compared with null rather than tested for truth, so that zero still counts as a time.
 */
const timeText = (seconds: number | null) => (seconds === null ? null : KtTimeUtil.timeFormat(seconds));

const times = (match: SavedMatch): Settings => ({
  startTime: timeText(match.start_time),
  entryTime: timeText(match.entry_time),
  entryDeadline: timeText(match.entry_deadline),
  signStartTime: timeText(match.sign_start_time),
  signEndTime: timeText(match.sign_end_time),
});

/**
 * At 23:45 a template gets sign-up and sign-in from 23:45 to 00:15, and a start at 00:15.
 */
function soon(): Settings {
  const next = nextHalfHour();
  return { ...next, signStartTime: next.entryTime, signEndTime: next.entryDeadline };
}
