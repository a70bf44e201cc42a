import { askLater } from '../common/ask_later.ts';
import { type AskAgainEvent, OnlineEvent } from '../common/events.ts';
import { logger } from '../common/logger.ts';
import { UserAuthInfo } from '../state/account.ts';
import { AppFuncSwitchProvider } from '../state/app.ts';
import { read } from '../state/holder.ts';
import { HttpApi } from './http_api.ts';
import { anyPage } from './login.ts';

/** Asks which tabs the server has switched on. */
export const loadSections = async () => read(AppFuncSwitchProvider).initData(await HttpApi.getFunctionInfo());

/** A whole hall may get its lines back in the same moment. */
const spread = 2000;
/** Whoever has been back for so short a time has asked for everything just now. */
const returnTime = 5000;

/** What must be right wherever in the app the user is: the tabs, the account and the number of unread messages. */
export class UpToDate {
  /** How to stop asking for what couldn't be had, by what the log says of it. */
  private readonly missing = new Map<string, () => void>();
  private returnedAt = Number.NEGATIVE_INFINITY;

  constructor(private readonly resumeLogin: () => Promise<void>) {}

  countMessages = (): void => this.ask('getUnreadCount err: ', forUser(HttpApi.getUnreadCount));
  reloadUser = (): void =>
    this.ask(
      'getUserInfo e: ',
      forUser(() => HttpApi.getUserInfo(anyPage)),
    );

  /** For whoever comes back to the app: in the background, the phone hears of nothing. */
  onReturn = (): void => {
    this.returnedAt = performance.now();
    this.ask('getFunctionInfo e: ', loadSections);
    if (this.resumesLogin()) return;
    this.countMessages();
    this.reloadUser();
  };

  askAgain = (event: AskAgainEvent): void => {
    if (!this.resumesLogin() && event instanceof OnlineEvent) setTimeout(this.hearAnew, Math.random() * spread);
  };

  /** A guest may be one only because the line was away. */
  resumesLogin = (): boolean => {
    if (isGuest()) this.ask('resumeLogin e: ', this.resumeLogin);
    return isGuest();
  };

  /** What the hall said while there was no line is lost, and on another network the line may be dead. */
  private hearAnew = (): void => {
    // Nobody else asks for it: even the second counts that the line takes after a return.
    this.countMessages();
    if (performance.now() - this.returnedAt > returnTime) this.reloadUser();
  };

  private ask(log: string, question: () => Promise<unknown>, failures = 1): void {
    const stop = () => this.missing.get(log)?.();
    stop();
    question().then(stop, (e) => {
      logger.error(log, e);
      stop();
      this.missing.set(
        log,
        askLater(failures, () => this.ask(log, question, failures + 1)),
      );
    });
  }
}

const isGuest = () => read(UserAuthInfo).isNotLogin;
/** Who has logged out meanwhile misses nothing. */
const forUser = (question: () => Promise<unknown>) => async () => isGuest() || question();
