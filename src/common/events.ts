import type { LoginMode } from './enums.ts';

type EventClass<T> = abstract new (...args: never[]) => T;
type Listener = { eventClass: EventClass<unknown>; run: (event: never) => void };

export type Subscription = { cancel(): void };

/**
 * How pages that don't know each other tell each other to reload or to react. Nothing is kept: an event reaches those
 * who listened when it was fired, a moment later, and nobody else.
 */
class EventBus {
  private listeners = new Set<Listener>();

  fire(event: object): void {
    const audience = [...this.listeners].filter((listener) => event instanceof listener.eventClass);
    for (const listener of audience) {
      queueMicrotask(() => {
        if (this.listeners.has(listener)) listener.run(event as never);
      });
    }
  }

  on<T>(eventClass: EventClass<T>, run: (event: T) => void): Subscription {
    const listener: Listener = { eventClass, run };
    this.listeners.add(listener);
    return { cancel: () => void this.listeners.delete(listener) };
  }
}

export const KtEvent = new EventBus();

/** The login has run out, or the account is used elsewhere. The message is in the user's language. */
export class AccountExceptionEvent {
  constructor(readonly message: string) {}
}
/** The same of a login that somebody was just making. */
export class LoginRefusedEvent extends AccountExceptionEvent {}
export class CheckInSuccessEvent {
  constructor(readonly matchId: number) {}
}
/** The login page is to show the tab of this mode. */
export class LoginModeEvent {
  constructor(readonly loginMode: LoginMode) {}
}
/** How the match stands is worth asking for at once. */
export class MatchScoreBoardDetailsEvent {
  constructor(readonly matchId: number) {}
}
/** 1: the table shows the pause panel; 2: the pause is over. */
export class MatchPauseEvent {
  constructor(readonly state: 1 | 2) {}
}
export class ModifyGradesEvent {
  constructor(readonly round: number) {}
}
export class ModifyLevelUpsEvent {
  constructor(readonly round: number) {}
}
/** With `refreshList`, messages of a group were read and the groups reload too. */
export class MsgCountEvent {
  constructor(readonly refreshList: boolean) {}
}
/** 1 shows the table's dark mask, 2 hides it. */
export class ShowBlackMaskEvent {
  constructor(readonly state: 1 | 2) {}
}
/** `isSeek`: the user moved the progress bar; otherwise a step in time. */
export class UpdateReplayProgressParEvent {
  constructor(
    readonly index: number,
    readonly isSeek: boolean,
  ) {}
}
/** Somebody has sat down at this seat device. The match may have got its game server only now. */
export class UserLoginDeviceEvent {
  constructor(
    readonly uid: number,
    readonly token: string,
    readonly serverId?: number,
  ) {}
}

/** What couldn't be had a moment ago may be asked for again. */
export class AskAgainEvent {}
/** Others have changed something, or may have: the hall doesn't say what. Whatever shows such things asks anew. */
export class NewsEvent {}

/** There is a network again. */
export class OnlineEvent extends AskAgainEvent {}
/** The line to the hall stands, perhaps again: what the hall had to say in between is lost. */
export class HallLoginEvent extends OnlineEvent {}

// Signals without content.
export class AddRefereeEvent {}
export class AuditCommunityEvent {}
export class ChangePointRateEvent {}
export class CommunityDetailEvent {}
export class CommunityListEvent {}
export class CommunityMemberEvent {}
export class CommunityUnReviewCountEvent {}
/** A referee has paused tables, let them go on, or answered a call. */
export class LiveTablesEvent {}
export class LoginSuccessEvent {}
export class ManageSelfMatchPlayerEvent {}
export class MatchListEvent {}
export class MatchManageEvent {}
export class MatchRecordListEvent {}
export class MatchTemplateListEvent {}
export class PropListEvent {}
export class RefreshUserInfoEvent {}
export class RefreshVipExperienceEvent {}
export class RemoveGuideEvent {}
export class ReplaceCommunityFragmentEvent {}
export class ReplaceOnlineFragmentEvent {}
export class SubCommunityListEvent {}
export class TeammateManagementEvent {}
/**
 * Unions and communities, as the server calls zones and venues: something about them or their matches has changed. The
 * main page's tab that lists them loads anew.
 */
export class UACMainPageEvent {}
export class UnionAdminListEvent {}
export class UnionDetailEvent {}
export class UnionListEvent {}
export class UnionUnReviewCountEvent {}
