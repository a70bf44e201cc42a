/*
 * Draws the label and value pairs from formatFacts as rows, and notes on the match which entry fee
 * the user has had before their eyes. The labels serve as React keys, so no two facts may share
 * one. When a shortcut is offered at the edge of the page, a class makes the rows leave room for
 * it.
 */
import { useEffect } from 'react';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtCell } from '../../ui/display/KtCell.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { entryFee, formatFacts } from './format_facts.ts';
import { shortcutsOf } from './shortcuts.ts';
import styles from './tabs.module.css';

/** The first tab: the match in a few facts. */
export function InfoByLiveTournamentDetails({ match }: { match: MatchDetailsProvider }) {
  const facts = formatFacts(useHolder(match));
  const { hasTicket, hasConsole } = shortcutsOf(match);
  const { entry } = useView();
  // Without a dependency list this runs after every render, so readFee follows each change of the
  // match. While another page covers this one the old value stays, because a fee that changed
  // underneath has not been read yet.
  useEffect(() => {
    if (!stack.isCovered(entry)) match.readFee = entryFee(match);
  });
  return (
    <div className={`${styles.scroller} ${hasTicket || hasConsole ? styles.besideShortcuts : ''}`}>
      {facts.map(([label, value], i) => (
        <KtCell
          key={label}
          title={label}
          titleColor="var(--text-dim)"
          titleSize={12.67}
          titleWeight={300}
          titleWidth={92}
          valueSlot={
            <KtText
              className={`${styles.fact} ${/[ ，/\u200b]/.test(value) ? styles.parts : ''}`}
              fontSize={12.67}
              fontWeight={300}
              maxLines={10}
            >
              {value}
            </KtText>
          }
          valueAlign="left"
          isLink={false}
          borderBottom={i < facts.length - 1}
        />
      ))}
    </div>
  );
}
