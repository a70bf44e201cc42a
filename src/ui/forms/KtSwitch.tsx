/*
 * Draws a switch that keeps its own state, begun from `value`. A tap flips it, tells the page and
 * gives touch feedback; while disabled, it changes nothing and at most shows a tip.
 */
import { useState } from 'react';
import { touchFeedback } from '../../common/device.ts';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtToast } from '../feedback/KtToast.tsx';
import styles from './KtSwitch.module.css';

type Options = {
  onChanged: (value: boolean) => void;
  /** At the start. A page that sets it anew gives the switch another key. */
  value: boolean;
  /** The track is twice as wide. */
  height: number;
  /** What a screen reader calls it. */
  label?: string;
  activeColor?: [string, string];
  nodeActiveColor?: string;
  disabled?: boolean;
  disabledTip?: string;
};

export function KtSwitch({
  onChanged,
  value,
  height,
  label,
  activeColor = ['#fff06a', '#b27909'],
  nodeActiveColor = '#fff',
  disabled = false,
  disabledTip,
}: Options) {
  const [isOn, setIsOn] = useState(value);
  const tap = () => {
    // The tap handler stays attached while disabled, as the tip depends on it.
    if (disabled) {
      if (disabledTip) KtToast.showToast(disabledTip);
      return;
    }
    // `isOn` keeps its old value until the next render, so this line and the next pass on the same
    // new one.
    setIsOn(!isOn);
    onChanged(!isOn);
    void touchFeedback();
  };
  // At a height of 24 the track is 48 wide, and the knob is 20 wide and moves by 24.
  return (
    <KtGestureDetector
      role="switch"
      aria-checked={isOn}
      label={label}
      className={styles.track}
      style={{
        width: height * 2,
        height,
        background: isOn ? `linear-gradient(to right, ${activeColor.join()})` : '#000',
      }}
      onTap={tap}
    >
      <i
        style={{
          width: height - 4,
          background: isOn ? nodeActiveColor : '#686c74',
          transform: `translateX(${isOn ? height : 0}px)`,
        }}
      />
    </KtGestureDetector>
  );
}
