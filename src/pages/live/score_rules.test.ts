/*
 * Renders the sheet of rules for several kinds of match and looks for words that belong to that
 * sheet.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { ScoreRules } from './ScoreRules.tsx';

// The last row expects an element without content: this game type has no rules to show.
test.each([
  [2, 3, 3, '场分计算规则'],
  [4, 3, 3, '开室和闭室'],
  [6, 3, 1, '过级分倍数选择'],
  [6, 1, 3, '三游、四游'],
  [7, 3, 3, '轮空选手'],
  [8, 3, 1, '非弃权方'],
  [8, 1, 3, '轮空：获得15分级差分'],
  [5, 3, 3, '></div>'],
])(
  'game type %i with partners %i in mode %i has the sheet with %s',
  (gameType, playerMatchType, perRoundMode, words) => {
    expect(renderToStaticMarkup(ScoreRules({ gameType, playerMatchType, perRoundMode }))).toContain(words);
  },
);
