import type { ReactNode, Ref } from 'react';
import { SearchIcon } from '../display/icons.tsx';
import { KtTextField, type KtTextFieldOptions } from './KtTextField.tsx';
import { keywordOf } from './text.ts';

type Options = {
  hint: string;
  /** Gets the text when it is sent from the keyboard, and an empty one as soon as the box is cleared. */
  onSearch: (text: string) => void;
  ref?: Ref<HTMLInputElement & HTMLTextAreaElement>;
  height?: number;
  borderRadius?: number;
  hintColor?: string;
  hintSize?: number;
  searchIconColor?: string;
  prefix?: ReactNode;
  margin?: KtTextFieldOptions['margin'];
};

/** The search box above a list. */
export const KtSearch = ({
  onSearch,
  height = 40,
  borderRadius = 6.67,
  hintColor = 'var(--text-off)',
  hintSize = 13,
  searchIconColor = 'var(--text-dim)',
  prefix = <SearchIcon size={14} color={searchIconColor} style={{ marginRight: 10 }} />,
  margin = '0 0 10px',
  ...options
}: Options) => (
  <KtTextField
    {...{ ...options, prefix, margin, hintColor, hintSize, borderRadius }}
    minHeight={height}
    bgColor="var(--card)"
    valueSize={13}
    textInputAction="search"
    onSubmit={(text) => onSearch(keywordOf(text))}
    onTextChange={(text) => text || onSearch('')}
  />
);
