import { type CSSProperties, useEffect, useRef, useState } from 'react';
import type { CodeInputMode } from '../../common/enums.ts';
import { pick } from '../../common/language.ts';
import { KtCode } from './KtCode.tsx';
import styles from './KtCodeInput.module.css';
import { raiseKeyboard } from './KtTextField.tsx';
import { limitText } from './text.ts';

type Options = {
  maxlength?: number;
  mode?: CodeInputMode;
  /** What a screen reader calls it. */
  label?: string;
  boxBgColor?: string;
  boxBorderRadius?: number;
  /** By how much a box is taller than it is wide. */
  boxHeightGap?: number;
  space?: number;
  textColor?: string;
  margin?: CSSProperties['margin'];
  autoCancelFocusWhenFinish?: boolean;
  onChange?: (code: string) => void;
  /** Gets the whole code. One that is put right while this runs is handed over afterwards. */
  onFinish?: (code: string) => unknown;
  onGetCode?: () => Promise<boolean>;
};

/** A short code, each digit in a box of its own. What is typed, pasted or filled in by the phone goes to one input above. */
export function KtCodeInput({
  maxlength = 6,
  mode = 'smsCode',
  label = pick('验证码', '驗證碼', 'Code'),
  boxBgColor = 'var(--card)',
  boxBorderRadius = 3.5,
  boxHeightGap = 16,
  space = 8,
  textColor = '#fff',
  margin = '0 20px',
  autoCancelFocusWhenFinish = false,
  onChange,
  onFinish,
  onGetCode,
}: Options) {
  const [code, setCode] = useState('');
  const input = useRef<HTMLInputElement>(null);
  // While the page is still sliding in, a browser would scroll to the field.
  useEffect(() => input.current?.focus({ preventScroll: true }), []);

  const latest = useRef('');
  const isFinishing = useRef(false);
  const finish = async () => {
    if (isFinishing.current) return;
    isFinishing.current = true;
    const sent = latest.current;
    await onFinish?.(sent);
    isFinishing.current = false;
    if (input.current && latest.current !== sent && latest.current.length === maxlength) void finish();
  };
  const take = (text: string) => {
    const next = limitText(text, { codeLength: maxlength }, { before: code }).text;
    if (next === code) return;
    setCode(next);
    latest.current = next;
    if (next.length === maxlength) {
      if (autoCancelFocusWhenFinish) input.current?.blur();
      void finish();
    }
    onChange?.(next);
  };
  return (
    <div style={{ margin }}>
      <div className={styles.row}>
        <input
          ref={input}
          className={styles.input}
          value={code}
          aria-label={label}
          inputMode="numeric"
          autoComplete={mode === 'smsCode' ? 'one-time-code' : 'off'}
          onChange={(event) => take(event.currentTarget.value)}
          onPaste={(event) => {
            // In place of what stands there, or a full row would take nothing.
            event.preventDefault();
            take(event.clipboardData.getData('text'));
          }}
          onSelect={({ currentTarget: field }) => field.setSelectionRange(field.value.length, field.value.length)}
          onFocus={(event) => raiseKeyboard(event.currentTarget)}
        />
        <div className={styles.boxes} style={{ gap: space }} aria-hidden>
          {Array.from({ length: maxlength }, (_, i) => (
            <span
              // biome-ignore lint/suspicious/noArrayIndexKey: a box is its place
              key={i}
              className={`${styles.box} ${i === code.length ? styles.next : ''}`}
              style={{
                background: boxBgColor,
                borderRadius: boxBorderRadius,
                color: textColor,
                paddingBlock: `calc(50% + ${boxHeightGap / 2}px)`,
              }}
            >
              {code[i]}
            </span>
          ))}
        </div>
      </div>
      {mode === 'smsCode' && (
        <div className={styles.again}>
          <KtCode autoStart onGetCode={onGetCode} />
        </div>
      )}
    </div>
  );
}
