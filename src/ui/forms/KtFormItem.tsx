/*
 * Lays out one row of a form: a label with an optional star and note, beside or under it the
 * control, and below them the message of what is wrong. Its look is merged from the nearest theme
 * and the row's own props. Through a context the row hands down its label and a setter for the
 * message; a field inside calls the setter, and the row draws the text.
 */
import { type CSSProperties, createContext, type ReactNode, useContext, useState } from 'react';
import { KtText } from '../display/KtText.tsx';
import styles from './KtFormItem.module.css';

/**
 * Shared by the theme and the single row. Defaults are filled in only after both are merged, so
 * that a prop left out of a row can still come from the theme.
 */
type Look = {
  labelColor?: string;
  labelSize?: number;
  labelWeight?: number;
  /**
   * In pixels, before the text scale is applied.
   */
  labelWidth?: number;
  labelAlignment?: 'left' | 'center' | 'right';
  requiredColor?: string;
  requiredSize?: number;
  requiredWeight?: number;
  margin?: CSSProperties['margin'];
  padding?: CSSProperties['padding'];
};

/**
 * Without a theme the rows use their defaults. An inner theme replaces an outer one whole; the two
 * aren't merged.
 */
const ThemeContext = createContext<Look>({});

/** How the rows below it look, where they don't say so themselves. */
export const KtFormItemTheme = ({ children, ...look }: Look & { children: ReactNode }) => (
  <ThemeContext value={look}>{children}</ThemeContext>
);

/** The row around a field: it shows the field's message and gives it its name. */
export const FormItemContext = createContext<{ label: string; setError(text: string | null): void } | null>(null);

type Options = Look & {
  label: string;
  /** In small grey letters after the label. */
  labelNote?: string;
  /**
   * Only draws the star. That a value is needed has to come from the field's `validator`.
   */
  required?: boolean;
  labelOnTop?: boolean;
  children: ReactNode;
};

export function KtFormItem({ label, labelNote, required = false, labelOnTop = false, children, ...own }: Options) {
  const theme = useContext(ThemeContext);
  // Holds one message: of several fields in a row, the last to call `setError` wins.
  const [errorText, setError] = useState<string | null>(null);
  // The row's own props win: a theme's width of 120 and an own one of 80 give 80. A prop passed as
  // undefined hides the theme's as well, and the default applies.
  const look = { ...theme, ...own };
  const { labelAlignment: textAlign = 'left' } = look;
  // With the default of 92 and a scale of 1.25 this is 115px. The message below takes it as its
  // left margin, to line up with the control.
  const labelWidth = `calc(${look.labelWidth ?? 92}px * var(--text-scale))`;
  return (
    <div style={{ margin: look.margin, padding: look.padding }}>
      <div className={labelOnTop ? undefined : styles.row}>
        <div className={styles.label} style={{ width: labelWidth, justifyContent: textAlign }}>
          <KtText color={look.labelColor} fontSize={look.labelSize ?? 14} fontWeight={look.labelWeight ?? 700}>
            {label}
          </KtText>
          {required && (
            <KtText
              color={look.requiredColor ?? 'var(--alert)'}
              fontSize={look.requiredSize ?? 14}
              fontWeight={look.requiredWeight ?? 500}
              margin="6.67px 0 0 3.33px"
            >
              *
            </KtText>
          )}
          {labelNote && (
            <KtText color="var(--text-dim)" fontSize="small" marginLeft={4}>
              {labelNote}
            </KtText>
          )}
        </div>
        <div className={styles.control}>
          <FormItemContext value={{ label, setError }}>{children}</FormItemContext>
        </div>
      </div>
      <div style={{ marginLeft: labelOnTop ? 0 : labelWidth }}>
        <KtFormErrorText text={errorText} />
      </div>
    </div>
  );
}

/** What is wrong with a field, under it. */
export const KtFormErrorText = ({ text }: { text: string | null }) =>
  text && (
    <div role="alert" className={styles.error}>
      <KtText color="var(--alert)" fontSize={11.33} fontWeight={300} maxLines={3}>
        {text}
      </KtText>
    </div>
  );
