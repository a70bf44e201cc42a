import { KtTimeUtil } from '../../common/time.ts';
import type { EliminateData, MatchAwardData, PerRoundReadyTime } from '../../models/match_rules.ts';
import { holderOf } from '../holder.ts';
import { beginTrial } from '../trial.ts';
import { follow, moments } from './rules.ts';

/**
 * What an organiser settles about a match. Switches hold the server's codes: 2 is on, 1 off. Times are local, as texts
 * ("2025-05-01 10:00:00"). Lists are replaced, never changed in place.
 */
export const noMatch = {
  /** Of the match or template that is being changed. */
  matchId: null as number | null,
  title: null as string | null,
  address: null as string | null,
  startTime: null as string | null,
  /** When sign-up opens. */
  entryTime: null as string | null,
  entryDeadline: null as string | null,
  /** 1 alone, 2 as a team. */
  entryMode: null as number | null,
  /** 0 is no limit. */
  maxEntryLimit: null as number | null,
  /** `QualificationOption`. */
  qualificationOption: null as number | null,
  /** 1 free, 3 by a card; 0 by membership alone, or while nothing is chosen yet. */
  qualificationType: null as number | null,
  qualificationId: null as number | null,
  qualificationTitle: null as string | null,
  qualificationNum: null as number | null,
  /** From this membership level on entry is free; 0 is none. */
  vipFreeLevel: null as number | null,
  signSwitch: null as number | null,
  signStartTime: null as string | null,
  signEndTime: null as string | null,

  cardPlayingMode: null as number | null,
  totalRound: null as number | null,
  playerMatchType: null as number | null,
  perRoundMode: null as number | null,
  perOverOption: null as string | null,
  /** How much more passing the ace scores. */
  overGraded: null as number | null,
  perRoundCount: null as number | null,
  /** In seconds. */
  perRoundTime: null as number | null,
  levelCardType: null as number | null,
  payTributeSwitch: null as number | null,
  outCardTime: null as number | null,
  eliminateSwitch: null as number | null,
  /** A step for every round but the last. */
  eliminate: null as EliminateData[] | null,
  /** One for every round but the last, after which it stands; without seconds while it is being typed. */
  perRoundReadyTime: null as PerRoundReadyTime[] | null,
  reward: null as MatchAwardData[] | null,
  /** An award that is still being put together. It isn't sent. */
  openReward: null as MatchAwardData | null,
  matchMode: null as number | null,
  randomAssignSeatSwitch: null as number | null,
  ruleExplain: null as string | null,
  scoreRule: null as string | null,

  /** A text for each row, empty ones too. */
  organizer: null as string[] | null,
  /** The match has a poster of its own, `icon`. */
  openIcon: null as boolean | null,
  icon: null as string | null,
  realAuthSwitch: null as number | null,
  showRealnameSwitch: null as number | null,
  straightFlushTipsSwitch: null as number | null,
  playCardTipsSwitch: null as number | null,
  sortCardSwitch: null as number | null,
  /** 2 public, 1 a room with `joinPassword`. */
  publicSwitch: null as number | null,
  joinPassword: null as string | null,
  hiddenNickSwitch: null as number | null,
  dragCardSwitch: null as number | null,
  spectatorShowHandSwitch: null as number | null,
};

/** What is settled before the form opens. */
export type BasicParam = {
  /** `MatchLevel`: whose match it is. */
  matchLevel: number;
  /** The zone, venue or user. */
  creatorId: number;
  /** 1 online, 2 offline. */
  matchType: number;
  gameType: number;
};
const noBasics: { [K in keyof BasicParam]: number | null } = {
  matchLevel: null,
  creatorId: null,
  matchType: null,
  gameType: null,
};

export type MatchSettings = typeof noMatch;
export type MatchDraft = MatchSettings & typeof noBasics;

type Name = keyof MatchSettings;
const names = Object.keys(noMatch) as Name[];
const isMoment = (name: string) => (moments as readonly string[]).includes(name);
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

const noDraft = {
  ...noBasics,
  ...noMatch,
  isTemplate: false,
  /** What the form began with, or what is there by now. */
  start: noMatch,
  /** What the user has picked or typed, the latest last. */
  chosen: [] as Name[],
  /** What has been sent to make a match, or a template, of it. */
  trials: { match: beginTrial(), template: beginTrial() },
};

/** The one match, or template of a match, that is being made or changed. */
export class CreateMatchProvider extends holderOf(noDraft) {
  /** An existing match or template is being changed. */
  isEditMode(): boolean {
    return Boolean(this.matchId);
  }

  /** Takes what the organiser picked or typed. */
  change(values: Partial<MatchSettings>): void {
    choose(this, values);
    this.chosen = [...this.chosen.filter((name) => !(name in values)), ...(Object.keys(values) as Name[])];
    this.notify();
  }

  /** Whether something would be lost with the draft: also the knowledge that a match may have come of it. */
  get isChanged(): boolean {
    return this.isSent || names.some((name) => this.hasChanged(name));
  }

  private get isSent(): boolean {
    return Object.values(this.trials).some(({ sent, earlier }) => sent.length + earlier.length > 0);
  }

  private hasChanged = (name: Name) => !isSame(this[name], this.start[name]);

  /**
   * Begins anew: nothing is left of the match before. Of a draft that was `kept` comes what the user has changed; its hours
   * don't if the start has passed meanwhile.
   */
  begin(
    basics: BasicParam,
    settings: Partial<MatchSettings>,
    { isTemplate = false, kept = new CreateMatchProvider() } = {},
  ): void {
    const { trials, chosen } = kept;
    const start = { ...noMatch, ...settings };
    const now = KtTimeUtil.timeFormatByMilliSecond(KtTimeUtil.getNow());
    const past = kept.startTime && kept.startTime <= now ? moments : [];
    this.set({ ...kept.changesOn(start, past), ...basics, isTemplate, start, chosen, trials: again(trials) });
  }

  /** Others have changed the match meanwhile, perhaps: all that the user hasn't changed is as it is now. */
  renew(settings: Partial<MatchSettings>): void {
    const start = { ...noMatch, ...settings };
    if (!isSame(start, this.start)) this.set({ ...this.changesOn(start), start });
  }

  /**
   * These settings, with what the user has changed. What had only followed from a choice follows from it again: whoever
   * turns the sign-in on lets people sign in as long as they can sign up by now.
   */
  private changesOn(settings: MatchSettings, without: readonly Name[] = []): MatchSettings {
    const chosen = this.chosen.filter((name) => this.hasChanged(name) && !without.includes(name));
    const withChoices = (draft: MatchDraft) => {
      for (const name of chosen) choose(draft, { [name]: this[name] });
      return draft;
    };
    const followed = withChoices({ ...this, ...this.start });
    const result = withChoices({ ...this, ...settings });
    // The hours of a new match come from the clock: whoever has chosen one of them, or sent it, has seen the others, too.
    const choosesHours = (!this.matchId || this.isTemplate) && (this.isSent || moments.some(this.hasChanged));
    const isOwn = (name: Name) =>
      !without.includes(name) && (!isSame(this[name], followed[name]) || (choosesHours && isMoment(name)));
    return Object.fromEntries(names.map((name) => [name, (isOwn(name) ? this : result)[name]])) as MatchSettings;
  }

  private get values() {
    const names = Object.keys(noDraft) as (keyof typeof noDraft)[];
    return Object.fromEntries(names.map((name) => [name, this[name]])) as typeof noDraft;
  }

  /** For what goes on with it while the user may already fill in another form. What it sends counts as sent from this one. */
  copy(): CreateMatchProvider {
    const copy = new CreateMatchProvider();
    copy.set(this.values);
    return copy;
  }

  /** As JSON, with its moments as timestamps: the phone may be in another time zone when it is read. */
  write(): string {
    return JSON.stringify(this.values, (name, value) =>
      isMoment(name) && value ? KtTimeUtil.stringToTimestamp(value) : value,
    );
  }

  /** Becomes the draft that was written as this JSON, in a form that has just opened. */
  restore(json: string): void {
    const written = JSON.parse(json, (name, value) =>
      isMoment(name) && typeof value === 'number' ? KtTimeUtil.timeFormat(value) : value,
    );
    this.set({ ...noDraft, ...written, trials: again(written.trials) });
  }
}

/** The form opens again. */
const again = ({ match, template }: typeof noDraft.trials = noDraft.trials) => ({
  match: beginTrial(match),
  template: beginTrial(template),
});

/** Brings along what depends on the choice, unless that is given too. */
function choose(draft: MatchDraft, values: Partial<MatchSettings>): void {
  Object.assign(draft, values);
  for (const name of Object.keys(values) as Name[]) Object.assign(draft, follow[name]?.(draft), values);
}
