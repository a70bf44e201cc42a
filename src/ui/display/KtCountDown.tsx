import { type ReactNode, type Ref, useEffect, useEffectEvent, useImperativeHandle, useState } from 'react';
import { useVisibility } from '../../navigation/hooks.ts';
import { useHolder } from '../../state/useHolder.ts';
import { formatCountDown, KtCountDownState } from './count_down_state.ts';
import { KtText } from './KtText.tsx';

type Options = {
  seconds: number;
  format?: string;
  isPause?: boolean;
  /** Draws the time itself, for example in boxes. */
  onChange?: (text: string, seconds: number) => ReactNode;
  /** Runs when the time is up, also while the page is covered, and then every second until something is done about it. */
  onFinish?: () => void;
  textColor?: string;
  textSize?: number;
  textWeight?: number;
  /** `stop()` ends it for good. */
  ref?: Ref<KtCountDownState>;
};

/**
 * The time that is left. Whenever its owner is drawn again it compares itself with `seconds`, and follows if that is more
 * than three seconds away: so give it what is left now, and not what was when the server said so.
 */
export function KtCountDown(options: Options) {
  const {
    seconds,
    isPause = false,
    format = 'HH:mm:ss',
    textColor = 'var(--gold)',
    textSize = 24,
    textWeight = 500,
  } = options;
  const finish = useEffectEvent(() => options.onFinish?.());
  const [state] = useState(() => new KtCountDownState(seconds, isPause, () => finish()));
  useHolder(state);
  useImperativeHandle(options.ref, () => state, [state]);
  useEffect(() => {
    state.start();
    return state.stop;
  }, [state]);
  // New options come with every drawing of the owner, and only then.
  useEffect(() => state.update(options.seconds, options.isPause ?? false), [state, options]);
  useVisibility({
    onShow() {
      state.isVisible = true;
      state.notify();
    },
    onHide() {
      state.isVisible = false;
    },
  });

  const text = formatCountDown(state.seconds, format);
  if (options.onChange) return options.onChange(text, state.seconds);
  return (
    <KtText color={textColor} fontSize={textSize} fontWeight={textWeight}>
      {text}
    </KtText>
  );
}
