import { useState } from 'react';
import { logger } from '../../common/logger.ts';
import { ApiError } from '../../net/api_error.ts';
import { Holder } from '../../state/holder.ts';
import { useHolder } from '../../state/useHolder.ts';
import { keywordOf } from './text.ts';

type Options = {
  /** The server isn't asked about a text that can't mean anything yet. */
  isComplete?: (text: string) => boolean;
  /** How long the typing pauses before the server is asked. */
  delay?: number;
};

/**
 * Finds what the text in a field means. The server is asked when the typing pauses, or as soon as somebody has to know it:
 *
 *     await player.settle(); // fails if the search does
 *     if (player.isSettled) … // `found`, or nobody; else somebody has typed on meanwhile
 *
 * An answer for an older text counts no more: it would bring the wrong person in.
 */
export class TypedSearch<T> extends Holder<TypedSearch<T>> {
  text = '';
  found: T | undefined;
  /** The search for just this text has ended: what isn't found by now isn't there. */
  isSettled = true;
  /** Why there is no answer. A refusal is one, and settles the search; a line that broke isn't. */
  failure: unknown;
  private changes = 0;
  private running: Promise<void> | undefined;
  private pause: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly search: (text: string) => Promise<T | undefined>,
    private readonly options: Options = {},
  ) {
    super();
  }

  type = (typed: string): void => {
    const { isComplete = Boolean, delay = 500 } = this.options;
    const text = keywordOf(typed);
    if (text === this.text) return;
    this.changes++;
    this.running = undefined;
    clearTimeout(this.pause);
    this.set({ text, found: undefined, failure: undefined, isSettled: !isComplete(text) });
    if (this.isSettled) return;
    this.pause = setTimeout(() => this.settle().catch((e) => logger.error('TypedSearch e: ', e)), delay);
  };

  settle = async (): Promise<void> => {
    if (!this.isSettled) await this.lookUp();
  };

  /** Asks again, too, about a text that meant nobody a moment ago. */
  lookUp = (): Promise<void> => {
    clearTimeout(this.pause);
    this.running ??= this.ask();
    return this.running;
  };

  private async ask(): Promise<void> {
    const { changes } = this;
    this.set({ failure: undefined, isSettled: false });
    try {
      const found = await this.search(this.text);
      if (changes === this.changes) this.set({ found, isSettled: true });
    } catch (failure) {
      if (changes !== this.changes) return;
      this.set({ failure, found: undefined, isSettled: failure instanceof ApiError && failure.isRefusal });
      throw failure;
    } finally {
      if (changes === this.changes) this.running = undefined;
    }
  }

  protected override onUnseen(): void {
    clearTimeout(this.pause);
  }
}

/** For a component with one such field. */
export const useTypedSearch = <T>(...options: ConstructorParameters<typeof TypedSearch<T>>): TypedSearch<T> =>
  useHolder(useState(() => new TypedSearch<T>(...options))[0]);
