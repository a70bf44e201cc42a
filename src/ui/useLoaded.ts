import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import { HallLoginEvent } from '../common/events.ts';
import { afterFrame } from '../common/frames.ts';
import { logger } from '../common/logger.ts';
import { type StackView, useKtEvent, useView } from '../navigation/hooks.ts';
import { Holder } from '../state/holder.ts';
import { KtToast } from './feedback/KtToast.tsx';
import { errorMessage, underOverlay } from './feedback/request.ts';

/** Unless it says otherwise, a load is quiet: nothing covers the page, and only the log learns of a failure. */
type Manner = { overlay?: boolean; toast?: boolean };

/**
 * What a page or a part of it shows, asked for after the first frame.
 *
 *     const video = useLoaded(() => HttpApi.getVideoDetail(id), { key: id, overlay: true });
 *     video.data       // undefined until it is there; it stays while newer data is loaded, and when that fails
 *     video.isSettled  // an answer has come, or a failure
 *     video.load()     // again, for a pull, an event or a timer
 *
 * What couldn't be had without a line comes by itself once there is one. Another `key` means that something else is asked
 * for: it is loaded at once, and no answer to the old question counts.
 */
export function useLoaded<T>(ask: () => Promise<T>, { key, ...manner }: Manner & { key?: unknown } = {}): Loaded<T> {
  const view = useView();
  const latest = useEffectEvent(ask);
  const [loaded] = useState(() => new Loaded<T>(view, () => latest()));
  useSyncExternalStore(loaded.listen, () => loaded.version);
  const begin = useEffectEvent(() => {
    loaded.forget();
    return afterFrame(() => void loaded.load(manner));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new key begins anew
  useEffect(() => begin(), [key]);
  useKtEvent(HallLoginEvent, () => {
    if (loaded.isSettled && loaded.data === undefined) void loaded.load();
  });
  return loaded;
}

class Loaded<T> extends Holder<Loaded<T>> {
  data: T | undefined;
  isSettled = false;
  private loads = 0;
  /** Answers up to this load have been overtaken by a later one, or by another question. */
  private overtaken = 0;

  constructor(
    private readonly view: StackView,
    private readonly ask: () => Promise<T>,
  ) {
    super();
  }

  load = async ({ overlay, toast }: Manner = {}): Promise<void> => {
    const number = ++this.loads;
    const isWanted = () => number > this.overtaken && this.view.mounted;
    try {
      const data = await (overlay ? underOverlay(this.view, this.ask) : this.ask());
      if (!isWanted()) return;
      this.overtaken = number;
      this.set({ data, isSettled: true });
    } catch (error) {
      if (!isWanted()) return;
      logger.error('load e: ', error);
      if (toast) KtToast.showToast(errorMessage(error));
      this.set({ isSettled: true });
    }
  };

  forget(): void {
    this.overtaken = this.loads;
    if (this.isSettled) this.set({ isSettled: false });
  }
}
