import { useEffect, useEffectEvent, useState } from 'react';
import { afterFrame } from '../common/frames.ts';
import { logger } from '../common/logger.ts';
import { type StackView, useView } from '../navigation/hooks.ts';
import { UserAuthInfo } from '../state/account.ts';
import { Holder, read } from '../state/holder.ts';
import { useHolder } from '../state/useHolder.ts';
import { errorMessage, toastFailure, underOverlay } from './feedback/request.ts';
import { keepKnown } from './keys.ts';
import { usePolling, useSecondTries, useSteadyPolling } from './usePolling.ts';

/**
 * Unless it says otherwise, a load is quiet: nothing covers the page, and only the log learns of a failure. A plain toast
 * keeps to itself what the server says.
 */
type Manner = { overlay?: boolean; toast?: boolean | 'plain' };

type Keeping = {
  /** What is shown again under this name stands there at once, as it last was, until newer data has come. */
  memory?: string;
  /** Of records that come anew, those that say the same stay the same objects, and so do their rows. */
  onlyNews?: boolean;
};

/**
 * What a page or a part of it shows, asked for after the first frame.
 *
 *     const video = useLoaded(() => HttpApi.getVideoDetail(id), { key: id, overlay: true });
 *     video.data       // undefined until it is there; it stays while newer data is loaded, and when that fails
 *     video.isSettled  // an answer has come, or a failure
 *     video.isComing   // nothing is there yet, but may be in a moment
 *     video.load()     // again, for a pull, an event or a timer
 *     video.need()     // what it is, asked for again only if that has failed
 *
 * What couldn't be had is asked for again by itself. Another `key` means that something else is asked for: it is loaded at
 * once, and no answer to the old question counts.
 */
export function useLoaded<T>(
  ask: () => Promise<T>,
  { key, memory, onlyNews, overlay, toast }: Manner & Keeping & { key?: unknown } = {},
): Loaded<T> {
  const loaded = useAnswers(ask, { memory, onlyNews });
  const begin = useEffectEvent(() => {
    const isKnown = memory !== undefined && loaded.data !== undefined;
    loaded.forget();
    return afterFrame(() => void loaded.load({ overlay: overlay && !isKnown, toast }));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new key begins anew
  useEffect(() => begin(), [key]);
  return loaded;
}

/**
 * The same for what others change: what is played is asked for every few seconds while the page is in sight, and all else is
 * calm. As long as nobody has changed it, nothing is drawn again. Only the first load covers the page or tells of a failure.
 */
export function usePolled<T>(ask: () => Promise<T>, { memory, isCalm, ...first }: PollOptions = {}): Loaded<T> {
  const loaded = useAnswers(ask, { memory, onlyNews: true });
  const overlay = first.overlay && loaded.data === undefined;
  const look = (isStart: boolean) => void loaded.load(isStart && !loaded.isSettled ? { ...first, overlay } : {});
  usePolling(look, { isCalm });
  return loaded;
}

type PollOptions = Manner &
  Pick<Keeping, 'memory'> & {
    /** For what people change: it comes anew as soon as the hall tells of news, and once a minute. */
    isCalm?: boolean;
  };

/** The same also while it is covered, for what nobody may miss; and how to ask at once, and go on from there. */
export function useWatched<T>(ask: () => Promise<T>): [Loaded<T>, () => void] {
  const loaded = useAnswers(ask, {});
  return [loaded, useSteadyPolling(() => void loaded.load())];
}

function useAnswers<T>(ask: () => Promise<T>, keeping: Keeping): Loaded<T> {
  const view = useView();
  const latest = useEffectEvent(ask);
  const [loaded] = useState(() => new Loaded<T>(view, () => latest(), keeping));
  useHolder(loaded);
  useSecondTries(loaded.failures, () => void loaded.load());
  return loaded;
}

/** By name, and only for the user who saw it. */
let seen = { uid: null as number | null, answers: new Map<string, unknown>() };

function answersSeen(): Map<string, unknown> {
  const { uid } = read(UserAuthInfo);
  if (seen.uid !== uid) seen = { uid, answers: new Map() };
  return seen.answers;
}

class Loaded<T> extends Holder<Loaded<T>> {
  data: T | undefined;
  isSettled = false;
  /** How often in a row it couldn't be had. */
  failures = 0;
  private loads = 0;
  private answers = 0;
  /** Answers up to this load have been overtaken by a later one, or by another question. */
  private overtaken = 0;
  /** The latest load that has failed. What was asked before it may be old. */
  private missing = 0;

  constructor(
    private readonly view: StackView,
    private readonly ask: () => Promise<T>,
    private readonly keeping: Keeping,
  ) {
    super();
    if (keeping.memory) this.data = answersSeen().get(keeping.memory) as T | undefined;
  }

  get hasFailed(): boolean {
    return this.failures > 0;
  }

  /** Its place is kept until the second try has ended: what stands below isn't shown only to be pushed away. */
  get isComing(): boolean {
    return this.data === undefined && (!this.isSettled || this.failures === 1);
  }

  /** For a list: empty also where it couldn't be had, and nothing until that is known. */
  get rows(): T | [] | undefined {
    return this.data ?? (this.isSettled ? [] : undefined);
  }

  load = async ({ overlay, toast }: Manner = {}): Promise<void> => {
    const number = ++this.loads;
    const isWanted = () => number > this.overtaken && this.view.mounted;
    try {
      const answer = await (overlay ? underOverlay(this.view, this.ask) : this.ask()).finally(() => this.answers++);
      if (!isWanted()) return;
      this.overtaken = number;
      const { memory, onlyNews } = this.keeping;
      const data = onlyNews ? keepKnown(this.data, answer) : answer;
      if (memory) answersSeen().set(memory, data);
      const failures = number < this.missing ? this.failures : 0;
      if (onlyNews && this.isSettled && failures === this.failures && data === this.data) return;
      this.set({ data, isSettled: true, failures });
    } catch (error) {
      if (!isWanted()) return;
      logger.error('load e: ', error);
      if (toast) toastFailure(error, errorMessage(toast === 'plain' ? undefined : error));
      this.missing = number;
      this.set({ isSettled: true, failures: this.failures + 1 });
    }
  };

  /** What the user has changed of it. An answer that is on its way may not know of that yet, and is asked for anew. */
  change(data: T): void {
    this.overtaken = this.loads;
    this.set({ data });
    if (this.answers < this.loads) void this.load();
  }

  /** For the moment in which the user needs it: what couldn't be had is asked for again, and another failure told. */
  need = async (): Promise<T | undefined> => {
    if (!this.isSettled || this.hasFailed) await this.load({ overlay: true, toast: true });
    return this.data;
  };

  forget(): void {
    this.overtaken = this.loads;
    if (this.isSettled) this.set({ isSettled: false, failures: 0 });
  }
}
