/*
 * Opens a sheet with a signing pad and hands the picture to the caller as a bitmap. Confirming
 * reads the pad through a ref, calls back and then closes the sheet's own entry, while the other
 * ways out skip the callback.
 */
import { useRef } from 'react';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { KtButton } from '../display/KtButton.tsx';
import { KtSignature, type KtSignatureState } from '../forms/KtSignature.tsx';
import { KtSheet } from './KtSheet.tsx';
import styles from './KtSignatureDialog.module.css';

type OnConfirm = (signature: ImageBitmap) => void;

/** Asks for a signature. Whoever leaves the sheet otherwise hasn't signed. */
export const KtSignatureDialog = {
  show(onConfirm: OnConfirm): void {
    stack.push({ kind: 'sheet', content: <Sign onConfirm={onConfirm} /> });
  },
};

function Sign({ onConfirm }: { onConfirm: OnConfirm }) {
  const { entry } = useView();
  const pad = useRef<KtSignatureState>(null);
  const confirm = async () => {
    const signature = await pad.current?.toImage();
    // Without an image the sheet stays open and the callback isn't called.
    if (!signature) return;
    onConfirm(signature);
    entry.close();
  };
  return (
    <KtSheet title="请在下方区域内签写姓名" className={styles.sheet}>
      <KtSignature ref={pad} />
      <KtButton text="确定签署" margin="24px 32px" onTap={confirm} />
    </KtSheet>
  );
}
