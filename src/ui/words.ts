import type { ReactNode } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';

/** For tests without a browser: all that is written on a component when it comes. Import it before what it is to draw. */
export const wordsOf = (content: ReactNode): string =>
  renderToStaticMarkup(content)
    .replace(/<\/?[bi]>|<i .*?>/g, '')
    .replace(/<.*?>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
