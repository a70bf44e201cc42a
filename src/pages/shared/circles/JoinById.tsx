/*
 * Asks for a number of fixed length, looks it up, and opens the page it belongs to. The caller
 * supplies both the lookup and the opening, so the same page serves venues and zones. The typed
 * text sits in a ref, and only the error under the input is state.
 */
import { useRef, useState } from 'react';
import { useView } from '../../../navigation/hooks.ts';
import { KtAppBar } from '../../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../../ui/display/KtScaffold.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import { KtToast } from '../../../ui/feedback/KtToast.tsx';
import { errorMessage, useUserRequest } from '../../../ui/feedback/request.ts';
import { KtCodeInput } from '../../../ui/forms/KtCodeInput.tsx';
import styles from './JoinById.module.css';

type Options = {
  /** What is looked for. */
  circle: '赛馆' | '赛区';
  /**
   * Sets the length of the input, the check before the lookup, and the width: 6 digits give at
   * most 360 pixels.
   */
  digits: number;
  /** Fails where there is none. */
  lookUp: (id: number) => Promise<unknown>;
  open: (id: number) => void;
};

/** Finds a venue or a zone by its number, and opens its page: there one can ask to join. */
export function JoinById({ circle, digits, lookUp, open }: Options) {
  const view = useView();
  const request = useUserRequest();
  const code = useRef('');
  const [errorTip, setErrorTip] = useState('');

  const confirm = () => {
    // Counted on the text, because Number drops leading zeros: '000123' is complete with six
    // digits, yet becomes 123.
    if (code.current.length < digits) {
      KtToast.showToast(`请输入完整的${digits}位数ID`);
      return;
    }
    const id = Number(code.current);
    const find = async () => {
      await lookUp(id);
      // The user may have left or covered this page during the lookup; opening another one then
      // would interrupt them.
      if (!view.isOnTop) return;
      setErrorTip('');
      open(id);
    };
    void request(find, {
      onError(error) {
        // Only a number that isn't found is handled here; returning false declines any other
        // error.
        if (!error.isNotFound) return false;
        // Stays through further typing, until a lookup succeeds or another one finds nothing.
        setErrorTip(errorMessage(error));
        KtToast.showToast('未查到任何信息');
        return true;
      },
    });
  };
  const prompt = `请输入${digits}位数${circle}ID`;
  return (
    <KtScaffold appBar={<KtAppBar title={`加入${circle}`} />}>
      <div className={styles.page}>
        <KtText color="var(--text-dim)" fontSize="text">
          {prompt}
        </KtText>
        <div style={{ maxWidth: digits * 60 }}>
          <KtCodeInput
            mode="safeCode"
            label={prompt}
            maxlength={digits}
            margin={0}
            autoCancelFocusWhenFinish
            onChange={(text) => {
              code.current = text;
            }}
          />
        </div>
        {errorTip && (
          <KtText color="var(--alert)" fontSize="small" maxLines={3}>
            {errorTip}
          </KtText>
        )}
      </div>
      <KtFootButton onTap={confirm} />
    </KtScaffold>
  );
}
