import type { ReactNode } from 'react';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import styles from './CustomRadio.module.css';

type Options<T> = {
  value: T;
  groupValue: T;
  onChanged: (value: T) => void;
  className?: string;
  /** With the `RadioMark` somewhere in it. */
  children: ReactNode;
};

/** One choice of several. A tap anywhere on it chooses it. */
export const CustomRadio = <T,>({ value, groupValue, onChanged, ...options }: Options<T>) => (
  <KtGestureDetector role="radio" aria-checked={value === groupValue} onTap={() => onChanged(value)} {...options} />
);

export const RadioMark = () => <i className={styles.mark} />;
