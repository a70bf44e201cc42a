import type { CSSProperties, ReactNode } from 'react';
import styles from './KtText.module.css';

export type TextStyle = {
  color?: string;
  /** One of the usual sizes, which `theme.css` names, or another. */
  fontSize?: 'title' | 'text' | 'small' | 'tiny' | number;
  fontWeight?: number;
  fontStyle?: 'normal' | 'italic';
  /** A multiple of the font size. */
  lineHeight?: number;
  decoration?: 'underline' | 'line-through' | 'none';
};

type Options = TextStyle & {
  children?: ReactNode;
  /** Longer text ends in an ellipsis. */
  maxLines?: number;
  /**
   * Plain text first gets smaller, as its element needs it (`container-type: inline-size`): a single line as far as it takes,
   * others only a little.
   */
  isFitting?: boolean;
  textAlign?: CSSProperties['textAlign'];
  bgColor?: string;
  borderColor?: string;
  borderWidth?: number;
  borderRadius?: number;
  margin?: CSSProperties['margin'];
  marginLeft?: number;
  marginTop?: number;
  marginRight?: number;
  marginBottom?: number;
  padding?: CSSProperties['padding'];
  className?: string;
};

/** Sizes grow with the system's text size, so they go through a variable. */
const fontOf = ({ color, fontSize, fontWeight, fontStyle, lineHeight, decoration }: TextStyle) =>
  ({
    color,
    fontWeight,
    fontStyle,
    lineHeight,
    textDecoration: decoration,
    '--size': typeof fontSize === 'string' ? `var(--size-${fontSize})` : fontSize,
  }) as CSSProperties;

/** Nearly every word of the app: one line of white text unless told otherwise. */
export function KtText({ children, maxLines = 1, isFitting, className = '', ...options }: Options) {
  const { textAlign, bgColor, borderColor, borderWidth, borderRadius, margin, padding } = options;
  const { marginLeft, marginTop, marginRight, marginBottom } = options;
  const spacing = margin === undefined ? { marginLeft, marginTop, marginRight, marginBottom } : { margin };
  const border = borderWidth ? `${borderWidth}px solid ${borderColor ?? 'currentColor'}` : undefined;
  const style = { ...fontOf(options), ...spacing, textAlign, background: bgColor, border, borderRadius, padding };
  const lines = maxLines === 1 ? styles.line : styles.lines;
  return (
    <span
      className={`${styles.text} ${lines} ${isFitting ? styles.fitting : ''} ${className}`}
      style={{
        ...style,
        ...(maxLines > 1 && { WebkitLineClamp: maxLines }),
        ...(isFitting && widthOf(String(children))),
      }}
    >
      {children}
    </span>
  );
}

type NameOptions = TextStyle &
  Pick<Options, 'textAlign' | 'className'> & {
    children: string | null | undefined;
    /** Several stand one below the other in a row: each keeps to its line. */
    isOneLine?: boolean;
  };

/**
 * The name of a person, a team or a place in a list, where a few letters more decide who is meant: it gets a little smaller
 * before it is cut, and takes two lines where letters are large. It is as wide as its place allows.
 */
export const KtName = ({ children, isOneLine, textAlign, className = '', ...font }: NameOptions) => (
  <span className={`${styles.name} ${isOneLine ? styles.oneLine : ''} ${className}`} style={{ textAlign }}>
    <span className={styles.text} style={{ ...fontOf(font), ...widthOf(children ?? '') }}>
      {children || '--'}
    </span>
  </span>
);

/** As a multiple of the text's size: letters and digits take a little more than half of it. */
const widthOf = (text: string) =>
  ({ '--ems': [...text].reduce((ems, letter) => ems + (letter <= '\x7f' ? 0.62 : 1), 0) }) as CSSProperties;

export type KtTextSpan = TextStyle & { text: string; onTap?: () => void };

/** A paragraph of differently styled runs. What a run leaves open it takes from the paragraph. */
export function KtRichText({
  spans,
  className = '',
  ...options
}: { spans: KtTextSpan[]; className?: string } & TextStyle) {
  return (
    <p className={`${styles.text} ${styles.paragraph} ${className}`} style={fontOf(options)}>
      {spans.map(({ text, onTap, ...span }, i) =>
        onTap ? (
          // biome-ignore lint/a11y/useSemanticElements: a real button goes to the next line whole
          <span
            // biome-ignore lint/suspicious/noArrayIndexKey: the runs of a paragraph keep their places
            key={i}
            role="button"
            tabIndex={0}
            className={styles.link}
            style={fontOf(span)}
            onClick={onTap}
            onKeyDown={(event) => event.key === 'Enter' && onTap()}
          >
            {text}
          </span>
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: the runs of a paragraph keep their places
          <span key={i} className={styles.run} style={fontOf(span)}>
            {text}
          </span>
        ),
      )}
    </p>
  );
}
