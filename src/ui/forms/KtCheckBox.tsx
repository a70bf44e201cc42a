/*
 * A native checkbox that shows a value of its own, taken from `value` through `useOwnValue`. A
 * change updates that first and then tells the parent; without `onChanged` the input is disabled.
 */
import type { CSSProperties } from 'react';
import { useOwnValue } from '../useOwnValue.ts';
import styles from './KtCheckBox.module.css';

type Options = {
  value: boolean;
  /** Without it the box only shows its value. */
  onChanged?: (value: boolean) => void;
  /** What a screen reader calls it. */
  label?: string;
  activeColor?: string;
  width?: number;
  height?: number;
};

export function KtCheckBox({ value, onChanged, label, activeColor, width = 16.67, height = 16.67 }: Options) {
  const [isChecked, check] = useOwnValue(value);
  return (
    <input
      type="checkbox"
      className={`target ${styles.box}`}
      style={{ width, height, '--active': activeColor } as CSSProperties}
      checked={isChecked}
      disabled={!onChanged}
      aria-label={label}
      onChange={() => {
        // Both lines negate the same `isChecked` of this render, so box and parent get the same
        // value.
        check(!isChecked);
        onChanged?.(!isChecked);
      }}
    />
  );
}
