import { type AskAgainEvent, OnlineEvent } from '../common/events.ts';
import { logger } from '../common/logger.ts';
import { LostAnswerError } from '../net/api_error.ts';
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
  /** What couldn't be had, by what the log says of it. */
  private readonly lost = new Map<string, () => void>();
  private returnedAt = Number.NEGATIVE_INFINITY;

  constructor(private readonly resumeLogin: () => Promise<void>) {}

  countMessages = (): void => this.ask('getUnreadCount err: ', HttpApi.getUnreadCount);
  reloadUser = (): void => this.ask('getUserInfo e: ', () => HttpApi.getUserInfo(anyPage));

  /** For whoever comes back to the app: in the background, the phone hears of nothing. */
  onReturn = (): void => {
    this.returnedAt = performance.now();
    this.ask('getFunctionInfo e: ', loadSections);
    if (this.resumesLogin()) return;
    this.countMessages();
    this.reloadUser();
  };

  /** A server in trouble is asked only for what it still owes. */
  askAgain = (event: AskAgainEvent): void => {
    if (!this.resumesLogin() && event instanceof OnlineEvent) setTimeout(this.hearAnew, Math.random() * spread);
    for (const again of [...this.lost.values()]) again();
  };

  /** A guest may be one only because the line was away. */
  resumesLogin = (): boolean => {
    const isGuest = read(UserAuthInfo).isNotLogin;
    if (isGuest) this.resumeLogin().catch((e) => logger.error('resumeLogin e: ', e));
    return isGuest;
  };

  /** What the hall said while there was no line is lost, and on another network the line may be dead. */
  private hearAnew = (): void => {
    if (read(UserAuthInfo).isNotLogin) return;
    // Nobody else asks for it: even the second counts that the line takes after a return.
    this.countMessages();
    if (performance.now() - this.returnedAt > returnTime) this.reloadUser();
  };

  private ask(log: string, question: () => Promise<unknown>): void {
    this.lost.delete(log);
    question().catch((e) => {
      logger.error(log, e);
      if (e instanceof LostAnswerError) this.lost.set(log, () => this.ask(log, question));
    });
  }
}
