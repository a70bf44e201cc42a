import { Component, type ReactNode, useMemo } from 'react';
import { pick } from '../common/language.ts';
import { LanguageProvider } from '../state/account.ts';
import { useHolder } from '../state/useHolder.ts';
import { EntryContext, useFocus } from './hooks.ts';
import styles from './host.module.css';
import { missing } from './later.tsx';
import { pageOf } from './page_loader.ts';
import { startAnew } from './reopening.ts';
import type { Path } from './routes.ts';
import { SwipeBack } from './SwipeBack.tsx';
import { type Entry, stack } from './stack.ts';

/** Draws the stack. Covered pages stay as they are: state, scroll position and timers. */
export function StackHost() {
  useHolder(stack);
  return (
    <div className={styles.host}>
      {stack.drawn.map((entry) => (
        <EntryFrame key={entry.id} entry={entry}>
          {entry.kind === 'page' ? <LazyPage entry={entry} /> : (entry.content as ReactNode)}
        </EntryFrame>
      ))}
      <SwipeBack />
    </div>
  );
}

function EntryFrame({ entry, children }: { entry: Entry; children: ReactNode }) {
  const covered = stack.isCovered(entry);
  const below = entry.kind === 'page' && entry !== stack.topPage && entry.phase !== 'leaving';
  const isOnTop = stack.isOnTop(entry);
  const frame = useFocus(!isOnTop);
  const classes = [
    styles[entry.kind],
    styles[entry.phase],
    below && styles.below,
    covered && styles.covered,
    stack.isUnderClosing(entry) && styles.underClosing,
  ];
  return (
    <div
      ref={frame}
      className={classes.filter(Boolean).join(' ')}
      data-path={entry.path}
      data-replaced={entry.replaced || undefined}
      inert={!isOnTop}
    >
      <EntryContext value={entry}>
        <Boundary>{children}</Boundary>
      </EntryContext>
    </div>
  );
}

function LazyPage({ entry }: { entry: Entry }) {
  const { locale } = useHolder(LanguageProvider);
  const Page = pageOf(entry.path as Path);
  // Made anew for another language, so that every text on it is.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the language is what the texts hang on
  return useMemo(() => <Page extra={entry.extra} />, [Page, entry, locale]);
}

/** A page that breaks takes nothing else with it: it can be tried again, or left. */
class Boundary extends Component<{ children: ReactNode }, { failure: { error: object } | null }> {
  override state = { failure: null as { error: object } | null };

  static getDerivedStateFromError = (error: object) => ({ failure: { error } });

  /** A release may have taken the code away that this older one still looks for: then only all of it can be had anew. */
  private async retry({ error }: { error: object }): Promise<void> {
    await missing.get(error)?.().catch(startAnew);
    this.setState({ failure: null });
  }

  override render(): ReactNode {
    const { failure } = this.state;
    if (!failure) return this.props.children;
    return (
      <div className={styles.failed}>
        <p>{pick('页面打不开，请重试', '頁面打不開，請重試', 'This page cannot be opened. Please try again.')}</p>
        <button type="button" onClick={() => void this.retry(failure)}>
          {pick('重试', '重試', 'Retry')}
        </button>
        {stack.pages.length > 1 && (
          <button type="button" onClick={() => stack.back()}>
            {pick('返回', '返回', 'Back')}
          </button>
        )}
      </div>
    );
  }
}
